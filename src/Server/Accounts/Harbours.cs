using System.Collections.Specialized;
using System.Web;
using Velmora.Engine;
using Velmora.Tables;
using Velmora.Wire;
using static Velmora.Wire.ClientCmdsCodes;

namespace Velmora.Server;

/// <summary>
/// The platform service: which harbours there are, and where the player has been before. Each harbour is a world of its own
/// with its own roles, though one server keeps them all.
/// </summary>
sealed class Harbours(GameServer game, UpdateService updates)
{
    const int pageLength = 8;

    /// <summary>Numbers that clients send may name any.</summary>
    internal static bool Has(GameServer game, long harbour) =>
        harbour is > 0 and <= int.MaxValue && game.Design.Tables.GetServerNameDesTable((int)harbour) is not null;

    public (short, object?[])? Answer(short opcode, Packet question)
    {
        switch (opcode)
        {
            case CLIENT_HEART_BEAT: return (SERVER_HEART_BEAT, []);
            // Any key will do, and the clock of the same machine is right.
            case CLIENT_CHECK_AUTH: return (SERVER_CHECK_RESULT, [0, "velmora"]);
            case CLIENT_OSS_QUERY:
                var kind = question.GetInt();
                var query = HttpUtility.ParseQueryString(question.GetString().Split('?', 2) is [_, var fields] ? fields : "");
                return (SERVER_OSS_RESULT, [OSS_RESULT_OK, kind, Answer(kind, query).ToString()]);
            default: return null;
        }
    }

    JsonValue Answer(int kind, NameValueCollection query) => kind switch
    {
        REQUEST_FIRST_DIALOG => new() { ["return_code"] = 1, ["result"] = [new JsonValue { ["group_type"] = "0" }] },
        REQUEST_PACKAGE_UPDATE => updates.PackageUpdate(query["version"] ?? ""),
        REQUEST_PACKAGE_LIST => updates.PackageList(query["version"] ?? ""),
        REQUEST_SERVER_NOTICE => new() { ["return_code"] = 1, ["server_notice"] = [Notice()] },
        REQUEST_SERVER_LIST => List(Page(query)),
        REQUEST_RECOMMEND_SERVER => List(All.Take(1)),
        REQUEST_USER_SERVER => Known(query["user_account"] ?? ""),
        _ => new() { ["return_code"] = -1 },
    };

    /// <summary>The same answers for web requests.</summary>
    public void Serve(WebServer web)
    {
        web.On("/game_api/server_list", call => call.Send(Answer(REQUEST_SERVER_LIST, call.Query)));
        web.On("/game_api/server_notice", call => call.Send(Answer(REQUEST_SERVER_NOTICE, call.Query)));
        web.On("/user_server/get_user_server", call => call.Send(Answer(REQUEST_USER_SERVER, call.Query)));
    }

    /// <summary>What the operators have written into notice.json: "title" and "text".</summary>
    JsonValue Notice()
    {
        var notice = new JsonValue { ["current_time"] = $"{ServerTime.Date:yyyy-MM-dd HH:mm:ss}" };
        game.Run(_ =>
        {
            if (!game.Store.Has("notice")) return;
            foreach (var field in new[] { "title", "text" }) notice[field] = game.Store["notice"].Text(field, "");
        });
        return notice;
    }

    IEnumerable<ServerNameDesTable> All => game.Design.Tables.Rows<ServerNameDesTable>();

    IEnumerable<ServerNameDesTable> Page(NameValueCollection query) =>
        int.TryParse(query["current_page"], out var page) && page > 0 ? All.Skip((page - 1) * pageLength).Take(pageLength) : [];

    JsonValue List(IEnumerable<ServerNameDesTable> harbours) => new()
    {
        ["return_code"] = 1, ["total_row"] = All.Count(), ["server_info"] = JsonValue.ListOf(harbours.Select(harbour => Show(harbour))),
    };

    JsonValue Show(ServerNameDesTable harbour) => new()
    {
        ["server_id"] = $"{harbour.id}", ["server_name"] = harbour.Name, ["server_ip"] = "127.0.0.1", ["server_domain"] = "127.0.0.1",
        ["server_port"] = $"{game.Port}",
        ["server_memo"] = harbour.Des ?? "", ["server_state"] = "1", ["server_recommed"] = harbour == All.First() ? "y" : "n",
        ["server_new"] = harbour == All.Last() ? "y" : "n",
    };

    /// <summary>The harbours where the account has a role, with what the list shows of it.</summary>
    JsonValue Known(string account)
    {
        var found = JsonValue.List();
        game.Run(_ =>
        {
            foreach (var (id, player) in Accounts.Roles(game.Store, account).Pairs)
            {
                if (All.FirstOrDefault(harbour => $"{harbour.id}" == id) is not { } harbour) continue;
                var (entry, record) = (Show(harbour), People.Document(game, player.Long())["record"]);
                (entry["character_name"], entry["user_level"], entry["vip_level"]) =
                    (record.Text("nick_name"), $"{record["level"]}", $"{record["vip_level"]}");
                (entry["icon_id"], entry["icon_frame_id"]) = ($"{record["head_id"]}", $"{record["head_icon_id"]}");
                found.Add(entry);
            }
        });
        return new() { ["return_code"] = 1, ["total_row"] = found.Count, ["server_info"] = found };
    }
}
