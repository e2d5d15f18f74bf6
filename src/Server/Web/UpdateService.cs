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
        web.On("/game_api/package_list", call => call.Send(PackageList(call["version"])));
    }

    /// <summary>Without built content there is nothing to offer.</summary>
    Mapping Newest() => Path.Combine(folder, Mapping.FileName) is var file && File.Exists(file)
        ? Mapping.Read(File.ReadAllText(file)) : new();

    static string Program(string version) => string.Join('.', version.Split('.').Take(3));
    /// <summary>How a client's version (three numbers) stands to the content's: below 0 it is too old, above it plays with its own.</summary>
    static int Compare(string version, Mapping newest) =>
        new Mapping { Version = version }.Numbers.AsSpan(0, 3).SequenceCompareTo(newest.Numbers.AsSpan(0, 3));

    /// <summary>Whether a client needs a newer program for the content.</summary>
    public JsonValue PackageUpdate(string version) => new()
    {
        ["return_code"] = 1,
        ["update_flag"] = Newest() is { Packages.Count: > 0 } newest && Compare(version, newest) < 0 ? "2" : "0", ["update_url"] = "",
    };

    /// <summary>Where the packages are, and the last number of their version: 0 where there is nothing for this client.</summary>
    public JsonValue PackageList(string version) => new()
    {
        ["return_code"] = 1, ["source_url"] = address,
        ["max_version"] = Newest() is var newest && Compare(version, newest) > 0 ? "0" : $"{newest.Patch}",
    };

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
