using System.Numerics;
using static Velmora.Tables.BulletHitDestroyType;
using static Velmora.Tables.EffectFollowType;

namespace Velmora.Game;

/// <summary>
/// Something that a skill has fired, or left behind to strike later. It goes on when the skill is over, and when the caster is dead.
/// </summary>
public sealed class Bullet : LogicTransform
{
    readonly FighterSkillStateData skillState;
    readonly Vector3 defaultTarget;
    readonly BulletMoveProcessor movement;
    /// <summary>Whom a piercing bullet has struck: never twice.</summary>
    readonly List<Fighter>? alreadyHit;
    Vector3 startOffset, targetOffset;
    float lifeTime;

    public Bullet(Fighter owner, SkillActionAttackInfo attackInfo)
    {
        KeepHorizontalLook = false;
        (Caster, AttackInfo, skillState, Target) = (owner, attackInfo, owner.StateData.SkillStateData, owner.CurrentSkillTarget);
        BulletData = SecondActorData.Of(attackInfo.bulletID);
        if (BulletData is { actorType: EffectType.EffectType_Fly, hitDestroyType: SecondActor_HitDestroy_Penetrate }) alreadyHit = [];
        defaultTarget = owner.Position + owner.Forward * attackInfo.skill.SkillDataInfo.skillDistance;
        SetStartTransform(BattleMath.Normalised((Target?.Position ?? defaultTarget) - owner.Position));
        movement = new(this);
        lifeTime = BulletData.lifeTime * 0.001f;
        owner.Battle.Listener?.OnFired(this);
    }

    public Fighter Caster { get; }
    public SkillActionAttackInfo AttackInfo { get; }
    public SecondActorData BulletData { get; }
    public Fighter? Target { get; internal set; }
    public Vector3 TargetPosition => (Target?.Position ?? defaultTarget) + targetOffset;
    public bool IsDisposed { get; private set; }

    // Six numbers are drawn, whatever the ranges are.
    void SetStartTransform(Vector3 ahead)
    {
        var aside = BattleMath.Cross(BattleMath.Up, ahead);
        startOffset = Along(BulletData.offset + Spread(BulletData.startRandomRange));
        targetOffset = Along(BulletData.targetOffset + Spread(BulletData.targetRandomRange));
        switch (BulletData.followType)
        {
            case Effect_Follow_Self or Effect_Follow_Self_Bloodbar: Attach(Caster); break;
            case Effect_Follow_Target or Effect_Follow_Target_Bloodbar: Attach(Target); break;
            default:
                if ((BulletData.targetType == EffectTargetType.Effect_Target_Target ? Target : Caster) is { } start)
                    SetPosition(start.TransformPoint(startOffset));
                break;
        }
        LookForward(ahead, Vector3.Zero);

        Vector3 Along(Vector3 v) => ahead * v.X + BattleMath.Up * v.Y + aside * v.Z;
        Vector3 Spread(Vector2 range) => Caster.Battle.RandomPosition(new Vector3(range, 0) * -0.5f, new Vector3(range, 0) * 0.5f);
        void Attach(Fighter? parent)
        {
            if (parent is null) return;
            SetParent(parent, keepWorldTransform: false);
            LocalPosition = startOffset;
        }
    }

    public void Update(float deltaTime)
    {
        if (IsDisposed) return;
        UpdateFromParent();
        movement.Update(deltaTime);
        if (BulletData.actorType == EffectType.EffectType_Fly) CheckFlyBulletHit();
        if (IsDisposed) return;
        lifeTime -= deltaTime;
        if (lifeTime <= 0) Dispose(triggerDestroyHit: true, triggerFestroyEffect: true);
    }

    void CheckFlyBulletHit()
    {
        var type = BulletData.hitDestroyType;
        if (type is SecondActor_HitDestroy_Floor or SecondActor_HitDestory_Fighter_Floor
            && Position.Y <= Caster.FloorY) Dispose(true, true);
        else if (type is SecondActor_HitDestroy_Fighter or SecondActor_HitDestory_Fighter_Floor) { if (HitAll()) Dispose(false, true); }
        else if (type == SecondActor_HitDestroy_Penetrate)
        {
            HitAll();
            if (alreadyHit!.Count >= AttackInfo.skill.SkillDataInfo.maxTargetNumber) Dispose(false, true);
        }
        else if (type == SecondActor_HitDestroy_Target && Target is not null)
        {
            PlaceRange();
            if (!skillState.HitRange.CheckHitFighter(Target)) return;
            Hit(Target);
            Dispose(false, true);
        }
    }

    void PlaceRange() => skillState.HitRange.Set(Caster, Target, AttackInfo, this);
    /// <returns>Whether anybody was there.</returns>
    bool HitAll()
    {
        PlaceRange();
        var hit = skillState.HitRange.GetSkillHitFighters(Caster, AttackInfo.skill, Caster.FighterMgr.AllFighters, isBulletHit: true,
            alreadyHit).ToArray();
        foreach (var fighter in hit) Hit(fighter);
        return hit.Length > 0;
    }
    void Hit(Fighter fighter)
    {
        skillState.ProcessHitFighter(new(Caster, fighter, AttackInfo, this));
        alreadyHit?.Add(fighter);
    }

    /// <param name="triggerDestroyHit">Strikes once more whoever is in its range.</param>
    /// <param name="triggerFestroyEffect">Shows its end.</param>
    public void Dispose(bool triggerDestroyHit, bool triggerFestroyEffect)
    {
        if (IsDisposed) return;
        if (triggerDestroyHit) HitAll();
        IsDisposed = true;
        Caster.Battle.Listener?.OnDisposed(this, triggerFestroyEffect);
    }
}

/// <summary>The bullets of one fighter. The newest moves first.</summary>
public sealed class BulletManager
{
    readonly List<Bullet> bullets = [];

    public IReadOnlyList<Bullet> AllBullets => bullets;
    public void Add(Fighter caster, SkillActionAttackInfo attackInfo) => bullets.Add(new(caster, attackInfo));

    public void Update(float deltaTime)
    {
        for (var i = bullets.Count - 1; i >= 0 && i < bullets.Count; i--)
            if (bullets[i].IsDisposed) bullets.RemoveAt(i); else bullets[i].Update(deltaTime);
    }

    /// <summary>Without a last hit.</summary>
    public void Clear()
    {
        for (var i = bullets.Count - 1; i >= 0; i--) bullets[i].Dispose(false, false);
        bullets.Clear();
    }
}
