namespace Velmora.Game;

/// <summary>
/// A battle is lost: the ways to become stronger, and the way back. What the player has chosen opens when he is there, otherwise "back".
/// </summary>
[Page(PAGE_ID_BATTLELOSTPAGE, "ui/battle:BattleEndDefeatPage", Enter.Fade, IsTop = true, TellsOnce = true)]
public sealed class UIBattleLosePage : UIBattleEndPage
{
    [Opened("back")] readonly int back;

    [Widget("GrpButton/BtnAgain")] readonly Node again = null!;
    [Widget("GrpButton/BtnData")] readonly Node btnData = null!;

    private protected override bool? IsWon => false;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        Player.EndBattlePopPage = back;
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        Listen(this, EID_BATTLE_START_TOWER, e => { if (e.Code == 0) Close(); });
    }

    protected override void FillContent()
    {
        base.FillContent();
        again.Active = Player.TowerMgr.IsTowerMode;
        // Cannons keep no account.
        btnData.Active = BattleShareData.IsInBattle;
        if (!Pages.CheckFunction(FunctionID.Tavern))
        {
            Template.Find<Picture>("GrpContent/BtnDraw/ImgIcon")?.Grey = true;
            FillText(Template, "GrpContent/BtnDraw/LblWhy", Player.FunctionOpen.FunctionSpecUnLockDes(FunctionID.Tavern));
        }
        FillText(Template, "GrpContent/LblAdvice", Advice());
        Show();
        Leader.Show(this, Template.Find("Leader"), won: false);
    }

    /// <summary>What would have helped, the simplest first.</summary>
    static string Advice()
    {
        static string T(string key, params ReadOnlySpan<object?> values) => KeywordsMgr.T(key).Fill(values);
        var team = Player.TeamMembers;
        var foes = BattleShareData.RightActors;
        int Best(PlayerActor[] side) => side.Select(hero => ((IBattleActor)hero).FightLevel).DefaultIfEmpty().Max();
        var (own, theirs) = (Best(BattleShareData.LeftActors), Best(foes));
        var grows = !team.Any(hero => hero.IsCaptain) ? T("MSG_BUILDTEAM_DOWN_CAPTAIN")
            : Enumerable.Range(0, 5).Any(place => RedPointMgr.Lit(ERD_TEAM_BATTLE_TEAM, place)) ? T("DEFEAT_PLACE")
            : HeroMarks.CanTeach(team) ? T("DEFEAT_TALE", Player.FellowLevelMax)
            : SkillHitFighterInfo.OnlyScratches(own, theirs) ? T("DEFEAT_LEVELS", theirs - own)
            : Array.Find(team, hero => RedPointMgr.Lit(ERD_TEAM_FELLOW, hero.ID)) is { } bare
                ? T(Player.FunctionOpen.CheckFunction(FunctionID.EquipUp) ? "DEFEAT_MELT" : "DEFEAT_WEAR", bare.Name)
            : Array.Find(team, hero => RedPointMgr.Lit(ERD_FELLOW_ITEM_LIST_GREW, hero.ID)) is { } ready ? T("DEFEAT_GROW", ready.Name)
            : Array.Find(team, HeroMarks.CanPractise) is { } untaught ? T("DEFEAT_SKILL", untaught.Name)
            : RedPointMgr.Lit(ERD_WORLD_CHAPTER_BOX) ? T("DEFEAT_CHEST")
            : NextStep.CanRise ? T("DEFEAT_RISE") : T("DEFEAT_PRIDE");
        // Everybody still stands, and nobody would guess why they were driven back.
        if (BattleSystemNew.Instance?.Battle?.CurrentBattleField is { Result: LogicBattleField.FightingResult.Timeout } wave)
            return $"{T("DEFEAT_TIME", (int)wave.MaxFightingTime)}\n{grows}";
        return foes.Any(foe => foe.AdvanceSkill?.HeavyBlow is not null) ? $"{grows}\n{T("DEFEAT_BLOW")}" : grows;
    }

    /// <summary>
    /// On the map the next touch would begin the same fight. Whoever has lost twice running, and was never taught, sees his crew first.
    /// </summary>
    [Click("")]
    void OnClickBtnExit()
    {
        if (Player.EndBattlePopPage == 0 && Player.SceneMgr.Lost && StoryTeller.Instance.MissesLesson && RedPointMgr.Lit(ERD_TEAM_TOP))
            Player.EndBattlePopPage = PAGE_ID_DUNGEON_SELECT_TEAM;
        Leave();
    }
    /// <summary>On the Steps nobody has to walk down first.</summary>
    [Click("GrpButton/BtnAgain")]
    void OnClickRestart()
    {
        if (Player.CurrentStamina < Steps.Wind) UITipsMgr.Instance.OfferWind(Steps.Wind); else Player.TowerMgr.StartBattle();
    }

    [Click("GrpButton/BtnBack")] void OnClickBack() => OnClickBtnExit();
    [Click("GrpContent/BtnFellow")] void OnClickBtnFellow() => GoTo(PAGE_ID_FELLOW);
    [Click("GrpContent/BtnDraw")] void OnClickBtnDraw() { if (Pages.MayEnter(FunctionID.Tavern)) GoTo(PAGE_ID_DRAW_CARD); }
    [Click("GrpContent/BtnEquip")] void OnClickBtnEquip() => GoTo(PAGE_ID_DUNGEON_SELECT_TEAM);
    void GoTo(int page)
    {
        Player.EndBattlePopPage = page;
        OnClickBtnExit();
    }
    [Click("GrpButton/BtnData")] void OnClickData() => ShowStatistics();
}
