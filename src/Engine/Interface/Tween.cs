using System.Collections;
using System.Numerics;

namespace Velmora.Engine;

/// <summary>Short changes made by code. Whole sequences with states belong to an <see cref="Animator"/>.</summary>
public static class Tween
{
    /// <summary>Calls with a share that goes from 0 to 1. It ends with its host, and always at exactly 1 when it runs through.</summary>
    /// <param name="real">Goes on while the game is paused.</param>
    public static Routine Run(Component host, float seconds, Action<float> apply, Ease ease = Ease.Out, bool real = true)
    {
        return host.Run(Steps());
        IEnumerator Steps()
        {
            var clock = World.Current.Clock;
            for (var passed = 0f; passed < seconds; passed += real ? clock.RealDelta : clock.Delta)
            {
                apply(ValueTrack.Curve(ease, passed / seconds));
                yield return null;
            }
            apply(1);
        }
    }
}

/// <summary>Lets its node fade in from another place or size each time it is switched on.</summary>
[Scripted]
public sealed class Appear : Component
{
    public float Seconds { get; set; } = 0.2f;
    public float After { get; set; }
    /// <summary>Where it comes from, in units, y up.</summary>
    public Vector2 From { get; set; }
    public float Size { get; set; } = 1;
    public Ease Ease { get; set; } = Ease.Out;

    protected override void OnEnabled()
    {
        var (group, place, scale) = (Node.Need<Group>(), Node.NeedBox().Place, Node.LocalScale);
        Show(0);
        Run(Steps());

        void Show(float share)
        {
            group.Alpha = Math.Clamp(share * 1.5f, 0, 1);
            if (From != default) Node.Box!.Place = place + From * (1 - share);
            if (Size != 1) Node.LocalScale = scale * (Size + (1 - Size) * share);
        }
        IEnumerator Steps()
        {
            // However it ends, the node is left as it was found.
            try
            {
                if (After > 0) yield return Wait.RealSeconds(After);
                yield return Tween.Run(this, Seconds, Show, Ease);
            }
            finally { Show(1); }
        }
    }
}

/// <summary>
/// Lets its node rise to its place each time it is switched on. Only the picture
/// moves, so that layouts, lists and groups know nothing of it.
/// </summary>
[Scripted]
public sealed class Rise : Component
{
    /// <summary>How far below its place it begins.</summary>
    public float From { get; set; } = 16;
    public float Seconds { get; set; } = 0.16f;
    public float After { get; set; }
    /// <summary>It fades in on its way.</summary>
    public bool Fades { get; set; } = true;
    float passed;

    float Share => ValueTrack.Curve(Ease.Out, Math.Clamp((passed - After) / Seconds, 0, 1));
    internal float Low => From * (1 - Share);
    internal float Cover => Fades ? Share : 1;

    protected override void OnEnabled() => passed = 0;
    protected override void OnAnimate() => passed += Clock.RealDelta;
}
