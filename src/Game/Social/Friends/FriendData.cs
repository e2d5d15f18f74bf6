namespace Velmora.Game;

/// <summary>Friends, players who could become some, those who ask to, and those whom the player doesn't want to hear.</summary>
[Scripted]
public sealed partial class FriendData : IDisposable
{
    public const int FRIEND_MAX_COUNT = FriendRules.Most;

    readonly Gate gate = new(opensOnLoss: true);
    // What is known without the lists.
    HashSet<long> friends = [], asked = [], shunned = [];
    int waving, favours;

    public List<FriendItem> AllFriends { get; } = [];
    public List<FriendItem> RecommendFriends { get; } = [];
    public List<FriendItem> AskFriends { get; } = [];
    public List<FriendItem> Shunned { get; } = [];
    /// <summary>The lists have come. Before that nobody is on them.</summary>
    internal bool AreKnown { get; private set; }
    public FriendItem? CurGuildItem { get; set; }
    /// <summary>Against whom the player is practising; 0 for nobody.</summary>
    internal long Rival { get; set; }

    public FriendItem? GetFriend(long id) => AllFriends.Find(friend => friend.ID == id);
    public bool IsFriend(long player) => friends.Contains(player);
    public bool IsShunned(long player) => shunned.Contains(player);
    /// <summary>The server has been told, or will be.</summary>
    internal void Shun(long player) => shunned.Add(player);
    public int ShunnedCount => shunned.Count;
    /// <summary>He is somebody else, who hasn't been asked. Those below 0 exist on a list only.</summary>
    public bool CanAsk(long player) =>
        player > 0 && player != GameMgr.Player.ID && !friends.Contains(player) && !asked.Contains(player) && !shunned.Contains(player);

    [Push("sync_friends")]
    internal static void Hear(JsonValue data)
    {
        var news = Reading.Record<FriendNews>(data);
        var (own, box) = (GameMgr.Player.Friend, GameMgr.Player.Mail);
        own.Know(news.Summary);
        var text = news.What switch
        {
            FriendRules.Waves => "MSG_FRIEND_WAVES",
            FriendRules.Welcome => "MSG_FRIEND_WELCOME",
            FriendRules.NotNow => "MSG_FRIEND_NOT_NOW",
            _ => null,
        };
        if (text is not null && box.CanShowNotice)
            UIManager.Instance.MessagePopUp(KeywordsMgr.T(text).Fill(PlayerText.Defuse(news.Name)));
        EventMgr.Raise(EID_FRIENDS_NEWS, 0);
    }

    void Know(FriendSummary summary)
    {
        (friends, asked, shunned) = ([.. summary.Friends], [.. summary.Asked], [.. summary.Shunned]);
        (waving, favours) = (summary.Waving, summary.Favours);
        RedPointMgr.Changed(ERD_FRIEND_TOP);
        RedPointMgr.Changed(ERD_FRIEND_TAB);
        RedPointMgr.Changed(EID_CHAT_TOP);
    }

    void Take(FriendLists lists)
    {
        // Whoever is there comes first.
        Fill(AllFriends, lists.Friends.OrderByDescending(friend => friend.IsHere).ThenByDescending(friend => friend.Power));
        Fill(AskFriends, lists.Waving);
        Fill(RecommendFriends, lists.Strangers);
        Fill(Shunned, lists.Shunned);
        AreKnown = true;
        Know(lists.Summary);

        static void Fill(List<FriendItem> list, IEnumerable<FriendRecord> records)
        {
            list.Clear();
            list.AddRange(records.Select(record => new FriendItem(record)));
        }
    }

    int Send(string method, JsonValue args, Action<int>? ended = null) =>
        gate.Send<FriendLists>(method, args, Take, done: EID_FRIENDS_CHANGED, ended: ended);
    static JsonValue Ids(IEnumerable<FriendItem> captains) => JsonValue.ListOf(captains.Select(captain => (JsonValue)captain.ID));

    /// <param name="others">Other captains who could become friends.</param>
    public int RequestLists(bool others = false) => Send("friends_list", [others ? 1 : 0]);
    /// <param name="captain">His number, or what somebody has written: a name or a number.</param>
    public int RequestAsk(JsonValue captain, Action? asked = null) => gate.Send<FriendLists>("friends_ask", [captain], lists =>
    {
        // Whoever was waving himself is a friend now.
        var joined = lists.Friends.FirstOrDefault(friend => !IsFriend(friend.Player));
        Take(lists);
        UIManager.Instance.MessagePopUp(joined is null ? KeywordsMgr.T("MSG_FRIEND_HAVE_ASK_ADD_FRIEND")
            : KeywordsMgr.T("MSG_FRIEND_WELCOME").Fill(PlayerText.Defuse(joined.Name)));
    }, done: EID_FRIENDS_CHANGED, ended: code => { if (code == 0) asked?.Invoke(); });
    public int RequestAnswer(IEnumerable<FriendItem> captains, bool welcome)
    {
        FriendItem[] answered = [.. captains];
        return Send("friends_answer", [Ids(answered), welcome ? 1 : 0], code =>
        {
            // Some go on waving, for there was no room for them.
            if (code == 0 && welcome && AllFriends.Count >= FRIEND_MAX_COUNT
                && AskFriends.Exists(waving => answered.Any(captain => captain.ID == waving.ID)))
                UIManager.Instance.MessagePopUp(KeywordsMgr.T("MSG_FRIEND_COUNT_MAX"));
        });
    }
    public int RequestPart(FriendItem friend) => Send("friends_part", [friend.ID]);
    public int RequestGive(IEnumerable<FriendItem> to) => Send("friends_give", [Ids(to)]);
    public int RequestCollect(IEnumerable<FriendItem> from) => gate.Send<FriendLists>("friends_collect", [Ids(from)], lists =>
    {
        Take(lists);
        Intake.Take(ProtoItemInfo.ParseArray(lists.Changes)).Toast();
    }, done: EID_FRIENDS_CHANGED);
    public int RequestShun(long captain, bool shun, Action? done = null) => Send("friends_shun", [captain, shun ? 1 : 0], code =>
    {
        if (code != 0) return;
        if (shun) EventMgr.Raise(EID_ADD_FORBIDDEN_PLAYER, (int)captain);
        done?.Invoke();
    });

    /// <summary>The button on a captain's card that waves at him.</summary>
    internal static void Offer(UIBasePage page, Node? button, long captain)
    {
        var own = GameMgr.Player.Friend;
        button?.Active = own.CanAsk(captain);
        page.SetButtonEventListener(button?.Get<Button>(),
            () => page.Ask(() => own.RequestAsk(captain, () => button.IfAlive()?.Active = false)));
    }

    [Mark(ERD_FRIEND_TOP)] internal static bool Waiting() => GameMgr.Player.Friend is var own && own.waving + own.favours > 0;
    /// <param name="tab">0 friends, 2 those who wave.</param>
    [Mark(ERD_FRIEND_TAB)]
    internal static int News(int tab) => tab switch { 0 => GameMgr.Player.Friend.favours, 2 => GameMgr.Player.Friend.waving, _ => 0 };

    public void Clear()
    {
        (CurGuildItem, AreKnown) = (null, false);
        foreach (var list in new[] { AllFriends, RecommendFriends, AskFriends, Shunned }) list.Clear();
    }
    public void Dispose() => Clear();
}
