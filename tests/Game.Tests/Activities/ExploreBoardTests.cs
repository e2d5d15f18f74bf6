using System.Numerics;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class ExploreBoardTests
{
    [Theory]
    [InlineData(0, 1, 1, -484, 109)]
    [InlineData(6, 2, 4, -363, -166)]
    [InlineData(7, 3, 1, -242, 109)]
    public void ACardIsFoundByNumberAndByPlace(int id, int column, int row, float x, float y)
    {
        Assert.Equal((id, new Vector2(x, y)), (new ExploreItemData(column, row).ID, new ExploreItemData(id).Position));
        Assert.Equal(new ExploreItemData(column, row).Position, new ExploreItemData(id).Position);
    }
}
