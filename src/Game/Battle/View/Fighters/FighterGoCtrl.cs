using System.Numerics;

namespace Velmora.Game;

/// <summary>
/// A fighter as he is seen. His model follows him a little behind and shows what
/// becomes of him; the events of the battle screen come from here.
/// </summary>
public sealed partial class FighterGoCtrl : Component
{
    /// <summary>Nobody stands quite in profile: everybody turns this many degrees to the viewer.</summary>
    const float towardsViewer = 24;
    const int bossAura = (int)CommonEffectID.CommonEffectID_Boss_Aura;

    Node? avatar;
    int wantedState;
    bool isMirrorDirty = true, startEffectAttached;

    public Fighter Fighter { get; }
    public Animator? Animator { get; private set; }
    public bool IsLoading { get; private set; }
    /// <summary>His model is there, or it is known that there is none.</summary>
    public bool IsLoaded { get; private set; }
    LogicBattle Battle => Fighter.Battle;
    AvatarData? Look => Fighter.Hero.AvatarData;

    public FighterGoCtrl(Fighter fighter) => Fighter = fighter;

    /// <summary>Gives a fighter his place below a node and begins to load his model.</summary>
    internal static void Create(Fighter fighter, Node below)
    {
        var node = new Node($"{fighter.Id}_{fighter.InstanceId}", below);
        fighter.LayerName = fighter.Battle.IsShowToRenderTexture ? BattleLayers.InPage : BattleLayers.Fighters;
        var seen = fighter.Ctrl = node.Add(new FighterGoCtrl(fighter));
        fighter.ForceSync(node);
        seen.Load();
    }

    void Load()
    {
        if (Look is not { prefab.Length: > 0 } look) { IsLoaded = true; return; }
        IsLoading = true;
        MusicMgr.Instance?.PreloadFightSound(BattleConfig.Instance.GetBehitSounds(Fighter.Id));
        BattlePrecacheManager.Instance.LoadMonsterPrefabGo(look.prefab, OnAvatarLoaded);
    }

    /// <summary>Puts a new model in the place of the present one.</summary>
    [Scripted]
    public void Reload()
    {
        if (!IsLoaded) return;
        avatar.IfAlive()?.DestroyNow();
        (avatar, Animator, IsLoaded, isMirrorDirty, joints) = (null, null, false, true, null);
        Load();
    }

    void OnAvatarLoaded(Node? go)
    {
        if (!IsAlive || Node.IsDoomed) { go?.Destroy(); return; }
        (IsLoading, IsLoaded) = (false, true);
        if (go is null) return;
        go.SetParent(Node, keepWorld: false);
        (go.Name, go.LocalPosition, go.LocalRotation) = ("avatar", Vector3.Zero, Quaternion.Identity);
        if (Look is { scale: > 0 } look) go.LocalScale *= look.scale;
        go.LocalScale *= Growth;
        Common.SetGameObjectLayer(go, Fighter.Layer);
        (avatar, Animator) = (go, go.Get<Animator>());
        AvatarController.Of(go).Actor = Fighter.Hero;
        IsVisible = Fighter.IsSpawned;
        Fighter.BuffMgr.UpdateBuffHideState();
        Restart();
        AttachStartEffect();
    }

    protected override void OnEnabled() => StandThere();
    /// <summary>Where the fight has him, without a way to there.</summary>
    internal void StandThere()
    {
        Fighter.ForceSync(Node);
        (Foe, Aside, speed, Goal, stood) = (null, default, default, Node.Position, Node.Position);
    }
    protected override void OnFrame()
    {
        if (!Fighter.IsSpawned || Fighter.IsDisposed || !IsVisible) return;
        Follow();
        UpdateMirror();
        Fall();
        Lift();
        HoldStill();
    }
    protected override void OnDestroyed() { if (Fighter.Ctrl == this) Fighter.Ctrl = null; }

    public bool IsVisible
    {
        get => avatar is { IsAlive: true, IsActive: true };
        set
        {
            if (!avatar.IsAlive() || avatar.Active == value) return;
            // What struck him while nobody saw him is over.
            avatar.Get<BeHitColorChange>()?.Enabled = false;
            avatar.Active = value;
            // The weather may have come after the model.
            if (value) SceneSetting.Instance?.SetConfigShader(avatar, skinOnly: false);
            // An animator that is switched on starts over.
            if (value) Restart();
            if (value) Fighter.BuffMgr.UpdateBuffHideState(); else Fighter.BuffMgr.HideAllBuff();
        }
    }

