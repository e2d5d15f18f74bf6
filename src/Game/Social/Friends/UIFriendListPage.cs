namespace Velmora.Game;

/// <summary>Friends in other harbours: who is on deck, who has sent a favour, who is waving.</summary>
[Page(PAGE_ID_FRIEND_LIST, "ui/friend:FriendUIPage", Enter.Fade, Leave.Fade, IsTop = true, IsShow3DBackground = false)]
public sealed class UIFriendListPage : UIBasePage
{
    const string frame = "ImgFrame/";
    const int mostWithRoom = FriendData.FRIEND_MAX_COUNT - 1;

    /// <summary>Each panel: its name, where its rows lie, and whom it shows. The last one has no tab.</summary>
    static readonly (string Name, string Rows, Func<FriendData, List<FriendItem>> Who)[] panels =
    [
        ("FriendList", "Mask", friends => friends.AllFriends), ("FriendInteract", "Mask", friends => friends.AllFriends),
        ("FriendAsk", "HaveAsk/Mask", friends => friends.AskFriends),
        ("FriendRecommend", "Mask", friends => friends.RecommendFriends), ("FriendDelete", "Mask", friends => friends.AllFriends),
    ];
    const int list = 0, ask = 2, delete = 4, tabs = 4;

    Cells<FriendItem>[] rows = [];
    static FriendData Friends => Player.Friend;

    protected override void InitializePage()
    {
        base.InitializePage();
        rows = [.. panels.Select(panel => Cells<FriendItem>($"{frame}{panel.Name}/{panel.Rows}", friend => friend.ID, FillFriendMember))];
        for (var i = 0; i < tabs; i++)
        {
            var panel = i;
            SetToggleEventListener(Template.Find<Toggle>($"TabAll/Tab{i}"), (_, on) => { if (on) Open(panel); });
        }
        Refills(() => Open(shown));
        Refills(() => Open(shown));
        Listen(this, EID_UI_REFRESH, _ => FillMenu(TopMenu));
    }

    protected override void FillContent()
    {
        base.FillContent();
        Open(list);
        Show();
    }

    int shown;
    void Open(int chosen)
    {
        shown = chosen;
        shown = chosen;
        foreach (var (i, panel) in panels.Index()) Template.Find(frame + panel.Name)?.Active = i == chosen;
        var (name, _, who) = panels[chosen];
        FillText(Template, $"{frame}{name}/FriendAmount/Amount", $"{Friends.AllFriends.Count}/{FriendData.FRIEND_MAX_COUNT}");
        rows[chosen].Show(who(Friends));
        Template.Find("GrpNobody")?.Active = who(Friends).Count == 0;
        Template.Find("GrpNobody/Why")?.Active = chosen != ask;
        Template.Find("GrpNobody/Ways/BtnTable")?.Active = Player.FunctionOpen.CheckFunction(FunctionID.Guild);
        var any = Friends.AllFriends.Count > 0;
        foreach (var button in (string[])["BtnDelete", "BtnGiveAll", "BtnGetAll"])
            Template.Find($"{frame}FriendList/{button}")?.Active = any;
        if (!any) FillText(Template, frame + "FriendList/Says/TextContent", KeywordsMgr.T("MSG_FRIEND_NO_LANTERNS"));
        if (chosen != ask) return;
        Template.Find($"{frame}{name}/NoAsk")?.Active = Friends.AskFriends.Count == 0;
        Template.Find($"{frame}{name}/HaveAsk")?.Active = Friends.AskFriends.Count > 0;
    }

    void FillFriendMember(Cell cell, FriendItem friend)
    {
        cell.Text("State", friend.OnLine ? $"<color=#95f519ff>{KeywordsMgr.T("MSG_GUILD_MEMBER_ONLINE")}</color>"
            : $"<color=#777d6eff>{friend.LastTimeOnLine}</color>");
        UIUtility.SyncSetImage(cell.Node.Find<Picture>("GrpPortrait/ImgShadow/ImgPortrait"), Looks.Heroes, $"picon-{friend.IconId}");
        UIUtility.FillPlayerFrame(friend.FrameId, cell.Node.Find<Picture>("GrpPortrait/ImgPortraitFrame"));
        cell.Text("Name", PlayerText.Defuse(friend.Name));
        cell.Text("LblLevel/Amount", friend.Level);
        cell.Text("LblFight/Amount", friend.CombatPower);
        // Each list has its own buttons; those of the others are missing here.
        foreach (var (button, shown) in new[]
        {
            ("BtnGive", !friend.IsGive), ("BtnGived", friend.IsGive), ("BtnGet", friend is { IsGiveFromFriend: true, IsReceive: false }),
            ("BtnGot", friend is { IsGiveFromFriend: true, IsReceive: true }),
            ("BtnApply", !friend.IsApply), ("BtnApplyAlready", friend.IsApply),
        }) cell.Show(button, shown);
        SetButtonEventListener(cell.Node.Find<Button>("BtnFight"),
            () => Pages.OpenOverlapPage(PAGE_ID_FRIEND_ENEMY_INFO, new() { ["friendID"] = friend.ID }));
        SetButtonEventListener(cell.Node.Find<Button>("BtnDelete"), () =>
            Pages.MessageDialog(KeywordsMgr.T("MSG_FRIEND_DELETE_COMMIT").Fill(PlayerText.Defuse(friend.Name)), KeywordsMgr.T("BTN_OK"),
                KeywordsMgr.T("BTN_CANCEL"), _ => { }, false));
    }

