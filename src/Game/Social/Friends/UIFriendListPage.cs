namespace Velmora.Game;

/// <summary>Friends: who is on deck, who has sent a favour, who is waving, who could, and who isn't heard any more.</summary>
[Page(PAGE_ID_FRIEND_LIST, "ui/friend:FriendUIPage", Enter.Fade, Leave.Fade, IsTop = true, IsShow3DBackground = false)]
public sealed class UIFriendListPage : UIBasePage
{
    const string frame = "ImgFrame/";

    /// <summary>Each panel: its name, where its rows lie, whom it shows, and what is said when there is nobody.</summary>
    static readonly (string Name, string Rows, Func<FriendData, List<FriendItem>> Who, string Nobody)[] panels =
    [
        ("FriendList", "Mask", friends => friends.AllFriends, "MSG_FRIEND_NONE"),
        ("FriendInteract", "Mask", friends => friends.AllFriends, "MSG_FRIEND_NONE"),
        ("FriendAsk", "HaveAsk/Mask", friends => friends.AskFriends, ""),
        ("FriendRecommend", "Mask", friends => friends.RecommendFriends, "MSG_FRIEND_NO_STRANGERS"),
        ("FriendShunned", "Mask", friends => friends.Shunned, "MSG_FRIEND_NONE_SHUNNED"),
        // The last one has no tab.
        ("FriendDelete", "Mask", friends => friends.AllFriends, "MSG_FRIEND_NONE"),
    ];
    const int list = 0, interact = 1, ask = 2, tabs = 5, delete = 5;

    Cells<FriendItem>[] rows = [];
    int open;
    static FriendData Friends => Player.Friend;

    protected override void InitializePage()
    {
        base.InitializePage();
        rows = [.. panels.Select(panel => Cells<FriendItem>($"{frame}{panel.Name}/{panel.Rows}", friend => friend.ID, FillFriendMember))];
        for (var i = 0; i < tabs; i++)
        {
            var tab = i;
            SetToggleEventListener(Template.Find<Toggle>($"TabAll/Tab{tab}"), (_, on) => { if (on) Open(tab); });
            RedPointMgr.Put(Template.Find($"TabAll/Tab{tab}")!, ERD_FRIEND_TAB, tab);
        }
        Listen(this, EID_UI_REFRESH, _ => FillMenu(TopMenu));
        Refills(() => Open(open, stay: true), EID_FRIENDS_CHANGED);
        foreach (var news in new[] { EID_FRIENDS_NEWS, EID_SERVER_TIME_NOTIFY })
            Listen(this, news, _ => Ask(() => Friends.RequestLists()), When.Shown);
        // Nobody tells who comes on deck and who goes.
        EachMinute(() => Friends.RequestLists());
    }

    protected override void FillContent()
    {
        base.FillContent();
        Ask(() => Friends.RequestLists());
        Open(list);
        // Whoever has practised against somebody finds him where he was.
        if (Friends.Rival != 0)
        {
            Template.Find<Toggle>($"TabAll/Tab{interact}")?.IsOn = true;
            rows[interact].ScrollTo(Friends.Rival);
            Friends.Rival = 0;
        }
        Show();
    }

    /// <param name="stay">The list is open already, and the answer to something has come.</param>
    void Open(int chosen, bool stay = false)
    {
        open = chosen;
        foreach (var (i, panel) in panels.Index()) Template.Find(frame + panel.Name)?.Active = i == chosen && Friends.AreKnown;
        var (name, _, who, nobody) = panels[chosen];
        var shown = who(Friends);
        FillText(Template, $"{frame}{name}/FriendAmount/Amount", $"{Friends.AllFriends.Count}/{FriendData.FRIEND_MAX_COUNT}");
        if (stay) rows[chosen].Update(shown); else rows[chosen].Show(shown);
        Template.Find("GrpNobody")?.Active = Friends.AreKnown && shown.Count == 0 && chosen != ask;
        FillText(Template, "GrpNobody/LblNobody", KeywordsMgr.T(nobody));
        foreach (var button in (string[])["BtnDelete", "BtnGiveAll", "BtnGetAll"])
            Template.Find($"{frame}FriendList/{button}")?.Active = Friends.AllFriends.Count > 0;
        FillText(Template, frame + "FriendList/Says/TextContent", Says());
        if (chosen != ask) return;
        Template.Find($"{frame}{name}/NoAsk")?.Active = shown.Count == 0;
        Template.Find($"{frame}{name}/HaveAsk")?.Active = shown.Count > 0;
    }

    static string Says() => Friends.AllFriends.Count == 0 ? KeywordsMgr.T("MSG_FRIEND_NO_LANTERNS")
        : KeywordsMgr.T("MSG_FRIEND_LANTERNS").Fill(Friends.AllFriends.Count, Friends.AllFriends.Count(friend => friend.OnLine));

