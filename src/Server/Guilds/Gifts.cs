using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

/// <summary>What captains give to the buildings of their guild. Whoever gives gets knots and honour in the same moment.</summary>
static class Gifts
{
    const int usedUp = 256, finished = 391;

    internal static GuildBuilding[] Buildings(Guild guild) =>
        [.. (guild.Tables.GetTableByName("alliance_build_level")?.Keys ?? (IEnumerable<int>)[])
            .Select(building => new GuildBuilding { Building = building, Built = guild.Built(building) })];

    static bool IsFinest(Guild guild, int building) =>
        guild.LevelOf(building) >= guild.Tables.GetAllianceBuildLevelTable(building)?.AllianceBuildData.Count;

    /// <summary>[day, what the guild was given on it]</summary>
    internal static JsonValue Today(Guild guild)
    {
        if (guild.Kept["today"].Int(0) != ServerTime.Today) guild.Kept["today"] = JsonValue.List(ServerTime.Today, 0);
        return guild.Kept["today"];
    }

    /// <summary>
    /// What a captain has done for his guild today, whichever it is: { "day", "gifts", … }. Only he begins a new one, for the last may
    /// still owe him something.
    /// </summary>
    internal static JsonValue Day(Session session)
    {
        var life = Guilds.Life(session.Role);
        if (life["today"].Int("day", 0) != ServerTime.Today) life["today"] = new() { ["day"] = ServerTime.Today, ["gifts"] = 0 };
        return life["today"];
    }

    internal static void Build(Guild guild, long player, int building, int gift)
    {
        var (kept, member) = (guild.Kept, guild[player]);
        kept["buildings"][$"{building}"] = guild.Built(building) + gift;
        kept["given"] = kept.Int("given") + gift;
        // The Sunken Hall is opened with it.
        kept["stores"] = kept.Int("stores", 0) + gift;
        Today(guild)[1] = Today(guild).Int(1) + gift;
        Week(guild)[1] = Week(guild).Int(1) + gift;
        member["given"] = member.Int("given") + gift;
    }

    /// <summary>[week, what the guild was given in it]: who has most of it may sail in the Regatta.</summary>
    internal static JsonValue Week(Guild guild)
    {
        if (guild.Kept["week"].Int(0, 0) != ServerTime.Week) guild.Kept["week"] = JsonValue.List(ServerTime.Week, 0);
        return guild.Kept["week"];
    }

    [Method("alliance_alms_info")]
    internal static JsonValue Info(Session session, JsonValue _) =>
        [0, new GuildGifts { Gifts = Day(session).Int("gifts"), Buildings = Buildings(session.Guild) }];

    [Method("alliance_alms_status")]
    internal static JsonValue Status(Session session, JsonValue _) => [0, JsonValue.List()];

    /// <summary>[building, gift]</summary>
    [Method("alliance_alms", "number number")]
    internal static JsonValue Give(Session session, JsonValue args)
    {
        var (guild, building, owned, day) = (session.Guild, args.Int(0), session.Belongings, Day(session));
        if (guild.Tables.GetAllianceBuildLevelTable(building) is null
            || session.Tables.GetAllianceAlmsTable(args.Int(1)) is not { } gift) return Refusal.NotThere;
        if (day.Int("gifts") >= (session.Patron?.AlmsCount ?? 0)) return usedUp;
        // When nothing is left to build, gifts still fill the stores.
        if (IsFinest(guild, building) && !Buildings(guild).All(other => IsFinest(guild, other.Building))) return finished;
        owned.Pay(gift.Cost);
        owned.Give(Money.Knots, gift.AlliCoin);
        day["gifts"] = day.Int("gifts") + 1;
        var (member, life) = (guild[session.Player], Guilds.Life(session.Role));
        Build(guild, session.Player, building, gift.Construction);
        life["honour"] = life.Int("honour") + gift.Honor;
        Guilds.Note(guild);
        guild.Tell(session.Player, GuildNotice.Changed);
        return [0, new GuildGift
        {
            Gifts = day.Int("gifts"), Glints = owned.Count(Money.Glints),
            Gulls = owned.Count(Money.Gulls), Knots = owned.Count(Money.Knots),
            Honour = life.Int("honour"), Given = member.Int("given"), Built = guild.Built(building),
        }];
    }
}
