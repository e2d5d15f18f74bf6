using System.Numerics;
using static Velmora.Tables.Buff_Function_Type;

namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class BattleGameObjectPool
{
    public void DelayReclaim(Node origin, Node go, bool detachFromParent, float delayTime)
    {
        var timer = go.Need<AutoReclaim>();
        (timer.origin, timer.aliveTime, timer.detachFromParent, timer.Enabled) = (origin, delayTime, detachFromParent, true);
    }

    public void CleanByOrigin(Node origin)
    {
        if (!pool.TryGetValue(origin, out var queue)) return;
        while (queue.TryDequeue(out var go)) if (go != origin) go.IfAlive()?.Destroy();
    }
}

partial class BattlePrecacheManager
{
    public void PrecacheBullets(int[] ids, bool cacheAssets)
    {
        var bullets = Array.ConvertAll(ids, SecondActorData.Of);
        if (!cacheAssets) return;
        PreloadSounds(bullets.Select(bullet => bullet.sound));
        PrecacheAssets(bullet_asset_package_name, bullets.Select(bullet => bullet.effect));
        PrecacheEffects([.. bullets.Select(bullet => bullet.festroyEffectId).Where(effect => effect > 0)]);
    }

    /// <summary>With the buffs that they cast.</summary>
    public void PrecacheBuff(int[] ids, bool cacheAssets)
    {
        var known = new HashSet<int>();
        for (var due = ids; due.Length > 0;)
        {
            var buffs = due.Where(known.Add).Select(BuffData.Of).OfType<BuffData>().ToArray();
            if (cacheAssets) PrecacheEffects([.. buffs.Select(buff => buff.effectID).Where(effect => effect > 0)]);
            due = [.. buffs.SelectMany(buff => buff.buffFunctions)
                .Where(function => function.functionType is CastBuff_After_Dead or Attack_Random_Trigger or BeHit_Random_Trigger)
                .Select(function => function.value)];
        }
    }
}

static partial class Shown
{
    extension(Fighter fighter)
    {
        /// <summary>The room that he takes in the fight, and that of his model while he is seen.</summary>
        public Bounds BoxBound
        {
            get
            {
                var half = new Vector3(fighter.HitRadius, fighter.HitHeight / 2, fighter.HitRadius);
                return new(fighter.FocusPosition - half, fighter.FocusPosition + half);
            }
        }
        public Bounds AvatarBound => fighter is { IsVisible: true, Ctrl: { } seen } ? seen.Bound : new(fighter.Position, fighter.Position);

        public bool IsLoading => fighter.Ctrl is { IsLoading: true };

        /// <summary>The seconds since he was hurt; endless for one who never was, or whom nobody sees.</summary>
        public double TimeFromLastHit => fighter.Ctrl?.LastHit is { } last ? World.Current.Clock.Now - last : double.PositiveInfinity;
    }
}

static partial class TargetPos
{
    public static Node? GetTargetTransform(Node? model, EffectTargetPosType posType)
    {
        if (!model.IsAlive() || posType is < EffectTargetPosType.Foot or > EffectTargetPosType.RWeapon) return null;
        return posType == EffectTargetPosType.Foot ? model : Named(EffectTargetPos) ?? Named(EffectTargetPosOther);

        Node? Named(string[] names) => model.Tree().FirstOrDefault(node => node.Name == names[(int)posType]);
    }
}
