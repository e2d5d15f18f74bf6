using Velmora.Engine;
using Velmora.Game;
using Velmora.Server;
using Xunit;
using static Velmora.Game.GameEventIDs;

namespace Velmora.Tests;

/// <summary>Growing with the server's rules: both sides stay equal, and nothing is had for nothing.</summary>
public sealed class GrowthTests : Aboard
{
    const int fenna = 9001, partner = 9002, wanted = 9010, keepsakes = 10000, shortTale = 200, seaHeart = 25, skillPage = 27, firstMemento = 211;

    static readonly JsonValue role = JsonText.Read($$"""
        {
            "record": { "level": 60, "exp": 0, "golds": 1000000, "credits": 500, "stamina": 60, "energy": 100, "vip_level": 1 },
            "items": [[2, {{shortTale}}, 500], [6, {{fenna + keepsakes}}, 200], [6, {{wanted + keepsakes}}, 200], [2, {{firstMemento}}, 99], [2, {{firstMemento + 1}}, 99], [2, {{firstMemento + 2}}, 99], [2, {{seaHeart}}, 9], [2, {{skillPage}}, 50]],
            "equipment": [], "gems": [], "portraits": [], "teams": [],
            "heroes": [[{{fenna}}, 0, 1, 2, 0, 1, [1, 0, 0, 1], [], []], [{{partner}}, 0, 1, 1, 0, 1, [1, 0, 0, 1], [], []]]
        }
        """);

    public GrowthTests() : base(role) { }

    /// <summary>What the client believes is what the server keeps.</summary>
    void Same()
    {
        var kept = Kept();
        Assert.Equal((kept["record"].Int("golds"), kept["record"].Int("credits")), (Player.Gold, Player.Credit));
        Assert.Equal(kept["items"].Select(item => (item.Int(1), item.Int(2))).Order(),
            Player.Inventory.GetAllItems().Select(item => (item.ID, item.Count)).Order());
        foreach (var hero in kept["heroes"])
        {
            var own = (HeroPlayerActor)Player.FellowInventory.GetFellow(hero.Int(0))!;
            Assert.Equal($"[{hero[2]},{hero[3]},{hero[5]},{hero[6]}] {hero[1]}",
                $"[{own.Level},{own.Star},{own.Quality},{own.SkillLevelsToJson()}] {own.Exp}");
            foreach (var potential in hero[7]) Assert.Equal(potential.Int(1), own.PotentialData.GetAttr(potential.Int(0)));
        }
    }

    [Fact]
    public void AHeroGrowsInEveryWay()
    {
        var hero = (HeroPlayerActor)Player.FellowInventory.GetFellow(fenna)!;
        var power = hero.CompareCombatPower;
        Assert.Equal(0, Ask(hero.RequestStarUp, EID_FELLOW_STAR_UP));
        int[] Held() => [Player.Gold,
            .. new[] { shortTale, seaHeart, skillPage, firstMemento }.Select(item => Player.Inventory.GetItemQuantity(item))];
        var before = Held();
        Assert.Equal(0, Ask(() => hero.RequestUsePotion([new(shortTale) { Count = 400 }]), EID_USE_POTION));
        Same();
        Assert.True(hero.Level > 10);
        for (var i = 0; i < 3; i++) Assert.Equal(0, Ask(hero.RequestQualityUp, EID_UI_FELLOW_QUALITY_UP));
        Assert.Equal((4, 1), (hero.Quality, hero.AutoSkill03!.Level));
        Same();
        Assert.Equal(0, Ask(() => hero.RequestSkillUp([5, 0, 0, 2]), EID_UI_SKILLUP_REFRESH));
        Assert.Equal(0, Ask(() => hero.PotentialData.RequestAddPotential(1, 5, 1), EID_FELLOW_POTENTIAL_ACTIVE));
        Same();
        Assert.True(hero.CompareCombatPower > power * 3);
        Assert.Equal(0, Ask(() => Player.FellowInventory.RequestAddFellow(wanted), EID_UI_FELLOW_GET));
        // Keepsakes enough for another of him are left.
        Assert.Empty(Player.FellowInventory.GetFellowsNotHavaButSoulEnough());
        Same();

        Ask(() => { hero.ResetData.RequestBackData(0); return 0; }, EID_FELLOW_RESET_DATA);
        foreach (var kind in new[] { 1, 2, 3, 4 }) Assert.Equal(0, Ask(() => hero.RequestReset(kind, 2), EID_FELLOW_RESET));
        Assert.Equal((1, 1, 0), (hero.Level, hero.Quality, hero.PotentialData.Attack));
        // All that it has cost is back; only the star stays.
        Assert.Equal(before, Held());
        Same();
    }

