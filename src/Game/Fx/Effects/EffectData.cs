using System.Collections.Concurrent;
using System.Numerics;

namespace Velmora.Game;

/// <summary>What an effect of the tables is. One object serves all that play.</summary>
[Scripted]
public sealed class EffectData
{
    static readonly FromTables<ConcurrentDictionary<int, EffectData>> known = new(_ => []);

    public readonly int id;
    public readonly string name = "", des = "";
    /// <summary>In milliseconds; below 1 it has no end.</summary>
    public readonly int lifeTime;
    public readonly EffectFollowType followTargetType;
    public readonly EffectTargetType targetType;
    /// <summary>The node of the model where it sits; empty for the model itself.</summary>
    public readonly string targetObjName = "";
    public readonly Vector3 offset, rotation;
    /// <summary>Its template and its sound; empty for none.</summary>
    public readonly string effect = "", sound = "";
    public readonly bool repeatSound, valid;

    public static EffectData Of(int id) => known.Value.GetOrAdd(id, static id => new(id));

    public EffectData(int id)
    {
        if (DataTableMgr.Instance.GetEffectTable(id) is not { } row) { Log.D("特效ID {0} 配置读取出错", id); return; }
        (this.id, name, des, lifeTime, valid) = (id, row.Name ?? "", row.Des ?? "", row.LifeTime, true);
        (followTargetType, targetType, targetObjName) =
            ((EffectFollowType)row.FollowType, (EffectTargetType)row.TargetType, row.TargetObjName ?? "");
        (offset, rotation, effect, sound, repeatSound) =
            (row.Offset, row.Rotation, row.Effect ?? "", row.Sound ?? "", row.SoundRepeat == 1);
    }
}
