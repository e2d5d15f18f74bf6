using System.Numerics;

namespace Velmora.Engine;

partial class Mesh
{
    /// <summary>Coarser ones begin with this grain, in metres; every second one is twice as coarse.</summary>
    const float finest = 0.015f;
    const int coarsest = 7;
    /// <summary>How many pixels wide a grain may be, and those of figures on the lowest graphic level.</summary>
    const float unseen = 2.3f, hardlySeen = 5.8f;
    /// <summary>How far surfaces may move, as a share of the grain; those of things less, for they have ropes.</summary>
    const float loose = 0.35f, firm = 0.2f;

    /// <summary>One that keeps more than this share of its points only takes memory.</summary>
    const float worth = 0.9f;

    /// <summary>So many times as long as it reaches to a side.</summary>
    const float slender = 8;

    /// <summary>Triangles of a mesh that is worth thinning. Nothing would be left of the smallest, such as a pennant.</summary>
    const int many = 16;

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
        if (detail == 0 || Version > 0 || StaysWhole || Triangles.Length < many * 3) return this;
        var made = coarse[detail - 1] ??= Begin(detail);
        return made.IsCompletedSuccessfully ? made.Result : this;
    }

    // One after the other: nobody waits for them, and together they would take much memory.
    static Task making = Task.CompletedTask;

    Task<Mesh> Begin(int detail)
    {
        // One that has been made and is at least twice as fine is a good beginning.
        var from = Array.FindLast(coarse[..Math.Max(detail - 2, 0)], finer => finer is { IsCompletedSuccessfully: true })?.Result ?? this;
        var made = making.ContinueWith(_ => from.Thin(finest * MathF.Pow(2, (detail - 1) / 2f)), TaskScheduler.Default);
        making = made;
        made.ContinueWith(_ => { if (making == made) Thinner.Rest(); }, TaskScheduler.Default);
        return made;
    }

    Mesh Thin(float grain)
    {
        var threads = Pulls is null ? Threads(grain / unseen) : null;
        var made = threads is null ? Thinner.Thin(this, [.. Triangles], grain * loose, Sticks())
            : Thinner.Thin(this, [.. Triangles.Where((_, i) => !threads[Triangles[i]])], grain * firm);
        return made.Points.Length < Points.Length * worth ? made : this;
    }

    /// <summary>
    /// Tells for each point whether it belongs to a rope or the like, thinner than a pixel, of which only dots would be left.
    /// </summary>
    bool[] Threads(float pixel)
    {
        var (pieces, width) = (Pieces(), new float[Points.Length]);
        for (var i = 0; i < Triangles.Length; i += 3)
        {
            var (a, b, c) = (Points[Triangles[i]].Position, Points[Triangles[i + 1]].Position, Points[Triangles[i + 2]].Position);
            var longest = MathF.Max(Vector3.Distance(a, b), MathF.Max(Vector3.Distance(b, c), Vector3.Distance(c, a)));
            ref var widest = ref width[pieces[Triangles[i]]];
            widest = MathF.Max(widest, Vector3.Cross(b - a, c - b).Length() / MathF.Max(longest, 1e-6f));
        }
        return [.. pieces.Select(piece => width[piece] < pixel)];
    }

    /// <summary>The same for what a figure holds, such as a blade or a staff: flattened, it would be dots from some sides.</summary>
    bool[] Sticks()
    {
        var sticks = new bool[Points.Length];
        foreach (var piece in Pieces().Index().GroupBy(point => point.Item, point => point.Index))
        {
            Vector3 At(int point) => Points[point].Position;
            var from = At(piece.MaxBy(point => Vector3.Distance(At(point), At(piece.Key))));
            var way = At(piece.MaxBy(point => Vector3.Distance(At(point), from))) - from;
            var aside = piece.Max(point => Vector3.Cross(At(point) - from, way).Length()) / MathF.Max(way.Length(), 1e-6f);
            if (aside * slender < way.Length()) foreach (var point in piece) sticks[point] = true;
        }
        return sticks;
    }

    /// <summary>Whatever hangs together is known by one of its points.</summary>
    int[] Pieces()
    {
        var (piece, places) = (new int[Points.Length], new Dictionary<Vector3, int>(Points.Length / 2));
        for (var i = 0; i < piece.Length; i++)
            if (!places.TryGetValue(Points[i].Position, out piece[i])) places[Points[i].Position] = piece[i] = i;
        int Piece(int point)
        {
            while (piece[point] != point) point = piece[point] = piece[piece[point]];
            return point;
        }
        for (var i = 0; i < Triangles.Length; i += 3)
            piece[Piece(Triangles[i])] = piece[Piece(Triangles[i + 1])] = Piece(Triangles[i + 2]);
        return [.. piece.Select((_, point) => Piece(point))];
    }
}