    [Fact]
    public void WhatCannotBePaidIsRefusedAndChangesNothing()
    {
        var hero = (HeroPlayerActor)Player.FellowInventory.GetFellow(partner)!;
        var before = Kept().ToString();
        // The client would not even ask, so it is made to believe that it can.
        Player.Inventory.SetItem(partner + keepsakes, 6, 999);
        Assert.Equal(20, Ask(hero.RequestStarUp, EID_FELLOW_ANGLE_UP));
        Assert.Equal(22, Ask(hero.RequestQualityUp, EID_UI_FELLOW_QUALITY_UP));
        Assert.Equal(20, Ask(() => hero.RequestUsePotion([new(shortTale) { Count = 499 }, new(shortTale) { Count = 2 }]), EID_USE_POTION));
        Assert.Equal(22, Ask(() => hero.RequestSkillUp([1, 0, 0, 0]), EID_UI_SKILLUP_REFRESH));
        Assert.Equal(21, Ask(() => Player.Inventory.RequestSellItem([new(1, 7, 1)]), EID_SELL_FELLOW_FRAMEMENT));
        Assert.Equal(before, Kept().ToString());
    }

    /// <summary>Whatever is asked in whatever order: what is refused changes nothing, and nothing comes from nowhere.</summary>
    [Fact]
    public void ThousandsOfWildRequestsWinNothing()
    {
        var chance = new Random(5);
        int Any(params int[] from) => from[chance.Next(from.Length)];
        int Hero() => Any(fenna, fenna, partner, partner, wanted, 0, -1, 22010001);
        int Small() => chance.Next(12) == 0 ? Any(int.MaxValue, int.MinValue, 0, -3) : chance.Next(1, 7);
        JsonValue Tales() => JsonValue.ListOf(Enumerable.Range(0, chance.Next(3))
            .Select(_ => JsonValue.List(Any(shortTale, shortTale, seaHeart, 1), Small())));
        (string Method, Func<JsonValue> Args)[] calls =
        [
            ("add_fellow", () => [Hero()]), ("up_fellow_star", () => [Hero(), Small()]), ("grow_fellow", () => [Hero(), Small()]),
            ("up_fellow_exp_more", () => [Hero(), Tales()]),
            ("up_fellow_skill", () => [Hero(), JsonValue.List(Small() % 3, Small() % 2, 0, Small() % 3)]), ("buy_skill_point", () => []),
            ("potential_inspire", () => [Hero(), Small(), Small()]),
            ("fellow_reset", () => [Hero(), Small(), Any(1, 2)]), ("set_fellow_hero_relation", () => [Hero(), Hero()]),
            ("auto_up_fellow_list_lv", () => [JsonValue.List(Hero())]),
            ("sell", () => [JsonValue.List(JsonValue.List(Any(1, 2, 6, 7), Any(seaHeart, fenna + keepsakes, 1), Small()))]),
            ("item_use", () => [2, Any(shortTale, seaHeart), Small(), Hero()]),
        ];
        Server.Run(sessions =>
        {
            var session = sessions.Single();
            var done = new Dictionary<string, int>();
            for (var i = 0; i < 5000; i++)
            {
                var (method, make) = calls[chance.Next(calls.Length)];
                var (args, before) = (make(), Owned(session.Role));
                var answer = Server.Answer(session, method, args);
                var role = session.Role;
                if (answer.Kind != JsonKind.List && answer.Int() != 0) Assert.Equal((before, false), (Owned(role), answer.Int() == 4));
                else done[method] = done.GetValueOrDefault(method) + 1;
                Assert.DoesNotContain(role["items"], item => item.Int(2) < 1 || item.Int(1) == seaHeart && item.Int(2) > 9);
                Assert.True(role["record"].Int("golds") >= 0 && role["record"].Int("credits") is >= 0 and <= 500, $"{method} {args}");
            }
            Assert.Equal(calls.Length, done.Count);
        });

        static string Owned(JsonValue role) => $"{role["record"]} {role["items"]} {role["heroes"]}";
    }

