using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

// The chests of a hall: each for everybody at the table, once. Whoever doesn't come for them gets a letter.
partial class SunkenHall
{
    const int letters = 4, chestLetter = 11;

    static int[] Taken(Guild guild, JsonValue hall, long player)
    {
        // Once they were noted with the captain, who remembered one opening of each hall.
        var noted = Guilds.Life(guild.Role(player))["halls"][$"{Type(guild, hall.Int("scene"))}"];
        var before = noted.Long("since", 0) == hall.Long("since") ? noted["chests"] : JsonValue.List();
        return [.. hall["taken"][$"{player}"].Concat(before).Select(chest => chest.Int())];
    }

    /// <summary>Those behind the rooms that are won, as far as he hasn't had them.</summary>
    static int[] Waiting(Guild guild, JsonValue hall, long player) =>
        [.. (guild.Tables.GetSceneSettingTable(hall.Int("scene"))?.Chest ?? []).Take(Current(hall)).Where(chest => chest != 0)
            .Except(Taken(guild, hall, player))];

    static void Take(JsonValue hall, long player, int chest)
    {
        hall.TryAdd("taken", JsonValue.Map());
        hall["taken"].TryAdd($"{player}", JsonValue.List());
        hall["taken"][$"{player}"].Add(chest);
    }

    /// <summary>[scene, chest]</summary>
    [Method("alliance_received_chest", "number number")]
    internal static JsonValue Chest(Session session, JsonValue args)
    {
        var (guild, scene, chest, owned) = (session.Guild, args.Int(0), args.Int(1), session.Belongings);
        var hall = Opened(guild, scene);
        if (chest == 0 || !guild.Tables.GetSceneSettingTable(scene)!.Chest.Contains(chest)) return Refusal.NotThere;
        if (!Waiting(guild, hall, session.Player).Contains(chest)) return Refusal.NotNow;
        Take(hall, session.Player, chest);
        owned.GiveContents(chest);
        return [0, owned.Changes];
    }

    /// <summary>No door leads there any more. Whoever sat at the table in time is sent what he has left standing.</summary>
    static void SendChests(Guild guild, int type, JsonValue hall)
    {
        var shut = ServerTime.Now - Closes(guild, type, hall);
        foreach (var player in guild.Captains.Where(player => ServerTime.Passed(guild[player].Long("since")) > shut))
            SendChests(guild, hall, player);
    }

    static void SendChests(Guild guild, JsonValue hall, long player)
    {
        var chests = Waiting(guild, hall, player);
        foreach (var chest in chests) Take(hall, player, chest);
        Mail.SendOn(guild.Role(player), guild.Server.Design,
            chests.SelectMany(chest => Belongings.Contents(guild.Tables, chest)), letters, chestLetter);
    }

    /// <summary>For whoever gives up his chair, or is sent away, all halls close.</summary>
    internal static void Leave(Guild guild, long player)
    {
        Tend(guild);
        foreach (var type in Types(guild))
            if (Hall(guild, type) is { } hall) SendChests(guild, hall, player);
    }
}
