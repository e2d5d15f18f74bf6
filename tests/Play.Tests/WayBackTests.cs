using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

/// <summary>From everywhere some way leads back, and nothing is lost on it.</summary>
public sealed class WayBackTests : Playing
{
    JsonValue ports = null!;

    protected override JsonValue Reach(JsonValue ports) => this.ports = ports;

    bool Accepts(string service, string name, string password) => Sailor.Account(ports, service, name, password).Int("return_code") == 1;

    string Settings => Path.Combine(Kept, "..", "settings.json");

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
        // Pressed while the page can be seen and doesn't take touches yet, it is kept like one.
        Play(Hand.Tap("Dock/GrpButton/BtnBag"), Until(() => IsOpen(UIPageIDs.PAGE_ID_INVENTORY)), Wait(0.6f));
        Press(Key.Escape);
        Play(Until(() => !Pages.ExistPage), Wait(1));
        // Whoever writes only stops writing.
        const string chat = "GrpRange/GrpChatArea/ImgInput";
        Play(Hand.Tap("Dock/BtnChat"), Hand.Write(chat, "Ahoy"), Wait(2));
        World.Interface.Pointer.Focus = Hand.Find(chat)!.Get<Field>();
        Press(Key.Escape);
        Play(Wait(1));
        Assert.True(IsOpen(UIPageIDs.PAGE_ID_PUBLIC_CHAT));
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
    public void WhoeverPressesTwiceOnTheWayBackOnlyGoesHome()
    {
        BeginAs("Pim");
        Play(Hand.Tap("Dock/GrpButton/BtnBag"), Until(() => IsOpen(UIPageIDs.PAGE_ID_INVENTORY)), Wait(2));
        // There the harbour has the captain, whose papers would open.
        for (var press = 0; press < 2; press++)
        {
            foreach (var kind in (TouchKind[])[TouchKind.Down, TouchKind.Up])
                World.Input.Post(new InputEvent.Touch(kind, new(44, Drawing.Height - 30)));
            Play(Wait(0.3f));
        }
        Play(Wait(1));
        Assert.False(Pages.ExistPage);
    }

    [Fact]
    public void AGuestComesBackToHisCaptainAlsoThroughADeadServer()
    {
        Play(Hand.See("GrpAccount/BtnGuest"));
        // Nobody else knows him, and the next frame may never come.
        Player.RegisterNewGuest();
        Assert.True(SpinWait.SpinUntil(
            () => File.Exists(Settings) && File.ReadAllText(Settings).Contains(Player.Name), TimeSpan.FromSeconds(30)));
        Play(Hand.Tap("BtnSail"), Hand.Write("CaptainNameUIPage/GrpFrame/InpName", "Nobody"),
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
        // Nor does a new account under his own name take his place.
        GameMgr.Instance.HandleLogout();
        Play(Hand.Tap("GrpHarbour/BtnAccount"), Hand.Write("GrpAccount/InpPassword", "red sails"), Hand.Tap("GrpAccount/BtnCreate"),
            Until(() => Text("GrpAccount/LblProblem").Length > 0 || Hand.Find("BtnSail") is not null));
        Assert.Equal("Somebody else has this account name.", Text("GrpAccount/LblProblem"));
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
    public void GuestsOfOneSecondAreTwoPeopleAndThoseWithTheOldCommonPasswordStillGetIn()
    {
        Play(Hand.See("GrpAccount/BtnGuest"));
        var now = World.Clock.Utc();
        World.Clock.Utc = () => now;
        var first = $"P{TimeSync.DeviceSeconds}";
        Assert.True(Accepts("regist", first, "sail away"));
        Play(Hand.Tap("GrpAccount/BtnGuest"), Hand.See("BtnSail"));
        Assert.NotEqual(first, Player.Name);
        Assert.False(Accepts("login", Player.Name, "sail away"));

        Player.KeepGuest(first, "sail away");
        Play(Hand.Tap("GrpHarbour/BtnAccount"), Hand.Tap("GrpAccount/BtnGuest"), Hand.See("BtnSail"));
        Assert.Equal((first, true), (Player.Name, Player.IsGuest));
    }

    [Fact]
    public void AGuestWhoHasNotHeardOfHisNewPasswordKeepsHisCaptainAndIsAskedBeforeAnotherTakesHisPlace()
    {
        Play(Hand.Tap("GrpAccount/BtnGuest"), Hand.Tap("BtnSail"), Hand.Tap("CaptainNameUIPage/GrpFrame/BtnOK"),
            Hand.See("MainCityUIScreen/Dock"));
        var (name, captain) = (Player.Name, Player.ID);
        Pages.OpenPage(UIPageIDs.PAGE_ID_SETTINGS);
        Play(Hand.Tap("ImgFrame/BtnPassword"), Hand.Write("GrpFrame/InpPassword", "red sails"),
            Hand.Write("GrpFrame/InpAgain", "red sails"));
        // The service takes it, and the game ends before its next frame.
        Hand.Find("GrpPassword/GrpFrame/BtnCommit")!.Get<Button>()!.Click();
        Assert.True(SpinWait.SpinUntil(() => Accepts("login", name, "red sails"), TimeSpan.FromSeconds(PlayedGame.Patience)));
        End();
        Start();
        Play(Until(() => Hand.Find("MainCityUIScreen/Dock") is not null || Hand.Find("GrpHarbour/BtnAccount") is not null));
        Assert.Equal((name, captain, false), (Player.Name, Player.ID, Player.IsGuest));

        GameMgr.Instance.HandleLogout();
        Play(Hand.Tap("GrpHarbour/BtnAccount"), Hand.Tap("GrpAccount/BtnGuest"), Hand.Tap("GrpFrame/BtnCancel"),
            Until(() => !Pages.ExistPage));
        Assert.Equal(name, Player.Name);
        Play(Hand.Tap("GrpAccount/BtnGuest"), Hand.Tap("GrpFrame/BtnOK"), Hand.See("BtnSail"));
        Assert.True(Player.IsGuest && Player.Name != name);
        Assert.Empty(Failures);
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
