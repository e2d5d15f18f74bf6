using System.Numerics;

namespace Velmora.Engine;

partial class Mesh
{
    /// <summary>Coarser ones begin with this grain, in metres; every second one is twice as coarse.</summary>
    const float finest = 0.03f;
    const int coarsest = 5;
    /// <summary>How many pixels wide a grain may be, and those of figures on the lowest graphic level.</summary>
    const float unseen = 2.3f, hardlySeen = 5.8f;

    readonly Task<Mesh>?[] coarse = new Task<Mesh>?[coarsest];

    /// <summary>
    /// How coarse it may be where a pixel is so large, in metres; 0 is the whole mesh. It changes only for a clear reason.
    /// </summary>
    internal static int Detail(float pixel, int now, bool moving)
    {
        var wide = World.Current.Platform.Device.Quality > 2 || !moving ? unseen : hardlySeen;
        int At(float size) => size <= 0 ? 0 : Math.Clamp((int)MathF.Floor(MathF.Log2(size * wide / finest) * 2) + 1, 0, coarsest);
        var (least, most) = (At(pixel * 0.87f), At(pixel * 1.15f));
        return Math.Clamp(now, least, most);
    }

    /// <summary>The same with fewer points. Until it has been made, and for meshes that change, this one serves.</summary>
    public Mesh Coarse(int detail)
    {
        if (detail == 0 || Version > 0) return this;
        var made = coarse[detail - 1] ??= Task.Run(() => Merge(finest * MathF.Pow(2, (detail - 1) / 2f)));
        return made.IsCompletedSuccessfully ? made.Result : this;
    }

    /// <summary>Points of one colour that lie close together, face the same way and hang on the same joint become one.</summary>
    Mesh Merge(float grain)
    {
        var places = new Dictionary<(int, int, int, uint, int), int>();
        // The first point that came to each place, and for each point its place.
        var (first, become) = (new int[Points.Length], new int[Points.Length]);
        for (var i = 0; i < Points.Length; i++)
        {
            ref readonly var point = ref Points[i];
            var cell = point.Position / grain;
            var key = ((int)MathF.Floor(cell.X), (int)MathF.Floor(cell.Y), (int)MathF.Floor(cell.Z),
                point.Paint & 0xffffff, Side(point.Normal) << 8 | (Pulls?[i].A ?? 0));
            if (!places.TryGetValue(key, out var place))
            {
                places[key] = place = places.Count;
                first[place] = i;
            }
            become[i] = place;
        }
        var (merged, sums) = (new Point[places.Count], new (Vector3 Position, Vector3 Normal, float Open, int Count)[places.Count]);
        for (var i = 0; i < Points.Length; i++)
        {
            ref var sum = ref sums[become[i]];
            ref readonly var point = ref Points[i];
            sum = (sum.Position + point.Position, sum.Normal + point.Normal, sum.Open + point.Colour.W, sum.Count + 1);
        }
        for (var i = 0; i < merged.Length; i++)
        {
            var ((position, normal, open, count), one) = (sums[i], Points[first[i]]);
            var facing = Vector3.Normalize(normal + new Vector3(0, 1e-6f, 0));
            merged[i] = one with { Position = position / count, Normal = facing, Colour = one.Colour with { W = open / count } };
        }
        var (left, rest) = (new int[Triangles.Length], 0);
        var threads = Pulls is null ? Threads(grain / unseen) : null;
        for (var i = 0; i < Triangles.Length; i += 3)
        {
            if (threads?[Triangles[i]] == true) continue;
            var (a, b, c) = (become[Triangles[i]], become[Triangles[i + 1]], become[Triangles[i + 2]]);
            if (a == b || b == c || c == a) continue;
            (left[rest], left[rest + 1], left[rest + 2]) = (a, b, c);
            rest += 3;
        }
        var pulled = Pulls is null ? null : Array.ConvertAll(first[..merged.Length], i => Pulls[i]);
        return new(merged, left[..rest], pulled, Rest) { Name = Name };
    }

    /// <summary>
    /// Tells for each point whether it belongs to a rope or the like, thinner than a pixel, of which only dots would be left.
    /// </summary>
    bool[] Threads(float pixel)
    {
        // Whatever hangs together is known by one of its points.
        var (piece, width, places) = (new int[Points.Length], new float[Points.Length], new Dictionary<Vector3, int>());
        for (var i = 0; i < piece.Length; i++)
            if (!places.TryGetValue(Points[i].Position, out piece[i])) places[Points[i].Position] = piece[i] = i;
        int Piece(int point)
        {
            while (piece[point] != point) point = piece[point] = piece[piece[point]];
            return point;
        }
        for (var i = 0; i < Triangles.Length; i += 3)
        {
            var (a, b, c) = (Triangles[i], Triangles[i + 1], Triangles[i + 2]);
            var (ab, bc, ca) = (Points[b].Position - Points[a].Position, Points[c].Position - Points[b].Position,
                Points[a].Position - Points[c].Position);
            var longest = MathF.Sqrt(MathF.Max(ab.LengthSquared(), MathF.Max(bc.LengthSquared(), ca.LengthSquared())));
            var height = Vector3.Cross(ab, bc).Length() / MathF.Max(longest, 1e-6f);
            (a, b, c) = (Piece(a), Piece(b), Piece(c));
            width[c] = MathF.Max(height, MathF.Max(width[a], MathF.Max(width[b], width[c])));
            piece[a] = piece[b] = c;
        }
        return [.. piece.Select((_, point) => width[Piece(point)] < pixel)];
    }

    static int Side(Vector3 normal)
    {
        var size = Vector3.Abs(normal);
        var axis = size.X > size.Y && size.X > size.Z ? 0 : size.Y > size.Z ? 1 : 2;
        return normal[axis] < 0 ? axis : axis + 3;
    }
}
