using System.Collections;
using System.Numerics;

namespace Velmora.Game;

// What is seen of the duel: two ships on moving water, and a camera that flinches.
partial class SeaBattleCtrl : IDuelWatcher
{
    const float farAway = 70, comes = 1.9f, height = 4.2f, glow = 0.6f;
    static readonly Vector3 leftBerth = new(-8, 0, 1), rightBerth = new(8.6f, 0, 6), eyePlace = new(4.2f, 8.6f, 26),
        eyeGoal = new(-1, 3.9f, -3);

    SeaBattleField waters = null!;
    DuelShip left = null!, right = null!;
    Node? eye;
    float shake;
    // Until when the balls of each ship are special ones.
    readonly float[] glowing = new float[2];

    void MakeField()
    {
        var scene = World.Scenes.Active;
        Node? Root(string name) => scene.Roots.FirstOrDefault(root => root.Name == name);
        // The ships sail into the picture, away from the viewer.
        var carrier = new Node("field") { LocalAngles = new(0, 180, 0) };
        waters = carrier.Add(new SeaBattleField { Beside = Root("Near") });
        var water = scene.Roots.SelectMany(root => root.Below<Sea>()).FirstOrDefault();
        foreach (var part in new[] { water?.Node, Root("Far"), Root("Sky"), Root("CameraContainer") }) part?.SetParent(carrier);
        eye = Root("CameraContainer") is null ? carrier.Below<Camera>().FirstOrDefault()?.Node : null;
        left = DuelShip.Launch(LeftShip, Config, carrier, water, leftBerth);
        right = DuelShip.Launch(RightShip, Config, carrier, water, rightBerth);
        waters.Helm = left.Float as BoatController;
        left.Come(farAway);
        right.Come(farAway);
    }

    /// <summary>She overtakes whoever watches and takes her place.</summary>
    IEnumerator Arrives(DuelShip ship)
    {
        for (var time = 0f; time < comes; time += Clock.Delta)
        {
            var rest = 1 - time / comes;
            ship.Come(farAway * rest * rest * rest);
            yield return null;
        }
        ship.Come(0);
    }

    /// <summary>Nobody aims well in a hurry.</summary>
    IEnumerator TakeInSail()
    {
        const float time = 0.3f;
        var (fast, slow) = (waters.moveSpeed, Config.fieldFightingMoveSpeed);
        while (waters.moveSpeed > slow)
        {
            waters.moveSpeed = MathF.Max(waters.moveSpeed - (fast - slow) * Clock.Delta / time, slow);
            yield return null;
        }
    }

    protected override void OnLate()
    {
        if (eye is not { IsAlive: true }) return;
        shake = MathF.Max(shake - Clock.Delta * 2.2f, 0);
        var (time, strength) = (Clock.Swing, shake * shake);
        var sway = new Vector3(MathF.Sin(time * 0.31f) * 1.3f, MathF.Sin(time * 0.47f) * 0.35f, MathF.Sin(time * 0.23f) * 0.8f);
        var jolt = new Vector3(MathF.Sin(time * 71), MathF.Sin(time * 83), 0) * 0.55f * strength;
        eye.LocalPosition = eyePlace + sway + jolt;
        eye.LocalRotation = Turn.Towards(eyeGoal - eyePlace - sway + jolt * 0.6f, Vector3.UnitY);
    }

    DuelShip Seen(SeaBattleShipCtrl ship) => ship.Side == 0 ? left : right;

    void IDuelWatcher.Fired(SeaBattleShipCtrl ship, int gun, ShipAccuracyGrade grade)
    {
        var (from, to) = (Seen(ship), Seen(ship.Opponent));
        from.Recoil();
        shake = MathF.Max(shake, ship.Side == 0 ? 0.45f : 0.2f);
        DuelEffects.Muzzle(waters.Node, from.Muzzle(gun), from.Across);
        MusicMgr.Instance?.PlaySound("Audio_Cannon");
        Run(Fly(from.Muzzle(gun), to, gun, grade == ShipAccuracyGrade.Bad, ship.IsRaging || Duel.Time < glowing[ship.Side]));
    }

    IEnumerator Fly(Vector3 start, DuelShip target, int gun, bool misses, bool special)
    {
        var ball = DuelEffects.Ball(waters.Node, special);
        // Both ships sail on meanwhile, so the way is theirs.
        var from = Vector3.Transform(start - waters.Node.Position, Quaternion.Inverse(waters.Node.Rotation));
        for (var time = 0f; time < Config.flightTime && ball.IsAlive; time += Clock.Delta)
        {
            var share = time / Config.flightTime;
            var to = Vector3.Transform(target.Target(gun, misses) - waters.Node.Position, Quaternion.Inverse(waters.Node.Rotation));
            ball.LocalPosition = Vector3.Lerp(from, to, share) + new Vector3(0, height * 4 * share * (1 - share), 0);
            yield return null;
        }
        ball.IfAlive()?.Destroy();
    }

    void IDuelWatcher.Landed(SeaBattleShipCtrl ship, int gun, ShipAccuracyGrade grade)
    {
        var hit = Seen(ship);
        var place = hit.Target(gun, grade == ShipAccuracyGrade.Bad);
        if (grade == ShipAccuracyGrade.Bad)
        {
            DuelEffects.Splash(waters.Node, place);
            MusicMgr.Instance?.PlaySound("Audio_Sea_Splash");
            return;
        }
        DuelEffects.Hit(waters.Node, place, hit.Across);
        hit.Shake();
        shake = MathF.Max(shake, ship.Side == 0 ? 0.8f : 0.35f);
        MusicMgr.Instance?.PlaySound("Audio_Ship_Hit");
        UIScreen?.UpdateFellows();
    }

    void IDuelWatcher.Special(SeaBattleShipCtrl ship, ShipSpecialBombTable bomb)
    {
        glowing[ship.Side] = Duel.Time + glow;
        UIScreen?.ShowSpecial(ship.Side, bomb);
    }
}
