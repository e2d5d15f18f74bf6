namespace Velmora.Game;

/// <summary>What a moment takes from the fight for itself.</summary>
[Flags]
public enum Borrowed
{
    Nothing = 0,
    /// <summary>The fight stands still. Time goes on, so that the moment can move.</summary>
    Fight = 1,
    /// <summary>Time stands still for everything.</summary>
    Time = 2,
    /// <summary>All that lies over the fight.</summary>
    Screen = 4,
    /// <summary>The panels of the battle screen alone; life bars and numbers stay.</summary>
    Panels = 8,
    /// <summary>The camera follows nobody by itself.</summary>
    Steering = 16,
    /// <summary>The fight isn't drawn.</summary>
    Picture = 32,
    /// <summary>New effects lie on the layer of the fighters.</summary>
    Effects = 64,
}

/// <summary>A moment that has the screen. Whatever ends it gives everything back.</summary>
public sealed class ScreenLoan : IDisposable
{
    readonly ScreenLoans loans;
    internal float Left;
    internal Func<bool>? Holds;
    internal Action? Ended;
    internal ScreenLoan(ScreenLoans loans) => this.loans = loans;

    /// <summary>For the log.</summary>
    public string Name { get; internal init; } = "";
    public Borrowed What { get; internal init; }
    /// <summary>It ends when he falls or leaves his skill.</summary>
    public Fighter? Of { get; internal init; }
    public bool IsOver { get; internal set; }
    public void End() => loans.End(this);
    void IDisposable.Dispose() => End();
}

/// <summary>
/// The one way by which anything borrows the screen from a fight: opening shots, ultimates, bosses who introduce themselves,
/// dialogues, lessons. Several may have it at once; what one of them holds stays held until the last one ends.
/// </summary>
/// <param name="changed">Brings fight, camera and panels in line with what is lent.</param>
public sealed class ScreenLoans(Action changed)
{
    readonly List<ScreenLoan> lent = [];

    public bool Has(Borrowed what) => lent.Exists(loan => (loan.What & what) != 0);

    /// <param name="most">
    /// Real seconds after which it ends in any case. A pause of the player doesn't count, nor does the time that another one stops.
    /// </param>
    /// <param name="holds">It ends as soon as this says no.</param>
    /// <param name="ended">Called once, however it ends.</param>
    public ScreenLoan Lend(string name, Borrowed what, float most, Func<bool>? holds = null, Action? ended = null, Fighter? of = null)
    {
        var loan = new ScreenLoan(this) { Name = name, What = what, Left = most, Holds = holds, Ended = ended, Of = of };
        lent.Add(loan);
        changed();
        return loan;
    }

    internal void End(ScreenLoan loan)
    {
        if (loan.IsOver) return;
        loan.IsOver = true;
        lent.Remove(loan);
        try { loan.Ended?.Invoke(); }
        catch (Exception problem) { Journal.Exception(problem, $"The end of \"{loan.Name}\" failed"); }
        changed();
    }

    public void Step(float seconds)
    {
        foreach (var loan in lent.ToArray())
        {
            if (loan.Holds?.Invoke() == false) { End(loan); continue; }
            if ((loan.What & Borrowed.Time) == 0 && Has(Borrowed.Time)) continue;
            if ((loan.Left -= seconds) > 0 || loan.IsOver) continue;
            Log.E("\"{0}\" has had the screen for too long; the fight goes on", loan.Name);
            End(loan);
        }
    }

    public void EndOf(Fighter fighter) { foreach (var loan in lent.ToArray()) if (loan.Of == fighter) End(loan); }
    public void EndAll() { foreach (var loan in lent.ToArray()) End(loan); }
}
