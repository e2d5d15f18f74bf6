/*
 * Walks through the pages of the trials as a player would, in coroutines that carry a number and a
 * name. They tap and write through Hand by the paths of nodes, or call the console's methods
 * directly, and then yield until a label, a page or a state of the battle shows that the work is
 * done. Many go on from where a lower number stopped: 9111 and 9112 need the bench page that 9110
 * leaves open, and 9118 ends the fight that 9117 has begun. A change to what one stop leaves
 * behind must therefore be checked against those after it.
 */
using System.Collections;

namespace Velmora.Game;

static class TrialStops
{
    /// <summary>
    /// Fights the twenty teams twice, first with the skills as they are, then with a changed one.
    /// The word "took" comes from the page's last message; at the start of a round the page writes
    /// another text over it, so the second wait isn't ended by the first result.
    /// </summary>
    [Stop(9100, "whom-it-helps")]
    internal static IEnumerator Rounds()
    {
        yield return Workshop.Open("Whom it helps");
        foreach (var changed in new[] { false, true })
        {
            // 900 is in per cent of the attack, and SkillChanges stores it as 90000. The change
            // outlives this stop, which is why the reported fight takes it back.
            if (changed) yield return Hand.Write("UIRoundsPage/ImgSkills/MaskSkill/List/Skill0/Hurt", "900");
            yield return Hand.Tap("UIRoundsPage/ImgBg/BtnTwenty");
            while (Hand.Find("UIRoundsPage/ImgBg/LblNews")?.Get<Label>()?.Text?.Contains("took") != true) yield return null;
        }
    }

    /// <summary>
    /// Draws a fight, writes it to the file and loads it again, so the record makes the whole way
    /// through JSON. Eight presses of 30 steps then lead to step 240, the eighth second, if the
    /// fight lasts that long.
    /// </summary>
    [Stop(9110, "reported-fight")]
    internal static IEnumerator Reported()
    {
        const string page = "UIBenchFightPage/ImgCourse/";
        // With a skill that only the game has changed, the server comes to another end.
        SkillChanges.TakeBack();
        yield return Workshop.Open("A reported fight");
        foreach (var button in new[] { "BtnDraw", "BtnKeep", "BtnLoad" }) yield return Hand.Tap(page + button);
        for (var second = 0; second < 8; second++) yield return Hand.Tap(page + "BtnOn");
    }

    /// <summary>
    /// Works on the page and the fight that the stop before has left. Only the level is written;
    /// the other fields keep the values of the chosen fighter.
    /// </summary>
    [Stop(9111, "changed-fight")]
    internal static IEnumerator Changed()
    {
        const string page = "UIBenchFightPage/ImgTeams/GrpChange/";
        yield return Hand.Write(page + "Level", "5");
        yield return Hand.Tap(page + "BtnChange");
        yield return Hand.Tap("UIBenchFightPage/ImgCourse/BtnEnd");
    }

    /// <summary>
    /// Cuts the kept record after 3000 characters and loads that. The page catches what fails while
    /// reading, tells it in its line, and keeps the fight it had. A record shorter than 3000
    /// characters would make the slice throw.
    /// </summary>
    [Stop(9112, "half-a-record")]
    internal static IEnumerator Half()
    {
        var whole = Hand.Find("UIBenchFightPage/ImgCourse/File")!.Get<Field>()!.Text;
        Disk.Write(whole + ".half", File.ReadAllText(whole)[..3000]);
        yield return Hand.Write("UIBenchFightPage/ImgCourse/File", whole + ".half");
        yield return Hand.Tap("UIBenchFightPage/ImgCourse/BtnLoad");
        yield return Wait.Seconds(0.5f);
    }

    /// <summary>
    /// Ends as soon as a label says that the replay agrees.
    /// </summary>
    [Stop(9113, "checked-by-the-server")]
    internal static IEnumerator Checked()
    {
        yield return Workshop.Open("Game masters' console");
        Hand.Find("GM/ImgBg/ScrollScript")!.Need<ScrollArea>().Position = new(0, 0);
        yield return Wait.Seconds(1);
        UIGMPage.RandomTeamTestReplayOnce();
        while (!Said("agrees")) yield return null;
    }

    /// <summary>
    /// Starts nothing itself: a fight has to be on its way already. It waits for the battle system
    /// first and then for the words about the end.
    /// </summary>
    [Stop(9114, "shown-as-decided")]
    internal static IEnumerator Shown()
    {
        while (BattleSystemNew.Instance is null) yield return null;
        while (!Said("shown as")) yield return null;
    }

