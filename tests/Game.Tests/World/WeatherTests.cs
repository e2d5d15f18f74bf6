using System.Numerics;
using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class WeatherTests : TestGame
{
    [Fact]
    public void TheLatestLookCountsAndTheLastToGoLeavesTheSceneAsItWas()
    {
        var sky = new Node("Sky").Add(new Sky { Top = new(1, 1, 1) });
        SceneSetting Look(float grey) => new Node($"{grey}").Add(new SceneSetting { renderSettings = SceneRenderSettings.Of(sky.Node.Scene!) with { SkyTop = new(grey), Air = new() { Shade = new(grey) } } });
        var (dusk, night) = (Look(0.5f), Look(0.1f));
        Assert.Equal((night, 0.1f), (SceneSetting.Instance, sky.Top.X));
        night.Node.Active = false;
        Assert.Equal((dusk, 0.5f, 0.5f), (SceneSetting.Instance, sky.Top.X, World.Drawing.Air.Shade.X));
        // Somebody lower down may go without being noticed.
        night.Node.Active = true;
        dusk.Node.Active = false;
        Assert.Equal(0.1f, sky.Top.X);
        night.Node.Active = false;
        Assert.Equal((null, Vector3.One, new Air()), (SceneSetting.Instance, sky.Top, World.Drawing.Air));
    }
}
