namespace Velmora.Game;

/// <summary>A way to get something or to get on with it: a function of the game, a stage, a mode.</summary>
[Scripted]
public sealed class PathInfo
{
    const int lastKind = 99;

    /// <summary>0 for a function, 1 and 2 for a stage of a chapter, else a mode.</summary>
    public int Type { get; set; }
    public int ID { get; set; }
    public int Argument { get; set; }
    public string Description { get; set; } = "";
    /// <summary>As last seen where the way is shown.</summary>
    public bool IsUnlock { get; set; }

    static LocalPlayerInfoData Player => GameMgr.Player;
    internal bool IsStage => Type is SceneData.SCENE_TYPE_COMMON or SceneData.SCENE_TYPE_ELITE;
    /// <summary>It is there for a few days of each month.</summary>
    bool IsPatternRoom => Type == 0 && ID == FunctionID.Tavern && Argument == 1;
    bool NeedsGuild => Type == 0 && ID == FunctionID.Shop && ShopKind.Of(Argument).Tab == ShopData.TypeGuild;

    /// <param name="location">Kind, id and argument, separated by colons. Of any other text only the description counts.</param>
    public static PathInfo Of(string? description, string? location)
    {
        var way = new PathInfo { Description = description ?? "" };
        var parts = (location ?? "").Split(':');
        if (Array.TrueForAll(parts, part => int.TryParse(part, out _)) && Array.ConvertAll(parts, int.Parse) is [<= lastKind, ..] numbers)
            (way.Type, way.ID, way.Argument) = (numbers[0], numbers.ElementAtOrDefault(1), numbers.ElementAtOrDefault(2));
        return way;
    }

    /// <summary>The function that gates it; none when there is no such function in the tables.</summary>
    internal FunctionItem? Gate => Player.FunctionOpen.GetFunctionItem(Type switch
    {
        SceneData.SCENE_TYPE_COMMON => FunctionID.CommonDungeon,
        SceneData.SCENE_TYPE_ELITE => FunctionID.EliteDungeon,
        0 when ID == FunctionID.Shop => DataTableMgr.Instance.GetShopTable(ShopKind.Of(Argument).Tab)?.FunctionId ?? 0,
        0 => ID,
        _ => 0,
    });

    /// <summary>The stage with the player's progress.</summary>
    internal DungeonItem? Stage => IsStage ? Player.SceneMgr.GetSceneItem(Type, ID)?.GetDungeonItem(Argument) : null;

    /// <summary>A fair stage opens as a way once it is passed, one in a storm once it is reached.</summary>
    public bool CheckUnlock()
    {
        var open = Type switch
        {
            _ when NeedsGuild => Player.GuildID != 0,
            _ when IsPatternRoom => Player.EquipLottery.CanShow(),
            // What the tables don't know locks nothing.
            _ when IsStage && DataTableMgr.Instance.GetSceneTable(ID)?.Items.ContainsKey(Argument) != true => true,
            SceneData.SCENE_TYPE_COMMON => Stage is { HasPassed: not 0 },
            SceneData.SCENE_TYPE_ELITE => Stage is { } stage
                && UnLockData.Instance.GetUnLockItemBySceneID(ID)?.CheckEnterCondition() == true
                && stage.Turn <= Player.SceneMgr.GetCurrentTurn(Type),
            _ => true,
        };
        return open && Gate?.UnLocked() != false;
    }

    /// <summary>Why it is locked; may be empty.</summary>
    public string GetUnlockDes()
    {
        if (NeedsGuild || Type == 0 && ID == FunctionID.Guild) return KeywordsMgr.T("MSG_SHOP_GUILD_UNLOCK");
        if (Type == SceneData.SCENE_TYPE_COMMON) return KeywordsMgr.T("MSG_UNLOCK_BY_WIN");
        if (Type == SceneData.SCENE_TYPE_ELITE && new DungeonItem(ID, Argument, true).Turn is var turn && Before(turn) is { } before)
            return turn <= Player.SceneMgr.GetCurrentTurn(Type) ? KeywordsMgr.T("STORM_FIRST")
                : KeywordsMgr.T("MSG_UNLOCK_BY_PASS_SCENE").Fill(KeywordsMgr.T("SCENE_TYPE_ELITE"), before.Name);
        return Gate is { } gate && !gate.UnLocked() ? gate.UnLockShortDes()
            : IsPatternRoom ? KeywordsMgr.T("MSG_ITEM_PATH_FINDING_FUNCTION_LOCKED")
            : Type == SceneData.SCENE_TYPE_ELITE ? KeywordsMgr.T("STORM_FIRST") : "";
    }

    /// <summary>In a storm the stage before has to be won, and the chapter in fair weather.</summary>
    stSceneItem? Before(int turn) => DataTableMgr.Instance.Rows<SceneTable>().SelectMany(scene => scene.ArrItems)
        .LastOrDefault(stage => stage.Type == Type && stage.Turn == turn - 1);
}

/// <summary>The ways that lead to one item.</summary>
[Scripted]
public sealed class PathData
{
    List<PathInfo> paths = [];

    /// <summary>Those that are open come first.</summary>
    public PathInfo[] PathInfos { get { SortPathInfos(); return [.. paths]; } }
    public void AddPathInfo(PathInfo info) => paths.Add(info);
    public void SortPathInfos() => paths = [.. paths.OrderByDescending(way => way.CheckUnlock())];

    public static PathData Of(VirtualItem? item)
    {
        var data = new PathData();
        foreach (var way in item?.Location ?? [])
            if (way.Path is { Length: > 0 }) data.AddPathInfo(PathInfo.Of(way.Description, way.Path));
        return data;
    }
}
