namespace Velmora.Game;

/// <summary>
/// What lies over a battle: time and waves, the heroes with their skills, and the player's switches. It reads the battle of the host and
/// changes it only through them.
/// </summary>
[Page(PAGE_ID_BATTLESCREEN, "ui/battle:BattleUIScreen")]
public sealed partial class UIBattleScreen : UIBaseScreen
{
    [Opened("NoInitialize")] readonly bool away;

    const int explore = SceneTypes.SCENE_TYPE_WORLD_EXPLORE, arena = SceneTypes.SCENE_TYPE_ARENA, freight = SceneTypes.SCENE_TYPE_FREIGHT,
        regatta = SceneTypes.SCENE_TYPE_GUILD_FIGHT, magicClash = SceneTypes.SCENE_TYPE_MAGICCLASH,
        goldClash = SceneTypes.SCENE_TYPE_GOLDCLASH;
    const float bannerTime = 1.5f, skipAfter = 5;

    [Widget("TopPanel")] readonly Node topPanel = null!;
    [Widget("TopPanel/GrpLeft/ImgTimeLeft/Text")] readonly Label lblTime = null!;
    [Widget("TopPanel/GrpLeft/ImgTimeLeft/GrpAdd")] readonly Node grpAdd = null!;
    [Widget("TopPanel/CountDown")] readonly Node countDown = null!;
    [Widget("TopPanel/TimeStop")] readonly Node timeStop = null!;
    [Widget("ToggleAuto")] readonly Toggle toggleAuto = null!;
    [Widget("SpeedUp")] readonly Toggle speedUp = null!;
    [Widget("ToggleSkip")] readonly Node btnSkip = null!;
    [Widget("BattleMessage")] readonly UIBattleFloatMessage messages = null!;

    bool visible = true;
    int lastTime = -1;

    static BattleSystemNew? Host => BattleSystemNew.Instance;
    static LogicBattle? Battle => Host?.Battle;

    protected override void InitializePage()
    {
        base.InitializePage();
        if (Battle is { } battle)
        {
            var forResources = battle.GameMode == GameMode.GameMode_Resource;
            topPanel.Find("GrpRight")?.Active = forResources;
            if (forResources) topPanel.Need<UIResourceBattle>();
            var fast = BattleConfig.Instance.battle_speed_up_modes.Contains(battle.DungeonType);
            speedUp.Node.Active = speedUp.Interactable = fast;
        }
        InitSkillPanels();
        Load.One("ui/battle", "BattleFlyWordPanel", under: PageBody).For(this, words => words?.Need<BattleFlyWord>().InitCanvas());
        Load.One("ui/battle", "BattleNumPanel", under: PageBody).For(this, hits => hits?.Need<BattleNumPanel>().InitCanvas());
        ShowAuto();
        ShowSpeed();
        ShowWave();
        Listen(this, EID_BATTLE_NEW_STARTING_FIGHT, _ => OnStartingFight());
        Listen(this, EID_BATTLE_NEW_START_FIGHTING, _ => ShowBanner());
        Listen(this, EID_BATTLE_NEW_NEXT_WAVE, _ => ShowWave());
        Listen(this, EID_BATTLE_NEW_SWITCH_AUTOMODE, _ => ShowAuto());
        Listen(this, EID_BATTLE_NEW_SPEED_CHANGE, _ => ShowSpeed());
        Listen(this, EID_BATTLE_NEW_TIMEOUT, _ => timeStop.Active = Battle is { GameMode: GameMode.GameMode_Resource });
        Listen(this, EID_BATTLE_NEW_SCENE_BUFF, e =>
        {
            if (e.Data is not BuffData buff || BattleMessageCfg.Instance.GetBuffTextCfg(buff.buffID) is not { } texts) return;
            var kind = texts.negativeEffect.Length > 0 ? PanelFlywordEventType.NegativeBuff : PanelFlywordEventType.PositiveBuff;
            var colour = BattleMessageCfg.Instance.GetLeftMessageCfg(kind)?.color;
            if (texts.leftKeep.Length > 0) messages.PushKeepText(texts.leftKeep, colour);
            if (texts.leftDynamic.Length > 0) messages.PushDynamicText(texts.leftDynamic, colour);
        });
        Listen(this, EID_BATTLE_NEW_SKILLPANEL_ENABLE, e => { if (!away) EnableSkills(e.Data is true); });
    }

    protected override void FillContent()
    {
        base.FillContent();
        Template.Active = IsSeen;
        FindElementGo(Template, "BtnGM")?.Active = Workshop.IsOpen;
        Show();
    }

    /// <summary>Hides everything while the battle shows something else. The page stays.</summary>
    public void SetBattleScreenVisible(bool isVisible) => visible = isVisible;
    public bool IsPanelShown => visible;
    /// <summary>Before the first wave there is nothing to tell but the template's samples.</summary>
    bool IsSeen => visible && !away && Battle is { BattleScene.CurrentBattleField: not null };

    protected override void OnFrame()
    {
        Template.Active = IsSeen;
        if (Battle is not { BattleScene: not null } battle) return;
        // Also while they are still arriving, or their faces would come after their panels.
        BindFighters(battle);
        ShowBoss(battle);
        if (!IsShow) return;
        btnSkip.Active = battle is { CurrentState: LogicBattleStateType.Battle,
            CurrentBattleField.CurrentState: LogicBattleFieldStateType.Fighting, DungeonType: arena or explore or freight or regatta }
            && battle.BattleScene.TotalBattleTime > skipAfter;
        ShowTime(battle);
    }

