using System.Numerics;

namespace Velmora.Game;

/// <summary>Carries its node along a path.</summary>
public sealed class MoveByMovePath : Component
{
    public MovePath? movePath { get; set; }
    /// <summary>In metres a second.</summary>
    public float moveSpeed { get; set; } = 6;
    public float currentDistance { get; set; }
    public bool alwaysLookforward { get; set; } = true;
    /// <summary>From the end it begins anew; else it stays there.</summary>
    public bool repeat { get; set; }

    protected override void OnFrame()
    {
        if (movePath is not { approximateLengths: { Length: > 0 } lengths } path) return;
        currentDistance = MathF.Max(currentDistance, 0);
        var (segment, along) = (0, currentDistance);
        // Two points at the same place are one.
        while (lengths[segment] == 0 || along > lengths[segment])
        {
            if (segment < lengths.Length - 1) { along -= lengths[segment++]; continue; }
            if (!repeat) return;
            segment = 0;
            along = currentDistance = 0;
            break;
        }
        var (curve, share) = (path.Segment(segment), lengths[segment] > 0 ? along / lengths[segment] : 0);
        Node.Position = curve.At(share);
        if (alwaysLookforward && curve.Direction(share) is var ahead && ahead != Vector3.Zero)
            Node.Rotation = Turn.Towards(ahead, Vector3.UnitY);
        currentDistance += moveSpeed * Clock.Delta;
    }
}