    [Stop(9115, "account-of-a-fight")]
    internal static IEnumerator Account()
    {
        yield return Wait.Seconds(4);
        UIGMPage.SimulateAndShowStatistics();
        yield return Wait.Seconds(2);
    }

    [Stop(9116, "my-crew-there")]
    internal static IEnumerator Crew()
    {
        UIManager.Instance.CloseAllOpenedPages();
        yield return Wait.Seconds(1);
        UIGMPage.CurrentTeamTest();
        yield return Wait.Seconds(1);
    }

    /// <summary>
    /// Leaves the fight running, three seconds in, for the next stop to quit.
    /// </summary>
    [Stop(9117, "kept-fight")]
    internal static IEnumerator Kept()
    {
        yield return Workshop.Open("Game masters' console");
        UIGMPage.ShowKeptFight();
        yield return Hand.Fighting();
        yield return Wait.Seconds(3);
    }

    /// <summary>
    /// While there is no current screen, the comparison with Home fails too, so the loop lasts
    /// through the change of scenes.
    /// </summary>
    [Stop(9118, "kept-fight-over")]
    internal static IEnumerator KeptOver()
    {
        BattleShareData.QuitBattle(0);
        while (UIManager.Instance.CurrentScreen?.PageID != Workshop.Home) yield return null;
        yield return Wait.Seconds(1);
    }

    /// <summary>
    /// Leaves the fight on and the debug output switched. The stop after it calls the same switch
    /// again and needs this battle to be there.
    /// </summary>
    [Stop(9120, "watched-fight")]
    internal static IEnumerator Watched()
    {
        UIManager.Instance.CloseAllOpenedPages();
        yield return Wait.Seconds(1);
        UIGMPage.RandomTeamPlay();
        yield return Hand.Fighting();
        UIGMPage.SwitchDebugOutput();
        yield return Wait.Seconds(3);
        yield return Press(Key.PadTimes);
        yield return Press(Key.PadPlus);
        yield return Press(Key.PageDown);
        yield return Wait.RealSeconds(1);
    }

    /// <summary>
    /// Skips to the end of the watched fight, then waits until the workshop is the current screen
    /// again.
    /// </summary>
    [Stop(9121, "watched-to-the-end")]
    internal static IEnumerator Ended()
    {
        yield return Press(Key.PadTimes);
        UIGMPage.SwitchDebugOutput();
        BattleSystemNew.Instance!.Skip();
        while (UIManager.Instance.CurrentScreen?.PageID != Workshop.Home) yield return null;
        yield return Wait.Seconds(1);
    }

    /// <summary>The last one: such checks go on until one fails.</summary>
    [Stop(9990, "fast-fights-checked")]
    internal static IEnumerator Fast()
    {
        UIManager.Instance.CloseAllOpenedPages();
        // Offline, the way leads through "Without a server" first, and a fight still going on has
        // to be left before that.
        if (GameMgr.Instance.IsOffline)
        {
            BattleShareData.QuitBattle(0);
            while (BattleSystemNew.Instance is not null || Hand.Find(nameof(UIWorkshopScreen)) is null) yield return null;
            // The loop after this waits for the old workshop screen to go. Without it, See would
            // be content with the screen that is about to close.
            yield return Workshop.Open("Without a server");
            while (Hand.Find(nameof(UIWorkshopScreen)) is not null) yield return null;
            yield return Hand.See(nameof(UIWorkshopScreen));
        }
        yield return Wait.Seconds(1);
        // Returns after the first fight that comes to the same end, while the checks themselves go
        // on.
        UIGMPage.SpeedUpTest();
        while (!Said("comes to the same end")) yield return null;
    }

    /// <summary>
    /// Looks through the labels of all current scenes for a part of their text, with case. Words to
    /// wait for mustn't stand on the screen beforehand, or the wait ends at once.
    /// </summary>
    static bool Said(string words) => World.Current.Scenes.All<Label>().Any(label => label.Text?.Contains(words) == true);

    /// <summary>
    /// Posts down and up together, then leaves 0.2 s before the next key.
    /// </summary>
    static IEnumerator Press(Key key)
    {
        foreach (var down in new[] { true, false }) World.Current.Input.Post(new InputEvent.Press(key, down));
        yield return Wait.RealSeconds(0.2);
    }

