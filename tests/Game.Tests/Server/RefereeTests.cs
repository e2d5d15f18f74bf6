using Velmora.ContentBuilder;
using Velmora.Engine;
using Velmora.Game;
using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

/// <summary>Fights that are reported are fought again.</summary>
public sealed class RefereeTests : TestGame
{
    const int island = 15001, boss = 1500115;
    readonly List<Referee.Verdict> told = [];
    readonly GameServer server;
    readonly Referee referee;

    public RefereeTests()
    {
        RealTables.Load();
        Content content = new(Path.Combine(RealTables.Checkout(AppContext.BaseDirectory), "content"));
        foreach (var file in content.Files("config", "triggers_*.json"))
            DataMgr.Instance.triggers_map[Path.GetFileNameWithoutExtension(file)] = BattleTriggers.Read(content.Json(file));
        foreach (var map in Isles.Maps(content).Concat(ContentBuilder.DarkIsles.Maps(content)).Concat(Modes.Maps(content)))
            foreach (var item in MapItemData.CreateMapItems(map)!) DataMgr.Instance.GetAllMaps()[item.id] = item;
        server = new(Velmora.Wire.WireKeys.Own, design: new(given: Velmora.Tables.DataTableMgr.Instance));
        referee = new(server, "");
    }

    static JsonValue Crew(int level) => People.Muster(MadeUp.Role(Velmora.Tables.DataTableMgr.Instance, -1, level, 3));

    [Fact]
    public void AReportHoldsOnlyForTheCrewAndTheCourseThatItTells()
    {
        // The captain's own game fights with the crew that the server has told it.
        var crew = Crew(40);
        var record = LogicBattleSimulator.SimulateBattle(new(island, boss, BattleShareData.ParseTeamData(crew, out var captain), null,
            captain, 0, true, 0, 0), 5);
        Assert.True(record.ResultCode > 0);
        var proof = record.ToVerifyParams();
        void Report(JsonValue team, JsonValue how)
        {
            if (referee.Again(new(island, boss, team), JsonText.Read(how.ToString())) is { } fight) told.Add(fight);
        }

        var changed = proof.Copy();
        changed[1] = proof.Int(1) + 1;
        Report(crew, changed);
        Report(Crew(70), proof);
        Assert.Empty(told);
        Report(crew, proof);
        Assert.True(told is [{ Won: true, Milliseconds: > 1000 and < 90_000 }]);
    }

    [Fact]
    public void AReportedVictoryOverAnotherCaptainIsFoughtAgainToo()
    {
        const int regatta = 80010, stage = regatta * 100 + 1;
        PlayerActor[] left = BattleShareData.ParseTeamData(Crew(50), out var one),
            right = BattleShareData.ParseTeamData(Crew(30), out var other);
        var proof = LogicBattleSimulator.SimulateBattle(new(regatta, stage, left, right, one, other, true, 0, 0), 5).ToVerifyParams();
        foreach (var level in new[] { 75, 30 })
            if (referee.Again(new(regatta, stage, Crew(50), Crew(level)), JsonText.Read(proof.ToString())) is { } fight) told.Add(fight);
        // Whoever was stronger than that has not been beaten so.
        Assert.True(told is [{ Won: true }], string.Join(", ", told));
    }

    [Fact]
    public void HowACrewFaresAtABellIsKnownWithoutIt()
    {
        const int bells = 30004, supper = 3000401;
        foreach (var level in new[] { 10, 60 }) told.Add(referee.AtBest(new(bells, supper, Crew(level)), life: 1_000_000).First());
        Assert.True(told is [{ Share: > 0 and < 1, Milliseconds: > 29_000 }, { Share: 1, Milliseconds: < 29_000 }],
            string.Join(", ", told));
    }

    [Fact]
    public async Task WhatCannonsCanDoIsKnownBeforeTheyHaveSpoken()
    {
        const int kettle = 6001, ninth = 509;
        var letter = Velmora.Tables.DataTableMgr.Instance.GetShipActivityTable(ninth)!;
        List<Referee.Cannons> can = [];
        foreach (var level in new[] { 20, 45, 70 })
            await referee.Fire(letter, JsonText.Read(Crew(level).ToString()), kettle, 1, 45, can.Add);
        Assert.True(can is [{ Damage: > 0 and < 1 } weak, { Damage: var usual }, { Damage: >= 1, Seconds: > 5 } strong]
            && weak.Damage < usual && strong.Seconds < weak.Seconds, string.Join(", ", can));
    }

