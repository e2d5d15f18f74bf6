using System.Numerics;
using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public class MapTests : TestGame
{
    static MapItemData Map(string more) =>
        MapItemData.CreateMapItems(JsonText.Read($$"""{ "id": 7, "levelname": "field_a"{{more}} }"""))![0];

    [Fact]
    public void A_map_needs_only_its_scene()
    {
        var map = Map("");
        Assert.Equal((7, "field_a.u3d", "field_a", 2, "triggers_field_a", 5, 1, -1), (map.id, map.bundlename, map.lightmap,
            map.lightmapcount, map.triggername, map.maxHeroCount, map.minHeroCount, map.cameraGroup));
        Assert.Null(map.additionLevelBundleName);
    }

    [Theory]
    [InlineData(""" , "assist": ["9001", "9002", "9003"], "maxhero": 5 """, 2, 1, 0)]
    [InlineData(""" , "assist": ["9001", "9002", "9003"], "maxhero": 1, "captain": "9002" """, 1, 1, 9002)]
    [InlineData(""" , "assist": [], "minhero": 0, "captain": "9002" """, 5, 1, 0)]
    [InlineData(""" , "assist": ["9001"], "minhero": 0 """, 4, 0, 0)]
    public void HeroesOfTheMapTakePlaces(string record, int most, int least, int captain)
    {
        var map = Map(record);
        Assert.Equal((most, least, captain), (map.maxHeroCount, map.minHeroCount, map.assistCaptain));
    }

    [Fact]
    public void NumbersAreReadAsWholeOnes()
    {
        var map = Map(""" , "maxtime": 90.5, "disable_abort": true, "startcamera": [1250, 300, -475, 3000, 18000, 50, 35] """);
        Assert.Equal((90, false, 35), (map.maxTime, map.disableAbort, map.startCameraFov));
        Assert.Equal((new(12.5f, 3, -4.75f), new(30, 180, 0.5f)), (map.startCameraPosition, map.startCameraAngles));
    }

    [Fact]
    public void OneRecordServesSeveralIdsAndABadOneKeepsWhatWasRead()
    {
        var maps = MapItemData.CreateMapItems(
            JsonText.Read("""{ "id": [101, 102], "levelname": "field_a", "assist": ["nobody"], "maxtime": 9 }"""))!;
        Assert.Equal([101, 102], maps.Select(map => map.id));
        Assert.All(maps, map => Assert.Equal(("field_a", 0f), (map.levelname, map.maxTime)));
    }

    [Fact]
    public void A_camera_keeps_its_way_from_the_middle_of_the_field()
    {
        // At the side of the field, ten away and two above a point one above the ground.
        var camera = new MapCameraConfig(JsonText.Read("""
            { "id": 1, "fov": "30", "lock_mode": "3", "shake": 2, "position": ["10", "3", "4"], "angles": ["11.309932", "270", "0"],
              "field_center": ["0", "2", "0"], "field_size": ["10", "4", "20"], "field_forward": ["0", "0", "2"], "field_up": ["0", "1", "0"] }
            """));
        Assert.Equal(3, camera.lockMode);
        Assert.False(camera.enableShake);
        Assert.True(Vector3.Distance(new(10, 2, 0), camera.offset) < 0.001f, $"{camera.offset}");
    }

    [Fact]
    public void A_field_has_a_camera_in_each_group()
    {
        var cameras = new SceneCameraConfig();
        foreach (var (id, group) in new[] { (5, 1), (5, 0), (6, 3) }) cameras.AddCameraConfig(new() { id = id, groupID = group });
        cameras.AddCameraConfig(new() { id = 5, groupID = 1, fov = 40 });
        Assert.Equal((3, 3), (cameras.cameraConfigs!.Length, cameras.maxGroupId));
        Assert.Equal(0, cameras.GetCameraConfigById(5, -2)!.groupID);
        Assert.Equal(40, cameras.GetCameraConfigById(5, 9)!.fov);
        Assert.Null(cameras.GetCameraConfigById(7, 0));
    }
}
