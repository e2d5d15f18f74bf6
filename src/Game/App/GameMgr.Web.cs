using System.Collections;
using System.Net;

namespace Velmora.Game;

partial class GameMgr
{
    const string noAddress = "255.255.255.0";

    /// <summary>The address under which the internet sees this machine; sent along with the login.</summary>
    string m_LocalIp = "";

    /// <summary>Sends an escaped text to the log server. False when nothing could be sent.</summary>
    public bool StartUpdateLog(string content)
    {
        if (LocalPlayerInfo is null || !LogUtils.HasServer) return false;
        Run(UploadLog(LogUtils.GenerateLogUrl(content)));
        return true;
    }

    public static IEnumerator UploadLog(string address)
    {
        var request = new WebText(address);
        yield return request.Wait();
        if (request.Error.Length > 0) Journal.Error(request.Error);
        else if (request.Json.Int("return_code", 0) < 0) Journal.Error(request.Json.Text("return_msg", ""));
    }

    /// <summary>Tells the log server once for each installation what it runs on.</summary>
    public void UploadDeviceInfo()
    {
        if (!LogUtils.HasServer) return;
        var partner = Constants.GetPartnerId();
        var key = partner == "1" ? "gatherDevice_inner" : "gatherDevice";
        var sent = new Stored<bool>(key, false);
        if (sent.Value) return;
        Run(UploadLog(LogUtils.GenerateGatherDeviceUrl(key, Uri.EscapeDataString($"{DeviceInfo.s_DeviceDetailStr} partner={partner}"))));
        sent.Value = true;
    }

    /// <summary>Asks one service after the other until one knows the address.</summary>
    IEnumerator FindLocalIp()
    {
        var services = World.Platform.Settings["ipServices"];
        foreach (var service in services)
        {
            var request = new WebText(service.Text("address", ""));
            yield return request.Wait();
            if (!IPAddress.TryParse(Between(request.Text, service.Text("from", ""), service.Text("to", "")), out var found)) continue;
            m_LocalIp = found.ToString();
            Log.w("Local Internet IP: {0}", m_LocalIp);
            yield break;
        }
        m_LocalIp = noAddress;
    }

    static string Between(string text, string from, string to)
    {
        if (text.IndexOf(from, StringComparison.Ordinal) is not (>= 0 and var start)) return "";
        start += from.Length;
        return text.IndexOf(to, start, StringComparison.Ordinal) is >= 0 and var end ? text[start..end].Split(',')[0].Trim() : "";
    }
}
