using System.Collections;

namespace Velmora.Game;

/// <summary>
/// A picture of the loading screen, from the disk or from the image service. It always ends; without a picture when there is none.
/// A download that nobody waits for any more is still kept for the next time.
/// </summary>
[Scripted]
public sealed class WebImageRequest : IEnumerator, IDisposable
{
    readonly string name;
    readonly int version;
    readonly Download? download;
    bool ended, disposed;

    static string LocalPath => Platform.DocumentPath + "WebLoadingImg/";

    /// <param name="name">A plain file name. Anything else ends without a picture.</param>
    public WebImageRequest(string name, int version)
    {
        (this.name, this.version) = (name, version);
        if (FileOf(name) is not { } file) return;
        var kept = IsDownLoadedImg(name, version);
        var address = kept ? file : $"{Service}?filename={Uri.EscapeDataString(name)}";
        if (!kept) Log.W("{0}", address);
        download = World.Current.Platform.Http.Get(address);
        World.Current.Run(Finish());
    }

    /// <summary>Beside the game server, unless the list of servers knows another place.</summary>
    static string Service => LoginParams.DOWNLOADIMG_ADDRESS is [{ Length: > 0 } own, ..] ? own
        : $"http://{GameMgr.Instance?.ServerIP}:3000/qiv_api/game_api/loading/image";

    static string? FileOf(string name) =>
        name.Length > 0 && name == Path.GetFileName(name) && !name.Contains('\\') && name is not ("." or "..") ? LocalPath + name : null;

    public Texture? Texture { get; private set; }
    /// <summary>Scripts and routines call it once a frame, until it is false.</summary>
    public bool MoveNext() => download is not null && !ended;
    public object? Current => null;
    public void Reset() { }

    /// <summary>Whether this version of a picture lies on the disk.</summary>
    public static bool IsDownLoadedImg(string name, int version) =>
        FileOf(name) is { } file && World.Current.Platform.Preferences.Get(name, 0) == version && File.Exists(file);

    IEnumerator Finish()
    {
        yield return Wait.Until(() => download!.Done, atMost: 60);
        if (!download!.Done) download.Abort();
        else if (download.Error.Length > 0) Log.W("{0}: {1}", name, download.Error);
        else Take(download.Bytes);
        ended = true;
    }

    // The version comes last: a picture that cannot be read or kept is fetched again.
    void Take(byte[] bytes)
    {
        Texture picture;
        try { picture = new(bytes); }
        catch (InvalidDataException problem) { Log.W("{0}: {1}", name, problem.Message); return; }
        if (!disposed) Texture = picture;
        SaveData(name, version, bytes);
    }

    public static void SaveData(string imgName, int version, byte[] bytes)
    {
        if (FileOf(imgName) is not { } file || IsDownLoadedImg(imgName, version)) return;
        try { Disk.Write(file, bytes); }
        catch (Exception problem) when (problem is IOException or UnauthorizedAccessException)
        {
            Log.W("{0} cannot be kept: {1}", imgName, problem.Message);
            return;
        }
        World.Current.Platform.Preferences.Set(imgName, version);
    }

    public void Dispose()
    {
        disposed = true;
        Texture = null;
    }
}
