using System.Net;
using System.Text;

namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

static partial class Log
{
    public static void FlushLog(string s) { }
    public static void OutputException(Exception e) => E("{0} -- {1}", e.StackTrace, e.Message);
}

static partial class LogUtils
{
    /// <summary>Notes that something of a package was needed, for whoever sorts packages.</summary>
    public static void AddUsedRes(string? pkgName, string? resName)
    {
        if (string.IsNullOrEmpty(pkgName) || string.IsNullOrEmpty(resName)) return;
        if (!used.TryGetValue(pkgName, out var names)) used[pkgName] = names = [];
        names.Add(resName);
    }

    /// <summary>Writes down all that was noted so far.</summary>
    public static void SaveResUsedStatus() => Disk.Write(Platform.DocumentPath + "usedRes.log",
        Encoding.UTF8.GetBytes(
            string.Concat(used.Select(package => $"{package.Key}:\r\n{string.Concat(package.Value.Select(name => $"\t{name}\r\n"))}"))));
}
