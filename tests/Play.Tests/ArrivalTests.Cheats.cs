using Velmora.Engine;
using Velmora.Server;
using Velmora.Tables;
using Xunit;
using Handler = Velmora.Server.Handler;

namespace Velmora.Tests;

// Just before a deal is made for the first time, others try to get more out of it. All that they do is taken back.
partial class ArrivalTests
{
    /// <summary>One of these resets is free, and gives less.</summary>
    static readonly string[] alsoFree = ["fellow_reset"];
    /// <summary>Whoever did no harm in a fight has spent one of the day's tries on it.</summary>
    static readonly string[] alsoFought = ["gold_scene_fight_over", "experience_scene_fight_over"];

    /// <summary>
    /// Nobody gets for nothing what costs something, or more than is given to everybody: no stranger, nobody with an empty purse, and
    /// nobody with damaged arguments. Nothing that is sent makes a rule fail.
    /// </summary>
    void Cheat(GameServer game, Server.Session session, string name, JsonValue args, Handler rule)
    {
        const int luck = 50_000;
        var honest = Try(game, session, args, rule);
        if (honest.Code != 0) return;
        if (Try(game, new(game, null!), args, rule).Code != Refusal.NotLoggedIn) wrong.Add($"{name} is open to strangers");
        if (honest.Costs && Try(game, session, args, rule, Rob) is { Code: 0, Costs: false, Brings: true })
            wrong.Add($"{name} {args} needs no money");
        foreach (var damaged in Damaged(args))
        {
            var (code, costs, brings, counts, gain) = Try(game, session, damaged, rule);
            if (code == Refusal.Failed) wrong.Add($"{name} {damaged} fails");
            if (code == 0 && brings && !costs && !alsoFree.Contains(name) && (honest.Costs || gain > honest.Gain * 2 + luck))
                wrong.Add($"{name} {damaged} brings something for nothing");
            if (code == 0 && counts && !brings && !costs && !alsoFought.Contains(name))
                wrong.Add($"{name} {damaged} does nothing and counts as done");
        }
    }

    /// <summary>Takes all that another day has.</summary>
    static void Tomorrow(Func<JsonValue> call)
    {
        const int plenty = 12;
        ServerTime.Ahead += TimeSpan.FromDays(1);
        try { for (var times = 0; times < plenty && Code(call()) == 0; times++) { } }
        catch (Refusal) { }
        finally { ServerTime.Ahead -= TimeSpan.FromDays(1); }
    }

    static void Rob(Server.Session session)
    {
        var owned = session.Belongings;
        foreach (var id in Moneys(session.Tables)) owned.Pay(money, id, owned.Count(money, id));
        session.Role["items"] = JsonValue.List();
    }

    /// <param name="Counts">For a task.</param>
    /// <param name="Gain">How many pieces of anything have come.</param>
    readonly record struct Outcome(int Code, bool Costs, bool Brings, bool Counts, double Gain);

    static Outcome Try(GameServer game, Server.Session session, JsonValue args, Handler rule, Action<Server.Session>? first = null)
    {
        var result = new Outcome { Code = Refusal.Failed };
        try
        {
            game.Run(_ =>
            {
                first?.Invoke(session);
                var (before, tasks) = (OnServer(session), $"{session.Role["tasks"]["ever"]}");
                var code = Code(rule(session, args));
                var after = OnServer(session);
                result = new(code, Costs(before, after), Brings(before, after), tasks != $"{session.Role["tasks"]["ever"]}",
                    Gain(before, after));
                throw new Undone();
            });
        }
        catch (Undone) { }
        catch (Refusal refused) { result = new() { Code = refused.Code }; }
        catch (Exception) { }
        return result;
    }

    static double Gain(Dictionary<string, string> before, Dictionary<string, string> after) => after.Sum(goods =>
        !before.TryGetValue(goods.Key, out var was) ? double.TryParse(goods.Value, out var all) ? all : 1
        : double.TryParse(goods.Value, out var now) && double.TryParse(was, out var had) ? Math.Max(now - had, 0) : 0);

    /// <summary>One argument is another one: below 0, beyond all numbers, nothing, or everything twice.</summary>
    static IEnumerable<JsonValue> Damaged(JsonValue args)
    {
        if (args.Kind != JsonKind.List) return args.IsNone ? [] : Others(args);
        return Enumerable.Range(0, args.Count).SelectMany(place => Others(args[place]).Select(other =>
        {
            var damaged = args.Copy();
            damaged[place] = other;
            return damaged;
        }));
    }
    static IEnumerable<JsonValue> Others(JsonValue arg) => arg.Kind != JsonKind.List
        ? [0, -1, int.MinValue, int.MaxValue, "0", JsonValue.List()]
        : [JsonValue.List(), 0, JsonValue.ListOf(arg.Concat(arg).Select(one => one.Copy())), .. Damaged(arg)];

