using System.Numerics;
using Velmora.Engine;
using Xunit;

namespace Velmora.Tests;

/// <summary>A page on its canvas, with a pointer that a test moves. Places are those of page files: from the upper left corner, y down.</summary>
sealed class Stage : IDisposable
{
    public readonly World World = new();
    public readonly Node Canvas;
    public readonly Node Page;
    public readonly IReadOnlyList<PageProblem> Problems;

    public Stage(string page, Kit? kit = null)
    {
        Kit.Current = kit ?? new();
        Canvas = new Node("Canvas") { LocalScale = new(1 / Drawing.UnitsPerWorld) };
        Canvas.NeedBox().Size = new(Drawing.Width, Drawing.Height);
        Canvas.Add<Surface>();
        Canvas.Add<GraphicRaycaster>();
        (var root, Problems) = PageReader.Read("test.xml", page);
        Page = root.Copy(Canvas, true);
        Step();
    }

    public void Step(int frames = 1) { while (frames-- > 0) World.Step(1 / 30d); }
    public T Get<T>(string path) where T : Component => Page.Find<T>(path) ?? throw new KeyNotFoundException(path);

    public void Touch(TouchKind kind, float x, float y) { World.Input.Post(new InputEvent.Touch(kind, new(x, Drawing.Height - y))); Step(); }
    public void Click(float x, float y) { Touch(TouchKind.Down, x, y); Touch(TouchKind.Up, x, y); }

    public void Dispose() => World.Dispose();
}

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
