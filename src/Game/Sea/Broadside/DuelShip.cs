using System.Numerics;

namespace Velmora.Game;

/// <summary>
/// What is seen of a duelling ship: she rides the waves, starts back from her own shots, rolls under those of others, and comes apart.
/// </summary>
public sealed class DuelShip : Component
{
    const float length = 15, fall = 1.3f, gravity = 70, closing = 13;

    SeaBattleShipCtrl ship = null!;
    SeaBattleConfig config = null!;
    Sea? sea;
    RigidBody body = null!;
    Vector3 berth;
    Node? model;
    Node[] masts = [];
    Vector3[] guns = [];
    float halfWidth = 2, edge = 1.5f, size = 1;
    float sinceShot = 9, sinceHit = 9;
    int shown;

    /// <summary>Her model has come; whoever waits can go on.</summary>
    public bool IsLoaded { get; private set; }
    /// <summary>What she floats with; the player's own ship is steered too.</summary>
    public Boyancy Float { get; private set; } = null!;
    int Away => ship.Side == 0 ? 1 : -1;
    /// <summary>Towards the other ship.</summary>
    public Vector3 Across => Node.Right * Away;

    public static DuelShip Launch(SeaBattleShipCtrl ship, SeaBattleConfig config, Node field, Sea? sea, Vector3 berth)
    {
        var seen = new Node(ship.Side == 0 ? "left" : "right", field) { LocalPosition = berth }.Add(new DuelShip
        {
            ship = ship, config = config, sea = sea, berth = berth,
        });
        seen.Swim(sea);
        Load.Many("ships", [ShipItem.Form(ship.ShipModel), ship.ShipModel + "_battle"], under: seen.Node).For(seen,
            parts => seen.Arrive(parts?[0], parts?[1]));
        return seen;
    }

    void Swim(Sea? sea)
    {
        const float hurry = 3, heel = -2;
        // The sea carries her on, so the helm only lets her lean, out of the turn.
        Float = Boyancy.Launch(Node, new(4, 3, 11), sea, ship.Side == 1 ? new Boyancy() : new BoatController
        {
            m_accelerationFactor = 0, m_turningFactor = 0, m_accelerationTorqueFactor = hurry, m_turningTorqueFactor = heel,
        });
        body = Node.Need<RigidBody>();
        if (Float is BoatController boat) Load.Asset<Sound>("res/fight-sound", "Audio_Sea").For(this, rush =>
        {
            if (MusicMgr.Instance is not { MuteSound: false } music || rush is null) return;
            boat.m_boatAudioSource = Node.Add(new SoundSource { Sound = rush, Loop = true, Volume = music.SoundVolume });
        });
    }

    void Arrive(Node? made, Node? battery)
    {
        IsLoaded = true;
        if (made is null) return;
        model = made;
        made.Add(new ShipInWind());
        masts = [.. made.Children.Where(child => child.Name.StartsWith("mast", StringComparison.Ordinal))];
        guns = [.. battery?.Find("guns")?.Children.Select(gun => gun.LocalPosition) ?? []];
        if (made.Find("hull")?.Get<Prop>()?.SharedMesh?.Bounds is { } hull)
        {
            // Large ships are a little larger than small ones.
            size = length / hull.Size.Z * MathF.Pow(hull.Size.Z / 18, 0.3f);
            (halfWidth, edge) = (guns.Select(gun => MathF.Abs(gun.X)).DefaultIfEmpty(hull.Size.X / 2).Max() * 0.75f * size,
                guns.Select(gun => gun.Y).DefaultIfEmpty(1).First() * size);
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
            ? Vector3.Transform(new((halfWidth + 1.5f + luck.NextSingle() * 4) * Away, 0, along),
                Node.WorldMatrix) with { Y = sea?.Node.Position.Y ?? 0 }
            : Vector3.Transform(new(halfWidth * Away, edge * (0.5f + luck.NextSingle() * 1.1f), along), Node.WorldMatrix);
    }

    /// <summary>She is still so far behind her place.</summary>
    public void Come(float behind) => late = behind;
    float late;

    public void Recoil()
    {
        const float kick = 0.12f;
        sinceShot = 0;
        body.AngularVelocity -= Node.Forward * kick * Away;
    }
    public void Shake()
    {
        sinceHit = 0;
        if (model is null || ship.CurrentDamagedPhase <= shown) return;
        shown = ship.CurrentDamagedPhase;
        DuelEffects.Burning(Node, new(0, edge * 1.6f, shown == 1 ? -2.5f : 2), flames: shown == 2);
        // The last mast stays until she sinks.
        if (masts.Length >= 4 - shown) Fell(masts[shown == 2 ? ^1 : 0], Away);
    }

    void Fell(Node? mast, int way) { if (mast.IsAlive() && mast.Get<FallingMast>() is null) mast.Add(new FallingMast { Way = way }); }

    public void Sink()
    {
        Float.Sink(true);
        foreach (var mast in masts) Fell(mast, -Away);
        DuelEffects.Burning(Node, new(0, edge * 1.6f, -4), flames: true);
        // The rest of her powder goes too.
        foreach (var along in (float[])[-5, 0, 4])
            DuelEffects.Hit(Node.Parent!, Vector3.Transform(new(0, edge * 1.8f, along), Node.WorldMatrix), Vector3.UnitY);
    }

    /// <summary>The water moves her up and down, and lets her nod and roll. Where she sails, the duel decides.</summary>
    protected override void OnFrame()
    {
        (sinceShot, sinceHit) = (sinceShot + Clock.Delta, sinceHit + Clock.Delta);
        // A push at once, then slowly back.
        var back = sinceShot < config.recoilFadeinTime ? config.recoil * sinceShot / config.recoilFadeinTime
            : config.recoil * MathF.Exp((config.recoilFadeinTime - sinceShot) * 5);
        Node.LocalPosition = new(berth.X - back * Away, Node.LocalPosition.Y, berth.Z - late);
        var angles = Node.LocalAngles;
        // The water rights her after a hit.
        var roll = MathF.IEEERemainder(angles.Z, 360) * Away;
        if (sinceHit < config.hitFadeinTime) angles.Z = MathF.Max(roll, config.hitStrength * sinceHit / config.hitFadeinTime) * Away;
        Node.LocalAngles = angles with { Y = closing * Away };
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
