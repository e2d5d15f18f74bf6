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
    public Vector3 Deep { get; init; }
    public Vector3 Shallow { get; init; }
    public Air Air { get; init; } = new();

    static IEnumerable<T> All<T>(Scene scene) where T : class => scene.Roots.SelectMany(root => root.Below<T>());

    /// <summary>What a scene looks like now.</summary>
    public static SceneRenderSettings Of(Scene scene)
    {
        var (sky, sea, sun) = (All<Sky>(scene).FirstOrDefault(), All<Sea>(scene).FirstOrDefault(), All<Light>(scene).FirstOrDefault());
        return new()
        {
            SkyTop = sky?.Top ?? default, Horizon = sky?.Horizon ?? default, Glow = sky?.Glow ?? default, Sun = sun?.Colour ?? default,
            Deep = sea?.Deep ?? default, Shallow = sea?.Shallow ?? default, Air = World.Current.Drawing.Air,
        };
    }

    public void Apply(Scene scene)
    {
        foreach (var sky in All<Sky>(scene)) (sky.Top, sky.Horizon, sky.Glow) = (SkyTop, Horizon, Glow);
        foreach (var sea in All<Sea>(scene)) (sea.Deep, sea.Shallow) = (Deep, Shallow);
        foreach (var sun in All<Light>(scene)) sun.Colour = Sun;
        World.Current.Drawing.Air = Air;
    }

    public static SceneRenderSettings Between(SceneRenderSettings from, SceneRenderSettings to, float share)
    {
        Vector3 Mix(Func<SceneRenderSettings, Vector3> part) => Vector3.Lerp(part(from), part(to), share);
        return new()
        {
            SkyTop = Mix(look => look.SkyTop), Horizon = Mix(look => look.Horizon), Glow = Vector4.Lerp(from.Glow, to.Glow, share), Sun = Mix(look => look.Sun),
            Deep = Mix(look => look.Deep), Shallow = Mix(look => look.Shallow),
            Air = from.Air with { Shade = Mix(look => look.Air.Shade), Rim = Mix(look => look.Air.Rim), FogColour = Mix(look => look.Air.FogColour) },
        };
    }
}

/// <summary>Gives its scene another look for as long as it is there. Of several the latest counts; the last one to go leaves the scene as it was.</summary>
public sealed class SceneSetting : Component
{
    static readonly List<SceneSetting> SceneSettingList = [];
    static SceneRenderSettings? before;

    public static SceneSetting? Instance => SceneSettingList.LastOrDefault();

    public SceneRenderSettings? renderSettings
    {
        get;
        set
        {
            field = value;
            if (Instance == this) SetCurrentRenderSettings();
        }
    }

    protected override void OnEnabled()
    {
        if (SceneSettingList.Count == 0) before = SceneRenderSettings.Of(Node.Scene!);
        SceneSettingList.Add(this);
        renderSettings ??= SceneRenderSettings.Of(Node.Scene!);
        SetCurrentRenderSettings();
    }

    protected override void OnDisabled()
    {
        SceneSettingList.Remove(this);
        if (Instance is { } next) next.SetCurrentRenderSettings();
        // Another scene may have brought its own air already.
        else if (Node.Scene is { } scene && World.Drawing.Air == renderSettings?.Air) before?.Apply(scene);
    }

    public void SetCurrentRenderSettings() { if (Node.Scene is { } scene) renderSettings?.Apply(scene); }
}