    // Time and waves.
    void ShowTime(LogicBattle battle)
    {
        var field = battle.CurrentBattleField;
        var left = field is null ? 0 : field.MaxFightingTime - field.FightingTime;
        var clash = battle.DungeonType is magicClash or goldClash;
        var time = (int)MathF.Ceiling(clash ? left * 1000 : left);
        if (time == lastTime) return;
        if (clash)
        {
            var shown = Math.Max(time, 0) % 60000;
            lblTime.Text = ClashFights.Clock(shown);
            // Also when nobody is hit any more: whoever runs out of time has used all of it.
            if (field is not null && DayFights.Of(battle.DungeonType) is ClashFights mode)
                mode.TimeCost = (int)(field.FightingTime * 1000);
        }
        else
        {
            lblTime.Text = $"{time / 60:00}:{time % 60:00}";
            if (time > lastTime && lastTime > 0)
            {
                FillText(grpAdd, "LblAdd", $"+{time - lastTime}");
                ReActiveGoForTime(grpAdd, bannerTime);
            }
        }
        // A clash runs past the very moment.
        if (clash ? Passes(5000) || Passes(10000) : time is 5 or 10)
        {
            FillText(countDown, "Text", $"{(clash ? (time + 999) / 1000 : time)}");
            ReActiveGoForTime(countDown, 0.9f);
        }
        lastTime = time;

        bool Passes(int moment) => lastTime > moment && time <= moment;
    }

    void ShowWave()
    {
        if (Battle is not { BattleScene: not null } battle) return;
        FillText(topPanel, "GrpMid/Img/Text", KeywordsMgr.T("MSG_BATTLE_WAVE").Fill(Math.Max(battle.Wave, 1), battle.BattleCount));
    }

    void ShowBanner()
    {
        if (Battle is not { } battle) return;
        var (first, later) = (Template.Find(battle.GameMode == GameMode.GameMode_Escape ? "BattleEscapeStartUIAnime"
            : "BattleStartUIAnime"), Template.Find("BattleTimes"));
        if (battle.BattleIdx == 0) MusicMgr.Instance?.PlaySound(BattleConfig.Instance.startBattleSound);
        DisActiveGo(battle.BattleIdx == 0 ? later : first);
        if (battle.BattleIdx > 0)
        {
            later?.Find("GrpBattleSecond")?.Active = battle.Wave < battle.BattleCount;
            later?.Find("GrpBattleThird")?.Active = battle.Wave >= battle.BattleCount;
        }
        ReActiveGoForTime(battle.BattleIdx == 0 ? first : later, bannerTime);
    }

    // The player's switches.
    void ShowAuto()
    {
        if (Battle is not { } battle) return;
        toggleAuto.IsOn = battle.IsAutoCastSkill;
        toggleAuto.Interactable = !battle.IsLockAutoMode;
        toggleAuto.Node.Find("Lock")?.Active = battle.IsLockAutoMode;
        toggleAuto.Node.Find("Auto")?.Active = battle.IsAutoCastSkill;
        toggleAuto.Node.Find("Hand")?.Active = !battle.IsAutoCastSkill;
    }
    [Click("ToggleAuto")] void OnAuto(bool on) { if (Battle is { } battle && battle.IsAutoCastSkill != on) battle.SwitchAutoMode(); }

    void ShowSpeed()
    {
        speedUp.IsOn = BattleSystemNew.IsSpeedUp;
        speedUp.Node.Find("Lock")?.Active = Battle is { IsAllowSpeedUp: false };
    }
    [Click("SpeedUp")]
    void OnSpeed(bool on)
    {
        if (on == BattleSystemNew.IsSpeedUp || Battle is not { } battle) return;
        if (on && !battle.IsAllowSpeedUp)
        {
            var config = BattleConfig.Instance;
            // The first stage of all is number one.
            var stage = config.battle_speedup_need_pass_turn - 1;
            Pages.MessagePopUp(KeywordsMgr.T("MSG_NOT_ALLOW_SPEED_UP").Fill(config.battle_speedup_vip_level,
                $"{stage / 10 + 1}-{stage % 10 + 1}"));
            speedUp.IsOn = false;
            return;
        }
        BattleSystemNew.SetSpeedUp(on);
        battle.SaveSpeedUp();
    }

    [Click("ToggleSkip")] void OnSkip() => Host?.Skip();
    /// <summary>
    /// Without its page there would be no way to go on. What is decided needs no pause, and its end must not stand still.
    /// </summary>
    [Click("TopPanel/GrpLeft/ImgPause")]
    void OnPause()
    {
        if (Battle is { CurrentState: < LogicBattleStateType.DungeonWin }
            && Pages.OpenPageWithRet(PAGE_ID_BATTLE_PAUSE) is not null) Host?.DoPause(true);
    }

    internal override bool HasWayBack => true;
    protected internal override void GoBack() { if (IsShow && visible) OnPause(); }

    /// <summary>For game masters: the fight waits until their console closes.</summary>
    [Click("BtnGM")]
    void OnClickGM()
    {
        const int aboveAll = 80;
        if (Battle is not null && Pages.OpenPageWithRet(PAGE_ID_GM, new() { ["paused"] = true, ["sortingOrder"] = aboveAll }) is not null)
            Host?.DoPause(true);
    }

    /// <summary>For helpers that lead the player's finger.</summary>
    public Node? GetAutoSwitchGo() => toggleAuto.Node;
}
