using Velmora.Engine;
using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

/// <summary>Tasks of the weeks aboard count what their words say.</summary>
public sealed class WeekTaskTests : IDisposable
{
    readonly Harbour harbour = Harbour.Grown(40, "mira");
    Sailor Mira => harbour["mira"];

    public void Dispose() => harbour.Dispose();

    int Done(int type) => Mira.Call("equip_quest_task_list")[1][3].First(task => task.Int(0) == type).Int(5);

    [Fact]
    public void EachStepOfAGemAndOfAPieceCounts()
    {
        harbour.Ahead = TimeSpan.FromDays(7);
        harbour.Edit(role => role["record"]["golds"] = 1_000_000);
        var (gem, piece) = (Mira.Call("treasure_list")[1][0], Mira.Call("equip_list")[1].MinBy(piece => piece.Int(3))!);
        Assert.Equal((0, 0), (Done(TaskIDs.TASK_GEM_LEVEL_UP_TIMES), Done(TaskIDs.TASK_EQUIP_STRENGTH_TIMES)));

        Assert.Equal(0, Mira.Call("treasure_up_star", JsonValue.List(gem[0], JsonValue.List())).Int(0));
        var risen = Mira.Call("equip_levelup", JsonValue.List(piece[0], 0, 1))[1].Int(1) - piece.Int(3);
        Assert.True(risen > 1);
        Assert.Equal((1, risen), (Done(TaskIDs.TASK_GEM_LEVEL_UP_TIMES), Done(TaskIDs.TASK_EQUIP_STRENGTH_TIMES)));
    }

    [Fact]
    public void AWeekTellsWhatIsDoneSellsEachOfferOnceAndIsOverAtItsEnd()
    {
        const int reachLevel34 = 4043;
        harbour.Ahead = TimeSpan.FromDays(7);
        harbour.Edit(role => role["record"]["credits"] = 100_000);
        Mira.Call("request_sync_data");
        Mira.Call("equip_quest_task_list");
        Assert.Contains(Mira.Pushes, push => push.StartsWith($"sync_equip_quest_changed [[{TaskIDs.TASK_LEAGUE_LV_UP},{reachLevel34},"));
        int Buy(int offer) => Mira.Call("gs_buy_equip_7days_item", [1, offer]).Int(0);
        Assert.Equal((0, 0, Refusal.NotNow), (Buy(0), Buy(1), Buy(0)));
        // Whoever hasn't taken what a task brings is too late.
        harbour.Ahead = TimeSpan.FromDays(28);
        Assert.Equal(Refusal.NotThere, Mira.Call("equip_quest_finish", [0, 0, reachLevel34]).Int(0));
    }

    [Fact]
    public void WhatWasLeftWhenAWeekOrAMonthEndedFollowsByLetterOnce()
    {
        const int first = 3, reachLevel10 = 3011, chest = 7, glints = 2;
        JsonValue[] Letters()
        {
            harbour.Come("mira");
            return [.. Mira.Call("email_list")[1].Where(letter => (letter.Int(2), letter.Int(3)) == (1, 5))];
        }
        static int Count(JsonValue letter, int item) => letter[4].Where(gift => gift.Int(1) == item).Sum(gift => gift.Int(2));
        Mira.Call("gs_get_7days_reward", [2]);
        harbour.Ahead = TimeSpan.FromDays(2);
        Assert.Equal((0, 0), (Mira.Call("gs_get_7days_reward", [1]).Int(0),
            Mira.Call("daily_quest_finish", [first, 0, 0, reachLevel10]).Int(0)));
        Assert.Empty(Letters());
        // One day of three was taken; those that came when he was away never were his.
        harbour.Ahead = TimeSpan.FromDays(8);
        var letter = Assert.Single(Letters());
        var owed = harbour.Look(server => Enumerable.Range(2, 2).SelectMany(day =>
            server.Design.Tables.GetQuest7DaysItem(first, day)!.DialyRewards).Sum(gift => gift.ID == 801 ? gift.Count : 0));
        Assert.Equal(owed, Count(letter, 801));
        Assert.Single(Letters());

        harbour.Edit(role => role["record"]["vip_level"] = 0);
        harbour.Date = new(Noon.Date.Year, 7, 1, 12, 0, 0);
        Letters();
        for (var visit = 0; visit < chest; visit++, harbour.Ahead += TimeSpan.FromDays(1)) Mira.Call("activity_use", [1, 0]);
        // Older letters have expired by then.
        harbour.Date = new(Noon.Date.Year, 8, 1, 12, 0, 0);
        Letters();
        Assert.True(Count(Assert.Single(Letters()), glints) > 0);
        // A patron of August has been none in July.
        harbour.Edit(role => role["record"]["vip_level"] = 15);
        Assert.Single(Letters());
    }

    [Fact]
    public void AStageIsAStageAlsoInAStorm()
    {
        const int storm = 2, times = 2;
        harbour.Ahead = TimeSpan.FromDays(7);
        harbour.Edit(role => (role["record"]["stamina"], role["wind since"]) = (900, ServerTime.Now));
        Assert.Equal(0, Done(TaskIDs.TASK_DUNGEON_SWEEP_TIMES));
        var chapter = Mira.Call("get_scene_info", [storm])[1][0].First(open => open.Count > 1);
        Assert.Equal(0, Mira.Call("sweep", [storm, chapter.Int(0), chapter[1].Int(0), times]).Int(0));
        Assert.Equal(times, Done(TaskIDs.TASK_DUNGEON_SWEEP_TIMES));
    }
}
