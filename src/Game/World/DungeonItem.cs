namespace Velmora.Game;

/// <summary>A stage of a scene: one battle, as its tables describe it, and how far the player has come with it.</summary>
[Scripted]
public sealed partial class DungeonItem : BattleStage, IComparable<DungeonItem>, IDisposable
{
    /// <summary>A bare stage whose fighters are given elsewhere.</summary>
    public DungeonItem(int dungeonId) => (Id, Type) = (dungeonId, SceneData.SCENE_TYPE_COMMON);

    public DungeonItem(int sceneId, int dungeonId)
    {
        if (Read(sceneId, dungeonId) is not { } row) return;
        drops = [.. row.DropList.Where(id => id > 0 && DataTableMgr.Instance.GetItemTable(id) is not null).Select(id => new ItemData(id))];
        MonsterList = row.ShowMonster;
        StarConditionList = [.. row.StarJudgement.Where(condition => condition > 0)];
        ReadWaves();
    }

    /// <summary>Only names, texts and numbers.</summary>
    public DungeonItem(int sceneId, int dungeonId, bool justAttr) { if (justAttr) Read(sceneId, dungeonId); }

    stSceneItem? Read(int sceneId, int dungeonId)
    {
        if (DataTableMgr.Instance.GetSceneTable(sceneId)?.Items[dungeonId] is not { } row) return null;
        (Id, ScreenId, Type, Turn, RushMax, MonsterBox, Stamina, Exp, Gold, ShipFame) =
            (dungeonId, sceneId, row.Type, row.Turn, row.RushMax, row.MonsterBox, row.Energy, row.TeamExp, row.Money, row.ShipCoin);
        (Name, Describe, UnlockDescription, Dialog) =
            (row.Name ?? "", row.Description ?? "", row.UnlockDescription ?? "", row.Dialog ?? "");
        (PosX, PosY, IsBossDungeon, PreDungeonID, ActiveOpenLevel, DungeonType, CheckLevel) =
            (row.PosX, row.PosY, row.BossFlag == 1, row.PreDungeonID, row.ActiveOpenLevel, row.DungeonType, row.CheckLevel);
        (ShowEnemyMonster, ShowEnemyBoss, ShowEnemyBossIntro) =
            ([.. row.ShowEnemyMonster], [.. row.ShowEnemyBoss], [.. row.ShowEnemyBossIntro]);
        return row;
    }

    public string Name { get; set; } = "";
    public string Describe { get; set; } = "";
    public string UnlockDescription { get; set; } = "";
    public int Wave { get; set; } = 1;
    /// <summary>Its place among all stages of its kind, and the progress that passing it makes.</summary>
    public int Turn { get; set; }
    /// <summary>Tries a day.</summary>
    public int RushMax { get; set; }
    public int Rushed { get; set; }
    /// <summary>How often the tries have been bought anew today.</summary>
    public int PurchaseNumber { get; set; }
    public int MonsterBox { get; set; }
    public int Stamina { get; set; }
    public int Exp { get; set; }
    public int Gold { get; set; }
    public int ShipFame { get; set; }
    public float PosX { get; set; }
    public float PosY { get; set; }
    public string Path { get; set; } = "";
    /// <summary>A stage of the common chapter that must be passed before; 0 for none.</summary>
    public int PreDungeonID { get; set; }
    public int ActiveOpenLevel { get; set; }
    /// <summary>What is said at the stage.</summary>
    public string Dialog { get; set; } = "";
    public bool IsBossDungeon { get; set; }
    /// <summary>One of <see cref="EnumInfo.DungeonMonsterType"/>.</summary>
    public int DungeonType { get; set; }
    /// <summary>1 once it has been won.</summary>
    public int HasPassed { get; set; }
    /// <summary>The last fight here was won for the first time, and brought what was promised for that.</summary>
    internal bool WasFirstWin { get; private set; }
    /// <summary>The best so far; it never falls.</summary>
    public int Star { get; set => field = Math.Max(field, value); }
    // Of the scripts.
    public int SpecialHeroId { get; set; }
    public int[] SpecialHeroIds { get; set; } = new int[5];

    // NPC ids to be shown, in place of all who fight.
    public List<int> ShowEnemyMonster { get; set; } = [];
    public List<int> ShowEnemyBoss { get; set; } = [];
    /// <summary>The row's own list: not to be changed.</summary>
    public int[]? MonsterList { get; private set; }
    public int[] StarConditionList { get; private set; } = [];

