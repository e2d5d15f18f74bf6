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

    /// <summary>Whoever has come gets a panel, as long as there is one; a fight that begins anew has other fighters.</summary>
    void BindFighters(LogicBattle battle)
    {
        var side = battle is { IsPlayRecord: true, Recorder.SwapReplay: true } ? 1 : 0;
        var all = battle.FighterMgr.AllFighters;
        foreach (var panel in panels) if (panel.Fighter is { } gone && !all.Contains(gone)) panel.Fighter = null;
        if (ultimatePanel.Fighter is { } captain && !all.Contains(captain)) ultimatePanel.Fighter = null;
        foreach (var fighter in all)
        {
            if (fighter.TeamSide != side || fighter is not { IsSpawned: true, IsDisposed: false } || GetSkillPanelOfFighter(fighter) is not null) continue;
            if (Array.Find(panels, panel => panel.Fighter is null) is { } free) free.Fighter = fighter;
            if (fighter.IsCaptain && ultimatePanel.Fighter is null && fighter.Actor.UltraSkill is { IsEnabled: true }) ultimatePanel.Fighter = fighter;
        }
    }

    public Node? GetSkillPanelOfFighter(Fighter fighter) => Array.Find(panels, panel => panel.Fighter == fighter)?.Node;
    public Node? GetUltraSkillPanel() => ultimate;
}
