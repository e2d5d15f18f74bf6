namespace Velmora.Game;

/// <summary>Where one gets on with a task, by its type. A door that is still closed says when it opens.</summary>
static class TaskWays
{
    const int storms = SceneData.SCENE_TYPE_ELITE, cove = SceneData.SCENE_TYPE_RESOURCE_EXP, training = 3;

    /// <summary>The function, and what exactly is meant there.</summary>
    static (int Function, int Argument) Way(TaskItem task) => task.Type switch
    {
        TaskIDs.TASK_DUNGEON_TIMES or TaskIDs.TASK_DUNGEON_SWEEP_TIMES or TaskIDs.TASK_DUNGEON_SPECIFIED_TIMES => (task.Condition == storms ? FunctionID.EliteDungeon : FunctionID.CommonDungeon, 0),
        TaskIDs.TASK_LOTTERY_TIMES => (FunctionID.Tavern, 0),
        TaskIDs.TASK_SHOP_TIMES => (FunctionID.Shop, 1),
        TaskIDs.TASK_ARENA_TIMES or TaskIDs.TASK_AREAN_RANK => (FunctionID.Arena, 0),
        TaskIDs.TASK_GUILD_CONTRIBUTION_TIMES => (FunctionID.Guild, 0),
        TaskIDs.TYPE_TRAINING_TIMES or TaskIDs.TYPE_ACCELERATED_TRAINING => (FunctionID.Guild, training),
        TaskIDs.TASK_GEM_LEVEL_UP_TIMES or TaskIDs.TASK_GEM_BLESS_TIMES => (FunctionID.Gem, 0),
        TaskIDs.TASK_TRADE_TIMES => (FunctionID.ShipPlay, 0),
        TaskIDs.TASK_RESOURCES_DUNGEON_TIMES => (task.Condition == cove ? FunctionID.ExpResourceDungeon : FunctionID.CoinResourceDungeon, 0),
        TaskIDs.TASK_BADGE_PLAYING_TIMES => (FunctionID.TreasurePlay, 0),
        TaskIDs.TASK_WORLD_EXPLORE_TIMES => (FunctionID.WorldExplore, 0),
        TaskIDs.TASK_SEA_BATTLE_TIMES => (FunctionID.SeaBattleActivity, 0),
        TaskIDs.TASK_TREASURE_SHIP_TIMES => (FunctionID.TreasureShipGame, 0),
        TaskIDs.TASK_WORLD_OF_ADVENTURE_TIMES => (FunctionID.TheWorldOfAdventure, 0),
        _ => (0, 0),
    };

    /// <summary>Pages that need no function of their own.</summary>
    static int Page(TaskItem task) => task.Type switch
    {
        TaskIDs.TASK_SUMMON_FELLOW or TaskIDs.TASK_FELLOW_GREW_TIMES or TaskIDs.TASK_SKILL_LV_UP_TIMES => PAGE_ID_FELLOW,
        TaskIDs.TASK_EQUIP_STRENGTH_TIMES or TaskIDs.TASK_EQUIP_REFINE_TIMES => PID_EQUIP_LIST,
        _ => 0,
    };

    public static bool Leads(TaskItem task) => TaskIDs.CanTrack(task.Type) && (Way(task).Function != 0 || Page(task) != 0);

    public static void Go(TaskItem task)
    {
        var (functions, (function, argument)) = (GameMgr.Player.FunctionOpen, Way(task));
        if (function == 0 && Page(task) == PID_EQUIP_LIST) function = FunctionID.EquipUp;
        if (function != 0 && !functions.CheckFunction(function)) { UIManager.Instance.MessagePopUp(functions.FunctionSpecUnLockDes(function)); return; }
        if (Page(task) is > 0 and var page) UIManager.Instance.OpenPage(page, new() { ["skip"] = true });
        else functions.OpenFunctionPage(function, argument, 0);
    }
}
