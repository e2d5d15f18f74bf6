namespace Velmora.Game;

/// <summary>Who leads the line-up, and who in all the world could.</summary>
[Page(PAG_ID_CHANGE_CAPTAIN, "ui/dungeon:CaptainUIPage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UIChangeCaptainPage : UIBasePage
{
    const string frame = "ImgFrame/";

    [Widget(frame + "GridContent/BtnFellow{i}", Count = 5)] readonly Node[] members = [];

    Cells<PlayerActor> candidates = null!;
    FightTeamPrefab? team;

    protected override void InitializePage()
    {
        base.InitializePage();
        candidates = Cells<PlayerActor>(frame + "Mask", hero => hero.ID, (cell, hero) =>
        {
            HeroCard.Fill(cell["GrpFellow"], hero, hero.IsHaving);
            cell.Show("ImgBar", hero.PrepareFight);
        });
        foreach (var (place, member) in members.Index()) SetButtonEventListener(member.Get<Button>(), () => OnClickFellow(place));
        Listen(this, EID_FTEAM_SETCAPTAIN, e => { if (e.Code == 0) Refill(this, FillTeamInfo); });
    }

    protected override void FillContent()
    {
        base.FillContent();
        team = Player.FightTeamData.CurrentActiveTeamPrefab;
        FillTeamInfo();
        Player.FellowInventory.Sort();
        var (own, others) = (Player.FellowInventory.GetAllFellow().Where(hero => hero.MayLead).ToArray(),
            Player.FellowInventory.GetAllFellowNotHave(0).Where(hero => hero.MayLead).ToArray());
        foreach (var hero in own) hero.IsHaving = true;
        foreach (var hero in others) hero.IsHaving = false;
        candidates.Show([.. own, .. others]);
        Show();
    }

    void FillTeamInfo()
    {
        foreach (var (place, node) in members.Index())
        {
            var hero = team?.TeamActors.ElementAtOrDefault(place)?.Actor;
            node.Find("ImgNo")?.Active = hero is null;
            node.Find("Hero0")?.Active = hero is not null;
            if (hero is null) continue;
            HeroCard.Fill(node.Find("Hero0/GrpFellow"), hero);
            node.Find("Hero0/ImgCaptain")?.Active = hero.IsCaptain;
            node.Find("Hero0/ImgAlpha")?.Active = !hero.MayLead;
        }
    }

    void OnClickFellow(int place)
    {
        if (team?.TeamActors.ElementAtOrDefault(place)?.Actor is not { IsCaptain: false } hero || !hero.MayLead) return;
        if (team.CaptainID is not 0 and var captain)
            Pages.OpenOverlapPage(PAG_ID_EXCHANGE_CAPTAIN, new() { ["previd"] = captain, ["curid"] = hero.ID, ["setcaptain"] = captain });
        else Ask(() => Player.FightTeamData.SetCaptain(hero.ID));
    }

    public override void ConnectionLost(int type)
    {
        base.ConnectionLost(type);
        Player.FightTeamData.Requesting = false;
    }
}
