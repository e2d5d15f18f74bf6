using System.Numerics;

namespace Velmora.Game;

/// <summary>Something to do somewhere.</summary>
/// <param name="Towards">What one looks at meanwhile.</param>
public sealed record Errand(Vector3 At, Vector3 Towards, string Anim = "Showidle", float Seconds = 9);

/// <summary>
/// Somebody who goes from one errand to the next, around all who are in his way.
/// Whoever can't get there stands for a while and looks at the sea.
/// </summary>
public sealed class Errands : Component
{
    const float pace = 1.6f, near = 1.2f, patience = 4, step = 0.3f, gazes = 6;
    static readonly Vector3 sea = new(0, 0, -1);

    /// <summary>What nobody is doing just now; shared by all who live here.</summary>
    public required List<Errand> Free { get; init; }

    Walk walk = null!;
    AgentComponent feet = null!;
    Errand? errand;
    Vector3 lookingAt, seenAt;
    float left, still;

    public bool IsWalking { get; private set; }

    protected override void OnCreated()
    {
        walk = new(Node);
        feet = Node.Add(new AgentComponent { agent = new(pace, 0, true) });
        Stand(Node.Forward, "Showidle", RandUtils.Rand(1, 6));
    }

    protected override void OnDestroyed() => Leave();

    void Leave()
    {
        if (errand is not null) Free.Add(errand);
        errand = null;
    }

    void Stand(Vector3 towards, string anim, float seconds)
    {
        (IsWalking, lookingAt, left) = (false, towards, seconds);
        // The way he is still waiting for would carry him off as he stands.
        PathfindingEngine.Forget(feet.agent);
        feet.agent.path = [];
        walk.Play(anim);
    }

    protected override void OnFrame()
    {
        if (IsWalking) { Go(); return; }
        walk.Face(lookingAt, Clock.Delta / 3);
        if ((left -= Clock.Delta) > 0 || Free.Count == 0) return;
        var next = Free[RandUtils.Rand(0, Free.Count)];
        Free.Remove(next);
        Leave();
        errand = next;
        feet.agent.GoTo(next.At);
        (IsWalking, still, seenAt) = (true, 0, Node.Position);
    }

    void Go()
    {
        if (feet.agent is { search: false, path.Count: 0 })
        {
            if (Vector3.Distance(Node.Position, errand!.At) < near)
                Stand(errand.Towards - Node.Position, errand.Anim, errand.Seconds + RandUtils.Rand(0, 5));
            else Gaze();
            return;
        }
        var moves = Vector3.Distance(Node.Position, seenAt) > step;
        (still, seenAt) = moves ? (0, Node.Position) : (still + Clock.Delta, seenAt);
        walk.Play(still < step / pace * 2 ? "Run" : "Idle");
        walk.Pace(pace);
        if (still > patience) Gaze();
    }

    void Gaze() => Stand(sea, "Showidle", gazes);
}
