using System.IO.Compression;
using Velmora.Engine;
using Velmora.Wire;

namespace Velmora.Desktop;

/// <summary>The server-list file, by which the client finds its services. An update could bring the same file.</summary>
static class Endpoints
{
    /// <param name="web">The web services, as "host:port". They also know where the platform service is.</param>
    /// <param name="platform">The port of the platform service on this machine, if it is known.</param>
    public static void Write(string saved, string web, int? platform = null)
    {
        var address = $"http://{web}/";
        var list = new JsonValue
        {
            ["ntp"] = ["127.0.0.1"],
            ["cdnzuv"] = ["", "", platform is null ? address + "client/zuv.x" : ""],
            ["LoginSrvList"] = [JsonValue.List(), [address + "game_api/", address + "openid/openid_login", address + "user_server/"]],
            ["DownloadSrvList"] = [address + "game_api/loading/image"],
            ["CheckVersionSrvList"] = [address + "game_api", address + "game_api"],
        };
        if (platform is { } port) list["zuv"] = new JsonValue { ["Domain"] = "127.0.0.1", ["Ip"] = "127.0.0.1", ["Port"] = port };
        using var file = new MemoryStream();
        using (var archive = new ZipArchive(file, ZipArchiveMode.Create, leaveOpen: true))
        using (var entry = archive.CreateEntry("serverList.bytes").Open())
            entry.Write(System.Text.Encoding.UTF8.GetBytes(list.ToString()));
        Disk.Write(Path.Combine(saved, "Patch", Mapping.FileOf(Mapping.Servers)), file.ToArray());
    }
}
