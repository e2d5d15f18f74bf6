namespace Velmora.Game;

/// <summary>One hero of the crew, and everything that lets him grow. The others stand beside him.</summary>
[Page(PAGE_ID_FELLOW_DETAIL, "ui/fellow:NewFellowDetailUIPage", Enter.Fade, Leave.Fade, IsTop = true, IsShow3DBackground = false)]
public sealed partial class UIFellowAttrPage : UIBasePage
{
    [Opened("opentype")] readonly int opentype = OpenTypeCultive;
    [Opened("ID")] readonly PlayerActor? openedHero;

    public const int OpenTypeCultive = 0, OpenTypeStar = 1, OpenTypeSkill = 2, OpenTypePotential = 3;

    [Widget("GrpMid/GrpTitle")] readonly Node grpTitle = null!;
    [Widget("GrpMid/ImgBGFight/GrpAmount/Text")] readonly Label lblPower = null!;
    [Widget("GrpMid/ClickModelBtn")] readonly Node figure = null!;
    [Widget("GrpRight")] readonly Node mGrpRight = null!;
    [Widget("TabAll/Tab{i}", Count = 4)] readonly Toggle[] toggles = [];
    [Widget("TabAll/ImgLockBlack")] readonly Node lockOfPotential = null!;
    [Widget("GrpMid/GrpTitle/BtnSuit/Lock")] readonly Node lockOfReset = null!;

    static FellowData Roster => Player.FellowInventory;
    HeroStage stage = null!;
    Tabs tabs = null!;
    HeroPart[] parts = [];
    Cells<PlayerActor> strip = null!;
    List<PlayerActor> mPlayers = [];
    int mCurType;

    PowerReport? report;

