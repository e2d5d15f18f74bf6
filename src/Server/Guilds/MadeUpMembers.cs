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
    const int tea = 10, cake = 30, oldest = 24, newcomers = 3, dozen = 12, hours = 24, hour = 3600, emblems = 10, firstColour = 101,
        colours = 10, longest = 30, firstPartner = 9001;

    /// <summary>The guilds that are there before anybody lands.</summary>
    internal static void Settle(GameServer server, long harbour, JsonValue book)
    {
        book["company"] = JsonValue.List();
        if (!server.Design.Tables.Rows<RandAllianceNameTable>().Any()) return;
        foreach (var (number, made) in MadeUp.GuildsOf(server, (int)harbour).Index())
        {
            var id = Guilds.NextId(server, harbour);
            Found(server, id, number, made);
            book["company"].Add(id);
        }
    }

    /// <summary>One of them anew, without those who have gone to other tables since.</summary>
    internal static void Refound(GameServer server, long id, string name)
    {
        foreach (var (number, made) in MadeUp.GuildsOf(server, (int)(id / Guilds.RoomForGuilds)).Index())
        {
            if (made.Name != name) continue;
            long[] free = [.. made.Members.Where(player => Guilds.NameFor(server, player) == "")];
            Found(server, id, number, made with { Members = free.Length > 0 ? free : [made.Leader] });
        }
    }

    static void Found(GameServer server, long id, int number, MadeUp.Guild made)
    {
        // Those with the same emblem have another colour.
        var colour = firstColour + (number + number / emblems) * 7 % colours;
        var guild = Guilds.Found(server, id, made.Name, number % emblems + 1, colour, made.Leader);
        foreach (var player in made.Members.Skip(1)) guild.Seat(player, guild.Chairs(Guild.Keeper) < 2 ? Guild.Keeper : Guild.Member);
        for (var days = number * 11 % oldest; days >= 0; days--) Give(guild);
        GuildTasks.Share(guild, guild.Extras.Count(), ServerTime.Weekday);
        Guilds.Note(guild);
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

    /// <summary>Each of them is in the game for one hour out of three, and comes at a minute of his own.</summary>
    internal static (bool Here, long Seen) Seen(long player)
    {
        var since = (player / MadeUp.Guilds * hour + player * 997 % hour + ServerTime.Now) % (3 * hour);
        return (since < hour, ServerTime.Now - Math.Max(since - hour, 0));
    }

    /// <summary>Real captains have come since, and days have gone by.</summary>
    internal static void Tend(Guild guild)
    {
        var days = ServerTime.Today - guild.Kept.Int("tended", ServerTime.Today);
        guild.Kept["tended"] = ServerTime.Today;
        if (guild.Extras.Any())
        {
            var there = MadeUp.In(guild.Server, (int)(guild.Id / Guilds.RoomForGuilds)).ToHashSet();
            foreach (var gone in guild.Extras.Where(player => !there.Contains(player)).ToArray()) guild.Rise(gone, waits: false);
        }
        // Once a head could leave his table without one.
        guild.Lead();
        for (var ago = Math.Min(days, longest) - 1; ago >= 0; ago--)
        {
            if (guild.Captains.Any() || !Guilds.IsCompany(guild)) Welcome(guild);
            Give(guild);
            // What was given until Sunday is no honour of this week.
            if (ago == ServerTime.Weekday) guild.Kept.Remove("week");
        }
        GuildTasks.Share(guild, guild.Extras.Count(), days);
        SunkenHall.Tend(guild);
    }

    /// <summary>
    /// Word gets round of a table with a real captain: a dozen come, and more when the next step of its flag asks for them. Whoever
    /// comes has sat at one of theirs, and knocks where he has to.
    /// </summary>
    static void Welcome(Guild guild)
    {
        var most = Math.Max(dozen, FameWall.MembersWanted(guild) - guild.Captains.Count());
        if (guild.Kept.Int("door") == Guild.Closed || guild.Extras.Count() + guild.Asking.Length >= most) return;
        // Counted only when all are found: whichever is looked at may welcome some first.
        var company = Guilds.Company(guild).ToArray();
        var others = company.Where(other => !other.Captains.Any() && other.Extras.Count() > dozen / 2).ToArray();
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

    /// <summary>A day's gifts, each to the house that has had least.</summary>
    static void Give(Guild guild)
    {
        var buildings = guild.Tables.GetTableByName("alliance_build_level")?.Keys.ToArray() ?? [];
        foreach (var player in guild.Extras)
        {
            if (buildings.Length == 0) return;
            var (building, gift) = (buildings.MinBy(guild.Built), player % 7 < 4 ? tea : cake);
            Gifts.Build(guild, player, building, gift);
            var life = Life(guild, player);
            life["honour"] = life.Int("honour") + tea;
        }
    }

    /// <summary>
    /// Who has gone into the hall since the last look. Up to a dozen of them fight seven times each in its first two days. That leaves
    /// a little less than four good fights to the real captains, who thus can win it in time, but not by looking on.
    /// </summary>
    internal static long[] Fighters(Guild guild, JsonValue hall)
    {
        const int each = 7, eager = 2 * hours * hour;
        var (all, since) = (guild.Extras.ToArray(), hall.Long("since"));
        int Until(long time) => (int)(Math.Clamp(time - since, 0, eager) * Math.Min(all.Length, dozen) * each / eager);
        var (fought, due) = (Until(hall.Long("company", since)), Until(ServerTime.Now));
        if (due <= fought) return [];
        hall["company"] = ServerTime.Now;
        return [.. Enumerable.Range(fought, due - fought).Select(fight => all[(since + fight) % all.Length])];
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
