using Velmora.Engine;
using Velmora.Game;
using Velmora.Tables;
using Xunit;

namespace Velmora.Tests;

public sealed class FriendPageTests() : Playing(level: 20)
{
    const string page = "FriendUIPage/", frame = page + "ImgFrame/", card = "ChatInfoUIPage/ImgFrame/";

    /// <summary>Somebody comes, waves, and is met on all ways that lead from one captain to another.</summary>
    [Fact]
    public void FriendsAreMadeVisitedAndSilenced()
    {
        BeginAs("Tansy");
        using var carl = Meet("carl");
        carl.Call("create_nickname", ["Carl"]);
        Assert.Equal(0, carl.Call("friends_ask", [Player.ID]).Int(0));
        Play(Until(() => RedPointMgr.Lit(ERedPointIDs.ERD_FRIEND_TAB, 2)));
        Play(Hand.Tap("GrpEvent/BtnFriends"), Hand.Tap(page + "TabAll/Tab2"), Hand.Tap(frame + "FriendAsk/HaveAsk/BtnYesAll"),
            Until(() => Player.Friend.AllFriends.Exists(friend => friend.Name == "Carl")));
        var friend = Player.Friend.AllFriends.Find(friend => friend.Name == "Carl")!;

        // Whoever hasn't come for months isn't taken for somebody of last week, neither here nor at a guild's table.
        var left = (long)TimeSync.ServerTimeSeconds - 90 * 86_400;
        Assert.Equal(("Last seen 91 days ago", "91 days ago"), (new FriendItem(new FriendRecord { Seen = left }).LastTimeOnLine,
            new GuildMemberData(new GuildMember { Seen = left }).LastTimeOnLine));

        // Favours go both ways.
        carl.Call("friends_give", [JsonValue.List(Player.ID)]);
        Play(Hand.Tap(page + "TabAll/Tab0"), Until(() => Player.Friend.GetFriend(friend.ID) is { HasFavour: true }));
        var had = Player.FrendPoint;
        Play(Hand.Tap(frame + "FriendList/BtnGetAll"), Until(() => Player.FrendPoint > had),
            Hand.Tap(frame + "FriendList/Mask/List/Item0/BtnGive"), Until(() => Player.Friend.AllFriends.Exists(friend => friend.IsGive)),
            Hand.Tap(frame + "FriendList/BtnGiveAll"), Until(() => Player.Friend.AllFriends.TrueForAll(friend => friend.IsGive)));
        Play(Hand.Tap(frame + "FriendList/BtnSpend"), Hand.See("ShopUIPage/ContentPanel/ScrollRectContent/GridItemContent/shopItem0"));
        UIManager.Instance.CloseOpenPage(UIPageIDs.PAGE_ID_SHOP);

        // His crew is met without any harm, and the way back leads to him.
        Play(Hand.Tap(page + "TabAll/Tab1"), Hand.Tap(frame + "FriendInteract/Mask/List/Item0/BtnFight"),
            Until(() => Hand.Find("FriendPKUIPage/GrpFrame/GrpTeam/GridContent/BtnFellow0/Hero0") is { IsActive: true }),
            Hand.Fight("FriendPKUIPage/GrpFrame/BtnGo"));
        GameMgr.Player.BattleStartEndMgr.LeaveBattleField(true, 3, 0);
        Play(Hand.See("MainCityUIScreen/Dock"));
        Assert.InRange(SecondsUntil(frame + "FriendInteract/Mask/List/Item0/BtnFight"), 0, 9);

        // Whoever isn't heard any more is found, and heard again.
        UIViewPlayerPage.Visit(friend.ID);
        Play(Hand.Tap(card + "BtnShield"), Hand.Tap("BtnOK"), Until(() => Player.Friend.IsShunned(friend.ID)));
        Play(Hand.Tap(page + "TabAll/Tab4"), Hand.Tap(frame + "FriendShunned/Mask/List/Item0/BtnHear"),
            Until(() => !Player.Friend.IsShunned(friend.ID)));

        // Whoever has come from the chat is led back there to write, from a row and from a card.
        const string row = frame + "FriendInteract/Mask/List/Item0/";
        UIManager.Instance.CloseAllOpenedPages();
        UIManager.Instance.OpenPage(UIPageIDs.PAGE_ID_PUBLIC_CHAT);
        foreach (var way in (string[][])[[row + "BtnChat"], [row + "GrpPortrait", card + "BtnChat"]])
        {
            Play(Hand.Tap("GrpFrame/GrpTap/0"), Hand.Tap("GrpFrame/BtnFriends"), Hand.Tap(page + "TabAll/Tab1"));
            ChatDataMgr.Instance.Latest = 0;
            foreach (var path in way) Play(Hand.Tap(path));
            Play(Until(() => ChatDataMgr.Instance.Latest == Player.Friend.AllFriends[0].ID));
            Assert.True(UIManager.Instance.CurrentPage is UIPublicChatPage { IsShow: true });
        }
        Assert.Empty(Failures);
    }
}
