namespace Velmora.Game;

/// <summary>
/// Chapters and stages of every kind of battle, as far as the server has opened them for the player.
/// Other modes that have scenes of their own add their share in their folder.
/// </summary>
[Scripted]
public sealed partial class SceneData : SceneTypes, IDisposable
{
    internal const int FirstChapter = 10001, FirstStorm = 20001;

    /// <summary>Scenes that open for a time; they have requests of their own.</summary>
    public static bool IsActive(int type) =>
        type is SCENE_TYPE_RESOURCE_GOLD or SCENE_TYPE_EQUIP or SCENE_TYPE_RESOURCE_EXP or SCENE_TYPE_MAGICCLASH or SCENE_TYPE_GOLDCLASH;

    readonly Dictionary<int, List<SceneItem>> scenes = [];
    readonly Dictionary<int, bool> received = [];

    /// <summary>The kind of scenes that the world map shows.</summary>
    public int ShowTypeInWorldMap { get; set; } = SCENE_TYPE_COMMON;
    /// <summary>Where the player looks or fights.</summary>
    public SceneItem? CurSceneItem
    {
        get;
        set
        {
            ArgumentNullException.ThrowIfNull(value);
            field = value;
            ShowTypeInWorldMap = value.Type;
        }
    }
    public ChallengeSceneData ChallengeMgr { get; set; } = new();
    /// <summary>The last fight in a chapter was lost.</summary>
    internal bool Lost { get; set; }
    /// <summary>A battle has begun with the server and not ended yet.</summary>
    public bool StartedBattle { get; set; }

    // The turn of the next stage that the player has to win.
    public int CommonTurn { get; private set; } = 1;
    public int EliteTurn { get; private set; } = 1;
    public int GetCurrentTurn(int type) => type == SCENE_TYPE_COMMON ? CommonTurn : EliteTurn;
    /// <summary>The one that belongs to the current scene.</summary>
    public int CurrentTurn
    {
        get => CurSceneItem?.Type switch { null or SCENE_TYPE_COMMON => CommonTurn, SCENE_TYPE_ELITE => EliteTurn, _ => 1 };
        set
        {
            if ((CurSceneItem ?? throw new InvalidOperationException("There is no current scene")).Type == SCENE_TYPE_COMMON)
                CommonTurn = value;
            else EliteTurn = value;
        }
    }

    /// <summary>Whoever wins the stage at which he stands goes on to the next.</summary>
    internal void Advance(DungeonItem won)
    {
        if (won.Type == SCENE_TYPE_COMMON && won.Turn == CommonTurn) CommonTurn++;
        if (won.Type == SCENE_TYPE_ELITE && won.Turn == EliteTurn) EliteTurn++;
    }

    /// <summary>Somebody comes back to a stage, after whatever he has looked at meanwhile. Its list may have come anew.</summary>
    internal SceneItem Return(SceneItem scene, DungeonItem? stage)
    {
        CurSceneItem = GetSceneItem(scene.Type, scene.Id) ?? scene;
        if (stage is not null) CurSceneItem.CurrentDungeon = CurSceneItem.GetDungeonItem(stage.Id) ?? stage;
        return CurSceneItem;
    }

    /// <summary>Null before the first list of that type.</summary>
    public List<SceneItem>? GetSceneItemsByType(int type) => scenes.GetValueOrDefault(type);
    public SceneItem? GetSceneItem(int type, int id) => GetSceneItemsByType(type)?.Find(scene => scene.Id == id);
    public int GetSceneCount(int type) => GetSceneItemsByType(type)?.Count ?? 0;
    public bool IsGotSceneList(int type) => received.GetValueOrDefault(type);
    /// <summary>The next wish for the list asks the server again.</summary>
    public void ResetDictGotSceneFlags(int type) { if (received.ContainsKey(type)) received[type] = false; }

    /// <summary>All stars of the common chapters.</summary>
    public int GetStar() => GetSceneItemsByType(SCENE_TYPE_COMMON)?.Sum(scene => scene.Star) ?? 0;
    public int GetPassDungeonCount(int type) =>
        GetSceneItemsByType(type)?.Sum(scene => scene.DungeonItems.Count(stage => stage.HasPassed == 1)) ?? 0;
    /// <summary>A new one, without the player's progress.</summary>
    public SceneItem GetSceneFromConfig(int sceneID) => new(sceneID);

    /// <summary>The last common chapter that the player may enter.</summary>
    public int GetLastSceneID() => LastOpen(SCENE_TYPE_COMMON, 0);
    public int GetLastEliteSceneID() => LastOpen(SCENE_TYPE_ELITE, FirstStorm);
    int LastOpen(int type, int or)
    {
        if (GetSceneItemsByType(type) is not { Count: > 0 } list) return or;
        var last = list.MaxBy(scene => scene.Id)!;
        return UnLockData.Instance.GetUnLockItemBySceneID(last.Id)?.CheckEnterCondition() == true ? last.Id
            : list[Math.Max(list.IndexOf(last) - 1, 0)].Id;
    }

    /// <summary>
    /// Shows at a storm chapter's marker the best hero whose souls are won there and who would complete a bond of the line-up.
    /// </summary>
    /// <returns>False without marker or chapters.</returns>
    public bool ShowRelationHeroId(int id, Node? go)
    {
        if (go is null || GetSceneItemsByType(SCENE_TYPE_ELITE) is null) return false;
        if (GetSceneItem(SCENE_TYPE_ELITE, id) is not { } scene) return true;
        var souls = scene.DungeonItems.SelectMany(stage => stage.CurDropList).Where(
            drop => drop.Type == (int)EItemType.SOUL && GameMgr.Player.IsAShowTeamMemberRelation(drop.ID - PlayerActorUtil.SoulOffset))
            .Select(drop => VirtualItem.Creator(drop)).ToArray();
        go.Active = souls.Length > 0;
        if (souls.OrderByDescending(soul => soul.Quality).ThenByDescending(soul => soul.ID).FirstOrDefault() is not { } best) return true;
        go.Find("ImgFellow")?.Get<Picture>()?.Sprite = ResMgr.Instance?.LoadSprite("ui/comm/herolib",
            $"icon-{best.ID - PlayerActorUtil.SoulOffset}");
        go.Find("ImgFrame")?.Get<Picture>()?.Sprite = ResMgr.Instance?.LoadSprite("res/atlas_worldmap", $"Mainmap_piece_{best.Quality}");
        return true;
    }

    public void Dispose()
    {
        CurSceneItem?.Dispose();
        foreach (var scene in scenes.Values.SelectMany(list => list)) scene.Dispose();
        scenes.Clear();
        received.Clear();
    }
}

/// <summary>What is left of the day's tries at the floor challenge.</summary>
[Scripted]
public sealed class ChallengeSceneData
{
    public const int CHALLENGE_TIMES_MAX = 5, CHALLENGE_DUNGEONS_MAX = 40;

    public int RestChallengeTime { get; set; }
    public int ChallengeTimesMax { get; set; }
    public int HavePassDungeonCount { get; set; }
    /// <summary>The first stage of the floor that has not been passed.</summary>
    public int CurDungeonID { get; set; }
    public bool IsFirstWon { get; set; }
    public bool IsSceneWon { get; set; }
    public bool IsEndBattle { get; set; }
    public DungeonItem? BattleDungeon { get; set; }
    public void Dispose() { }
}
