namespace Velmora.Game;

partial class FunctionOpenData
{
    // A page of the scripts.
    const int taskPage = 616;

    /// <summary>Opens the page of a function, if it has one.</summary>
    /// <param name="arg">The shop or guild building that is meant.</param>
    /// <param name="itemID">What the player is looking for; 0 for nothing.</param>
    public void OpenFunctionPage(int functionId, int arg, int itemID)
    {
        if (functionId is FunctionID.CommonDungeon or FunctionID.EliteDungeon)
        {
            OpenMap(elite: functionId == FunctionID.EliteDungeon);
            return;
        }
        var (page, parameters) = Page(functionId, arg);
        if (page == 0) return;
        if (itemID != 0) parameters["findItemID"] = itemID;
        parameters["skip"] = true;
        UIManager.Instance.OpenPage(page, parameters);
    }

    static (int Page, JsonValue Parameters) Page(int function, int arg) => function switch
    {
        // Gems are exchanged on a page of their own.
        FunctionID.Shop when arg == ShopData.TypeBox => (PAGE_ID_EXCHANGE_GEM, new()),
        FunctionID.Shop => (PAGE_ID_SHOP, new() { ["shopType"] = arg }),
        FunctionID.Arena => (PAGE_ID_ARENA_MAIN, new()),
        FunctionID.CrossServiceArena => (PAGE_ID_ARENA_MAIN, new() { ["globalArena"] = 1 }),
        FunctionID.ShipPlay => (GameMgr.Player.Ship.ShipTrade.TradeState < 100 ? PID_SHIP_TRADE : PID_SHIP_TRADE_SEA, new()),
        FunctionID.Guild when arg == 2 => (PAGE_ID_GUILD_BUILDING, new()),
        FunctionID.Guild => (arg == 3 ? PAGE_ID_GUILD_TRAIN_CAMP : PAGE_ID_GUILD, new() { ["hideAll"] = true }),
        FunctionID.Tavern => (arg == 1 ? PAGE_ID_EQUIP_LOTTERY_PAGE : PAGE_ID_DRAW_CARD, new()),
        FunctionID.Gem => (arg == 1 ? PAGE_ID_SNATCH_FRAGMENT : PAGE_ID_GEMLIST, new()),
        FunctionID.BadgeSystem when arg > 0 => (PAGE_ID_BADGE_COMBINE, new() { ["filter_star"] = arg }),
        FunctionID.Task => (taskPage, new() { ["questType"] = 1 }),
        // Both open together: the Far Islands, and the doors on the stairs, which are counted from 1.
        FunctionID.Challenge when arg > 0 => (PAGE_ID_CHALLENGE, new() { ["floor"] = arg - 1 }),
        FunctionID.TheWorldOfAdventure => (PAGE_ID_THE_WORLD_OF_ADVENTURE, new()),
        FunctionID.WorldExplore => (PAGE_ID_WORLD_EXPLORE, new()),
        FunctionID.TreasurePlay => (PAGE_ID_TREASURE_PLAY_CHOOSE_ISLAND, new() { ["HideTeamBtn"] = true }),
        FunctionID.SeaBattleActivity => (PAGE_ID_SEA_BATTLE_ACTIVITY, new()),
        FunctionID.ExpResourceDungeon => (PAGE_ID_RESOURCE_DUNGEON, new() { ["sceneType"] = 11 }),
        FunctionID.CoinResourceDungeon => (PAGE_ID_RESOURCE_DUNGEON, new() { ["sceneType"] = 3 }),
        FunctionID.TreasureShipGame => (PAGE_ID_TREASURE_SHIP_GAME, new()),
        FunctionID.GOLDCLASH => (PAGE_ID_GOLDCLASH, new() { ["sceneType"] = 21 }),
        FunctionID.Tower => (PID_TOWER_LEVEL_PAGE, new()),
        FunctionID.Expedition => (PAGE_ID_EXPEDITION_CHOOSE_BATTLEFIELD, new()),
        FunctionID.MAGICCLASH => (PAGE_ID_MAGICCLASH, new() { ["sceneType"] = 20 }),
        _ => (0, new()),
    };

    /// <summary>The chapters lie on the world map, which belongs to the scripts.</summary>
    static void OpenMap(bool elite)
    {
        const string map = "WorldMapUnLockMgr", shown = map + ".SceneType";
        const int common = SceneTypes.SCENE_TYPE_COMMON, elites = SceneTypes.SCENE_TYPE_ELITE;
        var game = GameMgr.Instance;
        if (game.IsInMainCity)
        {
            game.LuaMgr!.RunFile("wmap/" + map);
            game.LuaMgr.Set(shown, elite ? elites : common);
            EventMgr.Raise(EID_MAP_SWITCH, 0);
            return;
        }
        UIManager.Instance.CloseAllPage();
        if (game.LuaMgr?.Get<int>(shown) == (elite ? common : elites)) EventMgr.Raise(EID_SWITCH_SCENE_TYPE, 0);
    }
}
