using System.Numerics;
using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public class TweenTests : TestGame
{
    readonly Node node;
    int finished;

    public TweenTests() => node = new("box");

    TweenPosition Start(Tweener.Style style, float duration, int springs = -1)
    {
        var tween = TweenPosition.Begin(node, duration, new(10, 0, 0));
        (tween.style, tween.SpringCount) = (style, springs);
        tween.SetOnFinished(() => finished++);
        return tween;
    }

    [Theory]
    [InlineData(Tweener.Style.Once, 1, -1, 29, 35), InlineData(Tweener.Style.PingPong, 1, 2, 118, 126)]
    public void EndsOnceAndTellsIt(Tweener.Style style, float duration, int springs, int earliest, int latest)
    {
        var tween = Start(style, duration, springs);
        var frames = 0;
        for (; tween.Enabled && frames < 500; frames++) Frames();
        Assert.InRange(frames, earliest, latest);
        Frames(10);
        Assert.Equal(1, finished);
    }

    [Fact]
    public void WithoutDurationItIsThereAtOnce()
    {
        var tween = TweenPosition.Begin(node, 0, new(10, 0, 0));
        Assert.Equal((10f, false), (node.LocalPosition.X, tween.Enabled));
        tween.tweenGroup = 1;
        TweenPosition.Begin(node, 1, default);
        Assert.Equal(2, node.Components.OfType<TweenPosition>().Count());
    }

    [Fact]
    public void AFailingCallbackSilencesNobody()
    {
        Journal.Output = _ => { };
        Start(Tweener.Style.Once, 0.1f).SetOnFinished(() => throw new InvalidOperationException());
        var other = TweenScale.Begin(node, 0.2f, Vector3.One);
        other.SetOnFinished(() => finished++);
        Frames(20);
        Assert.Equal(1, finished);
    }

    [Theory]
    [InlineData(0.0125f, 12), InlineData(0.0135f, 14), InlineData(2f, 1000)]
    public void SpringsCountMilliseconds(float seconds, int steps) =>
        Assert.Equal(1 - Math.Pow(0.99, steps), Tweener.SpringLerp(10, seconds), 1e-3);

    [Theory]
    [InlineData(100, 500, "600"), InlineData(-40, 100, "60"), InlineData(7, 0, "7"), InlineData(0, 7,
        "7"), InlineData(int.MinValue, 0, "-2147483648")]
    public void NumbersAreCountedToTheirEnd(int change, int from, string last)
    {
        var label = node.Add<Label>();
        node.Add<NumSpring>().ShowEffect(change, from);
        Frames(90);
        Assert.Equal(last, label.Shown);
    }
}
