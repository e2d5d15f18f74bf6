using System.Collections;
using System.Net.Sockets;
using System.Text;
using Velmora.Engine;
using Velmora.Game;
using Velmora.Tables;
using Xunit;
using static Velmora.Game.UIPageIDs;

namespace Velmora.Tests;

/// <summary>Lines that fail while somebody plays. He is told, and gets on.</summary>
public sealed class TroubleTests : Playing
{
    Relay platform = null!, game = null!;
    Func<byte[], byte[]> usual = null!;

    protected override JsonValue Reach(JsonValue ports)
    {
        (platform, game) = Relay.Before(ports);
        usual = platform.Answers;
        return new() { ["web"] = ports["web"], ["platform"] = platform.Port };
    }

    static string Problem => Text("GrpAccount/LblProblem");
    static string Dialog => UIManager.Instance.GetMostTopDlg() is { IsShow: true } shown
        ? shown.PageBody!.Below<Label>().First(label => label.Node.Name == "LblContent").Text ?? "" : "";

    IEnumerator Begin()
    {
        yield return Hand.Write("GrpAccount/InpName", "mira");
        yield return Hand.Write("GrpAccount/InpPassword", "red sails");
    }

    [Fact]
    public void ThePlatformServiceFailsAtTheStart()
    {
        platform.Answers = _ => throw new SocketException();
        Button? Again() => World.Scenes.FindActive("VersionCheck")?.Below<Button>()
            .FirstOrDefault(button => button is { Usable: true, Node.Name: "BtnOk" });
        Play(Until(() => Again() is not null));
        platform.Answers = usual;
        Again()!.Click();
        Play(Hand.See("GrpAccount/BtnLogin"));
        Assert.Empty(Failures);
    }

    [Theory]
    [InlineData("gone"), InlineData("silent"), InlineData("nonsense")]
    public void ThePlatformServiceFailsAtTheLogin(string trouble)
    {
        Play(Begin());
        platform.Answers = trouble switch
        {
            "gone" => _ => throw new SocketException(),
            "silent" => _ => [],
            _ => words => [.. words.Select(_ => (byte)0x7F)],
        };
        Play(Hand.Tap("GrpAccount/BtnCreate"), Until(() => Problem.Length > 0 || Dialog.Length > 0));
        Assert.Equal(trouble == "silent" ? "The harbour does not answer. Try again."
            : "The connection has ended. Log in again to go on.", Problem + Dialog);

        platform.Answers = usual;
        // The password is still known here.
        if (trouble == "silent") Play(Hand.Write("GrpAccount/InpPassword", ""));
        Play(trouble == "silent" ? Hand.Tap("GrpAccount/BtnLogin") : Hand.Tap("GrpFrame/BtnOK"));
        Play(Hand.Tap("BtnSail"), Hand.See("CaptainNameUIPage/GrpFrame/BtnOK"));
        Assert.Empty(Failures);
    }

    [Theory]
    [InlineData("login"), InlineData("CaptainNameUIPage"), InlineData("LoadingUIScreen"), InlineData("MainCityUIScreen/Dock")]
    public void TheGameServerIsLostOnTheWay(string moment)
    {
        Play(Begin(), Hand.Tap("GrpAccount/BtnCreate"), Hand.Tap("BtnSail"));
        Play(moment == "login" ? Until(() => Client.Instance.Status == VelmoraClientStatus.CALLING) : GetOn(moment));
        // The line may be open before the one in between has taken it up.
        Play(Until(game.Cut));
        // He may be back before anybody has seen him go.
        Play(Until(() => Client.Instance.Status != VelmoraClientStatus.LOGINED || game.IsOpen), GetOn("MainCityUIScreen/Dock"));
        Player.RequestStaminaStatus();
        Play(Until(() => Player.IsStaminaStatusGot));
        Assert.True(Failures.Count == 0, string.Join('\n', Failures));
    }

    /// <summary>Their questions fail all at once when he gives up, and some pages ask again when they are refused.</summary>
    [Fact]
    public void ASilentLineEndsInOneDialogOnEachPage()
    {
        Play(Begin(), Hand.Tap("GrpAccount/BtnCreate"), Hand.Tap("BtnSail"), GetOn("MainCityUIScreen/Dock"));
        foreach (var page in new[] { PAGE_ID_ARENA_MAIN, PAGE_ID_SNATCH, PAGE_ID_GOLDCLASH, PAGE_ID_MAIL, PAGE_ID_GUILD })
        {
            game.Answers = _ => [];
            UIManager.Instance.OpenPage(page);
            GiveUp();
            Play(GetOn("MainCityUIScreen/Dock"));
        }
        Assert.Empty(Failures);
    }

