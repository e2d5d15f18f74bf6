using Velmora.Engine;

namespace Velmora.Tests;

/// <summary>
/// A page on its canvas, with a pointer that a test moves. Places are those of page files: from the upper left corner, y down.
/// </summary>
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

    public void Touch(TouchKind kind, float x, float y)
    {
        World.Input.Post(new InputEvent.Touch(kind, new(x, Drawing.Height - y)));
        Step();
    }
    public void Click(float x, float y) { Touch(TouchKind.Down, x, y); Touch(TouchKind.Up, x, y); }
    public void Drag(float x, float y, float toX, float toY)
    {
        Touch(TouchKind.Down, x, y);
        for (var part = 1; part <= 4; part++) Touch(TouchKind.Move, x + (toX - x) * part / 4, y + (toY - y) * part / 4);
        Touch(TouchKind.Up, toX, toY);
    }
    public void Wheel(float x, float y, float notches, float aside = 0)
    {
        World.Input.Post(new InputEvent.Wheel(new(x, Drawing.Height - y), notches, aside));
        Step();
    }
    public void Type(string text) { World.Input.Post(new InputEvent.Typed(text)); Step(); }
    public void Press(Key key) { World.Input.Post(new InputEvent.Press(key, true)); Step(); }

    public void Dispose() => World.Dispose();
}
