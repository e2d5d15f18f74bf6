using System.Numerics;
using Velmora.Engine;
using Xunit;

namespace Velmora.Tests;

public sealed class AnimatorTests : IDisposable
{
    const float frame = 1 / 30f;
    readonly World world = new();
    public void Dispose() => world.Dispose();

    sealed class Ear : Component
    {
        public readonly List<string> Heard = [];
        public void Hit(string what) => Heard.Add(what);
        public void Count(int number) => Heard.Add($"{number}");
        public void End() => Heard.Add("end");
    }

    static Controller Read(string xml) => Assert.IsType<Controller>(Kit.Read([("moves.xml", $"<kit>{xml}</kit>")]) is { Problems: [] } kit
        ? kit.Controllers.Values.Single() : null);

    static readonly Controller fighter = Read("""
        <controller name="fighter" triggers="hit">
          <state name="Idle" length="1" loops="yes"><move what="LocalPosition.Y" keys="0: 0; 0.5: 1; 1: 0"/><call at="0.5" what="Count" with="7"/></state>
          <state name="Hit" length="0.5"><move what="LocalPosition.Y" keys="0: 3; 0.5: 5"/><call at="0.1" what="Hit" with="sword"/><call at="0.5" what="End"/></state>
          <state name="Stand"/>
          <go to="Hit" when="hit"/>
          <go from="Hit" to="Idle" after="1" when="Life > 0" fade="0.2"/>
        </controller>
        """);

    (Node, Animator, Ear) Make(bool active = true)
    {
        var node = new Node("fighter", active: active);
        return (node, node.Add(new Animator { Controller = fighter }), node.Add<Ear>());
    }

    void Run(float seconds) { for (var i = 0; i < MathF.Round(seconds / frame); i++) world.Step(frame); }

    [Fact]
    public void WhatIsPlayedIsCurrentAtOnceAndHoldsItsEnd()
    {
        var (node, animator, _) = Make();
        Run(0.5f);
        Assert.Equal(1, node.LocalPosition.Y, 0.05f);
        animator.Play("Hit");
        Assert.True(animator.Current.Is("Hit") && animator.Current.Time == 0);
        Assert.Equal(3, node.LocalPosition.Y);
        var kept = animator.Current;
        Run(2);
        Assert.Equal((0f, 5f), (kept.Time, node.LocalPosition.Y));
        Assert.Equal(4, animator.Current.Time, 0.01f);
        animator.Play("nowhere");
        Assert.True(animator.Current.Is("Hit"));
        animator.Play("Stand");
        Assert.Equal((0f, 1f), (animator.Current.Length, animator.Current.Time));
    }

    [Fact]
    public void ATriggerOutlivesSleepAndIsUsedUpOnce()
    {
        var (node, animator, ear) = Make(active: false);
        animator.Trigger("hit");
        node.Active = true;
        Assert.True(animator.Current.Is("Idle") && animator.Is("hit"));
        Run(0.1f);
        Assert.True(animator.Current.Is("Hit") && !animator.Is("hit"));
        Run(1);
        Assert.True(animator.Current.Is("Hit"));
        Assert.Equal(["sword", "end"], ear.Heard);
        animator.Set("Life", 10);
        Run(0.1f);
        Assert.True(animator.IsFading && animator.Next.Is("Idle"));
        Run(0.2f);
        Assert.True(animator.Current.Is("Idle") && !animator.IsFading);
        node.Active = false; node.Active = true;
        Assert.Equal(0, animator.Current.Time);
    }

    [Theory]
    [InlineData(1 / 30f, 90, 3), InlineData(0.24f, 10, 2), InlineData(0.001f, 400, 0)]
    public void ACallIsMadeOnceForEachPass(float step, int steps, int expected)
    {
        var (_, _, ear) = Make();
        for (var i = 0; i < steps; i++) world.Step(step);
        Assert.Equal(expected, ear.Heard.Count(what => what == "7"));
    }

    [Fact]
    public void TimeCanBeThatOfTheGameOrReal()
    {
        var (_, game, _) = Make();
        var (_, real, _) = Make();
        real.Timing = Timing.Real;
        world.Clock.Scale = 0;
        Run(0.4f);
        Assert.Equal(0, game.Current.Time);
        Assert.Equal(0.4f, real.Current.Time, 0.01f);
    }

    [Fact]
    public void APlayerRunsForwardsBackwardsAndToAMoment()
    {
        var node = new Node("door");
        var open = new Motion("open",
            1) { Tracks = [new ValueTrack("", "LocalAngles", new ValueKey(0, Vector4.Zero), new ValueKey(1, new(0, 90, 0, 0)))] };
        var player = node.Add(new MotionPlayer { Motions = [open] });
        Run(0.5f);
        Assert.Equal(45, node.LocalAngles.Y, 1f);
        Run(0.6f);
        Assert.False(player.IsPlaying);
        player["open"]!.Speed = -1;
        player.Play("open");
        Run(0.3f);
        Assert.Equal(63, node.LocalAngles.Y, 1f);
        Run(1);
        Assert.Equal((false, 0f), (player.IsPlaying, MathF.Round(node.LocalAngles.Y)));
        player.Sample("open", 0.8f);
        Assert.Equal(72, node.LocalAngles.Y, 1f);
    }

    [Theory]
    [InlineData(true, "1, 2, 3"), InlineData(false, "1")]
    public void APuppetTellsTheEndOfEachPassAlsoOfUnmadeMotions(bool loops, string expected)
    {
        var puppet = new Node("cup").Add<Puppet>();
        var told = new List<int>();
        puppet.Completed.Add(told.Add);
        puppet.Play("shake", loops);
        Run(3.1f);
        Assert.Equal(expected, string.Join(", ", told));
        Assert.Equal(loops, puppet.IsPlaying);
        puppet.Completed.Set(_ => puppet.Play("settle", false));
        puppet.Play("shake", false);
        Run(1.1f);
        Assert.True(puppet.Motion == "settle" && puppet.IsPlaying);
    }
}
