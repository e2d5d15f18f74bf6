namespace Velmora.Game;

/// <summary>Today: every way to play is a poster with its place and the person who waits there.</summary>
[Page(PAGE_ID_DAILY_ACTIVITY, "ui/activity:DailyActivityUIPage", Enter.Fade, Leave.Fade, IsTop = true, IsShow3DBackground = false)]
public sealed class UIDailyActivityPage : UIBasePage
{
    [Opened("tabIndex")] readonly int tabIndex;
    [Opened("sceneType")] readonly int sceneType;
    [Opened("fromBattle")] readonly bool openedFromBattle;
    [Opened("fromSeaBattle")] readonly bool fromSeaBattle;
    [Opened("fromExpediton")] readonly bool fromExpediton;
    [Opened("fromFreight")] readonly bool fromFreight;

    const string here = "MaskContent/GrpActivity/", elsewhere = "CrossServiceMaskContent/GrpActivity/";
    const string islands = here + "GrpActivityChallenge", trade = here + "GrpActivityTrade", dice = here + "GrpActivityDice",
        gems = here + "GrpActivityGem";
    static readonly Colour lit = new(1, 1, 1), dim = new(0.5411765f, 0.43529412f, 0.43529412f);

    sealed record Poster(string Path, int Function, int Page, JsonValue? With = null);

    static readonly Poster[] posters =
    [
        new(here + "GrpActivityEXP", FunctionID.ExpResourceDungeon, PAGE_ID_RESOURCE_DUNGEON,
            new() { ["sceneType"] = SceneData.SCENE_TYPE_RESOURCE_EXP }),
        new(here + "GrpActivityCoin", FunctionID.CoinResourceDungeon, PAGE_ID_RESOURCE_DUNGEON,
            new() { ["sceneType"] = SceneData.SCENE_TYPE_RESOURCE_GOLD }),
        new(islands, FunctionID.Challenge, PAGE_ID_THE_WORLD_OF_ADVENTURE, new()),
        new(trade, FunctionID.ShipPlay, PID_SHIP_TRADE, new() { ["clean"] = true }),
        new(here + "GrpActivityExplore", FunctionID.WorldExplore, PAGE_ID_WORLD_EXPLORE),
        new(here + "GrpActivityBadge", FunctionID.TreasurePlay, PAGE_ID_TREASURE_PLAY_CHOOSE_ISLAND, new()),
        new(here + "GrpActivityShipWar", FunctionID.SeaBattleActivity, PAGE_ID_SEA_BATTLE_ACTIVITY),
        new(dice, FunctionID.TreasureShipGame, PAGE_ID_TREASURE_SHIP_GAME, new()),
        new(gems, FunctionID.Gem, PAGE_ID_SNATCH_FRAGMENT),
        new(elsewhere + "GrpCrossServiceArena", FunctionID.CrossServiceArena, PAGE_ID_ARENA_MAIN, new() { ["globalArena"] = 1 }),
        new(elsewhere + "GrpExpedition", FunctionID.Expedition, PAGE_ID_EXPEDITION_CHOOSE_BATTLEFIELD),
        new(elsewhere + "GrpCrossServiceResource", FunctionID.CrossServiceResource, PAGE_ID_CROSS_SERVICE_RESOURCE_CHOOSE_DIFFICULTY),
        new(elsewhere + "GrpGuildCopy", FunctionID.GuildCopy, PAGE_ID_GUILD_INSTANCE_OPEN),
        new(elsewhere + "GrpGoldClash", FunctionID.GOLDCLASH, PAGE_ID_GOLDCLASH, new() { ["sceneType"] = SceneData.SCENE_TYPE_GOLDCLASH }),
        new(elsewhere + "GrpMagicClash", FunctionID.MAGICCLASH, PAGE_ID_MAGICCLASH,
            new() { ["sceneType"] = SceneData.SCENE_TYPE_MAGICCLASH }),
    ];

    [Widget("GrpTap/Tab0")] readonly Toggle ours = null!;
    [Widget("GrpTap/Tab1")] readonly Toggle all = null!;

