namespace Velmora.Game;

/// <summary>The Blank Chart: nineteen points, of which only the next ones can be seen, and no way back.</summary>
[Scripted]
public sealed partial class WorldExploreData : IDisposable
{
    public const int EXPLORE_POINT_COUNT = ChartRules.Points, EXPLORE_EVENT_NONE = 0, MAX_EXPLORE_COUNT_ONE_DAY = 1,
        start_point = ChartRules.Start, end_point = ChartRules.End;
    public const string EVENT_NAME_BOX_WOODEN = ChartRules.WoodenChest, EVENT_NAME_BOX_SILVER = ChartRules.SilverChest,
        EVENT_NAME_BOX_GOLDEN = ChartRules.GoldenChest,
        EVENT_NAME_ENEMY_NORMAL = ChartRules.Foe, EVENT_NAME_ENEMY_HERO = ChartRules.Hero, EVENT_NAME_ENEMY_BOSS = ChartRules.Boss,
        EVENT_NAME_MYSTERY = ChartRules.Mystery, EVENT_NAME_NONE = ChartRules.Nothing;
    public const int BATTLE_NORMAL_SCENE = 70001, BATTLE_NORMAL_DUNGEON = 7000101, BATTLE_HERO_SCENE = 70002,
        BATTLE_HERO_DUNGEON = 7000201, BATTLE_BOSS_SCENE = 70003, BATTLE_BOSS_DUNGEON = 7000301;

    [Owned(67)] public static partial WorldExploreData Instance { get; }
    public static bool IsActive => ownedInstance.Exists;

    static readonly FromTables<int[][]> places = new(ChartRules.Places);
    static readonly FromTables<ExploreEvent[]> events = new(tables =>
        [.. tables.Rows<ExploreEventTable>().Select(row => new ExploreEvent(row.id, row.EventName ?? "", row.Args, row.Display))]);

    static LocalPlayerInfoData Player => GameMgr.Player;
    static DataTableMgr Tables => DataTableMgr.Instance;

    readonly DungeonItem?[] stages = new DungeonItem?[EXPLORE_POINT_COUNT];
    bool fighting;

    public static int[][] PointPositionMap => places.Value;
    public static ExploreEvent[] ExploreEvents => events.Value;

    public ProtoWorldExplore? WorldExploreInfo { get; private set; }
    /// <summary>Where the ship is; -1 while nothing is known.</summary>
    public int CurrentPoint { get; private set; } = -1;
    public int CurrentBattlePoint { get; private set; }
    public DungeonItem? CurrentDungeonItem => GetDungeon(CurrentBattlePoint);
    /// <summary>The ship has left her berth, or was seen leaving it.</summary>
    public bool HasStart { get; set; }
    OfToday<int> crossings;
    /// <summary>Crossings of today; -1 while it isn't known.</summary>
    public int TodayExploredCount { get => crossings.Value ?? -1; private set => crossings.Value = value; }
    public bool GetExploreCount => crossings.Value is not null;
    /// <summary>What Emeric says of a defeat, once somebody looks at the chart again.</summary>
    internal string? Excuse { get; set; }
    /// <summary>What a move has brought while nobody looked at the chart.</summary>
    internal ProtoItemInfo[]? DelayShowItemAwards { get; set; }

    ExplorePointInfo? Info(int point) => WorldExploreInfo?.point_infos.ElementAtOrDefault(point);

    public static bool CanMoveFromTo(int from, int to) => ChartRules.Leads(from, to);
    public bool CanMove(int to) => CurrentPoint < 0 ? to == start_point : !HasPassBy(to) && CanMoveFromTo(CurrentPoint, to);
    public bool HasPassBy(int point) => WorldExploreInfo is not null && (point == start_point && CurrentPoint != start_point
        || GetStatus(point) == ExplorePointStatus.EXPLORE_MAP_POINT_STATUS_PASS_BY);
    public static int GetPointByPosition(int x, int y) => ChartRules.At(PointPositionMap, x, y);
    public ExplorePointStatus GetStatus(int point) => (ExplorePointStatus)(Info(point)?.status ?? 0);
    public int GetEventType(int point) => Info(point)?.event_id ?? EXPLORE_EVENT_NONE;
    public string GetEventName(int point) => Info(point) is { } info ? EventNameByID(info.event_id) : EVENT_NAME_NONE;
    public JsonValue? GetExtraArgs(int point) => Info(point)?.extra_args;
    public DungeonItem? GetDungeon(int point) => stages.ElementAtOrDefault(point);

    public static ExploreEvent GetEvent(int event_id) =>
        Array.Find(ExploreEvents, known => known.event_id == event_id) ?? ExploreEvent.None;
    public static string EventNameByID(int event_id) => GetEvent(event_id).event_name;

    public int GetPointFreeOpenChestCount(int point) =>
        ChartRules.IsChest(GetEventName(point)) ? GetEvent(GetEventType(point)).args.FirstOrDefault() : 0;
    public static int GetOpenChestPrice(int openCount) => Tables.GetConsumeVipTable(openCount)?.ExploreOpenBox ?? 0;
    public static int GetMaxOpenCount(int vipLevel) => Tables.GetRoleVipLevelTable(vipLevel)?.ExploreOpenBoxCnt ?? 0;
    public static int GetWorldExploreMaxEnterCount() => Tables.GetRoleVipLevelTable(Player.VIPLv)?.MaxEnterTimesExplore ?? 0;

