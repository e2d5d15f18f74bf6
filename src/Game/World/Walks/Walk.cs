using System.Numerics;

namespace Velmora.Game;

/// <summary>Somebody on his way along a path.</summary>
sealed class Walk(Node who)
{
    // How many metres a second his feet carry him when they run as quickly as they can.
    const float turning = 15, running = 3.3f;

    readonly Animator? anim = who.Below<Animator>().FirstOrDefault();

    public PathBezier? Path { get; private set; }
    public bool Reverse { get; private set; }
    /// <summary>How much of the way lies behind him, from 0 to 1.</summary>
    public float Done { get; private set; }
    public bool Arrived => Done >= 1;
    /// <summary>He looks where he goes.</summary>
    public bool Turns { get; init; } = true;
    /// <summary>How far beside the path he goes.</summary>
    public Vector3 Beside { get; init; }

    public void Take(PathBezier path, bool reverse) => (Path, Reverse, Done) = (path, reverse, 0);

    public void Play(string state, float fade = 0.3f)
    {
        // Whoever wasn't seen for a while has begun anew.
        if (anim is not { IsAlive: true, Running: true } || (anim.IsFading ? anim.Next : anim.Current).Is(state)) return;
        anim.Speed = 1;
        anim.Fade(state, fade);
    }

    /// <returns>The percent of the path at which he is.</returns>
    public int Step(float seconds)
    {
        Done = Path!.PathTime > 0 ? Math.Min(Done + seconds / Path.PathTime, 1) : 1;
        var at = Path.GetNormalisedT(Reverse ? 1 - Done : Done);
        var way = Path.GetPathPosition(at) + Beside - who.Position;
        who.Position += way;
        if (Turns) Face(way, seconds);
        if (seconds > 0) Pace(way.Length() / seconds);
        return (int)(at * 100);
    }

    /// <summary>Moves his feet as quickly as he gets on, in metres a second, so that they don't slide.</summary>
    public void Pace(float speed)
    {
        if (anim is { IsAlive: true } && anim.Current.Is("Run")) anim.Speed = Math.Clamp(speed / running, 0.3f, 1);
    }

    /// <summary>Turns towards something, without leaning.</summary>
    public void Face(Vector3 way, float seconds)
    {
        if (way.X == 0 && way.Z == 0) return;
        var wanted = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.Atan2(way.X, way.Z));
        who.Rotation = Quaternion.Slerp(who.Rotation, wanted, Math.Min(seconds * turning, 1));
    }

    /// <summary>Lets him dissolve, down to 0.</summary>
    public void Fade(float left)
    {
        foreach (var body in who.Below<Figure>())
        {
            body.Material.Set("_BeDead", left < 1 ? 1f : 0);
            body.Material.Set("_Color", body.Material.Colour("_Color") with { W = left });
        }
    }

    public void Show(bool visible) { foreach (var part in who.Below<Renderer>()) part.Enabled = visible; }
}
