using Velmora.Engine;
using Velmora.Server;
using Velmora.Wire;
using static Velmora.Wire.ClientCmdsCodes;

namespace Velmora.Tests;

/// <summary>Accounts, servers and a game server in one process, which a test may break in any way.</summary>
sealed class TestServices : IDisposable
{
    public TestServices()
    {
        Platform = new(Answer);
        Game = new(WireKeys.Own, FrameTests.ServerKey);
        Web.On("/openid/openid_login",
            call => call.Send(AccountAnswer ?? (accounts.GetValueOrDefault(call["user"]) == call["pwd"] ? new JsonValue
        {
            ["return_code"] = 1, ["sessionkey"] = "ticket of " + call["user"],
        } : new() { ["return_code"] = -5 }).ToString()));
        Web.On("/openid/openid_regist",
            call => call.Send(new JsonValue { ["return_code"] = accounts.TryAdd(call["user"], call["pwd"]) ? 1 : -6 }));
        Web.On("/client/zuv.x", call => call.Send(IsAwake ? Places : new()));
        Game.Methods["login"] = (session, args) =>
        {
            Logins.Add(string.Join('|', args.Select(value => value.ToString().Trim('"'))));
            if (LoginAnswer is { } other) return other;
            return roles.TryGetValue(args.Text(2), out var role) ? Enter(session, role, args.Text(2)) : [2];
        };
        Game.Methods["register"] = (session, args) => Enter(session, roles[args.Text(1)] = 100 + roles.Count, args.Text(1));
        Game.Methods["get_system_config"] = (_, _) => [0, JsonValue.Live(new Ext(1, []))];
    }

    readonly Dictionary<string, string> accounts = new() { ["mira"] = "red sails", ["corvin"] = "black flag" };
    readonly Dictionary<string, int> roles = new() { ["corvin"] = 7 };

    public PlatformServer Platform { get; }
    public WebServer Web { get; } = new();
    public GameServer Game { get; }
    /// <summary>The arguments of each login.</summary>
    public List<string> Logins { get; } = [];
    public List<string> Asked { get; } = [];
    /// <summary>Takes the place of every answer to an account.</summary>
    public string? AccountAnswer { get; set; }
    /// <summary>Takes the place of the usual answer.</summary>
    public JsonValue? LoginAnswer { get; set; }
    /// <summary>Answers a query; "" is silence.</summary>
    public Func<int, string?> Reply { get; set; } = _ => null;
    public int AuthCode { get; set; }
    /// <summary>It tells where the platform service is.</summary>
    public bool IsAwake { get; set; } = true;

    static JsonValue Enter(Session session, int role, string account)
    {
        session.Enter(role);
        var record = new JsonValue
        {
            ["id"] = role, ["account"] = account, ["nick_name"] = account, ["token"] = session.Token, ["cid"] = role,
            ["sid"] = 1, ["level"] = 3,
        };
        foreach (var key in (string[])["firstpay", "exp", "golds", "credits", "energy", "stamina", "treasure_coin", "might", "head_id",
            "head_icon_id", "vip_level", "rank_coin", "alli_coin", "coin", "total_pay"]) record[key] = 0;
        return [0, [record, 1_800_000_000, JsonValue.Null, JsonValue.Null, [], session.BodyKey]];
    }

    (short, object?[])? Answer(short opcode, Packet question)
    {
        if (opcode == CLIENT_CHECK_AUTH) return AuthCode < 0 ? null : (SERVER_CHECK_RESULT, [AuthCode, "key"]);
        if (opcode != CLIENT_OSS_QUERY) return null;
        var kind = question.GetInt();
        Asked.Add(question.GetString()!.Split("&timestamp")[0]);
        var text = Reply(kind) ?? Usual(kind).ToString();
        return text.Length == 0 ? null : (SERVER_OSS_RESULT, [0, kind, text]);
    }

    JsonValue Usual(int kind) => kind switch
    {
        REQUEST_FIRST_DIALOG => new() { ["return_code"] = 1, ["result"] = [new JsonValue { ["group_type"] = "0" }] },
        REQUEST_PACKAGE_UPDATE => new() { ["return_code"] = 1, ["update_flag"] = "0", ["update_url"] = "" },
        REQUEST_PACKAGE_LIST => new() { ["return_code"] = 1, ["source_url"] = Web.Address + "none/", ["max_version"] = "1" },
        REQUEST_SERVER_NOTICE => new() { ["server_notice"] = [new JsonValue { ["current_time"] = "2027-01-15 10:00:00" }] },
        REQUEST_USER_SERVER => new() { ["return_code"] = 1, ["total_row"] = 0, ["server_info"] = JsonValue.List() },
        _ => new() { ["return_code"] = 1, ["total_row"] = 20, ["server_info"] = JsonValue.ListOf(Enumerable.Range(1, 8).Select(Server)) },
    };

    public JsonValue Server(int id) => new()
    {
        ["server_id"] = $"{id}", ["server_name"] = $"Harbour {id}", ["server_ip"] = "127.0.0.1", ["server_domain"] = "127.0.0.1",
        ["server_port"] = $"{Game.Port}",
        ["server_memo"] = "", ["server_state"] = "1", ["server_recommed"] = id == 2 ? "Y" : "n",
    };

    JsonValue Place => new() { ["Domain"] = "127.0.0.1", ["Ip"] = "127.0.0.1", ["Port"] = Platform.Port };
    JsonValue Places => new() { ["zuv1"] = Place };

    /// <summary>The server-list file of a client that finds these services.</summary>
    public JsonValue List => new()
    {
        ["ntp"] = ["127.0.0.1"], ["zuv"] = Place, ["cdnzuv"] = ["", "", Web.Address + "client/zuv.x"],
        ["LoginSrvList"] = [JsonValue.List(),
            [Web.Address + "game_api/", Web.Address + "openid/openid_login", Web.Address + "user_server/"]],
    };

    public void Dispose()
    {
        Platform.Dispose();
        Game.Dispose();
        Web.Dispose();
    }
}