    public PlayerActor? GetCaptain(int point) => GetDungeon(point) is { } stage
        ? stage.GetRightMonsters(SceneData.SCENE_TYPE_WORLD_EXPLORE)?.FirstOrDefault()?.FirstOrDefault(
            enemy => enemy?.NPCID == stage.RightMonsterCaptain(0)) : null;

    /// <summary>The course as it was seen; points tell their order only where one way leads through them.</summary>
    int[] sailed = [];
    /// <summary>All points on which the ship has been, in their order, with the one where she is now at the end.</summary>
    internal IReadOnlyList<int> Course
    {
        get
        {
            var passed = Enumerable.Range(0, EXPLORE_POINT_COUNT).Where(HasPassBy).ToHashSet();
            if (sailed is [.. var before, var last] && last == CurrentPoint && passed.SetEquals(before)) return sailed;
            var course = new List<int> { start_point };
            bool Follow(int from)
            {
                if (from == CurrentPoint) return course.Count == passed.Count + (passed.Contains(from) ? 0 : 1);
                foreach (var next in ChartRules.WaysFrom(from)
                    .Where(next => !course.Contains(next) && (next == CurrentPoint || passed.Contains(next))))
                {
                    course.Add(next);
                    if (Follow(next)) return true;
                    course.RemoveAt(course.Count - 1);
                }
                return false;
            }
            return Follow(start_point) ? course : [CurrentPoint];
        }
    }

    /// <summary>Puts who waits at the points on their stages.</summary>
    void Man()
    {
        foreach (var point in Enumerable.Range(0, EXPLORE_POINT_COUNT))
        {
            stages[point] = null;
            var (scene, id) = GetEventName(point) switch
            {
                EVENT_NAME_ENEMY_NORMAL => (BATTLE_NORMAL_SCENE, BATTLE_NORMAL_DUNGEON),
                EVENT_NAME_ENEMY_HERO => (BATTLE_HERO_SCENE, BATTLE_HERO_DUNGEON),
                EVENT_NAME_ENEMY_BOSS => (BATTLE_BOSS_SCENE, BATTLE_BOSS_DUNGEON),
                _ => default,
            };
            if (scene == 0) continue;
            var stage = new DungeonItem(scene, id, true);
            if (stage.Id != id) continue;
            try
            {
                Man(stage, GetExtraArgs(point)!);
                stages[point] = stage;
            }
            catch (Exception problem) { Journal.Exception(problem, $"Nobody is at point {point} of the chart"); }
        }
    }

    /// <summary>[_, crew], or [code] of a crew in the tables.</summary>
    static void Man(DungeonItem stage, JsonValue who)
    {
        if (who.Count > 1 && who[1].Count > 0) { stage.SetRightMonsters(0, [.. who[1].Select(PlayerActor.CreatePlayerActor)]); return; }
        var code = who.Int(0);
        var (group, battle) = (code / 10_000, code / 100);
        var row = Tables.GetExploreFightInfoTable(battle, code % 100 / 10) ?? throw new TableException($"there is no crew {code}");
        stage.SetRightMonstersWithCaptain(0, [.. row.TeamInfo.Select(id =>
        {
            var npc = NpcBaseData.CreateWorldExploreNpcData(group, battle);
            (npc.npcId, npc.fellowId) = (id, id);
            return PlayerActor.CreatePlayerActor(id, npc);
        })], row.CaptainId);
    }

    /// <summary>To the fight at a point; its end is told by <see cref="SetExploreBattleResult"/>.</summary>
    internal void Fight(int point)
    {
        if (GetDungeon(point) is not { } stage) return;
        (CurrentBattlePoint, fighting) = (point, true);
        // Also for whoever gives up.
        Player.EndBattlePopPage = PAGE_ID_WORLD_EXPLORE;
        Player.SceneMgr.CurSceneItem = new(stage.ScreenId) { CurrentDungeon = stage };
        BattleShareData.LoadAndStart(new LogicBattleStartInfo(null, stage, offline: true));
    }

    /// <summary>Whatever was fought is over, or was never reported.</summary>
    internal void LeaveFight() => (CurrentBattlePoint, fighting) = (0, false);

    /// <param name="result">0 when it was lost, or stars.</param>
    public void SetExploreBattleResult(int result)
    {
        // Replays of such fights end as well.
        if (!fighting) return;
        var point = CurrentBattlePoint;
        LeaveFight();
        if (Page is null) Player.EndBattlePopPage = PAGE_ID_WORLD_EXPLORE;
        if (WorldExploreInfo is null) { Journal.Warn($"A fight at point {point} has ended without a chart"); return; }
        if (result >= 1) RequestWorldExploreMove(point);
        else if (GetEventName(point) == EVENT_NAME_ENEMY_NORMAL)
        {
            Excuse = "CHART_BEATEN_PAST";
            RequestWorldExploreMove(point, [1]);
        }
        else
        {
            Excuse = "CHART_BEATEN_BACK";
            UpdateExploreUI();
        }
    }

    /// <summary>The pages that show it name themselves here.</summary>
    public UIWorldExplore? UIExplore { get; set; }
    public UIWorldExploreOpenChestPage? UIOpenChest { get; set; }
    UIWorldExplore? Page => UIExplore is { IsOpened: true } page ? page : null;
    UIWorldExploreOpenChestPage? Chest => UIOpenChest is { IsOpened: true } page ? page : null;

    public void UpdateExploreUI()
    {
        if (Page is not { } page) return;
        HasStart |= CurrentPoint != start_point;
        page.UpdateWorldExploreData();
    }

    public void Dispose() { foreach (var stage in stages) stage?.Dispose(); }
}
