using System.Numerics;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class FaceTests : TestGame
{
    [Fact]
    public void FacesAreFoundByTheirKind()
    {
        // By itself kind 1; kind 0 has two looks and belongs to 9001, kind 1 has one and names 9001 too late.
        var config = new FaceLookConfig();
        config.Read([0, 0, 0, 1, 2, 1, 0, 0, 0x23, 0x29, 2, 0, 0, 0, 0, 0, 0, 0, 0, 0x3E, 0x80, 0, 0, 0, 0, 0, 0, 1, 0, 0, 0x23, 0x29, 1,
            0x3F, 0, 0, 0, 0, 0, 0, 0]);
        Assert.Equal((0, 1), (config.GetFaceType(9001), config.GetFaceType(7)));
        Assert.Equal((new Vector2(0.25f, 0), Vector2.Zero, new Vector2(0.5f, 0)),
            (config.GetFaceTexOffset(9001, 2), config.GetFaceTexOffset(9001, 3), config.GetFaceTexOffset(7, 1)));
        Assert.Throws<FormatException>(() => new FaceLookConfig().Read([0, 0, 0, 1, 0xFF, 0x7F]));
    }
}
