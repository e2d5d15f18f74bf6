using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

/// <summary>
/// Made-up captains at the tables of the harbour: there is always a guild to join, and whoever founds one
/// doesn't sit there alone. They give to the buildings, work on the tasks of all, fight in the Sunken
/// Hall and train their heroes. What they have is kept in their chair, under "life".
/// </summary>
static class MadeUpMembers
{
    const int tea = 10, cake = 30, oldest = 24, newcomers = 3, most = 12, hours = 24, hour = 3600, emblems = 10, firstColour = 101,
        colours = 10, longest = 30, firstPartner = 9001;

    /// <summary>The guilds that are there before anybody lands.</summary>
    internal static void Settle(GameServer server, long harbour, JsonValue book)
    {
        book["company"] = JsonValue.List();
        if (!server.Design.Tables.Rows<RandAllianceNameTable>().Any()) return;
        foreach (var (number, made) in MadeUp.GuildsOf(server, (int)harbour).Index())
        {
            // Those with the same emblem have another colour.
            var colour = firstColour + (number + number / emblems) * 7 % colours;
            var guild = Guilds.Found(server, harbour, made.Name, number % emblems + 1, colour, made.Leader);
            foreach (var player in made.Members.Skip(1)) guild.Seat(player, guild.Chairs(Guild.Keeper) < 2 ? Guild.Keeper : Guild.Member);
            for (var days = number * 11 % oldest; days >= 0; days--) Give(guild);
            for (var days = ServerTime.Weekday; days > 1; days--) GuildTasks.Share(guild, guild.Extras.Count());
            Guilds.Note(guild);
            book["company"].Add(guild.Id);
        }
    }

    /// <summary>What he would have done for a guild if he were real.</summary>
    internal static JsonValue Role(Guild guild, long player)
    {
        var role = MadeUp.Role(guild.Server, player);
        if (guild.Has(player)) role["guild"] = Life(guild, player);
        return role;
    }
    static JsonValue Life(Guild guild, long player)
    {
        var member = guild[player];
        if (!member.Has("life")) member["life"] = new() { ["id"] = guild.Id, ["left"] = 0, ["asked"] = JsonValue.List(), ["honour"] = 0 };
        return member["life"];
    }

    /// <summary>Some of them are in the game, the others were a while ago.</summary>
    internal static (bool Here, long Seen) Seen(long player) =>
        (player / MadeUp.Guilds + ServerTime.Now / hour) % 3 == 0 ? (true, ServerTime.Now)
            : (false, ServerTime.Now - player * 997 % (hours * hour));

    /// <summary>Real captains have come since, and days have gone by.</summary>
    internal static void Tend(Guild guild)
    {
        var days = Math.Min(ServerTime.Today - guild.Kept.Int("tended", ServerTime.Today), longest);
        guild.Kept["tended"] = ServerTime.Today;
        if (guild.Extras.Any())
        {
            var there = MadeUp.In(guild.Server, (int)(guild.Id / Guilds.RoomForGuilds)).ToHashSet();
            foreach (var gone in guild.Extras.Where(player => !there.Contains(player)).ToArray()) guild.Rise(gone, waits: false);
            guild.Lead();
        }
        for (; days > 0; days--)
        {
            if (!Guilds.IsCompany(guild)) Welcome(guild);
            Give(guild);
            GuildTasks.Share(guild, guild.Extras.Count());
        }
    }

    /// <summary>Word gets round that there is a new table. Whoever comes has sat at one of theirs, and knocks where he has to.</summary>
    static void Welcome(Guild guild)
    {
        if (guild.Kept.Int("door") == Guild.Closed || guild.Extras.Count() + guild.Kept["asking"].Count >= most) return;
        var others = Guilds.Company(guild).Where(other => other.Extras.Count() > most / 2).ToArray();
        foreach (var other in others.Skip((int)(guild.Id + ServerTime.Today) % Math.Max(others.Length, 1)).Concat(others)
            .Distinct().Take(newcomers))
        {
            if (guild.Members.Count >= guild.Limits.MaxMember) return;
            var player = other.Extras.Last();
            if (MadeUp.Level(guild.Server, player) < guild.Kept.Int("from")) continue;
            if (guild.Kept.Int("door") == Guild.Free) Come(guild, player);
            else if (!guild.IsAsked(player)) guild.Kept["asking"].Add(player);
        }
    }

    /// <summary>From the table at which he has sat until now.</summary>
    internal static void Come(Guild guild, long player)
    {
        if (Guilds.Company(guild).FirstOrDefault(other => other.Has(player)) is { } left)
        {
            left.Rise(player, waits: false);
            Guilds.Note(left);
        }
        guild.Seat(player, Guild.Member);
    }

    /// <summary>A day's gifts, to one house after the other.</summary>
    static void Give(Guild guild)
    {
        var buildings = guild.Tables.GetTableByName("alliance_build_level")?.Keys.ToArray() ?? [];
        foreach (var player in guild.Extras)
        {
            if (buildings.Length == 0) return;
            var (building, gift) = (buildings[guild.Kept.Int("given") / tea % buildings.Length], player % 7 < 4 ? tea : cake);
            Gifts.Build(guild, player, building, gift);
            var life = Life(guild, player);
            life["honour"] = life.Int("honour") + tea;
        }
    }

    /// <summary>Each of them goes into the hall twice a day.</summary>
    internal static void Fight(Guild guild, JsonValue hall, Action<long> fight)
    {
        var last = hall.Long("company", hall.Long("since"));
        var fights = (ServerTime.Now - last) * guild.Extras.Count() * 2 / (hours * hour);
        if (fights <= 0) return;
        hall["company"] = ServerTime.Now;
        var all = guild.Extras.ToArray();
        for (var i = 0L; i < fights; i++) fight(all[(last + i * 7) % all.Length]);
    }

    /// <summary>Half of them have somebody in the yard at any time.</summary>
    internal static void Train(Guild guild, long time)
    {
        foreach (var player in guild.Extras)
        {
            var life = Life(guild, player);
            if (!life.Has("yard")) life["yard"] = JsonValue.Map();
            // Those of one guild lie so many numbers apart.
            if ((player / MadeUp.Guilds + ServerTime.Now / time) % 2 != 0
                || life["yard"]["1"].Long("since", 0) + time > ServerTime.Now) continue;
            life["yard"]["1"] = new()
            {
                ["partner"] = firstPartner, ["hero"] = firstPartner + player % 7, ["since"] = ServerTime.Now - player * 61 % (time / 2),
                ["time"] = time, ["gains"] = JsonValue.List(),
            };
        }
    }
}
