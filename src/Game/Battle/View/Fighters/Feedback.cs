using System.Numerics;

namespace Velmora.Game;

/// <summary>Lets a model flash in a colour when it is hit.</summary>
public sealed class BeHitColorChange : Component
{
    AvatarController? model;
    float playTime;

    public float time { get; set; }
    public Colour color { get; set; }

    protected override void OnEnabled()
    {
        playTime = 0;
        model = AvatarController.Of(Node);
        model.SetMaterialsColor("_EffectColor", color);
        Show(1);
    }
    protected override void OnFrame()
    {
        if ((playTime += Clock.Delta) >= time) Enabled = false; else Show(1 - playTime / time);
    }
    protected override void OnDisabled() => Show(0);
    void Show(float share) => model?.SetMaterialsValue("_BeHited", share);
}

/// <summary>Lets somebody grow for a moment, also while the time stands still.</summary>
public sealed class FighterScaleInfo : Component
{
    float currentTime;

    public float scaleValue { get; set; } = 1;
    public float fadeInTime { get; set; }
    public float continueTime { get; set; }
    public float fadeOutTime { get; set; }
    public bool unscaleTimeMode { get; set; } = true;

    protected override void OnEnabled() => currentTime = 0;
    protected override void OnDisabled() => Node.LocalScale = Vector3.One;

    protected override void OnFrame()
    {
        var left = currentTime - fadeInTime - continueTime;
        if (left > fadeOutTime) { Enabled = false; return; }
        Node.LocalScale = new(currentTime < fadeInTime ? 1 + (scaleValue - 1) * currentTime / fadeInTime
            : left <= 0 || fadeOutTime <= 0 ? scaleValue : scaleValue + (1 - scaleValue) * left / fadeOutTime);
        currentTime += unscaleTimeMode ? Clock.RealDelta : Clock.Delta;
    }
}

/// <summary>Dissolves the figures below and then takes their object away.</summary>
public sealed class FadeoutAndDestory : Component
{
    Figure[] figures = [];
    float playTime;

    public float time { get; set; }

    protected override void OnEnabled()
    {
        playTime = 0;
        figures = [.. Node.Below<Figure>(inactive: true)];
        foreach (var figure in figures) figure.Material.Set("_BeDead", 1);
    }
    protected override void OnFrame()
    {
        playTime += Clock.Delta;
        if (time > 0) foreach (var figure in figures) figure.Material.Set("_AlphaCutoff", MathF.Max(0, 1 - playTime / time));
        if (playTime >= time) Node.Destroy();
    }
}
