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
        SceneSetting Look(float grey) =>
            new Node($"{grey}").Add(new SceneSetting { renderSettings = new() { SkyTop = new(grey), Air = new() { Shade = new(grey) } } });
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

    [Fact]
    public void CloudsPassOverAnyHourAndFollowItWhileTheyAreThere()
    {
        var sky = new Node("Sky").Add(new Sky { Top = new(0, 0, 1) });
        var hour = new Node("Hour").Add(new SceneSetting { renderSettings = new() { SkyTop = new(0, 0, 1) } });
        var clouds = new Node("Clouds").Add(new SceneSetting { Clouds = 1, Passing = 2 });
        Assert.Equal(Vector3.UnitZ, sky.Top);
        for (var time = 0f; time < 1; time += 0.25f) World.Step(0.25);
        Assert.InRange(sky.Top.Z, 0.3f, 0.7f);
        for (var time = 0f; time < 2; time += 0.25f) World.Step(0.25);
        Assert.InRange(sky.Top.Z - sky.Top.X, 0, 0.05f);
        hour.renderSettings = new() { SkyTop = new(1, 1, 1) };
        World.Step(0.25);
        Assert.InRange(sky.Top.X, 0.3f, 1);
        clouds.Node.Active = false;
        hour.Node.Active = false;
        Assert.Equal(Vector3.UnitZ, sky.Top);
    }

    [Fact]
    public void WhoeverComesByNightSeesNoDay()
    {
        var sky = new Node("Sky").Add(new Sky { Top = new(1, 1, 1) });
        new Node("Smoke").Add(new SceneSetting());
        new Node("Harbour").Add(new TimeOfDay { Pose = (0, Forecast.Fair) });
        Assert.InRange(sky.Top.X, 0, 0.2f);
    }

    [Fact]
    public void SomethingShownTintsWhateverTheHourBrings()
    {
        var sky = new Node("Sky").Add(new Sky { Top = new(0, 0, 1), Horizon = new(1, 1, 1) });
        var hour = new Node("Hour").Add(new SceneSetting());
        var lamp = new Node("Lamp").Add(new PrefabSceneSetting { SkyTop = new(1, 0, 0, 0.5f), FogEndDistance = 7 });
        Assert.Equal((new(0.5f, 0, 0.5f), Vector3.One, 7), (sky.Top, sky.Horizon, World.Drawing.Air.FogEnd));
        hour.renderSettings = new() { SkyTop = new(0, 1, 0) };
        World.Step(0.1);
        Assert.Equal(new(0.5f, 0.5f, 0), sky.Top);
        // Also over what comes later.
        var dusk = new Node("Dusk").Add(new SceneSetting { renderSettings = new() { SkyTop = new(0, 0, 1) } });
        Assert.Equal((dusk, new(0.5f, 0, 0.5f)), (SceneSetting.Instance, sky.Top));
        dusk.Node.Active = false;
        lamp.Node.Active = false;
        Assert.Equal(Vector3.UnitY, sky.Top);
        hour.Node.Active = false;
        Assert.Equal(Vector3.UnitZ, sky.Top);
    }

    [Fact]
    public void ModelsGetTheShaderThatTheirSceneAndTheGraphicLevelWant()
    {
        var (hero, sword) = (new Node("Hero").Add(new Figure()), new Node("Sword").Add(new Prop()));
        sword.Node.SetParent(hero.Node);
        var rain = new Node("Rain").Add(new SceneSetting
        {
            shaderConfig = ShaderConfig.Parse("Custom/DoubleRimLight _RimColor=#ff0000 _BeHited=0.5"),
            highShaderConfig = ShaderConfig.Parse("Nothing"),
        });
        World.Platform.Device.Quality = 4;
        Assert.False(rain.SetConfigShader(hero.Node, skinOnly: false));
        World.Platform.Device.Quality = 3;
        Assert.True(rain.SetConfigShader(hero.Node, skinOnly: true));
        Assert.Equal(("Custom/DoubleRimLight", Vector4.UnitX + Vector4.UnitW, 0.5f),
            (hero.Material.Shader, hero.Material.Colour("_RimColor"), hero.Material.Number("_BeHited")));
        Assert.Equal(Shaders.Figure, sword.Material.Shader);
    }

    [Fact]
    public void ItRainsOnSomeDaysForAFewHours()
    {
        var first = new DateTime(2026, 1, 1);
        var days = Enumerable.Range(0, 365).Select(day => Enumerable.Range(0, 96)
            .Select(quarter => Forecast.At(first.AddDays(day).AddMinutes(quarter * 15))).ToArray()).ToArray();
        var wet = days.Where(day => day.Any(sky => sky != Forecast.Fair)).ToArray();
        Assert.InRange(wet.Length, 80, 170);
        Assert.Contains(wet, day => day.Contains(Forecast.Storm));
        Assert.All(wet, day => Assert.InRange(day.Count(sky => sky != Forecast.Fair), 3, 21));
    }
}
