using Velmora.Engine;
using Velmora.Game;
using Velmora.Tables;
using Velmora.Tests;

namespace Velmora.Bench;

/// <summary>
/// What a change in the crew's balance does to fights: heroes who have grown with their level, against what waits for them there.
/// </summary>
static class Balance
{
    const int fights = 100, foes = 22010000, enemies = 20, bosses = 10;

    const int scene = 7, oneField = 100, threeFields = 101;

    sealed class Setting : TestGame
    {
        public Setting()
        {
            RandomBattles.Prepare();
            DataMgr.Instance.GetAllMaps()[threeFields] = MapItemData.CreateMapItems(
                JsonText.Read($$"""{ "id": {{threeFields}}, "battle": [{ "field": 1 }, { "field": 2 }, { "field": 3 }] }"""))![0];
        }
    }

    [Bench("balance", "what a change in the crew's balance does to its fights")]
    internal static void Run()
    {
        using var setting = new Setting();
        int[] heroes = [.. DataTableMgr.Instance.Rows<RoleTable>().Select(role => role.id).Where(id => id is >= 9000 and < 9500).Order()];
        Console.WriteLine("  level      enemies         three waves       boss and two      heroes");
        foreach (var level in new[] { 1, 5, 10, 20, 30, 45, 60, 80, 99 })
        {
            PlayerActor Hero(BattleRandom chance)
            {
                var hero = PlayerActor.CreatePlayerActor(heroes[chance.NextInt(0, heroes.Length - 1)], level);
                (hero.Star, hero.Quality) = (Math.Max(hero.Star, 1 + level / 20), Math.Min(1 + level / 5, 24));
                for (var seq = 0; seq < hero.SkillInSeq.Length; seq++)
                    if (hero.SkillInSeq[seq] is { } skill) skill.Level = Math.Max(level - seq switch { 1 => 19, 2 => 39, _ => 0 }, 1);
                return hero;
            }
            PlayerActor Foe(int place) => PlayerActor.Npc(foes + place * 100 + level)!;
            Console.WriteLine($"  {level,5}"
                + Fight(Hero, chance => [.. Enumerable.Range(0, 5).Select(_ => Foe(chance.NextInt(0, enemies - 1)))])
                + Fight(Hero, chance => [.. Enumerable.Range(0, 12).Select(_ => Foe(chance.NextInt(0, enemies - 1)))], threeFields)
                + Fight(Hero, chance => [Foe(enemies + chance.NextInt(0, bosses - 1)), Foe(chance.NextInt(0, enemies - 1)),
                    Foe(chance.NextInt(0, enemies - 1))])
                + Fight(Hero, chance => [.. Enumerable.Range(0, 5).Select(_ => Hero(chance))]));
        }
    }

    static string Fight(Func<BattleRandom, PlayerActor> hero, Func<BattleRandom, List<PlayerActor>> others, int stage = oneField)
    {
        var (won, seconds) = (0, 0f);
        for (var number = 1; number <= fights; number++)
        {
            var chance = new BattleRandom(number);
            var info = new LogicBattleStartInfo(scene, stage, offline: true)
            {
                overrideLeftFighters = Team([.. Enumerable.Range(0, 5).Select(_ => hero(chance))], 5),
                overrideRightFighters = Team(others(chance), stage == oneField ? 5 : 4),
            };
            var fought = Fought.Live(info, number);
            if (fought.Record.ResultCode > 0) won++;
            seconds += fought.FightingTime;
        }
        return $"   {100 * won / fights,3} % in {seconds / fights,4:0} s";
    }

    static List<LogicBattleFighterStartInfo> Team(List<PlayerActor> team, int inWave) =>
        [.. team.Select((one, i) => new LogicBattleFighterStartInfo(one) { wave = i / inWave, isCaptain = i % inWave == 0 })];
}
