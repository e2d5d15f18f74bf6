using System.Numerics;

namespace Velmora.Engine;

/// <summary>How an <see cref="Arrange"/> places its children.</summary>
[Scripted]
public enum ArrangeKind { Row, Column, Grid }

/// <summary>Something that gives sizes and places before each drawing. Inner ones come first.</summary>
public abstract class Layout : Component
{
    int settled;

    protected override void OnEnabled() { settled = 0; World.Interface.Layouts.Add(this); }
    protected override void OnDisabled() => World.Interface.Layouts.Remove(this);

    /// <summary>A number that differs when there is something to do.</summary>
    protected abstract int Sign();
    protected abstract void Place();

    /// <summary>Does it now instead of before the next drawing.</summary>
    public void Now() { Place(); settled = Sign(); }
    /// <summary>Does it now for all below a node, so that its size can be used.</summary>
    public static void Now(Node node) => Run([.. node.Below<Layout>()]);

    bool Settle()
    {
        if (!Running || Sign() == settled) return false;
        Now();
        return true;
    }

    int Depth { get { var depth = 0; for (var node = Node; node.Parent is not null; node = node.Parent) depth++; return depth; } }

    internal static void Run(List<Layout> layouts)
    {
        if (layouts.Count == 0) return;
        var order = layouts.OrderByDescending(layout => layout.Depth).ToArray();
        // A width given from outside may change a height inside, which the next round settles.
        for (var round = 0; round < 4; round++)
        {
            var changed = false;
            foreach (var layout in order) changed |= layout.Settle();
            if (!changed) return;
        }
    }
}

/// <summary>What a node asks of the <see cref="Arrange"/> around it.</summary>
[Scripted]
public sealed class LayoutItem : Component
{
    /// <summary>The wanted size; 0 for that of the box.</summary>
    public float Width { get; set; }
    public float Height { get; set; }
    /// <summary>Its share of the room that is left in a row or column.</summary>
    public float Grow { get; set; }
    /// <summary>Left alone where it is.</summary>
    public bool Ignored { get; set; }
}

/// <summary>
/// Places its active children in a row, a column or a grid. What moves them otherwise is left alone until something changes.
/// </summary>
[Scripted]
public sealed class Arrange : Layout
{
    public ArrangeKind Kind { get; set; }
    /// <summary>Between two children.</summary>
    public Vector2 Gap { get; set; }
    /// <summary>Inside its edges.</summary>
    public Sides Padding { get; set; }
    /// <summary>The size of all children, where it is not 0. A grid needs one.</summary>
    public Vector2 Cell { get; set; }
    /// <summary>How many stand beside each other in a grid; 0 for as many as fit.</summary>
    public int Columns { get; set; }
    /// <summary>Where the children stand when there is room left.</summary>
    public Align Align { get; set; }
    public Level Level { get; set; }
    /// <summary>Children fill the height of a row or the width of a column.</summary>
    public bool Stretch { get; set; }
    /// <summary>Its own width or height follows the children.</summary>
    public bool FitWidth { get; set; }
    public bool FitHeight { get; set; }
    /// <summary>The height that its children take.</summary>
    internal float Taken { get; private set; }

    /// <summary>Whatever isn't aligned to an edge fills what it scrolls in.</summary>
    Vector2 Least => (FitWidth || FitHeight) && Node.Parent?.Get<ScrollArea>() is { } around
        ? around.Node.NeedBox().Size * new Vector2(Align == Align.Left ? 0 : 1, Level == Level.Top ? 0 : 1) : default;

    IEnumerable<(Node Node, Vector2 Size)> Items
    {
        get
        {
            foreach (var child in Node.Children)
            {
                if (!child.Active || child.IsDoomed) continue;
                var wish = child.Get<LayoutItem>();
                if (wish is { Ignored: true }) continue;
                var size = child.NeedBox().Size;
                if (wish is { Width: > 0 }) size.X = wish.Width;
                if (wish is { Height: > 0 }) size.Y = wish.Height;
                if (Cell.X > 0) size.X = Cell.X;
                if (Cell.Y > 0) size.Y = Cell.Y;
                // An empty text takes no gap either.
                if (Kind == ArrangeKind.Row && size.X <= 0 && wish is not { Grow: > 0 }) continue;
                yield return (child, size);
            }
        }
    }

    protected override int Sign()
    {
        var sign = new HashCode();
        sign.Add((Kind, Gap, Padding, Cell, Columns, Align, Level));
        sign.Add((Stretch, FitWidth, FitHeight, Node.NeedBox().Size, Least));
        foreach (var (node, size) in Items) { sign.Add(node); sign.Add(size); }
        return sign.ToHashCode();
    }

