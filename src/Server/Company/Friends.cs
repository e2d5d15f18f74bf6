using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

/// <summary>
/// Who is whose friend. Kept with each captain as "friends": { "all": [captain …], "asking": [captain …], "asked": { captain: when, 0
/// once he has said no }, "day", "given": [captain …], "favours": { captain: 1 once it is collected, 0 while one waits, -1 while two do
/// and so on }, "shuns": [captain …], "waves": when somebody new does, "turn" }. Of made-up captains only the real one's half is kept.
/// </summary>
static partial class Friends
{
    const int day = 86_400, collected = 1;

    static JsonValue Own(Session session) => Own(session.Role);
    static JsonValue Own(JsonValue role)
    {
        if (!role.Has("friends")) role["friends"] = new()
        {
            ["all"] = JsonValue.List(), ["asking"] = JsonValue.List(), ["asked"] = JsonValue.Map(), ["day"] = 0,
            ["given"] = JsonValue.List(), ["favours"] = JsonValue.Map(), ["shuns"] = JsonValue.List(), ["waves"] = 0, ["turn"] = 0,
        };
        var own = role["friends"];
        if (own.Int("day") != ServerTime.Today) Begin(own, role["record"].Long("id", 0));
        return own;
    }

    /// <summary>A new day: favours can be sent again, and most made-up friends have sent theirs. What waits still waits.</summary>
    static void Begin(JsonValue own, long player)
    {
        const int lazy = 5, soon = 240, spread = 600;
        (own["day"], own["given"]) = (ServerTime.Today, JsonValue.List());
        foreach (var (friend, state) in own["favours"].Pairs.ToArray()) if (state.Int() == collected) own["favours"].Remove(friend);
        foreach (var friend in own["all"].Select(friend => friend.Long()))
            if (MadeUp.Is(friend) && (friend + ServerTime.Today) % lazy != 0)
                own["favours"][$"{friend}"] = collected - Waiting(own, friend) - 1;
        foreach (var (other, when) in own["asked"].Pairs.ToArray())
            if (when.Long() < ServerTime.Now - day) own["asked"].Remove(other);
        own["waves"] = ServerTime.Now + soon + player * 37 % spread;
    }

    internal static IEnumerable<long> Of(Session session) => Own(session)["all"].Select(friend => friend.Long());
    /// <summary>Whether somebody doesn't want to hear a captain.</summary>
    internal static bool Shuns(JsonValue role, long captain) => role["friends"]["shuns"].Holds(captain);

    /// <summary>How many favours of a friend wait to be collected.</summary>
    static int Waiting(JsonValue own, long friend) => collected - own["favours"].Int($"{friend}", collected);

    static void Take(JsonValue own, string list, long captain) =>
        own[list] = JsonValue.ListOf(own[list].Where(other => other.Long() != captain).Select(other => other.Copy()));

    /// <summary>One half of it; the other captain has his own.</summary>
    static void Join(GameServer server, long player, long friend)
    {
        if (MadeUp.Is(player)) return;
        var own = Own(People.Role(server, player));
        Take(own, "asking", friend);
        own["asked"].Remove($"{friend}");
        if (!own["all"].Holds(friend)) own["all"].Add(friend);
        if (MadeUp.Is(friend)) MadeUp.Meet(server, friend, player);
    }
    static void Leave(GameServer server, long player, long friend)
    {
        if (MadeUp.Is(player)) return;
        var role = People.Role(server, player);
        var own = Own(role);
        Take(own, "all", friend);
        // What has been given stays given.
        if (Waiting(own, friend) is > 0 and var left)
            Mail.SendOn(role, server.Design, [new((int)Money.Favours, Goods.currency, left)]);
        own["favours"].Remove($"{friend}");
    }

    static bool IsFull(GameServer server, long player) =>
        !MadeUp.Is(player) && Own(People.Role(server, player))["all"].Count >= FriendRules.Most;

