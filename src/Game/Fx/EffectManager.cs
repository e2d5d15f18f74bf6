using static Velmora.Tables.EffectFollowType;
using static Velmora.Tables.EffectTargetType;

namespace Velmora.Game;

/// <summary>Effects that every battle may need.</summary>
public enum CommonEffectID
{
    CommonEffectID_RunSmoke = 100, CommonEffectID_CommonBeHurt1, CommonEffectID_CommonBeHurt2, CommonEffectID_MoveShadow,
    CommonEffectID_FloorShadow,
    CommonEffectID_PabodyDestroy, CommonEffectID_SkillStart, CommonEffectID_DropDownFloor = 2038, CommonEffectID_FollowShadowBlack,
    CommonEffectID_FollowShadowWhite,
    CommonEffectID_FollowShadowLeftRight, CommonEffectID_FollowShadowUpDown, CommonEffectID_Relive = 2312, CommonEffectID_Boss_Aura = 2414,
    CommonEffectID_Boss_Warning = 2417,
}

/// <summary>Shows the effects of the tables, and knows all that play. Below 1, an instance is none.</summary>
[Scripted]
public partial class EffectManager
{
    public const int MAX_OWN_SAME_EFFECT_COUNT = 15, MAX_TARGET_SAME_EFFECT_COUNT = 15;

    static EffectManager? instance;
    public static EffectManager Instance => instance ??= new();

    // In the order in which they began.
    readonly OrderedDictionary<int, Effect> running = [];

    /// <returns>Its instance, or -1 for an effect that doesn't exist.</returns>
    public int PlayEffect(int effectId, Fighter? owner, Fighter? target, Node? bullet = null, bool ignoreTimescale = false,
        bool fixFloor = false, int lookType = 0, bool mirrorable = true, string? forceLayer = null) =>
        PlayEffect(effectId, owner?.Ctrl?.Node, target?.Ctrl?.Node, bullet, ignoreTimescale, fixFloor, lookType, mirrorable, forceLayer);

    /// <param name="lookType">1 turns it to the target.</param>
    /// <param name="forceLayer">Where it is drawn, if not where effects usually are.</param>
    public int PlayEffect(int effectId, Node? ownerTransform, Node? targetTransform, Node? bulletTransform, bool ignoreTimescale,
        bool fixFloor, int lookType, bool mirrorable, string? forceLayer)
    {
        if (ownerTransform.IfAlive() is { } owner && GetOwnerEffectCount(owner, effectId) >= MAX_OWN_SAME_EFFECT_COUNT)
            First(effect => IsOf(effect, owner, effectId))?.Dispose();
        if (targetTransform.IfAlive() is { } target && GetTargetEffectCount(target, effectId) >= MAX_TARGET_SAME_EFFECT_COUNT)
            First(effect => IsAt(effect, target, effectId))?.Dispose();
        if (PopEffect(effectId) is not { Valid: true } effect) return -1;
        effect.Play(ownerTransform, targetTransform, bulletTransform, ignoreTimescale, fixFloor, lookType, mirrorable, forceLayer);
        running.Add(effect.InstanceID, effect);
        return effect.InstanceID;
    }

    /// <summary>Loads the effect first if need be. What was meant for somebody who has gone by then isn't played.</summary>
    public void PlayUnloadEffect(int effectid, Node? selfTransform, Node? targetTransform, Node? bulletTransform, bool ignoreTimescale,
        bool fixFloor, int lookType, bool mirrorable, string? forceLayer) =>
        BattlePrecacheManager.Instance.PrecacheEffect(effectid, id =>
        {
            foreach (var node in (Node?[])[selfTransform, targetTransform, bulletTransform])
                if (node is { IsAlive: false } or { IsDoomed: true }) return;
            PlayEffect(id, selfTransform, targetTransform, bulletTransform, ignoreTimescale, fixFloor, lookType, mirrorable, forceLayer);
        });

    public Effect? PopEffect(int effectId) => new(BattlePrecacheManager.Instance.PopEffectData(effectId, true));
    public Node? CreateEffectGo(string effectName) => BattlePrecacheManager.Instance.PopAssetGo(effectName);

