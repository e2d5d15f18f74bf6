using System.Numerics;
using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class NamePlateTests : TestGame
{
    [Fact]
    public void NamesGiveWayToThoseBeforeThemAndToAHullThatCoversThem()
    {
        var size = new Vector2(80, 20);
        Node own = new("own"), under = new("under"), beside = new("beside"), close = new("close"), freed = new("freed");
        NamePlates.Show([.. NamePlates.OfUppermost(new(0, 0), own, size, hull: 100), new(new(10, -70), under), new(new(90, -70), beside),
            new(new(120, -60), close), new(new(170, -60), freed)], size);
        Assert.Equal([own, beside, freed], new[] { own, under, beside, close, freed }.Where(plate => plate.Active));
    }
}
