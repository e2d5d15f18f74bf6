namespace Velmora.Game;

/// <summary>
/// What the opening of a page still has to do to the others. It is used up when the page is shown, or given up with the page.
/// </summary>
sealed class Opening
{
    /// <summary>Real seconds until a page that waits for its data is given up.</summary>
    public const double Patience = 20;

    /// <summary>Hidden as soon as the new page is seen, and shown again if it never is.</summary>
    public List<UIBasePage> Hide { get; } = [];
    /// <summary>They go without a movement.</summary>
    public bool AtOnce { get; set; }
    /// <summary>Closed as soon as the new page is seen.</summary>
    public List<UIBasePage> Close { get; } = [];
    /// <summary>Real seconds so far, without those in which the player was told about the connection.</summary>
    public double Waited { get; set; }
}
