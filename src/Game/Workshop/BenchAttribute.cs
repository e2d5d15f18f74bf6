namespace Velmora.Game;

/// <summary>
/// Puts a bench into the workshop. It stands on a page, which the bench opens; on a static method, which it calls;
/// or on a component, which then lives in the scene of the workshop, and whose switches the bench shows.
/// <c>[Bench(40, "Random teams", "Twenty usual teams against the one at the helm")]</c>
/// </summary>
/// <param name="place">Its place in the list.</param>
/// <param name="note">What it is good for, in a line.</param>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Method)]
public sealed class BenchAttribute(int place, string title, string note) : RegisterAttribute
{
    public int Place => place;
    public string Title => title;
    public string Note => note;
    /// <summary>A component that runs from the start; others wait until they are switched on.</summary>
    public bool Runs { get; init; }
    /// <summary>A component whose panel would cover the list of benches. It rests when its page closes.</summary>
    public bool Covers { get; init; }
}