    /// <summary>A fight as it is begun and reported: won, or as a beginner could have fought it.</summary>
    /// <param name="Harm">Where it isn't goods that a victory brings.</param>
    sealed record Boast(string Begin, Func<JsonValue> Args, string End, Func<JsonValue, bool, JsonValue> Report, Func<double>? Harm = null);

    /// <summary>
    /// Whoever reports a victory for which his crew is far too weak gets no more than for a defeat. A strong one gets what he has won.
    /// </summary>
    [Fact]
    public void NobodyIsPaidForAVictoryThatHisCrewCannotWin()
    {
        BeginAs("Boaster");
        JsonValue Ask(string method, JsonValue args) => Session.Server.Methods[method](Session, args);
        JsonValue Crew() => JsonValue.ListOf(Session.Role["teams"][0][3].Select(place => place[0].Copy()));
        static JsonValue Won(bool won) => won ? 1 : 0;
        tried.UnionWith(Methods.Value);

        JsonValue Loft(int great) => Ask("loft_info", [great])[1][6][0];
        Boast Day(string name, int stage) =>
            new(name + "fight", () => [stage], name + "fight_over", (_, won) => [stage, won ? 100 : 22, 9000]);
        static JsonValue Whole(int count) => JsonValue.ListOf(Enumerable.Repeat((JsonValue)10_000, count));
        const int chapter = 10006, storm = 1000605, door = 50001, part = 500101;
        var (place, rival, sea, letter) = (0, 0L, 0, 0);
        const int ballroom = 1, hall = 80001, host = 8000101;
        Boast[] boasts =
        [
            new("start_scene", () => [chapters, chapter, storm, 0, Crew()], "balance_scene",
                (begun, won) => [chapters, chapter, storm, 3, Won(won), begun[0][0], Crew(), JsonValue.Null]),
            new("start_challenge_scene", () => [doors, door, door * 100 + 5, 0, Crew()], "end_challenge_scene",
                (begun, won) => [doors, door, door * 100 + 5, 3, Won(won), begun[0][0], Crew()]),
            Day("gold_scene_", 6), Day("experience_scene_", 6), Day("global_gold_scene_", 13), Day("global_res_scene_", 5),
            .. new[] { 0, 1 }.Select(great => new Boast("loft_fight", () =>
            {
                (place, rival) = (Loft(great).Int(0), Loft(great).Long(1));
                return [great, place, rival];
            }, "loft_end", (begun, won) => [great, place, begun[0], Won(won)])),
            new("snatch_treasure_enter_scene",
                () => [part, 1, 0, Crew(), Ask("snatch_match_oppo", JsonValue.List())[1].Pairs.First().Value[0][0]],
                "snatch_treasure_end_scene", (begun, won) => [part, begun[0], Won(won)]),
            new("tower_enter_scene", () => [1, 1040, Crew()], "tower_end_scene", (begun, won) => [1, 1040, Crew(), 3, Won(won), begun[0]]),
            new("badge_game_enter_scene", () =>
            {
                Ask("badge_game_choose_level", [2, 2]);
                Session.Role["dark isles"]["isles"]["2"] = JsonValue.List(2, 0, 0, 0L, 0, 0);
                return [201];
            }, "badge_game_fight_over", (_, won) => won ? [] : [1]),
            new("sea_cards_fight", () =>
            {
                Ask("sea_cards", []);
                var cards = Session.Role["sea cards"]["cards"];
                for (var card = 0; card < cards.Count; card++) cards[card] = CardRules.Navy;
                return [place = Enumerable.Range(0, cards.Count).First(card => CardRules.Leads(CardRules.Start, card))];
            }, "sea_cards_fight_end", (begun, won) => [place, Won(won), begun[0]]),
            new("freight_start_fight", () =>
            {
                var ship = Ask("freight_sea_info", [])[1][4][0];
                return [19, 19001, 1900101, Crew(), ship.Int(0), ship.Long(1), ship.Int(3), 0];
            }, "freight_end_fight", (begun, won) => [19, 19001, 1900101, Won(won), begun[0], JsonValue.Null]),
            new("enter_scene_yuanzheng", () =>
            {
                sea = Ask("get_scene_yuanzheng", [0])[1].Pairs.Select(one => int.Parse(one.Key))
                    .First(scene => Code(Ask("get_scene_yuanzheng", [scene])) == 0);
                return [18, sea, sea * 100 + 1, Crew()];
            }, "end_scene_yuanzheng", (begun, won) => [18, sea, sea * 100 + 1, Won(won), 0, JsonValue.List(0, 0, 0, 0, 0), begun[0],
                JsonValue.Null, JsonValue.ListOf(Crew().Select(hero => JsonValue.List(hero.Copy(), 1_000_000))), 0]),
            new("explore_get_map_info", () => [], "explore_on_move", (_, won) =>
            {
                foreach (var point in Session.Role["chart"]["map"])
                    point[0] = Tables.Rows<ExploreEventTable>().First(row => row.EventName == ChartRules.Foe).id;
                var to = ChartRules.Places(Tables)[ChartRules.WaysFrom(ChartRules.Start)[0]];
                return [JsonValue.List(to[0], to[1]), JsonValue.List(won ? 0 : 1)];
            }),
            new("ship_activity_update_step_up", () =>
            {
                letter = Ask("get_user_ship_activity", [-1])[1][0][6].Int(0);
                Ask("ship_activity_begin", [letter]);
                ServerTime.Ahead += TimeSpan.FromMinutes(1);
                return [letter, 4, JsonValue.List(Crew(), Whole(5), Whole(Tables.GetShipActivityTable(letter)!.NPCList.Length), [], [])];
            }, "ship_activity_over", (_, won) => [letter, JsonValue.List(Won(won))]),
            new("alliance_enter_scene", () =>
            {
                Ask("alliance_req", [Ask("alliance_list", [1])[1][0][0].Long(0)]);
                Ask("alliance_scene_list", []);
                Session.Guild.Kept["halls"] = JsonValue.Map();
                Session.Guild.Kept["halls"][$"{ballroom}"] = new()
                {
                    ["scene"] = hall, ["since"] = ServerTime.Now, ["harm"] = JsonValue.Map(),
                    ["rooms"] = JsonValue.List(1_000_000, 1_000_000),
                };
                return [ballroom, hall, host, Crew()];
            }, "alliance_end_scene", (begun, won) => [ballroom, hall, host, 1, Crew(), begun, 5000, 0, 0,
                JsonValue.List(JsonValue.List(Tables.GetSceneMonsterTable(host)!.Items[0].MonstersCaptain, won ? 0 : 9770)), 1],
                () => -Session.Guild.Kept["halls"][$"{ballroom}"]["rooms"].Sum(left => left.Int())),
        ];
        foreach (var boast in boasts)
        {
            double Gain(int level, bool won) => Fought(boast, level, won, Ask);
            var (lost, told, earned) = (Gain(1, false), Gain(1, true), Gain(70, true));
            if (told > lost * 1.01) wrong.Add($"{boast.End}: a beginner gets {told} for a victory, {lost} for a defeat");
            if (earned <= lost) wrong.Add($"{boast.End}: a strong crew gets {earned} for a victory, {lost} for a defeat");
        }
        Assert.True(wrong.Count == 0, string.Join('\n', wrong));
    }

