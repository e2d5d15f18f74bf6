using System.Numerics;
using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class WalkTests : TestGame
{
    static PathBezier Path(params Vector3[] points) => PathBezier.Lay(new Node("Place"), 10, points);

    [Fact]
    public void APathIsWalkedAtOnePaceAndFollowsItsKnots()
    {
        var path = Path(new(0, 0, 0), new(1, 0, 0), new(10, 0, 0));
        Assert.Equal((new Vector3(0, 0, 0), new Vector3(10, 0, 0)), (path.GetPathPosition(0), path.GetPathPosition(1)));
        // The middle knot lies near the start, half of the way doesn't.
        foreach (var share in new[] { 0.25f, 0.5f, 0.75f }) Assert.Equal(share * 10, path.GetPathPosition(path.GetNormalisedT(share)).X, 0.1f);
        path.Node.Position = new(0, 5, 0);
        Assert.Equal(5, path.GetPathPosition(0.5f).Y, 0.001f);
        path.controlPoints[2].Node.Destroy();
        Frames();
        Assert.Equal(2, path.numberOfControlPoints);
        Assert.Equal(0, Path().GetPathPosition(0.5f).Length());
    }

    [Fact]
    public void WaysAreFoundByTheirEndsAndGoWithTheirPaths()
    {
        var paths = new Node("Paths").Add(new PathMgr { isMine = true });
        Assert.Null(paths.RandPath());
        var way = Path(new(0, 0, 0), new(10, 0, 0));
        paths.AddPath(way);
        Assert.Equal((way, true), (paths.RandPath(new(10, 0, 0.5f), default, out var back), back));
        Assert.Null(paths.RandPath(new(5, 0, 0), out _));
        way.Node.Destroy();
        Frames();
        Assert.Equal((0, paths), (paths.PathNum, PathUtils.s_MinePathMgr));
        paths.Node.Destroy();
        Frames();
        Assert.Null(PathUtils.s_MinePathMgr);
    }

    [Fact]
    public void AnErrandIsInterruptedOnceAndBeginsAnew()
    {
        var act = new NpcAct { actPathPercents = [50], totalTime = 3 };
        var who = new Node("Greta");
        who.Add(new NpcMove { paths = [new(Path(new(0, 0, 0), new(10, 0, 0)), acts: act)] });
        // Ten seconds on the way, three for the errand, two at its end.
        void Seconds(float seconds) => Frames((int)(seconds * 30));
        Seconds(6);
        Assert.Equal((5, true), (who.Position.X, act.Executing), (one, other) => Math.Abs(one.Item1 - other.Item1) < 0.3f && one.Item2 == other.Item2);
        Seconds(7);
        Assert.Equal(10, who.Position.X, 0.3f);
        Seconds(4);
        Assert.InRange(who.Position.X, 0.5f, 4);
    }
}
