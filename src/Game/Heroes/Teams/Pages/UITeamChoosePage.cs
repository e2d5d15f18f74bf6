namespace Velmora.Game;

/// <summary>
/// The line-up: its places below, the chosen hero on the stage, and what he wears and is worth beside him.
/// That of somebody else can only be looked at.
/// </summary>
[Page(PAGE_ID_DUNGEON_SELECT_TEAM, "ui/dungeon:DungeonTeamUIPage", Enter.Fade, Leave.Fade, IsTop = true, IsShow3DBackground = false)]
public sealed partial class UITeamChoosePage : UIBasePage
{
    [Opened("OtherPlayerTeam")] readonly FightTeamPrefab? other;
    [Opened("openIndex")] readonly int? openIndex;
    [Opened("fromDungeonChoosePage")] readonly bool fromDungeonChoosePage;
    [Opened("OtherPlayerName")] readonly string otherPlayerName = "";

    const string middle = "DungeonTeamMidUIPage/GrpMiddle/", bottom = "GrpBottom/";

    [Widget(middle + "ClickModelBtn")] readonly Node figure = null!;
    [Widget(middle + "GrpInfo")] readonly Node grpInfo = null!;
    [Widget(bottom + "BtnCaptain")] readonly Node btnCaptain = null!;
    [Widget(bottom + "BtnChange")] readonly Node btnChange = null!;
    [Widget(bottom + "OtherPlayerInfo")] readonly Label otherPlayerInfo = null!;

    HeroStage stage = null!;
    PowerReport? report;
    int place;
    PlayerActor? shown;
    bool captainChanged;

    static FightTeamData Teams => Player.FightTeamData;
    FightTeamPrefab? Team => other ?? Teams.Shown;
    TeamMember? MemberAt(int index) => Team?.TeamActors.ElementAtOrDefault(index);
    PlayerActor? Hero => MemberAt(place)?.Actor;
    bool IsOwn => other is null;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        place = Math.Clamp(openIndex ?? place, 0, 4);
        report = IsOwn ? new() : null;
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        stage = HeroStage.Take(this, depth: 2);
        stage.Handle(figure);
        relations = Cells<RelationItem>(detail + "Mask/List/GrpRelation", bond => bond.RelationItemID, FillRelation);
        attributes = Cells<int>(detail + "Mask/List/GrpAttribute/Left", id => id, FillAttribute);
        cabins = Cells<AdjutantCabinItem>(detail + "Mask/List/GrpAdjutant", cabin => cabin.CabinID, FillCabin);
        BindEquipment();

        Listen(this, EID_FTEAM_FELLOWSWITCH, OnTeamMemberChangeEvt, When.Shown);
        // What another line-up wears comes with the list that the server sends after the switch.
        Listen(this, EID_FTEAM_TEAMSWITCH, e => { if (e.Code == 0) place = 0; });
        Listen(this, EID_SYNC_SERVER_DATA_READY, _ => ShowChange(), When.Shown);
        Listen(this, EID_FTEAM_EQUIPMENTSWITCH, e =>
        {
            if (e.Code != 0) return;
            if (IsDressing) FillEquip(); else ShowChange();
        }, When.Shown);
        foreach (var type in (int[])[EID_EQUIP_GEM_SUCCESS, EID_GEM_RESET, EID_BADGE_EQUIP]) Listen(this, type, e =>
        {
            if (e.Code == 0) ShowChange();
        }, When.Shown);
        Listen(this, EID_EQUIP_GEM_SUCCESS, e =>
        {
            if (e.Code == 0 && Hero?.Gem is not null) ShowEffect("fx_DungeonTeamUIPage_kuo_1_prefab", treasure, 1);
        }, When.Shown);
        Listen(this, EID_EQUIP_ALL_UP, e =>
        {
            // Without data there was nothing to strengthen.
            if (e.Data is null || e.Code != 0) return;
            ShowChange();
            Shine(Hero?.LevelUpedEquipPos ?? []);
            MusicMgr.Instance?.PlaySound("res/ui-sound", "UI_OneKeyForging");
        });
        Listen(this, EID_CONNECTION_EVENT, _ => StopDressing());
        Listen(this, EID_FTEAM_SETCAPTAIN, e =>
        {
            captainChanged |= e.Code == 0;
            ShineOnCaptain();
        });
        Refills(FillAll, EID_FTEAM_SETCAPTAIN, EID_SHIP_INFO_REFRESH, EID_FELLOW_RELATION_ACTIVE_SUCCESS,
            EID_ADJUTANT_FELLOW_CHANGE, EID_ADJUTANT_CABIN_LEVEL_UP);
        BindPresses();
    }

    protected override void FillContent()
    {
        base.FillContent();
        if (fromDungeonChoosePage) EventMgr.Raise(EID_OPEN_TEAM_CHOOSE_PAGE_COMPLETED, 0);
        foreach (var own in (Node?[])[btnCaptain, btnChange, btnMaster, btnReplace, btnUp, btnHero, TopMenu?.Find("GrpCurrency")])
            own?.Active = IsOwn;
        otherPlayerInfo.Node.Active = !IsOwn;
        otherPlayerInfo.Text = otherPlayerName;
        FillAll();
        ScrollUp();
        Show();
        EventMgr.Raise(EID_PAGE_FILLCONTENT, 0);
        EventMgr.Raise(EID_HIDE_BOX_EFFECT, 0);
    }

    void Refresh() => Refill(this, FillAll);

    void FillAll()
    {
        if (shown != Hero || shown is null) stage.Show(shown = Hero);
        FillInfo();
        FillFellowList();
        FillFellowAttr();
        FillEquip();
        if (IsTopPage) seen = new(Team, Hero);
    }

    void ShineOnCaptain()
    {
        if (!captainChanged || !IsTopPage) return;
        captainChanged = false;
        ShowEffect("fx_DungeonTeamUIPage_kuo_1_prefab", btnCaptainSkill, 1);
    }

    // When the list knows how long it is.
    void ScrollUp() => Later(0.05f, () => mask.Position = System.Numerics.Vector2.One);

    void FillInfo()
    {
        grpInfo.Active = Hero is not null;
        UIUtility.FillFellowMark(Hero, grpInfo.Find<Picture>("GrpKind0/Image"));
        UIUtility.FillFellowMainCamp(Hero, grpInfo.Find<Picture>("GrpCamp"));
        UIUtility.FillFellowPosition(Hero, grpInfo.Find<Picture>("GrpPosition/Image_position"));
        UIUtility.FillFellowName(Hero, grpInfo.Find<Label>("GrpName/Text"));
    }

    /// <summary>Whoever has come in is chosen.</summary>
    void OnTeamMemberChangeEvt(CoreEvent e)
    {
        if (e.Text.Split('|') is not ["0", _, var comes] || !int.TryParse(comes, out var id)) return;
        if (Team is { } team && Array.FindIndex(team.TeamActors, member => member?.ActorId == id) is >= 0 and var found) place = found;
        ShowChange();
        ShowEffect("fx_DungeonTeamUIPage_kuo_1_prefab", places[place], 1);
    }

    public override void Hide()
    {
        // Another page may come before this one has its widgets.
        change.IfAlive()?.Active = false;
        base.Hide();
    }

    public override int Close(JsonValue? parameter = null)
    {
        var wasOpened = IsOpened;
        var result = base.Close(parameter);
        if (!wasOpened) return result;
        report?.Send();
        // The marks of doors that lead here count anew.
        EventMgr.Raise(EID_SHOW_BOX_EFFECT, 0);
        EventMgr.Raise(EID_UI_REFRESH, 0);
        return result;
    }
}
