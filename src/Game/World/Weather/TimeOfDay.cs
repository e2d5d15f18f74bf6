using System.Numerics;

namespace Velmora.Game;

/// <summary>
/// Lets the sun rise and set over a scene by the clock of the harbour, lights its lamps, and brings the weather of the day.
/// </summary>
public sealed class TimeOfDay : Component
{
    const float often = 1;

    // The sun comes over the sea and goes behind the town.
    static readonly Vector3 morning = new(-0.9f, 0.34f, 0.7f), evening = new(0.9f, 0.32f, 0.75f), moon = new(0.05f, 0.75f, 0.8f);

    static Vector3 Hex(int colour) => new Vector3(colour >> 16 & 255, colour >> 8 & 255, colour & 255) / 255;
    static SceneRenderSettings Look(SceneRenderSettings day, int top, int horizon, float glow, int sun, int shade, int rim, int fog,
        int deep, int shallow) => new()
    {
        SkyTop = Hex(top), Horizon = Hex(horizon), Glow = day.Glow with { W = glow }, Sun = Hex(sun), Deep = Hex(deep),
        Shallow = Hex(shallow),
        Air = day.Air with { Shade = Hex(shade), Rim = Hex(rim), FogColour = Hex(fog) },
    };

    /// <summary>Where lamps hang, and how far they shine.</summary>
    public (Vector3 At, float Size)[] Lamps { get; init; } = [];
    /// <summary>For pictures: a time at which the scene stands still, and its weather.</summary>
    public (float Hour, string Weather)? Pose { get; set { field = value; if (hours.Length > 0) Show(); } }

    SceneSetting setting = null!;
    (float Hour, SceneRenderSettings Look, float Lamps)[] hours = [];
    Board[] lights = [];
    float wait;
    string weather = Forecast.Fair;

    protected override void OnCreated()
    {
        setting = Node.Add(new SceneSetting { Passing = 4 });
        var day = setting.Beneath;
        var dusk = Look(day, 0x4A5F9C, 0xFFB27E, 0.75f, 0xFFC296, 0x9A7FB0, 0x9C6A58, 0xF0BC98, 0x2C5A88, 0xD9A08C);
        var night = Look(day, 0x0E1838, 0x34508A, 0.10f, 0x9CAAD8, 0x666EA8, 0xB08C5C, 0x2C4070, 0x10284E,
            0x2C6088) with { SunFrom = moon };
        hours =
        [
            (0, night, 1), (5, night, 1), (6.5f, dusk with { SunFrom = morning }, 0.6f),
            (8, day with { SunFrom = Vector3.Lerp(morning, day.SunFrom, 0.5f) }, 0),
            (12, day, 0), (17, day with { SunFrom = Vector3.Lerp(evening, day.SunFrom, 0.5f) }, 0),
            (19, dusk with { SunFrom = evening }, 0.7f), (20.5f, night, 1), (24, night, 1),
        ];
        lights = [.. Lamps.Select(lamp => new Node("Lamp", Node) { LocalPosition = lamp.At }.Add(new Board
        {
            Stamp = Stamp.Dot, FacesViewer = true, Glow = 1, Size = new(lamp.Size),
        }))];
        Show(arrives: true);
    }

    protected override void OnFrame()
    {
        if ((wait += Clock.Delta) >= often) Show();
    }

    void Show(bool arrives = false)
    {
        wait = 0;
        var now = TimeSync.LocalDateTime;
        var (hour, sky) = Pose ?? ((float)now.TimeOfDay.TotalHours, Forecast.At(now));
        var next = Array.FindIndex(hours, 1, entry => hour <= entry.Hour);
        var (from, to) = (hours[next - 1], hours[next]);
        var share = (hour - from.Hour) / (to.Hour - from.Hour);
        var lamps = from.Lamps + (to.Lamps - from.Lamps) * share;
        var look = SceneRenderSettings.Between(from.Look, to.Look, share);
        // Behind the panes somebody is at home.
        setting.renderSettings = look with { Air = look.Air with { Lamps = 1 + lamps * 2 } };
        // Whoever comes by night sees no moment of day, and clouds begin from this hour.
        SceneSetting.Refresh(whole: arrives);
        foreach (var light in lights) light.Colour = new(1, 0.78f, 0.42f, 0.8f * lamps);
        if (sky != weather) SceneSetting.ChangeSceneSetting(weather = sky, atOnce: arrives);
    }
}
