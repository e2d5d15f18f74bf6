using System.Numerics;

namespace Velmora.Game;

/// <summary>Fire, smoke, water and wood of a cannon duel. Weak machines see less of each.</summary>
static class DuelEffects
{
    static readonly Colour powder = new(0.98f, 0.95f, 0.90f, 0.85f), gone = new(0.9f, 0.9f, 0.95f, 0),
        soot = new(0.20f, 0.18f, 0.22f, 0.75f), foam = new(0.95f, 1, 1, 0.95f),
        flame = new(1, 0.72f, 0.25f), ember = new(0.95f, 0.25f, 0.08f, 0), wood = new(0.62f, 0.42f, 0.26f),
        iron = new(0.10f, 0.09f, 0.13f);

    static bool IsWeak => GameSettings.Instance.GraphicLevel == GameSettings.GraphicLevelLow;
    static int Some(int count) => IsWeak ? (count + 1) / 2 : count;

    static Node Moment(Node under, Vector3 place, float seconds, params ReadOnlySpan<Particles> parts)
    {
        var node = new Node("moment", under, active: false) { Position = place };
        foreach (var (i, part) in parts.ToArray().Index()) new Node($"part{i}", node).Add(part);
        node.Active = true;
        node.Add(new AutoDestroyObject { time = seconds });
        return node;
    }

    public static void Muzzle(Node under, Vector3 place, Vector3 way) => Moment(under, place, 2.2f,
        new Particles { Stamp = Stamp.Flash, Burst = 1, Duration = 0.05f, Life = new(0.12f), Size = new(3.2f), Colour = flame, Glow = 1 },
        new Particles
        {
            Stamp = Stamp.Spark, Burst = Some(8), Duration = 0.05f, Life = new(0.2f, 0.5f), Size = new(0.12f, 0.25f), Speed = new(8, 16),
            Direction = way, Spread = 22, Colour = flame, Glow = 1, Gravity = 6, Stretch = 3,
        },
        new Particles
        {
            Stamp = Stamp.Smoke, Burst = Some(9), Duration = 0.05f, Life = new(0.9f, 1.9f), Size = new(0.9f, 1.7f), Grow = new(0.5f, 2.2f),
            Speed = new(2, 9), Direction = way, Spread = 20, Drag = 2.6f, Gravity = -0.6f, Colour = powder, EndColour = gone,
            Spin = new(-40, 40), Tilt = new(0, 360),
        });

    public static void Hit(Node under, Vector3 place, Vector3 back) => Moment(under, place, 2.4f,
        new Particles { Stamp = Stamp.Flash, Burst = 1, Duration = 0.05f, Life = new(0.16f), Size = new(3.4f), Colour = flame, Glow = 1 },
        new Particles
        {
            Stamp = Stamp.Square, Burst = Some(16), Duration = 0.05f, Life = new(0.7f, 1.4f), Size = new(0.1f, 0.24f), Stretch = 3.5f,
            Speed = new(5, 13), Direction = Vector3.Normalize(back + Vector3.UnitY * 1.3f), Spread = 48, Gravity = 15,
            Colour = wood, EndColour = wood,
        },
        new Particles
        {
            Stamp = Stamp.Smoke, Burst = Some(6), Duration = 0.05f, Life = new(0.7f, 1.5f), Size = new(0.9f, 1.6f), Grow = new(0.6f, 2),
            Speed = new(1, 4), Direction = back, Spread = 60, Drag = 2, Gravity = -1, Colour = soot, EndColour = gone, Tilt = new(0, 360),
        });

    public static void Splash(Node under, Vector3 place) => Moment(under, place, 2.2f,
        new Particles
        {
            Stamp = Stamp.Drop, Burst = Some(18), Duration = 0.05f, Life = new(0.7f, 1.2f), Size = new(0.25f, 0.6f), Stretch = 2.2f,
            Speed = new(6, 12.5f), Spread = 17, Gravity = 17, Colour = foam, EndColour = foam,
        },
        new Particles
        {
            Stamp = Stamp.Smoke, Burst = Some(5), Duration = 0.05f, Life = new(0.6f, 1), Size = new(1, 1.8f), Grow = new(0.5f, 1.8f),
            Speed = new(2, 6), Spread = 20, Drag = 2, Gravity = 2, Colour = foam, EndColour = gone,
        },
        new Particles
        {
            Stamp = Stamp.Ring, Burst = 2, Duration = 0.3f, Life = new(1.1f), Size = new(3.4f), Grow = new(0.2f, 1.6f), Flat = true,
            Place = new(0, 0.15f, 0), Colour = foam, EndColour = gone,
        });

    /// <summary>Smoke that stays with a hurt ship, and flames when she is hurt badly.</summary>
    public static Node Burning(Node on, Vector3 place, bool flames)
    {
        var node = new Node("burning", on, active: false) { LocalPosition = place };
        new Node("smoke", node).Add(new Particles
        {
            Stamp = Stamp.Smoke, Loops = true, Rate = Some(7), Life = new(1.2f, 2.4f), Size = new(0.8f, 1.5f), Grow = new(0.5f, 2.4f),
            Speed = new(1.5f, 3), Direction = new(0.1f, 1, -0.7f), Spread = 14, Colour = soot, EndColour = gone,
            Spin = new(-30, 30), Tilt = new(0, 360),
        });
        if (flames) new Node("flames", node).Add(new Particles
        {
            Stamp = Stamp.Flame, Loops = true, Rate = Some(12), Life = new(0.35f, 0.7f), Size = new(0.7f, 1.3f), Grow = new(1, 0.3f),
            Radius = 0.6f, Speed = new(1, 2.4f), Spread = 12, Colour = flame, EndColour = ember, Glow = 0.8f,
        });
        node.Active = true;
        return node;
    }

    /// <summary>A ball, with the smoke that it draws behind itself.</summary>
    public static Node Ball(Node under, bool special)
    {
        var ball = new Node("ball", under);
        new Node("iron", ball).Add(new Board
        {
            Stamp = Stamp.Disc, Size = new(special ? 0.95f : 0.62f), Colour = special ? flame : iron, FacesViewer = true,
        });
        new Node("shine", ball).Add(new Board
        {
            Stamp = Stamp.Dot, Size = new(0.26f), Place = new(0.1f, 0.12f, 0), Colour = powder, Glow = 0.6f, FacesViewer = true,
        });
        ball.Add(new Trail
        {
            Life = special ? 0.5f : 0.32f, Width = special ? 0.9f : 0.5f, Colour = special ? flame : powder, Glow = special ? 0.8f : 0.25f,
        });
        return ball;
    }
}
