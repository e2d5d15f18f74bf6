using static Velmora.Tables.TaskIDs;

namespace Velmora.Game;

/// <summary>
/// Leads the player to where he gets on with a task: <c>TaskWays.Go(type, param)</c>. What is still closed is told instead.
/// </summary>
[Scripted]
public static class TaskWays
{
    const int common = SceneData.SCENE_TYPE_COMMON, storm = SceneData.SCENE_TYPE_ELITE, chapterDigits = 10_000;
    const int gulls = (int)EItemID.GOLD;

    static LocalPlayerInfoData Player => GameMgr.Player;
    static UIManager Pages => UIManager.Instance;
    static void Toast(string key) => Pages.MessagePopUp(KeywordsMgr.T(key));

    /// <summary>There is such a place.</summary>
    public static bool Leads(int type) => CanTrack(type) && type is not (TASK_CHALLENGE_HEIGHTEST or TASK_CHALLENGE_TIMES);

    /// <param name="param">What exactly is meant, such as a chapter.</param>
    public static void Go(int type, int param)
    {
        switch (type)
        {
            case TASK_SUMMON_FELLOW or TASK_LOTTERY_TIMES: Open(PAGE_ID_DRAW_CARD); break;
            case TASK_QUALITY_UP or TASK_FELLOW_STAR or TASK_SKILL_LV_UP_TIMES or TASK_FELLOW_GREW_TIMES or TASK_ENCHANT_TIMES
                or TASK_EQUIP_NUMBER: Open(PAGE_ID_FELLOW); break;
            case TASK_DUNGEON_PASS or TASK_DUNGEON_STAR or TASK_DUNGEON_PASS_2: Chapter(param / chapterDigits, param); break;
            case TASK_DUNGEON_SPECIFIED_TIMES:
                // Perhaps with the stage behind it.
                while (param >= chapterDigits * 10) param /= 10;
                Chapter(param / chapterDigits, param);
                break;
            case TASK_DUNGEON_TIMES_2: Chapter(param, param * chapterDigits + 1); break;
            case TASK_DUNGEON_SWEEP_TIMES:
                WhenKnown(param, () =>
                {
                    var swept = LastToSweep(param);
                    Chapter(param, swept?.ScreenId ?? param * chapterDigits + 1, swept?.Id ?? 0);
                });
                break;
            case TASK_DUNGEON_TIMES or TASK_RESOURCES_DUNGEON_TIMES when param is common or storm: Chapter(param, 0); break;
            case TASK_DUNGEON_TIMES or TASK_RESOURCES_DUNGEON_TIMES when param is SceneData.SCENE_TYPE_RESOURCE_GOLD:
                Open(PAGE_ID_RESOURCE_DUNGEON, FunctionID.CoinResourceDungeon, new() { ["sceneType"] = param }); break;
            case TASK_DUNGEON_TIMES or TASK_RESOURCES_DUNGEON_TIMES when param is SceneData.SCENE_TYPE_RESOURCE_EXP:
                Open(PAGE_ID_RESOURCE_DUNGEON, FunctionID.ExpResourceDungeon, new() { ["sceneType"] = param }); break;
            case TASK_ARENA_TIMES or TASK_AREAN_RANK or TYPE_DAILY_QUEST_52: Open(PAGE_ID_ARENA_MAIN, FunctionID.Arena); break;
            case TASK_CROSS_SERVER_ARENA_TIMES:
                Open(PAGE_ID_ARENA_MAIN, FunctionID.CrossServiceArena, new() { ["globalArena"] = 1 }); break;
            case TASK_SHOP_TIMES: Open(PAGE_ID_SHOP, FunctionID.Shop, new() { ["shopType"] = ShopData.TypeWholesale }); break;
            case TASK_CURRENCY_TIMES when param == gulls: UITipsMgr.Instance.ShowBuyGoldDlg(true); break;
            case TASK_CURRENCY_TIMES: UITipsMgr.Instance.ShowBuyStaminaDlg(true); break;
            // Pieces are worked on where they are worn.
            case TASK_EQUIP_BUILD_TIMES or TASK_EQUIP_MASTER_LEVEL or TASK_EQUIP_STRENGTH_TIMES or TASK_EQUIP_STRENGTH_TIMES_2
                or TASK_EQUIP_REFINE_TIMES: Open(PAGE_ID_DUNGEON_SELECT_TEAM); break;
            case TASK_GUILD_CONTRIBUTION_TIMES: AtTheTable(PAGE_ID_GUILD_BUILDING); break;
            case TYPE_ACCELERATED_TRAINING or TYPE_TRAINING_TIMES: AtTheTable(PAGE_ID_GUILD_TRAIN_CAMP); break;
            case TASK_GEM_LEVEL_UP_TIMES or TASK_GEM_BLESS_TIMES:
                Open(PAGE_ID_GEMLIST, FunctionID.Gem); break;
            case TASK_TRADE_TIMES: Open(PAGE_ID_DAILY_ACTIVITY, FunctionID.ShipPlay); break;
            case TASK_BADGE_PLAYING_TIMES or TYPE_DAILY_QUEST_51:
                Open(PAGE_ID_TREASURE_PLAY_CHOOSE_ISLAND, FunctionID.TreasurePlay); break;
            case TYPE_DAILY_QUEST_50: Open(PAGE_ID_INVENTORY); break;
            case TASK_WORLD_EXPLORE_TIMES or TYPE_EXPLORE_OPEN_BOX: Open(PAGE_ID_WORLD_EXPLORE, FunctionID.WorldExplore); break;
            case TASK_SEA_BATTLE_TIMES or TYPE_DAILY_QUEST_53: Open(PAGE_ID_SEA_BATTLE_ACTIVITY, FunctionID.SeaBattleActivity); break;
            case TASK_TREASURE_SHIP_TIMES or TYPE_DAILY_QUEST_56 or TYPE_DAILY_QUEST_57 or TYPE_DAILY_QUEST_58:
                Open(PAGE_ID_TREASURE_SHIP_GAME, FunctionID.TreasureShipGame); break;
            case TASK_WORLD_OF_ADVENTURE_TIMES or TASK_WORLD_OF_ADVENTURE_HEIGHTEST or TYPE_DAILY_QUEST_54 or TYPE_DAILY_QUEST_55:
                Open(PAGE_ID_THE_WORLD_OF_ADVENTURE, FunctionID.TheWorldOfAdventure); break;
        }
    }