    [Fact]
    public void TwoClientsCannotSpendTheSameGold()
    {
        Server.Run(sessions =>
        {
            var kept = sessions.Single().Role;
            (kept["record"]["golds"], kept["heroes"][0][2], kept["heroes"][0][6]) = (3 * 120 + 60, 60, JsonValue.List(1, 0, 0, 1));
        });
        var (calls, rule) = (0, Server.Methods["up_fellow_skill"]);
        Server.Methods["up_fellow_skill"] = (session, args) =>
        {
            calls++;
            return rule(session, args);
        };
        // The second client logs in as the same player; both send as fast as they can.
        using var other = new Stranger(Server.Port);
        other.Call("login", ["tester"]);
        for (var i = 0; i < 20; i++)
        {
            Client.DesCall("up_fellow_skill", [fenna, JsonValue.List(1, 0, 0, 0)], _ => { });
            other.Call("up_fellow_skill", [fenna, JsonValue.List(1, 0, 0, 0)]);
        }
        Until(() => calls == 40);
        // Levels 1 and 2 cost 120 and 240.
        var role = Kept();
        Assert.Equal((3, 60), (role["heroes"][0][6].Int(0), role["record"].Int("golds")));
    }

    [Fact]
    public void WhoeverGainsByAnotherKnowsAtOnce()
    {
        var (hero, friend) = (Player.FellowInventory.GetFellow(partner)!, Player.FellowInventory.GetFellow(fenna)!);
        Assert.Equal(0, Ask(hero.FellowRelation!.GetRelationItemById(fenna)!.RequestActiveRelation, EID_FELLOW_RELATION_ACTIVE_SUCCESS));
        var before = hero.CompareCombatPower;
        Assert.Equal(0, Ask(friend.RequestStarUp, EID_FELLOW_STAR_UP));
        Assert.True(hero.CompareCombatPower > before);

        Ask(() => { Player.FightTeamData.RequestTeamInfo(); return 0; }, EID_FTEAM_REQUESTINFO);
        Ask(() => { Player.FightTeamData.SwitchTeamMember(partner, 0); return 0; }, EID_FTEAM_FELLOWSWITCH);
        Told("line-up");
        Assert.Equal(0, Ask(() => hero.PotentialData!.RequestAddPotential(1, 5, 1), EID_FELLOW_POTENTIAL_ACTIVE));
        Told("potential");
        Assert.Equal(0, Ask(friend.RequestStarUp, EID_FELLOW_STAR_UP));
        Told("a friend's star");

        void Told(string what)
        {
            var told = Player.FightPower;
            Player.FightPowerDirty = true;
            Assert.Equal((what, Player.FightPower), (what, told));
        }
    }

    [Fact]
    public void AMateHelpsInTheServersCrewAsMuchAsOnHisPage()
    {
        var (hero, mate) = (Player.FellowInventory.GetFellow(partner)!, Player.FellowInventory.GetFellow(fenna)!);
        Ask(() => { Player.FightTeamData.RequestTeamInfo(); return 0; }, EID_FTEAM_REQUESTINFO);
        Ask(() => { Player.FightTeamData.SwitchTeamMember(partner, 0); return 0; }, EID_FTEAM_FELLOWSWITCH);
        Assert.Equal(0, Ask(() => mate.RequestUsePotion([new(shortTale) { Count = 400 }]), EID_USE_POTION));
        // The mate's bonds don't travel with her, so they must not count in the cabin.
        Assert.Equal(0, Ask(mate.FellowRelation!.GetRelationItemById(partner)!.RequestActiveRelation, EID_FELLOW_RELATION_ACTIVE_SUCCESS));
        var alone = hero.Life;
        Assert.Equal(0, Ask(() => hero.AdjutantData!.RequestEditCabin(0, 0, 0, fenna, 0), EID_ADJUTANT_FELLOW_CHANGE));
        var fighter = BattleShareData.ParseTeamData(People.Muster(Kept()), out _).Single();
        Assert.Equal((true, hero.Life, true), (hero.Life > alone, fighter.Life, BattleShareData.CompareActorAttr(hero, fighter)));
    }
}
