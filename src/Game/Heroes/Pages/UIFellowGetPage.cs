namespace Velmora.Game;

/// <summary>A new hero, standing before the player. A touch goes on, once he has been seen for a moment.</summary>
[Page(PID_FELLOW_GET, "ui/fellow:GetHeroUIPage", Enter.Fade, Leave.Fade, IsTop = true, FillsOnce = true)]
public sealed class UIFellowGetPage : UIBasePage
{
    [Opened("fellowID")] readonly PlayerActor? mCurFellow;

    const float seen = 3;

    [Widget("HeroPanel")] readonly Button mHeroPanel = null!;
    [Widget("HeroPanel/ImgFrame")] readonly Node info = null!;
    [Widget("HeroPanel/Hint")] readonly Node hint = null!;

    /// <summary>The one that was opened last.</summary>
    public static UIFellowGetPage? CurrentFellowGetPage { get; private set; }

    HeroStage stage = null!;
    bool told;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        EventMgr.Raise(EID_FELLOW_GET_OPEN, 0);
        if (mCurFellow is null) Close();
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        CurrentFellowGetPage = this;
        stage = HeroStage.Take(this);
        Listen(this, EID_FELLOW_RELATION_ACTIVE_CLOSE, _ => { if (told) GoOn(); });
    }

    protected override void FillContent()
    {
        base.FillContent();
        if (mCurFellow is null) { Close(); return; }
        mHeroPanel.Interactable = hint.Active = false;
        stage.Show(mCurFellow);
        FillFellowInfo(mCurFellow.ID);
        Show();
        foreach (var light in (string[])["UI_yingxiongfaguang_prefab", "fx_jiubeipengzhuang_prefab"]) ShowEffect(light, mHeroPanel.Node);
        // Also without a model: nobody is kept here.
        Later(seen, () => mHeroPanel.Interactable = hint.Active = true);
    }

    void FillFellowInfo(int hero)
    {
        if (DataTableMgr.Instance.GetRoleTable(hero) is not { } role) return;
        FillText(info, "GrpInfo/GrpName/Text", role.Name);
        FillText(info, "GrpKind/GrpName/Text", role.SpecialDesc);
        UIUtility.FillFellowMark(hero, info.Find<Picture>("GrpInfo/GrpKind0/Image"));
        UIUtility.FillFellowMainType(role.CharacterType, info.Find<Picture>("GrpKind/GrpKind/Image"));
        Looks.Stars(info.Find("GrpFellowStar"), role.Star);
        var greeting = HeroCall.Words(hero, CallMoment.Arrival);
        if (mCurFellow?.AdvanceSkill is { } skill)
        {
            UIUtility.FillSkill(skill, info.Find<Picture>("GrpSkill/ImgSkill"));
            FillText(info, "GrpSkill/Name", skill.SkillName);
            FillText(info, "GrpSkill/Does", skill.SkillDataInfo.skillDesc);
        }
        info.Find("Says")?.Active = greeting.Length > 0;
        FillText(info, "Says/Text", greeting);
        if (role.FellowABS > 1) DeviceInfo.Vibrate();
    }

    /// <summary>Tells of the bond that the new hero has with somebody in the line-up.</summary>
    /// <returns>False when there is none.</returns>
    public bool CheckRelationActive() =>
        mCurFellow is { } hero && Player.FightTeamData.Shown?.IsContainsRelationID(hero.ID) == true
        && Pages.OpenOverlapPage(PAGE_ID_FELLOW_RELATION_ACTIVE,
            new() { ["relationItemID"] = hero.ID, ["sortingOrder"] = SortingOrder + 1 }) is not null;

    /// <summary>Once he has been seen, his bond is told, and he leaves with it.</summary>
    [Click("HeroPanel")]
    void OnClickClose()
    {
        if (!IsShow) return;
        var news = !told && CheckRelationActive();
        told = true;
        if (!news) GoOn();
    }

    void GoOn()
    {
        EventMgr.Raise(EID_GET_FELLOW_CLOSE, 0);
        if (mCurFellow is { } hero) Player.FightTeamData.Welcome(hero.ID);
        Close();
    }

    public override void Dispose()
    {
        if (IsDisposed) return;
        if (CurrentFellowGetPage == this) CurrentFellowGetPage = null;
        base.Dispose();
        EventMgr.Raise(EID_FELLOW_GET_CLOSE, 0);
    }
}
