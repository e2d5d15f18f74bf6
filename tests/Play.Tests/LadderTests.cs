using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

/// <summary>The harbour as it opens.</summary>
public sealed class LadderTests : Playing
{
    static bool IsShut(string door) => Hand.Find($"MainCityUIScreen/{door}/Lock") is { IsActive: true };

    [Fact]
    public void DoorsOpenOneAfterTheOtherAndStormsCanBeReached()
    {
        BeginAs("Marla");
        Play(Until(() => Text("GrpNext/LblStep").Contains("1-1")));
        Assert.Equal((true, true, false, "Level 3: A fourth hero"), (IsShut("GrpBuilding/BtnTavern"),
            IsShut("Dock/GrpButton/BtnQuests"), IsShut("Dock/GrpButton/BtnBag"), Text("GrpNext/LblOpens")));
        // A closed door opens nothing.
        Play(Hand.Tap("GrpBuilding/BtnTavern"), Wait());
        Assert.False(UIManager.Instance.ExistPage);

        // Level 7: five doors have opened. Four are announced together, and then the last.
        Player.Level = 7;
        Play(Hand.Tap("Dock/GrpButton/BtnBag"), Until(() => UIManager.Instance.CurrentPage is { IsShow: true }), Wait());
        UIManager.Instance.CloseAllOpenedPages();
        Play(Until(() => UIManager.Instance.CurrentPage is UINewFunctionPage { IsShow: true }), Wait());
        Assert.Equal(("A fourth hero", "Seven Lamps"),
            (Text("GridContent/Item0/Words/LblName"), Text("GridContent/Item3/Words/LblName")));
        Play(Hand.Tap("NewFunctionUIPage/BtnClose"), Until(() => Text("GridContent/Item0/Words/LblName") == "The Dry Anchor"));
        UIManager.Instance.CloseAllOpenedPages();
        Play(Until(() => !IsShut("GrpBuilding/BtnTavern")), Hand.Tap("GrpBuilding/BtnTavern"),
            Until(() => UIManager.Instance.CurrentPage is UIDrawCardPage { IsShow: true }));

        // The next one opens while he is elsewhere: he hears of it as soon as he has read his new level.
        UIManager.Instance.CloseAllOpenedPages();
        Play(Wait(), Hand.Tap("BtnSail"), Until(() => UIManager.Instance.CurrentPage is UIDungeonChoosePage { IsShow: true }));
        Player.Level = 8;
        UIManager.Instance.OpenPage(UIPageIDs.PAGE_ID_PLAYER_LEVEL_UP, new() { ["oldlevel"] = 7, ["newlevel"] = 8 });
        Play(Hand.Tap("LegionLevelUpUIPage/BtnClose"), Until(() => Text("GridContent/Item0/Words/LblName") == "Hammer & Daughter"));

        // The line-up has a place for a ship, and says when it opens.
        UIManager.Instance.CloseAllOpenedPages();
        Play(Hand.Tap("Dock/GrpButton/BtnTeam"), Hand.Tap("GrpCaptain/Ship/BtnSSkill"),
            Until(() => Toasted(Player.FunctionOpen.FunctionUnLockDesWithFun(Tables.FunctionID.Ship)) > 0));
        Assert.Empty(Failures);

        static System.Collections.IEnumerator Wait() { yield return Engine.Wait.Seconds(2); }
    }
}

/// <summary>Somebody who has come through the first chapters.</summary>
public sealed class StormTests() : Playing(level: 12)
{
    [Fact]
    public void TheSameNightComesInWorseWeather()
    {
        BeginAs("Marta");
        Play(Hand.Tap("BtnSail"), Until(() => UIManager.Instance.CurrentPage is UIDungeonChoosePage { IsShow: true }));
        Assert.Equal(1, Player.SceneMgr.CurSceneItem!.Type);
        Play(Hand.Tap("DungeonChooseUIPage/GrpChapterDetail/BtnWeather"), Until(() => Player.SceneMgr.CurSceneItem!.Type == 2));
        // Its chest shows what it holds, until that has been taken out.
        const string chest = "DungeonChooseUIPage/GrpChapterDetail/GrpBox/List/BtnBox0", prize = chest + "/GrpReward";
        Play(Hand.See(prize), Hand.Tap(chest), Hand.Tap("PopupGet"),
            Until(() => Hand.Find(chest) is not null && Hand.Find(prize) is null));
        Play(Hand.Tap("DungeonChooseUIPage/GrpChapterDetail/BtnWeather"), Until(() => Player.SceneMgr.CurSceneItem!.Type == 1));
        Assert.Empty(Failures);
    }

