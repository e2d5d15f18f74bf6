using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

/// <summary>
/// The Sunken Hall, which a guild opens with what lies in its stores and fights for together. Of each
/// hall is kept { "scene", "since", "rooms": [life left in millionths …], "harm": { room: { player:
/// damage } }, "taken": { player: [chest …] } }. The one that was opened last stands last.
/// </summary>
static partial class SunkenHall
{
    const int hour = 3600, million = 1_000_000, share = 100, spent = 258, empty = 259, gone = GuildRules.HallGone;
    /// <summary>A fight may take no more than this share of the one who sits there.</summary>
    const double most = 1.001;
    const string mode = "hall";
    /// <summary>What a made-up captain does in one, and about what that is in points for each level of the host.</summary>
    const int usual = 91_000, usualHarm = 400;

    static IEnumerable<int> Types(Guild guild) => guild.Tables.GetTableByName("alliance_scene_setting")?.Keys ?? (IEnumerable<int>)[];
    static AllianceSceneSettingTable Row(Guild guild, int type) =>
        guild.Tables.GetAllianceSceneSettingTable(type) ?? throw new Refusal(Refusal.NotThere);
    static int Type(Guild guild, int scene) =>
        Types(guild).FirstOrDefault(type => Row(guild, type).Items.ContainsKey(scene)) is > 0 and var type ? type
            : throw new Refusal(Refusal.NotThere);
    static AllianceSceneSettingTable.allianceSceneSetting Rules(Guild guild, int type) => Row(guild, type).Items.Values.First();

    static long Closes(Guild guild, int type, JsonValue hall) => hall.Long("since") + Rules(guild, type).ContinuedTime * hour;

    /// <summary>As it was opened last. One that its makers have taken out since stays as it is until they bring it back.</summary>
    static JsonValue? Last(Guild guild, int type) => guild.Kept["halls"][$"{type}"] is { IsNone: false } hall
        && Row(guild, type).Items.ContainsKey(hall.Int("scene")) ? hall : null;

    /// <summary>The hall as it stands; none when nobody has opened it, when it was long ago, or at an hour that is yet to come.</summary>
    static JsonValue? Hall(Guild guild, int type) => Last(guild, type) is { } hall
        && hall.Long("since") <= ServerTime.Now && ServerTime.Now < Closes(guild, type, hall) ? hall : null;

    static JsonValue Opened(Guild guild, int scene)
    {
        Tend(guild);
        return Hall(guild, Type(guild, scene)) is { } hall && hall.Int("scene") == scene ? hall : throw new Refusal(gone);
    }

    /// <summary>What has happened since the last look: made-up members have fought, and halls have closed.</summary>
    internal static void Tend(Guild guild)
    {
        foreach (var type in Types(guild))
        {
            if (Last(guild, type) is not { } hall) continue;
            Rebuild(hall["rooms"], Stages(guild, hall.Int("scene")).Count());
            foreach (var player in MadeUpMembers.Fighters(guild, hall)) Strike(guild, type, hall, player);
            if (ServerTime.Now >= Closes(guild, type, hall)) SendChests(guild, type, hall);
        }
    }

    /// <summary>Nobody has to win a room that its makers have taken out since. A new one waits behind the others.</summary>
    static void Rebuild(JsonValue rooms, int count)
    {
        for (var room = count; room < rooms.Count; room++) rooms[room] = 0;
        while (rooms.Count < count) rooms.Add(million);
    }

    /// <summary>The fight of a made-up member. What one host hasn't left for him, he takes from the next.</summary>
    static void Strike(Guild guild, int type, JsonValue hall, long player)
    {
        for (var rest = usual; rest > 0 && !IsWon(hall);)
        {
            var room = Current(hall);
            var taken = Math.Min(rest, hall["rooms"].Int(room));
            var harm = (long)usualHarm * Level(guild, hall.Int("scene"), room) * taken / usual;
            Hurt(guild, type, hall, room, player, taken, harm + player % 97);
            rest -= taken;
        }
    }

    static int Current(JsonValue hall) => hall["rooms"].TakeWhile(left => left.Int() == 0).Count();
    static bool IsWon(JsonValue hall) => Current(hall) == hall["rooms"].Count;
    static bool IsFoughtFor(Guild guild, int type) => Hall(guild, type) is { } hall && !IsWon(hall);

