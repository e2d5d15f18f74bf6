namespace Velmora.Engine;

/// <summary>An operation that a motion calls on the components of the animated node at a moment, with at most one argument.</summary>
public sealed record MotionCall(float Time, string Call, object? Argument = null);

/// <summary>A movement: what changes over its length, and what it calls on the way.</summary>
public sealed class Motion : Asset
{
    public Motion(string name, float length) => (Name, Length) = (name, length);

    /// <summary>In seconds.</summary>
    public float Length { get; }
    /// <summary>Begins again at its end; otherwise the last moment stays.</summary>
    public bool Loops { get; init; }
    public IReadOnlyList<Track> Tracks { get; init; } = [];
    /// <summary>In the order of their times.</summary>
    public IReadOnlyList<MotionCall> Calls { get; init => field = [.. value.OrderBy(what => what.Time)]; } = [];
}

/// <summary>Changes something below the animated node.</summary>
/// <param name="path">The node it changes; empty for the animated node itself.</param>
public abstract class Track(string path)
{
    public string Path => path;

    /// <summary>Ties it to the nodes of one copy; null when they lack what it changes.</summary>
    protected internal abstract Mover? Bind(Node root);

    protected Node? Target(Node root) => path.Length == 0 ? root : root.Find(path);
}

/// <summary>Sets the state of a moment. A weight below 1 mixes it with what is there.</summary>
public delegate void Mover(float time, float weight);

/// <summary>A motion that plays on one node.</summary>
sealed class Playing
{
    readonly Node node;
    readonly Mover[] movers;
    public readonly Motion Motion;
    /// <summary>Seconds since its start, over all passes; runs backwards at a negative speed.</summary>
    public double Time;
    public bool Loops;

    public Playing(Motion motion, Node node)
    {
        (Motion, this.node, Loops) = (motion, node, motion.Loops);
        movers = [.. motion.Tracks.Select(track => track.Bind(node)).OfType<Mover>()];
    }

    public void Apply(float weight = 1)
    {
        var time = Moment(Time);
        foreach (var move in movers) move(time, weight);
    }

    float Moment(double time) => Motion.Length <= 0 ? 0
        : !Loops ? (float)Math.Clamp(time, 0, Motion.Length)
        : (float)(time - Math.Floor(time / Motion.Length) * Motion.Length);

    /// <summary>Goes on and calls what lies on the way, once for each pass, also when the step jumps over it.</summary>
    public void Advance(double seconds)
    {
        var from = Time;
        Time += seconds;
        if (Motion.Calls.Count == 0 || seconds <= 0) return;
        var passes = Loops && Motion.Length > 0 ? (int)Math.Min(Time / Motion.Length, int.MaxValue) : 0;
        for (var pass = Loops && Motion.Length > 0 ? (int)(from / Motion.Length) : 0; pass <= passes; pass++)
            foreach (var what in Motion.Calls)
            {
                // An event at the very start belongs to the first step.
                var moment = pass * (double)Motion.Length + Math.Min(what.Time, Motion.Length);
                if ((moment > from || from == 0 && moment == 0) && moment <= Time) Operations.Make(node, what);
            }
    }
}
