using System.Collections;
using Velmora.Engine;
using Velmora.Game;
using Velmora.Tables;
using Xunit;

namespace Velmora.Tests;

/// <summary>The first ten minutes of somebody who has never played.</summary>
public sealed class NewcomerTests : Playing
{
    const string comic = "ComicUIPage/", victory = "BattleEndVictoryPage/";

    static IEnumerator Pause(float seconds) { yield return Wait.Seconds(seconds); }

    /// <summary>Taps the middle of the window like somebody without patience, for as long as this holds.</summary>
    IEnumerator TapWhile(Func<bool> holds)
    {
        for (var frame = 0; holds(); frame++)
        {
            var kind = frame % 5 == 0 ? TouchKind.Down : TouchKind.Up;
            if (frame % 5 < 2) World.Input.Post(new InputEvent.Touch(kind, new(Drawing.Width / 2, Drawing.Height / 2)));
            yield return null;
        }
    }

    [Fact]
    public void AGuestIsToldHowItBeganAndSeesWhatHeHasWon()
    {
        DialogManager.Silent = false;
        Play(Hand.Tap("GrpAccount/BtnGuest"), Hand.Tap("BtnSail"), Hand.Tap("CaptainNameUIPage/GrpFrame/BtnOK"));

        // The pictures follow each other, but not while he looks elsewhere.
        Play(Hand.See(comic + "Panel1"));
        World.Tell(AppEvent.FocusLost);
        Play(Pause(20));
        Assert.Null(Hand.Find(comic + "Panel2"));
        World.Tell(AppEvent.FocusGained);
        // Whoever touches just as the last one comes still sees it.
        Play(Hand.See(comic + "Panel5"));
        Hand.Find(comic + "Paper")!.Get<Button>()!.Click();
        Play(Pause(2));
        Assert.NotNull(Hand.Find(comic + "Panel5"));
        Play(TapWhile(() => Hand.Find("MainCityUIScreen/BtnSail") is null));

        // Who has begun to speak while he set sail is heard here, not over the first fight. Then he may go.
        static bool Talks() => UIDialogController.Instance is { IsDialogEnd: false };
        Play(Until(Talks));
        GameMgr.Instance.LuaMgr!.Run("Sail()");
        Play(Pause(2));
        Assert.False(UIManager.Instance.ExistPage);
        Play(TapWhile(Talks));
        DialogManager.Silent = true;
        Play(Hand.Tap("MainCityUIScreen/BtnSail"), Until(() => UIManager.Instance.CurrentPage is { IsShow: true }));
        UIManager.Instance.CloseAllOpenedPages();

        // Nobody points to where glints buy something.
        var city = Hand.Find("MainCityUIScreen")!;
        for (var told = 0; StoryTeller.Instance.NextHint(city) is (var hint, { } widget); told++)
        {
            Assert.True(told < 30 && widget.Name != "BtnAdd", $"{widget.Path} is pointed out");
            StoryTeller.Instance.Keep(hint);
        }

        // Signs of shut houses would only be locks to him, but whoever touches one hears when it opens.
        const string tavern = "GrpBuilding/BtnTavern";
        float? Sign() => Hand.Find(tavern)?.Get<Group>()!.Alpha;
        Assert.Equal(0, Sign());
        Play(Hand.Tap(tavern), Until(() => Toasted("The Dry Anchor: Reach level 7") > 0));
        // At level 4 they show him what else there is.
        Player.Level = 4;
        LocalPlayerInfoData.DispatchNotify(JsonText.Read("[1, [3, 4, 60, 100, []]]"));
        Play(Hand.Tap("LegionLevelUpUIPage/BtnClose"), Hand.Tap("NewFunctionUIPage/BtnClose"), Until(() => Sign() == 1));

        Play(Hand.Tap("BtnSail"), Hand.Tap("DungeonChooseUIPage/GrpChapterDetail/GrpEnemyInfo/BtnBattleBegainAnime/BtnBattleBegain"),
            Hand.Fighting());
        PassTime(TimeSpan.FromMinutes(1));
        DialogManager.Silent = false;
        BattleSystemNew.SetSpeedUp(true);
        BattleSystemNew.Instance!.Skip();
        Play(TapWhile(() => Hand.Find(victory + "BtnBack") is null));
        // What is told now doesn't lie on the buttons.
        UIManager.Instance.MessagePopUp("Fog tonight.");
        Play(Until(() => Toasted("Fog") > 0));
        var popups = UIManager.Instance.PopupCanvas;
        var toast = popups.Children.Single(toast => toast.Find<Label>("LblContent")?.Text == "Fog tonight.");
        Assert.True(toast.Box!.Place.Y - popups.ToLocal(Hand.Find(victory + "BtnBack")!.Box!.Centre).Y > 100);
        // However fast he taps, he sees what he has won.
        Play(TapWhile(() => Hand.Find(victory + "GrpContent/GrpItem/Mask/GridItemPanel/item0") is null));
        var seen = World.Clock.Real;
        Play(TapWhile(() => Hand.Find(victory + "BtnBack")?.Get<Button>() is { Usable: false }));
        Assert.True(World.Clock.Real - seen > 0.5, $"The rewards were seen for {World.Clock.Real - seen:0.00} s");
        Assert.Empty(Failures);
    }

    /// <summary>Each of these comes in the way of somebody who still taps through what was there before.</summary>
    [Fact]
    public void WhoeverTapsOnSeesWhatIsToldOnce()
    {
        BeginAs("Tick");
        void Read(string path)
        {
            Play(Hand.See(path), TapOn(UIManager.Instance.UIRoot, 4));
            Assert.True(Hand.Find(path) is not null, $"{path} has gone unread");
        }

        World.Platform.Preferences.Set($"told_functions_{Player.ID}", 6);
        Player.Level = 7;
        LocalPlayerInfoData.DispatchNotify(JsonText.Read("[1, [6, 7, 60, 100, []]]"));
        Play(Hand.Tap("LegionLevelUpUIPage/BtnClose"));
        Read("NewFunctionUIPage");
        Play(Hand.Tap("NewFunctionUIPage/BtnClose"));

        // What he gets lies under his finger, in the middle. It isn't explained to him for ever.
        foreach (var (taps, pace) in new[] { (20, 1 / 3d), (4, 1.5) })
        {
            UIManager.Instance.MessagePopupGet([VirtualItem.Creator(200, (int)EItemType.CONSUMABLE, 1)]);
            Play(Hand.See("PopupGet/ImgOBJList/Mask/List/RewordItem0"), TapOn(UIManager.Instance.UIRoot, taps, pace));
            Assert.Null(Hand.Find("PopupGet"));
        }

        Play(Hand.Tap("BtnSail"), Hand.Tap("DungeonChooseUIPage/GrpChapterDetail/GrpEnemyInfo/BtnBattleBegainAnime/BtnBattleBegain"),
            Hand.Fighting());
        foreach (var hero in BattleSystemNew.Instance!.Battle!.FighterMgr.LeftGroup.ToArray()) hero.ProcessSelfKill();
        Read("BattleEndDefeatPage");
        Assert.Empty(Failures);
    }
}
