using System.Collections;
using System.Numerics;
using Velmora.Engine;
using Xunit;

namespace Velmora.Tests;

public sealed class WorldTests : IDisposable
{
    const double frame = 1 / 30d;
    static readonly List<string> told = [];
    readonly World world = new();

    public WorldTests() => told.Clear();
    public void Dispose() => world.Dispose();

    sealed class Teller : Component
    {
        public string Called = "a";
        public Node? Friend;
        void Tell(string what) => told.Add($"{Called} {what}");
        protected override void OnCreated() => Tell("created");
        protected override void OnEnabled() => Tell("enabled");
        protected override void OnStart() => Tell("start");
        protected override void OnFixedStep() => Tell("step");
        protected override void OnFrame() => Tell("frame");
        protected override void OnLate() => Tell("late");
        protected override void OnDisabled() => Tell("disabled");
        protected override void OnDestroyed() => Tell("destroyed");
    }

    static string Told() { var text = string.Join(", ", told); told.Clear(); return text; }

    [Fact]
    public void AComponentLivesInOrder()
    {
        var node = new Node("ship");
        var teller = node.Add<Teller>();
        Assert.Equal("a created, a enabled", Told());
        world.Step(frame);
        Assert.Equal("a start, a step, a frame, a late", Told());
        node.Active = false; node.Active = true;
        Assert.Equal("a disabled, a enabled", Told());
        world.Step(frame);
        Assert.Equal("a step, a frame, a late", Told());
        node.Destroy();
        Assert.True(node.IsAlive && teller.IsAlive);
        world.Step(frame);
        Assert.Equal("a step, a frame, a late, a disabled, a destroyed", Told());
        Assert.False(node.IsAlive || teller.IsAlive);
    }

    [Theory]
    [InlineData(0, 0), InlineData(1, 30), InlineData(2, 60)]
    public void FixedStepsFollowScaledTime(float scale, int steps)
    {
        // The game has been open for seven hours.
        world.Clock.Scale = 100_000;
        world.Step(1);
        new Node("ship").Add<Teller>();
        world.Clock.Scale = scale;
        var times = new List<double>();
        world.On(Phase.FixedStep, () => times.Add(world.Clock.Now));
        for (var i = 0; i < 30; i++) world.Step(frame);
        Assert.Equal((steps, 30), (told.Count(what => what == "a step"), told.Count(what => what == "a frame")));
        for (var i = 1; i < times.Count; i++) Assert.Equal(frame, times[i] - times[i - 1], 1e-4);
    }

    [Fact]
    public void RoutinesGoOnWhenTheirWaitIsOver()
    {
        var host = new Node("host").Add<Teller>();
        told.Clear();
        var gate = new Operation();
        IEnumerator Inner() { told.Add("inner"); yield return null; told.Add("inner end"); }
        IEnumerator Steps()
        {
            using var end = new Ended(() => told.Add("given back"));
            told.Add("first");
            yield return null; told.Add("frame");
            yield return Wait.FixedStep; told.Add("fixed");
            yield return Wait.EndOfFrame; told.Add("end of frame");
            yield return Inner(); told.Add("after inner");
            yield return gate; told.Add("gate");
            yield return Wait.Seconds(0.1f); told.Add("seconds");
            yield return host.Run(Inner());
            told.Add("last");
            yield return Wait.Until(() => false, atMost: 0.1);
            throw new InvalidOperationException("broken on purpose");
        }
        Journal.Output = _ => { };
        host.Enabled = false;
        told.Clear();
        var routine = host.Run(Steps());
        Assert.Equal("first", Told());
        for (var i = 0; i < 4; i++) { told.Add("|"); world.Step(frame); }
        Assert.Equal("|, frame, |, fixed, end of frame, inner, |, inner end, after inner, |", Told());
        gate.End();
        for (var i = 0; i < 12; i++) world.Step(frame);
        Assert.Equal("gate, seconds, inner, inner end, last, given back", Told());
        Assert.True(routine.Ended);

        var stopped = host.Run(Steps());
        host.Node.Active = false;
        Assert.True(stopped.Ended);
        Assert.Equal("first, given back", Told());
    }

    [Fact]
    public void OneFrameThatLoadsForLongLeavesPatienceForTheNext()
    {
        IEnumerator Steps() { yield return Wait.Until(() => told.Count > 0, atMost: 1); told.Add("gone on"); }
        world.Run(Steps());
        world.Step(20);
        world.Step(frame);
        Assert.Empty(told);
        for (var i = 0; i < 60; i++) world.Step(frame);
        Assert.Equal("gone on", Told());
    }

