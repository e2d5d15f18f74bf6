namespace Velmora.Game;

/// <summary>The Sunken Hall through quiet green water: eight rooms, somebody in each, and chests on the way.</summary>
[Page(PAGE_ID_GUILD_INSTANCE_GO, "ui/union:GuildDungeonUIPage", Enter.Fade, Leave.AtOnce, IsTop = true, IsShow3DBackground = false)]
public sealed partial class UIUnionDungeonPage : GuildRoomPage
{
    [Opened("fromBattle")] readonly bool fromBattle;
    [Opened("ID")] readonly int mInstanceID;
    [Opened("Type")] readonly int mInstanceType;

    const string form = "ImgDungeonMap0/GrpForm/", popups = "GrpPopup/";

    [Widget(form + "GrpLevelSet")] readonly Node rooms = null!;
    [Widget("GrpPopup")] readonly Node mGrpPopup = null!;
    [Widget(popups + "GrpThreat")] readonly Node mGrpThreat = null!;
    [Widget(popups + "GrpRules")] readonly Node mRules = null!;
    [Widget(popups + "GrpHarmRanking")] readonly Node mHarmRanking = null!;
    [Widget(popups + "GrpEniding")] readonly Node mEnd = null!;

    GuildDungeonItem? Hall => Guild?.HallOf(mInstanceType);
    /// <summary>The player comes out of a fight whose end has not been told yet.</summary>
    bool mFromBattle, looksWhoDidMost;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        mFromBattle = fromBattle;
        if (Hall is null) Close();
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        (everybody, foremost) = (Ranks("GrpHarmRanking"), Ranks("GrpEniding"));
        Listen(this, EID_GET_GUILD_DUNGEON_INFO, OnGetDungeonList);
        Listen(this, EID_GET_GUILD_DUNGEON_RANK, e =>
        {
            if (e.Code == 0 && looksWhoDidMost) FillRankList("MSG_GUILD_INSTANCE_HARM_RANK_ALL", 0);
        });
        Listen(this, EID_GET_GUILD_DUNGEON_RANK_TOP, e => { if (e.Code == 0) Run(ShowEnd()); });
        Refills(FillInstanceContent, EID_GUILD_GET_BOX);
        Listen(this, EID_GUILD_GET_BOX, e => { if (e.Code == GuildRules.HallGone) LeaveClosed(); });
        // Somebody else has been here, or the night has gone by.
        Listen(this, EID_Guild_Info, e => { if (e.Code == 0 && IsShow) Hall?.RequestAllianceSceneInfo(mInstanceID); }, When.Shown);
        Listen(this, EID_SERVER_TIME_NOTIFY, _ => Hall?.RequestAllianceSceneInfo(mInstanceID), When.Shown);
        EachMinute(() => Hall?.RequestAllianceSceneInfo(mInstanceID));
    }

    protected override void FillContent()
    {
        base.FillContent();
        HidePopup();
        FillInstanceContent();
        Ask(() => Hall!.RequestAllianceSceneInfo(mInstanceID));
        Show();
    }

    void OnGetDungeonList(CoreEvent e)
    {
        if (e.Code == GuildRules.HallGone) LeaveClosed();
        if (e.Code != 0) return;
        FillInstanceContent();
        if (looksWhoDidMost) Hall!.RequestAllianceGlobalRank(mInstanceID);
        if (!mFromBattle) return;
        mFromBattle = false;
        Ask(() => Hall!.RequestAllianceDungeonRank(mInstanceID, Guild!.CurrentDungeonID));
    }

    /// <summary>The time of the hall is over.</summary>
    void LeaveClosed()
    {
        Toast("MSG_GUILD_HALL_CLOSED");
        mGrpPopup.Active = false;
        OnClickClose();
    }

    static void Portrait(Node at, long boss)
    {
        var npc = DataTableMgr.Instance.GetNpcTable((int)boss);
        Looks.Put(at.Find<Picture>("ImgMask/Image"), Looks.Heroes, $"icon-{npc?.NpcId ?? 0}");
        Looks.Put(at.Find<Picture>("ImgFrame"), Looks.Frames,
            $"BorderFrame_Square{PlayerActorUtil.GetQualityRank(npc?.Quality ?? 1) - 1}");
    }

    void FillInstanceContent()
    {
        if (Hall is not { } hall) { Close(); return; }
        FillText(Template, "TopMenu/ImgHeader/Text", DataTableMgr.Instance.GetSceneSettingTable(mInstanceID)?.Name);
        FillText(Template, form + "ImgCountBG/Count", hall.RestNumbers);
        // Nobody knows yet how far the guild has come.
        rooms.Active = hall.GuildDungeonInfo.Count > 0;
        foreach (var (place, chest) in hall.Chests.Index())
        {
            if (rooms.Find($"GrpBox{place}") is not { } box) continue;
            Looks.Put(box.Find<Picture>("BtnBoxOff"), "ui/comm/skin", $"Mark_Box2{chest.State}");
            SetButtonEventListener(box.Get<Button>(), () => OnClickBox(hall, place, chest));
        }
        foreach (var (place, room) in hall.GuildDungeonInfo.Index())
        {
            if (rooms.Find($"Grplevel{place}") is not { } seat) continue;
            Portrait(seat, room.BossID);
            foreach (var picture in (string[])["ImgMask/Image", "ImgFrame"])
                UIUtility.SetGreyMaterial(seat.Find<Picture>(picture), room.State != GuildDungeonInfo.Ahead);
            for (var state = GuildDungeonInfo.Ahead; state <= GuildDungeonInfo.Cleared; state++)
                seat.Find($"LevelMark{state}")?.Active = state == room.State;
            seat.Find("ImgArrow")?.Active = room.State == GuildDungeonInfo.Current;
            seat.Find("Progress")?.Active = room.State != GuildDungeonInfo.Cleared;
            FillSlider(seat.Find<Slider>("Progress"), (float)room.Schedule / GuildDungeonInfo.Whole);
            seat.Find("ImgPassMark")?.Active = room.State == GuildDungeonInfo.Cleared;
            SetButtonEventListener(seat.Get<Button>(), () => OnClickDungeon(place, room));
        }
        if (!mGrpThreat.Active || !mGrpPopup.Active) return;
        // Others may have won it meanwhile, even the last one.
        if (hall.CurrentRoom is { } current) FillThreat(hall.BattleIndex - 1, current); else HidePopup();
    }

    static void Toast(string key) => Pages.MessagePopUp(KeywordsMgr.T(key));

    void OnClickBox(GuildDungeonItem hall, int place, BoxData chest)
    {
        if (chest.State == BoxData.BoxNotHave) Toast("MSG_EXPEDITION_CANNOTGET");
        else if (chest.State == BoxData.BoxOpening) Toast("MSG_GUILD_BOX_HAVEGET");
        else Ask(() => hall.RequestAllianceReceiveChest(mInstanceID, place));
    }

    void OnClickDungeon(int place, GuildDungeonInfo room)
    {
        if (room.State == GuildDungeonInfo.Ahead) Toast("MSG_EXPEDITION_CANNOTPASS");
        else if (room.State == GuildDungeonInfo.Cleared) Toast("MSG_EXPEDITION_HAVEPASS");
        else if (!Player.BattleStartEndMgr.IsStarting) FillThreat(place, room);
    }

    void FillThreat(int place, GuildDungeonInfo room)
    {
        var npc = DataTableMgr.Instance.GetNpcTable((int)room.BossID);
        Guild!.CurrentDungeonID = GuildDungeonItem.StageId(mInstanceID, place + 1);
        FillText(mGrpThreat, "ImgTitleBG/Text", room.Name);
        FillText(mGrpThreat, "ImgConsumeBG/CurrencyNum", Toned.Price(room.NeedEnergy, Player.CurrentStamina));
        var content = mGrpThreat.Find("ImgContentBG")!;
        Portrait(content, room.BossID);
        FillText(content, "LblLv", npc?.Level ?? 0);
        FillText(content, "LblName", npc?.NpcName);
        FillText(content, "LblDescribe", npc?.Description);
        Life(content.Find("Progress"), room.Schedule, room.TotalBlood);
        Popup(mGrpThreat);
    }
    void Life(Node? bar, float left, long total)
    {
        var share = left / GuildDungeonInfo.Whole;
        FillSlider(bar?.Get<Slider>(), share);
        FillText(bar, "text", GuildDungeonInfo.LifeText(share, total));
    }

    void Popup(Node shown)
    {
        mGrpPopup.Active = true;
        foreach (var part in (Node[])[mGrpThreat, mRules, mHarmRanking, mEnd]) part.Active = part == shown;
    }
    [Click(popups + "Beside")]
    void HidePopup()
    {
        mGrpPopup.Active = looksWhoDidMost = false;
        // After a host who sat down the harbour's music comes back.
        MusicMgr.Instance?.PlayBGMusic(MusicMgr.music_main_city);
    }

    [Click(popups + "GrpThreat/BtnFighting")]
    void OnClickStartBattle()
    {
        if (Guild is not { } guild || Hall is not { } hall) return;
        if (hall.RestNumbers <= 0) { Toast("MSG_GUILD_INSTANCE_ENTER_COUNT_NULL"); return; }
        if (hall.CurrentRoom is { NeedEnergy: var wind } && Player.CurrentStamina < wind) { UITipsMgr.Instance.OfferWind(wind); return; }
        var scene = Player.SceneMgr.GetSceneFromConfig(mInstanceID);
        scene.CurrentDungeon = scene.GetDungeonItem(guild.CurrentDungeonID);
        (Player.SceneMgr.CurSceneItem, guild.CurrentSceneType, guild.CurrentSceneID) = (scene, mInstanceType, mInstanceID);
        Pages.OpenPage(PAGE_ID_DUNGEON_SELECT_TEAM_PVP, new() { ["show_enemy"] = true });
    }

    [Click(form + "BtnRules")] void OnClickRule() => Popup(mRules);
    [Click(form + "BtnHarmRanking")]
    void OnClickAllHarm()
    {
        looksWhoDidMost = true;
        Ask(() => Hall?.RequestAllianceGlobalRank(mInstanceID));
    }

    /// <summary>The guild's cove lies behind the hall, also for whoever comes out of a fight.</summary>
    [Click("BtnBack")]
    void OnClickClose()
    {
        if (mGrpPopup.Active) { HidePopup(); return; }
        var fought = fromBattle;
        Close();
        if (fought) Pages.OpenWhenIdle(PAGE_ID_GUILD, null);
    }
}
