using System.Numerics;

namespace Velmora.Game;

public enum EffectMirrorMode { None, Left_Right, Up_Down, Forward_Backward }

/// <summary>Gives an effect the size of something that it doesn't hang on, and mirrors it.</summary>
public sealed class EffectScaler : Component
{
    public Node? SyncScaleWith { get; set; }
    /// <summary>So many times larger, for whoever has grown without his node.</summary>
    public float Growth { get; set; } = 1;
    public EffectMirrorMode MirrorMode { get; set; }
    /// <summary>Mirrored left and right, it also turns around.</summary>
    public bool EnableSelfRoate { get; set; }

    Vector3 own;
    protected override void OnCreated() => own = Node.LocalScale;

    protected override void OnLate() => ApplySyncScaleObject();

    public void ApplySyncScaleObject()
    {
        if (SyncScaleWith is null && MirrorMode == EffectMirrorMode.None) return;
        var size = new Vector3(MathF.Abs(SyncScaleWith.IfAlive()?.Scale.X ?? 1) * Growth);
        size *= MirrorMode switch
        {
            // Turned around, what was mirrored left and right is mirrored front and back.
            EffectMirrorMode.Left_Right when !EnableSelfRoate => new Vector3(-1, 1, 1),
            EffectMirrorMode.Up_Down => new(1, -1, 1),
            EffectMirrorMode.Forward_Backward or EffectMirrorMode.Left_Right => new(1, 1, -1),
            _ => Vector3.One,
        };
        var above = Node.Parent?.Scale ?? Vector3.One;
        if (above.X != 0 && above.Y != 0 && above.Z != 0) Node.LocalScale = own * size / above;
    }
}

/// <summary>Plays on while the game is slowed or stands still.</summary>
public sealed class UnscaleTimeEffect : Component
{
    protected override void OnStart() => Free(Node);

    internal static void Free(Node effect)
    {
        foreach (var particles in effect.Below<Particles>(inactive: true)) particles.Timing = Timing.Real;
        foreach (var animator in effect.Below<Animator>(inactive: true)) animator.Timing = Timing.Real;
    }
}
