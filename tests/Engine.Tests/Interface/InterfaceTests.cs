using System.Numerics;
using Velmora.Engine;
using Xunit;

namespace Velmora.Tests;

public sealed class InterfaceTests
{
    [Fact]
    public void AnchoredPlaceAndLocalPositionAreOneValue()
    {
        using var stage = new Stage("""<page><box name="a" at="100 50 200 100" from="right bottom"/></page>""");
        var node = stage.Page.Find("a")!;
        Assert.Equal(new Vector2(-200, 100), node.Box!.Place);
        Assert.Equal(new Vector3(440, -260, 0), node.LocalPosition);
        node.LocalPosition = new(0, 0, 0);
        Assert.Equal(new Vector2(-640, 360), node.Box.Place);
        stage.Page.Box!.Extra = new(-200, 0);
        Assert.Equal(-100, node.LocalPosition.X);
        Assert.Equal(new Vector3(-100 / 360f, 0, 0), node.Position);
    }

    [Fact]
    public void TheUppermostGraphicCatchesTheClickForItsButton()
    {
        using var stage = new Stage("""
            <page>
              <button name="low" plain="true" at="0 0 200 100"/>
              <button name="high" plain="true" at="100 0 200 100"><picture name="icon" plain="true" hit="true" at="10 10 40 40"/></button>
            </page>
            """);
        Assert.Empty(stage.Problems);
        var told = new List<string>();
        stage.Get<Button>("low").Clicked.Add(() => told.Add("low"));
        stage.Get<Button>("high").Clicked.Add(() => { told.Add("high"); stage.Page.Find("high")!.Active = false; });
        stage.Click(50, 50);
        stage.Click(120, 20);
        stage.Click(120, 20);
        Assert.Equal(["low", "high", "low"], told);
    }
}
