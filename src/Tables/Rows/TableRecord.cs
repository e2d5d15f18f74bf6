namespace Velmora.Tables;

/// <summary>
/// A part of a row that has columns of its own. Its public fields are the columns, in the order of the file;
/// the operations below are generated, except for those that a class writes itself.
/// </summary>
[Scripted]
public abstract class TableRecord
{
    /// <summary>Fills the columns from the file form.</summary>
    public virtual void Deserialize(TableReader stream) { }
    public virtual void Serialize(TableWriter stream) { }
    /// <summary>Fills the columns from the bundle's value.</summary>
    public virtual void Parse(JsonValue value) => throw new NotSupportedException($"{GetType().Name} has no bundle form");
    /// <summary>Lets go of lists and maps.</summary>
    public virtual void Dispose() { }

    /// <summary>What the bundle's value looks like.</summary>
    public virtual Shape Shape => Shape.Any;
}
