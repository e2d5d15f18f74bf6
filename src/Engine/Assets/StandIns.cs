using System.Numerics;

namespace Velmora.Engine;

/// <summary>
/// Neutral things in the place of assets that nobody has made yet, so that the game can be played meanwhile. Nothing stands in until a
/// rule says so: a program that is being developed has rules, others and tests live with what is missing.
/// </summary>
public static class StandIns
{
    static readonly List<(Type Kind, string Packages, Func<string, Asset?> Make)> rules = [];

    /// <summary>Lets something stand in for assets of a kind that packages lack whose names begin like this.</summary>
    public static void Add<T>(string packages, Func<string, T?> make) where T : Asset
    {
        lock (rules) rules.Add((typeof(T), packages, make));
    }
    public static void Clear() { lock (rules) rules.Clear(); }

    /// <summary>What stands in for an asset; null when nothing does.</summary>
    public static Asset? For(Type kind, string package, string asset)
    {
        Func<string, Asset?>? make;
        lock (rules)
            make = rules.Find(rule => rule.Kind == kind && package.StartsWith(rule.Packages, StringComparison.OrdinalIgnoreCase)).Make;
        if (make is null) return null;
        var name = Path.GetFileNameWithoutExtension(asset);
        if (make(name) is not { } made) return null;
        Journal.WarnOnce($"{package} lacks {kind.Name} \"{asset}\"; something neutral stands in");
        made.Name = name;
        return made;
    }

    /// <summary>A figure without a face that can be in these states.</summary>
    public static Node Figure(string name, IEnumerable<string> states)
    {
        var root = Node.Template(name);
        var colour = Colour(name);
        Node Part(string part, Vector3 place, Vector3 size)
        {
            var node = new Node(part, root) { LocalPosition = place };
            node.Add(new Prop { SharedMesh = Ball(size, colour) });
            return node;
        }
        Part("Body", new(0, 0.5f, 0), new(0.28f, 0.5f, 0.22f));
        Part("Head", new(0, 1.2f, 0), new(0.26f));
        foreach (var (part, side) in (ReadOnlySpan<(string, float)>)[("WeaponR", 0.35f), ("WeaponL", -0.35f), ("Foot", 0)])
            new Node(part, root) { LocalPosition = new(side, side == 0 ? 0 : 0.6f, side == 0 ? 0 : 0.15f) };
        Motion Nod(string state) => new(state, 0.8f)
        {
            Loops = state.Contains("Idle") || state == "Run",
            Tracks = [new ValueTrack("Head", "LocalPosition.Y", new(0, new(1.2f)),
                new(0.2f, new(state.Contains("Idle") ? 1.22f : 1.35f), Ease.Out), new(0.8f, new(1.2f), Ease.InOut))],
        };
        root.Add(new Animator { Controller = Controller.Of(states.Select(Nod)) });
        return root;
    }

    static Vector3 Colour(string name)
    {
        var hash = (uint)Controller.Hash(name);
        return new Vector3(hash & 255, hash >> 8 & 255, hash >> 16 & 255) / 255 * 0.5f + new Vector3(0.35f);
    }

    static Mesh Ball(Vector3 size, Vector3 colour)
    {
        const int sides = 14, rows = 9;
        var points = new List<Point>();
        var triangles = new List<int>();
        for (var row = 0; row <= rows; row++)
            for (var side = 0; side <= sides; side++)
            {
                var (up, out_) = (MathF.Cos(row * MathF.PI / rows), MathF.Sin(row * MathF.PI / rows));
                var (sin, cos) = MathF.SinCos(side * MathF.Tau / sides);
                var normal = new Vector3(cos * out_, up, sin * out_);
                points.Add(new(normal * size, Vector3.Normalize(normal / size), new(colour, 1), default));
                if (row == rows || side == sides) continue;
                int here = row * (sides + 1) + side, below = here + sides + 1;
                triangles.AddRange([here, here + 1, below, here + 1, below + 1, below]);
            }
        return new([.. points], [.. triangles]);
    }

    /// <summary>A short, soft tone.</summary>
    public static Sound Tone()
    {
        const int rate = 8000, count = 800;
        var file = new MemoryStream();
        var writer = new BinaryWriter(file);
        writer.Write("RIFF"u8); writer.Write(36 + count * 2); writer.Write("WAVEfmt "u8); writer.Write(16);
        writer.Write((short)1); writer.Write((short)1); writer.Write(rate); writer.Write(rate * 2); writer.Write((short)2);
        writer.Write((short)16);
        writer.Write("data"u8); writer.Write(count * 2);
        for (var i = 0; i < count; i++)
            writer.Write((short)(4000 * MathF.Sin(i * MathF.Tau * 440 / rate) * MathF.Sin(i * MathF.PI / count)));
        return new(file.ToArray());
    }
}
