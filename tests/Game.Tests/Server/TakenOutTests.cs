using Velmora.Engine;
using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

public sealed class TakenOutTests
{
    /// <summary>What a grown captain owns, wears, sails or has been through.</summary>
    static readonly (string Table, int Row)[] gone =
    [
        ("scene_setting", 10001), ("scene_setting", 20001), ("role", 9001), ("equip", 7049), ("item", 25), ("role_treasure", 5001),
        ("badge", 31103), ("ship", 6001), ("global_res_scene", 1),
    ];

    static readonly string[] asking = ["info", "list", "status"];

    /// <summary>With which pages begin.</summary>
    static IEnumerable<(string Call, JsonValue Args)> Questions =>
    [
        ("get_scene_info", [1]), ("get_scene_info", [2]),
        .. from method in Calls.Methods
           where method.Value.Length == 0 && asking.Any(method.Key.EndsWith)
           select (method.Key, JsonValue.List()),
    ];

    /// <summary>Whoever had opened a chapter that was taken out saw no chapter any more.</summary>
    [Fact]
    public void WhatMakersTakeOutClosesNothingElse()
    {
        using var harbour = Harbour.Grown(60, "mira");
        string[] Ask()
        {
            harbour.Come("mira");
            return [.. Questions.Select(ask => $"{ask.Call} {Refusal.CodeOf(harbour["mira"].Call(ask.Call, ask.Args))}")];
        }
        var before = Ask();
        foreach (var (table, row) in gone) Assert.True(harbour.Look(server => server.Design.Tables.GetTableByName(table)!.Remove(row)));
        Assert.Equal(before, Ask());
    }

    /// <summary>What a captain carried had no price any more, and she never came home.</summary>
    [Fact]
    public void GoodsWithoutAPriceKeepNobodyAtSea()
    {
        using var harbour = Harbour.Grown(40, "anna");
        JsonValue Ask(string call, params JsonValue[] args) => harbour["anna"].Call($"shipping_trade_{call}", JsonValue.ListOf(args));
        var goods = Ask("first_fresh_goods_list")[1][0].Int(1);
        (int, bool) Look() => (Refusal.CodeOf(Ask("status")), harbour.Look(server =>
            server.Store[$"players/{harbour.Ids["anna"]}"]["trade"]["hold"].Any(lot => lot.Int(0) == goods)));
        Assert.Equal(0, Refusal.CodeOf(Ask("go", JsonValue.List(JsonValue.List(goods, 10)), 0, 1)));

        var all = harbour.Look(server => server.Design.Tables.GetTableByName("shipping_trade_items")!);
        Assert.True(all.Remove(goods, out var row));
        Assert.Equal((0, false), Look());
        all[goods] = row;
        Assert.Equal((0, true), Look());
        all.Remove(goods);
        foreach (var (call, args) in new (string, JsonValue[])[]
            { ("get_on_island", [1, 1]), ("go_on", [1]), ("get_on_island", [1, 2]), ("go_on", [2]), ("return", []),
                ("first_fresh_goods_list", []) })
        {
            harbour.Ahead += TimeSpan.FromMinutes(5);
            Assert.Equal((call, 0), (call, Refusal.CodeOf(Ask(call, args))));
        }
    }
}
