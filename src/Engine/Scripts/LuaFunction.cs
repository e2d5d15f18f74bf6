namespace Velmora.Engine;

/// <summary>A function of the scripts.</summary>
public sealed class LuaFunction : LuaHandle
{
    readonly List<Delegate> forms = [];

    internal LuaFunction(Lua lua, int index) : base(lua, index) { }

    /// <summary>Calls it and gives its results. A failure arrives as a <see cref="ScriptException"/>.</summary>
    public object?[] Call(params ReadOnlySpan<object?> arguments) => Lua.Call(this, arguments);

    /// <summary>The function as a delegate of any shape: the quick way to call it often. The same shape gives the same delegate.</summary>
    public T As<T>() where T : Delegate
    {
        foreach (var form in forms) if (form is T found) return found;
        var made = (T)Callback.Make(typeof(T), this);
        forms.Add(made);
        return made;
    }
}