    public PlayerActor Hero { get; private set; } = null!;
    internal Node Figure => figure;
    /// <summary>He is celebrated for a moment; until then nobody else comes forward.</summary>
    internal bool mbDoingAnim { get; set; }
    internal override bool IsServing => base.IsServing || mbDoingAnim;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        Roster.Sort();
        mPlayers = [.. Roster.GetAllFellow()];
        mCurType = opentype;
        if (mCurType == OpenTypePotential && !PotentialOpen) mCurType = OpenTypeCultive;
        if ((openedHero ?? mPlayers.FirstOrDefault()) is not { } hero) { Close(); return; }
        Hero = hero;
        report = new();
    }

    static bool PotentialOpen => Player.FunctionOpen.CheckFunction(FunctionID.FellowPotential);

    protected override void InitializePage()
    {
        base.InitializePage();
        stage = HeroStage.Take(this, depth: 2);
        stage.Handle(figure);
        figure.Need<LongPressButton>().onLongPress.Set(() => DoTouchFunction(null, 0));
        parts = [new CultivatePart(this), new StarUpPart(this), new SkillPart(this), new PotentialPart(this)];
        tabs = new(this, mGrpRight, [.. toggles.Zip(parts, (toggle, part) => (toggle, (UIBasePanel)part))]);
        strip = Cells<PlayerActor>("ImgFrame/ScrollRectContent", hero => hero.ID, OnUpdateFellowCellData, "actor");

        // First, for the others fill in what is true now.
        Refills(TellNews, EID_BADGE_EQUIP);
        Refills(FillCurPart, EID_UI_REFRESH, EID_UI_INVENTORY_REFRESH, EID_UI_FELLOW_REFRESH);
        Refills(FillFellowList);
        Refills(FillLocks);
        Listen(this, EID_SELL_FELLOW_FRAMEMENT, e =>
        {
            if (e.Code == 0) Pages.MessagePopUp(KeywordsMgr.T("MSG_INVENTORY_SELL_SUCCESS"));
        });
        Listen(this, EID_FELLOW_RESET, e => { if (e.Code == 0) Refill(this, FillAll); });
        Listen(this, EID_FELLOW_RELATION_ACTIVE_SUCCESS, OnFellowRefreshInfo);
        Refills(FillGrpInfo, EID_BADGE_LIST, EID_UI_FELLOW_REFRESH);
        ListenForBadges();
    }

    protected override void FillContent()
    {
        base.FillContent();
        FillLocks();
        FillAll();
        strip.ScrollTo(Hero.ID);
        // Badges have no tab of their own here.
        if (mCurType is >= OpenTypeCultive and <= OpenTypePotential) tabs.Open(mCurType);
        Show();
    }

    /// <summary>The captain may have risen where a way to more of something has led him.</summary>
    void FillLocks()
    {
        lockOfPotential.Active = !PotentialOpen;
        lockOfReset.Active = !Player.FunctionOpen.CheckFunction(FunctionID.FellowReset);
        toggles[OpenTypePotential].Interactable = PotentialOpen;
    }

    public override void Show()
    {
        base.Show();
        EventMgr.Raise(EID_UI_FELLOW_DETAIL_OPEN, 0);
    }

    /// <summary>Held down, he tells who he is.</summary>
    public override void DoTouchFunction(object? param, int index) => OnClickInfo();

    public override void Hide()
    {
        DropGains();
        Settle();
        base.Hide();
    }

    internal void FillAll()
    {
        stage.Show(Hero);
        FillGrpInfo();
        FillFellowList();
        FillCurPart();
    }

    internal void FillGrpInfo()
    {
        UIUtility.FillFellowMark(Hero, grpTitle.Find<Picture>("GrpInfo/GrpKind0/Image"));
        UIUtility.FillFellowMainCamp(Hero, grpTitle.Find<Picture>("GrpInfo/GrpCamp"));
        UIUtility.FillFellowName(Hero, grpTitle.Find<Label>("GrpInfo/GrpName/Text"));
        FillText(grpTitle, "GrpInfo/LblTitle", Hero.SpesialDes);
        Looks.Stars(grpTitle.Find("GrpStar"), Hero.Star);
        lblPower.Text = $"{Hero.CompareCombatPower}";
        if (!IsShow || IsTopPage) lastSeen = new(Hero);
        Hero.IsNew = false;
        RedPointMgr.Put(grpTitle.Find("BtnRelation"), EID_HAVE_RELATIONS_CAN_ACTIVE, Hero.ID);
        WornBadge.Fill(grpTitle.Find("Badge"), Hero);
    }

    void FillCurPart()
    {
        tabs.Panel?.Refresh();
        Refill(this, FillTabRedPoint);
    }

    void FillTabRedPoint()
    {
        RedPointMgr.Put(toggles[0].Node,
            RedPointMgr.Lit(ERD_FELLOW_LEVEL_UP, Hero.ID) ? ERD_FELLOW_LEVEL_UP : ERD_FELLOW_QUALITY_UP, Hero.ID);
        RedPointMgr.Put(toggles[1].Node, ERD_FELLOW_START_UP, Hero.ID);
        RedPointMgr.Put(toggles[2].Node, ERD_FELLOW_SKILL_UP, Hero.ID);
    }

    internal void FillFellowList()
    {
        // Somebody may have joined while the player was elsewhere. Nobody changes his place for it.
        mPlayers.AddRange([.. Roster.GetAllFellow().Except(mPlayers)]);
        strip.Show(mPlayers, Hero.ID);
    }

    void OnUpdateFellowCellData(Cell cell, PlayerActor hero)
    {
        HeroCard.Fill(cell.Node, hero, tap: () => OnClickPlayer(hero));
        cell.Show("ImgBar", hero.PrepareFight);
        cell.Show("ImgLight", cell.Chosen);
        RedPointMgr.Put(cell.Node, ERD_FELLOW_ITEM_LIST_GREW, hero.ID, place: ERD_FELLOW_ITEM_IN_GREW);
    }

    /// <summary>Sends what still waits. True if the player should see first what comes of it.</summary>
    bool Settle() => parts.Aggregate(false, (any, part) => part.Settle() | any);

    void OnClickPlayer(PlayerActor hero)
    {
        if (mbDoingAnim || Settle() || hero == Hero) return;
        Hero = hero;
        DropGains();
        foreach (var part in parts) part.Changed();
        strip.Select(hero.ID);
        FillAll();
        lblPower.Node.Get<NumTextJump>()?.Rest();
    }

    [Click("GrpMid/GrpTitle/BtnInfo")] void OnClickInfo() => Pages.OpenPage(PAGE_ID_PUBLIC_FELLOW_INFO, new() { ["ID"] = Hero.ID });
    [Click("GrpMid/GrpTitle/BtnSuit")]
    void OnClickResetData()
    {
        if (!Pages.MayEnter(FunctionID.FellowReset)) return;
        // What still waits is growth that would come back, too.
        Settle();
        Pages.OpenOverlapPage(PAGE_ID_FELLOW_RESET, new() { ["fellowID"] = Hero.ID });
    }
    [Click("TabAll/ImgLockBlack")]
    void OnclickLockBlack() => Pages.MessagePopUp(Player.FunctionOpen.FunctionSpecUnLockDes(FunctionID.FellowPotential));
    [Click("GrpMid/GrpTitle/BtnRelation")]
    void OnClickShowRelation() => Pages.OpenOverlapPage(PAGE_ID_FELLOW_RELATION, new() { ["ID"] = Hero.ID });

    void OnFellowRefreshInfo(CoreEvent e)
    {
        if (e.Code != 0) return;
        Refill(this, FillGrpInfo);
        Refill(this, FillFellowList);
        Refill(this, FillCurPart);
    }

    public override int Close(JsonValue? parameter = null)
    {
        var seen = IsOpened;
        if (seen) Settle();
        var result = base.Close(parameter);
        if (!seen) return result;
        report?.Send();
        EventMgr.Raise(EID_UI_FELLOW_DETAIL_CLOSE, 0);
        return result;
    }
}

