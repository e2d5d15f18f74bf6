using System.Numerics;

namespace Velmora.Game;

/// <summary>What is seen of a duelling ship: she rides the waves, starts back from her own shots, rolls under those of others, and comes apart.</summary>
public sealed class DuelShip : Component
{
    const float length = 15, swell = 4.5f, fall = 1.3f, gravity = 70, closing = 13, leans = 9;

    SeaBattleShipCtrl ship = null!;
    SeaBattleConfig config = null!;
    Sea? sea;
    Helm? helm;
    Vector3 berth;
    Node? model;
    Node[] masts = [];
    Vector3[] guns = [];
    float halfWidth = 2, edge = 1.5f, size = 1;
    float sinceShot = 9, sinceHit = 9, sinking = -1;
    int shown;

    /// <summary>Her model has come; whoever waits can go on.</summary>
    public bool IsLoaded { get; private set; }
    int Away => ship.Side == 0 ? 1 : -1;
    /// <summary>Towards the other ship.</summary>
    public Vector3 Across => Node.Right * Away;

    public static DuelShip Launch(SeaBattleShipCtrl ship, SeaBattleConfig config, Node field, Sea? sea, Vector3 berth)
    {
        var seen = new Node(ship.Side == 0 ? "left" : "right", field) { LocalPosition = berth }.Add(new DuelShip { ship = ship, config = config, sea = sea, berth = berth });
        Load.Many("ships", [ShipItem.Form(ship.ShipModel), ship.ShipModel + "_battle"], under: seen.Node).For(seen, parts => seen.Arrive(parts?[0], parts?[1]));
        return seen;
    }

    void Arrive(Node? made, Node? battery)
    {
        IsLoaded = true;
        if (made is null) return;
        model = made;
        masts = [.. made.Children.Where(child => child.Name.StartsWith("mast", StringComparison.Ordinal))];
        guns = [.. battery?.Find("guns")?.Children.Select(gun => gun.LocalPosition) ?? []];
        if (made.Find("hull")?.Get<Prop>()?.SharedMesh?.Bounds is { } hull)
        {
            // Large ships are a little larger than small ones.
            size = length / hull.Size.Z * MathF.Pow(hull.Size.Z / 18, 0.3f);
            (halfWidth, edge) = (guns.Select(gun => MathF.Abs(gun.X)).DefaultIfEmpty(hull.Size.X / 2).Max() * 0.75f * size, guns.Select(gun => gun.Y).DefaultIfEmpty(1).First() * size);
        }
        made.LocalScale = new(size);
    }

    /// <summary>The guns take turns.</summary>
    public Vector3 Muzzle(int shot)
    {
        if (guns.Length == 0) return Node.Position + Across * halfWidth + Vector3.UnitY * edge;
        var gun = guns[shot % guns.Length] * size;
        return Vector3.Transform(gun with { X = MathF.Abs(gun.X) * Away }, Node.WorldMatrix);
    }

    /// <summary>Where a shot of the other ship comes down: on her side, or in the water before her.</summary>
    public Vector3 Target(int shot, bool misses)
    {
        // The same shot has the same aim, whoever asks.
        var luck = new Random(shot * 7919 + ship.Side);
        var along = (luck.NextSingle() - 0.5f) * length * (misses ? 1.1f : 0.62f);
        return misses
            ? Vector3.Transform(new((halfWidth + 1.5f + luck.NextSingle() * 4) * Away, 0, along), Node.WorldMatrix) with { Y = sea?.Node.Position.Y ?? 0 }
            : Vector3.Transform(new(halfWidth * Away, edge * (0.5f + luck.NextSingle() * 1.1f), along), Node.WorldMatrix);
    }

    /// <summary>She is still so far behind her place.</summary>
    public void Come(float behind) => late = behind;
    float late;

    public void Recoil() => sinceShot = 0;
    public void Shake()
    {
        sinceHit = 0;
        if (model is null || ship.CurrentDamagedPhase <= shown) return;
        shown = ship.CurrentDamagedPhase;
        DuelEffects.Burning(Node, new(0, edge * 1.6f, shown == 1 ? -2.5f : 2), flames: shown == 2);
        // The last mast stays until she sinks.
        if (masts.Length >= 4 - shown || shown == 2 && masts.Length > 1) Fell(masts[shown == 2 ? ^1 : 0], Away);
        else if (shown == 2) Fell(masts.ElementAtOrDefault(0), Away);
    }

    void Fell(Node? mast, int way) { if (mast.IsAlive() && mast.Get<FallingMast>() is null) mast.Add(new FallingMast { Way = way }); }

    public void Sink()
    {
        sinking = 0;
        foreach (var mast in masts) Fell(mast, -Away);
        DuelEffects.Burning(Node, new(0, edge * 1.6f, -4), flames: true);
        // The rest of her powder goes too.
        foreach (var along in (float[])[-5, 0, 4]) DuelEffects.Hit(Node.Parent!, Vector3.Transform(new(0, edge * 1.8f, along), Node.WorldMatrix), Vector3.UnitY);
    }

    protected override void OnFrame()
    {
        var step = Clock.Delta;
        (sinceShot, sinceHit) = (sinceShot + step, sinceHit + step);
        var (bow, stern, here) = (Water(swell), Water(-swell), Water(0));
        var sway = MathF.Sin(Clock.Now * 0.9f + ship.Side * 2) * 1.8f;
        // A push at once, then slowly back.
        float Jolt(float since, float strength, float fadeIn) => since < fadeIn ? strength * since / fadeIn : strength * MathF.Exp(-(since - fadeIn) * 5);
        var back = Jolt(sinceShot, config.recoil, config.recoilFadeinTime);
        // She leans out of a turn.
        var heel = ship.Side == 0 ? (helm ??= Node.Parent!.Need<Helm>()).Turn * leans : 0;
        var roll = Jolt(sinceHit, config.hitStrength, config.hitFadeinTime) * MathF.Cos(MathF.Max(sinceHit - config.hitFadeinTime, 0) * 7) - back * 2;
        var (deep, list) = (0f, 0f);
        if (sinking >= 0)
        {
            sinking += step;
            (deep, list) = (sinking * sinking * 0.28f, MathF.Min(sinking * 12, 48));
        }
        Node.LocalPosition = berth + new Vector3(-back * Away, (bow + stern + here) / 3 - deep, -late);
        Node.LocalAngles = new(MathF.Atan2(stern - bow, swell * 2) * 57.3f - list * 0.5f, closing * Away, sway + heel + (roll + list) * Away);
    }

    float Water(float along)
    {
        if (sea is not { IsAlive: true }) return 0;
        var place = Node.Parent!.Position + Node.Forward * along + Node.Parent.Right * berth.X;
        return sea.HeightAt(place.X, place.Z) - sea.Node.Position.Y;
    }

    /// <summary>A mast that has been shot through goes overboard.</summary>
    sealed class FallingMast : Component
    {
        float angle, speed = 6;
        public int Way { get; init; }

        protected override void OnFrame()
        {
            speed += gravity * Clock.Delta * fall;
            angle = MathF.Min(angle + speed * Clock.Delta, 97);
            Node.LocalAngles = new(-angle * 0.12f, 0, -angle * Way);
            if (angle < 97) return;
            DuelEffects.Splash(Node.Parent!.Parent!.Parent!, (Node.Position + Node.Up * 9) with { Y = 0 });
            Enabled = false;
        }
    }
}
