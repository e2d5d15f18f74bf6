using System.Collections;

namespace Velmora.Game;

/// <summary>One answer or push of the offline file. Without arguments it fits every call.</summary>
public sealed record OfflineMethod(string MethodName, int RetCode, string? Args, JsonValue? ResponseData);

/// <summary>Stands in for the game server when the client runs without one: answers from a file, and a series of pushes.</summary>
public sealed class OfflineRPC
{
    const int refusal = -1, echo = 100000;
    static OfflineRPC? instance;

    readonly Dictionary<string, VelmoraRPCCallback> pushes = [];
    List<OfflineMethod> remoteMethods = [], pushMethods = [];

    public static OfflineRPC Instance
    {
        get
        {
            if (instance is null) (instance = new()).LoadCfgFile();
            return instance;
        }
    }

    public void LoadCfgFile()
    {
        if (ResMgr.Instance.LoadTextAsset("config", "offlinemethod.bytes") is { } file) Read(file.Text);
    }

    internal void Read(string text)
    {
        if (!JsonText.TryRead(text, out var file)) Journal.Warn("offlinemethod.bytes is no JSON text");
        static List<OfflineMethod> Methods(JsonValue list) =>
        [
            .. from entry in list where entry["name"].Kind == JsonKind.Text
            select new OfflineMethod(entry.Text("name"), entry.Int("retCode", 0), entry.Has("args") ? entry["args"].ToString() : null,
                entry.Has("responseData") ? entry["responseData"] : null),
        ];
        (remoteMethods, pushMethods) = (Methods(file["remoteMethods"]), Methods(file["pushMethods"]));
    }

    /// <summary>Answers at the next fixed step; a method that is not in the file gets [0, []] at once.</summary>
    public void Call(string func, JsonValue? args, VelmoraRPCCallback? callback)
    {
        if (TryGetRemoteMethod(func, args ?? JsonValue.Null, out var code, out var data))
            GameMgr.Instance.Run(Answer(callback, code, data));
        else callback?.Invoke([0, []]);
    }

    static IEnumerator Answer(VelmoraRPCCallback? callback, int code, JsonValue? data)
    {
        yield return Wait.FixedStep;
        callback?.Invoke([code, data?.Copy() ?? JsonValue.Null]);
    }

    public bool TryGetRemoteMethod(string func, JsonValue inargs, out int retCode, out JsonValue? retData)
    {
        var args = inargs.ToString();
        foreach (var method in remoteMethods.Where(method => method.MethodName == func))
        {
            var fits = method.Args is null || method.Args == args;
            if (method.RetCode == 0 && !fits) continue;
            (retCode, retData) = method.RetCode switch
            {
                0 => (0, method.ResponseData),
                refusal => (fits ? 0 : refusal, null),
                echo => (0, inargs),
                var other => (other, null),
            };
            return true;
        }
        (retCode, retData) = (0, null);
        return false;
    }

    /// <summary>Handles the pushes of a name. The first handler stays.</summary>
    public void AddPushMethod(string func, VelmoraRPCCallback callback) => pushes.TryAdd(func, callback);

    /// <summary>Plays the pushes of the file, one a frame.</summary>
    public void PushMethod()
    {
        if (pushMethods.Count > 0) GameMgr.Instance.Run(Push());
    }

    IEnumerator Push()
    {
        for (var i = 0; i < pushMethods.Count; i++)
        {
            if (i > 0) yield return null;
            if (pushes.TryGetValue(pushMethods[i].MethodName, out var handler)) handler(pushMethods[i].ResponseData ?? JsonValue.Null);
        }
    }
}