    ItemData[] drops = [];
    public ItemData[] DropList => [.. drops];
    /// <summary>What the first win gives.</summary>
    public ItemData[] FirstDropList => [.. DataTableMgr.Instance.GetFirstDropTable(Id)?.FirstDrop ?? []];
    /// <summary>What the next win may give.</summary>
    public ItemData[] CurDropList => HasPassed == 0 && FirstDropList is { Length: > 0 } first ? first : DropList;
    /// <summary>What each win gives for certain.</summary>
    public VirtualItem[] MustDropList => [.. (DataTableMgr.Instance.GetSceneMonsterDropTable(Id)?.Items.Values.ToArray() ?? [])
        .Where(drop => drop.Rate >= 10_000).Select(drop => VirtualItem.Creator(drop.ItemID, drop.ItemType, drop.ItemNum))];

    // The gains of the last sweep, by run.
    public List<List<VirtualItem>> mResultDropList { get; set; } = [];
    public List<List<VirtualItem>> mGalaDropList { get; set; } = [];
    public List<VirtualItem> mExDropList { get; set; } = [];

    /// <summary>It can be fought now. The server decides so, too: <c>Stages.Enter</c>.</summary>
    /// <param name="turn">The next stage of its chapter that has not been won.</param>
    internal bool IsOpen(int turn, bool storm) => turn > Turn || turn == Turn && (!storm || UnLocked());
    public bool UnLocked() => PreDungeonID != 0 ? GetPreDungeon() is { HasPassed: > 0 } : GameMgr.Player.Level >= ActiveOpenLevel;
    /// <summary>A stage of a storm chapter follows one of the same chapter in fair weather.</summary>
    public DungeonItem? GetPreDungeon() => GameMgr.Player.SceneMgr.GetSceneItem(SceneData.SCENE_TYPE_COMMON,
        ScreenId - (SceneData.FirstStorm - SceneData.FirstChapter))?.GetDungeonItem(PreDungeonID);

    /// <summary>Whom an NPC looks like; 0 when nobody knows.</summary>
    public int GetShowShowMonster(int monsterId) =>
        monsterId > 0 && DataTableMgr.Instance.GetNpcTable(monsterId) is { } npc
            ? DataTableMgr.Instance.GetRoleTable(npc.NpcId)?.ActorType ?? 0 : 0;

    public int CompareTo(DungeonItem? other) => Turn.CompareTo(other?.Turn ?? 0);

    public void Dispose()
    {
        ForgetSweep();
        (drops, MonsterList, StarConditionList) = ([], null, []);
    }

    internal void ForgetSweep()
    {
        foreach (var item in mResultDropList.Concat(mGalaDropList).Append(mExDropList).SelectMany(items => items)) item.Dispose();
        mResultDropList.Clear();
        mGalaDropList.Clear();
        mExDropList.Clear();
    }
}

partial class EnumInfo
{
    /// <summary>Kinds of stages.</summary>
    [Scripted("EnumInfo.DungeonMonsterType")]
    public static class DungeonMonsterType { public const int Common = 0, Elite = 1, Boss = 2; }

    /// <summary>Pictures of the stages on the chapter page.</summary>
    [Scripted("EnumInfo.DungeonShowImageName")]
    public static class DungeonShowImageName
    {
        public const string Dungeon_altas_package = "res/atlas_dungeonchoose", Selected_suffix = "_Select",
            Dungeon_normal = "Dungeon_normal", Dungeon_normal_small_boss = "Dungeon_normalsmall",
            Dungeon_normal_boss = "Dungeon_normalboss",
            Dungeon_elite = "Dungeon_elite", Dungeon_eliteboss = "Dungeon_eliteboss";
        public static string Dungeon_normal_select => Dungeon_normal + Selected_suffix;
        public static string Dungeon_normal_small_boss_select => Dungeon_normal_small_boss + Selected_suffix;
        public static string Dungeon_normal_boss_select => Dungeon_normal_boss + Selected_suffix;
        public static string Dungeon_elite_select => Dungeon_elite + Selected_suffix;
        public static string Dungeon_eliteboss_select => Dungeon_eliteboss + Selected_suffix;
    }
}
