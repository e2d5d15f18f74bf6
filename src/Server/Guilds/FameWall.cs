using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

/// <summary>What hangs on the Wall of Fame: how far the guild's flag is known, how honoured a captain is, and what both bring.</summary>
static class FameWall
{
    const int letters = 4, stepLetter = 10, members = 1, buildings = 2, rooms = 3, kinds = 10, sunday = 7;

    static int Reached(Guild guild, int aim) => (aim % kinds) switch
    {
        members => guild.Members.Count,
        buildings => guild.Tables.GetTableByName("alliance_build_level")?.Keys.Sum(guild.LevelOf) ?? 0,
        rooms => guild.Kept.Int("rooms", 0),
        _ => 0,
    };

    /// <summary>How many have to sit at the table for the flag's next step.</summary>
    internal static int MembersWanted(Guild guild) =>
        (guild.Tables.GetAllianceAchievementTable(guild.Kept.Int("fame") + 1)?.Aims ?? []).Where(aim => aim % kinds == members)
            .Sum(aim => guild.Tables.GetAllianceAchievementAimTable(aim)?.AimValue ?? 0);

    /// <summary>Raises the flag as far as its aims are reached. A step pays each captain once, wherever he sits.</summary>
    internal static void Climb(Guild guild)
    {
        while (guild.Tables.GetAllianceAchievementTable(guild.Kept.Int("fame") + 1) is { Aims.Length: > 0 } next
            && next.Aims.All(aim => Reached(guild, aim) >= guild.Tables.GetAllianceAchievementAimTable(aim)?.AimValue))
        {
            guild.Kept["fame"] = next.id;
            foreach (var role in guild.Captains.Select(guild.Role))
            {
                var life = Guilds.Life(role);
                life.TryAdd("flag steps", JsonValue.List());
                if (life["flag steps"].Holds(next.id)) continue;
                life["flag steps"].Add(next.id);
                Mail.Send(role, guild.Server.Design, letters, stepLetter, next.LevelRewards);
            }
        }
    }

    [Method("getAllianceAimsStatus")]
    internal static JsonValue Aims(Session session, JsonValue _)
    {
        var guild = session.Guild;
        Guilds.Note(guild);
        var fame = guild.Kept.Int("fame");
        var row = guild.Tables.GetAllianceAchievementTable(fame + 1) ?? guild.Tables.GetAllianceAchievementTable(fame);
        return [0, new GuildFame
        {
            Fame = fame, Aims = [.. (row?.Aims ?? []).Select(aim => new GuildAim { Aim = aim, Reached = Reached(guild, aim) })],
        }];
    }

    [Method("alliance_achievement_daily_rewards_status")]
    internal static JsonValue IsTaken(Session session, JsonValue _) => [0, [Gifts.Day(session).Int("flag", 0)]];

    [Method("alliance_achievement_receive_daily_rewards")]
    internal static JsonValue TakeDaily(Session session, JsonValue _)
    {
        var (guild, day, owned) = (session.Guild, Gifts.Day(session), session.Belongings);
        if (day.Int("flag", 0) != 0 || guild.Tables.GetAllianceAchievementTable(guild.Kept.Int("fame")) is not { } row)
            return Refusal.NotNow;
        day["flag"] = 1;
        owned.Give(row.DailyRewards);
        return [0, owned.Changes];
    }

    static AllianceHonorTable? Honour(Session session) =>
        session.Tables.Rows<AllianceHonorTable>().LastOrDefault(row => row.MinHonor <= Guilds.Life(session.Role).Int("honour"));

    /// <summary>The gift lies there on one day of the week.</summary>
    static bool IsThere(Session session)
    {
        var today = ServerTime.Sheet;
        return Honour(session) is { WeeklyRewards.Length: > 0 } step && (int)today.DayOfWeek == step.Week % sunday
            && Guilds.Life(session.Role).Int("honoured", 0) != today.DayNumber;
    }

    /// <summary>Whoever was there on that day, and has left it there, gets it by letter.</summary>
    internal static void Pay(Session session)
    {
        var (life, today) = (session.Role["guild"], ServerTime.Sheet.DayNumber);
        if (life.Int("gift", today) is var day && day != today)
        {
            life.Remove("gift");
            if (life.Int("honoured", 0) != day) Mail.SendOn(session.Role, session.Design, Honour(session)?.WeeklyRewards ?? []);
        }
        if (life.Long("id", 0) != 0 && !life.Has("gift") && IsThere(session)) life["gift"] = today;
    }

    [Method("alliance_honor_weekly_rewards_status")]
    internal static JsonValue IsDue(Session session, JsonValue _) => [0, [IsThere(session) ? 1 : 0]];

    [Method("alliance_honor_receive_weekly_rewards")]
    internal static JsonValue TakeWeekly(Session session, JsonValue _)
    {
        var (_, owned) = (session.Guild, session.Belongings);
        if (!IsThere(session)) return Refusal.NotNow;
        Guilds.Life(session.Role)["honoured"] = ServerTime.Sheet.DayNumber;
        owned.Give(Honour(session)!.WeeklyRewards);
        return [0, owned.Changes];
    }
}
