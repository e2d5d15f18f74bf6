using System.Numerics;
using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class SceneLifeTests : TestGame
{
    [Fact]
    public void ShadowsGrowAsTheSunSinksAndGoWithWhoeverThrowsThem()
    {
        var sun = new Node("Sun").Add(new Light());
        var manager = new Node("Shadows").Add(new RealTimeShadowManager());
        var caster = new Node("Somebody") { LocalPosition = new(3, 0, 0) };
        caster.Add<AutoRealTimeShadow>();
        Board? Shadow() => manager.Node.Children.FirstOrDefault()?.Get<Board>();
        float Under(Vector3 from)
        {
            sun.Node.LocalRotation = Turn.Towards(-from, Vector3.UnitY);
            World.Step(0.1);
            return Shadow()!.Size.Y;
        }
        var (noon, evening) = (Under(new(0.1f, 1, 0)), Under(new(1, 0.5f, 0)));
        Assert.True(evening > noon * 2, $"{noon} at noon, {evening} in the evening");
        // It falls away from the sun, and begins at the feet.
        Assert.InRange(Shadow()!.Node.Position.X, 1, 2.9f);
        caster.Active = false;
        World.Step(0.1);
        Assert.Null(Shadow());
    }

    [Fact]
    public void BakedLightIsKeptByItsIndex()
    {
        Texture Map() => new Target(1, 1);
        Texture[] colours = [Map(), Map(), Map()];
        new Node("Weather").Add(new SceneSetting { lightMaps = colours, nearLightMaps = [colours[0]] });
        Frames();
        Assert.Equal([(colours[0], colours[0]), (colours[1], null), (colours[2], null)], World.Drawing.LightMaps);
        var skies = new Node("Skies").Add<SceneLightmapCfg>();
        skies.AddSkyMat("night", null, null, [Map()]);
        skies.AddSkyMat("night", null, null, [colours[2]]);
        skies.ApplySettingByType("noon");
        Assert.Equal(3, World.Drawing.LightMaps.Count);
        skies.ApplySettingByType("night");
        Assert.Equal([(colours[2], null)], World.Drawing.LightMaps);
        // One that isn't there leaves no gap.
        new MapManager().OnLightMapTextures([null, colours[1]]);
        Assert.Equal([(colours[1], null)], World.Drawing.LightMaps);
    }

    [Fact]
    public void WhatHappensByItselfComesAsOftenAsItMay()
    {
        var (fish, begun, seen) = (new Node("Fish") { Active = false }, 0, 0);
        new Node("Life").Add(new SceneSetting()).Node.Add(new GlobalEffect
        {
            effect = fish, isRandom = false, minContinueTime = 1, minInterval = 2, maxCount = 1,
        });
        for (var step = 0; step < 100; step++)
        {
            var before = fish.Active;
            World.Step(0.1);
            if (fish.Active) seen++;
            if (fish.Active && !before) begun++;
        }
        Assert.Equal(2, begun);
        Assert.InRange(seen, 18, 22);
    }

    [Fact]
    public void LightningLeavesTheSceneAsItWas()
    {
        new Node("Sky").Add(new Sky());
        new Node("Look").Add(new SceneSetting { renderSettings = new() { Air = new() { Shade = new(0.2f) } } });
        var lightning = new Node("Lightning").Add(new RandomAmbientLighting
        {
            minContinueTime = 60, maxContinueTime = 60, frequency = 0.001f,
        });
        World.Step(0.1);
        World.Step(0.1);
        Assert.Equal(1, World.Drawing.Air.Shade.X);
        lightning.Node.Active = false;
        World.Step(0.1);
        Assert.Equal(0.2f, World.Drawing.Air.Shade.X);
    }

    [Fact]
    public void SomethingElseIsHiddenForAWhile()
    {
        var smoke = new Node("Smoke", new Node("Harbour"));
        var rain = new Node("Rain").Add(new HideSceneGameObject { path = "/Harbour/Smoke", showOnDisable = true });
        Assert.False(smoke.Active);
        rain.Node.Active = false;
        Assert.True(smoke.Active);
        new Node("Gone").Add(new HideSceneGameObject { path = "Harbour/Nobody", showOnDisable = true });
    }
}
