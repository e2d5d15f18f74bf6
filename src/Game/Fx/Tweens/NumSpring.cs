using System.Collections;
using System.Numerics;

namespace Velmora.Game;

/// <summary>
/// Counts the number of a label up or down in some twenty steps, green for a gain and red for a loss, while the label pulses once.
/// </summary>
public sealed class NumSpring : Component
{
    const float time = 2;
    const int steps = 20;
    Routine? counting;

    /// <summary>A change that comes while another one is counted is passed over.</summary>
    public void ShowEffect(int lerpValue, int oriValue)
    {
        if (Node.Get<Label>() is not { } label) { Log.E("this lable is null!"); return; }
        if (counting is { Ended: false }) return;
        var pulse = Node.Get<TweenScale>() ?? Node.Add<TweenScale>();
        (pulse.from, pulse.to, pulse.duration, pulse.style, pulse.animationCurve) =
            (Vector3.One, new(1.2f), 0.8f, Tweener.Style.Once, Pulse);
        pulse.SetOnFinished(pulse.ResetToBeginning);
        pulse.ResetToBeginning();
        pulse.Enabled = true;
        counting = Run(Count(label, oriValue, lerpValue));
    }

    // Grows to 0.8 in the first 40 %, is back after 80 %.
    static float Pulse(float t) =>
        t switch { < 0.4f => 0.8f * Smooth(t / 0.4f), < 0.8f => 0.8f * (1 - Smooth((t - 0.4f) / 0.4f)), _ => 0 };
    static float Smooth(float t) => t * t * (3 - 2 * t);

    static IEnumerator Count(Label label, long from, int change)
    {
        var step = Math.Abs((long)change) is <= 2 ? 2 : Math.Max(1, Math.Abs((long)change) / steps);
        var colour = change < 0 ? "#FF1A00" : "#1DF427";
        for (long left = Math.Abs((long)change), to = from + change; ; left -= step)
        {
            from = change < 0 ? Math.Max(to, from - step) : Math.Min(to, from + step);
            label.Text = $"<color={colour}>{from}</color>";
            if (left <= step) yield break;
            yield return Wait.Seconds(time / steps);
        }
    }
}
