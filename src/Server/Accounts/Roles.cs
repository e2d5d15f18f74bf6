using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

partial class Session
{
    /// <summary>The tables that his game had when he came: he pays the prices that it shows, whatever others have fetched since.</summary>
    internal Design Design { get => field ?? server.Design; set => field = server.Design = value; }
    internal DataTableMgr Tables => Design.Tables;
    internal Store Store => server.Store;
    internal Accounts Accounts => server.Accounts;
    internal int StartLevel => server.StartLevel;
    /// <summary>Everybody who is in the game, this player included.</summary>
    internal IEnumerable<Session> Everybody => server.Sessions;

    /// <summary>
    /// All that is kept of the player. "record" is what the login tells; each feature has its own fields beside it.
    /// What a call changes in it is saved before the answer.
    /// </summary>
    public JsonValue Role => Player == 0 ? throw new Refusal(Refusal.NotLoggedIn) : server.Store[$"players/{Player}"];
    public JsonValue Record => Role["record"];
    /// <summary>The first three digits of a player's number.</summary>
    public int Harbour => (int)(Player / Roles.Room);
}

/// <summary>Logging in, and what a new captain starts with.</summary>
static class Roles
{
    const int noRole = 2, refused = Refusal.NotLoggedIn;
    internal const int Room = 100_000;

