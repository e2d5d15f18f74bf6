using Velmora.Engine;
using Velmora.Tables;
using Xunit;

namespace Velmora.Tests;

public sealed class QuayTests : IDisposable
{
    public void Dispose() => Statics.PutBack();

    const int equipment = 7, hat = 7010;

    [Fact]
    public void WhatDoesntFitIntoTheBagWaitsOnTheQuay()
    {
        using var harbour = Harbour.Grown(20, "mira");
        harbour.Edit(role =>
        {
            var worn = role["equipment"].Where(piece => piece.Int(2) != 0).ToArray();
            role["equipment"] =
                JsonValue.ListOf(worn.Concat(Enumerable.Range(1, 399)
                .Select(number => JsonValue.List(10_000 + number, hat, 0, 1, 0, 0, 0, 0, 0, 0, JsonValue.List()))));
            role["mails"] = JsonValue.List(JsonValue.List(900, 0, 1, 1, JsonValue.List(JsonValue.List(equipment, hat, 3)),
                JsonValue.List(), 4_000_000_000, "", "", ""));
        });
        JsonValue Call(string method, JsonValue? args = null) => harbour["mira"].Call(method, args ?? JsonValue.List())[1];
        // One of three fits; the captain hears of the others.
        Assert.Single(Call("watch_email", [900])[1]);
        Assert.Equal("[[7,7010,1],[7,7010,1]]", Call("temp_bag").ToString());
        Assert.Contains(harbour["mira"].Pushes, push => push == "sync_multicast [6,1]");
        Assert.Empty(Call("temp_bag_receive", [0, 0]));
        // Two are sold, and everything comes.
        Call("sell", [JsonValue.List(JsonValue.List(equipment, 10_001, 1), JsonValue.List(equipment, 10_002, 1))]);
        Assert.Equal((2, 0), (Call("temp_bag_receive", [0, 1]).Count, Call("temp_bag").Count));
    }

    [Fact]
    public void WhoeverHasKeptThingsForYearsStillGetsHisLists()
    {
        const int many = 30_000, badge = 28, strap = 31101, worn = 4, level = 6;
        using var harbour = Harbour.Grown(30, "mira");
        harbour.Edit(role =>
        {
            for (var number = 1; number <= many; number++)
            {
                role["badges"].Add(JsonValue.List(badge, strap, 1, many + number, 0, 1, number == many ? 1 : 0, 0));
                role.TryAdd("left", JsonValue.List());
                role["left"].Add(JsonValue.List(equipment, hat, 1));
            }
        });
        var badges = harbour["mira"].Call("badge_list")[1];
        Assert.Equal((3, 1), (badges.Count(one => one.Int(worn) != 0), badges.Count(one => one.Int(level) != 0)));
        // What is fetched makes room for the next.
        Assert.Equal(1000, harbour["mira"].Call("temp_bag")[1].Count);
        var fetched = harbour["mira"].Call("temp_bag_receive", [0, 1])[1].Count;
        Assert.Equal((1000, many - fetched), (harbour["mira"].Call("temp_bag")[1].Count,
            harbour.Look(server => server.Store[$"players/{harbour.Ids["mira"]}"]["left"].Count)));
    }

    [Fact]
    public void WhatIsMadeByHandIsThereAtOnce()
    {
        const int gem = 3, lampheart = 5001, part = 17;
        using var harbour = Harbour.Grown(40, "mira");
        RealTables.Load();
        var parts = DataTableMgr.Instance.GetTreasureFragmentArrayTable(lampheart)!.Fragments;
        harbour.Edit(role =>
        {
            role["gems"] = JsonValue.ListOf(Enumerable.Range(10_000, BagRules.MostGems)
                .Select(number => JsonValue.List(number, lampheart, 0, 0, JsonValue.List(0, 0, 0))));
            role["gem parts"] = JsonValue.ListOf(parts.Select(id => JsonValue.List(part, id, 1)));
        });
        Assert.Single(harbour["mira"].Call("snatch_treasure_combine", JsonValue.List(lampheart, 1))[1][1]);
        Assert.DoesNotContain(harbour["mira"].Call("temp_bag", JsonValue.List())[1], left => left.Int(0) == gem);
    }
}
