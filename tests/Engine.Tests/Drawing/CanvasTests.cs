using SkiaSharp;
using Velmora.Engine;
using Xunit;

namespace Velmora.Tests;

public sealed class CanvasTests : IDisposable
{
    readonly World world = new();
    Window window;
    public CanvasTests() => window = new(world, "test", offscreen: true);
    public void Dispose() { window.Dispose(); world.Dispose(); }

    /// <summary>A coloured square, and how often it was drawn.</summary>
    internal sealed class Square : Component, ICanvas
    {
        public SKColor Colour;
        public SKRect Place = new(0, 0, 100, 100), Fresh;
        public int Drawn;
        public int Order { get; set; }
        public SKRect Changed => Fresh;
        protected override void OnEnabled() => World.Drawing.Canvases.Add(this);
        protected override void OnDisabled() => World.Drawing.Canvases.Remove(this);
        public void Draw(SKCanvas canvas)
        {
            using var paint = new SKPaint { Color = Colour };
            canvas.DrawRect(Place, paint);
            Drawn++;
            Fresh = default;
        }
    }

    static Square Make(string name, SKColor colour, int order) => new Node(name).Add(new Square { Colour = colour, Order = order });

    SKBitmap Picture()
    {
        world.Step(1 / 30d);
        return SKBitmap.Decode(world.Drawing.Painter.Capture());
    }

    [Fact]
    public void TheHigherOrderLiesOnTopAndTheTreeDecidesTies()
    {
        var (red, green) = (Make("red", SKColors.Red, 1), Make("green", SKColors.Lime, 1));
        Assert.Equal(SKColors.Lime, Picture().GetPixel(50, 50));
        green.Node.MoveToFirst();
        Assert.Equal(SKColors.Red, Picture().GetPixel(50, 50));
        green.Order = 7;
        Assert.Equal(SKColors.Lime, Picture().GetPixel(50, 50));
        green.Enabled = false;
        Assert.Equal(SKColors.Red, Picture().GetPixel(50, 50));
    }

    [Fact]
    public void ACalmCanvasIsKeptAndRepaired()
    {
        var square = Make("page", SKColors.Red, 1);
        for (var i = 0; i < 10; i++) world.Step(1 / 30d);
        var before = square.Drawn;
        Assert.Equal(SKColors.Red, Picture().GetPixel(50, 50));
        Assert.InRange(before, 1, 4);
        Assert.Equal(before, square.Drawn);

        square.Colour = SKColors.Blue;
        square.Fresh = new(40, 0, 60, 100);
        using var repaired = Picture();
        Assert.Equal((SKColors.Red, SKColors.Blue), (repaired.GetPixel(20, 50), repaired.GetPixel(50, 50)));

        // Another window after the first, of another shape: the picture keeps its own.
        window.Dispose();
        window = new(world, "test", offscreen: true, 1920, 1200);
        using var large = Picture();
        Assert.Equal((1920, 1080, SKColors.Blue), (large.Width, large.Height, large.GetPixel(75, 75)));
    }

    [Fact]
    public void PagesBehindAWindowLieOutOfFocusUntilItGoes()
    {
        var (page, dialog) = (Make("page", SKColors.Red, 1), Make("window", SKColors.Lime, 7));
        dialog.Place = new(80, 0, 90, 10);
        var veil = new Node("veil", dialog.Node).Add<OutOfFocus>();
        // Over the page's edge, in the window, and far inside the page.
        (bool Soft, SKColor, SKColor) Seen()
        {
            using var picture = Picture();
            return (picture.GetPixel(98, 50).Red is > 20 and < 250, picture.GetPixel(85, 5), picture.GetPixel(50, 50));
        }
        for (var i = 0; i < 5; i++) Assert.Equal((true, SKColors.Lime, SKColors.Red), Seen());

        // While only the window changes, what lies behind it stays.
        (dialog.Colour, dialog.Fresh) = (SKColors.Blue, new(70, 0, 110, 60));
        Assert.Equal((true, SKColors.Blue, SKColors.Red), Seen());
        veil.Enabled = false;
        Assert.Equal((false, SKColors.Blue, SKColors.Red), Seen());
        veil.Enabled = true;
        window.Dispose();
        window = new(world, "test", offscreen: true, 1600, 900);
        using var large = Picture();
        Assert.Equal((1600, 900, SKColors.Blue), (large.Width, large.Height, large.GetPixel(106, 6)));
        Assert.InRange(large.GetPixel(123, 62).Red, 20, 250);
    }