    static void Open(int page, int function = 0, JsonValue? param = null)
    {
        if (function == 0 || Pages.MayEnter(function)) Pages.OpenPage(page, param);
    }

    static void AtTheTable(int page)
    {
        if (Player.FunctionOpen.CheckFunction(FunctionID.Guild) && Player.GuildID == 0)
            Toast("MSG_SHOP_GUILD_UNLOCK");
        else Open(page, FunctionID.Guild);
    }

    /// <param name="scene">0 for the latest.</param>
    /// <param name="stage">0 for the one whose turn it is.</param>
    static void Chapter(int type, int scene, int stage = 0)
    {
        if (type == storm && !Pages.MayEnter(FunctionID.EliteDungeon)) return;
        WhenKnown(type, () =>
        {
            var (scenes, last) = (Player.SceneMgr, type == storm ? Player.SceneMgr.GetLastEliteSceneID()
                : Player.SceneMgr.GetLastSceneID());
            if (type == storm && scenes.GetSceneCount(type) == 0) Toast("MSG_TASK_NOT_OPEN_ELITE");
            else if (scene - type * chapterDigits > scenes.GetSceneCount(type)) Toast("MSG_DUNGEONCHOOSE_LOCKED");
            else if (scene > last)
                Pages.MessagePopUp(UnLockData.Instance.GetUnLockItemBySceneID(scene)?.GetEnterDes() ?? KeywordsMgr.T("MSG_LOCKED_COPY"));
            else Pages.OpenPage(PAGE_ID_DUNGEON_SCENE,
                new() { ["sceneId"] = scene > 0 ? scene : last, ["sceneType"] = type, ["curDungeon"] = stage });
        });
    }
    /// <summary>The newest stage that can be swept: there it pays best.</summary>
    static DungeonItem? LastToSweep(int type) => Player.SceneMgr.GetSceneItemsByType(type)?
        .SelectMany(scene => scene.DungeonItems).LastOrDefault(stage => stage.Star == StageRules.FullStars);

    static readonly object lossKeeper = new();
    static int wishes;

    /// <summary>
    /// Whoever has never looked at the storms has to ask for them first. Only his
    /// latest wish counts, and none when he has gone elsewhere meanwhile.
    /// </summary>
    static void WhenKnown(int type, Action go)
    {
        var (wish, screen, scenes) = (++wishes, Pages.CurrentScreen, Player.SceneMgr);
        if (scenes.IsGotSceneList(type) && !scenes.OpenReady(type)) { go(); return; }
        Listen(lossKeeper, EID_CONNECTION_EVENT, _ => wishes++);
        GameMgr.Instance.Run(Wait());
        bool Counts() => wish == wishes && Pages.CurrentScreen == screen;

        System.Collections.IEnumerator Wait()
        {
            // The first storm comes with a level, and he may never have looked for it.
            yield return scenes.FetchReady(type);
            if (Counts() && scenes.IsGotSceneList(type)) go();
        }
    }
}
