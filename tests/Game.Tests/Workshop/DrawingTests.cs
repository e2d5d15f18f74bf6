using System.Numerics;
using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

/// <summary>Line-ups at random, for the fights of the workshop.</summary>
public sealed class DrawingTests : TestGame
{
    static readonly SimulateRandomCfg cfg = SimulateRandomCfg.Instance;
    readonly JsonValue settings = Config("simulate_cfg");

    internal static JsonValue Config(string name) =>
        JsonText.Read(File.ReadAllBytes(Path.Combine(RealTables.Checkout(AppContext.BaseDirectory), $"content/config/{name}.json")), name);

    public DrawingTests()
    {
        RealTables.Load();
        cfg.Read(settings);
    }

    [Fact]
    public void SettingsAreListsAndWhatIsLeftOutHasItsDefault()
    {
        var json = settings.Copy();
        (json["out_interval"], json["enable_random_gem_bless"]) = ([3], [2]);
        foreach (var key in new[] { "equip_buffs", "adjutant_slot_level_range", "relation_gem_first" }) json.Remove(key);
        json["role_id_pool"].Add(77);
        SimulateRandomCfg.running_test_dungeon_id = 12;
        var read = new SimulateRandomCfg();
        read.Read(json);
        Assert.Equal((5, 90001, 12), (read.SimulateOutInterval, read.SceneId, read.DungeonId));
        Assert.Equal((false, false), (read.EnableRandomGemBless, read.RelationGemFirst));
        Assert.Equal((null, 0, 0, 5), (read.EquipBuffs, read.MinAdjutantSlotLevel, read.MaxAdjutantSlotLevel, read.MaxDefActorCount));
        // Somebody unknown neither protects nor heals.
        Assert.Contains(77, read.RoldIdsExceptDefRec);
        Assert.True(!read.DefRoleIds.Contains(77) && read.DefRoleIds.Length > 0 && read.RecRoleIds.Length > 0);

        json.Remove("team_count");
        Assert.Contains("team_count", Assert.Throws<JsonException>(() => new SimulateRandomCfg().Read(json)).Message);
        json = settings.Copy();
        json["role_id_pool"] = [9001, 9002];
        cfg.Read(json);
        Assert.Contains("role_id_pool", Assert.Throws<InvalidOperationException>(() => new SimulateRandomProcess(1).RandomTeam()).Message);
    }

    [Fact]
    public void ALineUpKeepsToTheLimitsAndComesBackFromItsSnapshot()
    {
        var (draw, broken, crystals) = (new SimulateRandomProcess(3), 0, 0);
        for (var i = 0; i < 10; i++)
        {
            using var team = draw.RandomTeam();
            Assert.Equal(5, team.actors.Select(hero => hero.ID).Distinct().Count());
            Assert.Single(team.StartFighters, fighter => fighter.isCaptain);
            Assert.Same(team.StartFighters, team.StartFighters);
            var cabins = team.actors.SelectMany(hero => hero.AdjutantData!.CurAdjutantCabinItems!);
            var mates = cabins.Select(cabin => cabin!.AdjutantFellow!).ToArray();
            Assert.Equal(25, mates.Concat(team.actors).DistinctBy(hero => hero.ID).Count());
            foreach (var hero in team.actors)
            {
                Assert.InRange(hero.Level, cfg.MinRoleLevel, cfg.MaxRoleLevel);
                Assert.InRange(hero.Star, cfg.MinRoleStar, cfg.MaxRoleStar);
                Assert.InRange(hero.SkillInSeq[3]!.Level, cfg.MinSkill4Level, cfg.MaxSkill4Level);
                Assert.Equal(6, hero.EquipmentNew!.CurEquipItem.Count(piece => piece is { EquipRefineCount: <= 12 }));
                foreach (var piece in hero.EquipmentNew.CurEquipItem.OfType<EquipItemNew>())
                {
                    var refined = piece.EquipRefineCount >= 3;
                    Assert.Equal(refined ? 4 : 0, piece.EnchantData.BuffLevelDic.Count);
                    Assert.InRange(piece.BreakthroughLevel, 0, refined ? cfg.MaxEquipBreakLevel : 0);
                    (broken, crystals) = (broken + piece.BreakthroughLevel, crystals + piece.EnchantData.BuffLevelDic.Count);
                }
                if (cfg.GetRoleRelationGemId(hero.ID) is > 0 and var bound) Assert.Equal(bound, hero.Gem!.ID);
            }
            var back = BattleShareData.ParseTeamData(JsonText.Read(team.ToTeamData().ToString()), out var captain);
            Assert.Equal(team.captainId, captain);
            foreach (var (hero, same) in team.actors.Zip(back))
                Assert.Equal((hero.Life, hero.Attack, hero.MagicDefense), (same.Life, same.Attack, same.MagicDefense));
        }
        Assert.True(broken > 0 && crystals > 0);
        // The same seed draws the same.
        static string Drawn() => new SimulateRandomProcess(8).RandomTeam().ToTeamData().ToString();
        Assert.Equal(Drawn(), Drawn());
    }

