/*
 * Pushes a rigid body on demand and draws its node back to where it started. OnStart must run
 * first: it finds the body, works out the corners and stores the starting place and rotation.
 * OnFrame then gives the push that was asked for and, with autoRecovery, moves and turns the node
 * a limited step towards that start.
 */
using System.Numerics;

namespace Velmora.Game;

/// <summary>Pushes a body, in its middle or at a corner, and lets it come back.</summary>
[Bench(67, "A push", "Push something at a corner, and see how it comes back")]
public sealed class TestPhysics : Component
{
    const float moving = 30, turning = 20;
    static readonly Vector3[] corners =
        [new(1, 1, 1), new(1, 1, -1), new(1, -1, 1), new(-1, 1, 1), new(-1, -1, 1), new(1, -1, -1), new(-1, 1, -1), new(-1, -1, -1)];

    public Vector3 force = Vector3.UnitY;
    public ForceMode forceMode = ForceMode.Acceleration;
    /// <summary>The corner that is pushed; below 0 the middle of the body.</summary>
    public int selectPositionIndex = -1;
    public bool testForce, autoRecovery = true;

    public Collider box { get; private set; } = null!;
    public RigidBody rb { get; private set; } = null!;
    public Vector3[] forcePositions { get; private set; } = [];
    public Vector3 startPosition { get; private set; }
    public Quaternion startRotation { get; private set; }

    protected override void OnStart()
    {
        box = Node.Get<Collider>() ?? Node.Add(new Collider { Size = new(100, 40, 40), Centre = new(0, 0, 20) });
        rb = Node.Need<RigidBody>();
        // Around the node, not around the middle of the box.
        forcePositions = [.. corners.Select(corner => corner * box.Size / 2)];
        (startPosition, startRotation) = (Node.Position, Node.Rotation);
    }

    protected override void OnFrame()
    {
        if (testForce)
        {
            // Cleared first, so one setting gives one push. An index beyond the last corner uses
            // it up without pushing.
            testForce = false;
            if (selectPositionIndex < 0) rb.AddForce(force, forceMode);
            else if (selectPositionIndex < forcePositions.Length)
                rb.AddForceAtPosition(force, Node.ToWorld(forcePositions[selectPositionIndex]), forceMode);
        }
        if (!autoRecovery) return;
        var way = startPosition - Node.Position;
        // Goes 30 units a second without overshooting: 3 away and 0.02 seconds give 0.6 / 3, a
        // fifth of the way. A tiny rest is covered at once, which also avoids dividing by zero.
        Node.Position += way.Length() is > 1e-6f and var far ? way * MathF.Min(moving * Clock.Delta / far, 1) : way;
        // A quaternion and its negative are the same rotation, hence Abs. Min keeps a rounded dot
        // above 1 from making Acos return NaN.
        var angle = 2 * MathF.Acos(MathF.Min(MathF.Abs(Quaternion.Dot(Node.Rotation, startRotation)), 1)) * 180 / MathF.PI;
        var share = angle > 0.01f ? MathF.Min(turning * Clock.Delta / angle, 1) : 1;
        Node.Rotation = Quaternion.Slerp(Node.Rotation, startRotation, share);
    }
}
