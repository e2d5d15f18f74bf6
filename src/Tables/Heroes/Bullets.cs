using System.Globalization;
using System.Numerics;

namespace Velmora.Tables;

/// <summary>Only what flies hits on its way; the others hit at their end.</summary>
public enum EffectType { EffectType_None, EffectType_Fly, EffectType_Summon, EffectType_Ball, EffectType_Common }

/// <summary>What a flying projectile hits, and what ends it.</summary>
public enum BulletHitDestroyType
{
    SecondActor_HitDestroy_Fighter, SecondActor_HitDestroy_Penetrate, SecondActor_HitDestroy_Floor, SecondActor_HitDestroy_None,
    SecondActor_HitDestroy_Target, SecondActor_HitDestory_Fighter_Floor,
}

/// <summary>How a projectile moves. "Toward" also turns it to where it flies.</summary>
public enum SecondActorMoveType
{
    SecondActor_Move_Target_Toward, SecondActor_Move_Trace_Target_Toward, SecondActor_Move_Throw_Toward, SecondActor_Move_Target,
    SecondActor_Move_Forward,
    SecondActor_Move_Trace_Target, SecondActor_Move_Throw, SecondActor_Move_Forward_Toward, SecondActor_Move_None,
}

/// <summary>A projectile.</summary>
[Table("bullet")]
public sealed partial class BulletTable : TableBase
{
    public int AttackType, EffectFlyType;
    /// <summary>An <see cref="Tables.EffectType"/>.</summary>
    public int EffectType;
    /// <summary>A <see cref="BulletHitDestroyType"/>.</summary>
    public int Festroy;
    /// <summary>The effect of its end.</summary>
    public int FestroyEffect;
    /// <summary>An <see cref="EffectFollowType"/>.</summary>
    public int FollowType;
    /// <summary>In milliseconds.</summary>
    public int LifeTime;
    /// <summary>A <see cref="SecondActorMoveType"/>.</summary>
    public int MoveType;
    public int SoundRepeat, Speed, StartDirectionRandomRange;
    /// <summary>An <see cref="EffectTargetType"/>.</summary>
    public int TargetType;
    [Column(AnyText = true)] public string? Name, Des;
    /// <summary>The visual's name in the package "fight-effect".</summary>
    [Column(AnyText = true)] public string? Effect;
    [Column(AnyText = true)] public string? Sound;
    public Vector2 StartRandomRange;
    [Column(AnyText = true)] public string? TargetObjName;
    public Vector2 TargetRandomRange;
    /// <summary>Where it starts, seen along the aim: forward, up, aside.</summary>
    public Vector3 Offset;
    public Vector3 Rotation, Scale, StartOffset, TargetOffset;
}

[Table("bullet_action")]
public sealed partial class BulletActionTable : TableBase
{
    [Column(Whole = true)] public stBulletAction[] Items;

    public sealed partial class stBulletAction : TableRecord
    {
        public int ActionSequence, Behit, BehitShakeOffset, BehitShakeTime, DamagePercent;
        [Column(Optional = true, By = nameof(Pair))] public Vector2 Decay;
        public int HitEffectID;
        [Column(Optional = true, By = nameof(Pair))] public Vector2 Inertia, Ranges, ScreenShake;
        public int ScreenShakeTime;
        public string? Sound;
        public int Speed, StiffTime, StiffType;
        [Column(Optional = true, By = nameof(Pair))] public Vector2 TargetPosition;
        public int TargetSpeed;
        [Column(Optional = true, By = nameof(Pair))] public Vector2 Time;

        // Here numbers may come as texts, and a single number is a mistake.
        static Vector2 Pair(JsonValue value) => value.Kind switch
        {
            JsonKind.Null => default,
            JsonKind.List => value.Count < 2 ? default : new(Number(value[0]), Number(value[1])),
            _ => throw Bundle.Wrong(value, "a list"),
        };
        static float Number(JsonValue value) =>
            float.TryParse(Bundle.AnyText(value), CultureInfo.InvariantCulture, out var number) ? number : 0;
    }
}
