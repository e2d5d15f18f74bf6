namespace Velmora.Engine;

/// <summary>
/// Something of the scripts that C# holds on to, until it is disposed. Each time it crosses over it gets a handle of its own;
/// two handles of the same thing are equal.
/// </summary>
public abstract class LuaHandle : IDisposable, IEquatable<LuaHandle>
{
    readonly nint identity;

    private protected LuaHandle(Lua lua, int index)
    {
        Lua = lua;
        identity = Native.lua_topointer(lua.state, index);
        Reference = lua.Keep(index);
    }

    /// <summary>The runtime it belongs to.</summary>
    public Lua Lua { get; }
    internal int Reference { get; private set; }

    public void Dispose()
    {
        if (Reference != 0) Lua.Abandon(Reference, identity);
        Reference = 0;
        GC.SuppressFinalize(this);
    }
    // The runtime takes it back later on its own thread.
    ~LuaHandle() { if (Reference != 0) Lua.Abandon(Reference, identity); }

    public bool Equals(LuaHandle? other) => other is not null && other.identity == identity && other.Lua == Lua;
    public override bool Equals(object? other) => Equals(other as LuaHandle);
    public override int GetHashCode() => identity.GetHashCode();
}
