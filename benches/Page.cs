using Velmora.Engine;

namespace Velmora.Bench;

static class PageBench
{
    /// <summary>A page of 200 widgets in a window, as a player sees it.</summary>
    [Bench("page", "a page of 200 widgets, as a player sees it", Budget = true)]
    internal static void Run()
    {
        var content = Path.Combine(Tests.RealTables.Checkout(AppContext.BaseDirectory), "content");
        using var world = new World();
        using var window = new Window(world, "Bench", offscreen: true);
        Kit.Open(Path.Combine(content, "pages/kit"), Path.Combine(content, "fonts"));
        var canvas = new Node("Canvas") { LocalScale = new(1 / Drawing.UnitsPerWorld) };
        canvas.NeedBox().Size = new(Drawing.Width, Drawing.Height);
        canvas.Add<Surface>();
        // Ten rows of five cards with four widgets each.
        var (root, _) = PageReader.Read("bench.xml", """
            <page><grid at="20 20 -20 -20" cell="240 60" gap="8 8" columns="5">
              <card name="Card{i}" repeat="50"><bar look="green" at="60 36 100 12" value="0.6"/><label style="label" at="60 4 160 28" text="Widget {i}"/></card>
            </grid></page>
            """);
        var page = root.Copy(canvas, true);
        var cards = page.Find("Grid")!.Children.ToArray();
        var labels = page.Below<Label>().Where(label => label.Text!.Length > 0).ToArray();
        for (var i = 0; i < 10; i++) world.Step(1 / 30d);
        Console.WriteLine($"  {page.Below<Graphic>().Count()} widgets, drawn by {world.Platform.Device.Graphics}");

        var time = 0;
        Figure.AtMost("a frame with every widget moving", PerFrame(() =>
        {
            time++;
            foreach (var card in cards) card.LocalPosition += new System.Numerics.Vector3(time % 20 < 10 ? 1 : -1, 0, 0);
        }), 8, "ms");
        Figure.AtMost("a frame with one widget changing", PerFrame(() => labels[7].Text = $"Widget {++time}"), 2, "ms");
        Figure.AtMost("a frame with nothing changing", PerFrame(() => { }), 2, "ms");
        Figure.AtMost("reading a page file",
            Figure.Milliseconds(() => PageReader.Read("bag", File.ReadAllText(Path.Combine(content, "pages/pages/InventoryUIPage.xml")))),
            5, "ms");
        Figure.AtMost("a copy of the widgets", Figure.Milliseconds(() => root.Copy(canvas, true).DestroyNow()), 5, "ms");

        double PerFrame(Action change) => Figure.Milliseconds(() =>
        {
            for (var i = 0; i < 30; i++) { change(); world.Step(1 / 30d); }
        }) / 30;
    }
}
