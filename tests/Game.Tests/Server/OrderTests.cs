using Velmora.Engine;
using Xunit;

namespace Velmora.Tests;

/// <summary>Every kind of order, cut off at each step, and everybody who wants something for nothing.</summary>
public sealed class OrderTests
{
    const int pack = 2, plain = 12, card = 22, carrier = 31, notThere = 21, unknown = 491, forged = 492, somebody = 493;

    static JsonValue Order(Sailor buyer, int offer) => buyer.Call("get_recharge_credits_orderID", [offer, false, "{}"])[1];

    static string? Pay(Harbour harbour, string order, object player, object price, string seal) =>
        Sailor.Read(harbour.Ports, $"shop/pay?order={order}&player={player}&price={price}&seal={seal}") is var answer
            && answer.Int("return_code") == 1 ? answer.Text("receipt") : null;
    static string? Pay(Harbour harbour, string who, JsonValue order) =>
        Pay(harbour, order.Text(0), harbour.Ids[who], order.Int(1), order.Text(2));

    static int Exchange(Sailor buyer, string? receipt) => buyer.Call("exchange_android", receipt ?? "").Int(0, 0);

    /// <summary>Glints, what has been paid in all, days of cards and of packages.</summary>
    static (int, int, int, int) Has(Harbour harbour, string who)
    {
        harbour.Come(who);
        var record = harbour[who].Record;
        int Days(string kind) =>
            harbour[who].Call(kind)[1].Pairs.Sum(one => (int)((one.Value[0].Long(1) - Velmora.Server.ServerTime.Now) / 86400) + 1);
        return (record.Int("credits"), record.Int("total_pay"), Days("month_card_status"), Days("month_card_status_xiaowo"));
    }

    public enum Cut { Nowhere, AfterOrder, AfterPaying, ServerGone, AfterExchange }

    [Theory]
    [InlineData(pack, 600, 300, 0, 0), InlineData(plain, 300, 300, 0, 0), InlineData(card, 680, 680, 30, 0),
        InlineData(carrier, 0, 0, 0, 31)]
    public void AnOrderIsDeliveredOnceWhereverItIsCutOff(int offer, int glints, int paid, int cards, int packages)
    {
        using var harbour = Harbour.Grown(20, "mira");
        foreach (var cut in Enum.GetValues<Cut>())
        {
            var before = Has(harbour, "mira");
            var order = Order(harbour["mira"], offer);
            // As long as nobody pays, there is one of a kind.
            Assert.Equal(order.ToString(), Order(harbour["mira"], offer).ToString());
            string? receipt = null;
            if (cut != Cut.AfterOrder) Assert.NotNull(receipt = Pay(harbour, "mira", order));
            // The server ends between two calls, too; the game always may.
            if (cut == Cut.ServerGone) harbour.Edit(_ => { });
            if (cut is Cut.Nowhere or Cut.AfterExchange) Assert.Equal(0, Exchange(harbour["mira"], receipt));
            if (cut == Cut.AfterExchange)
                Assert.Equal((receipt, 0, 0),
                (Pay(harbour, "mira", order), Exchange(harbour["mira"], receipt), Exchange(harbour["mira"], receipt)));

            // Of the first time there is something on top.
            var (extra, once) = (offer == pack && cut != Cut.Nowhere ? 300 : 0, cut == Cut.AfterOrder ? 0 : 1);
            var after = (before.Item1 + once * (glints - extra), before.Item2 + once * paid, before.Item3 + once * cards,
                before.Item4 + once * packages);
            Assert.Equal((cut, after), (cut, Has(harbour, "mira")));
            Assert.Equal((cut, after), (cut, Has(harbour, "mira")));
        }
        // The pelican tells of what came late.
        Assert.Equal(2, harbour["mira"].Call("email_list")[1].Count(letter => letter.Int(2) == 10));
    }

    [Fact]
    public void DaysOfACardThatNobodyFetchedFollowByLetterOnce()
    {
        using var harbour = Harbour.Grown(20, "mira");
        Assert.Equal(0, Exchange(harbour["mira"], Pay(harbour, "mira", Order(harbour["mira"], card))));
        Assert.Equal(0, harbour["mira"].Call("month_card_gift", [100 + card]).Int(0));
        JsonValue[] Letters()
        {
            harbour.Come("mira");
            return [.. harbour["mira"].Call("email_list")[1].Where(letter => (letter.Int(2), letter.Int(3)) == (1, 5)
                && letter[4].Any(gift => gift.Int(1) == (int)EItemID.STAMINA))];
        }
        harbour.Ahead = TimeSpan.FromDays(29);
        Assert.Empty(Letters());
        harbour.Ahead = TimeSpan.FromDays(30);
        Assert.Equal("[[1,2,2900],[1,3,870],[2,8,29]]", JsonValue.ListOf(Assert.Single(Letters())[4].OrderBy(gift => gift.Int(0))
            .ThenBy(gift => gift.Int(1)).Select(gift => gift.Copy())).ToString());
        Assert.Single(Letters());
    }