    // Where people are met while nobody keeps such a list.
    [Click("GrpNobody/Ways/BtnQuay")] void OnClickQuay() => Pages.OpenOverlapPage(PAGE_ID_PUBLIC_CHAT);
    [Click("GrpNobody/Ways/BtnTable")] void OnClickTable() => Pages.OpenPage(PAGE_ID_GUILD);

    [Click(frame + "FriendList/BtnDelete")] void OnClickDeleteFriend() => Open(delete);
    [Click(frame + "FriendDelete/BtnBack")] void OnClickReturnList() => Open(list);
    [Click(frame + "FriendList/BtnAdd")]
    void OnClickAddFriend()
    {
        if (Friends.AllFriends.Count > mostWithRoom)
            Pages.MessagePopUp(KeywordsMgr.T("MSG_FRIEND_COUNT_MAX")); else Pages.OpenOverlapPage(PAGE_ID_FRIEND_SEARCH);
    }
    [Click(frame + "FriendList/BtnGetAll")]
    void OnClickGetAll()
    {
        if (!Friends.AllFriends.Exists(friend => friend is { IsGiveFromFriend: true, IsReceive: false }))
            Pages.MessagePopUp(KeywordsMgr.T("MSG_FRIEND_NO_RECEIVE_FRIEND_POINT"));
    }
    [Click(frame + "FriendList/BtnGiveAll")]
    void OnClickGiveAll()
    {
        if (Friends.AllFriends.TrueForAll(friend => friend.IsGive)) Pages.MessagePopUp(KeywordsMgr.T("MSG_FRIEND_NO_GIVE_IN_FRIEND_LIST"));
    }
}

/// <summary>Looks for a captain by his name.</summary>
[Page(PAGE_ID_FRIEND_SEARCH, "ui/friend:SearchFriendUIPage", Enter.Fade, Leave.Fade, IsTop = true, IsShow3DBackground = false)]
public sealed class UISearchFriendPage : UIBasePage
{
    [Widget("GrpFrame/ImgNameBG/Name")] readonly Field name = null!;

    protected override void FillContent()
    {
        base.FillContent();
        Show();
    }

    [Click("GrpFrame/BtnOK")]
    void OnBtnCommit() => Pages.MessagePopUp(KeywordsMgr.T(name.Text.Length == 0 ? "MSG_FRIEND_FIND_INPUT_NULL" : "MSG_FRIEND_NOT_FOUND"));
}

/// <summary>A friend's team, to practise against.</summary>
[Page(PAGE_ID_FRIEND_ENEMY_INFO, "ui/friend:FriendPKUIPage", Enter.Fade, Leave.Fade, IsTop = true, IsShow3DBackground = false)]
public sealed class UIFriendEnemyInfoPage : UIBasePage
{
    const int places = 5;
    FriendItem? mFriendInfo;

    protected override void FillContent()
    {
        base.FillContent();
        mFriendInfo = Player.Friend.GetFriend(OpenPara?["friendID"] is { IsNone: false } id ? id.Long() : 0);
        for (var i = 0; i < places; i++)
        {
            var hero = mFriendInfo?.Teams.ElementAtOrDefault(i);
            var slot = Template.Find($"GrpFrame/GrpTeam/GridContent/BtnFellow{i}")!;
            (slot.Find("Hero0")!.Active, slot.Find("ImgNo")!.Active) = (hero is not null, hero is null);
            if (hero is null) continue;
            var view = slot.Find("Hero0")!;
            UIUtility.FillIcon(hero, view.Find<Picture>("ImgHero"));
            UIUtility.FillFrame(hero, view.Find<Picture>("ImgFrame"));
            view.Find("ImgCaptain")?.Active = hero.IsCaptain;
            FillText(view, "ImgLevelBg/LblNumberLevel", hero.Level);
            Looks.Stars(view.Find("GrpFellowStar"), hero.Star);
        }
        FillText(Template, "GrpFrame/GrpTeam/Fight", mFriendInfo?.CombatPower ?? 0);
        Show();
    }

    [Click("GrpFrame/BtnGo")]
    void OnClickBattle()
    {
        if (mFriendInfo is null || mFriendInfo.Teams.Count == 0) return;
        Player.SceneMgr.CurSceneItem = Player.SceneMgr.GetSceneFromConfig(SceneData.SCENE_ID_ARENA);
        Player.BattleStartEndMgr.SetCurrentDungeonSpecial(0);
        Player.BattleStartEndMgr.SetEnemy(0, [.. mFriendInfo.Teams]);
        Player.BattleStartEndMgr.EnterBattle();
    }
}
