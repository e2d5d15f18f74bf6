namespace Velmora.Tables;

/// <summary>
/// On a member of a partial class or struct: where in the server's list (or object) its value stands.
/// <code>
/// partial class ShipRecord
/// {
///     [At(0)] public int Number; [At(2)] public string Name = ""; [At(5)] public ShipPartRecord[] Parts = [];
///     [At(6)] public ShipSkillRecord[]? Skills;
/// }
/// </code>
/// The reader is generated. What is missing fails, and the message names the place; a member that may be null is left out instead.
/// Numbers, texts, flags, lists and other such records can be read. Records of this folder are known to both sides: the server fills them
/// and returns them as they are, <c>return [0, new FreightInfo { … }]</c>. What it doesn't say is 0 or empty.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class AtAttribute : Attribute
{
    /// <param name="deeper">The places inside that element, where the value lies further down.</param>
    public AtAttribute(int index, params int[] deeper) { }
    public AtAttribute(string key) { }

    /// <summary>May be missing, like whatever an older server doesn't tell yet; the member then keeps its value.</summary>
    public bool Optional { get; init; }
    /// <summary>A bad element of this list costs only itself. It is logged.</summary>
    public bool Lenient { get; init; }
    /// <summary>This flag is told as 1 or 0.</summary>
    public bool AsNumber { get; init; }
}

/// <summary>Reads itself out of a list of the server.</summary>
public interface IRecord
{
    void Read(JsonValue json);
}

/// <summary>A record that both sides know: the server fills it, the client reads it.</summary>
public interface IAnswer : IRecord
{
    JsonValue Write();
}
