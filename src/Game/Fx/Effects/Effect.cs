using System.Numerics;
using static Velmora.Tables.EffectFollowType;
using static Velmora.Tables.EffectTargetType;

namespace Velmora.Game;

/// <summary>One effect that plays: a copy of its template, put where its owner, its target or a bullet is.</summary>
[Scripted]
public sealed class Effect(EffectData data)
{
    static int lastId;

    string forcedLayer = "";
    bool ignoresTimeScale, sounds;
    float age;
    int ownLayer;

    /// <summary>From 1, never used again.</summary>
    public int InstanceID { get; } = ++lastId;
    public int EffectID => data.id;
    /// <summary>In seconds; 0 or less has no end.</summary>
    public float MaxLifeTime => data.lifeTime / 1000f;
    public bool Valid => data.valid;
    public EffectFollowType FollowType => data.followTargetType;
    public EffectTargetType TargetType => data.targetType;
    public Node? EffectGo { get; private set; }
    public Node? OwnerTransform { get; private set; }
    public Node? TargetTransform { get; private set; }
    public EffectOption? RunningOption { get; private set; }
    public bool IsPaused { get; private set; }
    public bool IsDisposed { get; private set; }
    public Fighter? OwnerFighter => FighterOf(OwnerTransform);
    public Fighter? TargetFighter => FighterOf(TargetTransform);
    static Fighter? FighterOf(Node? node) => node.IfAlive()?.Get<FighterGoCtrl>()?.Fighter;

    /// <summary>It sits on somebody or something, or on the camera.</summary>
    bool IsAttached => FollowType is not (Effect_Follow_None or Effect_Follow_Bullet);
    bool FollowsOwner => FollowType is Effect_Follow_Self or Effect_Follow_Self_Bloodbar or Effect_Follow_Self_Floor;
    bool FollowsTarget => FollowType is Effect_Follow_Target or Effect_Follow_Target_Bloodbar or Effect_Follow_Target_Floor;

    /// <param name="lookType">1 turns it to the target.</param>
    /// <param name="forceLayer">Where it is drawn; empty for the usual layer.</param>
    public void Play(Node? selfTransform, Node? targetTransform, Node? bulletTransform, bool ignoreTimescale, bool fixFloor, int lookType,
        bool mirrorable, string? forceLayer)
    {
        (OwnerTransform, TargetTransform, ignoresTimeScale, forcedLayer) =
            (selfTransform.IfAlive(), targetTransform.IfAlive(), ignoreTimescale, forceLayer ?? "");
        if ((EffectGo = EffectManager.Instance.CreateEffectGo(data.effect)) is { } go)
        {
            RunningOption = go.Get<EffectOption>();
            if (ignoresTimeScale) UnscaleTimeEffect.Free(go);
            ownLayer = go.Layer;
            Show(FollowType == Effect_Follow_Camera_Normal ? BattleLayers.Usual : BattleLayers.Effects);
            if (IsAttached) Attach(go); else Place(go, bulletTransform.IfAlive());
            if (lookType == 1 && TargetTransform is { } target) go.LookAt(target.Position);
            if (mirrorable && FollowType is Effect_Follow_Self or Effect_Follow_Target or Effect_Follow_Self_Bloodbar
                or Effect_Follow_Target_Bloodbar && go.Below<MirrorEffect>(inactive: true).FirstOrDefault() is { } mirror)
                mirror.Enabled = (FollowsOwner ? OwnerFighter : TargetFighter)?.Ctrl is { IsMirror: true };
            ClearTrail(go);
            go.Active = true;
        }
        if (data.sound.Length == 0 || MusicMgr.Instance is not { } music) return;
        if (sounds = data.repeatSound) music.PlayRepeatSound(data.sound); else music.PlaySound(data.sound);
    }

    /// <summary>What belongs to nobody stays where its template is drawn.</summary>
    void Show(string usual) => Common.SetGameObjectLayer(EffectGo.IfAlive(),
        FollowType == Effect_Follow_Camera_Back ? Layers.Number(BattleLayers.Back) : OwnerTransform is null ? ownLayer
        : Layers.Number(forcedLayer.Length > 0 ? forcedLayer : usual));

    void Attach(Node go)
    {
        var parent = FollowsOwner ? OwnerTransform : FollowsTarget ? TargetTransform : BattleCamera.Instance?.Node;
        if (parent is not null) go.SetParent(FindBelow(parent, data.targetObjName) ?? parent, keepWorld: false);
        var place = data.offset;
        if (FollowType == Effect_Follow_Self_Bloodbar) place.Y += OwnerFighter?.Ctrl?.BarPlace.Y ?? 0;
        if (FollowType == Effect_Follow_Target_Bloodbar) place.Y += TargetFighter?.Ctrl?.BarPlace.Y ?? 0;
        (go.LocalPosition, go.LocalAngles, go.LocalScale) = (place, data.rotation, Vector3.One);
        KeepOnFloor(go);
    }