    protected override void Place()
    {
        var items = Items.ToArray();
        var box = Node.NeedBox();
        Grow(items, box.Size);
        var columns = Kind switch
        {
            ArrangeKind.Row => Math.Max(1, items.Length),
            ArrangeKind.Column => 1,
            _ when Columns > 0 => Columns,
            _ => Math.Max(1, (int)((box.Width - Padding.Left - Padding.Right + Gap.X + 0.5f) / Math.Max(1, Cell.X + Gap.X))),
        };
        var lines = items.Chunk(columns).ToArray();
        var widths = lines.Select(line => line.Sum(item => item.Size.X) + Gap.X * (line.Length - 1)).ToArray();
        var heights = lines.Select(line => line.Max(item => item.Size.Y)).ToArray();
        var content = new Vector2(widths.DefaultIfEmpty(0).Max(), heights.Sum() + Gap.Y * Math.Max(0, lines.Length - 1));
        var least = Least;
        Taken = content.Y + Padding.Top + Padding.Bottom;
        box.Grow(new(FitWidth ? MathF.Max(content.X + Padding.Left + Padding.Right, least.X) : box.Width,
            FitHeight ? MathF.Max(Taken, least.Y) : box.Height));
        var room = box.Size - new Vector2(Padding.Left + Padding.Right, Padding.Top + Padding.Bottom);
        var y = Padding.Top + Share((int)Level) * (room.Y - content.Y);
        for (var i = 0; i < lines.Length; i++)
        {
            var x = Padding.Left + Share((int)Align) * (room.X - widths[i]);
            var height = Kind == ArrangeKind.Row && lines.Length == 1 ? room.Y : heights[i];
            if (Kind == ArrangeKind.Row) y = Padding.Top;
            foreach (var (node, size) in lines[i])
            {
                var (width, tall) = (Stretch && Kind == ArrangeKind.Column ? room.X : size.X,
                    Stretch && Kind == ArrangeKind.Row ? room.Y : size.Y);
                var left = Kind == ArrangeKind.Column ? Padding.Left + Share((int)Align) * (room.X - width) : x;
                node.Box!.PlaceAt(left, y + (Kind == ArrangeKind.Row ? Share((int)Level) * (height - tall) : 0), width, tall);
                x += size.X + Gap.X;
            }
            y += heights[i] + Gap.Y;
        }
    }

    void Grow((Node Node, Vector2 Size)[] items, Vector2 size)
    {
        var shares = items.Select(item => item.Node.Get<LayoutItem>()?.Grow ?? 0).ToArray();
        if (Kind == ArrangeKind.Grid || shares.Sum() is not (> 0 and var all)) return;
        var across = Kind == ArrangeKind.Row;
        var used = (across ? Gap.X : Gap.Y) * (items.Length - 1);
        for (var i = 0; i < items.Length; i++)
            if (shares[i] == 0) used += across ? items[i].Size.X : items[i].Size.Y;
        var room = (across ? size.X - Padding.Left - Padding.Right : size.Y - Padding.Top - Padding.Bottom) - used;
        for (var i = 0; i < items.Length; i++)
            if (shares[i] > 0 && Math.Max(0, room * shares[i] / all) is var length)
                items[i].Size = across ? items[i].Size with { X = length } : items[i].Size with { Y = length };
    }

    static float Share(int side) => side / 2f;
}

/// <summary>Gives the box the size that the text of its label needs, plus a margin: speech bubbles, growing pages of text.</summary>
[Scripted]
public sealed class FitText : Layout
{
    public bool Width { get; set; }
    public bool Height { get; set; } = true;
    /// <summary>A longer text wraps; 0 for no bound.</summary>
    public float Most { get; set; }
    /// <summary>The smallest width, padding included.</summary>
    public float Least { get; set; }
    public Sides Padding { get; set; }
    /// <summary>The label; without one, that on the same node.</summary>
    public Label? Label { get; set; }

    Label? Text => Label ?? Node.Get<Label>();
    protected override int Sign() =>
        HashCode.Combine(Text?.Text, Text?.FontSize, Text?.Font, Node.NeedBox().Size, Width, Height, Most, Padding);

    protected override void Place()
    {
        if (Text is not { } text) return;
        var box = Node.NeedBox();
        var (aside, above) = (Padding.Left + Padding.Right, Padding.Top + Padding.Bottom);
        var width = !Width ? box.Width : text.Text is "" ? Least
            : Math.Max(Least, MathF.Ceiling(Most > 0 ? Math.Min(text.WantedWidth, Most) : text.WantedWidth) + aside);
        box.Grow(new(width, Height ? text.WantedHeight(width - aside) + above : box.Height));
    }
}

/// <summary>Lets a window end where its list ends, so that few entries leave no empty half. It never outgrows its own height.</summary>
[Scripted]
public sealed class FitList : Layout
{
    /// <summary>The list inside; what lies around it keeps its distance from the edges.</summary>
    public ScrollArea? List { get; set; }
    /// <summary>The lowest height.</summary>
    public float Least { get; set; }
    float most;

    float Missing => List?.Moved is not { } content ? 0
        : (content.Get<Arrange>() is { FitHeight: true, Taken: > 0 and var taken } ? taken : content.NeedBox().Height)
            - List.Node.NeedBox().Height;
    protected override int Sign() => HashCode.Combine(Missing, Node.NeedBox().Height);

    protected override void Place()
    {
        var box = Node.NeedBox();
        if (most == 0) most = box.Height;
        box.Grow(new(box.Width, Math.Clamp(box.Height + Missing, Math.Min(Least, most), most)));
    }
}