    [Fact]
    public void ChoicesAreDrawnFromWhatThereIs()
    {
        var draw = new SimulateRandomProcess(1);
        Assert.Equal([7, 8, 9], draw.RandomSelectMultiFromIntArray([7, 8, 9], 5));
        Assert.Equal([7, 8, 9], draw.RandomSelectMultiFromIntArray([7, 8, 9], 3).Order());
        Assert.Equal(2, draw.RandomSelectPairArrayWithLimitKeys([[1, 5], [2, 5], [3, 5], [4, 5]], [1, 3, 4], 2).Length);
        Assert.Equal([1, 1, 7, 8, 20], new[] { 0, 5, 39, 40, 300 }.Select(draw.GetMaxEquipRefineCountOfLevel));
        List<int> list = [1, 2, 3];
        SimulateRandomProcess.MergeSet(list, [3, 4, 4]);
        SimulateRandomProcess.IntersectSet(list, [2, 3, 4]);
        SimulateRandomProcess.SubSet(list, [3]);
        Assert.Equal([2, 4], list);
    }

    [Fact]
    public void FightsOnAllCoresEndAsAlone()
    {
        RandomBattles.Prepare();
        var draw = new SimulateRandomProcess(4);
        JsonValue[] teams = [.. Enumerable.Range(0, 4).Select(_ => draw.RandomTeam().ToTeamData())];
        Rounds.Pair[] pairs = [.. Enumerable.Range(0, 24).Select(i => new Rounds.Pair(i % 4, (i + 1 + i / 4 % 3) % 4, i + 1))];
        var alone = pairs.Select(pair => Rounds.FightAll(teams, [pair], 7, 100)[0]).ToArray();
        Assert.Equal(alone, Rounds.FightAll(teams, pairs, 7, 100));
        Assert.Equal(2, alone.Select(end => end.Won).Distinct().Count());
    }

    [Fact]
    public void TheFightThatComesWithTheGameCanBeRead()
    {
        var record = CheckRecord.Read(Config("debug_data"));
        var start = record.Recorder.StartInfo;
        Assert.Equal((5, 5, false), (start.overrideLeftFighters!.Count, start.overrideRightFighters!.Count, record.IsForeign));
    }

    [Fact]
    public void ATeamKeepsItsFiveLatestDefeats()
    {
        var team = new SimulateTeamInfo { rank = 150 };
        for (var enemy = 1; enemy <= 6; enemy++) team.AddLatestFailedBattle(enemy, 0, 0, 0);
        Assert.Equal((0, 2), (team.latestFailedBattleIdx, team.rankLevel));
        Assert.Equal([6, 2, 3, 4, 5], team.latestFailedBattles.Select(lost => lost[0]));
    }

    [Fact]
    public void EventsOfAFightNameItsFighters()
    {
        RandomBattles.Prepare();
        var info = RandomBattles.FiveAgainstFive(1);
        PlayerActor[] Side(List<LogicBattleFighterStartInfo>? side) => [.. side!.Select(fighter => fighter.Hero)];
        var (left, right) = (Side(info.overrideLeftFighters), Side(info.overrideRightFighters));
        var told = new SimulateBattleInfo { mLeftActors = left, mRightActors = right };
        Assert.Equal("[[],[],-1,-1,0,null]", new SimulateBattleInfo().ToJson().ToString());
        Assert.Equal("[0,-12500,2]", SimulateBattleInfo.Vector3ToJson(new(0.00005f, -1.25f, 0.00025f), 10000).ToString());
        Assert.Equal(new Vector3(-1.25f, 0, 2), SimulateBattleInfo.Vector3FromJson([-12500, 0, 20000], 10000));

        var battle = new LogicBattle(info);
        battle.Start(1);
        while (battle.FighterMgr.AllFighters.Count < 10) battle.Update(LogicBattle.fixed_delta_time);
        var last = battle.FighterMgr.AllFighters.Find(fighter => fighter.Actor == told.mRightActors[2])!;
        told.Record(last, 4, SimulateRecordType.Spawn, new[] { Vector3.One, Vector3.UnitZ });
        Assert.Equal("[[7,4,0,[[10000,10000,10000],[0,0,10000]]]]", told.RecordsToJson().ToString());
        battle.Clear();
    }
}
