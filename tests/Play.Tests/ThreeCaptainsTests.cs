using System.Collections;
using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

/// <summary>Three games, each as its player sees it, and one server.</summary>
public sealed class ThreeCaptainsTests() : Playing(level: 40)
{
    const string page = "FriendUIPage/", frame = page + "ImgFrame/", tab = page + "TabAll/Tab", search = "SearchFriendUIPage/GrpFrame/";
    const string card = "ChatInfoUIPage/ImgFrame/", port = "ShipSailUIPart/", sea = "ShipSeaUIPage/";

    static FriendData Friends => Player.Friend;
    static ShipTradeData Trade => Player.Ship.ShipTrade;

    static IEnumerator Wave(string name)
    {
        yield return Hand.Tap(frame + "FriendList/BtnAdd");
        yield return Hand.Write(search + "ImgNameBG/Name", name);
        yield return Hand.Tap(search + "BtnOK");
        yield return Until(() => Hand.Find("SearchFriendUIPage") is null);
    }

    static IEnumerator SeesAWave() => Until(() => RedPointMgr.Lit(ERedPointIDs.ERD_FRIEND_TAB, 2));

    static IEnumerator Answer(string button)
    {
        yield return Hand.Tap("GrpEvent/BtnFriends");
        yield return Hand.Tap(tab + 2);
        yield return Hand.Tap(frame + "FriendAsk/HaveAsk/" + button);
        yield return Until(() => Friends.AskFriends.Count == 0);
    }

    static IEnumerator GoHome()
    {
        UIManager.Instance.CloseAllOpenedPages();
        yield return Hand.See("MainCityUIScreen/Dock");
    }

    /// <summary>Opens somebody's card, and reads his name and guild there.</summary>
    static IEnumerator Reads(long captain, string name, string guild)
    {
        UIViewPlayerPage.Visit(captain);
        yield return Until(() => (Text(card + "GrpUp/Name"), Text(card + "GrpUp/Guild")) == (name, guild));
    }

    static void Say(ChatChannel channel, string words, long to = 0)
    {
        if (channel == ChatChannel.Private) ChatDataMgr.Instance.SendWhisperChat((int)to, words);
        else ChatDataMgr.Instance.SendChat(channel, words);
    }
    static bool Heard(string words) => ChatDataMgr.Instance.WorldChatList.Exists(line => line.Content == words);

    [Fact]
    public void FriendsMeetTalkHelpAndPart()
    {
        BeginAs("Anna");
        Companion berta = Join("Berta"), carl = Join("Carl");
        long anna = Player.ID, second = berta.Ask(() => Player.ID), third = carl.Ask(() => Player.ID);

        // Nobody touches anything in Berta's game, and she hears of him who has waved meanwhile.
        berta.CutLine();
        Play(carl.Does(() => [Hand.Tap("GrpEvent/BtnFriends"), Wave("berta"), Wave("Anna")]), SeesAWave(), berta.Does(() => [SeesAWave()]));
        Play(berta.Does(() => [Answer("BtnNoAll")]), Answer("BtnYesAll"),
            carl.Does(() => [Until(() => Friends.AllFriends.Exists(friend => friend.ID == anna))]));
        Assert.False(carl.Ask(() => Friends.IsFriend(second)));

        // Favours come to a page that is open.
        Play(Hand.Tap(tab + 0), carl.Does(() => [Hand.Tap(frame + "FriendList/BtnGiveAll")]),
            Until(() => Friends.GetFriend(third) is { HasFavour: true }));
        var had = Player.FrendPoint;
        Play(Hand.Tap(frame + "FriendList/BtnGetAll"), Until(() => Player.FrendPoint > had));

        // Cards tell who somebody is now.
        Player.RequestChangeNickName("Annabel");
        Play(Until(() => Player.NickName == "Annabel"), GoHome(), Hand.Tap("GrpBuilding/BtnGuildHall"),
            Hand.Tap("GuildJoin/Mask/List/GuildInfo0/BtnRequest"), Until(() => Player.GuildMgr.CurGuildItem is not null));
        var guild = Player.GuildName;
        Play(berta.Does(() => [Reads(anna, "Annabel", guild)]));

        // Whoever isn't heard by one is heard by others.
        Play(berta.Does(() => [GoHome(), Reads(third, "Carl", KeywordsMgr.T("MSG_PLAYERINFO_NONE")), Hand.Tap(card + "BtnShield"),
            Hand.Tap("BtnOK"), Until(() => Friends.IsShunned(third))]));
        carl.Do(() => Say(ChatChannel.World, "Ahoy"));
        Play(Until(() => Heard("Ahoy")));
        Say(ChatChannel.World, "Who wants soup?");
        Play(berta.Does(() => [Until(() => Heard("Who wants soup?"))]));
        Assert.False(berta.Ask(() => Heard("Ahoy")));

        // A word to somebody who is away waits for her.
        berta.End();
        Play(Until(() => Friends.RequestLists() >= 0 && Friends.RecommendFriends.Exists(one => one.ID == second && !one.OnLine)));
        Say(ChatChannel.Private, "Sleep well", second);
        Play(Until(() => !Client.Instance.IsWaiting));
        berta.Start();
        Play(berta.Does(() => [Hand.Tap("GrpEvent/BtnMail"), Until(() => Player.Mail.MAilList.Exists(mail => mail.Info.Contains("Sleep well")))]));

        // Real captains come along first, are met first, and hear who has robbed them.
        Play(carl.Does(() => [GoHome(), SetSail(anna)]), GoHome(), SetSail(third));
        Assert.Equal((third, "Carl"), (Trade.ShipsInChannel[0].PlayerCid, Trade.ShipsInChannel[0].PlayerName));
        Play(carl.Does(() => [Until(() => Trade.ShipsInChannel.Exists(ship => ship.PlayerCid == anna))]));
        Trade.SeeTradeShip = Trade.ShipsInChannel[0];
        UIManager.Instance.OpenPage(UIPageIDs.PID_SHIP_TRADE_ROB, new() { ["overlap"] = true });
        Play(Hand.Tap("ShipRobUIPage/ImgFrame/BtnGo"), carl.Does(() => [Until(() => Trade.RobMePeopleNameList.Contains("Annabel"))]));

        // They part, and both know.
        carl.Do(() => Friends.RequestPart(Friends.GetFriend(anna)!));
        Play(Until(() => !Friends.IsFriend(third)));
        Assert.Empty(Failures);
    }

    /// <summary>Loads something, asks the first friend along, and leaves.</summary>
    static IEnumerator SetSail(long friend)
    {
        yield return Hand.Tap("GrpBuilding/BtnTrade");
        yield return Hand.Tap(port + "Mid/Group1/List/Item0");
        yield return Until(() => Trade.CurrentGoods.Count > 0);
        yield return Hand.Tap(port + "Bottom/GrpFellowNo");
        yield return Hand.Tap("HelpListUIPage/ImgFrame/Mask/List/Item0/GrpHelp");
        Assert.Equal(friend, Trade.CurrentTransportActor.Cid);
        yield return Hand.Tap(port + "Bottom/BtnGo");
        yield return Hand.Tap("PopupAgainOK/GrpFrame/BtnOK");
        yield return Hand.See(sea + "GrpShip/Ship");
    }
}
