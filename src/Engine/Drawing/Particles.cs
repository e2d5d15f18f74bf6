using System.Numerics;

namespace Velmora.Engine;

/// <summary>
/// Throws many small pictures that live for a moment. Lengths are those of its node: metres in a scene, canvas units on a page.
/// Where two numbers stand, each particle takes one between them.
/// </summary>
[Scripted]
public sealed class Particles : Renderer
{
    struct Particle
    {
        public Vector3 Place, Way;
        public float Age, Life, Size, Turn, Spin;
    }

    const int most = 2000;

    Particle[] alive = new Particle[16];
    int count;
    float time, owed;
    bool hasBurst;
    Random random = new(0);
    Bounds bounds;

    public Stamp Stamp { get; set; }
    /// <summary>How many come in a second, and how many at once at the start.</summary>
    public float Rate { get; set; }
    public int Burst { get; set; }
    /// <summary>Seconds until the first one, and seconds in which more come.</summary>
    public float Delay { get; set; }
    public float Duration { get; set; } = 1;
    public bool Loops { get; set; }
    public Vector2 Life { get; set; } = new(0.5f, 1);

    /// <summary>Where they begin, how far around that, and whether only at that distance.</summary>
    public Vector3 Place { get; set; }
    public float Radius { get; set; }
    public bool Rim { get; set; }
    /// <summary>Where they go; the spread is the angle around it in degrees, 180 is everywhere.</summary>
    public Vector3 Direction { get; set; } = Vector3.UnitY;
    public float Spread { get; set; } = 30;
    public Vector2 Speed { get; set; }
    /// <summary>How much faster they fall each second.</summary>
    public float Gravity { get; set; }
    /// <summary>The share of their speed that the air takes in a second.</summary>
    public float Drag { get; set; }
    /// <summary>They move along with the node instead of staying behind.</summary>
    public bool Follows { get; set; }

    public Vector2 Size { get; set; } = Vector2.One;
    /// <summary>By how much the size is multiplied at the start and at the end of a life.</summary>
    public Vector2 Grow { get; set; } = Vector2.One;
    /// <summary>In degrees, and in degrees a second.</summary>
    public Vector2 Tilt { get; set; }
    public Vector2 Spin { get; set; }
    /// <summary>They lie along their way and are this many times as long as wide.</summary>
    public float Stretch { get; set; }
    /// <summary>They lie on the ground instead of facing the viewer.</summary>
    public bool Flat { get; set; }
    public Colour Colour { get; set; } = Colour.White;
    public Colour? EndColour { get; set; }
    /// <summary>0 covers what lies behind, 1 only adds light.</summary>
    public float Glow { get; set; }
    public Timing Timing { get; set; }