    static FriendSummary Summary(JsonValue own) => new()
    {
        Friends = [.. own["all"].Select(friend => friend.Long())], Asked = [.. own["asked"].Pairs.Select(asked => long.Parse(asked.Key))],
        Shunned = [.. own["shuns"].Select(captain => captain.Long())], Waving = own["asking"].Count,
        Favours = own["favours"].Count(favour => favour.Int() < collected),
    };

    static void Tell(GameServer server, long player, int what = FriendRules.Nothing, long about = 0)
    {
        if (MadeUp.Is(player)) return;
        server.Tell(player, "sync_friends", new FriendNews
        {
            Summary = Summary(Own(People.Role(server, player))), What = what,
            Name = about == 0 ? "" : People.Role(server, about)["record"].Text("nick_name"),
        });
    }
    /// <summary>For a client that has just come.</summary>
    internal static void Greet(Session session)
    {
        // Friends of older days, and those at his table.
        var table = session.Role.Has("guild") ? Guilds.Of(session)?.Extras : null;
        foreach (var known in Of(session).Concat(table ?? []).Where(MadeUp.Is)) MadeUp.Meet(session.Server, known, session.Player);
        Tell(session.Server, session.Player);
    }

    /// <summary>Made-up captains think about it for a while, and some have friends enough. Once a day one of them waves first.</summary>
    internal static void Pass(Session session)
    {
        const int shy = 5, quickest = 20, slower = 70;
        var (own, server) = (Own(session), session.Server);
        foreach (var (name, when) in own["asked"].Pairs.ToArray())
        {
            var captain = long.Parse(name);
            if (!MadeUp.Is(captain) || when.Long() == 0 || when.Long() + quickest + captain % slower > ServerTime.Now) continue;
            own["asked"][name] = 0;
            var welcome = captain % shy != 0 && !IsFull(server, session.Player);
            if (welcome) Join(server, session.Player, captain);
            Tell(server, session.Player, welcome ? FriendRules.Welcome : FriendRules.NotNow, captain);
        }
        // Newcomers have no door to their friends yet: it opens with this.
        if (own.Long("waves") == 0 || own.Long("waves") > ServerTime.Now || !Conditions.Open(session, FunctionID.EquipRefine)) return;
        own["waves"] = 0;
        // Nobody waves for whom there would be no room.
        if (own["all"].Count + own["asking"].Count >= FriendRules.Most) return;
        var newcomer = Strangers(session).FirstOrDefault(captain => MadeUp.Is(captain) && !own["asked"].Has($"{captain}"));
        if (newcomer == 0) return;
        own["asking"].Add(newcomer);
        Tell(server, session.Player, FriendRules.Waves, newcomer);
    }

    /// <summary>Captains who could become friends, real ones first. Each day they begin with others.</summary>
    static IEnumerable<long> Strangers(Session session)
    {
        const int near = 8;
        var (own, level) = (Own(session), session.Record.Int("level"));
        // Friends keep up with him, so those of his level come first: others would grow up, or be young again, at once.
        // Neighbours in number are in the game at the same hours.
        var company = MadeUp.In(session.Server, session.Harbour)
            .OrderBy(captain => Math.Max(Math.Abs(MadeUp.Level(session.Server, captain) - level), near))
            .ThenBy(captain => (captain * 61 + session.Player + ServerTime.Today * 31L) % CompanyRules.Captains);
        return People.Real(session).Concat(company).Where(captain =>
            !own["all"].Holds(captain) && !own["asking"].Holds(captain) && !own["shuns"].Holds(captain));
    }

    /// <summary>Somebody who has sailed for a while has met people.</summary>
    [Grows]
    internal static void Grow(Session session, int level)
    {
        const int each = 5, most = 9, first = 8;
        if (level < first) return;
        foreach (var captain in Strangers(session).Where(MadeUp.Is).Take(Math.Min(level / each, most)).ToArray())
            Join(session.Server, session.Player, captain);
        Begin(Own(session), session.Player);
    }
}
