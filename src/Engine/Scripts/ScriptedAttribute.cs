namespace Velmora.Engine;

/// <summary>
/// Opens something to the scripts. On a class, interface, struct or enum it opens the public members declared there;
/// on a single member it opens just that one, public or not. Scripts reach a type by its plain name.
/// </summary>
/// <param name="name">Another name, for a type also a path of global tables such as "Tools.Path".</param>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Interface | AttributeTargets.Struct | AttributeTargets.Enum
    | AttributeTargets.Constructor |
    AttributeTargets.Method | AttributeTargets.Property | AttributeTargets.Field, Inherited = false)]
public sealed class ScriptedAttribute(string? name = null) : Attribute
{
    public string? Name => name;
}
