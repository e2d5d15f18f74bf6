using System.Numerics;

namespace Velmora.Engine;

/// <summary>
/// The attributes that every element has. "at" counts from the upper left corner of what is around: x, y, width, height.
/// A width or height of 0 or less stretches and leaves that margin at the far side. "from" counts from another side or the centre.
/// </summary>
sealed class Placing(Node node, Dictionary<string, string> attributes)
{
    string? Take(string name) => attributes.Remove(name, out var value) ? value : null;

    public void Apply()
    {
        var box = node.NeedBox();
        var (at, size, from) = (Take("at"), Take("size"), Take("from"));
        if (Take("pivot") is { } pivot) box.Pivot = (Vector2)Values.Read(typeof(Vector2), pivot)!;
        var numbers = Numbers(at, size);
        Axis(Side(from, "centre", "right"), numbers[0], numbers[2], box.Pivot.X, out var x);
        Axis(Side(from, "middle", "bottom"), numbers[1], numbers[3], 1 - box.Pivot.Y, out var y);
        box.AnchorMin = new(x.Least, 1 - y.Most);
        box.AnchorMax = new(x.Most, 1 - y.Least);
        box.Extra = new(x.Extra, y.Extra);
        box.Place = new(x.Place, -y.Place);
        if (Take("scale") is { } scale && (Vector2)Values.Read(typeof(Vector2), scale)! is var grown) node.LocalScale = new(grown, 1);
        if (Take("turn") is { } turn) node.LocalAngles = new(0, 0, Values.Number(turn));
        if (Take("hidden") is { } hidden) node.Active = !(bool)Values.Read(typeof(bool), hidden)!;
    }

    /// <summary>From where an axis is counted: 0 its beginning, 1 its end.</summary>
    static float Side(string? from, string middle, string end)
    {
        if (from is null) return 0;
        if (from.Contains(end)) return 1;
        return from.Contains(middle) ? 0.5f : 0;
    }

    /// <summary>X, y, width and height. Without a place it covers what is around it, without a size it has that of its sprite.</summary>
    float[] Numbers(string? at, string? size)
    {
        if (at is null && size is null) return [0, 0, 0, 0];
        var around = node.Parent?.Box?.Size ?? default;
        float[] place = at is null ? [0, 0] : Shares(at, around);
        if (place.Length == 4) return place;
        if (place.Length != 2) throw new FormatException($"at=\"{at}\" needs x and y, or x, y, width and height");
        if (size is not null) return Shares(size, around) is var own ? [.. place, own[0], own[^1]] : place;
        if (at is not null && attributes.TryGetValue("sprite", out var name) && Sprites.Find(name) is { } sprite)
            return [.. place, sprite.Size.Width, sprite.Size.Height];
        const float speck = 0.001f;
        return [.. place, speck, speck];
    }

    /// <summary>Numbers of which some are shares of the width or height around: "4% 4% -4% -4%".</summary>
    static float[] Shares(string text, Vector2 around) => [.. text.Split(' ', StringSplitOptions.RemoveEmptyEntries)
        .Select((part, i) => part.EndsWith('%') ? Values.Number(part[..^1]) / 100 * (i % 2 == 0 ? around.X : around.Y)
            : Values.Number(part))];

    /// <summary>One axis, counted from its left or upper end.</summary>
    static void Axis(float side, float start, float length, float pivot, out (float Least, float Most, float Extra, float Place) axis)
    {
        if (length <= 0) axis = (0, 1, -start + length, start + pivot * (-start + length));
        else if (side == 0) axis = (0, 0, length, start + pivot * length);
        else if (side == 1) axis = (1, 1, length, -start - (1 - pivot) * length);
        else axis = (0.5f, 0.5f, length, start + (pivot - 0.5f) * length);
    }

    /// <summary>Attributes that bring a component of their own.</summary>
    public bool Special(string attribute, string value)
    {
        switch (attribute)
        {
            case "alpha": node.Need<Group>().Alpha = Values.Number(value); return true;
            // For what stands in a scene.
            case "space": node.LocalPosition = (Vector3)Values.Read(typeof(Vector3), value)!; return true;
            case "sample": node.Need<Sample>().Count = (int)Values.Number(value); return true;
            case "closes": node.Need<Closes>().Enabled = value == "true"; return true;
            case "takes": node.Need<Takes>().Enabled = node.Need<Takes>().Surely = value == "true"; return true;
            case "clip": node.Need<Clip>().Radius = value == "true" ? 0 : Values.Number(value); return true;
            case "hit" when node.Get<Graphic>() is null: node.Add<Picture>().Hit = value == "true"; return true;
            case "font-size" when value.Contains('%') && node.Get<Label>() is { } label:
                // A share of the height, between two bounds: "43% 15 24".
                var parts = value.Split(' ');
                var share = node.Box!.Height * Values.Number(parts[0].TrimEnd('%')) / 100;
                label.FontSize = parts.Length == 3 ? Math.Clamp(share, Values.Number(parts[1]), Values.Number(parts[2])) : share;
                return true;
            default: return false;
        }
    }
}