    /// <summary>Where the player comes from; the way back leads there first.</summary>
    int back;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        back = openedFromBattle ? Player.SceneMgr.CurSceneItem?.Type ?? 0
            : fromSeaBattle ? SceneData.SCENE_TYPE_SEA_BATTLE
            : fromExpediton ? SceneData.SCENE_TYPE_YUANZHENG
            : fromFreight || sceneType == SceneData.SCENE_TYPE_FREIGHT ? SceneData.SCENE_TYPE_FREIGHT : 0;
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        foreach (var poster in posters)
            if (Template.Find<Button>(poster.Path + "/GrpFunction/ButtonGo") is { } go) SetButtonEventListener(go, () => Go(poster));
        SetToggleEventListener(ours, on => { if (on) Turn(others: false); });
        SetToggleEventListener(all, on => { if (on) Turn(others: true); });
        Refills(FillPosters, EID_RESOURCE_GOLD_GET_FINISH_COUNT, EID_RESOURCE_EXP_GET_FINISH_COUNT, EID_GOLDCLASH_GET_FINISH_COUNT,
            EID_MAGICCLASH_GET_FINISH_COUNT, EID_SHIP_TRADE_BUY_GOODS, EID_CROSS_SERVICE_RESOURCE_GET_INFO, EID_UI_REFRESH);
        Listen(this, EID_SERVER_TIME_NOTIFY, _ => Refill(this, Learn));
        RedPointMgr.Put(Template.Find(islands + "/GrpFunction/ButtonGo"), EID_ADVENTURE);
        RedPointMgr.Put(Template.Find(gems + "/GrpFunction/ButtonGo"), ERD_TREASURE_TOP);
    }

    protected override void FillContent()
    {
        base.FillContent();
        var others = tabIndex == 1
            || posters.FirstOrDefault(poster => Leads(poster, back))?.Path.StartsWith(elsewhere) == true;
        (ours.IsOn, all.IsOn) = (!others, others);
        Turn(others);
        Arrange();
        Show();
        EventMgr.Raise(EID_PAGE_FILLCONTENT, 0);
        if (posters.FirstOrDefault(poster => Leads(poster, back)) is { } last) Open(last, fromBattle: true);
        back = 0;
    }

    static bool Leads(Poster poster, int type) => type switch
    {
        SceneData.SCENE_TYPE_RESOURCE_GOLD or SceneData.SCENE_TYPE_RESOURCE_EXP or SceneData.SCENE_TYPE_GOLDCLASH
            or SceneData.SCENE_TYPE_MAGICCLASH => poster.With?.Int("sceneType", 0) == type,
        SceneData.SCENE_TYPE_TREASURE => poster.Function == FunctionID.TreasurePlay,
        SceneData.SCENE_TYPE_SEA_BATTLE => poster.Function == FunctionID.SeaBattleActivity,
        SceneData.SCENE_TYPE_THE_WORLD_OF_ADVENTURE => poster.Function == FunctionID.Challenge,
        SceneData.SCENE_TYPE_YUANZHENG => poster.Function == FunctionID.Expedition,
        SceneData.SCENE_TYPE_FREIGHT => poster.Function == FunctionID.CrossServiceResource,
        _ => false,
    };

    /// <summary>Also when a page that was opened from here is closed.</summary>
    public override void Show()
    {
        base.Show();
        Learn();
    }

    void Learn()
    {
        TriesToday.Learn();
        if (Pages.CheckFunction(FunctionID.Challenge)) Player.TheWorldOfAdventureData.RequestSceneList();
        FillPosters();
    }

    void Turn(bool others)
    {
        Template.Find("MaskContent")?.Active = !others;
        Template.Find("CrossServiceMaskContent")?.Active = others;
    }

    void FillPosters()
    {
        foreach (var poster in posters)
        {
            if (Template.Find(poster.Path) is not { } node) continue;
            var open = Pages.CheckFunction(poster.Function);
            var count = open ? TriesToday.Of(poster.Function) : null;
            // The last duel of the day counts from its first shot, and may still be going on.
            var done = open && TriesToday.IsOver(poster.Function)
                && !(poster.Function == FunctionID.SeaBattleActivity && SeaBattleManager.Instance.IsUnderWay);
            node.Find("GrpFunction")?.Active = open && !done;
            node.Find("GrpFunction/LblTimeText")?.Active = count is not null;
            FillText(node, "GrpFunction/LblTimeText/LblTime", count is { } known ? $"{known.Left}/{known.Most}" : "");
            // Shut with a lock, or done for today without one.
            node.Find("ImgBlackBg")?.Active = !open || done;
            node.Find("ImgBlackBg/Image")?.Active = !open;
            FillText(node, "ImgBlackBg/LbConditionContent",
                open ? KeywordsMgr.T("MSG_ACTIVITY_HAVE_FINISH") : Player.FunctionOpen.FunctionSpecUnLockDes(poster.Function));
            // The chart can still be looked at, but its crossings of the day are over.
            node.Find("ImgPaint/ImgComplete")?.Active = done || poster.Function == FunctionID.WorldExplore && count is { Left: < 1 };
            foreach (var part in new[] { "ImgPaint", "ImgPaint/ImgText" }) node.Find<Picture>(part)?.Colour = open ? lit : dim;
        }
        var voyage = Player.Ship.ShipTrade;
        Template.Find(trade + "/ImgPaint/ImgTrade")?.Active = voyage.IsSailing || voyage.IsMoored;
        FillText(Template, trade + "/ImgPaint/ImgTrade/State",
            KeywordsMgr.T(voyage.IsInPort ? "MSG_SHIP_TRADE_IN_PORT" : "MSG_SHIP_TRADE_AT_SEA"));
        Template.Find(dice)?.Active = DataTableMgr.Instance.GetFunctionOpenTable(FunctionID.TreasureShipGame)?.open ?? false;
    }

    /// <summary>Whatever is shut stands behind the others, and what opens next stands first there.</summary>
    void Arrange()
    {
        var ladder = Player.FunctionOpen.AllData.Keys.ToList();
        foreach (var poster in posters.OrderBy(poster => Pages.CheckFunction(poster.Function) ? -1 : ladder.IndexOf(poster.Function)))
            Template.Find(poster.Path)?.MoveToLast();
    }

    void Go(Poster poster)
    {
        if (Pages.CheckFunction(poster.Function) && Pages.IsRegistered(poster.Page)) Open(poster, fromBattle: false);
        else Pages.MessagePopUp(KeywordsMgr.T("MSG_DUNGEONCHOOSE_LOCKED"));
    }

    void Open(Poster poster, bool fromBattle)
    {
        // The guild knows which of its halls is open.
        if (poster.Function == FunctionID.GuildCopy) { Ask(SeaWorlds.VisitHall); return; }
        // A duel that was begun goes on.
        if (poster.Function == FunctionID.SeaBattleActivity) { SeaBattleManager.Instance.EnterWhenKnown(); return; }
        // A ship that is on her way is looked for at sea.
        var page = poster.Path == trade && Player.Ship.ShipTrade.IsSailing ? PID_SHIP_TRADE_SEA : poster.Page;
        var with = poster.With?.Copy() ?? new();
        if (fromBattle) with["fromBattle"] = 1;
        if (fromBattle) Pages.OpenWhenIdle(page, with); else Pages.OpenPage(page, with);
    }
}