    /// <summary>It throws or still has some in the air.</summary>
    public bool IsPlaying { get; private set; }
    public bool IsPaused { get; private set; }
    public override Bounds Bounds => bounds;

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Clear();
        Play();
    }

    /// <summary>Goes on after a pause, otherwise begins.</summary>
    public void Play()
    {
        if (!IsPaused) { (time, owed, hasBurst) = (0, 0, false); random = new(Node.Name.Length * 31 + Node.Index); }
        (IsPlaying, IsPaused) = (true, false);
    }
    public void Pause() => IsPaused = IsPlaying;
    /// <summary>No new ones come; those in the air end by themselves.</summary>
    public void Stop() => (time, IsPaused) = (float.PositiveInfinity, false);
    public void Clear() => count = 0;
    /// <summary>Those in the air.</summary>
    public int Count => count;

    protected override void OnFixedStep() { if (Timing == Timing.Fixed) Advance(Clock.Delta); }
    protected override void OnAnimate()
    {
        if (Timing == Timing.Scaled) Advance(Clock.Delta); else if (Timing == Timing.Real) Advance(Clock.RealDelta);
    }

    /// <summary>Moves it on by a time without starting over.</summary>
    public void Advance(float seconds)
    {
        if (!IsPlaying || IsPaused || seconds <= 0) return;
        Move(seconds);
        time += seconds;
        if (Loops && time < float.PositiveInfinity && time >= Delay + Duration)
            (time, hasBurst) = (Delay + (time - Delay) % Math.Max(Duration, 1e-3f), false);
        if (time >= Delay && time < float.PositiveInfinity)
        {
            if (!hasBurst) { hasBurst = true; Throw(Burst); }
            if (time < Delay + Duration) owed += Rate * seconds;
            Throw((int)owed);
            owed -= (int)owed;
        }
        IsPlaying = count > 0 || time < Delay + Duration;
        Measure();
    }

    void Move(float seconds)
    {
        var drag = MathF.Max(0, 1 - Drag * seconds);
        var fall = new Vector3(0, -Gravity * seconds, 0);
        for (var i = count - 1; i >= 0; i--)
        {
            ref var particle = ref alive[i];
            particle.Age += seconds;
            if (particle.Age >= particle.Life) { particle = alive[--count]; continue; }
            particle.Way = particle.Way * drag + fall;
            particle.Place += particle.Way * seconds;
            particle.Turn += particle.Spin * seconds;
        }
    }

    void Throw(int more)
    {
        more = Math.Min(more, most - count);
        if (more <= 0) return;
        if (count + more > alive.Length) Array.Resize(ref alive, Math.Max(count + more, alive.Length * 2));
        var place = Follows ? Matrix4x4.Identity : Node.WorldMatrix;
        var scale = Follows ? 1 : MathF.Abs(Node.Scale.X);
        for (; more > 0; more--)
        {
            var way = Somewhere();
            var around = Somewhere(everywhere: true) * Radius * (Rim ? 1 : MathF.Cbrt(Roll()));
            if (Flat) around.Y = 0;
            alive[count++] = new()
            {
                Place = Vector3.Transform(Place + around, place), Way = Vector3.TransformNormal(way, place) * Between(Speed),
                Life = MathF.Max(Between(Life), 0.01f), Size = Between(Size) * scale, Turn = Between(Tilt) * MathF.PI / 180,
                Spin = Between(Spin) * MathF.PI / 180,
            };
        }
    }

    float Roll() => random.NextSingle();
    float Between(Vector2 range) => range.X + (range.Y - range.X) * Roll();

    Vector3 Somewhere(bool everywhere = false)
    {
        var widest = everywhere ? -1 : MathF.Cos(Math.Clamp(Spread, 0, 180) * MathF.PI / 180);
        var up = 1 - Roll() * (1 - widest);
        var (sin, cos) = MathF.SinCos(Roll() * MathF.Tau);
        var flat = MathF.Sqrt(MathF.Max(0, 1 - up * up));
        var way = new Vector3(cos * flat, up, sin * flat);
        return everywhere ? way : Vector3.Transform(way,
            Engine.Turn.Towards(Direction, Vector3.UnitY) * Quaternion.CreateFromAxisAngle(Vector3.UnitX, MathF.PI / 2));
    }

    void Measure()
    {
        if (count == 0) { bounds = default; return; }
        var (low, high, size) = (alive[0].Place, alive[0].Place, 0f);
        for (var i = 0; i < count; i++)
            (low, high, size) = (Vector3.Min(low, alive[i].Place), Vector3.Max(high, alive[i].Place), MathF.Max(size, alive[i].Size));
        size *= MathF.Max(Grow.X, Grow.Y) * MathF.Max(1, Stretch);
        bounds = new(low - new Vector3(size), high + new Vector3(size));
        if (Follows) bounds = bounds.Moved(Node.WorldMatrix);
    }

    internal override void Draw(Quads quads, in Eye eye)
    {
        var from = Stamps.Place(Stamp);
        var end = EndColour ?? Colour.Fade(0);
        // They go with the page that they belong to.
        var shown = 1f;
        for (var around = Node; around is not null; around = around.Parent) if (around.Get<Group>() is { } group) shown *= group.Alpha;
        var (place, scale) = (Node.WorldMatrix, Follows ? MathF.Abs(Node.Scale.X) : 1);
        for (var i = 0; i < count; i++)
        {
            ref readonly var particle = ref alive[i];
            var share = particle.Age / particle.Life;
            var half = particle.Size * scale * (Grow.X + (Grow.Y - Grow.X) * share) / 2;
            var middle = Follows ? Vector3.Transform(particle.Place, place) : particle.Place;
            // Pages are seen straight from the front, where a thing on the ground would be a line.
            var (right, up) = !Flat ? (eye.Right, eye.Up) : (Vector3.UnitX, eye.HasPerspective ? Vector3.UnitZ : Vector3.UnitY * 0.35f);
            if (Stretch > 0)
            {
                var way = Follows ? Vector3.TransformNormal(particle.Way, place) : particle.Way;
                var seen = way - eye.Forward * Vector3.Dot(way, eye.Forward);
                up = seen.LengthSquared() > 1e-8f ? Vector3.Normalize(seen) : up;
                right = Vector3.Cross(up, eye.Forward) * half;
                up *= half * Stretch;
            }
            else
            {
                var (sin, cos) = MathF.SinCos(particle.Turn);
                (right, up) = ((right * cos + up * sin) * half, (up * cos - right * sin) * half);
            }
            // They keep their colour for long and change it at the end.
            var colour = Colour.Mix(end, share * share);
            quads.Add(middle - right + up, middle + right + up, middle - right - up, middle + right - up, from,
                Quads.Blend(new(colour.R, colour.G, colour.B, colour.A * shown), Glow));
        }
    }
}
