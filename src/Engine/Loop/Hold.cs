namespace Velmora.Engine;

/// <summary>
/// A state with several writers: pause, input, the back button. Whoever needs it holds it and gives it back;
/// the first hold changes the state, the last one to end restores what was found.
/// </summary>
/// <param name="change">Called with true when the first hold begins and with false when the last one has ended.</param>
public sealed class Shared(string name, Action<bool> change)
{
    readonly List<Hold> holds = [];

    public bool Held => holds.Count > 0;

    /// <summary>Takes a hold. It ends when it is disposed, and at the latest with its owner.</summary>
    public Hold Hold(Component? owner = null)
    {
        var hold = new Hold(this, owner);
        if (owner is { IsAlive: false }) return hold;
        holds.Add(hold);
        owner?.Holds.Add(hold);
        if (holds.Count == 1) change(true);
        return hold;
    }

    internal void End(Hold hold) { if (holds.Remove(hold) && holds.Count == 0) change(false); }

    /// <summary>Who holds it, for messages and tests.</summary>
    public override string ToString() =>
        $"{name}, held by {(Held ? string.Join(", ", holds.Select(hold => hold.Owner?.ToString() ?? "code")) : "nobody")}";
}

/// <summary>One holder's share in a <see cref="Shared"/> state. Disposing it twice does nothing.</summary>
public sealed class Hold(Shared state, Component? owner) : IDisposable
{
    internal Component? Owner => owner;
    public void Dispose() { owner?.Holds.Remove(this); state.End(this); }
}
