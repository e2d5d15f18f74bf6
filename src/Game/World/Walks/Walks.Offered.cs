using System.Collections;
using System.Numerics;

namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class LookForCamera
{
    public void ResetCam(Node? camera) => this.camera = camera;
}

partial class PathBezier
{
    public float GetPathPercentageAtPoint(PathBezierControlPoint knot) => (float)knots.IndexOf(knot) / Math.Max(numberOfCurves, 1);

    /// <summary>How whoever follows the path is turned, if the knots say it: from each to the next without a jerk.</summary>
    public Quaternion GetPathRotation(float t)
    {
        var (curve, u) = At(t);
        Quaternion Turn(int knot) => GetPoint(knot)?.Node.Rotation ?? Quaternion.Identity;
        return Quaternion.Slerp(Turn(curve), Turn(curve + 1), u * u * (3 - 2 * u));
    }
}

partial class PathBezierControlPoint
{
    /// <summary>Where the path leads here.</summary>
    public Vector3 GetPathDirection()
    {
        const float near = 0.05f;
        if (bezier.IfAlive() is not { } path) return default;
        var at = path.GetPathPercentageAtPoint(this);
        return path.GetPathPosition(MathF.Min(at + near, 1)) - path.GetPathPosition(MathF.Max(at - near, 0));
    }
}

partial class PathRouter
{
    public void EvalPositionTangent(float share, out Vector3 position, out Vector3 tangent) =>
        (position, tangent) = (EvalPosition(share), EvalTangent(share));

    /// <summary>The normal points up as far as the way allows.</summary>
    public void EvalCurveFrame(float share, out Vector3 position, out Vector3 tangent, out Vector3 normal, out Vector3 binormal)
    {
        EvalPositionTangent(share, out position, out tangent);
        var turn = Turn.Towards(tangent, Vector3.UnitY);
        (normal, binormal) = tangent == default ? default
            : (Vector3.Transform(Vector3.UnitY, turn), Vector3.Transform(Vector3.UnitX, turn));
    }
}
