using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class EffectTests : ResourceTest
{
    static readonly string[] glows = ["purple", "orange", "S", "SS"];
    static EffectUtility Effects => EffectUtility.Instance;
    readonly Node cell;
    readonly UIEffectCfg effects;
    string Seen => string.Join(' ', cell.Children.Where(effect => effect.Active).Select(effect => effect.Name));

    public EffectTests()
    {
        packages.Add("effect-ui",
            [.. glows.Append("late").Select(name => $"{name}.xml=<page><box name='core' hidden='true'><Particles/></box></page>")]);
        Begin();
        CacheResPoolMgr.Instance.PreloadUIEffect(glows);
        Until(() => Array.TrueForAll(glows, CacheResPoolMgr.Instance.HasUIEffect));
        effects = new(cell = new("Cell"));
    }

    [Fact]
    public void WhatIsHiddenBeforeItComesStaysAway()
    {
        Assert.Null(Effects.ShowEffectNewSync(cell, effects, "late", 10, true));
        Effects.ShowEffectNewSync(cell, effects, "late", 10, false);
        Until(() => CacheResPoolMgr.Instance.HasUIEffect("late"));
        Frames(3);
        Assert.Equal("", Seen);
        var effect = Effects.ShowEffectNewSync(cell, effects, "late", 10, true)!;
        Assert.Equal(("late", 11), (Seen, effect.Below<Particles>().Single().Order));
    }

    [Fact]
    public void AnEmptyBoxOfItsNameSaysWhereAnEffectComes()
    {
        var place = new Node("purple", cell, active: false);
        foreach (var _ in (int[])[1, 2]) Assert.Same(place, effects.ShowEffect("purple", cell)!.Parent);
        Assert.Equal(("purple", 1), (Seen, place.Children.Count));
    }

    /// <summary>A second gem of the day has its burst like the first; a page that comes back doesn't repeat it.</summary>
    [Fact]
    public void ABurstThatIsOverBeginsAnewWhenItIsAskedForAgain()
    {
        foreach (var _ in (int[])[1, 2])
        {
            var burst = effects.ShowEffect("SS", cell)!;
            var sparks = burst.Children.Single().Need<Particles>();
            (sparks.Node.Active, sparks.Burst, sparks.Duration, sparks.Life) = (true, 3, 0.1f, new(0.2f));
            Until(() => sparks.Count == 3);
            effects.ShowEffect("SS", cell);
            Until(() => sparks.Count == 6);
            Until(() => !burst.Active);
        }
    }

    [Theory]
    [InlineData(EItemType.EQUIP, 5, "orange"), InlineData(EItemType.EQUIP, 6, "orange"), InlineData(EItemType.SHIP_UP_FRAGMENT, 4,
        "purple"), InlineData(EItemType.EQUIP, 3, ""), InlineData(EItemType.GEM, 5, ""), InlineData(null, 0, "")]
    public void FramesGlowByQuality(EItemType? type, int quality, string glow)
    {
        Effects.ShowEffectByVirtualItem(cell, new() { Type = (int)EItemType.EQUIP, Quality = 4 }, effects, glows, 10, addCanvas: true);
        Assert.Equal("purple", Seen);
        Effects.ShowEffectByVirtualItem(cell, type is { } kind ? new() { Type = (int)kind, Quality = quality } : null, effects, glows,
            10, addCanvas: false);
        Assert.Equal(glow, Seen);
    }

    [Fact]
    public void OneTimedEffectGivesWayToTheNext()
    {
        var (first, second) = (new Node("a", cell, active: false), new Node("b", cell, active: false));
        Effects.ShowUIEffect(first, 2);
        Frames(30);
        Effects.ShowUIEffect(second, 1);
        Assert.Equal("b", Seen);
        Frames(20);
        Effects.ShowUIEffect(second, 1);
        Frames(20);
        Assert.Equal("b", Seen);
        Frames(15);
        Assert.Equal("", Seen);
    }

    /// <summary>Sounds that a thing in a scene makes within three seconds.</summary>
    [Theory]
    [InlineData(0, 0, 0, 0, 1), InlineData(2, 0, 0, 0, 1), InlineData(4, 0, 0, 0, 0), InlineData(0, 1, 0, 0, 3), InlineData(0, 1, 0, 2, 2)]
    public void ThingsSoundInTheirTime(float delay, float least, float most, int limit, int sounds)
    {
        var thing = cell.Add(new NewAudioAttach
        {
            delayTime = delay, minInterval = least, maxInterval = most, countLimit = limit, clipPackageName = "res/fight-sound",
        });
        // Code gives the name after it has added the component.
        thing.clipName = "hit";
        var before = AudioProxy.Instance.Add("", "", false);
        Frames(89);
        Assert.Equal((ulong)sounds, AudioProxy.Instance.Add("", "", false) - before - 1);
    }
}
