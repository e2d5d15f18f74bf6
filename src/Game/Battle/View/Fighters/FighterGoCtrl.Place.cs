using System.Numerics;

namespace Velmora.Game;

partial class FighterGoCtrl
{
    const float usualRoom = 1.4f, deep = 4, farthest = 2, pace = 4;
    /// <summary>How far before the middle of the field somebody may be seen; nearer ones would fill the picture and leave it.</summary>
    const float nearest = 2.2f;
    Vector3 apart, aside;

    /// <summary>How much larger he is than others with his model.</summary>
    internal float Growth => Fighter.Actor.NpcData is { avatarScale: > 0 } npc && Fighter.NpcId > 0 ? npc.avatarScale : 1;

    /// <summary>Where his life bar hangs: forward and up from his feet, lower while he has none below him.</summary>
    public Vector2 BarPlace => (Look?.bloodBarPos ?? Vector2.Zero) * Growth * new Vector2(1, 1 - 0.25f * lain);

    void Follow()
    {
        Node.Position -= aside;
        Fighter.UpdateTransform(Node);
        apart = BattleMath.MoveTowards(apart, Fighter.IsAlive ? Apart() : Vector3.Zero, pace * Clock.Delta);
        aside = apart + Back(Node.Position + apart);
        Node.Position += aside;
    }

    Vector3 Back(Vector3 from)
    {
        if (BattleCamera.Instance is not { } camera || Fighter.CurrentBattleField is not { } field) return Vector3.Zero;
        var ahead = BattleMath.Normalised(BattleMath.Flat(camera.Node.Forward));
        return ahead * MathF.Max(0, Vector3.Dot(field.FloorCenter - from, ahead) - nearest);
    }

    /// <summary>
    /// To the side of those who hide him from the viewer, or whom he hides. Who stands right on another's place parts from him by their
    /// order. Giants also step back from whom they fight. All of them give way a little in each frame, until everybody has room.
    /// </summary>
    Vector3 Apart()
    {
        const float same = 0.3f, share = 0.25f, ahead = 0.4f;
        // Whoever has room again comes back.
        var (sum, right) = (apart * MathF.Max(0, 1 - Clock.Delta), BattleCamera.Instance?.Right ?? Vector3.UnitZ);
        foreach (var mate in Battle.FighterMgr.Fighters)
        {
            var foe = mate.TeamSide != Fighter.TeamSide;
            if (mate == Fighter || foe && Growth <= 1) continue;
            var room = usualRoom * (Growth + (mate.Ctrl?.Growth ?? 1)) / 2;
            var way = (Fighter.Position + apart - mate.Position - (mate.Ctrl?.apart ?? Vector3.Zero)) with { Y = 0 };
            var (distance, beside, order) = (way.Length(), Vector3.Dot(way, right), Fighter.InstanceId < mate.InstanceId ? -1 : 1);
            if (foe ? distance < room : distance < deep && MathF.Abs(beside) < room)
                sum += right * (MathF.Abs(beside) > same ? MathF.Sign(beside) : order) * (room - MathF.Abs(beside)) * share;
        }
        // Nobody is pressed into those whom he fights; who stands behind him makes room.
        sum -= Fighter.Forward * MathF.Max(0, Vector3.Dot(sum, Fighter.Forward) - ahead);
        return sum.Length() > farthest * Growth ? Vector3.Normalize(sum) * farthest * Growth : sum;
    }
}
