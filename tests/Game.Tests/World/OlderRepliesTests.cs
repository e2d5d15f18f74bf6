using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class OlderRepliesTests
{
    static T Read<T>(string reply) where T : ProtoBase, new()
    {
        var read = new T();
        Assert.True(read.ParseFromJSON(JsonText.Read(reply)));
        return read;
    }
    static string Told(IEnumerable<ProtoItemInfo> items) => string.Join(" ", items.Select(item => item.SummaryToJson()));

    [Theory]
    [InlineData("[0,[[2,200,5],[15,301,1,77]]]")]
    [InlineData("[0,[[[2,200,5]],[[77,301]],[]]]")]
    public void AChestHoldsTheSameInBothForms(string reply) =>
        Assert.StartsWith("[2,200,5] [", Told(Read<ProtoSimpleGetItem>(reply).items));

    [Theory]
    [InlineData("[0,[[[[2,200,5]],[[2,200,7]]],[[2,201,9]],4,50,600,70,8000,2,90,[[],[]]]]", 0)]
    [InlineData("[0,[[[[2,200,5]],[[2,200,7]]],[[2,201,9]],4,50,600,70,8000,[[],[[77,301]]],2,90]]", 1)]
    [InlineData("[0,[[[[2,200,5]],[[2,200,7]]],[[2,201,9]],4,50,600,70,8000,null,2,90]]", 0)]
    public void ASweepBringsTheSameInBothForms(string reply, int pieces)
    {
        var sweep = Read<ProtoSweepDungeon>(reply);
        Assert.Equal(("[2,200,5]", 4, 50, 600, 70, 8000, 2, 90),
            (Told(sweep.items[0]), sweep.lv, sweep.exp, sweep.golds, sweep.stamina, sweep.stamina_time, sweep.cnt, sweep.ship_coin));
        Assert.Equal(1 + pieces, sweep.items[1].Length);
        if (pieces > 0) Assert.Equal((301, 77), (sweep.items[1][1].item_id, sweep.items[1][1].UID));
    }

    [Theory]
    [InlineData("[0,[[[2,200,5],[15,301,1,77]],40]]")]
    [InlineData("[0,[[[2,200,5]],[[77,301]],[],40]]")]
    public void AnOfferOfTheWeekBringsTheSameInBothForms(string reply)
    {
        var bought = Read<ProtoGsBuy7DaysItem>(reply);
        Assert.Equal((2, 40), (bought.items.Length, bought.money));
    }

    [Fact]
    public void ADaysFightWonAtOnceBringsItsEquipment() =>
        Assert.Equal([200, 301],
            Read<ProtoActiveSuperChallenge>("[0,[[[2,200,5]],4,50,600,7,70,8000,[[77,301]]]]").items.Select(item => item.item_id));

    [Theory]
    [InlineData("[0,[[[2,200,5],[15,301,1,77]],12,[41,3,0,2]]]", 12)]
    [InlineData("[0,[[[2,200,5]],[41,3,0,2],[[77,301]],[]]]", 0)]
    public void ATaskBringsTheSameInBothForms(string reply, int level)
    {
        var done = Read<ProtoDailyQuestFinish>(reply);
        Assert.Equal((2, level, 41, 3), (done.items.Length, done.level, done.extraInfo.idx, done.extraInfo.process));
    }

    [Theory]
    [InlineData("[0,[[[2,200,5],[15,301,1,77]],12,[[41,3,0,2]]]]", 12)]
    [InlineData("[0,[[[2,200,5],[15,301,1,77]],[[41,3,0,2]]]]", 0)]
    [InlineData("[0,[[[2,200,5]],[[77,301]],[]]]", 0)]
    public void AllTasksAtOnceBringTheSameInBothForms(string reply, int level)
    {
        var done = Read<ProtoDailyQuestOnekeyReceive>(reply);
        Assert.Equal((2, level), (done.items.Length, done.level));
    }
}