    /// <summary>One after the other, won or not, and from the beginning again.</summary>
    static int Next(Guild guild)
    {
        var last = guild.Kept["halls"].Pairs.Select(hall => int.Parse(hall.Key)).LastOrDefault();
        return Types(guild).Where(type => type > last).Concat(Types(guild)).FirstOrDefault();
    }

    static int Left(Session session, Guild guild, int type) =>
        Math.Max(Rules(guild, type).DareNumber - Gifts.Day(session).Int($"hall {type}", 0), 0);

    /// <summary>A <see cref="HallState"/> for each type.</summary>
    [Method("alliance_scene_list")]
    internal static JsonValue List(Session session, JsonValue _)
    {
        var (guild, all) = (session.Guild, JsonValue.Map());
        Tend(guild);
        OpenForThem(session, guild);
        foreach (var type in Types(guild))
        {
            var hall = Hall(guild, type);
            var state = IsFoughtFor(guild, type) ? HallState.Open
                : hall is not null && Waiting(guild, hall, session.Player).Length > 0 ? HallState.ChestsWait
                : type == Next(guild) ? HallState.Next : HallState.Shut;
            all[$"{type}"] = new HallState
            {
                Scenes = [.. Row(guild, type).Items.Keys], Scene = hall?.Int("scene") ?? 0, State = state,
                TriesLeft = Left(session, guild, type), Since = hall?.Long("since") ?? 0, RoomsWon = hall is null ? 0 : Current(hall),
            };
        }
        return [0, all];
    }

    /// <summary>[type, scene]</summary>
    [Method("alliance_open_scene", "number number", Function = FunctionID.GuildCopy)]
    internal static JsonValue Open(Session session, JsonValue args)
    {
        var (guild, type, scene) = (session.Guild, args.Int(0), args.Int(1));
        guild.Need(session.Player, Guild.Open);
        if (Type(guild, scene) != type || session.Tables.GetSceneSettingTable(scene) is not { } setting) return Refusal.NotThere;
        // The stores would be spent on a hall that nobody may enter.
        if (guild.Captains.All(player => guild.Role(player)["record"].Int("level") < setting.LowLevel)) return GuildRules.TooLow;
        Tend(guild);
        if (IsFoughtFor(guild, type)) return GuildRules.HallOpen;
        if (guild.Kept.Int("stores", 0) < setting.ConsumeMoney) return empty;
        Open(session, guild, type, setting);
        return [0, [guild.Kept["stores"]]];
    }

    static void Open(Session session, Guild guild, int type, SceneSettingTable setting)
    {
        guild.Kept["stores"] = guild.Kept.Int("stores", 0) - setting.ConsumeMoney;
        guild.Tell(session.Player, GuildNotice.Changed);
        guild.Kept.TryAdd("halls", JsonValue.Map());
        if (Last(guild, type) is { } before) SendChests(guild, type, before);
        guild.Kept["halls"].Remove($"{type}");
        guild.Kept["halls"][$"{type}"] = new()
        {
            ["scene"] = setting.id, ["since"] = ServerTime.Now, ["harm"] = JsonValue.Map(),
            ["rooms"] = JsonValue.ListOf(Stages(guild, setting.id).Select(_ => (JsonValue)million)),
        };
    }

    /// <summary>
    /// Where no real captain may open the next hall, or none of them has come for days, it opens by itself, as deep as whoever looks for
    /// it can go.
    /// </summary>
    static void OpenForThem(Session session, Guild guild)
    {
        const int patience = 3 * 24 * hour;
        if (guild.Captains.Any(player => guild.May(player, Guild.Open)
            && (player == session.Player || ServerTime.Passed(People.Seen(guild.Server, player).Seen) < patience))) return;
        if (Types(guild).Any(type => IsFoughtFor(guild, type)) || Next(guild) is not (> 0 and var next)) return;
        var (level, stores) = (session.Record.Int("level"), guild.Kept.Int("stores", 0));
        var deepest = Row(guild, next).Items.Keys.Select(scene => guild.Tables.GetSceneSettingTable(scene)).OfType<SceneSettingTable>()
            .Where(setting => setting.LowLevel <= level && setting.ConsumeMoney <= stores).MaxBy(setting => setting.LowLevel);
        if (deepest is not null) Open(session, guild, next, deepest);
    }

