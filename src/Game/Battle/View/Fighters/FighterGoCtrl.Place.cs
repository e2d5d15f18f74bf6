using System.Numerics;

namespace Velmora.Game;

// Where he is seen: the fight lets people stand on one spot, and enemies be larger than their models.
partial class FighterGoCtrl
{
    const float room = 1.2f, deep = 3, farthest = 1.4f, pace = 2.5f;
    Vector3 aside;

    /// <summary>How much larger he is than others with his model.</summary>
    float Growth => Fighter.Actor.NpcData is { avatarScale: > 0 } npc && Fighter.NpcId > 0 ? npc.avatarScale : 1;

    /// <summary>Where his life bar hangs: forward and up from his feet.</summary>
    public Vector2 BarPlace => (Look?.bloodBarPos ?? Vector2.Zero) * Growth;

    void Follow()
    {
        Node.Position -= aside;
        Fighter.UpdateTransform(Node);
        aside = BattleMath.MoveTowards(aside, Fighter.IsAlive ? Aside() : Vector3.Zero, pace * Clock.Delta);
        Node.Position += aside;
    }

    /// <summary>
    /// Away from those of his side who stand too near, or hide him from the viewer. Who stands right on another's place parts from him
    /// by their order.
    /// </summary>
    Vector3 Aside()
    {
        const float same = 0.3f;
        var (sum, right) = (Vector3.Zero, BattleCamera.Instance?.Right ?? Vector3.Zero);
        foreach (var mate in Battle.FighterMgr.Fighters)
        {
            if (mate == Fighter || mate.TeamSide != Fighter.TeamSide) continue;
            var way = (Fighter.Position - mate.Position) with { Y = 0 };
            var (distance, beside, order) = (way.Length(), Vector3.Dot(way, right), Fighter.InstanceId < mate.InstanceId ? -1 : 1);
            if (distance < room)
                sum += (distance > same ? way / distance : Vector3.Normalize(new(1, 0, 1)) * order) * (room - distance) / 2;
            else if (distance < deep && MathF.Abs(beside) < room)
                sum += right * (MathF.Abs(beside) > same ? MathF.Sign(beside) : order) * (room - MathF.Abs(beside)) / 2;
        }
        return sum.Length() > farthest ? Vector3.Normalize(sum) * farthest : sum;
    }
}
