using System.Numerics;

namespace Velmora.Engine;

/// <summary>A rectangle; y runs up, so the corner is the lower left one.</summary>
[Scripted]
public readonly record struct Rect(float X, float Y, float Width, float Height)
{
    public float Right => X + Width;
    public float Top => Y + Height;
    public Vector2 Centre => new(X + Width / 2, Y + Height / 2);
    public Vector2 Size => new(Width, Height);
    public bool Contains(Vector2 point) => point.X >= X && point.X <= Right && point.Y >= Y && point.Y <= Top;
}

/// <summary>
/// The rectangle of a node in the interface, placed in the rectangle of its parent. Anchors are shares
/// of the parent (0 left and bottom, 1 right and top); between two different anchors it stretches. The
/// place read here and the node's local position are two views of one value.
/// </summary>
[Scripted]
public sealed class Box
{
    static readonly Vector2 middle = new(0.5f);
    readonly Node node;
    Vector2 least = middle, most = middle, pivot = middle, place, extra;
    internal float Depth;

    internal Box(Node node) => this.node = node;
    internal Box For(Node twin) => new(twin) { least = least, most = most, pivot = pivot, place = place, extra = extra, Depth = Depth };

    public Vector2 AnchorMin { get => least; set => Set(ref least, value); }
    public Vector2 AnchorMax { get => most; set => Set(ref most, value); }
    /// <summary>The point, as a share of the own size, that is placed and about which it turns and grows.</summary>
    public Vector2 Pivot { get => pivot; set => Set(ref pivot, value); }
    /// <summary>From the anchors to the pivot.</summary>
    public Vector2 Place { get => place; set => Set(ref place, value); }
    /// <summary>What is added to the stretch between the anchors: the whole size when both are one point.</summary>
    public Vector2 Extra { get => extra; set => Set(ref extra, value); }

    public Vector2 Size
    {
        get => least == most ? extra : (most - least) * Around + extra;
        set => Extra = least == most ? value : value - (most - least) * Around;
    }
    public float Width { get => Size.X; set => Size = new(value, Size.Y); }
    public float Height { get => Size.Y; set => Size = new(Size.X, value); }

    /// <summary>The rectangle as seen from the pivot.</summary>
    public Rect Rect { get { var size = Size; return new(-pivot.X * size.X, -pivot.Y * size.Y, size.X, size.Y); } }

    /// <summary>Lets it cover its parent, with a margin inside each edge.</summary>
    public void Fill(float left = 0, float top = 0, float right = 0, float bottom = 0)
    {
        (least, most) = (Vector2.Zero, Vector2.One);
        extra = new(-left - right, -top - bottom);
        place = new(left + pivot.X * extra.X, bottom + pivot.Y * extra.Y);
        Changed();
    }

    /// <summary>Lets it hang from its upper edge, as high as what it holds.</summary>
    internal void Hang()
    {
        var top = place.Y + (1 - pivot.Y) * extra.Y;
        (least.Y, most.Y, place.Y, extra.Y) = (1, 1, top, 0);
        Changed();
    }

    /// <summary>Places it from the upper left corner of its parent, y down, as layouts and page files count.</summary>
    public void PlaceAt(float x, float y, float width, float height)
    {
        var corner = new Vector2(0, 1);
        var at = new Vector2(x + pivot.X * width, -y - (1 - pivot.Y) * height);
        if (least == corner && most == corner && place == at && extra == new Vector2(width, height)) return;
        (least, most, place, extra) = (corner, corner, at, new(width, height));
        Changed();
    }

    /// <summary>Gives it another size. What lies at its anchors stays there: an edge, or the middle.</summary>
    public void Grow(Vector2 size)
    {
        var more = size - Size;
        if (more == Vector2.Zero) return;
        (place, extra) = (place - ((least + most) / 2 - pivot) * more, extra + more);
        Changed();
    }

    /// <summary>Lower left, upper left, upper right and lower right corner in the world.</summary>
    public Vector3[] Corners()
    {
        var rect = Rect;
        return [node.ToWorld(new(rect.X, rect.Y, 0)), node.ToWorld(new(rect.X, rect.Top, 0)), node.ToWorld(new(rect.Right, rect.Top, 0)),
            node.ToWorld(new(rect.Right, rect.Y, 0))];
    }

    /// <summary>The middle of it in the world.</summary>
    public Vector3 Centre => node.ToWorld(new(Rect.Centre, 0));

    Vector2 Around => node.Parent?.Box?.Size ?? Vector2.Zero;

    /// <summary>The point between the anchors from which the place is counted, as seen from the parent's pivot.</summary>
    Vector2 Reference
    {
        get
        {
            if (node.Parent?.Box is not { } parent) return Vector2.Zero;
            return (least + (most - least) * pivot - parent.pivot)
                * (least == parent.pivot && most == parent.pivot ? Vector2.Zero : parent.Size);
        }
    }

    internal Vector3 Local
    {
        get => new(Reference + place, Depth);
        set { place = new Vector2(value.X, value.Y) - Reference; Depth = value.Z; }
    }

    void Set(ref Vector2 field, Vector2 value)
    {
        if (field == value) return;
        field = value;
        Changed();
    }

    // The size moves what is anchored below, so everything there is unsettled too.
    void Changed() => node.Unsettle();
}

partial class Node
{
    /// <summary>Its rectangle in the interface; null for everything else.</summary>
    public Box? Box { get; private set; }

    /// <summary>Gives it a rectangle at its present place, if it has none.</summary>
    public Box NeedBox()
    {
        if (Box is not null) return Box;
        var local = position;
        Box = new(this);
        Box.Local = local;
        Moved();
        return Box;
    }

    internal void Unsettle() => Moved();
}