    [Fact]
    public void WhoHasNeverSailedIntoAStormIsLedThere()
    {
        const int storm = SceneData.SCENE_TYPE_ELITE;
        void Forget() => WhileAway(kept => { foreach (var chapter in new[] { 20001, 20002 }) kept["scenes"].Remove($"{chapter}"); });
        void Arrives() => Play(Until(() => UIManager.Instance.CurrentPage is UIDungeonChoosePage { IsShow: true }
            && Player.SceneMgr.CurSceneItem is { Type: storm }));
        BeginAs("Marta");
        Play(Player.SceneMgr.Fetch(storm));
        // He has won all storms before this one; before the first there is none.
        foreach (var first in new[] { "20003:2000301", "20001:2000101" })
            Assert.StartsWith("Clear the chapter in fair weather", PathInfo.Of("", $"{storm}:{first}").GetUnlockDes());

        Forget();
        TaskWays.Go(Tables.TaskIDs.TASK_DUNGEON_TIMES, storm);
        Arrives();
        Forget();
        // Hob's keepsakes lie in the first of them.
        UITipsMgr.Instance.ShowFindPathDlg(19002, true);
        Play(Until(() => Text("List/Path2/GrpText/Need") == "(3/3)"), Hand.Tap("List/Path2"));
        Arrives();
        Assert.Empty(Failures);
    }
}

/// <summary>Somebody for whom a few doors are still shut.</summary>
public sealed class ShutDoorTests() : Playing(level: 21)
{
    [Fact]
    public void WhatIsShutSaysWhenItOpensAndThenOpensOnThePageThatIsThere()
    {
        BeginAs("Wenna");
        // Nobody has to tell him what has opened.
        World.Platform.Preferences.Set($"told_functions_{Player.ID}", 100);
        TaskWays.Go(Tables.TaskIDs.TASK_WORLD_OF_ADVENTURE_TIMES, 0);
        Play(Until(() => Toasted("Reach level 24 first") > 0));

        // Sea hearts lie in the bag long before a hero can use them.
        const string bag = "InventoryUIPage/";
        Play(Hand.Tap("Dock/GrpButton/BtnBag"), Hand.Tap(bag + "TabAll/Tab1"));
        for (var i = 0; !Text(bag + "InventoryInfo/LblName").Contains("Sea heart"); i++)
            Play(Hand.Tap($"{bag}InventoryContent/Mask/List/Item{i}"));
        Play(Hand.Tap(bag + "InventoryInfo/GrpButton/BtnFront"), Until(() => Toasted("Reach level 22 first") > 0));

        const string potential = "NewFellowDetailUIPage/TabAll/";
        UIManager.Instance.OpenPage(UIPageIDs.PAGE_ID_FELLOW_DETAIL);
        Play(Hand.See(potential + "ImgLockBlack"));
        Player.Level = 22;
        UIManager.Instance.OpenWhenIdle(UIPageIDs.PAGE_ID_PLAYER_LEVEL_UP,
            new() { ["oldlevel"] = 21, ["newlevel"] = 22, ["overlap"] = true });
        Play(Hand.Tap("LegionLevelUpUIPage/BtnClose"), Hand.Tap(potential + "Tab3"), Hand.See("PotentialPart/GrpStimulate"));
        Assert.Null(Hand.Find(potential + "ImgLockBlack"));
        Assert.Empty(Failures);
    }
}