    /// <summary>He waits for an answer, reads that the line has gone, and begins again at the login.</summary>
    void GiveUp()
    {
        Play(Until(() => Client.Instance.IsWaiting), Until(game.Cut), Until(() => Dialog.Length > 0), Pause(1));
        game.Answers = words => words;
        var again = UIManager.Instance.GetMostTopDlg()!.PageBody!.Below<Button>().Single(button =>
            button.Node.Below<Label>().Any(label => label.Text == KeywordsMgr.T("BTN_RELOGIN")));
        again.Click();
        Play(Hand.See("BtnSail"), Until(() => Dialog.Length == 0));
    }

    /// <summary>Somebody else has logged in as him, while he reads of something else.</summary>
    [Fact]
    public void WhoeverIsThrownOutReadsItOverAnyQuestion()
    {
        Play(Begin(), Hand.Tap("GrpAccount/BtnCreate"), Hand.Tap("BtnSail"), GetOn("MainCityUIScreen/Dock"));
        var question = UIManager.Instance.MessageDialog("The barrel is empty.")!;
        Play(Until(() => question.IsShow));
        LocalPlayerInfoData.DispatchNotify([(int)Notice.Elsewhere, 0]);
        Play(Until(() => Dialog.Length > 0));
        Assert.Equal(KeywordsMgr.T("MSG_DISPATCH_ANOTHER_LOGIN"), Dialog);
        Play(Hand.Tap("GrpFrame/BtnOK"), Hand.See("BtnSail"));
        Assert.Empty(Failures);
    }

    [Fact]
    public void TheEndOfAFightThatNobodyHasHeardOfIsNotShownOverTheLogin()
    {
        Play(Begin(), Hand.Tap("GrpAccount/BtnCreate"), Hand.Tap("BtnSail"), GetOn("MainCityUIScreen/Dock"));
        var scenes = Player.SceneMgr;
        scenes.CurSceneItem = scenes.GetSceneItem(SceneData.SCENE_TYPE_COMMON, SceneData.FirstChapter)!;
        scenes.CurSceneItem.CurrentDungeon = scenes.CurSceneItem.DungeonItems[0];
        Player.BattleStartEndMgr.StartBattle();
        Play(Hand.Fighting());
        game.Answers = _ => [];
        foreach (var hero in BattleSystemNew.Instance!.Battle!.FighterMgr.LeftGroup.ToArray()) hero.ProcessSelfKill();
        GiveUp();
        Play(Pause(2));
        Assert.False(UIManager.Instance.ExistPage);
        Assert.Empty(Failures);
    }

    /// <summary>A dead line takes what is sent, and tells nobody.</summary>
    [Fact]
    public void WhatADeadLineHasSwallowedIsAskedForAgain()
    {
        Play(Begin(), Hand.Tap("GrpAccount/BtnCreate"), Hand.Tap("BtnSail"), GetOn("MainCityUIScreen/Dock"));
        GameMgr.Instance.HandleLogout();
        Play(Hand.Tap("BtnSail"), Until(() => Client.Instance.isConnected));
        Swallow(() => { });
        Play(GetOn("MainCityUIScreen/Dock"));
        Assert.True(Player.DataReady);

        Swallow(() => ChatDataMgr.Instance.SendChat(ChatChannel.World, "Anybody out there?"));
        Play(Until(() => ChatDataMgr.Overheard.Contains("Anybody")));
        Assert.Empty(Failures);

        void Swallow(Action said)
        {
            game.Questions = _ => [];
            said();
            Play(Until(() => Client.Instance.CallReconnect));
            game.Questions = words => words;
        }
    }

    [Fact]
    public void WhoeverReadsOfALossForLongComesToTheCityAllTheSame()
    {
        Play(Begin(), Hand.Tap("GrpAccount/BtnCreate"), Hand.Tap("BtnSail"), GetOn("LoadingUIScreen"));
        Client.Instance.CallReconnect = true;
        Client.Instance.MessageDisConnect();
        // The city is ready long before he has read it.
        Play(Until(() => Dialog.Length > 0), Pause(20), GetOn("MainCityUIScreen/Dock"));
        Assert.Empty(Failures);
    }

    static IEnumerator Pause(float seconds) { yield return Wait.Seconds(seconds); }

    /// <summary>Presses whatever leads on.</summary>
    static IEnumerator GetOn(string goal)
    {
        while (Hand.Find(goal) is null || Dialog.Length > 0)
        {
            foreach (var path in (string[])["GrpFrame/BtnOK", "LoginUIScreen/BtnSail"])
            {
                if (Hand.Find(path)?.Get<Button>() is not { Usable: true } button) continue;
                button.Click();
                yield return Wait.Seconds(0.5f);
            }
            yield return null;
        }
    }
}
