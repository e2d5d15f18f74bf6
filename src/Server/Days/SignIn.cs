using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

/// <summary>The monthly sign-in, open from the 29th day aboard: each visit brings the month's next gift, missed days or not.</summary>
static class SignIn
{
    const int signIn = 1;

    /// <summary>
    /// { "month", "signed": [day …], "again": [day …], "last", "on": its date, "chests": [day …], "settled": visits of which
    /// letters have told }. A new month begins anew with the first visit; who only looks loses nothing.
    /// </summary>
    static JsonValue Kept(Session session)
    {
        var (role, month) = (session.Role, Month(ServerTime.Sheet));
        var known = role.Has("sign-in") ? role["sign-in"] : JsonValue.Null;
        return known.Int("month", 0) == month ? known : new()
        {
            ["month"] = month, ["signed"] = JsonValue.List(), ["again"] = JsonValue.List(), ["last"] = known.Long("last", 0),
            ["on"] = known.Int("on", 0), ["chests"] = JsonValue.List(),
        };
    }

    /// <summary>Chests that were open when the month ended, and what a patron could have had again, follow by letter.</summary>
    internal static void Pay(Session session)
    {
        var (tables, today) = (session.Tables, ServerTime.Sheet);
        if (!session.Role.Has("sign-in") || session.Role["sign-in"] is var kept && kept.Int("month") == Month(today)) return;
        var (month, signed, left) = ((kept.Int("month") - 1) % 12 + 1, kept["signed"].Count, new List<ItemData>());
        // Whoever becomes a patron in the new month isn't one in the old.
        if (kept.Int("settled", 0) == signed) return;
        kept["settled"] = signed;
        foreach (var (day, chest) in tables.GetActivitySignRewardTable(month)?.ActivitySignData ?? [])
            if (day <= signed && !kept["chests"].Holds(day))
            {
                kept["chests"].Add(day);
                left.AddRange(Belongings.Contents(tables, chest));
            }
        foreach (var (day, row) in tables.GetActivitySignTable(month)?.ActivityData ?? [])
            if (day <= signed && IsDouble(session, row) && !kept["again"].Holds(day))
            {
                kept["again"].Add(day);
                left.Add(new(row.Reward[1], row.Reward[0], row.Reward[2]));
            }
        Mail.SendOn(session.Role, session.Design, left);
    }
    static int Month(DateOnly day) => day.Year * 12 + day.Month;
    static bool IsDouble(Session session, ActivitySignTable.ActivitySignData day) =>
        day.DoubleNum != 0 && session.Record.Int("vip_level") >= day.Vip;

    static SignInState Info(JsonValue kept)
    {
        int[] Days(string list) => [.. kept[list].Select(day => day.Int())];
        return new()
        {
            Signed = Days("signed"), Again = Days("again"), Last = kept.Long("last"),
            Chests = Days("chests"), AgainCount = kept["again"].Count,
        };
    }
    static void Check(Session session, JsonValue args)
    {
        if (args.Int(0) != signIn || session.DaysAboard < WeekRules.SignIn) throw new Refusal(Refusal.NotNow);
    }

    /// <summary>Of other activities nothing is kept.</summary>
    [Method("activity_load", "number")]
    internal static JsonValue Load(Session session, JsonValue args) =>
        [0, args.Int(0) == signIn ? Info(Kept(session)) : new SignInState()];

    /// <summary>Day 0 signs today; another one is claimed again by patrons.</summary>
    [Method("activity_use", "number number")]
    internal static JsonValue Sign(Session session, JsonValue args)
    {
        Check(session, args);
        var (kept, again) = (Kept(session), args.Int(1));
        var day = again > 0 ? again : kept["signed"].Count + 1;
        if (session.Tables.GetActivitySignTable(ServerTime.Sheet.Month)?.ActivityData[day] is not { } row) return Refusal.NotThere;
        if (again == 0)
        {
            var today = ServerTime.Sheet;
            if (kept.Int("on", 0) == today.DayNumber || DateOnly.FromDateTime(ServerTime.Local(kept.Long("last"))) == today)
                return Refusal.NotNow;
            kept["signed"].Add(day);
            (kept["last"], kept["on"]) = (ServerTime.Now, today.DayNumber);
            session.Role["sign-in"] = kept;
        }
        else
        {
            if (day > kept["signed"].Count || !IsDouble(session, row) || kept["again"].Holds(day)) return Refusal.NotNow;
            kept["again"].Add(day);
        }
        var owned = session.Belongings;
        owned.Give(row.Reward[0], row.Reward[1], row.Reward[2]);
        return [0, new SignedIn { Changes = owned.Records, Glints = owned.Count(Money.Glints), State = Info(kept) }];
    }

    /// <summary>The chests of a month, for 7, 15 and 25 visits.</summary>
    [Method("activity_receive", "number number")]
    internal static JsonValue Chest(Session session, JsonValue args)
    {
        Check(session, args);
        var (kept, day, tables, owned) = (Kept(session), args.Int(1), session.Tables, session.Belongings);
        if (tables.GetActivitySignRewardTable(ServerTime.Sheet.Month)?.ActivitySignData[day] is not { } chest
            || tables.GetItemTable(chest) is null) return Refusal.NotThere;
        if (kept["signed"].Count < day || kept["chests"].Holds(day)) return Refusal.NotNow;
        kept["chests"].Add(day);
        owned.GiveContents(chest);
        return [0, owned.Changes];
    }
}