    Server.Session Session => field ??= services.Look(game => game.Sessions.Single(session => session.AtPlay));
    /// <summary>One for all fights, as every server has: two would read the same places at the same time.</summary>
    Referee Referee => field ??= new(Session.Server, World.Platform.Folders.BuiltIn);
    static readonly Lazy<string[]> Methods =
        new(() => [.. Registry.Of<MethodAttribute>().Select(found => ((MethodAttribute)found.Attribute).Name)]);

    /// <returns>What the end has brought; all of it is taken back.</returns>
    double Fought(Boast boast, int level, bool won, Func<string, JsonValue, JsonValue> ask)
    {
        var (gain, now) = (0.0, ServerTime.Ahead);
        try
        {
            services.Look<int>(game =>
            {
                game.Referee = Referee;
                var crew = MadeUp.Role(Tables, -1, level, 3);
                foreach (var what in (string[])["heroes", "equipment", "teams", "gems"]) Session.Role[what] = crew[what].Copy();
                var begun = ask(boast.Begin, boast.Args());
                ServerTime.Ahead += TimeSpan.FromMinutes(2);
                if (Code(begun) != 0) wrong.Add($"{boast.Begin}: {begun}");
                var (before, tasks, harm) = (OnServer(Session), $"{Session.Role["tasks"]["ever"]}", boast.Harm?.Invoke());
                var args = boast.Report(begun[1], won);
                // Of some fights only victories are told.
                var refused = (boast.End != "badge_game_fight_over" || won) && Code(ask(boast.End, args)) != 0;
                if (refused && tasks != $"{Session.Role["tasks"]["ever"]}") wrong.Add($"{boast.End}: refused, but counts for a task");
                gain = boast.Harm?.Invoke() - harm ?? Gain(before, OnServer(Session));
                throw new Undone();
            });
        }
        catch (Undone) { }
        catch (Refusal refused) when (!won || level == 1) { _ = refused; }
        catch (Refusal refused) { wrong.Add($"{boast.End}: {refused}"); }
        finally
        {
            Session.Server.Referee = null;
            ServerTime.Ahead = now;
        }
        return gain;
    }
}
