/*
 * Turns the tree of nodes into ordered layers of items to draw and touch on the canvas. A world
 * creates its instance on first use; this then passes input events to the pointer in the input
 * phase and settles in the layout phase. Settling runs the layouts, walks down from the outermost
 * surfaces with the opacity, clip, touchability and downward shift gathered so far, and lists
 * graphics in the current layer. Last, the world's canvases are brought in line with those layers.
 */
using System.Numerics;
using SkiaSharp;

namespace Velmora.Engine;

/// <summary>Everything of the interface that belongs to the whole world: surfaces, pointer, focus.</summary>
public sealed class Interface
{
    readonly World world;

    internal Interface(World world)
    {
        this.world = world;
        Pointer = new(this);
        world.On(Phase.Input, () => Pointer.Take(world.Input.Events));
        world.On(Phase.Layout, Settle);
    }

    internal List<Surface> Surfaces { get; } = [];
    internal List<Layout> Layouts { get; } = [];
    /// <summary>Surfaces with an order of their own, as they lie on each other, the lowest first.</summary>
    internal List<Surface> Layers { get; private set; } = [];
    public Pointer Pointer { get; }

    /// <summary>The rectangle that a node's box covers on the canvas, y down.</summary>
    public static SKRect OnCanvas(Node node) =>
        node.Box is { } box ? Matrix(node, box.Rect).MapRect(new(0, 0, box.Width, box.Height)) : SKRect.Empty;
    /// <summary>A point of the canvas in the world.</summary>
    public static Vector3 InWorld(Vector2 point) =>
        new((point.X - Drawing.Width / 2f) / Drawing.UnitsPerWorld, (point.Y - Drawing.Height / 2f) / Drawing.UnitsPerWorld, 0);

    /// <summary>From the box, y down, to the canvas, y down.</summary>
    static SKMatrix Matrix(Node node, Rect rect)
    {
        const float k = Drawing.UnitsPerWorld;
        var m = node.WorldMatrix;
        // A box point (u, v) is (rect.X + u, rect.Top - v) in the node, whose y goes up. With an
        // identity matrix, X = -50 and Top = 20, the box's corner lands at Width / 2 - 50k, Height
        // / 2 - 20k.
        return new(k * m.M11, -k * m.M21, k * (m.M11 * rect.X + m.M21 * rect.Top + m.M41) + Drawing.Width / 2f,
            -k * m.M12, k * m.M22, Drawing.Height / 2f - k * (m.M12 * rect.X + m.M22 * rect.Top + m.M42), 0, 0, 1);
    }

    /// <summary>Arranges what has changed and lists what is to be drawn.</summary>
    internal void Settle()
    {
        if (Surfaces.Count == 0) { Layers.Clear(); return; }
        Layout.Run(Layouts);
        var layers = new List<Surface>();
        foreach (var surface in Surfaces.ToArray())
            if (surface.Node.Parent?.Above<Surface>() is null) Visit(surface.Node, null, 1, null, false, layers);
        foreach (var surface in Surfaces) if (surface.Items.Count > 0 && !layers.Contains(surface)) { surface.List(); surface.Compare(); }
        // Layers still holds the previous run's result here, which is how surfaces that dropped
        // out are found; it must be replaced only afterwards.
        foreach (var surface in Layers) if (!layers.Contains(surface)) world.Drawing.Canvases.Remove(surface);
        foreach (var surface in layers) surface.Compare();
        // Those of one order are drawn as they stand in the tree.
        if (!layers.SequenceEqual(world.Drawing.Canvases.OfType<Surface>()))
        {
            world.Drawing.Canvases.RemoveAll(canvas => canvas is Surface);
            world.Drawing.Canvases.AddRange(layers);
        }
        Layers = [.. layers.OrderBy(surface => surface.Order)];
    }

    void Visit(Node node, Surface? layer, float cover, Clipping? clip, bool touchable, List<Surface> layers, float sink = 0)
    {
        if (!node.IsActive) return;
        var blocks = touchable;
        // This pass ends before any graphic is listed, so a Group fades its node's graphics
        // wherever it stands among the components.
        foreach (var component in node.Components)
        {
            if (component is Surface surface)
            {
                // Ends the walk for the whole subtree; surfaces nested in it are reached only
                // through here and so vanish too.
                if (!surface.Enabled) return;
                if (layer is null || surface.Override)
                {
                    layer = surface;
                    surface.List();
                    layers.Add(surface);
                }
                touchable = blocks = node.Get<GraphicRaycaster>() is { Running: true };
            }
            else if (component is Group { Running: true } group)
            {
                // With 0.5 from above and an Alpha of 0.5 the cover becomes 0.25, or 0.5 if the
                // group is Alone.
                cover = (group.Alone ? 1 : cover) * Math.Clamp(group.Alpha, 0, 1);
                if (!group.Blocks) touchable = blocks = false;
            }
            else if (component is Rise { Running: true } rise) (cover, sink) = (cover * rise.Cover, sink + rise.Low);
        }
        if (layer is null) return;
        var size = node.Box?.Size ?? default;
        var sprite = (Sprite?)null;
        foreach (var component in node.Components)
        {
            if (component is not Graphic { Running: true, Culled: false } graphic || !(graphic.Visible || graphic.Hit)) continue;
            var matrix = Matrix(node, node.Box!.Rect);
            if (sink != 0) matrix = matrix.PreConcat(SKMatrix.CreateTranslation(0, sink));
            var bounds = matrix.MapRect(SKRect.Inflate(new(0, 0, size.X, size.Y), graphic.Reach, graphic.Reach));
            if (clip is not null) bounds = SKRect.Intersect(bounds, clip.Bounds);
            if (bounds.IsEmpty || !bounds.IntersectsWith(new(0, 0, Drawing.Width, Drawing.Height))) continue;
            // The graphic's own alpha only decides whether anything shows. An invisible one is
            // still listed, with a cover of 0, so that it can be hit.
            var shown = graphic.Visible ? cover * graphic.Colour.A : 0;
            layer.Items.Add(new(graphic, graphic.Version, matrix, new(size.X, size.Y), shown > 0 ? cover : 0, clip, bounds,
                graphic.Hit && blocks));
            if (graphic is Picture { State: Picture.Look.Pressed } picture) sprite = picture.Sprite;
        }
        // A pressed picture's sink replaces the inherited one, and for the children alone: this
        // node's graphics are already placed.
        sink = sprite?.Sink ?? sink;
        // Made after the node's own graphics are listed, so it cuts only its descendants; the
        // outer clip is handed on inside it.
        if (node.Get<Clip>() is { Running: true } own)
            clip = new(Matrix(node, node.NeedBox().Rect).MapRect(new(0, 0, size.X, size.Y)), own.Radius, clip);
        var moved = clip is null ? null : node.Get<ScrollArea>();
        foreach (var child in node.Children)
            Visit(child, layer, cover, child == moved?.Moved ? clip! with { More = moved.Further() } : clip, touchable, layers, sink);
    }
}

partial class World
{
    Interface? pages;
    public Interface Interface => pages ??= new(this);
}
