using System.Numerics;

namespace Velmora.Engine;

partial class Painter
{
    readonly List<Renderer> scene = [], onPages = [];
    readonly HashSet<ICanvas> shown = [];
    readonly List<Figure> figures = [];
    readonly List<Sky> skies = [];
    readonly List<(float Distance, Renderer Renderer)> solid = [], background = [], seeThrough = [];
    readonly List<Renderer> run = [];

    /// <summary>Tells apart what belongs to the scenes and what hangs below a canvas.</summary>
    void Sort(Drawing drawing)
    {
        scene.Clear(); onPages.Clear(); figures.Clear(); skies.Clear(); shown.Clear();
        shown.UnionWith(drawing.Canvases);
        foreach (var renderer in drawing.Renderers)
        {
            if (renderer is Sky air) { skies.Add(air); continue; }
            if (renderer.Node.Above<ICanvas>() is null) scene.Add(renderer);
            // Below a canvas that is switched off nothing shows.
            else if (CanvasOf(renderer.Node) is null) continue;
            else onPages.Add(renderer);
            if (renderer is Figure figure) figures.Add(figure);
        }
    }

    /// <summary>The canvas that draws this. One may be drawn as a part of the one above.</summary>
    ICanvas? CanvasOf(Node node)
    {
        var canvas = node.Above<ICanvas>();
        while (canvas is not null && !shown.Contains(canvas)) canvas = canvas.Node.Parent?.Above<ICanvas>();
        return canvas;
    }

    /// <summary>Tells the things of the scenes how closely they are seen. Figures that nobody sees needn't move.</summary>
    void Judge(Drawing drawing, params ReadOnlySpan<Camera> cameras)
    {
        foreach (var renderer in onPages) renderer.Grain = 0;
        closest.Clear();
        foreach (var camera in cameras)
        {
            if (camera.DrawsInterface) continue;
            var eye = new Eye(camera, drawing);
            var pixel = eye.HasPerspective
                ? 2 * MathF.Tan(camera.FieldOfView * MathF.PI / 360) / (camera.Target?.Height ?? Picture.Height * camera.Area.W) : 0;
            foreach (var renderer in scene)
            {
                if (renderer is not (Figure or Prop) || (eye.Mask >> renderer.Node.Layer & 1) == 0) continue;
                var box = renderer.Bounds;
                if (!eye.Sees(box)) continue;
                // Where it comes nearest, as large as it is shown.
                var away = Vector3.Distance(eye.Place, Vector3.Clamp(eye.Place, box.Low, box.High));
                var size = pixel * away / MathF.Max(MathF.Abs(renderer.Node.Scale.Y), 1e-3f);
                closest[renderer] = MathF.Min(size, closest.GetValueOrDefault(renderer, float.MaxValue));
            }
        }
        foreach (var renderer in scene)
            renderer.Grain = closest.TryGetValue(renderer, out var size) ? Mesh.Detail(size, renderer.Grain, renderer is Figure) : -1;
        figures.RemoveAll(figure => figure.Grain < 0);
    }
    readonly Dictionary<Renderer, float> closest = [];

    void DrawScene(List<Renderer> renderers, Camera? camera, in Eye eye, Sky? air, in Region region)
    {
        solid.Clear(); background.Clear(); seeThrough.Clear();
        foreach (var renderer in renderers)
        {
            if ((eye.Mask >> renderer.Node.Layer & 1) == 0) continue;
            var box = renderer.Bounds;
            if (!eye.Sees(box)) continue;
            if (camera is not null) renderer.Tell(camera);
            var list = renderer switch { Figure or Prop { IsBackground: false } => solid, Prop or Sea => background, _ => seeThrough };
            list.Add((eye.Distance(box), renderer));
        }
        // Order decides first; within one order the far things come first.
        seeThrough.Sort(static (a, b) => a.Renderer.Order != b.Renderer.Order ? a.Renderer.Order.CompareTo(b.Renderer.Order)
            : b.Distance.CompareTo(a.Distance));
        var behind = 0;
        if (solid.Count + background.Count > 0 || air is not null)
        {
            // Without a sky, what stands behind everything solid is seen through its soft edges.
            var farthest = air is null ? solid.Concat(background).Max(thing => thing.Distance) : float.MaxValue;
            while (behind < seeThrough.Count && seeThrough[behind].Distance > farthest) behind++;
            if (behind > 0) DrawQuads([], seeThrough.Take(behind), eye, region);

            outlines.Begin(region);
            // From near to far, so that hidden pixels cost nothing; the sky fills what is left.
            Draw(solid, eye);
            Draw(background, eye);
            if (air is not null) sky.Draw(air, eye);
            outlines.End(region, whole: air is not null);
        }
        DrawQuads(solid, seeThrough.Skip(behind), eye, region);
    }

