namespace Velmora.Game;

/// <summary>The list of the teams that were kept under a name, as both of its pages show it.</summary>
static class PresetTeams
{
    const int places = 5;
    static BattleTeamData Teams => GameMgr.Player.TeamMgr;

    /// <param name="group">Where the card has its members.</param>
    /// <param name="buttons">What the card lets the player do.</param>
    public static Cells<string> List(UIBasePage page, string path, string group, Action<Cell, string> buttons)
    {
        var teams = page.Cells<string>(path, name => name, (cell, name) =>
        {
            cell.Text("LblRank", KeywordsMgr.T("KEPT_TEAM").Fill(name));
            var (heroes, captain) = (Teams.GetPrefabTeamData(name) ?? [], Teams.GetPrefabTeamCaptain(name));
            // The front row stands at the right.
            for (var place = 0; place < places; place++)
            {
                var id = heroes.ElementAtOrDefault(places - 1 - place);
                ActorItemUI.Fill(cell[$"{group}/Hero{place}"], id == 0 ? null : GameMgr.Player.FellowInventory.GetFellow(id),
                    captain: id == captain);
            }
            buttons(cell, name);
        });
        Listen(page, EID_UI_REFRESH_PREFAB_TEAM, e => teams.Refresh((object)e.Text));
        return teams;
    }
}

/// <summary>Looks after the kept teams: new ones, changed ones, and those that are forgotten.</summary>
[Page(PAGE_ID_PRESET_TEAMS, "ui/dungeon:PresetTeamUIPage", Enter.Fade, Leave.Fade, IsTop = true, IsShow3DBackground = false)]
public sealed class PresetTeamPage : UIBasePage
{
    static BattleTeamData Teams => Player.TeamMgr;
    Cells<string> teams = null!;

    protected override void InitializePage()
    {
        base.InitializePage();
        teams = PresetTeams.List(this, "ImgFrame/ScrollRectContent", "GrpPreTeam", (cell, name) =>
        {
            cell.Tap("BtnAdjust", () => StartEditTeam(name));
            cell.Tap("BtnDelete", () => OnClickDelete(name));
        });
    }

    protected override void FillContent()
    {
        base.FillContent();
        // Whoever has left a new one without choosing anybody didn't want it.
        foreach (var name in Teams.PrefabTeamNames)
            if (Teams.GetPrefabTeamData(name) is { } team && team.All(id => id == 0)) OnClickDelete(name);
        teams.Show(Teams.PrefabTeamNames);
        Show();
    }

    static void StartEditTeam(string name) => Pages.OpenPage(PAGE_ID_DUNGEON_SELECT_TEAM_PVP, new() { ["edit_prefab"] = name });

    [Click("BtnRearTeamBg")]
    void OnClickAddTeam()
    {
        var name = Teams.CreatePrefabTeam(null);
        teams.Show(Teams.PrefabTeamNames);
        StartEditTeam(name);
    }

    void OnClickDelete(string name)
    {
        Teams.RemovePrefabTeam(name);
        Teams.Save();
        teams.Show(Teams.PrefabTeamNames);
    }
}

// Kept teams can be taken over where a fight is prepared.
partial class DungeonStartPagePVP
{
    Cells<string> kept = null!;

    void PrepareKept()
    {
        kept = PresetTeams.List(this, list + "GrpPreTeam", "GrpFellow",
            (cell, name) => cell.Tap("BtnChoose", () => EventMgr.Raise(EID_UI_SELECT_PREFAB_TEAM, name)));
        Listen(this, EID_UI_SELECT_PREFAB_TEAM, e => OnSelectPrefabTeam(e.Text));
    }

    void TakeKept(string name) =>
        (teamData, captain) = ([.. Teams.GetPrefabTeamData(name) ?? new int[places]], Teams.GetPrefabTeamCaptain(name));

    void ShowKept(bool on)
    {
        Template.Find(list + "GrpAutoArray")?.Active = !on;
        Template.Find(list + "GrpPreTeam")?.Active = on;
        Template.Find(list + "BtnKept")?.Active = on;
        if (on) FillKept();
    }
    void FillKept()
    {
        kept.Show(Teams.PrefabTeamNames);
        Template.Find(list + "GrpPreTeam/LblNoTeam")?.Active = kept.Items.Count == 0;
    }

    [Click(tabs + "BtnTyplePreset")] void OnClickTabPreset() => ShowKept(true);
    [Click(list + "BtnKept")] void OnClickKept() => Pages.OpenPage(PAGE_ID_PRESET_TEAMS);

    void OnSelectPrefabTeam(string name)
    {
        if (name.Length > 0)
        {
            TakeKept(name);
            CheckMaxHeroCount();
            Changed();
        }
        Template.Find<Toggle>(tabs + $"Tab{mTabPage}")?.IsOn = true;
    }

    protected internal override void SeenAgain()
    {
        base.SeenAgain();
        FillKept();
    }
}
