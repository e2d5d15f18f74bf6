using Velmora.Engine;
using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

/// <summary>What players have tried with clients of their own.</summary>
public sealed class NothingForNothingTests
{
    const int mate = 9001, absent = 9059, tale = 200;

    [Fact]
    public void AClientThatLiesGainsNothing()
    {
        using var harbour = Harbour.Grown(40, "mira");
        var mira = harbour["mira"];
        mira.Call("create_nickname", ["Mira"]);
        string Kept() => harbour.Look(server => $"{server.Store[$"players/{harbour.Ids["mira"]}"]}");
        var before = Kept();
        Assert.All(new (string, JsonValue)[]
        {
            // Another name for nothing.
            ("create_nickname", ["Bird"]),
            // Skills that nobody has, or that fall; nothing told; all of it counted as growth.
            ("up_fellow_skill", [mate, [0, 0, 0, 0, 1_000_000]]), ("up_fellow_skill", [mate, [1, -1, 0, 0]]),
            ("up_fellow_exp_more", [mate, JsonValue.List()]), ("auto_fellow_level", [mate, 1, 0, JsonValue.List(), 0]),
            ("up_fellow_exp_more", [mate, [[tale, -5]]]),
            // One hero many times, somebody who isn't aboard, nobody at all.
            ("start_scene", [1, 10001, 1000102, 5, JsonValue.ListOf(Enumerable.Repeat((JsonValue)mate, 2000))]),
            ("start_scene", [1, 10001, 1000102, 5, [mate, mate]]), ("start_scene", [1, 10001, 1000102, 5, [absent]]),
            ("start_scene", [1, 10001, 1000102, 5, [0, 0, 0, 0, 0]]),
            ("sell", [[[2, tale, -1]]]), ("item_use", [2, tale, int.MinValue, mate]), ("treasure_split", JsonValue.List()),
        }, trial => Assert.Equal((trial.Item1, true), (trial.Item1, mira.Call(trial.Item1, trial.Item2).Int(0) != 0)));
        Assert.Equal(before, Kept());

        // Numbers out of the air open no harbours, which would take seconds and stay for ever.
        Assert.Equal("[0,[]]", mira.Call("getAllianceCommonInfo", [9_990_001]).ToString());
        Assert.False(harbour.Look(server => server.Store.Has("guilds/999")));
        Assert.Equal(21, mira.Call("friends_ask", [99_990_001]).Int(0));
        // What is kept has to be read again.
        var deep = Enumerable.Range(0, 100).Aggregate(JsonValue.List(), (inside, _) => JsonValue.List(inside));
        Assert.Equal(21, mira.Call("get_system_config", [deep]).Int(0));

        // Power is believed as far as it can be true.
        Assert.Equal(0, mira.Call("update_might", [int.MaxValue]).Int(0));
        Assert.InRange(harbour.Look(server => server.Store[$"players/{harbour.Ids["mira"]}"]["record"].Int("might")), 1, 100_000);
        // Whoever never pays leaves one order behind.
        var orders = Enumerable.Range(0, 20).Select(_ => mira.Call("get_recharge_credits_orderID", [2, false, "{}"])[1].Text(0));
        Assert.Single(orders.Distinct());
    }

    [Fact]
    public void NobodyShutsTheMailboxOfSomebodyElse()
    {
        using var harbour = Harbour.Grown(40, "wren", "ottie", Harbour.GameMaster);
        Assert.Equal(0, harbour["wren"].Call("alliance_create", ["Whelks", 1, 101, 2]).Int(0));
        Assert.Equal(0, harbour["ottie"].Call("alliance_req", harbour["wren"].Call("alliance_info")[1][0].Long(0)).Int(0));
        var before = harbour["ottie"].Call("email_list")[1].Count;
        // Only whole words upset anybody.
        var sent = Enumerable.Range(0, 50).Count(_ => harbour["wren"].Call("alliance_send_email", ["Hello all, and mind the shells"]).Int(0) == 0);
        Assert.Equal((3, before + 3), (sent, harbour["ottie"].Call("email_list")[1].Count));
        Assert.Equal(16, harbour["wren"].Call("alliance_send_email", ["Go to hell"]).Int(0));

        // A full box goes on taking letters, and keeps gifts longest.
        var master = harbour[Harbour.GameMaster];
        master.Call("add_gm_email", [0, 0, [[1, 1, 100]], JsonValue.List(), "Idony", "A gift", "For you"]);
        for (var i = 0; i < 150; i++) master.Call("add_gm_email", [0, 0, JsonValue.List(), JsonValue.List(), "Idony", "Again", "And again"]);
        var letters = master.Call("email_list")[1];
        Assert.Equal(100, letters.Count);
        Assert.Contains(letters, letter => letter.Text(7) == "A gift");
    }

    [Fact]
    public void EveryMethodSaysWhatItTakes() => Assert.All(
        Registry.Of<MethodAttribute>().Where(entry => entry.Type.Assembly == typeof(Services).Assembly), entry =>
        Assert.Equal((((MethodAttribute)entry.Attribute).Name, entry.Method!.Method.GetParameters()[1].Name == "_"),
            (((MethodAttribute)entry.Attribute).Name, ((MethodAttribute)entry.Attribute).Takes.Length == 0)));
}
