using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class ConditionTests : TestGame
{
    public ConditionTests()
    {
        static JsonValue Function(string name, JsonValue unlock, JsonValue announce, string tips = "") =>
            new()
            {
                ["Description"] = name, ["icon"] = "i", ["tips"] = tips, ["iconTxt"] = "t", ["open"] = 1, ["UnlockRequirements"] = unlock,
                ["conditions"] = announce,
            };
        Fill("function_open", new()
        {
            ["101"] = Function("Shop", [JsonValue.List(1, 20), JsonValue.List(7, 1)], [JsonValue.List(1, 10)], @"a\nb"),
            ["102"] = Function("Arena", [JsonValue.List(2, 0)], JsonValue.List(), @"c:\quest"),
            ["107"] = Function("Gems", [JsonValue.List(13, JsonValue.List(10101))], JsonValue.List()),
        });
        Fill("function_jump", new()
        {
            ["5"] = new() { ["ElementType"] = 2, ["ElementName"] = "", ["FunctionArgument"] = JsonValue.List(10101, 10102) },
            ["6"] = new() { ["ElementType"] = 1, ["ElementName"] = "", ["FunctionArgument"] = JsonValue.List(10102, 10103) },
        });
        Fill("unlock_required", new()
        {
            ["5"] = new()
            {
                ["RequiredDesc"] = "", ["AccessArgument"] = [JsonValue.List(1, 30), JsonValue.List(2, 45)],
                ["UnlockCondition"] = JsonValue.List(),
            },
        });
    }
    static void Fill(string table, JsonValue rows) => Assert.True(DataTableMgr.Instance.ConvertJsonData2Table(table, rows));

    [Fact]
    public void AFunctionOpensOnceAndForAll()
    {
        var functions = Player.FunctionOpen;
        var shop = functions.GetFunctionItem(FunctionID.Shop)!;
        Assert.Equal((false, false, "LV20,VIP1NOTICE_LOCK", "a\nb"), (shop.UnLocked(), shop.NeedShowTip(), shop.UnLockDes(), shop.Tip));
        Player.Level = 10;
        Assert.Same(shop, functions.TryGetShowTip());
        Player.Level = 20;
        Player.VIPLv = 1;
        Assert.True(functions.CheckFunction(FunctionID.Shop));
        Player.Level = 1;
        Assert.True(functions.CheckShopFunction(7));
        // Kinds that functions do not know, and stages that are not named, keep them closed; what no table knows is open.
        Assert.Equal((false, false, true),
            (functions.CheckFunction(FunctionID.Arena), functions.CheckFunction(FunctionID.Gem), functions.CheckFunction(999)));
        Assert.Equal(@"c:\quest", functions.GetFunctionItem(FunctionID.Arena)!.Tip);
    }

    [Fact]
    public void NewTablesTakeTheirPlaceAtOnce()
    {
        Assert.False(Player.FunctionOpen.CheckFunction(FunctionID.Arena));
        Fill("function_open", new());
        Assert.True(Player.FunctionOpen.CheckFunction(FunctionID.Arena));
    }

    [Fact]
    public void AnElementOfTheMapAsksForAllItsConditions()
    {
        var map = UnLockData.Instance;
        Assert.Equal((5, 6, 0, 10102),
            (map.GetMapIDBySceneID(10102), map.GetMapIDBySceneID(10103), map.GetMapIDBySceneID(7), map.GetSceneIDByMapID(6)));
        Player.Level = 35;
        var item = map.GetUnLockItemBySceneID(10101)!;
        Assert.Equal((false, "LV30,0NOTICE_STARNOTICE_LOCK"), (item.CheckEnterCondition(), item.GetEnterDes()));
        Assert.Equal((false, "NOTICE_LOCK"),
            (map.GetUnLockItemByMapID(6).CheckEnterCondition(), map.GetUnLockItemByMapID(6).GetEnterDes()));
        Assert.Null(map.GetUnLockItemBySceneID(7));
    }
}
