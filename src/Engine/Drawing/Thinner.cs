using System.Numerics;

namespace Velmora.Engine;

/// <summary>
/// Takes points out of a mesh, first those that are missed least. What is left lies where it was, so that nothing tears:
/// points of several colours may share a place, and it is whole places that are moved onto their neighbours.
/// </summary>
sealed class Thinner
{
    // How much a wrong shade counts beside a wrong shape.
    const float shades = 0.2f;
    const uint colours = 0xffffff;

    /// <summary>What one mesh needed serves for the next one: made anew each time, it would grow the game by some 20 MB.</summary>
    static Thinner? idle;
    // Points that have been looked at since the last collection, and how many of them are worth one.
    static int seen;
    const int many = 30_000;

    Point[] points = [];
    Pull[] pulls = [];
    int[] triangles = [];
    // A place is known by the first point that lies there.
    int[] places = [];
    // The corners that meet at a place: the first one, and for each corner the next one there.
    int[] corners = [], others = [];
    // Apart, or a border would count for nothing beside large surfaces.
    Planes[] surfaces = [], borders = [];
    // How far those that were moved here may be from where other joints or shades would have them, in metres.
    float[] strayed = [];
    int[] changes = [];
    readonly PriorityQueue<(int From, int To, int Changes), float> steps = new();
    readonly Dictionary<Vector3, int> known = [];
    readonly Dictionary<(int, int, uint, uint), Vector3> edges = [];
    readonly Dictionary<int, int> become = [];
    bool bends;
    float allowed;
    bool[]? whole;

    /// <param name="tolerance">How far its surfaces and the borders of its colours may move, in metres.</param>
    /// <param name="whole">Points that stay as they are.</param>
    public static Mesh Thin(Mesh mesh, int[] triangles, float tolerance, bool[]? whole = null)
    {
        var thinner = Interlocked.Exchange(ref idle, null) ?? new();
        thinner.Work(mesh, triangles, tolerance, whole);
        var made = thinner.Made(mesh);
        idle = thinner;
        return made;
    }

