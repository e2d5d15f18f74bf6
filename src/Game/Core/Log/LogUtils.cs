using System.Net;
using System.Text;

namespace Velmora.Game;

/// <summary>Reports errors to the log server: at most one in five seconds, each text once.</summary>
public static partial class LogUtils
{
    const string GAME_NAME = "qiv", PLATFORM = "android", LOG_TYPE = "error";
    const float pause = 5;
    const int mostRemembered = 2000;

    static readonly HashSet<string> uploaded = [];
    static double lastUpload;

    public static bool HasServer => World.Exists && World.Current.Platform.Settings.Has("logAddress");

    public static void EnableLog()
    {
        DisableLog();
        Journal.Written += EngineLogReceived;
    }
    public static void DisableLog() => Journal.Written -= EngineLogReceived;

    static void EngineLogReceived(Entry entry)
    {
        if (entry.Severity < Severity.Error || entry.Text.Contains("invalid MinMaxAABB", StringComparison.Ordinal)) return;
        var text = entry.Text + entry.Trace;
        if (text.Length > 0 && text[0] != '[') UploadLog2Server(text);
    }

    public static void UploadLog2Server(string logStr)
    {
        if (!HasServer) return;
        var now = World.Current.Clock.Now;
        // A smaller time belongs to a new clock.
        if (now - lastUpload is >= 0 and < pause) return;
        lastUpload = now;
        if (GameMgr.Instance is not { } game) return;
        var content = WebUtility.UrlEncode(logStr);
        if (uploaded.Contains(content) || !game.StartUpdateLog(content)) return;
        if (uploaded.Count > mostRemembered) uploaded.Clear();
        uploaded.Add(content);
    }

    static readonly SortedDictionary<string, SortedSet<string>> used = [];

    /// <param name="logContent">Already escaped.</param>
    public static string GenerateLogUrl(string logContent) => Url(ChannelsConfig.PARTNER_ID, logContent, GameMgr.Player.ID.ToString());
    public static string GenerateGatherDeviceUrl(string partner, string logContent) => Url(partner, logContent, "device");

    static string Url(string partner, string content, string extend)
    {
        var settings = World.Current.Platform.Settings;
        var version = ChannelsConfig.VERSION_ASSETBUNDLE;
        var timestamp = TimeSync.DeviceSeconds;
        var sign = MD5Util.Sign(2, 28, GAME_NAME, PLATFORM, partner, version, LOG_TYPE, timestamp, settings.Text("logKey", ""));
        return $"{settings.Text("logAddress", "")}?game={GAME_NAME}&platform={PLATFORM}&partner={partner}&version={version}"
            + $"&type={LOG_TYPE}&content={content}&timestamp={timestamp}&sign={sign}&extend={extend}";
    }
}
