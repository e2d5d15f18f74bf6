using System.Numerics;

namespace Velmora.Art;

/// <summary>A straight thing that is drawn as a line, because triangles would leave dots of it.</summary>
public readonly record struct Rope(Vector3 From, Vector3 To, float Radius, Paint Paint);

/// <summary>A painted surface of triangles that belongs to a figure, a ship or a scene.</summary>
public sealed class Part
{
    public readonly record struct Triangle(int A, int B, int C, Paint Paint);

    public List<Vector3> Points { get; } = [];
    public List<Triangle> Triangles { get; set; } = [];

    /// <summary>The clay this part was cut from; it gives smooth normals. Hard parts have none.</summary>
    public Sculpture? Clay { get; init; }

    /// <summary>Size of the cells this part was cut into, in metres.</summary>
    public float Cell { get; init; }

    /// <summary>How far the surface may move when it is simplified in the end, in metres.</summary>
    public float Tolerance { get; set; }

    /// <summary>It is nothing but this.</summary>
    public Rope? Rope { get; init; }

    /// <summary>Which joints move a point.</summary>
    public Func<Vector3, SkinWeights> Skin { get; set; } = _ => SkinWeights.Only(Joint.Root);

    public int AddPoint(Vector3 point)
    {
        Points.Add(point);
        return Points.Count - 1;
    }

    public void AddQuad(int a, int b, int c, int d, Paint paint)
    {
        Triangles.Add(new Triangle(a, b, c, paint));
        Triangles.Add(new Triangle(a, c, d, paint));
    }

    /// <summary>
    /// Paints the region where the function is negative. Triangles are cut along the border,
    /// so the edge of the colour is crisp however coarse the surface is.
    /// </summary>
    public Part Colour(Func<Vector3, float> region, Paint paint)
    {
        Cut(region);
        for (int i = 0; i < Triangles.Count; i++)
        {
            if (region(Middle(Triangles[i])) < 0)
            {
                Triangles[i] = Triangles[i] with { Paint = paint };
            }
        }

        return this;
    }

    /// <summary>Paints every second band of a measure such as height; each edge is cut on its own, so thin bands never break.</summary>
    public Part Stripes(Func<Vector3, float> measure, float first, float last, float width, Paint paint)
    {
        for (float edge = first; edge < last + width / 2; edge += width)
        {
            float at = edge;
            Cut(point => measure(point) - at);
        }

        for (int i = 0; i < Triangles.Count; i++)
        {
            float place = measure(Middle(Triangles[i]));
            if (place > first && place < last && (int)((place - first) / width) % 2 == 0)
            {
                Triangles[i] = Triangles[i] with { Paint = paint };
            }
        }

        return this;
    }

    /// <summary>Changes the paint of each triangle by where it lies, for grain and variety.</summary>
    public Part Vary(Func<Vector3, Paint, Paint> change)
    {
        Triangles = Triangles.ConvertAll(t => t with { Paint = change(Middle(t), t.Paint) });
        return this;
    }

    /// <summary>Draws a thin line along the border of a region, where a second function allows it.</summary>
    public Part Line(Func<Vector3, float> border, float width, Paint paint, Func<Vector3, bool>? where = null)
    {
        Cut(border);
        Cut(point => border(point) - width);
        for (int i = 0; i < Triangles.Count; i++)
        {
            var middle = Middle(Triangles[i]);
            float side = border(middle);
            if (side > 0 && side < width && (where is null || where(middle)))
            {
                Triangles[i] = Triangles[i] with { Paint = paint };
            }
        }

        return this;
    }

    public Part Move(Func<Vector3, Vector3> move)
    {
        for (int i = 0; i < Points.Count; i++) Points[i] = move(Points[i]);
        return this;
    }

    /// <summary>Turns the surface inside out, needed after mirroring.</summary>
    public Part Flip()
    {
        Triangles = Triangles.ConvertAll(t => t with { B = t.C, C = t.B });
        return this;
    }

    public void DropUnusedPoints()
    {
        var used = new int[Points.Count];
        var kept = new List<Vector3>();
        int Use(int point)
        {
            if (used[point] == 0)
            {
                kept.Add(Points[point]);
                used[point] = kept.Count;
            }

            return used[point] - 1;
        }

        Triangles = Triangles.ConvertAll(t => t with { A = Use(t.A), B = Use(t.B), C = Use(t.C) });
        Points.Clear();
        Points.AddRange(kept);
    }

    /// <summary>Makes a closed surface face outwards, whichever way it was put together.</summary>
    public Part FaceOut()
    {
        var middle = Points.Aggregate(Vector3.Zero, (sum, point) => sum + point) / Math.Max(1, Points.Count);
        float volume = Triangles.Sum(t => Vector3.Dot(Points[t.A] - middle, Vector3.Cross(Points[t.B] - middle, Points[t.C] - middle)));
        return volume < 0 ? Flip() : this;
    }

    Vector3 Middle(Triangle t) => (Points[t.A] + Points[t.B] + Points[t.C]) / 3;

    void Cut(Func<Vector3, float> region)
    {
        const float Near = 1e-4f;
        var side = Points.ConvertAll(point => region(point));
        var crossings = new Dictionary<(int, int), int>();
        var result = new List<Triangle>(Triangles.Count + 64);

        int Crossing(int from, int to)
        {
            var key = from < to ? (from, to) : (to, from);
            if (!crossings.TryGetValue(key, out int index))
            {
                var point = FindBorder(region, Points[key.Item1], Points[key.Item2], side[key.Item1], side[key.Item2]);
                index = AddPoint(point);
                side.Add(0);
                crossings[key] = index;
            }

            return index;
        }

        foreach (var triangle in Triangles)
        {
            int a = triangle.A, b = triangle.B, c = triangle.C;
            for (int turn = 0; turn < 3 && !IsAlone(side[a], side[b], side[c], Near); turn++) (a, b, c) = (b, c, a);
            if (!IsAlone(side[a], side[b], side[c], Near))
            {
                result.Add(triangle);
                continue;
            }

            // Point a lies alone on its side: cut off its corner. A point on the border itself needs no new crossing.
            int ab = MathF.Abs(side[b]) <= Near ? b : Crossing(a, b);
            int ac = MathF.Abs(side[c]) <= Near ? c : Crossing(a, c);
            result.Add(new Triangle(a, ab, ac, triangle.Paint));
            if (ab != b) result.Add(new Triangle(ab, b, c, triangle.Paint));
            if (ac != c) result.Add(new Triangle(ab, c, ac, triangle.Paint));
        }

        Triangles = result;
    }

    /// <summary>True if a is off the border and the others are on the far side or on it, at least one truly beyond.</summary>
    static bool IsAlone(float a, float b, float c, float near)
    {
        if (MathF.Abs(a) <= near) return false;
        float sign = MathF.Sign(a);
        return b * sign <= near && c * sign <= near && (b * sign < -near || c * sign < -near);
    }

    Vector3 FindBorder(Func<Vector3, float> region, Vector3 from, Vector3 to, float atFrom, float atTo)
    {
        float low = 0, high = 1, t = 0.5f;
        for (int step = 0; step < 4; step++)
        {
            t = low + (high - low) * Math.Clamp(atFrom / (atFrom - atTo), 0.05f, 0.95f);
            float here = region(Vector3.Lerp(from, to, t));
            if (MathF.Sign(here) == MathF.Sign(atFrom)) (low, atFrom) = (t, here);
            else (high, atTo) = (t, here);
        }

        return Vector3.Lerp(from, to, t);
    }
}
