namespace Velmora.Game;

/// <summary>One of the Dark Isles: its caves in their order, and how far the player has come with his lamp.</summary>
[Scripted]
public sealed class TreasureSceneItem
{
    public TreasureSceneItem(int sceneID) => ConfigData(sceneID);

    public void ConfigData(int sceneID)
    {
        (IslandID, DifficultyID, DungeonIDs) = (sceneID, sceneID, []);
        if (DataTableMgr.Instance.GetTreasureGameIslandTable(sceneID) is not { } row) return;
        BestDropID = row.MainOutput is [var best, ..] ? best.ID : 0;
        DropIDList = [];
        if (row.data[sceneID] is not { } isle) return;
        (DifficultyDescription, UnLockLevel, PreIslandID, RecommendedMight) =
            (isle.LevelName ?? "", isle.UnlockLevel, isle.PreIslandId, isle.Might);
        (DropIDList, DungeonIDs) = ([.. isle.DropItemList], isle.SceneId);
    }

    public int IslandID { get; private set; }
    /// <summary>The same number: each difficulty is an island of its own.</summary>
    public int DifficultyID { get; private set; }
    /// <summary>The picture of its name.</summary>
    public string DifficultyDescription { get; private set; } = "";
    public int UnLockLevel { get; private set; }
    public int PreIslandID { get; private set; }
    public int RecommendedMight { get; private set; }
    public int BestDropID { get; private set; }
    public List<ItemData> DropIDList { get; private set; } = [];
    /// <summary>The table's own list: not to be changed.</summary>
    public int[] DungeonIDs { get; private set; } = [];

    public bool IsPass { get; set; }
    /// <summary>The last fight that was reported has been won.</summary>
    public bool IsWin { get; set; }
    /// <summary>The cave that was cleared last, 0 at the beginning of a way.</summary>
    public int PreDungeonID { get; set; }

    /// <summary>The door that stands there for a while; 0 for none.</summary>
    public int MystID
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            if (value != 0 && Row(value) is { } row) MystTotalTime = row.Duration;
        }
    }
    public long MystOpenTime { get; set; }
    public long MystTotalTime { get; private set; }
    /// <summary>Nobody has told the player of the door yet.</summary>
    public bool IsOpenMyst { get; set; }
    internal TimeLeft MystLeft => TimeLeft.Until(MystOpenTime + MystTotalTime);

    /// <summary>The cave that the player has reached; the door is none.</summary>
    public int CurrentCommonDungeonID
    {
        get => field == 0 && DungeonIDs is [var first, ..] ? field = first : field;
        set;
    }
    /// <summary>What the next fight enters: a cave, or the door behind them.</summary>
    public int CurrentDungeonID
    {
        get
        {
            if (field == 0 && DungeonIDs is [var first, ..]) CurrentDungeonID = first;
            return field;
        }
        set
        {
            if (field == value) return;
            field = value;
            SetDungeonInfo();
        }
    }
    public int CurrentFightSceneID { get; private set; }
    /// <summary>Waves of the cave.</summary>
    public int[][] Enemy { get; private set; } = [];

    static TreasureGameSceneTable? Row(int cave) => DataTableMgr.Instance.GetTreasureGameSceneTable(cave);
    public void SetDungeonInfo()
    {
        if (Row(CurrentDungeonID) is { } row) (CurrentFightSceneID, Enemy) = (row.FightScene, row.Opponent);
    }

    /// <summary>Caves are left, whatever doors there are.</summary>
    internal bool HasCavesLeft => DungeonIDs is [.., var last] && PreDungeonID != last;
    /// <summary>The oil that all caves ask for which are left.</summary>
    internal int OilLeft => DungeonIDs.Where(cave => cave > PreDungeonID).Sum(cave => Row(cave)?.EnterEnergy ?? 0);

    /// <summary>[island, _, door, open since, last cave, 1 when passed], as the server tells it.</summary>
    internal void Take(IsleState state, bool isNews)
    {
        // The same door is told again with every cave that is won before it goes.
        if (isNews && state.Door != 0 && state.Since != MystOpenTime) IsOpenMyst = true;
        (MystID, MystOpenTime, PreDungeonID, IsPass) = (state.Door, state.Since, state.Last, state.IsPassed);
        if (DungeonIDs is not [var first, .., var last]) return;
        if (PreDungeonID == 0) (CurrentCommonDungeonID, CurrentDungeonID) = MystID != 0 ? (last, MystID) : (first, first);
        else if (PreDungeonID == last) (CurrentCommonDungeonID, CurrentDungeonID) = (last, MystID != 0 ? MystID : last);
        else if (Array.IndexOf(DungeonIDs, PreDungeonID) is >= 0 and var place)
            CurrentCommonDungeonID = CurrentDungeonID = DungeonIDs[place + 1];
    }

    public bool CheckUnlock() => GameMgr.Player.Level >= UnLockLevel
        && GameMgr.Player.SceneMgr.TreasurePlaySceneMgr.GetIsland(PreIslandID) is null or { IsPass: true };
    public string UnlockConditionDes
    {
        get
        {
            var before = DataTableMgr.Instance.GetTreasureGameIslandTable(PreIslandID) is { } row
                ? KeywordsMgr.T("MSG_TREASURE_PLAY_ISLAND_OPEN_ONLY_DIFF").Fill(row.IslandName ?? "") : "";
            return before + "\n" + KeywordsMgr.T("MSG_TREASURE_PLAY_ISLAND_OPEN_ONLY_LEVEL").Fill(UnLockLevel);
        }
    }

    /// <summary>The way is over; the next one begins at the first cave.</summary>
    public void ResetIsland()
    {
        (MystID, MystOpenTime, PreDungeonID) = (0, 0, 0);
        if (DungeonIDs is [var first, ..]) (CurrentCommonDungeonID, CurrentDungeonID) = (first, first);
        GameMgr.Player.SceneMgr.TreasurePlaySceneMgr.EnterList.RemoveAll(id => id == IslandID);
    }

    public void Dispose() { }
}
