namespace Velmora.Game;

/// <summary>
/// One hand movement for everything that rises, be it a hero, a gem, a piece or a ship: a tap is one step, holding goes on, and what it
/// has brought flies to its number: <c>Page.Raises(btnUp, Improve)</c>, and with the answer <c>Page.FlyGain(btnUp, lblPower, gain)</c>.
/// </summary>
partial class UIBasePage
{
    const float firstHold = 0.4f, flight = 0.45f;

    /// <param name="step">One step. While the page waits for an answer none is asked for; a step that says no ends the holding.</param>
    internal void Raises(Node? button, Func<bool> step)
    {
        if (!button.IsAlive()) return;
        var (refused, let) = (false, float.NegativeInfinity);
        var hold = button.Need<LongPressButton>();
        (hold.pressTime, hold.repeatable) = (firstHold, true);
        hold.onLongPress.Set(() => { if (!refused && !asking.Waiting) refused = !step(); });
        hold.onLongPressEnd.Set(() => (refused, let) = (false, Clock.Now));
        // Letting go is a click too, but not one more step.
        SetButtonEventListener(button.Get<Button>(), () => { if (Clock.Now > let && !asking.Waiting) step(); });
    }

    /// <summary>Lets a gain fly from where it was won to the number that has grown by it.</summary>
    internal void FlyGain(Node? from, Label? number, long gain)
    {
        if (gain <= 0 || !from.IsAlive() || !number.IsAlive()) return;
        Load.One("ui/commprefab", "GainFlight", PageBody).Into(this, made =>
        {
            if (made is null || IsDisposed || !from.IsAlive() || !number.IsAlive()) { made?.Destroy(); return; }
            var (begin, end, group) = (from.Position, number.Node.Position, made.Need<Group>());
            made.Find<Label>("Text")?.Text = $"+{gain}";
            made.MoveToLast();
            Tween.Run(this, flight, share =>
            {
                if (!made.IsAlive || !number.IsAlive()) return;
                made.Position = begin + (end - begin) * share;
                group.Alpha = Math.Min(1, 3 - 3 * share);
                if (share < 1) return;
                made.Destroy();
                number.Node.Get<Animator>()?.Trigger("On");
            }, Ease.InOut);
        });
    }
}
