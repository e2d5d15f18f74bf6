namespace Velmora.Game;

/// <summary>Another captain and the five on his deck. Whoever has made a page with him in it shows one of his heroes closer.</summary>
public abstract class RivalPage : UIBasePage
{
    const string crew = "ImgFrame/GrpDown/GrpFellow/Item";

    /// <summary>Cells that he has no hero for stay hidden.</summary>
    protected void FillCrew(IReadOnlyList<PlayerActor?> heroes, FightTeamPrefab? team, string name)
    {
        for (var place = 0; Template.Find($"{crew}{place}") is { } cell; place++)
        {
            var (hero, index) = (heroes.ElementAtOrDefault(place), place);
            cell.Active = hero is not null;
            if (hero is null) continue;
            UIUtility.FillFellowSkin(hero, cell.Find("ImgFrame")?.Children.FirstOrDefault(), true, false, 0);
            cell.Find("ImgCaptain")?.Active = hero.IsCaptain;
            if (cell.Find("ImgFrame")?.Children.FirstOrDefault() is { } card) ItemCell.Tap(card, () => OnClickPlayer(index, team, name));
        }
    }

    static void OnClickPlayer(int index, FightTeamPrefab? team, string name)
    {
        if (team is null) return;
        if (team.IsNpc) { Pages.MessagePopUp(KeywordsMgr.T("MSG_NO_SEE_NPC")); return; }
        Pages.OpenPage(PAGE_ID_DUNGEON_SELECT_TEAM,
            new() { ["OtherPlayerTeam"] = JsonValue.Live(team), ["OtherPlayerName"] = name, ["openIndex"] = index, ["hideAll"] = true });
    }

    protected string Harbour(string key, long player) => KeywordsMgr.T(key).Fill(DataTableMgr.Instance.GetServerAreaIdByCid(player));
}
