using System.Collections.Concurrent;
using System.Numerics;

namespace Velmora.Game;

/// <summary>What a kind of bullet is. One object serves all that fly.</summary>
public sealed class SecondActorData
{
    static readonly FromTables<ConcurrentDictionary<int, SecondActorData>> known = new(_ => []);

    public readonly int id, festroyEffectId;
    public readonly string name = "", description = "", targetObjName = "", effect = "", sound = "";
    public readonly EffectFollowType followType;
    public readonly EffectTargetType targetType;
    public readonly EffectType actorType;
    public readonly BulletHitDestroyType hitDestroyType;
    public readonly SecondActorMoveType moveType;
    /// <summary>In milliseconds.</summary>
    public readonly int lifeTime;
    /// <summary>Along the aim: ahead, up and aside. The ranges are spread ahead and up.</summary>
    public readonly Vector3 offset, targetOffset;
    public readonly Vector2 startRandomRange, targetRandomRange;
    public readonly Vector3 rotation, scale = Vector3.One;

    /// <summary>One without a row has no life and ends at once.</summary>
    public static SecondActorData Of(int id) => known.Value.GetOrAdd(id, static id => new(id));

    public SecondActorData(int id)
    {
        if (DataTableMgr.Instance.GetBulletTable(id) is not { } row) { Journal.Error($"读取子弹特效数据 {id} 出错"); return; }
        (this.id, name, description, targetObjName) = (id, row.Name ?? "", row.Des ?? "", row.TargetObjName ?? "");
        (effect, sound, festroyEffectId, lifeTime) = (row.Effect ?? "", row.Sound ?? "", row.FestroyEffect, row.LifeTime);
        (followType, targetType, actorType) = ((EffectFollowType)row.FollowType, (EffectTargetType)row.TargetType,
            (EffectType)row.EffectType);
        (hitDestroyType, moveType) = ((BulletHitDestroyType)row.Festroy, (SecondActorMoveType)row.MoveType);
        (offset, targetOffset, startRandomRange, targetRandomRange) =
            (row.Offset, row.TargetOffset, row.StartRandomRange, row.TargetRandomRange);
        (rotation, scale) = (row.Rotation, row.Scale == Vector3.Zero ? Vector3.One : row.Scale);
    }
}