    void DrawQuads(IEnumerable<(float, Renderer)> shaded, IEnumerable<(float, Renderer)> things, in Eye eye, in Region region)
    {
        region.Open(gl);
        quads.Begin(eye, region.Height);
        foreach (var (_, renderer) in shaded) if (renderer is Figure { CastsShadow: true } figure) Shade(figure, eye);
        foreach (var (_, renderer) in things) renderer.Draw(quads, eye);
        quads.End();
    }

    void Draw(List<(float Distance, Renderer Renderer)> things, in Eye eye)
    {
        things.Sort(static (a, b) => a.Distance.CompareTo(b.Distance));
        run.Clear();
        foreach (var (_, renderer) in things) if (renderer is not Sea) run.Add(renderer);
        solids.Draw(run, eye);
        foreach (var (_, renderer) in things) if (renderer is Sea water) sea.Draw(water, eye, World.Current.Clock.Swing);
    }

    // Soft dark spots make a figure stand on the ground: a wide one below its body and a small one below each foot.
    // The higher they are, the paler the spots.
    void Shade(Figure figure, in Eye eye)
    {
        if (figure.Joints.Length < 2) return;
        var (ground, body) = (figure.Node.Position.Y, figure.Joints[1].Position);
        var size = MathF.Max(MathF.Abs(figure.Node.Scale.Y), 1e-3f);
        var fade = Math.Clamp(1.6f - MathF.Max(0, body.Y - ground) / size * 0.9f, 0.25f, 1);
        // The wide one lies a little away from the sun.
        Spot(body - eye.Sun * size * 0.12f, ground, size * (0.42f + 0.24f * fade), 0.66f * fade, eye);
        foreach (var joint in figure.Joints)
            if (joint.Name is "FootL" or "FootR")
                Spot(joint.Position, ground, size * 0.24f, 0.95f - (joint.Position.Y - ground) / size * 3, eye);
    }

    void Spot(Vector3 below, float ground, float reach, float strength, in Eye eye)
    {
        if (strength <= 0) return;
        var (across, along) = (new Vector3(reach, 0, 0), new Vector3(0, 0, reach * 0.75f));
        var middle = below with { Y = ground + 0.012f };
        var colour = Quads.Blend(new(eye.Air.Shade * 0.25f, strength), glow: 0);
        quads.Add(middle - across + along, middle + across + along, middle - across - along, middle + across - along,
            Stamps.Place(Stamp.Dot), colour);
    }

    /// <param name="from">Nothing below this order is drawn.</param>
    void DrawInterface(Drawing drawing, in Eye eye, in Region region, int from = int.MinValue)
    {
        var items = drawing.Canvases.Select(canvas => (canvas.Order, canvas.Node, Canvas: (ICanvas?)canvas, Renderer: (Renderer?)null))
            .Concat(onPages.Select(renderer => (renderer.Order, renderer.Node, Canvas: (ICanvas?)null, Renderer: (Renderer?)renderer)))
            .Where(item => item.Order >= from).ToArray();
        Array.Sort(items, static (a, b) => a.Order != b.Order ? a.Order.CompareTo(b.Order) : TreeOrder.Later.Compare(a.Node, b.Node));
        var between = new List<Renderer>();
        var first = veil is null ? -1 : Array.FindIndex(items, item => item.Canvas == veil);
        // Where only a part is drawn anew, what lies below the veil is still there.
        for (var i = region.Cut is null ? 0 : Math.Max(first, 0); i < items.Length;)
        {
            if (i == first) Veil(region);
            if (items[i].Canvas is not null)
            {
                ink.Begin(region.Frame, region.Pixels);
                do ink.Draw(items[i++].Canvas!); while (i < items.Length && i != first && items[i].Canvas is not null);
                ink.End();
                Settle();
                continue;
            }
            between.Clear();
            var cut = Clip.Of(items[i].Node);
            for (; i < items.Length && items[i].Renderer is { } renderer && Clip.Of(renderer.Node) == cut; i++) between.Add(renderer);
            var part = region with { Cut = cut };
            Wipe(part, null);
            DrawScene(between, null, eye, null, part);
        }
    }
}