    [Fact]
    public void NothingRunsBeforeItsStartOrAfterItsHost()
    {
        var once = world.On(Phase.FixedStep, () => { if (told.Count == 0) new Node("mate").Add<Teller>(); });
        world.Step(2 * frame);
        Assert.Equal("a created, a enabled, a start, a step, a frame, a late", Told());
        once.Dispose();

        var host = new Node("host").Add<Teller>();
        IEnumerator Leave() { host.Node.Active = false; yield return null; told.Add("gone on"); }
        Assert.True(host.Run(Leave()).Ended);
        host.Node.DestroyNow();
        Assert.True(host.Run(Leave()).Ended);
        world.Step(frame);
        Assert.DoesNotContain("gone on", told);
    }

    sealed class Ended(Action call) : IDisposable { public void Dispose() => call(); }

    [Fact]
    public void ACopyPointsIntoItself()
    {
        var template = Node.Template("cell");
        var inner = new Node("icon", template);
        template.Add<Teller>().Friend = inner;
        Assert.Empty(told);
        var copy = template.Copy(active: false);
        Assert.Empty(told);
        Assert.Equal("cell", copy.Name);
        Assert.Same(copy.Find("icon"), copy.Get<Teller>()!.Friend);
        copy.Active = true;
        Assert.Equal("a created, a enabled", Told());
    }

    [Fact]
    public void ASceneChangeWaitsForTheFrameAndSparesWhatIsKept()
    {
        var kept = new Node("manager");
        world.Scenes.Keep(kept);
        var old = new Node("old");
        var copied = Node.Template("island");
        new Node("hidden", copied, active: false);
        world.Scenes.Source = name => name == "city" ? [copied] : null;
        Journal.Output = _ => { };
        var (city, missing) = (world.Scenes.Load("city"), world.Scenes.Load("nowhere"));
        Assert.True(old.IsAlive);
        world.Step(frame);
        Assert.Equal((true, true, false, "city"), (missing.Done, kept.IsAlive, old.IsAlive, city.Result!.Name));
        Assert.Null(missing.Result);
        Assert.NotNull(world.Scenes.FindActive("/island"));
        Assert.Null(world.Scenes.FindActive("hidden"));
        Assert.Null(world.Scenes.FindActive("island/hidden"));
        Assert.NotNull(world.Scenes.FindActive("island")!.Find("hidden"));
    }

    [Fact]
    public void ASharedStateIsRestoredByItsLastHolder()
    {
        var paused = false;
        var pause = new Shared("pause", on => paused = on);
        var owner = new Node("dialog").Add<Teller>();
        var (first, second) = (pause.Hold(), pause.Hold(owner));
        first.Dispose(); first.Dispose();
        Assert.True(paused);
        owner.Node.DestroyNow();
        Assert.False(paused);
        second.Dispose();
        Assert.False(pause.Held);
    }

    [Theory]
    [InlineData(0, 0, 0), InlineData(30, 90, 0), InlineData(320, 200, 10), InlineData(90, 45, 0), InlineData(10, 0, 350)]
    public void AnglesComeBack(float x, float y, float z)
    {
        var node = new Node("camera") { LocalAngles = new(x, y, z) };
        Assert.True(Vector3.Distance(new(x, y, z), node.LocalAngles) < 0.1f, node.LocalAngles.ToString());
        if (x is > 0 and < 90) Assert.True(node.Forward.Y < 0, "a positive pitch looks down");
    }

    [Fact]
    public void ANewParentKeepsThePlaceInTheWorld()
    {
        var ship = new Node("ship") { LocalPosition = new(5, 0, 0), LocalAngles = new(0, 90, 0), LocalScale = new(2, 2, 2) };
        var mast = new Node("mast") { LocalPosition = new(1, 2, 3) };
        mast.SetParent(ship);
        Assert.True(Vector3.Distance(new(1, 2, 3), mast.Position) < 1e-4f);
        ship.LocalPosition = new(6, 0, 0);
        Assert.True(Vector3.Distance(new(2, 2, 3), mast.Position) < 1e-4f);
        Assert.Equal(0.5f, mast.LocalScale.X, 1e-4f);
    }
}
