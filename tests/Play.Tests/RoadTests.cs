using Velmora.Engine;
using Velmora.Game;
using Velmora.Wire;
using Xunit;

namespace Velmora.Tests;

public sealed class RoadTests : Playing
{
    static string? Heard => MusicMgr.Instance?.Node.Find("MusicMgr_BgMusic")?.Components.OfType<SoundSource>()
        .LastOrDefault(source => source.IsPlaying)?.Sound?.Name;

    [Fact]
    public void ANewCaptainReachesTheCityAndIsBackThereAtTheNextStart()
    {
        Play(Until(() => Heard == "Music_Login"));
        Play(Hand.Write("GrpAccount/InpName", "mira"), Hand.Write("GrpAccount/InpPassword", "wrong"), Hand.Tap("GrpAccount/BtnLogin"),
            Hand.See("GrpAccount/BtnLogin"));
        Assert.Equal("Account and password don't match.", Text("GrpAccount/LblProblem"));

        Play(Hand.Write("GrpAccount/InpPassword", "red sails"), Hand.Tap("GrpAccount/BtnCreate"),
            Hand.Tap("GrpHarbour/List/Harbour2"));
        // Who doesn't agree stays ashore.
        GameMgr.Instance.AgreeProtocal = false;
        Play(Hand.Tap("BtnSail"), Hand.Tap("GrpAgree/BtnRefuse"), Until(() => !UIManager.Instance.ExistPage));
        Play(Hand.Tap("BtnSail"), Hand.Tap("GrpAgree/BtnAgree"),
            Hand.Write("CaptainNameUIPage/GrpFrame/InpName", "Bitch"), Hand.Tap("CaptainNameUIPage/GrpFrame/BtnOK"),
            Until(() => Text("GrpFrame/LblProblem").Length > 0));
        Assert.Equal("That can't be said in this harbour. Choose other words.", Text("GrpFrame/LblProblem"));
        Play(Hand.Write("CaptainNameUIPage/GrpFrame/InpName", "Mira"), Hand.Tap("CaptainNameUIPage/GrpFrame/BtnOK"),
            Hand.See("MainCityUIScreen/Dock"));
        Play(Until(() => Heard == "Music_Maincity"));
        // Others see how strong a newcomer is before he has touched his line-up.
        Assert.Equal(Player.FightPower,
            JsonText.Read(File.ReadAllBytes(Path.Combine(Kept, "players", $"{Player.ID}.json")), "role")["record"].Int("might"));
        Assert.Equal(("Mira", "Mira", "103", true),
            (Player.NickName, Text("GrpPlayer/LblName"), Player.CurServerId, GameMgr.Instance.IsInMainCity));

        End();
        File.WriteAllText(Path.Combine(Kept, "notice.json"), """{ "title": "Repairs", "text": "The harbour closes at four." }""");
        Start();
        // Whoever sails straight on still hears the operators first.
        Play(Hand.See("OperatorsUIPage"));
        Assert.Equal(("Repairs", "The harbour closes at four."),
            (Text("OperatorsUIPage/ImgFrame/Title/Text"), Text("OperatorsUIPage/ImgFrame/Mask/LblText")));
        Play(Hand.Tap("OperatorsUIPage/ImgFrame/GrpAway/TogAway"), Hand.Tap("OperatorsUIPage/ImgFrame/BtnOK"),
            Hand.See("MainCityUIScreen/Dock"));
        Assert.Equal(("Mira", "103"), (Player.NickName, Player.CurServerId));

        // Nobody waits for a notice that he has put away.
        End();
        Start();
        Assert.InRange(SecondsUntil("MainCityUIScreen/Dock"), 0, 10);
        // A look at the other harbours chooses none of them.
        GameMgr.Instance.HandleLogout();
        Play(Hand.Tap("GrpHarbour/List/Harbour3"), Hand.Tap("GrpHarbour/BtnMore"), Hand.Tap("ServerListUIPage/ImgFrame/BtnClose"),
            Until(() => !UIManager.Instance.ExistPage));
        Assert.True(Hand.Find("GrpHarbour/List/Harbour3/ImgChosen")?.IsActive);
        Assert.Empty(Failures);
    }

    [Fact]
    public void AFullDiskIsToldToWhoeverWantsToBeginAnew()
    {
        // A folder in the place of a file lets nothing be written there, nor does a file in the place of a folder.
        var (accounts, players) = (Path.Combine(Kept, "accounts.json"), Path.Combine(Kept, "players"));
        Directory.CreateDirectory(accounts);
        File.WriteAllText(players, "");
        Play(Hand.Write("GrpAccount/InpName", "mira"), Hand.Write("GrpAccount/InpPassword", "red sails"), Hand.Tap("GrpAccount/BtnCreate"),
            Hand.See("GrpAccount/BtnCreate"));
        Assert.Equal("No account was made: the harbour can't save it.", Text("GrpAccount/LblProblem"));
        Directory.Delete(accounts);
        Play(Hand.Tap("GrpAccount/BtnCreate"), Hand.Tap("BtnSail"), Hand.See("GrpFrame/BtnOK"));
        Assert.Equal("Nothing was changed: the server can't save. Is its disk full?", Text("GrpFrame/LblContent"));
        File.Delete(players);
        Play(Hand.Tap("GrpFrame/BtnOK"), Hand.Tap("BtnSail"), Hand.See("CaptainNameUIPage"));
        Assert.Empty(Failures);
    }

