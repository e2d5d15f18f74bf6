namespace Velmora.Game;

/// <summary>A scene: a chapter with its stages and chests, a floor, or what another mode puts around its battles.</summary>
[Scripted]
public sealed partial class SceneItem : IBattleScene, IComparable<SceneItem>, IDisposable
{
    readonly List<DungeonItem> stages = [];

    public SceneItem() { }

    /// <summary>As the tables describe it, without the player's progress. An unknown scene has the id 0.</summary>
    public SceneItem(int id)
    {
        if (ReadSettings(id) is { } row) Chest.AddRange(row.Chest.Select(box => new BoxData(box)));
        ReadDungeonFromConfig();
    }

    /// <summary>One that opens for a time, or belongs to a mode with rules of its own: without chests.</summary>
    public SceneItem(int id, int type)
    {
        var tries = 0;
        if (DataTableMgr.Instance.GetActiveSceneTable(type) is { } active)
        {
            if (active.ActiveData[id] is not { } row) return;
            (Id, Type, CostCredit, AttackTimes, CDTime, tries) =
                (id, type, row.SuperChallengeCredits, row.EnterCnt, row.ActiveCD, row.EnterCnt);
        }
        ReadSettings(id);
        ReadDungeonFromConfig();
        foreach (var stage in stages) stage.RushMax = tries;
    }

    SceneSettingTable? ReadSettings(int id)
    {
        if (DataTableMgr.Instance.GetSceneSettingTable(id) is not { } row) return null;
        (Id, Type, ScreenDiff, StarMax, LowLevel, PreScreenId) =
            (id, row.type, row.SceneDiff, row.StarNum, row.LowLevel, row.PreposeSceneID);
        (Name, Description, MusicName, AssetPath, Path) =
            (row.Name ?? "", row.Description ?? "", row.BGMusic ?? "", row.AssetPath ?? "", row.Path ?? "");
        return row;
    }

    public void ReadDungeonFromConfig()
    {
        stages.AddRange((DataTableMgr.Instance.GetSceneTable(Id)?.Items ?? []).Select(entry => new DungeonItem(Id, entry.Key)));
        stages.Sort();
    }

    public int Id { get; set; }
    public int Type { get; set; }
    public int ScreenDiff { get; set; }
    public string Name { get; set; } = "";
    public string Description { get; set; } = "";
    public string MusicName { get; set; } = "";
    public string AssetPath { get; set; } = "";
    public string Path { get; set; } = "";
    public int LowLevel { get; set; }
    public int PreScreenId { get; set; }

    // Only of scenes that open for a time.
    public int AttackTimes { get; set; }
    public int HaveEnterTimes { get; set; }
    public int CDTime { get; set; }
    public long EnterLastTime { get; set; }
    /// <summary>The price of taking all rewards without a fight.</summary>
    public int CostCredit { get; set; }
    public int[] Days => [];

    /// <summary>All that can be won here.</summary>
    public int StarMax { get; set; }
    /// <summary>Never falls.</summary>
    public int Star { get; set => field = Math.Max(field, value); }
    public List<BoxData> Chest { get; } = [];

    /// <summary>In the order in which they are played.</summary>
    public DungeonItem[] DungeonItems => [.. stages];
    /// <summary>The one to be fought or swept next.</summary>
    public DungeonItem? CurrentDungeon { get; set; }
    BattleStage? IBattleScene.Stage => CurrentDungeon;
    public bool HasPassed => stages is [.., { HasPassed: > 0 }];

    public DungeonItem? GetDungeonItem(int id) => stages.Find(stage => stage.Id == id);
    public DungeonItem? GetDungeonByTurn(int turn) => stages.Find(stage => stage.Turn == turn);
    /// <summary>1 for a stage of another scene.</summary>
    public int GetDungeonIndex(int id) => stages.FindIndex(stage => stage.Id == id) is >= 0 and var index ? index : 1;
    public int GetCurDungeonIndex() => Math.Max(stages.FindIndex(stage => stage.Id == CurrentDungeon?.Id), 0);
    public bool IsLastDungeon(int dungeonId) => stages is [.., var last] && last.Id == dungeonId;

    /// <summary>The stage at which the player stands, counted by the kind of the current scene.</summary>
    public DungeonItem? TryGetNextFightDungeon(out int index)
    {
        var turn = GameMgr.Player.SceneMgr.CurrentTurn;
        index = Math.Max(stages.FindIndex(stage => stage.Turn == turn), 0);
        return GetDungeonByTurn(turn);
    }

    /// <summary>The stars that open a chest: of several each asks for its share, one alone for all.</summary>
    public int StarsFor(int chest) => chest >= Chest.Count - 1 ? StarMax : StarMax / Chest.Count * (chest + 1);
    public BoxData? GetChestByStar(int starNum) =>
        StarMax > 0 && starNum * 3 / StarMax - 1 is >= 0 and var place && place < Chest.Count ? Chest[place] : null;
    public bool HasGotChest(int index)
    {
        if ((uint)index < (uint)Chest.Count) return Chest[index].State == BoxData.BoxOpening;
        Log.E("array index out of range");
        return false;
    }

    /// <summary>Opens the chests that the stars have reached.</summary>
    /// <param name="taken">Not 0 for each one that is empty already.</param>
    internal void TakeChests(int[] taken)
    {
        for (var i = 0; i < Chest.Count; i++)
            Chest[i].State = i < taken.Length && taken[i] != 0 ? BoxData.BoxOpening
                : Star >= StarsFor(i) ? BoxData.BoxCanOpen : BoxData.BoxNotHave;
    }

    public int CompareTo(SceneItem? other) => Id.CompareTo(other?.Id ?? 0);

    public void Dispose()
    {
        foreach (var stage in stages) stage.Dispose();
        foreach (var chest in Chest) chest.Dispose();
        stages.Clear();
        Chest.Clear();
        CurrentDungeon = null;
    }
}
