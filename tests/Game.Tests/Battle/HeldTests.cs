using Velmora.Engine;
using Velmora.Game;
using Velmora.Server;
using Velmora.Tables;
using Xunit;

namespace Velmora.Tests;

/// <summary>Fights as people have them: the same end comes of them when the server fights them again.</summary>
public sealed class HeldTests
{
    /// <summary>A slow picture, talk, bosses who introduce themselves, and a hand that gives orders and changes its mind.</summary>
    sealed class Somebody(BattleRandom chance) : IBattleListener
    {
        readonly int camera = chance.NextInt(0, 250), boss = chance.NextInt(0, 90), talk = chance.NextInt(1, 200);
        readonly bool hurries = chance.NextInt(0, 2) == 0;
        int shot, intro, talks;

        bool IBattleListener.IsCameraBusy => shot-- > 0;
        bool IBattleListener.IsShowBossIntro => intro-- > 0;
        bool IBattleListener.IsDoingDialog => talks-- > 0;
        bool IBattleListener.IsDoingScript => false;
        void IBattleListener.PerformStartCamera() => (shot, intro) = (camera, boss);
        void IBattleListener.PerformDialog(int id) => talks = talk;

        public void Play(LogicBattle battle)
        {
            if (battle.CurrentBattleField is not { CurrentState: LogicBattleFieldStateType.Fighting }) return;
            if (chance.NextInt(0, 300) == 0) battle.SwitchAutoMode();
            foreach (var hero in battle.FighterMgr.LeftGroup.ToArray())
                foreach (var skill in new[] { SkillType.Ultra, SkillType.Advance })
                    if (hero.CanDoSkill((int)skill) && (hurries || chance.NextInt(0, 40) == 0)) hero.ArrangeManualSkill((int)skill);
        }
    }

    /// <summary>FIGHTS=10000 tries as many.</summary>
    [Fact]
    public void AVictoryIsBelievedHoweverItWasFoughtAndNobodysElse()
    {
        using var setting = new RealFights();
        var tables = DataTableMgr.Instance;
        using var server = new GameServer(Wire.WireKeys.Own, design: new(given: tables));
        using var referee = new Referee(server, "");
        var scenes = tables.Rows<SceneSettingTable>().Where(row => row.type is SceneTypes.SCENE_TYPE_COMMON or SceneTypes.SCENE_TYPE_ELITE
            or SceneTypes.SCENE_TYPE_THE_WORLD_OF_ADVENTURE).ToArray();
        var fights = int.TryParse(Environment.GetEnvironmentVariable("FIGHTS"), out var asked) ? asked : 150;
        List<string> lost = [];
        var (won, unproven) = (0, 0);
        for (var number = 1; number <= fights; number++)
        {
            var chance = new BattleRandom(number);
            var scene = scenes[chance.NextInt(0, scenes.Length - 1)];
            var stages = tables.GetSceneTable(scene.id)!.Items.Keys.ToArray();
            var stage = stages[chance.NextInt(0, stages.Length - 1)];
            var crew = People.Muster(MadeUp.Role(tables, -number, Math.Max(1, scene.LowLevel + chance.NextInt(-8, 8)), 3));
            var battle = Fight(scene.id, stage, crew, chance);
            if (battle.BattleScore <= 0) continue;
            won++;
            var told = JsonText.Read(battle.Recorder.ToVerifyParams().ToString());
            var sides = new Encounter(scene.id, stage, crew);
            var stars = referee.Again(sides, told)?.Stars;
            if (stars != battle.BattleScore) lost.Add($"{number}: stage {stage}, {battle.BattleScore} stars, now {stars}");
            // A lesson changes the fight, so its record proves nothing.
            if (!referee.AtBest(sides).Any(fight => fight.Won)) unproven++;
        }
        Assert.True(won > fights / 3, $"{won} of {fights} were won");
        Assert.True(lost.Count == 0, $"{lost.Count} of {won} are not believed:\n{string.Join('\n', lost)}");
        Assert.Equal(0, unproven);

        // Another one's record proves nothing for a crew that is far too weak.
        var (chapter, last) = (10006, 1000610);
        var strong = Fight(chapter, last, People.Muster(MadeUp.Role(tables, -1, 60, 3)), new(1)).Recorder.ToVerifyParams();
        var weak = new Encounter(chapter, last, People.Muster(MadeUp.Role(tables, -1, 5, 3)));
        foreach (var proof in new[] { strong, JsonValue.Null, "won", [1, 300000, ["", "", "", "", [[0, 0, 0, 99, 0]]]] })
            Assert.Null(referee.Again(weak, proof));
        Assert.DoesNotContain(referee.AtBest(weak), fight => fight.Won);
    }

    static LogicBattle Fight(int scene, int stage, JsonValue crew, BattleRandom chance)
    {
        var heroes = BattleShareData.ParseTeamData(crew, out var captain);
        var player = new Somebody(chance);
        var battle = new LogicBattle(new LogicBattleStartInfo(scene, stage, heroes, null, captain, 0, false, 0, 0), player);
        battle.Start(chance.NextInt(1, int.MaxValue - 1));
        while (battle.CurrentState != LogicBattleStateType.End)
        {
            player.Play(battle);
            battle.Update(LogicBattle.fixed_delta_time);
        }
        return battle;
    }
}
