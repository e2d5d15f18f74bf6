namespace Velmora.Game;

/// <summary>A sea of the expedition, with its six fights.</summary>
[Scripted]
public sealed partial class ExpeditionSceneItem(int typeID)
{
    readonly int scene = DataTableMgr.Instance.GetYuanZhengSceneInfoTable(typeID)?.data.Values.LastOrDefault()?.SceneID ?? 0;

    static Keyed<YuanZhengCalendarInfoTable.stYuanZhengCalendarInfoParam>? Days(int type) =>
        DataTableMgr.Instance.GetYuanZhengCalendarInfoTable(type)?.data;
    /// <summary>What is said of it today, or else on its first day.</summary>
    YuanZhengCalendarInfoTable.stYuanZhengCalendarInfoParam? Today =>
        Days(typeID) is { } days ? days[TimeInfo.GameWeekday] ?? days.Values.FirstOrDefault() : null;

    public int SceneID => scene;
    public int Index { get; set; }
    public string Name => Today?.SceneName ?? "";
    public string DamageDes => Today?.BuffDescription ?? "";
    public ItemData[] ShowReward => Today?.DropRewards ?? [];
    /// <summary>1 is Monday; a day begins at five.</summary>
    public List<int> WeekTimes => Days(typeID)?.Keys.ToList() ?? [];
    /// <summary>A voyage that was begun may go on, whatever the day.</summary>
    public bool IsOpen => IsUnderWay || WeekTimes.Contains(TimeInfo.GameWeekday);
    public bool IsUnderWay { get; private set; }
    /// <summary>Today's own voyage is still to come.</summary>
    internal bool IsNextFree { get; private set; }

    public ExpeditionDungeonItem[] DungeonItems { get; set; } = [];
    public ExpeditionDungeonItem? GetDungeonItem(int dungeonID) => Array.Find(DungeonItems, fight => fight.ID == dungeonID);
    /// <summary>The one to be fought; the first when there is none.</summary>
    public ExpeditionDungeonItem? CurrentDungeonItem =>
        Array.Find(DungeonItems, fight => fight.State == ExpeditionDungeonItem.Open) ?? DungeonItems.FirstOrDefault();
    public bool IsWon =>
        DungeonItems is { Length: > 0 } fights && Array.TrueForAll(fights, fight => fight.State == ExpeditionDungeonItem.Won);
    /// <summary>After the last fight of an older voyage that of today still waits, or the sea is shut.</summary>
    internal bool IsWonForToday => IsOpen && IsWon && !IsNextFree;

    public int ResetNum { get; set; }
    public int GetResetCost() => GameMgr.Player.VIP.GetExpeditionSceneResetCost(GameMgr.Player.ExpeditionMgr.BattlefieldResetNumber);
    /// <summary>What the last fight has brought; null when it was lost.</summary>
    public ItemData[]? BoxItem { get; set; }

    public void Dispose() { }

    internal void Take(JsonValue fights)
    {
        foreach (var (id, sent) in fights.Pairs)
        {
            if (!int.TryParse(id, out var number)) continue;
            if (GetDungeonItem(number) is not { } fight) DungeonItems = [.. DungeonItems, fight = new(typeID, number)];
            var told = Reading.Record<ExpeditionFight>(sent);
            (IsUnderWay, IsNextFree, ResetNum) = (told.IsUnderWay, told.IsNextFree, told.Starts);
            fight.Take(told);
        }
    }
}

/// <summary>Somebody who waits in an expedition's way, with his crew.</summary>
[Scripted]
public sealed class ExpeditonEnemyItem
{
    public ExpeditonEnemyItem(ExpeditionCaptain captain) => (ServerID, Cid, Name, GuildName, Level, VipLevel, HeadID) =
        (captain.Harbour, captain.Player, captain.Name, captain.Guild, captain.Level, captain.Patron, captain.Portrait);

    public int ServerID { get; }
    public long Cid { get; }
    public string Name { get; }
    public string GuildName { get; }
    public int Level { get; }
    public int VipLevel { get; }
    public int HeadID { get; }
    public int Rank => 0;
    public int Power => Crew.Int(3, 0);
    const int places = 5;

    /// <summary>His crew to look at; another copy fights. Of the 24 who wait on all seas most are never looked at.</summary>
    internal JsonValue Crew { get; init; } = JsonValue.List();
    public FightTeamPrefab? TeamData { get => field ??= Crews.Of(Crew).Team; set; }
    public PlayerActor?[] TeamFellows => [.. Enumerable.Range(0, places).Select(place => TeamData?.TeamActors[place]?.Actor)];
}
