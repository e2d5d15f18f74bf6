using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

/// <summary>From everywhere some way leads back, and nothing is lost on it.</summary>
public sealed class WayBackTests : Playing
{
    static UIManager Pages => UIManager.Instance;
    static bool IsOpen(int page) => Pages.CurrentPage is { IsShow: true } top && top.PageID == page;

    void Press(Key key) { World.Input.Post(new InputEvent.Press(key, true)); World.Input.Post(new InputEvent.Press(key, false)); }

    [Fact]
    public void TheBackKeyClosesWhatLiesOnTop()
    {
        BeginAs("Pim");
        Play(Hand.Tap("Dock/GrpButton/BtnBag"), Until(() => IsOpen(UIPageIDs.PAGE_ID_INVENTORY)), Wait(2));
        Press(Key.Escape);
        Play(Until(() => !Pages.ExistPage), Wait(1));
        // In the harbour it asks whether to leave, and a second one says no.
        Press(Key.Escape);
        Play(Until(() => IsOpen(UIPageIDs.PAGE_ID_DIALOG_OKCANCEL)), Wait(2));
        Press(Key.Escape);
        Play(Until(() => !Pages.ExistPage));
        Assert.False(World.IsQuitting);
        Assert.Empty(Failures);
    }

    [Fact]
    public void AGuestComesBackToHisCaptainAlsoThroughADeadServer()
    {
        Play(Hand.Tap("GrpAccount/BtnGuest"), Hand.Tap("BtnSail"), Hand.Write("CaptainNameUIPage/GrpFrame/InpName", "Nobody"),
            Hand.Tap("CaptainNameUIPage/GrpFrame/BtnOK"), Hand.See("MainCityUIScreen/Dock"));
        var captain = Player.ID;
        KillServer();
        GameMgr.Instance.ReLogin();
        Play(ComeBack(), Hand.Tap("BtnSail"), Hand.See("MainCityUIScreen/Dock"));
        Assert.Equal(captain, Player.ID);
    }

    [Fact]
    public void AGuestWhoGuessesHisPasswordKeepsHisCaptainAndNobodyStaysSignedInAgainstHisWill()
    {
        Play(Hand.Tap("GrpAccount/BtnGuest"), Hand.Tap("TogStay"), Hand.Tap("BtnSail"), Hand.Write("CaptainNameUIPage/GrpFrame/InpName", "Nobody"),
            Hand.Tap("CaptainNameUIPage/GrpFrame/BtnOK"), Hand.See("MainCityUIScreen/Dock"));
        var captain = Player.ID;
        // As a fight does.
        Player.Save();
        End();
        Start();
        Play(Hand.Write("GrpAccount/InpPassword", "red sails"), Hand.Tap("GrpAccount/BtnLogin"),
            Until(() => Text("GrpAccount/LblProblem").Length > 0),
            Hand.Tap("GrpAccount/BtnGuest"), Hand.Tap("BtnSail"), Hand.See("MainCityUIScreen/Dock"));
        Assert.Equal(captain, Player.ID);
    }

    [Fact]
    public void SettingsAreKeptGiftsOpenedAndPasswordsChanged()
    {
        BeginAs("Ola");
        Pages.OpenPage(UIPageIDs.PAGE_ID_SETTINGS);
        Play(Hand.Tap("GrpSound/Toggle"), Hand.Tap("ImgFrame/BtnGift"), Hand.Write("GrpGift/GrpFrame/InpCode", "honeytoast"));
        var gold = Player.Gold;
        Play(Hand.Tap("GrpGift/GrpFrame/BtnCommit"), Until(() => Player.Gold == gold + 5000),
            Until(() => IsOpen(UIPageIDs.PAGE_ID_POPUPGET)));
        Pages.CloseOpenPage(UIPageIDs.PAGE_ID_POPUPGET);
        // Once to each captain.
        Play(Hand.Tap("ImgFrame/BtnGift"), Hand.Write("GrpGift/GrpFrame/InpCode", "honeytoast"), Hand.Tap("GrpGift/GrpFrame/BtnCommit"),
            Until(() => Text("GrpGift/GrpFrame/LblProblem").Length > 0),
            Hand.Tap("GrpGift/GrpFrame/BtnClose"));
        Assert.Equal(gold + 5000, Player.Gold);

        Play(Hand.Tap("ImgFrame/BtnPassword"), Hand.Write("GrpPassword/GrpFrame/InpPassword", "blue sails"),
            Hand.Write("GrpPassword/GrpFrame/InpAgain", "blue sails"),
            Hand.Tap("GrpPassword/GrpFrame/BtnCommit"), Until(() => Player.Password == "blue sails"), Hand.Tap("ImgFrame/BtnClose"),
            Until(() => !Pages.ExistPage));
        End();
        Start();
        Play(Hand.See("MainCityUIScreen/Dock"));
        Assert.True(MusicMgr.Instance!.MuteSound);
        Assert.Empty(Failures);
    }

    // Until the server is there again, the login says that nobody answers.
    static System.Collections.IEnumerator ComeBack()
    {
        while (Hand.Find("BtnSail") is null)
        {
            if (Hand.Find("GrpAccount/BtnGuest")?.Get<Button>() is { Usable: true } guest) guest.Click();
            yield return Engine.Wait.Seconds(1);
        }
    }

    static System.Collections.IEnumerator Wait(float seconds) { yield return Engine.Wait.Seconds(seconds); }
}