    static IEnumerable<int> Stages(Guild guild, int scene) => guild.Tables.GetSceneTable(scene)?.Items.Keys ?? (IEnumerable<int>)[];
    static int Host(Guild guild, int stage) => guild.Tables.GetSceneMonsterTable(stage)?.Items.FirstOrDefault()?.MonstersCaptain ?? 0;

    static double Lives(Guild guild, int stage) => GuildRules.Fights(guild.Tables.GetNpcTable(Host(guild, stage))?.LifeValue ?? 0);

    static int Level(Guild guild, int scene, int room) =>
        guild.Tables.GetNpcTable(Host(guild, Stages(guild, scene).ElementAt(room)))?.Level ?? 0;

    [Method("alliance_scene_info", "number")]
    internal static JsonValue Info(Session session, JsonValue args)
    {
        var (guild, scene) = (session.Guild, args.Int(0));
        var (hall, rooms) = (Opened(guild, scene), JsonValue.Map());
        session.HallSeen = (scene, hall.Long("since"), [.. hall["rooms"].Select(left => left.Int())]);
        foreach (var (place, stage) in Stages(guild, scene).Index())
        {
            var left = (hall["rooms"].Int(place) + share - 1) / share;
            rooms[$"{stage}"] = new HallRoom { Left = left, Hosts = [[new() { Host = Host(guild, stage), Left = left }]] };
        }
        return [0, new HallInside { Rooms = rooms, ChestsTaken = Taken(guild, hall, session.Player) }];
    }

    /// <summary>[type, scene, room, heroes] gives a token for the end. The try is used up by going in.</summary>
    [Method("alliance_enter_scene", "_ number number crew", Function = FunctionID.GuildCopy)]
    internal static JsonValue Enter(Session session, JsonValue args)
    {
        var (guild, scene, stage, owned, day) = (session.Guild, args.Int(1), args.Int(2), session.Belongings, Gifts.Day(session));
        var (hall, type) = (Opened(guild, scene), Type(guild, scene));
        if (session.Record.Int("level") < guild.Tables.GetSceneSettingTable(scene)!.LowLevel) return GuildRules.TooLow;
        if (Stages(guild, scene).ElementAtOrDefault(Current(hall)) != stage) return gone;
        if (Left(session, guild, type) == 0) return spent;
        owned.Pay(Money.Wind, session.Tables.GetSceneTable(scene)!.Items[stage]!.Energy);
        day[$"hall {type}"] = day.Int($"hall {type}", 0) + 1;
        // Others may have fought since he looked. His game lets him meet the host as he was then, and reports how much of that is left.
        var (seen, since, rooms) = session.HallSeen;
        var left = (seen, since) == (scene, hall.Long("since")) ? rooms[Current(hall)] : hall["rooms"].Int(Current(hall));
        var host = Host(guild, stage);
        var foes = guild.Tables.GetSceneMonsterTable(stage)?.Items.Where(wave => wave.Team != 0).SelectMany(wave => wave.Monsters) ?? [];
        var sides = new Encounter(scene, stage, People.Muster(session.Role, args[3]))
        {
            // His guards are new in each fight.
            FoeLives = [.. foes.Select(foe => foe == host ? Math.Min((int)(left * Lives(guild, stage)), million) : million)],
        };
        var token = Fight.Begin(session, mode, stage, sides, [left, hall["since"].Copy()]);
        session.Push(Notice.Wind, [owned.Count(Money.Wind)]);
        return [0, token];
    }

