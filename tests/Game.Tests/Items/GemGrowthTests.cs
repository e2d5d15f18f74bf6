using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class GemGrowthTests : TestGame
{
    public GemGrowthTests() => RealTables.Load();

    /// <summary>Nobody pays for a level that takes something away.</summary>
    [Fact]
    public void EachLevelMakesEveryGemStronger()
    {
        foreach (var kind in DataTableMgr.Instance.Rows<TreasureAttrFellowTable>())
            for (var level = 1; level < kind.data.Count; level++)
            {
                var (before, after) = (new GemItem(kind.id, level - 1, 0), new GemItem(kind.id, level, 0));
                Assert.All([after.MainAttrType, after.FightAttrType, .. before.OtherAttrDic.Keys],
                    attribute => Assert.True(after.GetAttr(attribute) >= before.GetAttr(attribute), $"{kind.id}+{level}: {attribute}"));
                Assert.True(after.FightPower > before.FightPower, $"{kind.id}+{level}: power");
            }
    }

    [Fact]
    public void BlessingsGoFurtherWithEveryTenthLevelOfTheCaptain()
    {
        const int lampheart = 5001;
        var gem = new GemItem(lampheart, 0, 0);
        var reached = 0;
        for (var level = 10; level <= Player.MaxLevel; level += 10)
        {
            Player.Level = (ushort)level;
            Assert.True(gem.MaxBlessMainAttr > reached, $"level {level}");
            reached = gem.MaxBlessMainAttr;
        }
        Assert.NotEqual(0, reached);
    }
}
