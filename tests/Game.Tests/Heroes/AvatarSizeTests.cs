using System.Numerics;
using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public class AvatarSizeTests
{
    readonly AvatarSizeData data = new(JsonText.Read("""
        {
          "110": { "default": "1.1,1.1,1.1|0,0.2,0", "heroshow9002": "0.9,0.9,0.9", "heroshow9003": "1,1|0,1,0", "platform": "1,1,1|0.85,-0.1,1.5" },
          "rotation": { "default": 180 }, "note": "read by nobody"
        }
        """u8.ToArray(), "avatarsize"));

    [Theory]
    [InlineData(110, "heroshow9001", 1.1f, 0.2f)]
    [InlineData(110, "heroshow9002", 0.9f, 0)]
    [InlineData(110, "heroshow9003", 0, 1)]
    [InlineData(205, "heroshow9001", 1, 0)]
    public void A_model_has_its_own_place_or_that_of_the_page(int page, string model, float size, float height)
    {
        Assert.Equal(new Vector3(size), data.GetAvatarSize(page, model));
        Assert.Equal(new Vector3(0, height, 0), data.GetAvatarOffsetPos(page, model));
    }

    [Fact]
    public void OnlyAPageThatSaysSoMovesThePlatform()
    {
        Assert.Equal(new(0.85f, -0.1f, 1.5f), data.GetPlatformPos(110));
        Assert.Equal(default, data.GetPlatformPos(205));
    }
}
