namespace Velmora.Game;

/// <summary>All heroes: first those who would join now, then the crew, and below them everybody who still lacks souls.</summary>
[Page(PAGE_ID_FELLOW, "ui/fellow:NewFellowUIPage", Enter.Fade, Leave.Fade, IsTop = true, IsShow3DBackground = false)]
public sealed class UIFellowListPage : UIBasePage
{
    const string list = "GrpChangeFrame/ScrollRectContent/VerticalContent/";

    [Widget(list + "ImgUnlockBG")] readonly Node mUnlockListGo = null!;
    [Widget(list + "ImgLockBG")] readonly Node mLockListGo = null!;

    // What heroes wear besides equipment, with the function that brings it.
    static readonly (string Button, int Function, int Page)[] more =
        [("BtnGems", FunctionID.Gem, PAGE_ID_GEMLIST), ("BtnBadges", FunctionID.BadgeSystem, PAGE_ID_BADGE_LIST)];

    static FellowData Roster => Player.FellowInventory;
    Cells<PlayerActor> cells = null!;
    /// <summary>Who was asked to join here. Others come by themselves.</summary>
    int mRequestFellowID;

    protected override void InitializePage()
    {
        base.InitializePage();
        cells = Cells<PlayerActor>("GrpChangeFrame/ScrollRectContent", hero => hero.ID, Fill);
        Listen(this, EID_UI_FELLOW_GET, OnMsgFellowGet);
        Listen(this, EID_FELLOW_GET_SCROLL_CLOSE, _ => OnFellowGetScrollCloseEvt());
        Refills(FillHeroes, EID_UI_FELLOW_REFRESH, EID_UI_FELLOW_DETAIL_CLOSE, EID_UI_INVENTORY_REFRESH);
    }

    protected override void FillContent()
    {
        base.FillContent();
        FillHeroes();
        Show();
    }

    void FillHeroes()
    {
        foreach (var (name, function, page) in more)
        {
            var button = Template.Find("GrpChangeFrame/GrpMore/" + name);
            button?.Active = Player.FunctionOpen.CheckFunction(function);
            SetButtonEventListener(button?.Get<Button>(), () => Pages.OpenPage(page));
        }
        RedPointMgr.Put(Template.Find("GrpChangeFrame/GrpMore/BtnGems"), ERD_SHOP_GEM_BOX);
        Roster.Sort();
        Roster.SortUnHaveFellow();
        cells.Show(([.. Roster.GetFellowsNotHavaButSoulEnough(), .. Roster.GetAllFellow()], mUnlockListGo),
            (Roster.GetAllFellowNotHave(0).Where(hero => !CanJoin(hero)), mLockListGo));
    }

    static bool CanJoin(PlayerActor hero) => hero.Soul >= hero.SoulToFellow;

    void Fill(Cell cell, PlayerActor hero)
    {
        var (owned, ready) = (Roster.ContainsID(hero.ID), CanJoin(hero));
        cell.Node.Name = (owned ? "actor" : "actorN") + hero.ID;
        HeroCard.Fill(cell["GrpFellow"], hero, owned, tap: () => { if (owned) OnClickPlayerUp(hero); else OnClickNPlayerGet(hero); });
        cell.Show("ImgBar", hero.PrepareFight);
        UIUtility.FillFellowName(hero, cell["GrpFellow/LblName"]?.Get<Label>());
        UIUtility.FillFellowMark(hero, cell["GrpKind/ImgKind"]?.Get<Picture>());
        UIUtility.FillFellowPosition(hero, cell["GrpKind/Kind"]?.Get<Picture>());
        UIUtility.FillFellowMainCamp(hero, cell["GrpKind/GrpCamp"]?.Get<Picture>());
        cell.Show("New", owned && hero.IsNew);

        cell.Show("GrpFoot/GrpFight", owned);
        cell.Text("GrpFoot/GrpFight/LblFight", hero.CompareCombatPower);
        cell.Show("GrpFoot/SliderFellowStone", !owned);
        cell["GrpFoot/SliderFellowStone"]?.Get<Slider>()?.Value = (float)hero.Soul / hero.SoulToFellow;
        cell.Text("GrpFoot/SliderFellowStone/Amount", $"{hero.Soul}/{hero.SoulToFellow}");

        var joins = !owned && ready;
        cell.Show("GrpFoot", !joins);
        cell.Show("GrpFoot/BtnWay", PlayerActorUtil.HasLocation(SoulOf(hero)));
        cell.Tap("GrpFoot/BtnWay", () => FindSouls(hero, owned));
        cell.Show("BtnJoin", joins);
        cell.Tap("BtnJoin", () => Recruit(hero));
        cell.Mark(owned ? ERD_FELLOW_ITEM_LIST_GREW : ERD_FELLOW_ITEM_LIST_COMBINE, hero.ID);
    }

    static int SoulOf(PlayerActor hero) => hero.ID + PlayerActorUtil.SoulOffset;
    static void FindSouls(PlayerActor hero, bool owned)
    {
        if (owned) UITipsMgr.Instance.ShowFindPathDlg(SoulOf(hero), true);
        else UITipsMgr.Instance.ShowFindPathDlg(SoulOf(hero), hero.SoulToFellow, true);
    }

    static void OnClickPlayerUp(PlayerActor hero) =>
        Pages.OpenPage(PAGE_ID_FELLOW_DETAIL, new() { ["ID"] = hero.ID, ["skipCloseAnimation"] = true });

    void OnClickNPlayerGet(PlayerActor hero)
    {
        // The first steps ask for a touch on the portrait.
        if (CanJoin(hero) && GameMgr.Instance.DoingTutorial)
            Recruit(hero);
        else Pages.OpenOverlapPage(PAGE_ID_PUBLIC_FELLOW_INFO, new() { ["ID"] = hero.ID });
    }

    void Recruit(PlayerActor hero)
    {
        if (AskAndWait(() => Roster.RequestAddFellow(hero.ID)) == 0) mRequestFellowID = hero.ID;
    }

    void OnMsgFellowGet(CoreEvent e)
    {
        if (e.Code != 0) { mRequestFellowID = 0; return; }
        Refill(this, FillHeroes);
        if (mRequestFellowID != 0) Pages.OpenOverlapPage(PAGE_ID_FELLOW_GET_SCROLL, new() { ["fellowID"] = mRequestFellowID });
    }

    void OnFellowGetScrollCloseEvt()
    {
        var hero = mRequestFellowID;
        mRequestFellowID = 0;
        if (hero != 0) Pages.OpenOverlapPage(PID_FELLOW_GET, new() { ["fellowID"] = hero });
    }
}
