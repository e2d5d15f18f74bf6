namespace Velmora.Game;

/// <summary>
/// One hand movement for everything that rises, be it a hero, a gem, a piece or a ship: a tap is one step, holding goes on, quicker and
/// quicker, and what it has brought flies to its number: <c>Page.Raises(btnUp,
/// Improve)</c>, and with the answer <c>Page.FlyGain(lblPower, gain)</c>.
/// </summary>
partial class UIBasePage
{
    const float flight = 0.45f, framesPerSecond = 30;

    /// <summary>What was pressed last; from there gains fly.</summary>
    internal Node? Raised { get; set; }

    /// <param name="step">One step. While the page waits for an answer none is asked for; a step that says no ends the holding.</param>
    internal void Raises(Node? button, Func<bool> step)
    {
        if (!button.IsAlive()) return;
        var hold = button.Need<UsePotionEvent>();
        hold.Busy = () => asking.Waiting || Clock.Now < hold.Rests;
        hold.Use = frames =>
        {
            (Raised, hold.Rests) = (button, Clock.Now + frames / framesPerSecond);
            return step();
        };
        SetButtonEventListener(button.Get<Button>(), () => { if (!asking.Waiting) hold.Click(); });
    }

    /// <summary>Lets a gain fly from the button that was pressed last.</summary>
    internal void FlyGain(Label? number, long gain) => FlyGain(Raised, number, gain);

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