    static readonly JsonValue newcomer =
        JsonText.Read(File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "newcomer.json")), "newcomer.json");

    [Method("login", "_ _ text text _ text", Strangers = true)]
    internal static JsonValue Login(Session session, JsonValue args) =>
        Enter(session, account: args.Text(2), ticket: args.Text(3), harbour: args.Text(5), create: false);

    [Method("register", "_ text _ text text", Strangers = true)]
    internal static JsonValue Register(Session session, JsonValue args) =>
        Enter(session, account: args.Text(1), ticket: args.Text(3), harbour: args.Text(4), create: true);

    static JsonValue Enter(Session session, string account, string ticket, string harbour, bool create)
    {
        session.Design = session.Server.Design.Newest();
        if (!session.Accounts.Know(account, ticket) || !int.TryParse(harbour, out var number)
            || session.Tables.GetServerNameDesTable(number) is null) return refused;
        var (roles, place) = (Accounts.Roles(session.Store, account), $"{number}");
        if (!roles.Has(place))
        {
            if (!create) return noRole;
            roles[place] = Create(session, account, number);
        }
        var player = roles.Long(place);
        // Whoever can't be read doesn't come in.
        Accounts.Seal(session.Store, account, player);
        foreach (var other in session.Everybody.Where(other => other != session && other.Player == player).ToArray())
        {
            other.KeepWhispers();
            other.Push(Notice.Elsewhere, 0);
        }
        Arrive(session, player);
        // An operator has given him to a new account, whose password he knows.
        if (!account.Equals(session.Record.Text("account"), StringComparison.OrdinalIgnoreCase)) session.Record["account"] = account;
        var record = session.Record.Copy();
        (record["token"], record["cid"], record["sid"]) = (session.Token, session.Player, number);
        JsonValue letters = [[0, Mail.Waits(session) ? 1 : 0]];
        return [0, [record, ServerTime.Now, JsonValue.Null, JsonValue.Null, letters, session.BodyKey, ServerTime.Offset]];
    }

    /// <summary>Whoever he is, he has proved it. What time has brought since he left is there from here on.</summary>
    internal static void Arrive(Session session, long player)
    {
        session.Enter(player);
        Names.Keep(session);
        if (session.Store.WasRescued($"players/{player}")) Mail.Write(session.Role, "Idony Flapp, Pelican Post", "A wet page",
            "The last page of your log was damaged, so you go on from the one before it. Whatever you did last may be missing.");
        // Fields may have come since the captain did.
        foreach (var (field, value) in newcomer["record"].Pairs) session.Record.TryAdd(field, value.Copy());
        KeepArrival(session);
        GiveFace(session);
        GrowsAttribute.Grow(session, session.StartLevel);
        Mail.Hold(session);
        session.Role["seen"] = ServerTime.Now;
        People.Come(session);
        session.Blow();
        session.Settle();
        // What has ended was won in the company of then.
        MadeUp.Greet(session.Server, player);
        Orders.Catch(session, tell: false);
        Tasks.Wipe(session);
        Guilds.Greet(session);
        session.CountLetters();
        session.Role["letters told"] = session.Role.Int("letters", 0);
    }

    /// <summary>
    /// While the clock shows a time before the captain came, his days count from now. Nobody knows which clock was wrong, so the first
    /// date is kept: it counts again when the clock leaps back to it, over as many days as he has played meanwhile, but not when it
    /// gets there day by day. Should that leap have been the wrong one, the other date is kept too.
    /// </summary>
    static void KeepArrival(Session session)
    {
        const string told = "register_time", first = "first came", other = "came otherwise", meanwhile = "came meanwhile";
        var (role, record, now, today) = (session.Role, session.Record, ServerTime.Now, ServerTime.DayFrom(0));
        if (role.Has(first) && now >= role.Long(first))
        {
            var days = role[meanwhile];
            if (today - days.Select(day => day.Int()).LastOrDefault() >= days.Count)
                (record[told], role[other]) = (role.Long(first), record.Long(told));
            role.Remove(first);
            role.Remove(meanwhile);
        }
        if (record.Long(told) > now)
        {
            role.TryAdd(first, record.Long(told));
            record[told] = Math.Min(role.Long(other, now), now);
        }
        if (!role.Has(first)) return;
        role.TryAdd(meanwhile, JsonValue.List());
        if (!role[meanwhile].Holds(today)) role[meanwhile].Add(today);
    }

    /// <summary>Captains once began with the face of their mate.</summary>
    static void GiveFace(Session session)
    {
        const int mate = 9001;
        var (own, faces) = (newcomer["record"].Int("head_id"), session.Role["portraits"]);
        if (faces.Holds(own)) return;
        faces.Add(own);
        if (session.Record.Int("head_id") == mate) session.Record["head_id"] = own;
    }

    internal static long Create(Session session, string account, int harbour)
    {
        var counts = session.Store["counts"];
        var count = counts.Int($"players of {harbour}", 0) + 1;
        counts[$"players of {harbour}"] = count;
        var player = (long)harbour * Room + count;
        Begin(session.Server, player, account);
        return player;
    }

    internal static void Begin(GameServer server, long player, string account)
    {
        var role = server.Store[$"players/{player}"];
        Begin(role, player, account);
        Write(role, server.Design, 0);
    }

    static void Begin(JsonValue role, long player, string account)
    {
        foreach (var (field, value) in newcomer.Pairs) if (field != "letters") role[field] = value.Copy();
        var record = role["record"];
        (record["id"], record["account"], record["register_time"]) = (player, account, ServerTime.Now);
    }

    /// <summary>What a captain of whom only the name is known would begin with. It is not kept.</summary>
    internal static JsonValue Newcomer(GameServer server, long player)
    {
        var role = new JsonValue();
        Begin(role, player, "");
        role["record"]["nick_name"] = Names.Of(server.Store, player);
        return role;
    }

    /// <summary>The letters of a captain's first evening; some come after a stage, from somebody whom he has met there.</summary>
    internal static void Write(JsonValue role, Design design, int stage)
    {
        // Whoever came when they were all written at once has them already.
        foreach (var letter in newcomer["letters"].Where(letter => letter.Int(3, 0) == stage
            && !role["mails"].Any(mail => (mail.Int(2), mail.Int(3)) == (letter.Int(0), letter.Int(1)))))
            Mail.Send(role, design, letter.Int(0), letter.Int(1), letter[2]);
    }

    /// <summary>The lists that the client holds from here on. The line-ups come last, for they point to all the others.</summary>
    [Method("request_sync_data")]
    internal static JsonValue Load(Session session, JsonValue _)
    {
        var role = session.Role;
        session.Push("sync_send_item_list", role["items"]);
        session.Push("sync_send_equip_list", role["equipment"]);
        session.Push("sync_send_treasure_list", role["gems"]);
        session.Push("sync_send_fellow_list", role["heroes"]);
        session.Push("sync_send_ship_list", Ships.All(session));
        session.Push("sync_send_stamina_status", Purchases.Today(session));
        session.Push("sync_head_list", role["portraits"]);
        session.Push("sync_send_user_info_list", [SecondDay.IsTaken(session) ? 1 : 0]);
        session.Push(Notice.Weeks, Weeks.Greeting(session));
        session.Push("sync_send_team_list", Teams.All(session));
        Quay.Remind(session);
        Friends.Greet(session);
        session.Push("story_said", Story.Said(session).Copy());
        return 0;
    }

    [Method("stamina_status")]
    internal static JsonValue Bought(Session session, JsonValue _) => [0, Purchases.Today(session)];
}
