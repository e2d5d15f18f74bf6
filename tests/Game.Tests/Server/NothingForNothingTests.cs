using Velmora.Engine;
using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

/// <summary>What players have tried with clients of their own.</summary>
public sealed class NothingForNothingTests
{
    const int mate = 9001, absent = 9059, tale = 200, stars = 4, skills = 6;

    [Fact]
    public void AClientThatLiesGainsNothing()
    {
        using var harbour = Harbour.Grown(40, "mira");
        var mira = harbour["mira"];
        mira.Call("create_nickname", ["Mira"]);
        var ship = harbour.Look(server =>
        {
            var role = server.Store[$"players/{harbour.Ids["mira"]}"];
            (role["record"]["change_nickname_times"], role["record"]["credits"], role["record"]["golds"]) = (1, 199, 10_000_000);
            role["ships"][0][0][stars] = role["ships"][0][0][skills][0].Int(1);
            return role["ships"][0][0].Copy();
        });
        string Kept() => harbour.Look(server => $"{server.Store[$"players/{harbour.Ids["mira"]}"]}");
        var before = Kept();
        Assert.All(new (string, JsonValue)[]
        {
            // Another name for nothing, or for less than it costs; a line that no field holds.
            ("create_nickname", ["Bird"]), ("change_nickname", ["Bird"]), ("gs_chat", [1, new string('a', 41), 0]),
            // A ship's skill above her stars.
            ("ship_skill_levelup", [ship.Int(0), ship[skills][0].Int(0), ship.Int(stars) + 1]),
            // Skills that nobody has, or that fall; nothing told; all of it counted as growth.
            ("up_fellow_skill", [mate, [0, 0, 0, 0, 1_000_000]]), ("up_fellow_skill", [mate, [1, -1, 0, 0]]),
            ("up_fellow_exp_more", [mate, JsonValue.List()]), ("auto_fellow_level", [mate, 1, 0, JsonValue.List(), 0]),
            ("up_fellow_exp_more", [mate, [[tale, -5]]]),
            // One hero many times, somebody who isn't aboard, nobody at all.
            ("start_scene", [1, 10001, 1000102, 5, JsonValue.ListOf(Enumerable.Repeat((JsonValue)mate, 2000))]),
            ("start_scene", [1, 10001, 1000102, 5, [mate, mate]]), ("start_scene", [1, 10001, 1000102, 5, [absent]]),
            ("start_scene", [1, 10001, 1000102, 5, [0, 0, 0, 0, 0]]),
            // Two of what a box holds many of.
            ("choose_chest_item", [35, 421, [[2, 202, 2]]]),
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

    static JsonValue Numbers(params IEnumerable<int> numbers) => JsonValue.ListOf(numbers.Select(number => (JsonValue)number));

    [Fact]
    public void WhoeverWasNotInTheFightIsNeitherHealedNorTaught()
    {
        const int whole = 1_000_000, sea = 18001, first = 1800101, chapter = 10001, stage = 1000101;
        int[] team = [9010, mate, 9008, 9004, 9007];
        using var harbour = Harbour.Grown(40, "mira");
        harbour.WaitFor(DayOfWeek.Wednesday);
        var mira = harbour["mira"];
        T Role<T>(Func<JsonValue, T> question) => harbour.Look(server => question(server.Store[$"players/{harbour.Ids["mira"]}"]));
        Role(role => (role["record"]["vip_level"], role["record"]["credits"]) = (10, 5000));

        JsonValue Begin(int fight, params int[] heroes) => mira.Call("enter_scene_yuanzheng", [18, sea, fight, Numbers(heroes)])[1][0];
        int End(int fight, int won, JsonValue token, Func<int, int> life) => mira.Call("end_scene_yuanzheng", [18, sea, fight, won, 0,
            Numbers(0, 0, 0, 0, 0), token, JsonValue.Null, JsonValue.ListOf(team.Select(hero => JsonValue.List(hero, life(hero)))), 0]).Int(0);
        mira.Call("get_scene_yuanzheng", [sea]);
        End(first, 0, Begin(first, team), hero => hero == team[0] ? whole : 0);
        End(first, 0, Begin(first, team[0]), _ => whole);
        Assert.Equal([whole, 0, 0, 0, 0], Role(role => role["expedition"]["seas"][$"{sea}"]["fleet"].Single()[2].Select(life => life.Int()).ToArray()));

        // A fight of the last voyage opens no box of the next one.
        for (var fight = first; fight < first + 5; fight++) Assert.Equal(0, End(fight, 1, Begin(fight, team), _ => whole));
        var last = Begin(first + 5, team);
        Assert.Equal(0, mira.Call("scene_yuanzheng_reset", [sea]).Int(0));
        Assert.NotEqual(0, End(first + 5, 1, last, _ => whole));

        // Those who sail have fought, whoever is named.
        var away = Role(role => role["heroes"].Select(hero => hero.Int(0)).Except(People.Crew(role).Heroes.Select(hero => hero.Int(0))).First());
        var begun = mira.Call("start_scene", [1, chapter, stage, 6, Numbers(away)]);
        Assert.Equal(0, begun.Int(0));
        var token = begun[1][0][0];
        harbour.Ahead += TimeSpan.FromSeconds(30);
        var won = mira.Call("balance_scene", [1, chapter, stage, 3, 1, token]);
        Assert.Equal(0, won.Int(0));
        Assert.DoesNotContain($"[{away},", won[1].ToString());
    }

    [Fact]
    public void EachHallOfAGuildHasItsOwnTries()
    {
        const int hall = 80001, room = 8000101, spent = 258;
        using var harbour = Harbour.Grown(60, "wren");
        var wren = harbour["wren"];
        var guild = wren.Call("alliance_create", ["Whelks", 1, 101, 2])[1][1].Long(0);
        harbour.Look(server => server.Store[$"guilds/{guild}"]["stores"] = 5000);
        Assert.Equal((0, 0), (wren.Call("alliance_open_scene", [1, hall]).Int(0), wren.Call("alliance_open_scene", [2, hall + 3]).Int(0)));
        JsonValue Enter(int type) => wren.Call("alliance_enter_scene", [type, hall, room, Numbers(mate)]);
        var token = Enter(1)[1];
        // What is reported of one hall hurts nobody in another.
        Assert.Equal(0, wren.Call("alliance_end_scene", [2, hall, room, 1, JsonValue.List(), token, 5000, 0, 0,
            JsonValue.List(JsonValue.List(harbour.Look(server => server.Design.Tables.GetSceneMonsterTable(room)!.Items[0].MonstersCaptain), 0)), 1]).Int(0));
        Assert.Equal([true, false], harbour.Look(server =>
            server.Store[$"guilds/{guild}"]["halls"].Select(one => one["rooms"].Int(0) < 1_000_000).ToArray()));
        Assert.Equal([0, spent, spent], new[] { 2, 3, 1 }.Select(type => Enter(type).Int(0)));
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
        // Not even whoever throws away all that he has read loses one that he has not taken.
        foreach (var letter in letters) master.Call("update_email_status", [letter.Int(0)]);
        master.Call("delete_all_email");
        Assert.Contains(master.Call("email_list")[1], letter => letter.Text(7) == "A gift");
        for (var i = 0; i < 120; i++)
            master.Call("add_gm_email", [0, 0, [[1, 1, 100]], JsonValue.List(), "Idony", "Another gift", "For you"]);
        master.Call("add_gm_email", [0, 0, JsonValue.List(), JsonValue.List(), "Idony", "No gift", "But news"]);
        Assert.Equal(120, master.Call("email_list")[1].Count(letter => letter.Text(7) == "Another gift"));
        Assert.Contains(master.Call("email_list")[1], letter => letter.Text(7) == "No gift");
        Assert.Contains(master.Call("email_list")[1], letter => letter.Text(7) == "A gift");
    }

    [Fact]
    public void EveryMethodSaysWhatItTakes() => Assert.All(
        Registry.Of<MethodAttribute>().Where(entry => entry.Type.Assembly == typeof(Services).Assembly), entry =>
        Assert.True(entry.Method!.Method.GetParameters()[1].Name == "_" == (((MethodAttribute)entry.Attribute).Takes.Length == 0),
            $"{((MethodAttribute)entry.Attribute).Name}: its attribute says what it takes; if that is nothing, call its arguments _"));
}
