using System.Numerics;

namespace Velmora.Game;

/// <summary>The piece of sea on which both ships ride. It sails on, and now and then it turns a little.</summary>
public sealed class SeaBattleField : Component
{
    // What lies beside the way comes again after so many metres.
    const float round = 240, helmRate = 9;

    public static SeaBattleField? Instance { get => field.IfAlive(); private set; }

    public float moveSpeed { get; set; } = 25;
    public float rotateSpeed { get; set; } = 1.5f;
    public float nextRotateTime { get; set; } = 5;
    /// <summary>Islets that are passed.</summary>
    public Node? Beside { get; set; }

    float turning, way;

    /// <summary>Who steers.</summary>
    public BoatController? Helm { get; set; }

    protected override void OnEnabled() => Instance = this;

    protected override void OnFrame()
    {
        var step = Clock.Delta;
        var (haste, turn) = Helm.IfAlive() is { } helm ? (helm.m_verticalInput, helm.m_horizontalInput) : default;
        Node.Position += Node.Forward * moveSpeed * (1 + haste * 0.5f) * step;
        // Whoever has stopped can't steer either.
        if (moveSpeed > 0) Node.LocalAngles += new Vector3(0, helmRate * turn * step, 0);
        if ((nextRotateTime -= step) < 0)
        {
            (turning, way) = (RandUtils.Rand(1, 7), RandUtils.Rand(0, 2) * 2 - 1);
            nextRotateTime = RandUtils.Rand(8, 60);
        }
        if (turning > 0)
        {
            turning -= step;
            Node.LocalAngles += new Vector3(0, rotateSpeed * way * step, 0);
        }
        if (Beside.IsAlive() && Vector3.Dot(Node.Position - Beside.Position, Node.Forward) > round)
            Beside.Position += Node.Forward * round;
    }
}
