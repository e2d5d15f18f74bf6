using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class TowerTests : TestGame
{
    [Fact]
    public void ScriptsSayWhatALandingLooksLike()
    {
        var lua = GameMgr.Instance.LuaMgr = new Lua(path => path.StartsWith("TowerClimbing", StringComparison.Ordinal) ? """
            LuaTowerName_1 = { Normal = "Planks", Broken = "Bridge", Top = "Lantern", Bg1 = "Boat", Bg2 = "Clouds", Bg3 = "Rain", BgTop = "Feast" }
            LuaTowerPos_1 = { Normal = Vector3(1, 0, 0), TowerSelf = Vector3(0, 2, 0) }
            """ : null);
        var (scene, steps, people) = (new Scene("wick"), Player.TowerMgr, new Node("Triggers"));
        string[] names = ["Planks", "Bridge", "Lantern", "Boat", "Clouds", "Rain", "Feast", "Better Planks"];
        foreach (var name in names) scene.Add(new(name));
        string Seen() => string.Join(", ", scene.Roots.SkipLast(1).Where(piece => piece.Active).Select(piece => piece.Name));
        steps.InitScene(scene);
        foreach (var (level, seen) in new[] { (0, "Planks, Boat"), (1, "Planks, Clouds"), (2, "Bridge, Rain"), (99, "Lantern, Feast") })
        {
            steps.AlignScene(level);
            Assert.Equal((seen, level), (Seen(), steps.CurrentTowerData.CurrentLevel));
        }
        steps.AlignScene(0);
        Assert.Equal(new(1, 2, 0), scene.Roots[0].LocalPosition);

        // They may change it while somebody stands there.
        lua.Run("""
            local steps = GameMgr.Instance.LocalPlayerInfo.TowerMgr
            steps.PosNormal, steps.NameNormal = Vector3(5, 0, 0), "Better Planks"
            steps.PosTowerTriggers = Vector3(0, 0, 9)
            steps:SetCurrentTowerInfo()
            steps:AlignScene(3)
            """);
        Assert.Equal((new(5, 2, 0), new(0, 0, 9)), (scene.Roots[^1].LocalPosition, people.LocalPosition));
    }

    [Fact]
    public void EachTowerHasItsOwnLandings()
    {
        var steps = Player.TowerMgr;
        steps.CurrentTowerData.TowerItems[0].Flags = 2;
        steps.Type = 2;
        steps.CurrentTowerData.TowerItems[6].Flags = 3;
        Assert.Equal((2007, 5), (steps.CurrentTowerData.GetLevelByID(2007)?.LevelID, steps.FlageCount));
    }
}
