using System.Numerics;

namespace Velmora.Game;

partial class FighterGoCtrl
{
    const float usualRoom = 1.2f, roomToFoes = 1.2f, roomToFallen = 2.4f, deep = 6, farthest = 2, pace = 3.5f;
    /// <summary>How far before the middle of the field somebody may be seen; nearer ones would fill the picture and leave it.</summary>
    const float nearest = 2.2f;
    Vector3 back, apart;

    /// <summary>How much larger he is than others with his model.</summary>
    internal float Growth => Fighter.Hero.NpcData is { avatarScale: > 0 } npc && Fighter.NpcId > 0 ? npc.avatarScale : 1;

    /// <summary>Where his life bar hangs: forward and up from his feet, lower while he has none below him.</summary>
    public Vector2 BarPlace => (Look?.bloodBarPos ?? Vector2.Zero) * Growth * new Vector2(1, 1 - 0.25f * lain);

    void Follow()
    {
        Node.Position -= Aside;
        Fighter.UpdateTransform(Node);
        // A clip circles one alone; the others wait where the fight will be seen from again.
        if (BattleCamera.Instance is not { HasCutAway: true })
        {
            back = Back(Node.Position);
            apart = BattleMath.MoveTowards(apart, Fighter.IsAlive ? Apart() : Vector3.Zero, pace * Clock.Delta);
        }
        Step();
        Node.Position += Aside;
    }

    Vector3 Back(Vector3 from)
    {
        if (BattleCamera.Instance is not { } camera || Fighter.CurrentBattleField is not { } field) return Vector3.Zero;
        var ahead = BattleMath.Normalised(BattleMath.Flat(camera.Node.Forward));
        return ahead * MathF.Max(0, Vector3.Dot(field.FloorCenter - from, ahead) - nearest);
    }

    /// <summary>
    /// To the side of those who hide him from the viewer, or whom he hides. Everybody gives way a little in each frame, until all
    /// have room.
    /// </summary>
    Vector3 Apart()
    {
        const float share = 0.15f, homeward = 0.5f, ahead = 0.4f;
        // Whoever has room again comes back.
        var sum = BattleMath.MoveTowards(apart, Vector3.Zero, homeward * Clock.Delta);
        var right = BattleCamera.Instance?.Right ?? Vector3.UnitZ;
        // Those who have fallen are still there until they fade.
        foreach (var mate in Battle.FighterMgr.AllFighters)
        {
            if (mate == Fighter || mate is not { IsSpawned: true, Ctrl: { } ctrl }) continue;
            var foe = mate.TeamSide != Fighter.TeamSide;
            var room = (foe ? roomToFoes : mate.IsAlive ? usualRoom : roomToFallen) * (Growth + ctrl.Growth) / 2;
            var (own, his) = (Fighter.Position + back + forth, mate.Position + ctrl.back + ctrl.forth);
            var (seen, hisSeen) = (own + apart, his + ctrl.apart);
            if (((seen - hisSeen) with { Y = 0 }).Length() >= deep) continue;
            // Whoever passes another is soon seen on his own side of him.
            var side = Beside(own + apart / 2, his + ctrl.apart / 2, right) is not 0 and var place ? MathF.Sign(place)
                : Fighter.InstanceId < mate.InstanceId ? -1 : 1;
            var lack = room - side * Beside(seen, hisSeen, right);
            if (lack > 0) sum += right * (side * lack * share);
        }
        // Nobody is pressed into those whom he fights; who stands behind him makes room.
        sum -= Fighter.Forward * MathF.Max(0, Vector3.Dot(sum, Fighter.Forward) - ahead);
        return sum.Length() > farthest * Growth ? Vector3.Normalize(sum) * farthest * Growth : sum;
    }

    /// <summary>How far right of another place one is seen, by a viewer to whom the nearer one is larger.</summary>
    static float Beside(Vector3 place, Vector3 other, Vector3 right)
    {
        if (BattleCamera.Instance is not { Node: var eye }) return Vector3.Dot(place - other, right);
        var ahead = BattleMath.Normalised(BattleMath.Flat(eye.Forward));
        (place, other) = (place - eye.Position, other - eye.Position);
        return Vector3.Dot(place, right) - Vector3.Dot(other, right) * Vector3.Dot(place, ahead) / MathF.Max(Vector3.Dot(other, ahead), 1);
    }
}
