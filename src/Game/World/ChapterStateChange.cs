using System.Collections;

namespace Velmora.Game;

/// <summary>Lets all of a chapter appear or disappear: by its own movement, or else by fading.</summary>
public sealed class ChapterStateChange : Component
{
    const float step = 0.05f;

    Routine? fading;

    public void ShowAllChapter()
    {
        Node.Active = true;
        if (!Move("On")) Fade(AlphaShow());
    }

    public void HideAllChapter()
    {
        if (!Move("Off") && Node.IsActive) Fade(AlphaHide());
    }

    bool Move(string trigger)
    {
        if (Node.Get<Animator>() is not { } animator) return false;
        animator.Enabled = true;
        animator.Trigger(trigger);
        return true;
    }

    // The latest wish counts.
    void Fade(IEnumerator way)
    {
        fading?.Stop();
        fading = Run(way);
    }

    IEnumerator AlphaShow()
    {
        for (var alpha = step; alpha < 1; alpha += step)
        {
            Node.Need<Group>().Alpha = alpha;
            yield return Wait.FixedStep;
        }
        Node.Need<Group>().Alpha = 1;
    }

    IEnumerator AlphaHide()
    {
        for (var alpha = 1 - step; alpha > 0; alpha -= step)
        {
            Node.Need<Group>().Alpha = alpha;
            yield return Wait.FixedStep;
        }
        Node.Active = false;
        Node.Need<Group>().Alpha = 1;
    }
}

partial class SceneData
{
    /// <summary>Shows or hides a chapter that can fade; anything else stays as it is.</summary>
    public static void SetChapterState(Node? chapterGo, bool state)
    {
        if (chapterGo.IfAlive()?.Get<ChapterStateChange>() is not { } chapter) return;
        if (state) chapter.ShowAllChapter(); else chapter.HideAllChapter();
    }
}
