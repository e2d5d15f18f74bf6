namespace Velmora.Game;

// The heroes of the watched side, each with his skill, and the captain's ultimate one.
partial class UIBattleScreen
{
    [Widget("SkillPanel")] readonly Node skillPanels = null!;
    [Widget("GrpGaySkill")] readonly Node ultimate = null!;
    FighterSkillPanel[] panels = [];
    FighterSSkillPanel ultimatePanel = null!;

    void InitSkillPanels()
    {
        panels = [.. skillPanels.Children.Select(node => node.Need<FighterSkillPanel>())];
        ultimatePanel = ultimate.Need<FighterSSkillPanel>();
        foreach (var panel in panels) panel.Fighter = null;
        ultimatePanel.Fighter = null;
    }

    void EnableSkills(bool on)
    {
        skillPanels.Active = on;
        var group = ultimate.Need<Group>();
        (group.Alpha, group.Interactable, group.Blocks) = (on ? 1 : 0, on, on);
    }

    /// <summary>Whoever has come gets a panel, as long as there is one; a fight that begins anew has other fighters.</summary>
    void BindFighters(LogicBattle battle)
    {
        var all = battle.FighterMgr.AllFighters;
        foreach (var panel in panels) if (panel.Fighter is { } gone && !all.Contains(gone)) panel.Fighter = null;
        if (ultimatePanel.Fighter is { } captain && (!captain.IsRealAlive || !all.Contains(captain))) ultimatePanel.Fighter = null;
        foreach (var fighter in all)
        {
            if (fighter is not { IsOwn: true, IsSpawned: true, IsDisposed: false }
                || GetSkillPanelOfFighter(fighter) is not null) continue;
            if (Array.Find(panels, panel => panel.Fighter is null) is { } free) free.Fighter = fighter;
            if (fighter is { IsCaptain: true, IsRealAlive: true } && ultimatePanel.Fighter is null
                && fighter.Actor.UltraSkill is { IsEnabled: true }) ultimatePanel.Fighter = fighter;
        }
    }

    [Widget("TopPanel/GrpMid/GrpBoss")] readonly Node grpBoss = null!;
    [Widget("TopPanel/GrpMid/GrpBoss/BossBloodSlider")] readonly Slider barBoss = null!;
    (Fighter? Who, int Life) boss;

    /// <summary>Whom all of this is about, while he stands. Where only the share of his life counts, it is told as such.</summary>
    void ShowBoss(LogicBattle battle)
    {
        var forResources = battle.GameMode == GameMode.GameMode_Resource;
        var now = battle.FighterMgr.AllFighters.Find(fighter => fighter is { IsOwn: false, IsSpawned: true, IsDisposed: false }
            && (forResources || fighter.Actor.IsBoss));
        grpBoss.Active = now is not null;
        if (now is null) return;
        Warn(now);
        if (boss == (now, now.Life)) return;
        if (boss.Who != now)
        {
            FillText(grpBoss, "LblName", now.Actor.Name);
            FillText(grpBoss, "LblLevel", KeywordsMgr.T("MSG_BATTLE_LEVEL").Fill(now.Level));
            Looks.Put(FindElementGo(grpBoss, "Frame/ImgHead")?.Get<Picture>(), Looks.Heroes, now.Hero.IconName);
            if (now.Actor.IsBoss) MusicMgr.Instance?.PlayBGMusic(MusicMgr.music_battle);
        }
        boss = (now, now.Life);
        barBoss.Value = (float)now.Life / Math.Max(now.MaxLife, 1);
        FillText(barBoss.Node, "Amount", forResources ? $"{barBoss.Value * 100:0.00}%" : $"{now.Life} / {now.MaxLife}");
    }

    const float soon = 0.75f;
    /// <summary>Before his ultimate the player hears what is coming.</summary>
    void Warn(Fighter boss)
    {
        if (grpBoss.Find("Warning") is not { } warning) return;
        var comes = boss is { IsCaptain: true, IsAlive: true, Actor.UltraSkill.IsEnabled: true } && boss.Rage >= soon * boss.MaxRage;
        if (warning.Active == comes) return;
        warning.Active = comes;
        if (comes) FillText(warning, "Text", KeywordsMgr.T("MSG_BATTLE_BOSS_WARNING").Fill(boss.Actor.UltraSkill!.SkillName));
    }

    public Node? GetSkillPanelOfFighter(Fighter fighter) => Array.Find(panels, panel => panel.Fighter == fighter)?.Node;
    public Node? GetUltraSkillPanel() => ultimate;
}