    [Fact]
    public void WhatACalmPageCoversIsShownOnceAndWhole()
    {
        // Two see-through labels far apart: shown twice they would be darker, cut they would miss a part.
        var root = new Node("page") { LocalScale = new(1 / Drawing.UnitsPerWorld) };
        root.NeedBox().Size = new(Drawing.Width, Drawing.Height);
        root.Add<Surface>();
        foreach (var (x, y, width, height) in ((float, float, float, float)[])[(-400, 200, 333, 90), (300, -150, 50, 250),
            (-380, 190, 20, 300)])
        {
            var node = new Node("part", root) { LocalPosition = new(x, y, 0) };
            node.NeedBox().Size = new(width, height);
            node.Add(new Picture { Plain = true, Colour = Colour.White.Fade(0.5f) });
        }
        using var fresh = Picture();
        for (var i = 0; i < 5; i++) world.Step(1 / 30d);
        using var calm = Picture();
        Assert.True(fresh.GetPixelSpan().SequenceEqual(calm.GetPixelSpan()));
        Assert.NotEqual(SKColors.Black, calm.GetPixel(240, 160));
    }

    [Fact]
    public void TemplatesDrawTheirBoardsOnThreadsOfTheirOwn()
    {
        // As large as the window: more of them than are kept at a time.
        var looks = string.Concat(Enumerable.Range(0, 12).Select(i => $"""<look name="sky{i}" size="1280 720"><fill colour="red, blue" way="across"/></look>"""));
        var kit = Kit.Read([("kit.xml", $"<kit>{looks}</kit>")]);
        Assert.Empty(kit.Problems);
        Parallel.For(0, 100, i => Assert.Equal(1280, new Board { Sprite = kit.Look($"sky{i % 12}") }.Texture!.Image!.Width));
    }

    [Fact]
    public void DrawingOnlyWhatHasChangedGivesTheWholePicture()
    {
        var stage = new Node("Stage") { LocalScale = new(1 / Drawing.UnitsPerWorld) };
        stage.NeedBox().Size = new(Drawing.Width, Drawing.Height);
        stage.Add<Surface>();
        var chance = new Random(5);
        var pictures = Enumerable.Range(0, 12).Select(i => new Node("p" + i, stage).Add(new Picture
        {
            Plain = true, Colour = new(i / 12f, 0.5f, 1 - i / 12f, 0.7f), Radius = i,
        })).ToArray();
        foreach (var picture in pictures)
            picture.Box.PlaceAt(chance.Next(1100), chance.Next(600), 37.3f + chance.Next(150), 21.7f + chance.Next(90));
        for (var round = 0; round < 8; round++)
        {
            for (var i = 0; i < 6; i++) world.Step(1 / 30d);
            var one = pictures[chance.Next(pictures.Length)];
            one.Node.LocalPosition += new System.Numerics.Vector3(chance.Next(-40, 40) + 0.4f, chance.Next(-40, 40) + 0.6f, 0);
            world.Step(1 / 30d);
            var part = world.Drawing.Painter.Capture();
            // A layer that comes and goes lets everything be drawn anew.
            Make("other", SKColors.Transparent, 9).Node.Destroy();
            for (var i = 0; i < 2; i++) world.Step(1 / 30d);
            Assert.Equal(part, world.Drawing.Painter.Capture());
        }
    }
}
