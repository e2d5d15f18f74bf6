using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class TaskTests : Playing
{
    const string page = "ChalkboardUIPage/AnimeMidRect/Panel/";

    static TaskItem? Done(string name) =>
        TaskMgr.Instance.GetTaskList(2)!.FirstOrDefault(task => task is { IsDone: true, IsGetReward: false } && task.Name == name);
    /// <summary>The button of a task, wherever it stands: a breeze may be waiting too.</summary>
    static string Row(string name, string button)
    {
        var place = 0;
        while (Hand.Find($"{page}MaskTask/List/Item{place}/LblName")?.Get<Label>()?.Text is { } text && text != name) place++;
        return $"{page}MaskTask/List/Item{place}/GrpReward/{button}";
    }

    [Fact]
    public void WhatIsDoneIsSeenClaimedAndCountsForTheChestsOfTheDay()
    {
        BeginWellSuppliedAs("Hob");
        Play(Hand.Tap("Dock/GrpButton/BtnQuests"), Hand.See(page + "MaskTask/List/Item0/GrpReward/BtnGet"));
        var gold = Player.Gold;
        Play(Hand.Tap(page + "MaskTask/List/Item0/GrpReward/BtnGet"), Until(() => Player.Gold == gold + 1000),
            Until(() => TaskMgr.Instance.TaskScore == 10));

        // A chest is opened, and the board knows.
        Player.Inventory.RequestUseChestItem(9, 411, 1);
        Play(Until(() => Done("Finders, Keepers") is not null));

        // With twenty points the first chest of the day opens.
        Play(Until(() => UIManager.Instance.CurrentPage is UIPopupGetPage { IsShow: true }));
        UIManager.Instance.CloseOpenPage(UIPageIDs.PAGE_ID_POPUPGET);
        Play(Hand.Tap(Row("Finders, Keepers", "BtnGet")), Until(() => TaskMgr.Instance.TaskScore == 20));
        gold = Player.Gold;
        Play(Hand.Tap(page + "GrpPoints/GrpBox/BtnBox0"), Until(() => Player.Gold == gold + 2000));
        Assert.Equal(BoxData.BoxOpening, TaskMgr.Instance.TaskBoxDic![20].State);

        // What is still to be done leads to where it is done.
        Play(Until(() => UIManager.Instance.CurrentPage is UIPopupGetPage { IsShow: true }));
        UIManager.Instance.CloseOpenPage(UIPageIDs.PAGE_ID_POPUPGET);
        Play(Hand.Tap(Row("Cross Blades", "BtnGo")), Until(() => UIManager.Instance.CurrentPage is UIDungeonChoosePage { IsShow: true }));
        Assert.Empty(Failures);
    }
}

public sealed class StoryTaskTests() : Playing(level: 28)
{
    [Fact]
    public void WhoeverIsTooYoungForTheNextStageOfTheStoryHearsWhenItOpens()
    {
        BeginAs("Hob");
        const string row = "ChalkboardUIPage/AnimeMidRect/Panel/MaskTask/List/Item0/GrpReward/BtnGo";
        Play(Hand.Tap("Dock/GrpButton/BtnQuests"), Hand.Tap("GrpTab/TabStory"), Hand.Tap(row),
            Until(() => Toasted(KeywordsMgr.T("CITY_NEXT_LEVEL").Fill(6, 30)) > 0),
            Until(() => UIManager.Instance.CurrentPage is UIDungeonChoosePage { IsShow: true }));
        // The harbour's sign sends him there too. Nothing on "Today" brings him levels.
        Assert.Equal(("Sail on until level 30", UIPageIDs.PAGE_ID_DUNGEON_SCENE), (NextStep.Story().Step.Text, NextStep.Story().Step.Page));
        Player.CurrentStamina = 0;
        Assert.Equal("No wind left. See Today", NextStep.Story().Step.Text);
        Assert.Empty(Failures);
    }

    [Fact]
    public void WhoeverIsSentToClaimSomethingOfTheStorySeesIt()
    {
        const int series = 1, daily = 2;
        BeginAs("Hob");
        WhileAway(kept => kept["tasks"]["past"] = JsonValue.ListOf(kept["tasks"]["past"].Skip(1)));
        TaskMgr.Instance.RequestGetAllTaskReward(daily);
        Play(Until(() => TaskMgr.Instance.GetTaskList(daily)!.All(task => !task.IsClaimable)));
        UIManager.Instance.CloseAllOpenedPages();
        // He has won it since the list was fetched.
        foreach (var task in TaskMgr.Instance.GetTaskList(series)!) task.IsDone = false;
        Play(Hand.Tap("Dock/GrpButton/BtnQuests"), Hand.See("ChalkboardUIPage/AnimeMidRect/Panel/MaskTask/List/Item0/GrpReward/BtnGet"));
        Assert.Empty(Failures);
    }
}