    /// <summary>The server has been started from another checkout meanwhile.</summary>
    [Fact]
    public void WhoeverHasTheKeyOfAnotherServerGetsTheNewOneWhenHeLogsInAgain()
    {
        BeginAs("Mira");
        GameMgr.Instance.HandleLogout();
        Play(Hand.See("BtnSail"));
        SecurityLayer.Instance.Key = RsaKey.Read(RsaKey.Make().Public);
        Play(Hand.Tap("BtnSail"), Hand.Tap("GrpFrame/BtnOK"), Hand.Tap("BtnSail"), Hand.Tap("GrpFrame/BtnOK"),
            Hand.See("MainCityUIScreen/Dock"));
    }

    [Theory]
    [InlineData("ComicUIPage/Panel0"), InlineData("LoadingUIScreen")]
    public void WhoLeavesOnTheWayToTheCityNeverArrives(string where)
    {
        DialogManager.Silent = where == "LoadingUIScreen";
        Play(Hand.Write("GrpAccount/InpName", "mira"), Hand.Write("GrpAccount/InpPassword", "red sails"),
            Hand.Tap("GrpAccount/BtnCreate"), Hand.Tap("BtnSail"),
            Hand.Tap("CaptainNameUIPage/GrpFrame/BtnOK"), Hand.See(where));
        GameMgr.Instance.HandleLogout();
        // The loading waits at most half a minute.
        for (var frame = 0; frame < 1200; frame++) Frame();
        Assert.Equal(GameMgr.LoginScreenId, UIManager.Instance.CurrentScreen?.PageID);
        Assert.Empty(Failures);
    }

    /// <summary>Most ways are too short for it.</summary>
    [Fact]
    public void ATipComesBackUntilThereWasTimeToReadIt()
    {
        BeginAs("Mira");
        string Tip(double seconds)
        {
            GameMgr.Instance.LuaMgr!.Run(
                $"Loading.Road('on', function(way) Wait({seconds}) way:Lead(Workshop.Home) end) Loading.Open('on')", "A way");
            Play(Hand.See("LoadingUIScreen/Lbl_Tips"));
            var tip = Text("LoadingUIScreen/Lbl_Tips");
            Play(Hand.See("MainCityUIScreen/Dock"));
            return tip;
        }
        const double enough = 10;
        Tip(enough);
        var tip = Tip(0.5);
        Assert.Equal((tip, tip), (Tip(0.5), Tip(enough)));
        Assert.Contains(Enumerable.Range(0, 5), _ => Tip(enough) != tip);
    }

    [Fact]
    public void TheWayBackLeadsToTheLoginScreenAndToAnotherCaptain()
    {
        BeginAs("Corvin");
        // He is on his way to the chapters.
        Hand.Find("MainCityUIScreen/BtnSail")!.Get<Button>()!.Click();
        GameMgr.Instance.HandleLogout();
        Play(Hand.Tap("GrpHarbour/BtnAccount"), Hand.Write("GrpAccount/InpName", "Tansy"),
            Hand.Write("GrpAccount/InpPassword", "red sails"), Hand.Tap("GrpAccount/BtnCreate"),
            Hand.Tap("GrpHarbour/BtnMore"), Hand.Tap("ServerRow2"), Until(() => Text("itemContent1/LblServerName") != ""),
            // It lies on the second leaf, which shows it.
            Hand.Tap("itemContent0"), Hand.See("GrpHarbour/List/Harbour1/ImgChosen"),
            Hand.Tap("BtnSail"), Hand.Write("CaptainNameUIPage/GrpFrame/InpName", "Tansy"), Hand.Tap("CaptainNameUIPage/GrpFrame/BtnOK"),
            Hand.See("MainCityUIScreen/Dock"));
        Assert.Equal(("Tansy", "108", true), (Player.NickName, Player.CurServerId, GameMgr.Instance.IsInMainCity));
        Play(Hand.Tap("MainCityUIScreen/BtnSail"), Hand.See("DungeonChooseUIPage"));
        // The first one is offered his own harbour, not hers.
        GameMgr.Instance.HandleLogout();
        Play(Hand.Tap("GrpHarbour/BtnAccount"), Hand.Write("GrpAccount/InpName", "Corvin"),
            Hand.Write("GrpAccount/InpPassword", "red sails"), Hand.Tap("GrpAccount/BtnLogin"), Hand.See("BtnSail"));
        Assert.NotNull(Hand.Find("GrpHarbour/List/Harbour0/ImgChosen"));
        Assert.Empty(Failures);
    }

    [Fact]
    public void EveryDoorOfTheCityOpensOrSaysThatNobodyIsIn()
    {
        BeginAs("Fenna");
        var city = Hand.Find("MainCityUIScreen")!;
        foreach (var door in city.Below<Button>().Select(button => button.Node.Path[(city.Path.Length + 1)..]).ToArray())
        {
            var toasts = Toasts();
            Play(Hand.Tap("MainCityUIScreen/" + door),
                Until(() => UIManager.Instance.CurrentPage is { IsShow: true } || Toasts() != toasts || Failures.Count > 0));
            Assert.True(Failures.Count == 0, $"{door}: {string.Join(", ", Failures)}");
            UIManager.Instance.CloseAllOpenedPages();
            Play(Until(() => !UIManager.Instance.ExistPage && Hand.Find("MainCityUIScreen/Dock") is not null));
        }

        static string Toasts() => string.Join('|', UIManager.Instance.PopupCanvas.Children.Select(toast => $"{toast.Name}{toast.Index}"));
    }

    [Fact]
    public void PagesThatOnlyScriptsOpenAreThere()
    {
        BeginAs("Fenna");
        foreach (var page in (int[])[UIPageIDs.PAGE_GUILD_BATTLE_RESULT, UIPageIDs.PAGE_ID_SEA_BATTLE_FAILED])
        {
            UIManager.Instance.OpenPage(page);
            Play(Hand.See(page), Hand.Home());
        }
        Assert.Empty(Failures);
    }
}
