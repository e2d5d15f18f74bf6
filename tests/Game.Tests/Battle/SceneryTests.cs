/*
 * Checks that a battle's scenery loads with its map, picks the right camera and is gone after
 * Dispose, even when loading is still under way. Bring supplies small packages and map 5, Battle
 * starts a fight without fighters on it, and Host passes the battle's loading and camera calls on
 * to a BattleScenery. The last test loads the same map through MapManager, with no battle at all.
 */
using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class SceneryTests : ResourceTest
{
    const string box = "<page><box name='Thing'/></page>";

    sealed class Host : IBattleListener
    {
        public BattleScenery? Scenery;
        /// <summary>
        /// The scenery is made here, so ChooseCamera relies on StartLoad having been called first.
        /// Until then IsLoading is false.
        /// </summary>
        void IBattleListener.StartLoad(LogicBattle battle) => (Scenery = new(battle)).StartLoad();
        bool IBattleListener.IsLoading => Scenery is { IsLoading: true };
        void IBattleListener.ChooseCamera(BattleInfo wave) => Scenery!.ChooseCamera(wave);
    }

    void Bring()
    {
        packages.Add("map_scene/forest_01",
            "scenes/forest.xml=<page><box name='CameraContainer'><box name='Camera'><Camera/></box></box><box name='RealTimeLight'/></page>",
                "scenes/fog.xml=<page><box name='CameraContainer'/></page>")
            .Add("fight-effect", $"EFX_TransitionBattle.xml={box}").Add("ship", $"ship.xml={box}");
        Begin();
        // Forest_01.U3D has to find the package map_scene/forest_01 in spite of case and ending.
        // The preload and the prefab "lost" name nothing that was packed, and loading must still
        // finish.
        DataMgr.Instance.GetAllMaps()[5] = MapItemData.CreateMapItems(JsonText.Read("""
            { "id": 5, "levelname": "forest", "bundlename": "Forest_01.U3D", "addlevel": "fog", "addlevelbundle": "forest_01", "preload": "nothing:there", "camera_group": 5,
              "battle": [{ "field": 1, "prefab_before_interlude": "ship", "prefab_post_battle": "lost" }] }
            """))![0];
        // Id 1 is there twice. The battle takes the entry with forceField, fov 40, while
        // MapManager's camera lookup gives the first, fov 30.
        DataMgr.Instance.GetAllMaps()[5].cameraConfigs = [new() { id = 1, fov = 30 }, new() { id = 2 },
            new() { id = 1, fov = 40, forceField = true, fieldSize = new(8, 4, 16) }];
    }

    LogicBattle Battle(Host host)
    {
        Bring();
        var battle = new LogicBattle(new LogicBattleStartInfo(0, 5, offline: true)
        {
            overrideLeftFighters = [], overrideRightFighters = [],
        }, host);
        battle.Start(1);
        return battle;
    }

    [Fact]
    public void ABattleWaitsForItsMapAndLeavesNothingBehind()
    {
        var host = new Host();
        var battle = Battle(host);
        Until(() =>
        {
            // The condition itself drives the battle, one step for each look, for nothing else
            // here updates it.
            battle.Update(LogicBattle.fixed_delta_time);
            return battle.CurrentState == LogicBattleStateType.Battle;
        });
        var scenery = host.Scenery!;
        // 40 and 8 come from the third camera entry, and the ship is loaded but not shown.
        Assert.Equal((40, 8, false),
            (scenery.CurrentMapCameraConfig!.fov, scenery.ForcedField!.Size.X, scenery.Animation("ship")!.Active));
        Assert.Single(scenery.CameraContainer!.Find("Camera")!.Children);
        Assert.NotNull(World.Scenes.Find("fog"));
        scenery.Dispose();
        Frames(3);
        Assert.True(World.Scenes.Find("forest") is null && World.Scenes.Find("fog") is null && scenery.Animation("ship") is null);
    }

    [Fact]
    public void WhatComesAfterTheEndGoesAtOnce()
    {
        var host = new Host();
        var battle = Battle(host);
        battle.Update(LogicBattle.fixed_delta_time);
        // One step has begun the loading, and Dispose comes before its end. What arrives
        // afterwards must not stay in the world.
        host.Scenery!.Dispose();
        Until(() => !host.Scenery.IsLoading);
        Frames(3);
        Assert.Null(World.Scenes.Find("forest"));
    }

    [Fact]
    public void AScriptLooksAtAMapWithoutAFight()
    {
        Bring();
        var map = new MapManager();
        Run(map.LoadMapData(5));
        Assert.Equal((true, 5, "forest", 1), (map.IsLoaded, map.CurrentID, map.CurrentScene.Name, map.BattleCount));
        // The added scene's own CameraContainer is switched off.
        Assert.Equal((30, false), (map.GetCameraOfFiled(1)!.fov,
            World.Scenes.Find("fog")!.Roots.Single(root => root.Name == "CameraContainer").Active));
        map.UnloadScene();
        // Whoever leaves again at once finds nothing of it later.
        World.Run(map.LoadMapData(5));
        Frames();
        map.Dispose();
        // Waits until nothing is being loaded any more, so that a scene arriving late would be
        // noticed.
        Until(() => !manager.IsLoading);
        Frames(3);
        Assert.True(World.Scenes.Find("forest") is null && World.Scenes.Find("fog") is null && map is { IsLoaded: false, Data: null });
    }
}
