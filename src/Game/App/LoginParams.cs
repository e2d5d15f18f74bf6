namespace Velmora.Game;

public enum LOGIN_ENDPOINT_TYPE { KESTRIN_INTERNAL, KESTRIN_INTERNET }

/// <summary>
/// Where the web services are and how requests to them are signed. The server-list file fills it in; the keys never reach a log line.
/// </summary>
public static class LoginParams
{
    /// <summary>For each kind of network: the game's queries, the account login, the queries about a player's servers.</summary>
    public static string[][] LOGIN_ENDPOINTs { get; set; } =
    [
        ["http://127.0.0.1/qiv_api/game_api/", "http://127.0.0.1/openid/openid_login", "http://127.0.0.1/qiv_api/user_server/"],
        ["http://127.0.0.1/game_api/", "http://127.0.0.1/openid/openid_login", ""],
    ];
    public static string[] CHECKVERSION_ENDPOINTS { get; set; } = ["http://127.0.0.1:3000/qiv_api/game_api/version_check",
        "http://127.0.0.1/qiv_api/game_api/version_check"];
    /// <summary>Where more endpoints may be had at the start; the third one is used.</summary>
    public static string[] DOWNLOAD_ZUV { get; set; } = ["", ""];
    /// <summary>Where loading pictures are.</summary>
    public static string[] DOWNLOADIMG_ADDRESS { get; set; } = [];
    public static LOGIN_ENDPOINT_TYPE PLATFORM { get; set; } = LOGIN_ENDPOINT_TYPE.KESTRIN_INTERNET;

    static JsonValue Settings => World.Current.Platform.Settings;
    public static string GAME_ID => Settings.Text("gameId", "");
    public static string SIGN_KEY => Settings.Text("accountKey", "");
    static string? serviceKey;
    /// <summary>Signs the queries about versions and servers. The platform service sends a new one with each authentication.</summary>
    public static string SIGN_KEY_SERVERLIST { get => serviceKey ?? Settings.Text("serviceKey", ""); set => serviceKey = value; }

    /// <summary>The service in the row of the network that is used.</summary>
    public static string Endpoint(int column) => LOGIN_ENDPOINTs.ElementAtOrDefault((int)PLATFORM)?.ElementAtOrDefault(column) ?? "";

    /// <summary>The signature of a query about versions or servers: its values in their order.</summary>
    public static string Sign(params ReadOnlySpan<string> values) =>
        MD5Util.Encode(string.Concat([.. values, SIGN_KEY_SERVERLIST])).Substring(3, 24);

    /// <summary>A query about versions or servers with time and signature.</summary>
    /// <param name="signed">Its values in the order of signing, which is not always that of the address.</param>
    public static string Query(string address, ReadOnlySpan<(string Name, string Value)> fields, params ReadOnlySpan<string> signed)
    {
        var time = TimeSync.DeviceSeconds.ToString();
        var query = "";
        foreach (var (name, value) in fields) query += $"{name}={Uri.EscapeDataString(value)}&";
        return $"{address}?{query}timestamp={time}&sign={Sign([.. signed, time])}";
    }
}