    /// <summary>
    /// [type, scene, room, _, heroes, token, damage, _, _, [[host, life left in ten-thousandths] …], won]. Two may fight the
    /// same host at once: what each of them took off counts.
    /// </summary>
    [Method("alliance_end_scene", "_ number number _ _ text real? _ _ [[number real]…?]?")]
    internal static JsonValue End(Session session, JsonValue args)
    {
        var (guild, scene, stage) = (session.Guild, args.Int(1), args.Int(2));
        var fight = Fight.End(session, mode, stage, args.Text(5), atOnce: true);
        var (before, since) = (fight.About.Int(0), fight.About.Long(1));
        var (type, room) = (Type(guild, scene), Stages(guild, scene).ToList().IndexOf(stage));
        Tend(guild);
        // It counts also when the hall has closed since he went in.
        var hall = guild.Kept["halls"][$"{type}"];
        if (hall.Long("since", 0) != since || room < 0) return gone;
        var after = args[9].FirstOrDefault(host => host.Int(0) == Host(guild, stage))?.Real(1) ?? before / (double)share;
        var there = Math.Min(before, million / Lives(guild, stage));
        var told = Math.Clamp(before - after * share, 0, there * most);
        var percent = (int)(100 * told / Math.Max(there, 1));
        var believed = percent == 0 ? 1 : fight.Share(percent) / (double)percent;
        var harm = (long)(Math.Clamp(args.Real(6), 0, int.MaxValue) * believed);
        var taken = (int)(told * believed);
        var over = taken - hall["rooms"].Int(room);
        var left = Hurt(guild, type, hall, room, session.Player, taken, harm);
        // What others have taken off this host meanwhile, he has taken off the next.
        if (over > 0 && !IsWon(hall)) Hurt(guild, type, hall, Current(hall), session.Player, over, 0);
        Tend(guild);
        guild.Tell(session.Player, GuildNotice.Changed);
        return [0, new HallFought { IsWon = left == 0, Left = (left + share - 1) / share }];
    }

    /// <summary>What a fight has taken off, in millionths, and the harm that the lists tell. Gives what is left.</summary>
    static int Hurt(Guild guild, int type, JsonValue hall, int room, long player, int taken, long harm)
    {
        var before = hall["rooms"].Int(room);
        // Whoever finds him with less than a fight left ends it.
        var left = Math.Max(before - taken, 0);
        if (left < share) left = 0;
        hall["rooms"][room] = left;
        if (taken > 0 && harm > 0)
        {
            if (!hall["harm"].Has($"{room}")) hall["harm"][$"{room}"] = JsonValue.Map();
            var all = hall["harm"][$"{room}"];
            all[$"{player}"] = all.Long($"{player}", 0) + harm;
        }
        if (before == 0 || left > 0) return left;
        guild.Kept["rooms"] = guild.Kept.Int("rooms", 0) + 1;
        var best = guild.Kept["best"].IsNone ? guild.Kept["best"] = JsonValue.Map() : guild.Kept["best"];
        best[$"{type}"] = Math.Max(best.Int($"{type}", 0), room + 1);
        Guilds.Note(guild);
        GuildTasks.Announce(guild, GuildTasks.OfTheHall);
        return left;
    }

    /// <summary>Who has done most harm in all these rooms together. Each room is { player: harm }.</summary>
    static JsonValue Ranked(Guild guild, IEnumerable<JsonValue> rooms)
    {
        const int most = 50;
        var best = rooms.SelectMany(room => room.Pairs).GroupBy(entry => long.Parse(entry.Key), entry => entry.Value.Long())
            .Select(player => (Id: player.Key, Harm: player.Sum())).OrderByDescending(player => player.Harm).Take(most);
        return Writing.List(best.Select((player, place) =>
        {
            var record = guild.Role(player.Id)["record"];
            return new HarmRankItem
            {
                Rank = place + 1, Player = player.Id, Harm = player.Harm, Nick = record.Text("nick_name"), Level = record.Int("level"),
                IconId = record.Int("head_id"), FramId = record.Int("head_icon_id"),
            };
        }));
    }

    [Method("alliance_dungeon_rank", "number number")]
    internal static JsonValue RoomRank(Session session, JsonValue args)
    {
        var guild = session.Guild;
        var (hall, room) = (Opened(guild, args.Int(0)), Stages(guild, args.Int(0)).ToList().IndexOf(args.Int(1)));
        return [0, Ranked(guild, [hall["harm"][$"{room}"]])];
    }
    [Method("alliance_global_rank", "number")]
    internal static JsonValue Rank(Session session, JsonValue args) =>
        [0, Ranked(session.Guild, Opened(session.Guild, args.Int(0))["harm"].ToArray())];
}

partial class Session
{
    /// <summary>The life of all hosts in a hall, as his game was told last.</summary>
    internal (int Scene, long Since, int[] Rooms) HallSeen { get; set; } = (0, 0, []);
}
