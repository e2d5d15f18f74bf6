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
        Assert.Empty(Failures);
    }
}
