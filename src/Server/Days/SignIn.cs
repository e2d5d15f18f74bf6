using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

/// <summary>The monthly sign-in, open from the 29th day aboard: each visit brings the month's next gift, missed days or not.</summary>
static class SignIn
{
    const int signIn = 1;

    static (int Year, int Month, int Day) Today => ServerTime.Date is var now ? (now.Year, now.Month, now.Day) : default;

    /// <summary>{ "month", "signed": [day …], "again": [day …], "last", "chests": [day …] }; a new month begins anew.</summary>
    static JsonValue Kept(Session session)
    {
        var (role, month) = (session.Role, Today.Year * 12 + Today.Month);
        if (!role.Has("sign-in") || role["sign-in"].Int("month") != month)
            role["sign-in"] = new()
            {
                ["month"] = month, ["signed"] = JsonValue.List(), ["again"] = JsonValue.List(), ["last"] = role["sign-in"].Long("last", 0),
                ["chests"] = JsonValue.List(),
            };
        return role["sign-in"];
    }

    static JsonValue Info(JsonValue kept) =>
        [kept["signed"].Copy(), kept["again"].Copy(), kept["last"], kept["chests"].Copy(), kept["again"].Count];
    static void Check(Session session, JsonValue args)
    {
        if (args.Int(0) != signIn || session.DaysAboard < WeekRules.SignIn) throw new Refusal(Refusal.NotNow);
    }

    /// <summary>Of other activities nothing is kept.</summary>
    [Method("activity_load")]
    internal static JsonValue Load(Session session, JsonValue args) =>
        args.Int(0) == signIn ? [0, Info(Kept(session))] : [0, [JsonValue.List(), JsonValue.List(), 0, JsonValue.List(), 0]];

    /// <summary>Day 0 signs today; another one is claimed again by patrons.</summary>
    [Method("activity_use")]
    internal static JsonValue Sign(Session session, JsonValue args)
    {
        Check(session, args);
        var (kept, again) = (Kept(session), args.Int(1));
        var day = again > 0 ? again : kept["signed"].Count + 1;
        if (session.Tables.GetActivitySignTable(Today.Month)?.ActivityData[day] is not { } row) return Refusal.NotThere;
        if (again == 0)
        {
            if (ServerTime.Local(kept.Long("last")).Date == ServerTime.Date.Date) return Refusal.NotNow;
            kept["signed"].Add(day);
            kept["last"] = ServerTime.Now;
        }
        else
        {
            if (day > kept["signed"].Count || row.DoubleNum == 0 || session.Record.Int("vip_level") < row.Vip || kept["again"].Holds(day))
                return Refusal.NotNow;
            kept["again"].Add(day);
        }
        var owned = session.Belongings;
        owned.Give(row.Reward[0], row.Reward[1], row.Reward[2]);
        return [0, [owned.Changes, owned.Count(Money.Glints), Info(kept)]];
    }

    /// <summary>The chests of a month, for 7, 15 and 25 visits.</summary>
    [Method("activity_receive")]
    internal static JsonValue Chest(Session session, JsonValue args)
    {
        Check(session, args);
        var (kept, day, tables, owned) = (Kept(session), args.Int(1), session.Tables, session.Belongings);
        if (tables.GetActivitySignRewardTable(Today.Month)?.ActivitySignData[day] is not { } chest
            || tables.GetItemTable(chest) is null) return Refusal.NotThere;
        if (kept["signed"].Count < day || kept["chests"].Holds(day)) return Refusal.NotNow;
        kept["chests"].Add(day);
        owned.GiveContents(chest);
        return [0, owned.Changes];
    }
}
