using System.Collections;
using System.Numerics;

namespace Velmora.Game;

/// <summary>Moves things along a curve, forwards or back, and turns them with it.</summary>
[Scripted]
public sealed partial class PathRouter : Component
{
    /// <summary>The places through which it runs, seen from here.</summary>
    public Vector3[] PathCurve { get; set; } = [];

    (MovePath.Curve Curve, float Along) At(float share)
    {
        var whole = Math.Clamp(share, 0, 1) * (PathCurve.Length - 1);
        var i = Math.Min((int)whole, PathCurve.Length - 2);
        return (new(PathCurve[Math.Max(i - 1, 0)], PathCurve[i], PathCurve[i + 1],
            PathCurve[Math.Min(i + 2, PathCurve.Length - 1)]), whole - i);
    }

    public Vector3 EvalPosition(float share) =>
        PathCurve.Length < 2 ? default : At(share) is var (curve, along) ? curve.At(along) : default;
    public Vector3 EvalTangent(float share) =>
        PathCurve.Length < 2 ? default : At(share) is var (curve, along) ? curve.Direction(along) : default;

    public void MoveForward(Node go, float time) => Run(Go(go, time, back: false));
    public void MoveBack(Node go, float time) => Run(Go(go, time, back: true));
    /// <summary>Without a direction nothing moves. Kept for scripts that call it.</summary>
    public void Move(Node go, float time) { }

    IEnumerator Go(Node go, float time, bool back)
    {
        for (var passed = 0f; passed < time && go.IsAlive; passed += Clock.Delta)
        {
            Put(go, back ? 1 - passed / time : passed / time, back);
            yield return null;
        }
        if (go.IsAlive) Put(go, back ? 0 : 1, back);
    }

    void Put(Node go, float share, bool back)
    {
        go.Position = Node.ToWorld(EvalPosition(share));
        TurnForward(go, Vector3.Transform(EvalTangent(share), Node.Rotation) * (back ? -1 : 1));
    }

    /// <summary>Turns something about the upright axis by the angle between its way and another.</summary>
    public static void TurnForward(Node go, Vector3 direction)
    {
        if (direction == default) return;
        var ahead = go.Forward;
        var angle = MathF.Acos(Math.Clamp(Vector3.Dot(ahead, Vector3.Normalize(direction)), -1, 1)) * 180 / MathF.PI;
        go.Angles += new Vector3(0, Vector3.Cross(ahead, direction).Y < 0 ? -angle : angle, 0);
    }
}

/// <summary>The marks of a way on a chart, which appear one after the other.</summary>
[Scripted]
public sealed class MapPath : Component
{
    const int stepsEach = 3;

    public Node?[] Points { get; set; } = [];
    public Node? Begin { get; set; }
    public Node? End { get; set; }
    public bool mIsGoingPath { get; set; }

    int steps;

    public void GoPath()
    {
        if (mIsGoingPath || Points.Length == 0) return;
        foreach (var mark in Points) mark.IfAlive()?.Active = false;
        (mIsGoingPath, steps) = (true, 0);
    }

    protected override void OnFixedStep()
    {
        if (!mIsGoingPath || ++steps % stepsEach != 0) return;
        var shown = steps / stepsEach;
        Points[shown - 1].IfAlive()?.Active = true;
        if (shown == Points.Length) mIsGoingPath = false;
    }

    // Whoever comes back sees the whole way.
    protected override void OnDisabled()
    {
        if (!mIsGoingPath) return;
        mIsGoingPath = false;
        foreach (var mark in Points) mark.IfAlive()?.Active = true;
    }
}
