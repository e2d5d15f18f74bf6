using System.Numerics;
using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class FlightTests : TestGame
{
    [Fact]
    public void APathOfLinesAndCurvesIsMeasuredAndFollowed()
    {
        var path = TPath.Lay(new Node("Air") { Position = new(0, 9, 0) }, new(0, 0, 0), new(4, 0, 3), new(8, 0, 0));
        path.Node.LocalPosition = new(1, 0, 0);
        var places = path.Node.Children.Select(child => child.Get<TWayPoint>()!).ToArray();
        Assert.Equal((new Vector3(1, 0, 0), new Vector3(9, 0, 0), new Vector3(9, 0, 0)),
            (path.GetPosition(0), path.GetPosition(1), path.GetPosition(7)));
        Assert.Equal((15, 0), (places[2].WayPoints.Length, places[0].WayPoints.Length));
        Assert.Equal(0, Vector3.Distance(new(5, 0, 3), path.GetPosition(0.5f)), 0.01f);
        // Now a line leads to the middle, and a curve on from there; nothing jumps where they meet.
        places[0].outType = TWayPoint.TWayPointType.Line;
        path.Reset();
        Assert.Equal((5f, TWayPoint.TWayPointType.Line), (places[1].LineLength, places[1].inType));
        Assert.Equal(0, Vector3.Distance(new(3, 0, 1.5f), path.GetPositionByLength(2.5f)), 0.001f);
        Assert.True(Vector3.Distance(path.GetPositionByLength(4.99f), path.GetPositionByLength(5.01f)) < 0.03f);
        var bird = new Node("Bird", path.Node.Parent).Add(new TPathView { path = path, speed = 5 });
        Frames(31);
        Assert.Equal(5, Vector3.Distance(bird.Node.LocalPosition, new(1, 0, 0)), 0.1f);
        Frames(60);
        Assert.Equal((true, new Vector3(9, 0, 0)), (bird.Arrived, bird.Node.LocalPosition));
        Assert.Equal((Vector3.UnitY, default),
            (new Node("None").Add<TPath>().GetForward(0), new Node("None").Add<TPath>().GetForwardByLength(0)));
    }

    [Fact]
    public void AGullSitsDownAndLeavesItsPlaceToOthers()
    {
        List<Vector3> perches = [new(1, 1, 0)];
        var gull = new Node("Gull").Add(new Gull { Perches = perches });
        var (sat, left) = (0, 0);
        for (var i = 0; i < 30 * 400 && (sat == 0 || left == 0); i++)
        {
            Frames();
            if (perches.Count == 0 && Vector3.Distance(gull.Node.Position, new(1, 1, 0)) < 0.01f) sat++;
            if (sat > 0 && perches.Count == 1) left++;
        }
        Assert.True(sat > 60 && left > 0, $"It sat for {sat} frames and left {left} times");
    }

    [Fact]
    public void ThingsRunAlongACurveAndMarksAppearOneByOne()
    {
        var router = new Node("Road") { Position = new(0, 0, 5) }.Add(
            new PathRouter { PathCurve = [new(0, 0, 0), new(2, 0, 0), new(4, 0, 0)] });
        var cart = new Node("Cart");
        router.MoveForward(cart, 2);
        Frames(30);
        Assert.Equal(2, cart.Position.X, 0.2f);
        Frames(40);
        Assert.Equal((new Vector3(4, 0, 5), 90f), (cart.Position, MathF.Round(cart.Angles.Y)));
        router.MoveBack(cart, 0);
        Frames();
        Assert.Equal((new Vector3(0, 0, 5), 270f), (cart.Position, MathF.Round(cart.Angles.Y)));

        var chart = new Node("Chart");
        var way = chart.Add(new MapPath { Points = [.. Enumerable.Range(0, 4).Select(i => new Node($"Mark{i}", chart))] });
        int Shown() => chart.Children.Count(mark => mark.Active);
        way.GoPath();
        Assert.Equal(0, Shown());
        Frames(6);
        way.GoPath();
        Assert.InRange(Shown(), 1, 2);
        Frames(7);
        Assert.Equal((4, false), (Shown(), way.mIsGoingPath));
        way.GoPath();
        chart.Active = false;
        chart.Active = true;
        Assert.Equal((4, false), (Shown(), way.mIsGoingPath));
    }
}
