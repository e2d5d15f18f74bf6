using System.Numerics;

namespace Velmora.Game;

/// <summary>The look of a scene beside its things: sky, sun, air and water.</summary>
public sealed record SceneRenderSettings
{
    public Vector3 SkyTop { get; init; }
    public Vector3 Horizon { get; init; }
    /// <summary>Place on the screen from -1 to 1, size and strength.</summary>
    public Vector4 Glow { get; init; }
    public Vector3 Sun { get; init; }
    /// <summary>Where the sun stands.</summary>
    public Vector3 SunFrom { get; init; } = Vector3.UnitY;
    public Vector3 Deep { get; init; }
    public Vector3 Shallow { get; init; }
    public Air Air { get; init; } = new();

    public static SceneRenderSettings Between(SceneRenderSettings from, SceneRenderSettings to, float share)
    {
        Vector3 Mix(Func<SceneRenderSettings, Vector3> part) => Vector3.Lerp(part(from), part(to), share);
        float Part(Func<Air, float> part) => float.Lerp(part(from.Air), part(to.Air), share);
        return new()
        {
            SkyTop = Mix(look => look.SkyTop), Horizon = Mix(look => look.Horizon), Glow = Vector4.Lerp(from.Glow, to.Glow, share),
            Sun = Mix(look => look.Sun), SunFrom = Mix(look => look.SunFrom), Deep = Mix(look => look.Deep),
            Shallow = Mix(look => look.Shallow),
            Air = new()
            {
                Shade = Mix(look => look.Air.Shade), Rim = Mix(look => look.Air.Rim), FogColour = Mix(look => look.Air.FogColour),
                FogStart = Part(air => air.FogStart), FogEnd = Part(air => air.FogEnd), Lamps = Part(air => air.Lamps),
            },
        };
    }

    static readonly Vector3 grey = new(0.3f, 0.59f, 0.11f), pale = new(0.86f, 0.92f, 1);

    /// <summary>
    /// The same under clouds, which take its colours and a part of its light, and bring its fog nearer; 1 is a dark sky.
    /// </summary>
    public SceneRenderSettings Under(float clouds)
    {
        if (clouds <= 0) return this;
        Vector3 Dull(Vector3 colour, float left) => Vector3.Lerp(colour, Vector3.Dot(colour, grey) * left * pale, clouds);
        return this with
        {
            SkyTop = Dull(SkyTop, 0.72f), Horizon = Dull(Horizon, 0.66f), Glow = Glow with { W = Glow.W * (1 - clouds) },
            Sun = Dull(Sun, 0.72f), Deep = Dull(Deep, 0.85f), Shallow = Dull(Shallow, 0.7f),
            Air = Air with
            {
                Shade = Dull(Air.Shade, 0.9f), Rim = Air.Rim * (1 - clouds * 0.6f), FogColour = Dull(Air.FogColour, 0.72f),
                FogEnd = Air.FogStart + (Air.FogEnd - Air.FogStart) * (1 - clouds * 0.45f), Lamps = MathF.Max(Air.Lamps, 1 + clouds),
            },
        };
    }

    /// <summary>As a flash shows it.</summary>
    public SceneRenderSettings Lit(float strength) => this with
    {
        SkyTop = Vector3.Lerp(SkyTop, pale, strength * 0.5f), Horizon = Vector3.Lerp(Horizon, pale, strength * 0.7f),
        Air = Air with { Shade = Vector3.Lerp(Air.Shade, Vector3.One, strength) },
    };
}

/// <summary>What in a scene bears its look.</summary>
sealed class SceneLook
{
    readonly Sky[] skies;
    readonly Sea[] seas;
    readonly Light[] suns;

    public Scene Scene { get; }
    /// <summary>What the scene brought along.</summary>
    public SceneRenderSettings Original { get; }

    public SceneLook(Scene scene)
    {
        T[] All<T>() where T : class => [.. scene.Roots.SelectMany(root => root.Below<T>())];
        (Scene, skies, seas, suns) = (scene, All<Sky>(), All<Sea>(), All<Light>());
        Original = Now;
    }

    public SceneRenderSettings Now
    {
        get
        {
            var (sky, sea, sun) = (skies.FirstOrDefault(), seas.FirstOrDefault(), suns.FirstOrDefault().IfAlive());
            return new()
            {
                SkyTop = sky?.Top ?? default, Horizon = sky?.Horizon ?? default, Glow = sky?.Glow ?? default,
                Sun = sun?.Colour ?? default, SunFrom = sun is null ? Vector3.UnitY : -sun.Node.Forward,
                Deep = sea?.Deep ?? default, Shallow = sea?.Shallow ?? default, Air = World.Current.Drawing.Air,
            };
        }
    }

    public void Show(SceneRenderSettings look)
    {
        foreach (var sky in skies) (sky.Top, sky.Horizon, sky.Glow) = (look.SkyTop, look.Horizon, look.Glow);
        foreach (var sea in seas) (sea.Deep, sea.Shallow) = (look.Deep, look.Shallow);
        foreach (var sun in suns) if (sun.IsAlive)
            (sun.Colour, sun.Node.LocalRotation) = (look.Sun, Turn.Towards(-look.SunFrom, Vector3.UnitY));
        World.Current.Drawing.Air = look.Air;
    }
}
