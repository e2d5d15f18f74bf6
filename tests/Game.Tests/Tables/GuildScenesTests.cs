using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class GuildScenesTests : TestGame
{
    [Fact]
    public void TheScriptsKnowTheBuffsOfAStage()
    {
        static int[][]? Buffs(int dungeon) => DataTableMgr.Instance.GetSceneAllianceBuffList(16, dungeon);
        Assert.Null(Buffs(3));
        GameMgr.Instance.LuaMgr = new Lua();
        Assert.Null(Buffs(3));
        GameMgr.Instance.LuaMgr.Run("""
            AllianceTableMgr = {}
            function AllianceTableMgr.GetSceneAllianceBuffList(scene, dungeon)
                if dungeon == 3 then return { { scene, 7 }, { dungeon } } end
                if dungeon == 4 then return { "none" } end
            end
            """);
        Assert.Equal([[16, 7], [3]], Buffs(3));
        Assert.Null(Buffs(4));
        Assert.Null(Buffs(5));
    }
}
