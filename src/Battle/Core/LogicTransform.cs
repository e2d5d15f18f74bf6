using System.Numerics;
using static Velmora.Game.BattleMath;

namespace Velmora.Game;

public enum LogicTransformHitType { Cylinder, Box, Sphere }

/// <summary>Hears of every change.</summary>
public interface IFollower
{
    void OnMoved();
    /// <summary>It looks another way, or has grown.</summary>
    void OnTurned();
}

/// <summary>Where something in the battle is, which way it looks and how large it is to be hit.</summary>
public class LogicTransform
{
    LocalSpace toWorld, toLocal;
    bool stale = true, settingFromParent;
    Vector3 localPosition, localForward;

    public LogicTransform() : this(Vector3.Zero, Ahead, LogicTransformHitType.Cylinder, new(0.5f, 1.8f, 0)) { }
    public LogicTransform(Vector3 position, Vector3 forward, LogicTransformHitType hitType, Vector3 hitSize) =>
        (Position, Forward, HitType, HitSize) = (position, forward, hitType, hitSize);

    // Writing these tells nobody. To move something call SetPosition and LookForward.
    public Vector3 Position { get; internal set; }
    public Vector3 Forward { get; internal set; }
    public Vector3 Up { get; internal set; } = BattleMath.Up;
    public Vector3 Right => Cross(Up, Forward);
    public float Scale { get; internal set; } = 1;
    /// <summary>The layer on which it is shown.</summary>
    public int Layer { get; set; }
    /// <summary>Radius and height of an upright cylinder.</summary>
    public Vector3 HitSize { get; internal set; }
    public float HitRadius => HitSize.X;
    public float HitHeight => HitSize.Y;
    public LogicTransformHitType HitType { get; internal set; }
    public bool KeepHorizontalLook { get; internal set; } = true;

    /// <summary>Whoever shows this; nobody where it is only decided.</summary>
    public IFollower? Follower { get; set; }

    public virtual void SetPosition(Vector3 position)
    {
        Position = position;
        stale = true;
        Follower?.OnMoved();
        if (Parent is not null && !settingFromParent) UpdateLocal();
    }

    /// <param name="up">Zero keeps what is up now.</param>
    public virtual void LookForward(Vector3 forward, Vector3 up)
    {
        if (KeepHorizontalLook) (forward, up) = (Normalised(Flat(forward)), BattleMath.Up);
        if (BattleMath.FEqual(forward, Forward, 0.001f)) return;
        Forward = Normalised(forward);
        if (KeepHorizontalLook) Up = up;
        else
        {
            if (SqrLength(up) >= 1e-10f) Up = Normalised(up);
            FixUpDir();
        }
        stale = true;
        Follower?.OnTurned();
        if (Parent is not null && !settingFromParent) UpdateLocal();
    }

    public void LookAt(Vector3 lookAt, Vector3 up)
    {
        if (!BattleMath.FEqual(lookAt, Position, 0.01f)) LookForward(Normalised(lookAt - Position), up);
    }

    public virtual void SetScale(float scale)
    {
        Scale = scale;
        stale = true;
        Follower?.OnTurned();
    }

    /// <summary>Turns up until it stands upright on forward.</summary>
    internal void FixUpDir()
    {
        var slant = MathF.Abs(Dot(Forward, Up));
        if (slant > 0.9999f)
            Up = Cross(Forward, BattleMath.FEqual(Forward, BattleMath.Up, 1e-5f) ? new(1, 0, 0) : Cross(BattleMath.Up, Forward));
        else if (slant > 0) Up = Cross(Forward, Cross(Up, Forward));
    }

    // Something may be carried by something else.
    public LogicTransform? Parent { get; private set; }

    internal void SetParent(LogicTransform? parent, bool keepWorldTransform)
    {
        Parent = parent;
        if (parent is null) return;
        if (keepWorldTransform) UpdateLocal();
        else (LocalPosition, LocalForward) = (Vector3.Zero, Ahead);
    }

    public Vector3 LocalPosition
    {
        get => Parent is null ? Position : localPosition;
        set { if (Parent is null) SetPosition(value); else { localPosition = value; UpdateFromParent(); } }
    }
    public Vector3 LocalForward
    {
        get => Parent is null ? Forward : localForward;
        set { if (Parent is null) LookForward(value, Vector3.Zero); else { localForward = value; UpdateFromParent(); } }
    }

    internal void UpdateLocal()
    {
        if (Parent is null) return;
        (localPosition, localForward) = (Parent.InverseTransformPoint(Position), Parent.InverseTransformDirection(Forward));
    }

    /// <summary>Follows the parent. Each call turns the present look once more by the parent's turn, and battles rely on it.</summary>
    internal void UpdateFromParent()
    {
        if (Parent is null) return;
        settingFromParent = true;
        SetPosition(Parent.TransformPoint(localPosition));
        LookForward(Parent.TransformDirection(Forward), Vector3.Zero);
        settingFromParent = false;
    }

    void Settle()
    {
        if (!stale) return;
        toWorld = new(Right * Scale, Up * Scale, Forward * Scale, Position);
        toLocal = toWorld.Inverse();
        stale = false;
    }
    public Vector3 TransformPoint(Vector3 v) { Settle(); return toWorld.Point(v); }
    public Vector3 TransformDirection(Vector3 v) { Settle(); return toWorld.Direction(v); }
    public Vector3 InverseTransformPoint(Vector3 v) { Settle(); return toLocal.Point(v); }
    public Vector3 InverseTransformDirection(Vector3 v) { Settle(); return toLocal.Direction(v); }

    // Whether a box around pos, long along dir, touches the cylinder.
    public bool CheckHitBox(Vector3 pos, Vector3 dir, Vector3 size)
    {
        var way = Position - pos;
        return MathF.Abs(Dot(way, Up) + HitSize.Y * 0.5f) <= (size.Y + HitSize.Y) * 0.5f
            && MathF.Abs(Dot(way, dir)) <= size.Z * 0.5f + HitSize.X
            && MathF.Abs(Dot(way, Cross(Up, dir))) <= size.X * 0.5f + HitSize.X;
    }

    /// <summary>
    /// The same in whole units of 0.00001, but the bound of the height is rounded to whole metres first: peers decide so.
    /// </summary>
    public bool CheckHitBoxUnscrict(Vector3 pos, Vector3 dir, Vector3 size)
    {
        var way = Position - pos;
        return Units(MathF.Abs(Dot(way, Up) + HitSize.Y * 0.5f)) <= (long)BattleMath.Round((size.Y + HitSize.Y) * 0.5f) * 100000
            && Units(MathF.Abs(Dot(way, dir))) <= Units(size.Z * 0.5f + HitSize.X)
            && Units(MathF.Abs(Dot(way, Cross(Up, dir)))) <= Units(size.X * 0.5f + HitSize.X);

        static int Units(float value) => BattleMath.Round(value * 100000);
    }

    public bool CheckHitCylinder(Vector3 pos, float radius, float height)
    {
        var way = Position - pos;
        return way.X * way.X + way.Z * way.Z <= (HitSize.X + radius) * (HitSize.X + radius)
            && MathF.Abs(way.Y + HitSize.Y * 0.5f) <= (HitSize.Y + height) * 0.5f;
    }
}