    [Fact]
    public void WhoWantsSomethingForNothingIsWrittenDownAndGetsNothing()
    {
        using var harbour = Harbour.Grown(20, "mira", "corvin");
        var (before, others) = (Has(harbour, "mira"), Has(harbour, "corvin"));
        var (order, seal) = (Order(harbour["mira"], pack), "0000");
        var (number, price, own, other) = (order.Text(0), order.Int(1), harbour.Ids["mira"], harbour.Ids["corvin"]);

        // At the shop: no such order, another price, a seal of one's own, somebody else's order.
        Assert.Equal([null, null, null, null, null, null], new[]
        {
            Pay(harbour, "0123456789abcdef", own, price, order.Text(2)), Pay(harbour, "../accounts", own, price, order.Text(2)),
                Pay(harbour, number, own, 1, order.Text(2)),
            Pay(harbour, number, own, 0, seal), Pay(harbour, number, own, price, seal), Pay(harbour, number, other, price, order.Text(2)),
        });
        // At the harbour: nothing was paid yet; then a receipt out of the air, and one that belongs to mira.
        Assert.Equal([forged, unknown, unknown], [Exchange(harbour["mira"], number + " " + seal), Exchange(harbour["mira"], "nonsense"),
            Exchange(harbour["mira"], "../accounts x")]);
        var receipt = Pay(harbour, "mira", order);
        Assert.Equal([forged, somebody], [Exchange(harbour["mira"], number + " " + seal), Exchange(harbour["corvin"], receipt)]);
        Assert.Equal([notThere, notThere],
            [harbour["mira"].Call("get_recharge_credits_orderID", [4881, false, ""]).Int(0, 0),
            harbour["mira"].Call("get_recharge_credits_orderID", [999, false, ""]).Int(0, 0)]);

        Assert.Equal(others, Has(harbour, "corvin"));
        Assert.Equal(11, harbour.Look(server => server.Store["refused payments"]["all"].Count));
        // One store wants to hear which order is finished; it gets nothing more either.
        Assert.Equal(somebody, harbour["corvin"].Call("app_store_exchange", ["harbour", receipt ?? ""]).Int(0, 0));
        Assert.EndsWith($"_{number}_{pack}", harbour["mira"].Call("app_store_exchange", ["harbour", receipt ?? ""])[1].Text("order"));
        // The honest one has it all the same.
        Assert.Equal(before.Item1 + 600, Has(harbour, "mira").Item1);
    }

    /// <param name="ahead">By so many days the clock was wrong when the card was bought.</param>
    [Theory]
    [InlineData(0), InlineData(400)]
    public void PatronsRiseBuyTheirChestsOnceAndClaimTheirCardsOnEachDay(int ahead)
    {
        using var harbour = Harbour.Grown(20, "mira");
        int Code(string method, JsonValue args) => harbour["mira"].Call(method, args) is { Kind: JsonKind.List } answer
            ? answer.Int(0) : 22;
        Assert.Equal((22, 0, 22, 21), (Code("buy_vip_package", 4881), Code("buy_vip_package", 4880), Code("buy_vip_package", 4880),
            Code("buy_vip_package", 411)));
        harbour.Ahead = TimeSpan.FromDays(ahead);
        Assert.Equal(0, Exchange(harbour["mira"], Pay(harbour, "mira", Order(harbour["mira"], card))));
        harbour.Ahead = default;
        // Whatever was pushed has come by the next answer.
        Assert.Equal(1, harbour["mira"].Call("month_card_status")[1].Count);
        Assert.Contains(harbour["mira"].Pushes, push => push.StartsWith("sync_send_month_card_info"));
        harbour.Come("mira");
        // 680 glints make a patron of the third level.
        Assert.Equal(3, harbour["mira"].Record.Int("vip_level"));
        Assert.Equal((0, 22, 22), (Code("buy_vip_package", 4883), Code("buy_vip_package", 4883), Code("buy_vip_package", 4884)));

        Assert.Equal((0, 22, 21),
            (Code("month_card_gift", [100 + card]), Code("month_card_gift", [100 + card]), Code("month_card_gift", [100 + 21])));
        var claimed = 1;
        for (var day = 1; day <= 32; day++)
        {
            harbour.Ahead += TimeSpan.FromDays(1);
            if (Code("month_card_gift", [100 + card]) == 0) claimed++;
        }
        Assert.Equal(30, claimed);
    }
}
