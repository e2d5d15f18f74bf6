namespace Velmora.Game;

/// <summary>
/// Over the fight of the crews, in place of waves and time: both captains, or whoever stands for them, as seen from the rail.
/// </summary>
[Template("ui/seabattle:Sea1V1UIPage")]
sealed class UISeaBattleCombatScreen(UIBasePage screen) : UIBasePanel(screen)
{
    [Widget("ImgFrame/Up/Time")] readonly Label txtTime = null!;
    [Widget("ImgFrame/Own")] readonly Node own = null!;
    [Widget("ImgFrame/Enemy")] readonly Node enemy = null!;

    readonly Dictionary<Node, (Fighter Who, float FullRage)> shown = [];

    static LogicBattle? Battle => BattleSystemNew.Instance?.Battle;

    /// <summary>The crews have met: the screen of the battle makes room.</summary>
    internal static void ShowBattleStart()
    {
        if (Battle is not { DungeonType: SceneData.SCENE_TYPE_SEA_BATTLE_COMBAT }
            || UIManager.Instance.CurrentScreen is not UIBattleScreen screen
            || screen.FindElementGo("BattleUIScreen") is not { } panels) return;
        if (panels.Find("Sea1V1UIPage") is not null) return;
        panels.Find("TopPanel")?.Active = false;
        // It goes and comes with the other panels.
        new UISeaBattleCombatScreen(screen).Show(panels);
    }

    protected override void Initialize()
    {
        Body!.Add(new EachFrame { Step = UpdateBattle });
        UpdateBattle();
    }

    sealed class EachFrame : Component
    {
        public Action Step { get; init; } = () => { };
        protected override void OnFrame() => Step();
    }

    void UpdateBattle()
    {
        if (Battle is not { CurrentBattleField: { } field } battle) return;
        var left = Math.Max((int)(field.MaxFightingTime - field.FightingTime), 0);
        txtTime.Text = TimeLeft.AsMinutes(left);
        Fill(own, Leader(battle.FighterMgr.LeftGroup));
        Fill(enemy, Leader(battle.FighterMgr.RightGroup));
    }

    static Fighter? Leader(List<Fighter> standing) => standing.Find(fighter => fighter.IsCaptain) ?? standing.FirstOrDefault();

    /// <summary>Whoever falls gives way to the next one; the last one stays.</summary>
    void Fill(Node side, Fighter? fighter)
    {
        if (fighter is not null && (!shown.TryGetValue(side, out var before) || before.Who != fighter)) FillFighter(side, fighter);
        if (!shown.TryGetValue(side, out var now)) return;
        var who = now.Who;
        Bar("BloodSlider", who.Life, who.MaxLife);
        Bar("RangeSlider", who.Mana, who.MaxMana);
        if (side.Find("GrpSkill/RangeBar") is { } rage)
            rage.NeedBox().Height = now.FullRage * Math.Clamp(who.Rage / (float)Math.Max(who.MaxRage, 1), 0, 1);

        void Bar(string name, int value, int most) =>
            side.Find(name + "/Mask/Image")?.LocalScale = new(Math.Clamp(value / (float)Math.Max(most, 1), 0, 1), 1, 1);
    }

    void FillFighter(Node side, Fighter fighter)
    {
        var full = shown.TryGetValue(side, out var before) ? before.FullRage : side.Find("GrpSkill/RangeBar")?.NeedBox().Height ?? 0;
        shown[side] = (fighter, full);
        Looks.Put(side.Find<Picture>("ImgPaint"), Looks.Heroes, fighter.Hero.IconName);
        UIUtility.FillFrame(fighter.Hero, side.Find<Picture>("ImgFrame"));
        var ultimate = fighter.IsCaptain ? fighter.Actor.UltraSkill : null;
        side.Find("GrpSkill")?.Active = ultimate is not null;
        if (ultimate is not null) UIUtility.FillSkill(ultimate, side.Find<Picture>("GrpSkill/ImgSkill"));
    }

    [Click("Up/BtnPause")]
    void OnClickPause()
    {
        if (UIManager.Instance.OpenPageWithRet(PAGE_ID_BATTLE_PAUSE) is not null) BattleSystemNew.Instance?.DoPause(true);
    }
}
