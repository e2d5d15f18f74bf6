namespace Velmora.Game;

/// <summary>Chooses a hero for a place in the line-up, or for a cabin of somebody who stands there.</summary>
[Page(PAGE_ID_FELLOW_CHANGE, "ui/fellow:FellowChangeUIPage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UIFellowChangePage : UIBasePage
{
    [Opened("previd")] readonly int previd;
    [Opened("mPrevAdjutantId")] readonly int prevAdjutantId;
    [Opened("mCabinIndex")] readonly int position;
    [Opened("mFellowId")] readonly PlayerActor? openedHero;
    [Opened("mTeamIndex")] readonly int teamIndex;
    [Opened("mTeamMemberIndex")] readonly int teamMemberIndex;
    [Opened("Adjutant")] readonly bool adjutant;

    const string frame = "ImgFrame/";

    static FellowData Roster => Player.FellowInventory;
    static FightTeamData Teams => Player.FightTeamData;

    Cells<PlayerActor> cells = null!;
    // Whose place or cabin it is; 0 for nobody's.
    int previous;
    (int Team, int Member, int Position, FellowAdjutant Owner, AdjutantCabinItem Cabin)? cabin;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        previous = previd;
        cabin = null;
        if (!adjutant) return;
        previous = prevAdjutantId;
        if (openedHero?.AdjutantData is { } owner
            && owner.CurAdjutantCabinItems?.ElementAtOrDefault(position) is { } item)
            cabin = (teamIndex, teamMemberIndex, position, owner, item);
        else Close();
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        cells = Cells<PlayerActor>(frame + "Mask", hero => hero.ID, Fill, "actor");
        Listen(this, EID_FTEAM_FELLOWSWITCH, e => { if (e.Text.StartsWith("0|", StringComparison.Ordinal)) Close(); });
        // After a refusal he may choose somebody else.
        Listen(this, EID_ADJUTANT_FELLOW_CHANGE, e => { if (e.Code == 0) Close(); });
    }

    protected override void FillContent()
    {
        base.FillContent();
        FillText(Template, frame + "Title/Text", cabin is not { Cabin: { CabinID: >= 1 and <= 4 } item } ? KeywordsMgr.T("MSG_FELLOW_LIST")
            : KeywordsMgr.T($"MSG_ADJUTANT_APPOINT{item.CabinID}")
                .Fill(EquipAttributeDate.GetAttrName(item.CurrentAttribute.AttributeType)));
        cells.Show(Candidates());
        Show();
    }

    IEnumerable<PlayerActor> Candidates()
    {
        Roster.Sort();
        if (cabin is not { Cabin.CurrentAttribute.AttributeType: var attribute })
            return Roster.GetNotPrepareFellows(Roster.GetAllFellow());
        return Roster.GetAllFellow().Where(hero => hero.ID != previous)
            .OrderBy(hero => hero.FellowState).ThenByDescending(hero => hero.GetOwnAttr(attribute)).ThenByDescending(hero => hero.RoleMark)
            .ThenByDescending(hero => hero.Star).ThenByDescending(hero => hero.Quality);
    }

    void Fill(Cell cell, PlayerActor hero)
    {
        HeroCard.Fill(cell["GrpFellow"], hero, flag: cabin is null ? 0 : hero.FellowState);
        UIUtility.FillFellowMark(hero, cell["ImgInfo/Image"]?.Get<Picture>());
        UIUtility.FillFellowPosition(hero, cell["ImgInfo/Kind"]?.Get<Picture>());
        UIUtility.FillFellowMainCamp(hero, cell["ImgInfo/GrpCamp"]?.Get<Picture>());
        UIUtility.FillFellowName(hero, cell["ImgInfo/Name"]?.Get<Label>());
        cell.Show("Fight", cabin is null);
        cell.Text("Fight/Amount", hero.CompareCombatPower);
        cell.Show("Attr", cabin is not null);
        cell.Text("Attr", cabin?.Cabin.GetAddAttributeDes(hero));
        cell.Show("InFightMask", cabin is not null && hero.FellowState == HeroPlayerActor.FELLOW_STATE_IN_TEAM);

        var before = Roster.GetFellow(previous);
        cell.Show("Change", before is not null);
        if (before is not null)
        {
            var gain = cabin is { Cabin: var item } ? item.GetAddAttributeCount(hero) - item.GetAddAttributeCount(before)
                : Teams.Shown?.GetAnalogCalculation(hero, before) ?? 0;
            cell.Text("Change", Toned.Change(gain));
        }
        // The first steps point at the first row.
        cell.Node.Get<TutorialButton>()?.Enabled = cell.Index == 0;
        cell.Tap(() => Choose(hero));
    }

    void Choose(PlayerActor hero)
    {
        if (cabin is { } place)
        {
            if (hero.FellowState == HeroPlayerActor.FELLOW_STATE_IN_TEAM)
            {
                Pages.MessagePopUp(KeywordsMgr.T("MSG_TEAM_FELLOW_CAN_NOT_CHANGE_AS_ADJUTANT"));
                return;
            }
            Ask(() => place.Owner.RequestEditCabin(place.Team, place.Member, place.Position, hero.ID, previous));
        }
        else if (Roster.GetFellow(previous) is { IsCaptain: true })
        {
            var exchange = new JsonValue { ["previd"] = previous, ["curid"] = hero.ID };
            Close();
            Pages.OpenWhenIdle(PAG_ID_EXCHANGE_CAPTAIN, exchange);
        }
        else Ask(() => Teams.SwitchTeamMember(hero.ID, previous));
    }

    public override void ConnectionLost(int type)
    {
        base.ConnectionLost(type);
        Teams.Requesting = false;
    }
}
