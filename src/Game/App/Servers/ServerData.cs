namespace Velmora.Game;

/// <summary>A game server as the platform service lists it.</summary>
[Scripted]
public sealed class ServerData
{
    static readonly Stored<string> id = Key("ID"), name = Key("Name"), ip = Key("IP"), domain = Key("Domain"), port = Key("Port"),
        memo = Key("Memo"), state = Key("State"),
        type = Key("Type"), isNew = Key("New"), recommended = Key("Recommed"), maintained = Key("Maintain");
    static Stored<string> Key(string field) => new("ServerData.mServer" + field, "");

    /// <summary>The network that this client is made for; the scripts set it. A server of another one is not offered again.</summary>
    public static string? NetType { get; set; }

    public ServerData() { }

    public ServerData(JsonValue data)
    {
        (ServerID, ServerName, ServerIP, ServerDomain) =
            (data.Text("server_id"), data.Text("server_name"), data.Text("server_ip"), data.Text("server_domain"));
        (ServerPort, ServerMemo, ServerState) = (data.Text("server_port"), data.Text("server_memo"), data.Text("server_state"));
        (ServerNew, ServerRecommed, ServerMaintain) = (Flag("server_new"), Flag("server_recommed"), Flag("server_maintain"));

        bool Flag(string key) => data.Text(key, "").Equals("y", StringComparison.OrdinalIgnoreCase);
    }

    public string? ServerType { get; set; }
    public string ServerID { get; private init; } = "";
    public string ServerName { get; private init; } = "";
    public string ServerIP { get; private init; } = "";
    public string ServerDomain { get; private init; } = "";
    public string ServerPort { get; private init; } = "";
    public string ServerMemo { get; private init; } = "";
    /// <summary>"1" quiet, "2" busy, "3" full.</summary>
    public string ServerState { get; private init; } = "";
    public bool ServerNew { get; private init; }
    public bool ServerRecommed { get; private init; }
    public bool ServerMaintain { get; private init; }

    public void SaveServerData()
    {
        (id.Value, name.Value, ip.Value, domain.Value, port.Value, memo.Value, state.Value, type.Value) =
            (ServerID, ServerName, ServerIP, ServerDomain, ServerPort, ServerMemo, ServerState, NetType ?? "");
        (isNew.Value, recommended.Value, maintained.Value) = ($"{ServerNew}", $"{ServerRecommed}", $"{ServerMaintain}");
    }

    /// <summary>The server that was chosen last; null without one.</summary>
    public static ServerData? GetLocalCurServerData() => !id.Exists ? null : new()
    {
        ServerID = id.Value, ServerName = name.Value, ServerIP = ip.Value, ServerDomain = domain.Value, ServerPort = port.Value,
        ServerMemo = memo.Value, ServerState = state.Value,
        ServerType = type.Value, ServerNew = Yes(isNew), ServerRecommed = Yes(recommended), ServerMaintain = Yes(maintained),
    };
    static bool Yes(Stored<string> flag) => bool.TryParse(flag.Value, out var yes) && yes;

    /// <summary>The servers of a list. One that lacks something is left out.</summary>
    internal static List<T> Read<T>(JsonValue list, Func<JsonValue, T> make)
    {
        var all = new List<T>();
        foreach (var record in list)
        {
            try { all.Add(make(record)); }
            catch (JsonException problem) { Log.e("A server is left out: {0}", problem.Message); }
        }
        return all;
    }
}

/// <summary>The account's role on one of its servers.</summary>
[Scripted]
public sealed class TeamData(JsonValue data)
{
    public string TeamName { get; } = data.Text("character_name");
    public string TeamLevel { get; } = data.Text("user_level");
    public string VipLevel { get; } = data.Text("vip_level");
    public string IconID { get; } = data.Text("icon_id");
    public string IconFrameID { get; } = data.Text("icon_frame_id");
    public ServerData SvrInfo { get; } = new(data);
}
