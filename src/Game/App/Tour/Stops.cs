using System.Collections;

namespace Velmora.Game;

/// <summary>The tour from the splash to the main city, as somebody who has never played.</summary>
static class Stops
{
    [Stop(10, "splash")]
    internal static IEnumerator Splash() { yield return Wait.Seconds(1); }

    [Stop(20, "login")] internal static IEnumerator Login() => Hand.Follow(1, "GrpAccount/BtnLogin");

    [Stop(30, "registration")]
    internal static IEnumerator Registration()
    {
        yield return Hand.Write("GrpAccount/InpName", Workshop.IsOpen ? Workshop.Account : $"Tourist{TimeSync.DeviceSeconds % 1_000_000}");
        yield return Hand.Write("GrpAccount/InpPassword", "sail away");
    }

    [Stop(40, "harbours")] internal static IEnumerator Harbours() => Hand.Follow(0.5f, "GrpAccount/BtnCreate", "GrpHarbour/List/Harbour0");
    [Stop(45, "more-harbours")] internal static IEnumerator MoreHarbours() =>
        Hand.Follow(0.5f, "GrpHarbour/BtnMore", "ServerRow2", "itemContent7");
    [Stop(48, "agreement")] internal static IEnumerator Agreement() => Hand.Follow(0.5f, "itemContent0", "BtnSail", agree);
    [Stop(50, "name")] internal static IEnumerator Name() => Hand.Follow(0.5f, agree, "CaptainNameUIPage/GrpFrame/BtnOK");
    const string agree = "GrpAgree/BtnAgree";

    [Stop(60, "city")]
    internal static IEnumerator City()
    {
        yield return Hand.Tap("ComicUIPage/BtnSkip");
        DialogManager.Silent = true;
        yield return Hand.See(Workshop.IsOpen ? nameof(UIWorkshopScreen) : "MainCityUIScreen/Dock");
        // The people of the quay come a little later.
        yield return Wait.Seconds(3);
    }

    [Stop(70, "bag")] internal static IEnumerator Bag() => Hand.Follow(1, "Dock/GrpButton/BtnBag", "InventoryUIPage/InventoryInfo");
    [Stop(71, "chest")] internal static IEnumerator Chest() =>
        Hand.Press(1, "InventoryUIPage/TabAll/Tab1", "InventoryUIPage/InventoryContent/Mask/List/Item2",
            "InventoryInfo/GrpButton/BtnFront");
    [Stop(72, "mail")] internal static IEnumerator Mail() =>
        Hand.FromHarbour(1, "GrpEvent/BtnMail", "MailUIPage/AnimeMidRect/GrpContent/GrpHaveItem");
    [Stop(73, "captain")] internal static IEnumerator Captain() =>
        Hand.FromHarbour(1, "MainCityUIScreen/GrpPlayer", "GrpLegionPage/LblName");

    [Stop(74, "level-up")]
    internal static IEnumerator LevelUp()
    {
        yield return Hand.Home();
        yield return Wait.Seconds(0.5f);
        UIManager.Instance.OpenPage(PAGE_ID_PLAYER_LEVEL_UP, new()
        {
            ["oldlevel"] = 11, ["newlevel"] = 12, ["oldstamina"] = 40, ["newstamina"] = 100,
            ["items"] = JsonValue.List(JsonValue.List(1, 2, 50), JsonValue.List(9, 411, 1)), ["overlap"] = true,
        });
        yield return Hand.See("GrpLevelUpInfo/GrpStrength");
        yield return Wait.Seconds(2);
    }

    [Stop(75, "chat")]
    internal static IEnumerator Chat()
    {
        yield return Hand.Home();
        yield return Wait.Seconds(0.5f);
        var level = GameMgr.Player.Level;
        // Nothing opens for him meanwhile.
        var (preferences, told) = (World.Current.Platform.Preferences, $"told_functions_{GameMgr.Player.ID}");
        var known = preferences.Get(told, 1);
        preferences.Set(told, 100);
        GameMgr.Player.Level = ChatDataMgr.OpenWorldChatLevel;
        (int Who, int Head, string Name, string Text)[] said =
            [(1, 9005, "Ambrose", "Please fill in form 12b before you shout."), (2, 9004, "Crumb", "There is soup. /fish /heart"),
                (3, 9007, "Corvin", "Who has seen my other boot? It answers to Gerald.")];
        foreach (var (who, head, name, text) in said) ChatDataMgr.Take(JsonValue.List(who, head, 101, name, 0, 1, text));
        yield return Hand.Tap("Dock/BtnChat");
        yield return Hand.Write("GrpChatArea/ImgInput", "It is on the Arena's roof. /moon");
        yield return Hand.Tap("GrpChatArea/BtnSend");
        yield return Wait.Seconds(1);
        GameMgr.Player.Level = level;
        preferences.Set(told, known);
    }

    /// <summary>Whoever has founded a guild sits at no other table today. Somebody else goes on, whose day has only begun.</summary>
    [Stop(3490, "another-account", 40)]
    internal static IEnumerator Another()
    {
        yield return Hand.FromPage(PAGE_ID_SETTINGS, "SettingsUIPage/ImgFrame/BtnAccount", "GrpFrame/BtnOK");
        yield return Hand.Follow("GrpFrame/BtnOK", "GrpHarbour/BtnAccount", "GrpAccount/InpName");
        yield return Registration();
        yield return Hand.Follow("GrpAccount/BtnCreate", "GrpHarbour/List/Harbour0");
    }
    [Stop(3491, "another-captain", 60)]
    internal static IEnumerator AnotherCaptain()
    {
        DialogManager.Silent = false;
        yield return Hand.Press(0, "BtnSail", "CaptainNameUIPage/GrpFrame/BtnOK");
        yield return City();
    }

    /// <summary>The first for a captain who has grown.</summary>
    [Stop(1000, "grown-team")] internal static IEnumerator GrownTeam() => Hand.Press(2, "Dock/GrpButton/BtnTeam");
}
