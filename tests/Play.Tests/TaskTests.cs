using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class TaskTests : Playing
{
    const string page = "ChalkboardUIPage/AnimeMidRect/Panel/";

    [Fact]
    public void WhatIsDoneIsSeenClaimedAndCountsForTheChestsOfTheDay()
    {
        BeginAs("Hob");
        Play(Hand.Tap("Dock/GrpButton/BtnQuests"), Hand.See(page + "MaskTask/List/Item0/GrpReward/BtnGet"));
        var gold = Player.Gold;
        Play(Hand.Tap(page + "MaskTask/List/Item0/GrpReward/BtnGet"), Until(() => Player.Gold == gold + 1000), Until(() => TaskMgr.Instance.TaskScore == 10));

        // A chest is opened, and the board knows.
        Player.Inventory.RequestUseChestItem(9, 411, 1);
        Play(Until(() => TaskMgr.Instance.GetTaskList(2)!.Any(task => task is { IsDone: true, IsGetReward: false })));
        Assert.Equal("Finders, Keepers", TaskMgr.Instance.GetTaskList(2)!.Single(task => task is { IsDone: true, IsGetReward: false }).Name);

        // With twenty points the first chest of the day opens.
        Play(Until(() => UIManager.Instance.CurrentPage is UIPopupGetPage { IsShow: true }));
        UIManager.Instance.CloseOpenPage(UIPageIDs.PAGE_ID_POPUPGET);
        Play(Hand.Tap(page + "MaskTask/List/Item0/GrpReward/BtnGet"), Until(() => TaskMgr.Instance.TaskScore == 20));
        gold = Player.Gold;
        Play(Hand.Tap(page + "GrpPoints/GrpBox/BtnBox0"), Until(() => Player.Gold == gold + 2000));
        Assert.Equal(BoxData.BoxOpening, TaskMgr.Instance.TaskBoxDic![20].State);

        // What is still to be done leads to where it is done.
        Play(Until(() => UIManager.Instance.CurrentPage is UIPopupGetPage { IsShow: true }));
        UIManager.Instance.CloseOpenPage(UIPageIDs.PAGE_ID_POPUPGET);
        Play(Hand.Tap(page + "MaskTask/List/Item0/GrpReward/BtnGo"), Until(() => UIManager.Instance.CurrentPage is UIDungeonChoosePage { IsShow: true }));
        Assert.Empty(Failures);
    }
}