    /// <summary>Players choose by it whom they fight.</summary>
    [Fact]
    public void MadeUpCaptainsAreAsStrongAsTheySay()
    {
        foreach (var level in new[] { 10, 25, 40, 55, 70 })
            for (var number = 1; number <= 40; number++)
            {
                var role = MadeUp.Role(Velmora.Tables.DataTableMgr.Instance, -1, level, number);
                var power = BattleShareData.ParseTeamData(People.Muster(role), out _).Sum(hero => hero.CompareCombatPower);
                Assert.InRange(role["record"].Int("might") / (double)power, 0.93, 1.08);
            }
    }

    /// <summary>Both kinds of attack count in his power, and only one does anything.</summary>
    [Fact]
    public void WhatAHeroHasNoUseForChangesNoFight()
    {
        var crew = Crew(40);
        var usual = Referee.Decide(crew, Crew(41), 7);
        foreach (var (place, hero) in BattleShareData.ParseTeamData(crew, out _).Index())
            foreach (var attack in new[] { PlayerActor.Attr_Attack, PlayerActor.Attr_MagicAttack })
            {
                var other = crew.Copy();
                other[0][place][1][4] = JsonValue.List(JsonValue.List(attack, 250));
                Assert.Equal(hero.Uses(attack), Referee.Decide(other, Crew(41), 7) != usual);
            }
    }

    [Fact]
    public void WhoBringsTheWantedPowerWinsMostCavesOfTheDarkIsles()
    {
        var tables = Velmora.Tables.DataTableMgr.Instance;
        var captains = (from level in Enumerable.Range(10, 50) from number in Enumerable.Range(1, 9)
            select MadeUp.Role(tables, -1, level, number)).ToArray();
        foreach (var isle in tables.Rows<Velmora.Tables.TreasureGameIslandTable>())
        {
            var wanted = isle.data[isle.id]!.Might;
            var won = (from captain in captains.OrderBy(role => Math.Abs(role["record"].Int("might") - wanted)).Take(5)
                from cave in tables.Rows<Velmora.Tables.TreasureGameSceneTable>().Where(cave => cave.id / 100 == isle.id)
                let foes = JsonValue.List(JsonValue.ListOf(cave.Opponent[0].Select(foe => (JsonValue)foe)))
                let fights = referee.AtBest(new(12001, cave.FightScene, People.Muster(captain), foes), life: 1_000_000)
                select fights.First().Won ? 1 : 0).Average();
            Assert.True(won > 0.7, $"{isle.IslandName} wants {wanted}, and {won:p0} of the fights are won with it");
        }
    }

    [Fact]
    public void TheStrongerCrewWinsInTheLoft()
    {
        foreach (var (one, other) in new[] { (50, 30), (30, 50) })
            Assert.Equal(one > other, Referee.Decide(Crew(one), Crew(other), 7).Won);
    }

    /// <summary>At sea he begins with what the last fight has left him.</summary>
    [Fact]
    public void ACaptainsRageMayDecideAFight()
    {
        const int waters = 18002;
        int Won(int rage) => referee.AtBest(new(new Encounter(waters, waters * 100 + 6, Crew(45), Crew(53)) { Rage = rage }.Kept))
            .Count(fight => fight.Won);
        Assert.InRange(Won(3000), Won(0) + 1, 8);
    }

    /// <summary>The Regatta and Registry Waters lie at a place whose chapter lets foes come three at a time.</summary>
    [Theory, InlineData(80010), InlineData(18002)]
    public void AnotherCaptainsCrewComesAllAtOnce(int scene)
    {
        LogicBattle battle = new(Referee.Start(new(scene, scene * 100 + 1, Crew(40), Crew(40)), life: 1_000_000));
        var most = 0;
        Referee.Run(battle, 7, longest: 300, () => most = Math.Max(most,
            battle.FighterMgr.AllFighters.Count(foe => foe is { TeamSide: not 0, IsSpawned: true, IsAlive: true, SummonOwner: null })));
        Assert.Equal(5, most);
    }

    [Fact]
    public void WhoeverWatchesAVisitSeesWhatWasDecided()
    {
        const int arena = SceneData.SCENE_ID_ARENA;
        for (var chance = 1; chance <= 6; chance++)
        {
            PlayerActor[] left = BattleShareData.ParseTeamData(Crew(40), out var one),
                right = BattleShareData.ParseTeamData(Crew(40), out var other);
            var shown = LogicBattleSimulator.SimulateBattle(new(arena, arena * 100 + 1, left, right, one, other, true, 0,
                0) { isPlayingAutoBattle = true }, chance);
            Assert.Equal(Referee.Decide(Crew(40), Crew(40), chance).Won, shown.ResultCode > 0);
        }
    }

    public override void Dispose()
    {
        referee.Dispose();
        server.Dispose();
        base.Dispose();
    }
}
