using System.Numerics;

namespace Velmora.Game;

/// <summary>Places its children in rows and begins a new one when the next child does not fit.</summary>
public sealed class UIHorizontalWrapLayoutGroup : Layout
{
    public enum Alignment { RightToLeft, LeftToRight }

    /// <summary>Between neighbours, and between rows.</summary>
    public Vector2 Spacing { get; set; }
    public Alignment ElmentAlignment { get; set; }
    public Sides Padding { get; set; }

    static Vector2 Size(Node item)
    {
        var (size, wish) = (item.NeedBox().Size, item.Get<LayoutItem>());
        return new(wish is { Width: > 0 } ? wish.Width : size.X, wish is { Height: > 0 } ? wish.Height : size.Y);
    }

    Node[] Items => [.. Node.Children.Where(child => child.Active && !child.IsDoomed && child.Get<LayoutItem>() is not { Ignored: true })];

    /// <summary>What those that it had last would take in a single row. Each has a gap, the last one, too.</summary>
    public float WantedWidth { get; private set; }

    protected override int Sign()
    {
        var sign = new HashCode();
        sign.Add((Spacing, ElmentAlignment, Padding, Node.NeedBox().Size));
        foreach (var item in Items) { sign.Add(item); sign.Add(Size(item)); }
        return sign.ToHashCode();
    }

    protected override void Place()
    {
        var width = Node.NeedBox().Width;
        var leftwards = ElmentAlignment == Alignment.RightToLeft;
        var first = leftwards ? width - Padding.Right : Padding.Left;
        // Rows reach into the padding at their far end, and a top padding lifts them: templates count on both.
        var (x, y, row) = (first, -Padding.Top, 0f);
        var items = Items;
        if (items.Length > 0) WantedWidth = Padding.Left + Padding.Right + items.Sum(item => Size(item).X + Spacing.X);
        foreach (var item in items)
        {
            var size = Size(item);
            if (leftwards ? x - size.X < 0 : x + size.X > width + Padding.Right) (x, y, row) = (first, y + row + Spacing.Y, 0);
            if (leftwards) x -= size.X;
            item.Box!.PlaceAt(x, y, size.X, size.Y);
            x += leftwards ? -Spacing.X : size.X + Spacing.X;
            row = Math.Max(row, size.Y);
        }
    }
}
