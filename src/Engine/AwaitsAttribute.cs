namespace Velmora.Engine;

/// <summary>
/// Marks a declaration that gives the neutral answer of "nothing owned, nothing open" until its neighbour is built.
/// The tests list these marks; whoever builds the neighbour removes them.
/// </summary>
[AttributeUsage(AttributeTargets.All, AllowMultiple = true)]
public sealed class AwaitsAttribute(string neighbour) : Attribute
{
    public string Neighbour => neighbour;
}
