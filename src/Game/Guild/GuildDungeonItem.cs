namespace Velmora.Game;

/// <summary>A room: who sits there, and how much of him is left for the guild.</summary>
[Scripted]
public sealed class GuildDungeonInfo
{
    public const int Ahead = 0, Current = 1, Cleared = 2;
    internal const int Whole = 10_000;

    public int State { get; set; }
    /// <summary>Life left in 1/10000.</summary>
    public int Schedule { get; set; }
    public long BossID { get; set; }
    public long TotalBlood { get; set; }
    public int NeedEnergy { get; set; }
    public string Name { get; set; } = "";
    public List<PlayerActor> EmeryList { get; set; } = [];
    /// <summary>The life that each has left, by his NPC id.</summary>
    public OrderedDictionary<long, long> EmeryInfo { get; set; } = [];

    /// <summary>All his life: he lasts for several fights, and each of them meets a part.</summary>
    internal static (PlayerActor? Actor, double Fights) Of(long npc) =>
        new NpcBaseData((int)npc) is { isvalid: true } data
            ? (PlayerActor.CreatePlayerActor(data.fellowId, data), GuildRules.Fights(data.currentLife)) : (null, 1);
    internal static long FullLife(long npc) => Of(npc) is ({ } actor, var fights) ? (long)(actor.Life * fights) : 0;

    /// <summary>As it is written on his bar.</summary>
    internal static string LifeText(float share, long total) =>
        $"{ShortNumber.Money((long)MathF.Round(share * total))}/{ShortNumber.Money(total)}";
}

/// <summary>One of the halls under water. It is opened at one of three depths, and the guild goes from room to room.</summary>
[Scripted]
public sealed class GuildDungeonItem
{
    const int hour = 3600;
    readonly Gate gate = new(opensOnLoss: true);

    internal GuildDungeonItem(int type, HallState hall)
    {
        Type = type;
        DungeonIDs = [.. hall.Scenes.Select(scene => (long)scene)];
        (DungeonID, State, RestNumbers, Count) = (hall.Scene, hall.State, hall.TriesLeft, hall.RoomsWon);
        StartTime = new() { LastTimeSeconds = hall.Since + 1 };
        if (DataTableMgr.Instance.GetSceneSettingTable((int)DungeonID) is { } setting)
        {
            Diff = setting.SceneDiff;
            foreach (var (place, chest) in setting.Chest.Index())
            {
                if (chest == 0) continue;
                BoxIndex.Add(place + 1);
                Chests.Add(new(chest));
            }
        }
        if (DataTableMgr.Instance.GetAllianceSceneSettingTable(type)?.Items[(int)DungeonIDs.FirstOrDefault()] is not { } rules) return;
        (MaxPeopleNumber, MaxEnterTimes, StartTime.IntervalSec) = (rules.LimitNumber, rules.DareNumber, rules.ContinuedTime * hour);
    }

    public int Type { get; }
    public long[] DungeonIDs { get; set; }
    /// <summary>The depth at which it is open; 0 while it is shut.</summary>
    public long DungeonID { get; set; }
    /// <summary>One of <see cref="HallState"/>, when the list was asked for.</summary>
    public int State { get; set; }
    /// <summary>The player's tries today.</summary>
    public int RestNumbers { get => tries.Value ?? MaxEnterTimes; set => tries = value; }
    OfToday<int> tries;
    public int Count { get; set; }
    /// <summary>Since when it is open, and for how long.</summary>
    public TimeSync StartTime { get; }
    public int Diff { get; set; }
    public int MaxPeopleNumber { get; set; }
    public int MaxEnterTimes { get; set; }
    public bool IsRequesting { get => gate.Busy; set => gate.Busy = value; }

    public List<GuildDungeonInfo> GuildDungeonInfo { get; set; } = [];
    /// <summary>The number of the room that is fought for, from 1; one more than there are when all are won.</summary>
    public int BattleIndex { get; set; } = 1;
    internal GuildDungeonInfo? CurrentRoom => GuildDungeonInfo.ElementAtOrDefault(BattleIndex - 1);
    /// <summary>The room behind which each chest stands.</summary>
    public List<int> BoxIndex { get; set; } = [];
    public List<BoxData> Chests { get; set; } = [];
    public List<HarmRankItem> HarmRank { get; set; } = [];
    public static int StageId(long scene, int room) => (int)scene * 100 + room;

    public int RequestAllianceSceneInfo(int sceneId) => gate.Send<HallInside>("alliance_scene_info", [sceneId], hall =>
    {
        var (rooms, count) = (new List<GuildDungeonInfo>(), hall.Rooms.Count);
        var current = count + 1;
        for (var room = 1; room <= count; room++)
        {
            var id = StageId(sceneId, room);
            var (entry, row) = (Reading.Record<HallRoom>(hall.Rooms[$"{id}"]), DataTableMgr.Instance.GetSceneTable(sceneId)?.Items[id]);
            var info = new GuildDungeonInfo { Name = row?.Name ?? "", NeedEnergy = row?.Energy ?? 0, Schedule = entry.Left };
            if (info.Schedule != 0 && current > count) current = room;
            info.State = info.Schedule == 0 ? Game.GuildDungeonInfo.Cleared : room == current ? Game.GuildDungeonInfo.Current
                : Game.GuildDungeonInfo.Ahead;
            foreach (var enemy in entry.Hosts.SelectMany(group => group))
            {
                var full = Game.GuildDungeonInfo.FullLife(enemy.Host);
                if (full == 0) continue;
                info.BossID = enemy.Host;
                info.TotalBlood += full;
                info.EmeryInfo[enemy.Host] = full * enemy.Left / Game.GuildDungeonInfo.Whole;
                info.EmeryList.Add(Game.GuildDungeonInfo.Of(enemy.Host).Actor!);
            }
            rooms.Add(info);
        }
        (GuildDungeonInfo, BattleIndex) = (rooms, current);
        foreach (var (place, chest) in Chests.Index())
            chest.State = hall.ChestsTaken.Contains(chest.ID) ? BoxData.BoxOpening
                : BoxIndex[place] < BattleIndex ? BoxData.BoxCanOpen : BoxData.BoxNotHave;
        GameMgr.Player.GuildMgr.CurGuildItem?.CurrentGuildDungeonInfo = CurrentRoom;
    }, done: EID_GET_GUILD_DUNGEON_INFO);

    public int RequestAllianceDungeonRank(int sceneId, int dungeonId) =>
        Ranks("alliance_dungeon_rank", [sceneId, dungeonId], EID_GET_GUILD_DUNGEON_RANK_TOP);
    public int RequestAllianceGlobalRank(int sceneId) => Ranks("alliance_global_rank", [sceneId], EID_GET_GUILD_DUNGEON_RANK);
    int Ranks(string method, JsonValue args, int done) =>
        gate.Send(method, args, reply => HarmRank = [.. Reading.Records<HarmRankItem>(reply)], done: done);

    /// <summary>What was in it is shown by the page.</summary>
    public int RequestAllianceReceiveChest(int sceneId, int index) =>
        gate.Send<ProtoSimpleGetItem>("alliance_received_chest", [sceneId, Chests[index].ID], reply =>
    {
        Chests.ElementAtOrDefault(index)?.State = BoxData.BoxOpening;
        Intake.Take(reply.items).Show();
    }, done: EID_GUILD_GET_BOX);
}
