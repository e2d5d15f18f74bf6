using System.Collections;

namespace Velmora.Game;

// A page takes clicks a moment after it is shown, so that a tap meant for the page before does nothing.
partial class UIBasePage
{
    /// <summary>Seconds in which nobody has seen it yet; a later click is kept until the page takes it.</summary>
    const double unseen = 0.4;
    /// <summary>So many more for whoever taps on, where something is told once.</summary>
    const double unread = 1.2;

    Routine? waking;
    /// <summary>It has taken touches since it was opened.</summary>
    internal bool IsInUse { get; private set; }

    public void EnableGroupInteraction()
    {
        waking?.Stop();
        waking = Run(Wake(Pages.ExistScreen ? unseen : 0));
    }
    // Also over a fight that stands still.
    IEnumerator Wake(double blind)
    {
        // The first picture may take long to draw. Whoever presses meanwhile still sees the page before.
        yield return null;
        yield return Wait.RealSeconds(blind);
        if (TellsOnce && !IsInUse) yield return Wait.Until(() => !World.Interface.Pointer.TapsOn, unread);
        KeepClick(true);
        yield return Wait.RealSeconds(0.8 - blind);
        group?.Interactable = IsInUse = true;
        yield return Wait.RealSeconds(0.3);
        wayBack?.Interactable = true;
    }
    public void DisableGroupInteraction()
    {
        FallAsleep();
        group?.Interactable = false;
    }
    /// <summary>A click that is still kept was meant for what was seen then; the way back may serve another page next.</summary>
    void FallAsleep()
    {
        waking?.Stop();
        KeepClick(false);
    }

    void KeepClick(bool on)
    {
        group?.KeepsClick = on;
        wayBack?.KeepsClick = on;
    }
}
