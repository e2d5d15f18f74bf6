namespace Velmora.Engine;

/// <summary>A plan of states and the passages between them, which many animators can follow.</summary>
public sealed class Controller : Asset
{
    /// <summary>The first one is where everything begins.</summary>
    public IReadOnlyList<State> States { get; init; } = [];
    public IReadOnlyList<Passage> Passages { get; init; } = [];
    /// <summary>The values that passages ask for, as they are at the start. A trigger is a switch that is used up.</summary>
    public IReadOnlyDictionary<string, float> Values { get; init; } = new Dictionary<string, float>();
    public IReadOnlySet<string> Triggers { get; init; } = new HashSet<string>();

    public IEnumerable<Motion> Motions => States.Select(state => state.Motion).OfType<Motion>();
    public Motion? Motion(string name) => Motions.FirstOrDefault(motion => motion.Name == name);

    /// <summary>
    /// One state for each motion. Unless a <see cref="ModelStatesAttribute"/> adds to it, whoever uses it says what to play.
    /// </summary>
    public static Controller Of(IEnumerable<Motion> motions)
    {
        var plain = new Controller { States = [.. motions.Select(motion => new State(motion.Name, motion))] };
        return Registry.Of<ModelStatesAttribute>() is [{ Method: Func<Controller, Controller> complete }, ..] ? complete(plain) : plain;
    }

    /// <summary>A number that stands for a name; never 0.</summary>
    public static int Hash(string name)
    {
        var hash = 2166136261;
        foreach (var letter in name) hash = (hash ^ letter) * 16777619;
        return hash == 0 ? 1 : (int)hash;
    }
}

/// <summary>
/// Marks the static method that gives the controllers of models their passages and behaviours: <c>Controller Of(Controller plain)</c>.
/// </summary>
public sealed class ModelStatesAttribute : RegisterAttribute;

/// <summary>One thing an animator can be doing.</summary>
public sealed record State(string Name, Motion? Motion = null, float Speed = 1)
{
    public int Hash { get; } = Controller.Hash(Name);
    /// <summary>What else happens while it lasts.</summary>
    public IReadOnlyList<StateBehaviour> Behaviours { get; init; } = [];
}

/// <summary>Listens to a state. It is shared by all animators of a controller, so it keeps nothing of its own.</summary>
public abstract class StateBehaviour
{
    public virtual void Entered(Animator animator, StateInfo state) { }
    public virtual void Updated(Animator animator, StateInfo state) { }
    public virtual void Left(Animator animator, StateInfo state) { }
}

/// <summary>A passage from one state to another, taken by itself when all its conditions hold.</summary>
/// <param name="From">Null for a passage that starts anywhere.</param>
/// <param name="Fade">Seconds in which one turns into the other.</param>
/// <param name="After">How much of the state has to be over: 1 is one pass.</param>
public sealed record Passage(string? From, string To, float Fade = 0, float After = 0, params Condition[] When);

public enum Compare { Above, Below, Is, IsNot }

/// <summary>What a value must be; a trigger only has to be set.</summary>
public readonly record struct Condition(string Value, Compare Compare = Compare.Above, float Limit = 0.5f)
{
    public bool Holds(float value) => Compare switch
    {
        Compare.Above => value > Limit,
        Compare.Below => value < Limit,
        Compare.Is => value == Limit,
        _ => value != Limit,
    };
}

/// <summary>A state as it was when it was asked for.</summary>
/// <param name="Hash">Of its name; 0 when there is no state.</param>
/// <param name="Time">In passes: 1 is the end of the first one.</param>
/// <param name="Length">Of one pass in seconds; 0 without a motion.</param>
public readonly record struct StateInfo(int Hash, float Time, float Length, bool Loops)
{
    public bool Is(string name) => Hash == Controller.Hash(name);
}
