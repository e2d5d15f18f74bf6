using System.Numerics;

namespace Velmora.Game;

/// <summary>Lets something that moves fade once its movement has come to its end. What repeats itself never fades.</summary>
public sealed class SpineFadeout : Component
{
    float currentFadeoutTime = -1;

    /// <summary>In real seconds.</summary>
    public float fadeoutTime { get; set; } = 0.5f;
    /// <summary>Otherwise it fades at once.</summary>
    public bool waitAnimation { get; set; } = true;

    public bool IsFadeoutEnd => currentFadeoutTime >= fadeoutTime;
    /// <summary>Nobody has to wait for what never begins.</summary>
    public bool CanStart =>
        currentFadeoutTime >= 0 || !waitAnimation || Node.Get<Animator>() is { Enabled: true, Current: { Length: > 0, Loops: false } };

    protected override void OnEnabled()
    {
        currentFadeoutTime = -1;
        Fade(1);
    }

    protected override void OnFrame()
    {
        if (currentFadeoutTime < 0)
        {
            if (!waitAnimation || CanStart && Node.Get<Animator>()!.Current.Time >= 1) currentFadeoutTime = 0;
            return;
        }
        if (currentFadeoutTime > fadeoutTime) return;
        currentFadeoutTime += Clock.RealDelta;
        Fade(fadeoutTime > 0 ? MathF.Max(0, 1 - currentFadeoutTime / fadeoutTime) : 0);
    }

    void Fade(float alpha)
    {
        if (Node.Get<Renderer>() is { } drawn) drawn.Material.Set("_Color", new Vector4(alpha));
        else if (Node.Box is not null) Node.Need<Group>().Alpha = alpha;
    }
}