/// <summary>What one tab of the hero's page shows.</summary>
abstract class HeroPart(UIFellowAttrPage page) : UIBasePanel(page)
{
    protected new UIFellowAttrPage Page => page;
    protected PlayerActor Hero => page.Hero;

    /// <summary>Sends what waits. True if the page should stay with its hero for it.</summary>
    public virtual bool Settle() => false;
    /// <summary>Another hero has come forward.</summary>
    public virtual void Changed() { }

    /// <summary>An effect that stays as long as there is a reason for it.</summary>
    protected void Glow(string path, bool on, string effect = "fx_yijianqianghua_prefab")
    {
        var node = Body!.Find(path);
        if (on) page.ShowEffect(effect, node); else node?.Find(effect)?.Active = false;
    }

    /// <summary>Lifts it above everything else on the page. A touch goes on as soon as it can be read.</summary>
    protected void Lift()
    {
        const float readable = 0.5f;
        page.mbDoingAnim = false;
        Body!.Get<Surface>()?.SortOrder = page.SortingOrder + 3;
        Body!.Find("BtnClose")?.Need<Group>().Rest(readable);
    }

    protected void Text(string path, object? value) => page.FillText(Body, path, value);
    protected void Show(string path, bool on) => Body!.Find(path)?.Active = on;

    /// <summary>The five values that decide his fights, in a row of their own each.</summary>
    protected void Values(string path, Func<int, object> value, Func<int, string>? more = null)
    {
        foreach (var (i, id) in EnumInfo.PlayerActor12AttrInfo.NextAttr2List.Index())
        {
            Text($"{path}/Item{i}/LblName", PlayerActorUtil.GetAttrName(id));
            Text($"{path}/Item{i}/LblNumber", value(id));
            Text($"{path}/Item{i}/LblUp", more?.Invoke(id) ?? "");
        }
    }

    /// <summary>What a button costs, red for who has less. Without a price only its word is there.</summary>
    protected void Price(string button, ItemData? cost)
    {
        Show(button + "/Price/ImgIcon", cost is not null);
        Show(button + "/Price/LblNumber", cost is not null);
        if (cost is null) return;
        UIUtility.FillSpesialIcon(cost.ID, Body!.Find<Picture>(button + "/Price/ImgIcon"));
        Text(button + "/Price/LblNumber", Toned.Price(cost.ID, cost.Type, cost.Count));
    }
}