    /// <summary>
    /// There is nothing more to do for now. Much is thinned when a place has just been read, and what both have left, some 30 MB, would
    /// stay for the next ten seconds. It is collected beside the game.
    /// </summary>
    public static void Rest()
    {
        idle = null;
        if (seen < many) return;
        seen = 0;
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);
    }

    void Work(Mesh mesh, int[] triangles, float tolerance, bool[]? whole)
    {
        (this.triangles, this.whole, allowed, bends) = (triangles, whole, tolerance * tolerance, mesh.Pulls is not null);
        var count = mesh.Points.Length;
        seen += count;
        mesh.Points.CopyTo(Room(ref points, count), 0);
        mesh.Pulls?.CopyTo(Room(ref pulls, count), 0);
        Room(ref places, count);
        Room(ref surfaces, count);
        Room(ref borders, count);
        Room(ref strayed, count);
        Room(ref changes, count);
        Room(ref corners, count).AsSpan(0, count).Fill(-1);
        Room(ref others, triangles.Length);
        known.Clear();
        known.EnsureCapacity(count);
        for (var i = 0; i < count; i++)
            if (!known.TryGetValue(points[i].Position, out places[i])) known[points[i].Position] = places[i] = i;
        Weigh();
        for (var i = 0; i < triangles.Length; i++)
            if (triangles[i] >= 0) Consider(places[triangles[i]], places[triangles[Next(i)]]);
        while (steps.TryDequeue(out var step, out _))
            if (changes[step.From] + changes[step.To] == step.Changes && !Folds(step.From, step.To)) Move(step.From, step.To);
    }

    static T[] Room<T>(ref T[] room, int count)
    {
        // The next mesh may need a little more.
        if (room.Length < count) room = new T[count + count / 4]; else Array.Clear(room, 0, count);
        return room;
    }

    void Meet(int place, int corner)
    {
        ref var end = ref corners[place];
        while (end >= 0) end = ref others[end];
        (end, others[corner]) = (corner, -1);
    }

    void Part(int place, int corner)
    {
        ref var link = ref corners[place];
        while (link != corner) link = ref others[link];
        link = others[corner];
    }

    static int Next(int corner) => corner % 3 == 2 ? corner - 2 : corner + 1;
    Vector3 At(int corner) => points[places[triangles[corner]]].Position;

    /// <summary>Tells every place the surfaces and the borders that meet there.</summary>
    void Weigh()
    {
        edges.Clear();
        for (var first = 0; first < triangles.Length; first += 3)
        {
            var (x, y, z) = (places[triangles[first]], places[triangles[first + 1]], places[triangles[first + 2]]);
            if (x == y || y == z || z == x) { triangles.AsSpan(first, 3).Fill(-1); continue; }
            var across = Vector3.Cross(At(first + 1) - At(first), At(first + 2) - At(first));
            var facing = across / MathF.Max(across.Length(), 1e-12f);
            for (var i = first; i < first + 3; i++)
            {
                Meet(places[triangles[i]], i);
                surfaces[places[triangles[i]]].Add(facing, At(i), across.Length());
                var (a, b, way) = (triangles[i], triangles[Next(i)], At(Next(i)) - At(i));
                var (one, other) = (points[a].Paint & colours, points[b].Paint & colours);
                // A colour that passes into another one does so where it did.
                if (one != other) Hold(places[a], places[b], way, Vector4.Distance(points[a].Colour, points[b].Colour));
                // Between two triangles of one colour there is no border.
                var edge = places[a] < places[b] ? (places[a], places[b], one, other) : (places[b], places[a], other, one);
                if (!edges.Remove(edge)) edges[edge] = Vector3.Cross(facing, way);
            }
        }
        foreach (var ((a, b, _, _), outwards) in edges) Hold(a, b, outwards, 1);
    }

    /// <summary>Two places are not to move along a way; the longer it is, the less.</summary>
    void Hold(int a, int b, Vector3 way, float strength)
    {
        var (direction, heavy) = (way / MathF.Max(way.Length(), 1e-12f), way.LengthSquared() * strength);
        borders[a].Add(direction, points[a].Position, heavy);
        borders[b].Add(direction, points[b].Position, heavy);
    }

    void Consider(int from, int to)
    {
        if (from == to || whole?[from] == true) return;
        var goal = points[to].Position;
        var cost = surfaces[from].Distance(surfaces[to], goal) + borders[from].Distance(borders[to], goal);
        if (cost < allowed) cost += MathF.Pow(Strays(from, to), 2);
        if (cost < allowed) steps.Enqueue((from, to, changes[from] + changes[to]), cost);
    }

    float Strays(int from, int to)
    {
        var way = Vector3.Distance(points[from].Position, points[to].Position);
        // How open a place is to the sky stands in the last byte.
        var shade = MathF.Abs((points[from].Paint >> 24) - (float)(points[to].Paint >> 24)) / 255 * shades;
        return strayed[from] + way * (bends ? MathF.Max(shade, pulls[from].Apart(pulls[to])) : shade);
    }

    /// <summary>Whether a triangle would turn over.</summary>
    bool Folds(int from, int to)
    {
        var goal = points[to].Position;
        for (var corner = corners[from]; corner >= 0; corner = others[corner])
        {
            if (There(corner, to) >= 0) continue;
            var (a, b, c) = (At(corner), At(Next(corner)), At(Next(Next(corner))));
            var (was, becomes) = (Vector3.Cross(b - a, c - a), Vector3.Cross(b - goal, c - goal));
            if (Vector3.Dot(was, becomes) <= 0.2f * was.Length() * becomes.Length()) return true;
        }
        return false;
    }

    /// <summary>The corner of the same triangle that lies at a place, or -1.</summary>
    int There(int corner, int place)
    {
        for (var i = 0; i < 3; i++, corner = Next(corner)) if (places[triangles[corner]] == place) return corner;
        return -1;
    }

    void Move(int from, int to)
    {
        strayed[to] = MathF.Max(strayed[to], Strays(from, to));
        surfaces[to].Add(surfaces[from]);
        borders[to].Add(borders[from]);
        become.Clear();
        for (var corner = corners[from]; corner >= 0; corner = others[corner])
            if (There(corner, to) is >= 0 and var other)
            {
                become[triangles[corner]] = triangles[other];
                var (second, third) = (Next(corner), Next(Next(corner)));
                Part(places[triangles[second]], second);
                Part(places[triangles[third]], third);
                triangles[corner] = triangles[second] = triangles[third] = -1;
            }
        for (int corner = corners[from], next; corner >= 0; corner = next)
        {
            next = others[corner];
            ref var point = ref triangles[corner];
            if (point < 0) continue;
            // A colour that isn't there yet comes along.
            if (!become.TryGetValue(point, out var now)) become[point] = now = point;
            point = now;
            Meet(to, corner);
        }
        foreach (var (point, now) in become)
        {
            if (point != now) continue;
            (points[point].Position, places[point]) = (points[to].Position, to);
            if (bends) pulls[point] = pulls[to];
        }
        changes[from] = int.MinValue / 2;
        changes[to]++;
        for (var corner = corners[to]; corner >= 0; corner = others[corner])
        {
            var neighbour = places[triangles[Next(corner)]];
            Consider(neighbour, to);
            Consider(to, neighbour);
        }
    }

    Mesh Made(Mesh from)
    {
        var (order, kept) = (new Dictionary<int, int>(), triangles.Where(corner => corner >= 0).ToArray());
        for (var i = 0; i < kept.Length; i++)
        {
            if (!order.TryGetValue(kept[i], out var place)) order[kept[i]] = place = order.Count;
            kept[i] = place;
        }
        return new([.. order.Keys.Select(i => points[i])], kept, bends ? [.. order.Keys.Select(i => pulls[i])] : null, from.Rest)
        {
            Name = from.Name,
        };
    }

    /// <summary>The sum of planes that tells for any point how far it lies from them.</summary>
    struct Planes
    {
        double xx, xy, xz, yy, yz, zz, x, y, z, one, weight;

        public void Add(Vector3 n, Vector3 through, float heavy)
        {
            double w = heavy, away = -Vector3.Dot(n, through);
            xx += w * n.X * n.X; xy += w * n.X * n.Y; xz += w * n.X * n.Z; yy += w * n.Y * n.Y; yz += w * n.Y * n.Z; zz += w * n.Z * n.Z;
            x += w * n.X * away; y += w * n.Y * away; z += w * n.Z * away; one += w * away * away; weight += w;
        }

        public void Add(in Planes other)
        {
            xx += other.xx; xy += other.xy; xz += other.xz; yy += other.yy; yz += other.yz; zz += other.zz;
            x += other.x; y += other.y; z += other.z; one += other.one; weight += other.weight;
        }

        /// <summary>The mean square of the distances of a point from these planes and from others.</summary>
        public readonly float Distance(in Planes others, Vector3 p) =>
            (float)(Math.Max(Squares(p) + others.Squares(p), 0) / Math.Max(weight + others.weight, 1e-30));

        readonly double Squares(Vector3 p) => xx * p.X * p.X + yy * p.Y * p.Y + zz * p.Z * p.Z + one
            + 2 * (xy * p.X * p.Y + xz * p.X * p.Z + yz * p.Y * p.Z + x * p.X + y * p.Y + z * p.Z);
    }
}