    void FillFriendMember(Cell cell, FriendItem friend)
    {
        cell.Show("Lantern", friend.OnLine);
        cell.Show("Dark", !friend.OnLine);
        cell.Text("State", friend.OnLine ? $"<color=#95f519ff>{KeywordsMgr.T("MSG_GUILD_MEMBER_ONLINE")}</color>"
            : $"<color=Quiet>{(friend.LastTimeOnLine is { Length: > 0 } seen ? seen : KeywordsMgr.T("MSG_FRIEND_JUST_GONE"))}</color>");
        UIUtility.SyncSetImage(cell.Node.Find<Picture>("GrpPortrait/ImgShadow/ImgPortrait"), Looks.Heroes, $"picon-{friend.IconId}");
        UIUtility.FillPlayerFrame(friend.FrameId, cell.Node.Find<Picture>("GrpPortrait/ImgPortraitFrame"));
        cell.Text("Name", PlayerText.Defuse(friend.Name));
        cell.Text("LblLevel/Amount", friend.Level);
        cell.Text("LblFight/Amount", ShortNumber.Thousands(friend.CombatPower));
        cell.Tap("GrpPortrait", () => UIViewPlayerPage.Visit(friend.ID));
        // Each list has its own buttons; those of the others are missing here.
        foreach (var (button, shown) in new[]
        {
            ("BtnGive", !friend.IsGive), ("BtnGived", friend.IsGive), ("BtnGet", friend.HasFavour),
            ("BtnGot", friend is { IsGiveFromFriend: true, IsReceive: true }),
            ("BtnApply", !friend.IsApply), ("BtnApplyAlready", friend.IsApply),
        }) cell.Show(button, shown);
        void Does(string button, Action act) => SetButtonEventListener(cell.Node.Find<Button>(button), act);
        Does("BtnGive", () => Ask(() => Friends.RequestGive([friend])));
        Does("BtnGet", () => Ask(() => Friends.RequestCollect([friend])));
        Does("BtnChat", () => Pages.Whisper((int)friend.ID, friend.Name, friend.IconId));
        Does("BtnFight", () => Pages.OpenOverlapPage(PAGE_ID_FRIEND_ENEMY_INFO, new() { ["friendID"] = friend.ID }));
        Does("BtnYes", () => Ask(() => Friends.RequestAnswer([friend], welcome: true)));
        Does("BtnNo", () => Ask(() => Friends.RequestAnswer([friend], welcome: false)));
        Does("BtnApply", () => Ask(() => Friends.RequestAsk(friend.ID)));
        Does("BtnHear", () => Ask(() => Friends.RequestShun(friend.ID, shun: false)));
        Does("BtnDelete", () => Pages.Confirm(KeywordsMgr.T("MSG_FRIEND_DELETE_COMMIT").Fill(PlayerText.Defuse(friend.Name)),
            () => Ask(() => Friends.RequestPart(friend))));
    }

    [Click(frame + "FriendList/BtnSpend")]
    void OnClickSpend()
    {
        if (Pages.MayEnter(FunctionID.Shop)) Pages.OpenPage(PAGE_ID_SHOP, new() { ["overlap"] = true, ["shopType"] = ShopData.TypeFriend });
    }

    [Click(frame + "FriendList/BtnDelete")] void OnClickDeleteFriend() => Open(delete);
    [Click(frame + "FriendDelete/BtnBack")] void OnClickReturnList() => Open(list);
    [Click(frame + "FriendRecommend/BtnBack")] void OnClickChangeRecommend() => Ask(() => Friends.RequestLists(others: true));
    [Click(frame + "FriendAsk/HaveAsk/BtnYesAll")] void OnClickAgreeAll() => Ask(() => Friends.RequestAnswer(Friends.AskFriends, true));
    [Click(frame + "FriendAsk/HaveAsk/BtnNoAll")] void OnClickIgnoreAll() => Ask(() => Friends.RequestAnswer(Friends.AskFriends, false));
    [Click(frame + "FriendList/BtnAdd")]
    void OnClickAddFriend()
    {
        if (Friends.AllFriends.Count >= FriendData.FRIEND_MAX_COUNT) Pages.MessagePopUp(KeywordsMgr.T("MSG_FRIEND_COUNT_MAX"));
        else Pages.OpenOverlapPage(PAGE_ID_FRIEND_SEARCH);
    }
    [Click(frame + "FriendList/BtnGetAll")]
    void OnClickGetAll() => All(friend => friend.HasFavour, Friends.RequestCollect, "MSG_FRIEND_NO_RECEIVE_FRIEND_POINT");
    [Click(frame + "FriendList/BtnGiveAll")]
    void OnClickGiveAll() => All(friend => !friend.IsGive, Friends.RequestGive, "MSG_FRIEND_NO_GIVE_IN_FRIEND_LIST");

    void All(Predicate<FriendItem> which, Func<IEnumerable<FriendItem>, int> request, string nobody)
    {
        if (Friends.AllFriends.FindAll(which) is { Count: > 0 } some) Ask(() => request(some));
        else Pages.MessagePopUp(KeywordsMgr.T(nobody));
    }
}
