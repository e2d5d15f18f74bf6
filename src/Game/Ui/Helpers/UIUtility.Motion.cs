using System.Collections;

namespace Velmora.Game;

// Timed steps run on the root of the game: they outlive the page that began them.
partial class UIUtility
{
    /// <summary>Plays another animation of a drawn figure.</summary>
    public static void SetSpineAnimationName(Node? go, string? animationName)
    {
        if (!string.IsNullOrEmpty(animationName)) go.IfAlive()?.Get<MotionPlayer>()?.Play(animationName);
    }

    /// <summary>Shows and hides parts of a drawn figure by their names.</summary>
    public static void SetSpineSlot(Node? go, string[] visibleSlotNames, string[] invisibleSlotNames)
    {
        foreach (var part in go.IfAlive()?.Tree().ToArray() ?? [])
            if (visibleSlotNames.Contains(part.Name)) part.Active = true;
            else if (invisibleSlotNames.Contains(part.Name)) part.Active = false;
    }

    /// <summary>Lets a drawn figure fade, whatever the speed of the game.</summary>
    public static void FadoutSpine(Node? go, float fadeTime)
    {
        if (!go.IsAlive()) return;
        var group = go.Need<Group>();
        Tween.Run(group, fadeTime, share => group.Alpha = 1 - share, Ease.Linear);
    }

    public static void SetSpineSortOrder(Node? go, int order)
    {
        if (go.IfAlive()?.Get<Renderer>() is not { } drawn) { SetCanvasSortingOrder(go, order); return; }
        drawn.Order = order;
        Log.W("SetSpineSortOrder;{0}", drawn.Order);
    }

    public static void ChangeAnimationSpeed(MotionPlayer? anim, string name, float speed)
    {
        if (anim.IfAlive()?[name] is { } line) line.Speed = speed;
    }

    /// <summary>Also false for a looping state after its first pass.</summary>
    public static bool IsAnimatorPlaying(Animator? anim) => anim.IsAlive() && anim.Current.Time is > 0 and < 1;

    static readonly OneAtATime timed = new();
    /// <summary>Shows an effect for some seconds. The next one takes its place.</summary>
    public static void ShowUIEffect(Node? go, float time) => timed.Show(go, time);

    public static void StartTweenAlpha(Board? img, float time, float from, float to, float delay)
    {
        if (img.IsAlive()) GameMgr.Instance.Run(DoAlphaChange(img, time, from, to, delay));
    }

    /// <summary>24 steps a second, one each fixed step.</summary>
    public static IEnumerator DoAlphaChange(Board img, float time, float from, float to, float delay)
    {
        img.Colour = img.Colour with { A = from };
        var length = (int)(time * 24 + 1);
        for (var i = 0; i < length && img.IsAlive; i++)
        {
            img.Colour = img.Colour with { A = img.Colour.A + (to - from) / length };
            yield return Wait.FixedStep;
        }
    }
}

/// <summary>Shows things for a time, one after another: a new one ends the one before, and the same one starts over.</summary>
sealed class OneAtATime
{
    Routine? running;

    public void Show(Node? thing, float seconds, Action? begun = null)
    {
        if (!thing.IsAlive()) return;
        running?.Stop();
        running = GameMgr.Instance.Run(Steps(thing, seconds, begun));
    }

    static IEnumerator Steps(Node thing, float seconds, Action? begun)
    {
        try
        {
            begun?.Invoke();
            thing.Active = true;
            yield return Wait.Seconds(seconds);
        }
        finally { if (thing.IsAlive) thing.Active = false; }
    }
}