    // His weapon hand stays on the viewer's side, whichever way he looks. Around one enemy nobody changes hands.
    public bool IsMirror { get; set { if (field != value) (field, isMirrorDirty) = (value, true); } }
    bool LooksLeft { get; set { if (field != value) (field, isMirrorDirty) = (value, true); } }
    public void CheckFaceCamera()
    {
        if (Battle.FighterMgr.SoloFighter is not null) return;
        LooksLeft = BattleCamera.Instance is { } camera ? Vector3.Dot(Fighter.Forward, camera.Right) < 0 : Fighter.TeamSide == 1;
        if (Battle.GameMode != GameMode.GameMode_Resource) IsMirror = LooksLeft;
    }
    void UpdateMirror()
    {
        CheckFaceCamera();
        if (!isMirrorDirty || avatar is null) return;
        isMirrorDirty = false;
        avatar.LocalScale = avatar.LocalScale with { X = MathF.Abs(avatar.LocalScale.X) * (IsMirror ? -1 : 1) };
        avatar.LocalAngles = new(0, LooksLeft ? -towardsViewer : towardsViewer, 0);
    }

    // Animation
    internal void OnState(FighterState state)
    {
        (holds, behind) = (0, 0);
        if (state.State == FighterStateType.Stark) { PauseAnim(); return; }
        ResumeAnim();
        if (state.Animation.Length > 0) Begin(state);
    }
    internal void KeepState()
    {
        if (wantedState != 0 && Animator is { IsFading: false } animator && animator.Current.Hash != wantedState)
            animator.Play(wantedState);
    }
    public void PauseAnim() => Animator?.Speed = 0;
    public void ResumeAnim() => Animator?.Speed = 1;

    internal void OnPaused(bool paused)
    {
        if (paused) { EffectManager.Instance.PauseEffectOfOwnerFighter(Fighter); PauseAnim(); }
        else { EffectManager.Instance.ResumeEffectOfOwnerFighter(Fighter); ResumeAnim(); }
    }

    // Coming and going
    void AttachStartEffect()
    {
        if (startEffectAttached || avatar is null || !Fighter.IsSpawned) return;
        startEffectAttached = true;
        foreach (var effect in Look?.initEffects ?? [])
            EffectManager.Instance.PlayUnloadEffect(effect, Node, null, null, false, false, 0, true, null);
        if (IsShownAsBoss) EffectManager.Instance.PlayUnloadEffect(bossAura, Node, Node, null, false, false, 0, true, null);
    }
    bool IsShownAsBoss => Fighter.NpcId > 0 && DataTableMgr.Instance.GetSceneTable(
        Battle.SceneId)?.Items[Battle.DungeonId]?.ShowEnemyBoss.Contains((int)Fighter.NpcId) == true;
    IEnumerable<int> StartEffects => (Look?.initEffects ?? []).Append(bossAura);

    void ShowShadow(bool shown)
    {
        foreach (var figure in avatar.IfAlive()?.Below<Figure>(inactive: true) ?? []) figure.CastsShadow = shown;
    }

    internal void OnSpawned()
    {
        AttachStartEffect();
        IsVisible = true;
        if (IsShownAsBoss) Play(CommonEffectID.CommonEffectID_Boss_Warning, Fighter, Fighter);
        Raise(EID_FIGHTER_SPAWN);
    }
    internal void OnDie()
    {
        if (startEffectAttached) foreach (var effect in StartEffects) EffectManager.Instance.RemoveEffectByOwnerID(Node, effect);
        ShowShadow(false);
        Raise(EID_FIGHTER_DIE);
    }
    internal void OnRelive()
    {
        EffectManager.Instance.ResumeEffectOfOwnerFighter(Fighter);
        ShowShadow(true);
        Play(CommonEffectID.CommonEffectID_Relive, Fighter, Fighter);
        Raise(EID_FIGHTER_RELIVE);
    }

    internal void OnDisposed(bool destroyImmediatly)
    {
        EffectManager.Instance.RemoveEffectByOwnerFighter(Fighter);
        if (destroyImmediatly) Node.DestroyNow();
        else
        {
            ShowShadow(false);
            Node.Need<FadeoutAndDestory>().time = 2;
        }
        Raise(EID_FIGHTER_DISPOSE);
    }

    static void Play(CommonEffectID effect, Fighter? owner, Fighter? target) =>
        EffectManager.Instance.PlayEffect((int)effect, owner, target);
    internal void Raise(int id) => EventMgr.Raise(id, Fighter);
    internal static void Raise(int id, params object?[] data) => EventMgr.Raise(id, data);
}
