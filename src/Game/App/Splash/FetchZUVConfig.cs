using System.Collections;
using Velmora.Wire;

namespace Velmora.Game;

/// <summary>
/// Reads the server-list file: where the services are, and the settings of each publishing channel. Then it asks
/// for newer addresses of the platform service. Whatever fails, it ends in time, with what there is.
/// </summary>
public sealed class FetchZUVConfig : Component
{
    const string asset = "serverList.bytes";
    static readonly string package = Mapping.FileOf(Mapping.Servers);
    /// <summary>Seconds until the start goes on without newer addresses.</summary>
    const double patience = 3;

    public static FetchZUVConfig? Instance { get; private set; }
    /// <summary>The file has been read, and all addresses are known that will be.</summary>
    public static bool Downloaded { get; private set; }

    protected override void OnCreated() => Instance = this;
    protected override void OnDestroyed() { if (Instance == this) Instance = null; }

    protected override void OnStart()
    {
        Downloaded = false;
        Run(FetchCfg());
    }

    public IEnumerator FetchCfg()
    {
        var list = LoadSrvListCfg();
        try
        {
            try { Spread(list); }
            catch (JsonException problem) { Log.e("The server list is damaged: {0}", problem.Message); }
            yield return DownloadCfg();
        }
        finally { ReadLocalCfg(list["zuv"]); }
    }

    /// <summary>The copy that an update has brought, or the built-in one where that is newer.</summary>
    JsonValue LoadSrvListCfg()
    {
        var patched = Path.Combine(Platform.PatchPath, package);
        var built = Read(Path.Combine(Platform.BaseAssetBundleUrl, package));
        if (!File.Exists(patched)) return built ?? new();
        GetChannelId();
        if (Read(patched) is { } patch && (built is null || !IsOlder(VersionOf(patch), VersionOf(built)))) return patch;
        Disk.Clear(patched);
        return built ?? new();
    }

    static JsonValue? Read(string file)
    {
        var open = File.Exists(file) ? Package.Open(Mapping.Servers, file) : null;
        var text = open?.Load<TextAsset>(asset)?.Text;
        open?.Close(withObjects: false);
        if (text is not null && JsonText.TryRead(text, out var list) && list.Kind == JsonKind.Map) return list;
        Log.SE("Load srvlist failed");
        return null;
    }

    static int[] VersionOf(JsonValue list)
    {
        if (!list["Channels"].Has(ChannelsConfig.PARTNER_ID)) ChannelsConfig.PARTNER_ID = ChannelsConfig.Fallback;
        var version = list["Channels"][ChannelsConfig.PARTNER_ID]["Version"];
        return [.. StringUtil.split2Int(version.Kind == JsonKind.Text ? version.Text() : "", '.') ?? [], 0, 0, 0, 0];
    }

    // Each of the first three numbers counts for itself, as in the comparison of packages.
    static bool IsOlder(int[] patch, int[] built) => patch[0] < built[0] || patch[1] < built[1] || patch[2] < built[2]
        || patch[3] < built[3];

    /// <summary>Who publishes this client. A channel without an account SDK has a name of its own.</summary>
    public static void GetChannelId()
    {
        ChannelsConfig.AskPublisher();
        Log.w("partner_id:{0}", ChannelsConfig.PARTNER_ID);
    }

    static void Spread(JsonValue list)
    {
        if (Texts("ntp") is { } clocks) ZUVDataMgr.NTPServerList = clocks;
        if (Texts("cdnzuv") is { } downloads) LoginParams.DOWNLOAD_ZUV = downloads;
        if (list.Has("Channels"))
        {
            VersionCheck.channels = list["Channels"];
            Constants.ResetVersionString();
        }
        foreach (var (row, cells) in list["LoginSrvList"].Take(2).Index())
            foreach (var (column, cell) in cells.Take(3).Index()) LoginParams.LOGIN_ENDPOINTs[row][column] = cell.Text();
        if (Texts("CheckVersionSrvList") is { } checks) LoginParams.CHECKVERSION_ENDPOINTS = checks;
        if (Texts("DownloadSrvList") is { } pictures) LoginParams.DOWNLOADIMG_ADDRESS = pictures;

        string[]? Texts(string key) => list[key] is { Count: > 0 } texts ? [.. texts.Select(text => text.Text())] : null;
    }

    /// <summary>Asks where the platform service is.</summary>
    internal IEnumerator DownloadCfg(double longest = patience)
    {
        if (DeviceInfo.GetNetType() == eNetType.NetType_None
            || LoginParams.DOWNLOAD_ZUV is not [_, _, { Length: > 0 } address, ..]) yield break;
        Log.w("##downloadUrl:{0}", address);
        var request = new WebText(address);
        yield return request.Wait(longest);
        if (request.Error.Length > 0) Log.w("The server doesn't answer: {0}", request.Error);
        var places = request.Json;
        for (var i = 1; i <= places.Count; i++) Add(places[$"zuv{i}"]);
    }

    // The addresses that were downloaded come first.
    static void ReadLocalCfg(JsonValue place)
    {
        Downloaded = true;
        Add(place);
    }

    static void Add(JsonValue place)
    {
        if (place.Kind != JsonKind.Map) return;
        try { ZUVDataMgr.Instance.AddCfg(new(place.Text("Domain"), place.Text("Ip"), place.Int("Port"))); }
        catch (JsonException problem) { Log.e("An address of the platform service is left out: {0}", problem.Message); }
    }
}