    static bool IsOf(Effect effect, Node owner, int id) => effect.EffectID == id && effect.OwnerTransform == owner && !effect.IsDisposed;
    static bool IsAt(Effect effect, Node target, int id) => effect.EffectID == id && effect.TargetTransform == target
        && !effect.IsDisposed;
    Effect? First(Predicate<Effect> which)
    {
        foreach (var effect in running.Values) if (which(effect)) return effect;
        return null;
    }
    int Count(Predicate<Effect> which)
    {
        var count = 0;
        foreach (var effect in running.Values) if (which(effect)) count++;
        return count;
    }
    public int GetOwnerEffectCount(Node t, int id) => Count(effect => IsOf(effect, t, id));
    public int GetTargetEffectCount(Node t, int id) => Count(effect => IsAt(effect, t, id));

    /// <summary>Whoever shows a battle calls it in each frame, unless the battle is paused.</summary>
    public void Update(float deltaTime)
    {
        for (var i = 0; i < running.Count; i++) running.GetAt(i).Value.Update(deltaTime);
        for (var i = running.Count - 1; i >= 0; i--) if (running.GetAt(i).Value.IsDisposed) running.RemoveAt(i);
    }

    void ForEach(Predicate<Effect> which, Action<Effect> then)
    {
        foreach (var effect in running.Values.ToArray()) if (!effect.IsDisposed && which(effect)) then(effect);
    }
    static Predicate<Effect> Owned(Fighter fighter) =>
        fighter.Ctrl?.Node is { } node ? effect => effect.OwnerTransform == node : _ => false;

    /// <param name="selfOnly">Leaves alone what sits on its own caster.</param>
    public void RemoveEffectByInstanceID(int instanceID, bool selfOnly)
    {
        if (running.TryGetValue(instanceID, out var effect) && !(selfOnly && IsEffectSelf(effect))) effect.Dispose();
    }
    public static bool IsEffectSelf(Effect eft) => eft.FollowType is Effect_Follow_Self or Effect_Follow_Self_Bloodbar
        || eft is { FollowType: Effect_Follow_None, TargetType: Effect_Target_Self or Effect_Target_Self_Floor };
    public void RemoveEffectByOwnerFighter(Fighter fighter) => ForEach(Owned(fighter), effect => effect.Dispose());

    // These hold an effect still; it goes with its owner.
    public void RemoveEffectByOwnerID(Node t, int id) => ForEach(effect => IsOf(effect, t, id), effect => effect.Pause());

    public void PauseEffectOfOwnerFighter(Fighter fighter) => ForEach(Owned(fighter), effect => effect.Pause());
    public void ResumeEffectOfOwnerFighter(Fighter fighter) => ForEach(Owned(fighter), effect => effect.ResumeFromPause());

    public void HideEffectByInstanceId(int instanceid) { if (running.TryGetValue(instanceid, out var effect)) effect.Hide(); }
    public void UnHideEffectByInstanceId(int instanceid) { if (running.TryGetValue(instanceid, out var effect)) effect.UnHide(); }
    public void OnFullScreenEffectStart() =>
        ForEach(effect => effect.RunningOption is { hideOnUltraSkill: true }, effect => effect.Hide());
    public void OnFullScreenEffectEnd() =>
        ForEach(effect => effect.RunningOption is { hideOnUltraSkill: true }, effect => effect.UnHide());

    public void PreloadCommonEffects()
    {
        var config = BattleConfig.Instance;
        var own = new[] { config.castSkillOption.manualSkillStartEffect, config.castSkillOption.ultraSkillStartEffect, config.hitFlyEffect,
            config.hitFlyImpulseEffect };
        BattlePrecacheManager.Instance.PrecacheEffects(
            [.. Enum.GetValues<CommonEffectID>().Select(id => (int)id).Concat(own.Where(id => id > 0)).Distinct()]);
    }

    public void Clear()
    {
        ForEach(_ => true, effect => effect.Dispose());
        running.Clear();
    }
    public void Dispose()
    {
        Clear();
        if (instance == this) instance = null;
    }
}
