using System.Numerics;
using Velmora.Engine;
using Xunit;

namespace Velmora.Tests;

public sealed class CoarseTests
{
    [Fact]
    public void FromFarAwayAMeshHasFewerPointsAndTheSameShape()
    {
        // A sheet of a square metre with a point in every centimetre, red on one side; the last rows hang on another joint.
        const int side = 100;
        var (points, pulls, triangles) = (new List<Point>(), new List<Pull>(), new List<int>());
        for (var i = 0; i < side * side; i++)
        {
            var (x, y) = (i % side, i / side);
            points.Add(new(new(x / 100f, y / 100f, 0), Vector3.UnitZ, new(x < side / 2 ? 1 : 0, 0, 0, 1), default));
            pulls.Add(new((byte)(y < 90 ? 0 : 1), 0, 0, 0, Vector4.UnitX));
            if (x < side - 1 && y < side - 1) triangles.AddRange([i, i + 1, i + side, i + 1, i + side + 1, i + side]);
        }
        var mesh = new Mesh([.. points], [.. triangles], [.. pulls], [Matrix4x4.Identity, Matrix4x4.Identity]);
        Assert.Same(mesh, mesh.Coarse(0));
        // A pennant is asked for first, and would be ready first.
        var pennant = new Mesh([.. points[..2], points[side]], [0, 1, 2, 0, 2, 1]);
        _ = pennant.Coarse(7);
        Assert.True(SpinWait.SpinUntil(() => mesh.Coarse(4) != mesh, 60_000));
        Assert.Same(pennant, pennant.Coarse(7));
        var coarse = mesh.Coarse(4);
        Assert.InRange(coarse.Points.Length, 6, 100);
        Assert.InRange((coarse.Bounds.Size - mesh.Bounds.Size).Length(), 0, 0.1f);
        Assert.Equal(coarse.Points.Length, coarse.Pulls!.Length);
        Assert.All(coarse.Points, point => Assert.True(point.Colour.X is 0 or 1 && point.Normal.Z > 0.99f));
        Assert.Equal(0.49f, coarse.Points.Where(point => point.Colour.X == 1).Max(point => point.Position.X), 0.01f);
        Assert.All(coarse.Triangles, corner => Assert.InRange(corner, 0, coarse.Points.Length - 1));
        // A blade across it would be dots with any point less.
        const int stations = 20;
        for (var i = 0; i < stations; i++)
            foreach (var across in (float[])[0, 0.01f])
            {
                points.Add(new(new(i / 40f, across, 1), Vector3.UnitZ, Vector4.One, default));
                pulls.Add(pulls[0]);
            }
        for (var i = side * side; i < points.Count - 2; i += 2) triangles.AddRange([i, i + 1, i + 2, i + 1, i + 3, i + 2]);
        var armed = new Mesh([.. points], [.. triangles], [.. pulls], [Matrix4x4.Identity, Matrix4x4.Identity]);
        Assert.True(SpinWait.SpinUntil(() => armed.Coarse(6) != armed, 60_000));
        Assert.Equal(stations * 2, armed.Coarse(6).Points.Count(point => point.Position.Z == 1));
        // Who writes into it sees what he has written.
        mesh.Changed();
        Assert.Same(mesh, mesh.Coarse(4));
    }
}
