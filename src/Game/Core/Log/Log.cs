using System.Text;

namespace Velmora.Game;

/// <summary>
/// Messages of the game and its scripts. A local line begins with "[", which keeps it from the log server;
/// <see cref="SE"/> goes to the server alone.
/// </summary>
[Scripted]
public static partial class Log
{
    /// <summary>Switched by test tools; debug messages are silent either way.</summary>
    public static bool EnableDebugLog { get; set; } = true;

    public static void d(string format, params object?[] args) { }
    public static void D(string format, params object?[] args) { }
    public static void o(object? msgObj) { }

    public static void w(string format, params object?[] args) => Journal.Warn(Line(format.Fill(args)));
    public static void W(string format, params object?[] args) => w(format, args);
    public static void e(string format, params object?[] args) => Journal.Error(Line(format.Fill(args)));
    public static void E(string format, params object?[] args) => e(format, args);
    public static void ow(object? msgObj) => Journal.Warn(ServerLine(msgObj));
    public static void oe(object? msgObj) => Journal.Error(ServerLine(msgObj));
    public static void SE(string format, params object?[] args)
    {
        var message = format.Fill(args);
        // Without a log server nobody else would ever see it.
        if (LogUtils.HasServer) LogUtils.UploadLog2Server(message); else e(message);
    }

    static string Line(string message) => $"[ {TimeSync.DeviceDateTime:M-d HH:mm:ss.fff} ]{message}";
    static string ServerLine(object? message) => $"[{TimeSync.LocalDateTime:M/d HH:mm:ss}] {message}";

    public static string Encode(string input) => MD5Util.Encode(input);
    public static string HEX(string s, Encoding encoding) => MD5Util.HEX(s, encoding);
    public static string HEX(byte[] ss) => MD5Util.HEX(ss);
    public static string Base64(string str) => MD5Util.Base64(str);
    public static string FromBase64(string base64) => MD5Util.FromBase64(base64);
}
