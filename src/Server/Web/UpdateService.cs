using Velmora.Engine;
using Velmora.Wire;

namespace Velmora.Server;

/// <summary>
/// Hands out the content of a folder as the builder made it: the mapping of the newest version and every package under the name that
/// its checksum completes. Answers the questions about versions for the platform service and for web requests alike.
/// </summary>
public sealed class UpdateService
{
    readonly string folder;
    readonly string address;

    public UpdateService(string folder, WebServer web)
    {
        (this.folder, address) = (folder, web.Address + "res/");
        web.On("/res/", Send);
        web.On("/game_api/loading/image", SendPicture);
        web.On("/game_api/package_update", call => call.Send(PackageUpdate(call["version"])));
        web.On("/game_api/package_list", call => call.Send(PackageList()));
    }

    /// <summary>Without built content there is nothing to offer.</summary>
    Mapping Newest() => Path.Combine(folder, Mapping.FileName) is var file && File.Exists(file)
        ? Mapping.Read(File.ReadAllText(file)) : new();

    static string Program(string version) => string.Join('.', version.Split('.').Take(3));

    /// <summary>Whether a client of this version (three numbers) can use the content.</summary>
    public JsonValue PackageUpdate(string version)
    {
        var newest = Newest();
        return new()
        {
            ["return_code"] = 1,
            ["update_flag"] = newest.Packages.Count == 0 || Program(newest.Version) == version ? "0" : "2", ["update_url"] = "",
        };
    }

    /// <summary>Where the packages are, and the last number of their version.</summary>
    public JsonValue PackageList() => new() { ["return_code"] = 1, ["source_url"] = address, ["max_version"] = Newest().Patch.ToString() };

    void Send(WebCall call)
    {
        if (call.Path.StartsWith("assetsmapping.")) SendMapping(call);
        // The checksum only makes the address new; the client compares it itself.
        else if (call.Path.LastIndexOf('.') is > 0 and var end && Disk.Inside(folder, Mapping.FileOf(call.Path[..end])) is { } file
            && File.Exists(file)) call.SendFile(file);
        else call.Refuse();
    }

    /// <summary>What lies ahead, for whoever waits at the loading screen.</summary>
    void SendPicture(WebCall call)
    {
        if (Disk.Inside(Path.Combine(folder, "server", "loading"), call["filename"]) is { } file && File.Exists(file))
            call.SendFile(file);
        else call.Refuse();
    }

    void SendMapping(WebCall call)
    {
        var newest = Newest();
        if (call.Path != $"assetsmapping.{Program(newest.Version).Replace(".", "")}{newest.Patch}") { call.Refuse(); return; }
        var offered = new Mapping { Version = newest.Version };
        // Without a place, every package is part of the update.
        foreach (var package in newest.Packages.Values) offered.Add(package with { LocationFlag = null });
        call.Send(offered.Write());
    }
}
