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
        foreach (var share in new[] { 0.25f, 0.5f, 0.75f })
            Assert.Equal(share * 10, path.GetPathPosition(path.GetNormalisedT(share)).X, 0.1f);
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
        var quay = new Node("Quay");
        var (who, looker) = (new Node("Greta", quay), new Node("Wenster", quay));
        who.Add(new NpcMove { paths = [new(Path(new(0, 0, 0), new(10, 0, 0)), acts: act)] });
        // Ten seconds on the way, three for the errand, two at its end.
        void Seconds(float seconds) => Frames((int)(seconds * 30));
        Seconds(6);
        Assert.Equal((5, true), (who.Position.X, act.Executing),
            (one, other) => Math.Abs(one.Item1 - other.Item1) < 0.3f && one.Item2 == other.Item2);
        Seconds(7);
        Assert.Equal(10, who.Position.X, 0.3f);
        Seconds(4);
        Assert.InRange(who.Position.X, 0.5f, 4);
        // Only those with errands can be sent away.
        UIUtility.SetSceneMoveNpcVis(quay, false);
        Assert.Equal((false, true), (who.Active, looker.Active));
        UIUtility.SetSceneMoveNpcVis(quay, true);
        Assert.True(who.Active);
    }

    [Fact]
    public void TheCaptainFollowsThePlayerAlongTheQuay()
    {
        var places = new Node("MinePoint", new Node("terrain"));
        for (var i = 0; i < 3; i++) new Node($"point_{i}", places) { Position = new(i * 10, 0, 0) };
        var paths = new Node("Paths").Add(new PathMgr { isMine = true });
        paths.AddPath(Path(new(0, 0, 0.5f), new(0, 0, 0)));
        paths.AddPath(Path(new(0, 0, 0), new(20, 0, 0)));
        paths.AddPath(Path(new(10, 0, 0), new(20, 0, 0)));
        var captain = new Node("Captain").Add(new Patrol { isMine = true });
        Frames(10 * 30);
        captain.currentScreen = 2;
        Frames(10 * 30);
        Assert.Equal(20, captain.Node.Position.X, 0.01f);
        // The way back is the same path.
        captain.currentScreen = 1;
        Frames(10 * 30);
        Assert.Equal(10, captain.Node.Position.X, 0.01f);
        // Nobody has laid a way there: he stays.
        captain.currentScreen = 7;
        Frames(60);
        Assert.Equal(10, captain.Node.Position.X, 0.01f);
    }

    [Fact]
    public void NamesMakeWayForEachOther()
    {
        var eye = new Node("Camera", new Node("CameraContainer")) { Position = new(0, 2, -10) }.Add(new Camera());
        var over = new Node("Over");
        over.NeedBox().Size = new(Drawing.Width, Drawing.Height);
        LookForCamera Name(float x)
        {
            var name = new Node("Name", over).Add(new LookForCamera { Whom = new Node("Who") { Position = new(x, 0, 0) } });
            name.SetRoleName("Wenster");
            return name;
        }
        var (first, second, far) = (Name(0), Name(0.05f), Name(5));
        float Seen(LookForCamera name) => name.Node.Need<Group>().Alpha;
        Frames(30);
        Assert.Equal((1, 0, 1), (Seen(first), Seen(second), Seen(far)));
        // Whoever leaves gives his place to the other one.
        first.FadeName(false);
        Frames(120);
        Assert.Equal((0, 1), (Seen(first), Seen(second)));
        // A plate stays where it is, and the name lies on its upper edge.
        var plate = new Node("Plate", new Node("Plates", over));
        var place = second.Node.NeedBox().Place;
        plate.Parent!.NeedBox().Fill();
        plate.NeedBox().PlaceAt(place.X - 40, Drawing.Height - place.Y - 15, 80, 30);
        second.Plates = plate.Parent;
        Frames(120);
        Assert.Equal(place.Y + 15, second.Node.NeedBox().Place.Y, 0.5f);
        Assert.True(eye.IsAlive);
    }

    [Fact]
    public void WhoeverComesWhileTheHarbourIsHiddenIsNamedOnceItIsSeen()
    {
        var over = new Node("Over", null, active: false);
        over.NeedBox().Size = new(Drawing.Width, Drawing.Height);
        var captain = new Node("Captain").Add(new Patrol { isMine = true, Names = over });
        captain.str_RoleName = "Ines";
        Frames();
        over.Active = true;
        Frames();
        Assert.Equal("Ines", over.Below<LookForCamera>().Single().Text?.Text);
        over.Destroy();
        Frames();
        captain.str_RoleName = "Wenster";
    }
}
