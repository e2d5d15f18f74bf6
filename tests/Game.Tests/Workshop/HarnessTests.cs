using Velmora.Game;
using Xunit;
using static Velmora.Tests.Rows;

namespace Velmora.Tests;

/// <summary>Who comes to a test battle, and what skills add up to.</summary>
public sealed class HarnessTests : Crew
{
    [Fact]
    public void WavesAreWrittenAsNumbers()
    {
        var harness = new BattleTest { Left = "9001, 9002;;9003" };
        Assert.Equal("9001,9002;;9003", harness.Left);
        Assert.Throws<FormatException>(() => harness.Left = "somebody");
        Assert.Equal((false, true), (BattleTest.IsNpcID(10000), BattleTest.IsNpcID(10001)));
        var hero = harness.Make(Bo);
        Assert.Equal((1, 1), (hero.Level, hero.Quality));
        (harness.autoLevel, harness.autoStar, harness.autoQuality) = (30, 2, 4);
        hero = harness.Make(Bo);
        Assert.Equal((30, 2, 4), (hero.Level, hero.Star, hero.Quality));
    }

    [Fact]
    public void StrokesOfASkillAddUpToTheWhole()
    {
        const int attack = (int)SkillActionFrameEventType.FE_Attack;
        static ActionEventTable.ActionEventParam Stroke(string param) => new() { EventType = attack, Params = param };
        static ActionEventTable Skill(int id, params string[] strokes) => new() { id = id, ActionEventList = [.. strokes.Select(Stroke)] };
        const string most = """{"damage":6000}""", rest = """{"damage":2000,"repeatcount":2}""";
        Put(Skill(1, most, rest), Skill(2, """{"damage":9000}"""), Skill(3, "{}"), Skill(4));
        using var log = new Said();
        BattleTest.CheckDamage();
        Assert.Equal("以下技能伤害数据可能存在问题：\r\n        2:9000\r\n\n以下技能伤害数据为0：\r\n        3:0\r\n        4:0\r\n", log.Text);
    }
}