    /// <summary>
    /// The first rival's node shows that the page has its line-up; the next stop begins the fight
    /// from here.
    /// </summary>
    [Stop(9130, "trial-in-the-loft")]
    internal static IEnumerator Loft()
    {
        yield return Workshop.Open("My crew in the loft");
        yield return Hand.See("DungeonStartPagePVP/GrpEnemyHero/GrpEnemy/EnemyHero0");
        yield return Wait.Seconds(1);
    }

    /// <summary>
    /// Skip needs a battle system, so it comes only after the fight is seen to be on.
    /// </summary>
    [Stop(9131, "trial-begins")]
    internal static IEnumerator Begins()
    {
        yield return Hand.Tap("DungeonStartPagePVP/GrpHeroListBattle/BtnBattleBegain");
        yield return Hand.Fighting();
        BattleSystemNew.Instance!.Skip();
        yield return Hand.See("UISimpleBattleEndPage");
        yield return Wait.Seconds(1);
    }

    /// <summary>
    /// Looks twice a second and clicks only while the button is there and usable. The loop ends
    /// with the workshop's screen, not with the click.
    /// </summary>
    [Stop(9132, "trial-over")]
    internal static IEnumerator Over()
    {
        while (UIManager.Instance.CurrentScreen?.PageID != Workshop.Home)
        {
            if (Hand.Find("UISimpleBattleEndPage/BtnBack")?.Get<Button>() is { Usable: true } back) back.Click();
            yield return Wait.Seconds(0.5f);
        }
        yield return Wait.Seconds(1);
    }

    [Stop(9140, "camera-at-work")]
    internal static IEnumerator Camera()
    {
        yield return Workshop.Open("A camera at work");
        var tool = (BattleCameraEmulator)WorkshopScene.Find(typeof(BattleCameraEmulator))!;
        // The assignment runs from right to left, so simulate is true before the tool is enabled.
        tool.Enabled = tool.simulate = true;
        yield return Wait.Seconds(2);
    }

    /// <summary>
    /// Needs the camera tool of the stop before. Ten changes, 0.2 s apart, take two seconds, and
    /// two more follow for the last.
    /// </summary>
    [Stop(9141, "camera-follows")]
    internal static IEnumerator Follows()
    {
        var tool = (BattleCameraEmulator)WorkshopScene.Find(typeof(BattleCameraEmulator))!;
        for (var i = 0; i < 10; i++)
        {
            tool.changePosition = true;
            yield return Wait.Seconds(0.2f);
        }
        yield return Wait.Seconds(2);
    }

    /// <summary>
    /// The former camera tool is switched off before the next scene opens, and the test battle does
    /// the same with this one.
    /// </summary>
    [Stop(9142, "battle-cameras")]
    internal static IEnumerator Export()
    {
        ((BattleCameraEmulator)WorkshopScene.Find(typeof(BattleCameraEmulator))!).Enabled = false;
        yield return Workshop.Open("Battle cameras");
        var tool = (ExportCamera)WorkshopScene.Find(typeof(ExportCamera))!;
        tool.Enabled = true;
        yield return Wait.Seconds(1);
        tool.Export();
        tool.simulate = true;
        yield return Wait.Seconds(8);
    }

    [Stop(9150, "test-battle")]
    internal static IEnumerator TestBattle()
    {
        ((ExportCamera)WorkshopScene.Find(typeof(ExportCamera))!).Enabled = false;
        yield return Workshop.Open("Test battle");
        var tool = (BattleTest)WorkshopScene.Find(typeof(BattleTest))!;
        (tool.Left, tool.Right, tool.autoLevel, tool.useSceneMonster) = ("9001,9010,9004;9002", "9007,9008", 20, false);
        // The teams and the level are set by now; enabling comes last so that the tool starts with
        // them.
        tool.Enabled = true;
        while (BattleSystem.Instance?.CurrentField?.CurrentState != LogicBattleFieldStateType.Fighting) yield return null;
        yield return Wait.Seconds(2);
    }

    /// <summary>
    /// Ends the battle through the tool's control flag instead of a button, and needs the tool of
    /// the stop before.
    /// </summary>
    [Stop(9151, "test-battle-over")]
    internal static IEnumerator TestBattleOver()
    {
        BattleTest.Instance!.controller = BattleTestControlFlag.Test_Dispose;
        while (UIManager.Instance.CurrentScreen?.PageID != Workshop.Home) yield return null;
        yield return Wait.Seconds(1);
    }
}
