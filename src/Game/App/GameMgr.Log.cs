using System.Collections;

namespace Velmora.Game;

partial class GameMgr
{
    /// <summary>Sends an escaped text to the log server. False when nothing could be sent.</summary>
    public bool StartUpdateLog(string content)
    {
        if (LocalPlayerInfo is null || !LogUtils.HasServer) return false;
        Run(Report(LogUtils.GenerateLogUrl(content)));
        return true;
    }

    static IEnumerator Report(string address)
    {
        var request = new WebText(address);
        yield return request.Wait();
        if (request.Error.Length > 0) Journal.Error(request.Error);
        else if (request.Json.Int("return_code", 0) < 0) Journal.Error(request.Json.Text("return_msg", ""));
    }
}
