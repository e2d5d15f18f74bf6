namespace Velmora.Engine;

/// <summary>
/// A press here takes something: takes="true". It isn't meant by whoever taps on at one place, through what had lain there before.
/// </summary>
public sealed class Takes : Component
{
    /// <summary>Its template says so; of others it is only known that they have cost something dear.</summary>
    public bool Surely { get; set; }
}
