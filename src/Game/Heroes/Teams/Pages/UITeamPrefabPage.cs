namespace Velmora.Game;

/// <summary>One of the player's line-ups with all that it wears. It can be sent ahead.</summary>
[Page(PAGE_ID_FELLOW_PREFAB, "ui/equipment:EquipmentListUIPage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UITeamPrefabPage : UIBasePage
{
    [Opened("teamindex")] readonly int index;
    [Opened("only")] readonly bool only;

    const string detail = "GrpDetail/", grid = detail + "ScrollRectContent/GridContent/";

    [Widget(grid + "GrpFellow{i}", Count = 5)] readonly Node[] lockers = [];
    [Widget(detail + "BtnChange")] readonly Node btnChange = null!;

    FightTeamPrefab? team;
    static FightTeamData Teams => Player.FightTeamData;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        // Scripts mean the one that sails when they name none, or the first. The line-up's page asks for just this one.
        team = index != 0 || only
            ? Teams.FightTeamPrefabs.ElementAtOrDefault(index) ?? Teams.CurrentActiveTeamPrefab : Teams.CurrentActiveTeamPrefab;
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        Listen(this, EID_FTEAM_TEAMSWITCH, e => { if (e.Code == 0) Close(); });
    }

    protected override void FillContent()
    {
        base.FillContent();
        FillText(Template, detail + "ImgNameBG/LbaName", team?.Name ?? "");
        btnChange.Active = Teams.CurrentActiveTeamPrefab?.TeamIndex != index;
        foreach (var (i, locker) in lockers.Index()) FillLocker(locker, team?.TeamActors.ElementAtOrDefault(i));
        Show();
    }

    static void FillLocker(Node locker, TeamMember? member)
    {
        var hero = member?.Actor;
        foreach (var part in (string[])["ImgFellow", "LblKind", "GrpFellowStar", "LblNumberLevel"])
            locker.Find(part)?.Active = hero is not null;
        locker.Find("ImgNo")?.Active = hero is null;
        if (hero is not null)
        {
            HeroCard.Fill(locker.Find("ImgFellow"), hero);
            UIUtility.FillFellowMainAttributeIcon(hero, locker.Find<Picture>("LblKind"));
            Looks.Stars(locker.Find("GrpFellowStar"), hero.Star);
            UIUtility.FillText(locker, "LblNumberLevel", $"Lv.{hero.Level}");
        }
        for (var slot = 0; slot < FellowEquipNew.EQUIPMENT_MAX; slot++)
        {
            var (peg, piece) = (locker.Find($"GrpEquipment/Eqiuipment{slot}"), hero is null ? null : member!.Equipments[slot]);
            peg?.Find("ImgNo")?.Active = piece is null;
            peg?.Find("ImgEquipment")?.Active = piece is not null;
            if (piece is not null) ItemCell.Fill(peg?.Find("ImgEquipment"), piece, "", () => { });
        }
    }

    [Click(detail + "BtnBack")] void OnClickClose() => Close();
    [Click(detail + "BtnChange")]
    void OnClickChangeTeam() { if (Teams.CurrentActiveTeamPrefab?.TeamIndex != index) Ask(() => Teams.SwitchActiveTeamPrefab(index)); }
}
