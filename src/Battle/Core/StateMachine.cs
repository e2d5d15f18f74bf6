namespace Velmora.Game;

/// <summary>One state of a battle, of a field or of a fighter.</summary>
public abstract class LogicState<TType>(TType type) where TType : struct, Enum
{
    public TType State => type;
    public virtual void OnEnter() { }
    public virtual void OnLeave() { }
    public virtual void Update(float deltaTime) { }
}

/// <summary>
/// Holds one of several states. A change within a change ends first.
/// </summary>
/// <param name="make">Gives the object for a state, new or kept; none for the type 0.</param>
/// <param name="changed">Told the old type and the one that holds now.</param>
public sealed class StateMachine<TState, TType>(Func<TType, TState?> make, Action<TType, TType>? changed = null)
    where TState : LogicState<TType> where TType : struct, Enum
{
    public TState? Current { get; private set; }
    public TType Type => Current?.State ?? default;

    /// <summary>Does nothing when that state holds already.</summary>
    internal void Change(TType type)
    {
        var old = Type;
        if (EqualityComparer<TType>.Default.Equals(old, type)) return;
        Current?.OnLeave();
        Current = make(type);
        Current?.OnEnter();
        changed?.Invoke(old, Type);
    }
}
