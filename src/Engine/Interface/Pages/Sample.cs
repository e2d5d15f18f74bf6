namespace Velmora.Engine;

/// <summary>How many copies of a row template the gallery shows; the game fills the list itself.</summary>
public sealed class Sample : Component
{
    public int Count { get; set; }
}