    void Place(Node go, Node? bullet)
    {
        (go.LocalPosition, go.LocalRotation, go.LocalScale) = (Vector3.Zero, Quaternion.Identity, Vector3.One);
        if (FollowType == Effect_Follow_Bullet) { (go.LocalPosition, go.LocalAngles) = (data.offset, data.rotation); return; }
        if (OwnerTransform is { } owner) go.LookAt(go.Position + owner.Forward);
        switch (TargetType)
        {
            case Effect_Target_Self or Effect_Target_Self_Floor: PutAt(OwnerTransform); break;
            case Effect_Target_Target or Effect_Target_Target_Floor: PutAt(TargetTransform); break;
            case Effect_Target_Bullet: PutAt(bullet); break;
            case Effect_Target_To_Self: Fly(TargetTransform, OwnerTransform); break;
            case Effect_Self_To_Target: Fly(OwnerTransform, TargetTransform); break;
        }
        if (TargetType is Effect_Target_Self_Floor or Effect_Target_Target_Floor) PutOnFloor(go);

        // The offset turns and grows with whom it is measured from.
        void PutAt(Node? at)
        {
            if (at is null) return;
            var node = FindBelow(at, data.targetObjName);
            go.Position = at.ToWorld((node is null ? Vector3.Zero : at.ToLocal(node.Position)) + data.offset);
            // Whoever is large is hit hard.
            foreach (var scaler in go.Below<EffectScaler>(inactive: true))
                (scaler.SyncScaleWith, scaler.Growth) = (at, at.Get<FighterGoCtrl>()?.Growth ?? 1);
        }
        void Fly(Node? from, Node? to)
        {
            if (from is null || to is null) return;
            go.Position = from.Position;
            var mover = go.Need<MoveFromToWithTransform>();
            (mover.from, mover.to, mover.offset, mover.Enabled) = (from, to, data.offset, true);
        }
    }

    static Node? FindBelow(Node node, string name) => name.Length == 0 ? node : QivHelper.SearchFirstInChildrenByName(node, name);

    void KeepOnFloor(Node go)
    {
        if (FollowType is Effect_Follow_Self_Floor or Effect_Follow_Target_Floor) PutOnFloor(go);
        else if (RunningOption is { forceGround: true } && (FollowType switch { Effect_Follow_Self => OwnerFighter,
            Effect_Follow_Target => TargetFighter, _ => null }) is { } followed)
            go.Position = go.Position with { Y = followed.FloorY };
    }
    void PutOnFloor(Node go)
    {
        if ((OwnerFighter ?? TargetFighter)?.Battle.CurrentBattleField is { } field)
            go.Position = go.Position with { Y = field.FloorCenter.Y };
    }

    public void Update(float deltaTime)
    {
        if (IsPaused || IsDisposed) return;
        age += deltaTime;
        if (EffectGo is not { IsAlive: true, IsDoomed: false } go) { Dispose(); return; }
        KeepOnFloor(go);
        if (data.lifeTime >= 1 && age > MaxLifeTime) Dispose();
    }

    public void Pause()
    {
        if (IsPaused) return;
        IsPaused = true;
        foreach (var particles in EffectGo.IfAlive()?.Below<Particles>() ?? []) particles.Pause();
    }
    public void ResumeFromPause()
    {
        if (!IsPaused) return;
        IsPaused = false;
        foreach (var particles in EffectGo.IfAlive()?.Below<Particles>() ?? []) if (particles.IsPaused) particles.Play();
    }

    public void Hide() => Common.SetGameObjectLayer(EffectGo.IfAlive(), BattleLayers.Hidden);
    public void UnHide() => Show(BattleLayers.Effects);

    /// <summary>Lets trails begin where the object is now.</summary>
    public void ClearTrail(Node? go)
    {
        foreach (var trail in go?.Below<Trail>(inactive: true) ?? [])
        {
            trail.CastsShadow = false;
            trail.Clear();
        }
    }

    public void Dispose()
    {
        if (IsDisposed) return;
        IsDisposed = true;
        if (sounds) MusicMgr.Instance?.RemoveSound(data.sound);
        EffectGo.IfAlive()?.Destroy();
    }
}

/// <summary>What the template of an effect asks for.</summary>
[Scripted]
public sealed class EffectOption : Component
{
    /// <summary>It stays on the ground below whom it follows.</summary>
    public bool forceGround { get; set; }
    /// <summary>It isn't seen while a skill fills the whole screen.</summary>
    public bool hideOnUltraSkill { get; set; }
}

/// <summary>Flies from a place near one object to the same place near another one.</summary>
public sealed class MoveFromToWithTransform : Component
{
    public Node? from { get; set; }
    public Node? to { get; set; }
    public float speed { get; set; } = 4;
    public bool lookAt { get; set; }
    public Vector3 offset { get; set; }
    public bool autoDestroy { get; set; } = true;

    protected override void OnEnabled() { if (from.IfAlive() is { } start) Move(start.ToWorld(offset)); }

    protected override void OnFrame()
    {
        if (to.IfAlive() is not { } end)
        {
            if (to is not null && autoDestroy) Node.Destroy();
            return;
        }
        var goal = end.ToWorld(offset);
        Move(BattleMath.MoveTowards(Node.Position, goal, speed * Clock.Delta));
        if (autoDestroy && Node.Position == goal) Node.Destroy();
    }

    void Move(Vector3 place)
    {
        Node.Position = place;
        if (lookAt && to.IfAlive() is { } end) Node.LookAt(end.Position);
    }
}
