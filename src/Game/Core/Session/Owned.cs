namespace Velmora.Game;

/// <summary>What a return to the login screen does to an owned object.</summary>
public enum Relogin
{
    /// <summary>It ends; the next reading makes a new one.</summary>
    Drop,
    /// <summary>It ends and is replaced at once.</summary>
    Renew,
    /// <summary>It stays, unless another role logs in.</summary>
    SameRole,
    /// <summary>It stays until the game is left.</summary>
    Keep,
}

/// <summary>
/// On a partial property: its object is made at the first reading and ends with the session as stated here.
/// <c>[Owned(18)] public partial ShopData Shop { get; }</c>
/// </summary>
/// <param name="order">Its place among all that ends.</param>
[AttributeUsage(AttributeTargets.Property)]
public sealed class OwnedAttribute(int order, Relogin relogin = Relogin.Drop) : Attribute
{
    public int Order => order;
    public Relogin Relogin => relogin;
    /// <summary>Made together with the object that owns it, which calls MakeOwned for that.</summary>
    public bool Eager { get; init; }
}

/// <summary>The place of one owned object.</summary>
public abstract class Owned(int order, Relogin relogin)
{
    internal int Order => order;
    internal Relogin Relogin => relogin;
    internal abstract void End(bool renew);
    /// <summary>Ends the object before its time; the next reading makes a new one.</summary>
    public void Drop() => Session.Drop(this);
}

public sealed class Owned<T>(int order, Relogin relogin, Func<T> make) : Owned(order, relogin) where T : class
{
    T? value;
    public bool Exists => value is not null;
    public T Value
    {
        get
        {
            if (value is not null) return value;
            Session.Add(this);
            return value = make();
        }
    }

    internal override void End(bool renew)
    {
        if (value is not { } old) return;
        value = null;
        StopListening(old);
        Load.DropAll(old);
        try { (old as IDisposable)?.Dispose(); }
        catch (Exception problem) { Journal.Exception(problem, $"{old} could not be ended"); }
        if (renew) _ = Value;
    }
}
