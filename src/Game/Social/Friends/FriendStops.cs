using System.Collections;

namespace Velmora.Game;

/// <summary>The tour's look at friends. Those of a captain who has grown have sent something.</summary>
static class FriendStops
{
    const int place = 3820;
    const string page = "FriendUIPage/", tab = page + "TabAll/Tab";

    [Stop(place, "friends")] internal static IEnumerator List() => Hand.FromHarbour("GrpEvent/BtnFriends", "FriendUIPage");
    [Stop(place + 1, "friends-together")] internal static IEnumerator Together() => Hand.Press(1, tab + 1);
    [Stop(place + 2, "friends-practice")]
    internal static IEnumerator Practice() => Hand.Press(1.5f, page + "ImgFrame/FriendInteract/Mask/List/Item0/BtnFight");
    [Stop(place + 3, "friends-nobody-waves")]
    internal static IEnumerator Waving() => Hand.Press(1, "FriendPKUIPage/GrpFrame/BtnCancel", tab + 2);
    [Stop(place + 4, "friends-perhaps")] internal static IEnumerator Perhaps() => Hand.Press(1, tab + 3);
    [Stop(place + 5, "friends-search")]
    internal static IEnumerator Search() => Hand.Press(1, tab + 0, page + "ImgFrame/FriendList/BtnAdd");
    [Stop(place + 6, "friends-favours")]
    internal static IEnumerator Spend() => Hand.Press(1.5f, "SearchFriendUIPage/GrpFrame/BtnClose", page + "ImgFrame/FriendList/BtnSpend");

    [Stop(place + 7, "captain-card")]
    internal static IEnumerator Card()
    {
        yield return Hand.FromHarbour("GrpEvent/BtnFriends", tab + 3, page + "ImgFrame/FriendRecommend");
        yield return Hand.Press(1.5f, page + "ImgFrame/FriendRecommend/Mask/List/Item0/GrpPortrait");
    }

    [Stop(place + 8, "captain-at-table")]
    internal static IEnumerator Seated()
    {
        yield return Hand.Home();
        yield return Wait.Seconds(0.5f);
        UIManager.Instance.OpenPage(PAGE_ID_GUILD);
        var player = GameMgr.Player;
        if (player.GuildID == 0) yield return Hand.Tap("GuildJoin/Mask/List/GuildInfo0/BtnRequest");
        yield return Hand.See("GuildHallUIPage/GrpBuildings");
        while (player.GuildMgr.CurGuildItem is not { MemberNum: > 1 }) yield return null;
        var other = player.GuildMgr.CurGuildItem!.AllMember.First(member => member.ID != player.ID);
        UIManager.Instance.OpenOverlapPage(PAGE_ID_GUILD_MEMBER_DETAILS, new() { ["memberID"] = other.ID });
        yield return Hand.Follow("GuildMemberDetailsUIPage/ImgFrame");
    }
}
