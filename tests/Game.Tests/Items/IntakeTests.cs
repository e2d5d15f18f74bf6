using Velmora.Engine;
using Velmora.Game;
using Xunit;
using static Velmora.Tests.Rows;

namespace Velmora.Tests;

public sealed class IntakeTests : Crew
{
    const int rope = 30011, gem = 5001, soulOfMira = Mira + 10000, task = 50;

    readonly List<string> told = [];

    public IntakeTests()
    {
        Journal.Output = entry => told.Add(entry.Text);
        Put(new HeroStoneTable { id = 1, StoneNum = 25 });
        Player.Level = 10;
        (Player.Gold, Player.CurrentExp) = (3000, 500);
        Player.FellowInventory.AddFellow(Mira);
        Player.Inventory.SetItem(rope, 2, 3);
        Player.Inventory.SetItem(soulOfMira, 6, 10);
    }

    static ProtoItemInfo[] Records(string json) => ProtoItemInfo.ParseArray(JsonText.Read(json));
    static string Text(ProtoItemInfo[] records) => ProtoItemInfo.SummaryArrayToJson(records).ToString();

    [Fact]
    public void OneReplyWithEverythingInIt()
    {
        var heroes = 0;
        Listening.Listen(this, GameEventIDs.EID_UI_FELLOW_GET, _ => heroes++);
        // In order: gold, a rope twice, a hero twice, one known already with his souls, an
        // unknown item and currency, experience, the task score, not for the bag.
        var gains = Intake.Take(Records($"""
            [[1,1,5000],[2,{rope},5],[2,{rope},8],[5,{Bo},1],[5,{Bo},1],[5,{Mira},1],[6,{soulOfMira},35],[2,999,4],[1,99,10],[1,7,800],[2,{task},60],[2,{rope},3,0],[28,41002,1,77,0,3,5]]
            """));
        Assert.Equal($"[[1,1,2000],[2,{rope},2],[2,{rope},3],[5,{Bo},1],[5,{Bo},1],[5,{Mira},1],[6,{soulOfMira},0],[2,999,4],[1,99,10],[1,7,300],[2,{rope},5,0],[28,41002,1,77,0,3,5]]", Text(gains.Items));
        Assert.Equal((5000, 8, 35, 25, 800, 60, 1),
            (Player.Gold, Player.Inventory.GetItemQuantity(rope), Player.Inventory.GetItemQuantity(soulOfMira),
            Player.Inventory.GetItemQuantity(Bo + 10000), Player.CurrentExp, TaskMgr.Instance.TaskScore, heroes));
        Assert.Equal([Bo, Mira], Player.FellowInventory.AllFellowToPeaceID);
        Assert.DoesNotContain(Player.Inventory.GetAllItems(), item => item.ID == 0);
        Assert.Contains(told, line => line.Contains("no item has the id 999", StringComparison.Ordinal));
        Assert.Contains(told, line => line.Contains("unknown currency id:99", StringComparison.Ordinal));
    }

    [Theory]
    // Level 10 with 500: 100500 in all. A count below that belongs to the next level, unless another one stands behind it.
    [InlineData(10, 500, 800, null, 300)]
    [InlineData(10, 500, 100, null, 9600)]
    [InlineData(1, 40, 100, null, 60)]
    [InlineData(10, 500, 800, 11, 10300)]
    [InlineData(10, 500, 100, 13, 29600)]
    public void ExperienceIsShownAcrossLevels(int level, int had, int sent, int? reached, int gain)
    {
        (Player.Level, Player.CurrentExp) = (level, had);
        Assert.Equal(gain, Intake.Take([new(7, 1, sent, reached is { } now ? [now] : null)]).Items.Single().item_num);
    }

    [Fact]
    public void MergingKeepsTheLargestTotalAndNeverJoinsSinglePieces() =>
        Assert.Equal($"[[3,{gem},1,8,0],[3,{gem},1,9,0],[2,{rope},8],[1,7,100]]",
        Text(RewardProcess.MergeReward(
            Records($"[[2,{rope},5],[3,{gem},1,8,0],[3,{gem},1,9,0],[1,7,900],[2,{rope},8],[2,{rope},6],[1,7,100]]"))));

    [Fact]
    public void CurrenciesInTheBagAreMeasuredThere()
    {
        Put([.. new[] { 55 }.Select(
            id => new ItemTable { id = id, ItemType = 2, BagType = 2, MaxCount = 99999, Location = [], ChangeList = [] })]);
        Player.Inventory.SetItem(55, 2, 70);
        Assert.Equal("[[1,55,30]]", Text(Intake.Take([new(55, 1, 100)]).Items));
        Assert.Equal(100, Player.Inventory.GetItemQuantity(55));
    }

    [Fact]
    public void AFullListWithBadEntriesReplacesTheBagAndKeepsTheRest()
    {
        Player.Inventory.SyncItemList(JsonText.Read($"""[[2,{rope},3],[2],"x",[2,{rope},4],[2,41002,0],[2,999,1],[6,{soulOfMira},2]]"""));
        Assert.Equal([(rope, 7), (soulOfMira, 2)], Player.Inventory.GetAllItems().Select(item => (item.ID, item.Count)));
        Assert.Equal(3, told.Count);
    }

    [Fact]
    public void WhatAffordsACostSaysWhatIsShort()
    {
        ItemData[] needs = [new(1, 1, 1000), new(rope, 2, 2)];
        Assert.Equal((1, null, false), (Costs.Most(needs), Costs.Missing(needs), Costs.Pay(needs, 2)));
        Assert.Equal(new Costs.Lack(rope, 2, 3, 4), Costs.Missing(needs, 2));
        Assert.True(Costs.Pay(needs));
        Assert.Equal((2000, 1), (Player.Gold, Player.Inventory.GetItemQuantity(rope)));
        Costs.TakeBack(needs);
        Assert.Equal((3000, 3), (Player.Gold, Player.Inventory.GetItemQuantity(rope)));
    }
}
