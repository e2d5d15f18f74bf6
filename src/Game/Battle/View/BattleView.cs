namespace Velmora.Game;

/// <summary>
/// Shows a battle and steps it: fighters, bullets, effects, sounds, map and camera. What belongs to the battle screen is left to whoever
/// derives from it and writes those members of <see cref="IBattleListener"/> anew.
/// </summary>
public partial class BattleView : Component, IBattleListener
{
    readonly Dictionary<Bullet, BulletGoCtrl> bullets = [];
    BattleScenery? scenery;
    FightersSeen? seen;
    Fighter? hidesScene;

    /// <summary>None before the beginning and after the end.</summary>
    public LogicBattle? Battle { get; private set; }
    protected internal BattleScenery? Scenery => scenery;

    public void Begin(LogicBattleStartInfo info, int randSeed = 0) => Begin(new LogicBattle(info, this), randSeed);
    /// <summary>Shows a battle of before again.</summary>
    public void Begin(LogicBattleRecorder record) => Begin(new LogicBattle(record, this), 0);
    void Begin(LogicBattle battle, int randSeed)
    {
        End();
        (Battle, seen) = (battle, new(battle));
        Share();
        battle.Start(randSeed);
    }

    /// <summary>Takes everything away.</summary>
    public virtual void End()
    {
        if (Battle is not { } battle) return;
        Loans.EndAll();
        Battle = null;
        battle.Clear();
        foreach (var bullet in bullets.Values) bullet.End(burst: false);
        bullets.Clear();
        EffectManager.Instance.Clear();
        ScaleTimeInfo.Instance.Stop();
        BattleCamera.Instance?.SetCurrentField(null, null);
        scenery?.Dispose();
        (scenery, ultimates, seen) = (null, null, null);
        if (BattleGameObjectPool.HasInstance) BattleGameObjectPool.Instance.Clean();
        BattlePrecacheManager.Instance.Clear();
        BattleLayers.Effects = BattleLayers.Usual;
    }
    protected override void OnDestroyed() => End();

    protected override void OnFixedStep() => Battle?.Update(LogicBattle.fixed_delta_time);
    protected override void OnFrame()
    {
        if (!IsPausedByPlayer) Loans.Step(Clock.RealDelta);
        // Also while a moment has the screen, which would pass as slowly.
        ScaleTimeInfo.Instance.Update();
        seen?.Arrange();
        if (Battle is not { IsPaused: false }) return;
        EffectManager.Instance.Update(Clock.Delta);
    }

    void IBattleListener.Raise(int eventId, object? data) => EventMgr.Raise(eventId, data);

    // Loading
    void IBattleListener.StartLoad(LogicBattle battle)
    {
        EffectManager.Instance.PreloadCommonEffects();
        foreach (var fighter in battle.FighterMgr.AllFighters) Precache(fighter);
        (scenery = new(battle)).StartLoad();
        if (!battle.IsShowToRenderTexture) (ultimates = new(this)).PreloadFighterSSkillAssets(battle);
    }
    bool IBattleListener.IsLoading => scenery is not { IsLoading: false } || BattlePrecacheManager.Instance.IsLoading
        || ultimates is { IsLoading: true };
    ShowSSkillController? ultimates;
    static void Precache(Fighter fighter)
    {
        var assets = new BattleAssets();
        assets.Add(fighter);
        BattlePrecacheManager.Instance.Precache(assets);
    }

    // Fighters
    void IBattleListener.OnCreated(Fighter fighter)
    {
        FighterGoCtrl.Create(fighter, Node);
        // Whoever joins later brings his own.
        if (scenery is not null) Precache(fighter);
    }
    bool IBattleListener.IsLoaded(Fighter fighter) => fighter.Ctrl is not { IsLoaded: false };
    bool IBattleListener.IsVisible(Fighter fighter) => fighter.Ctrl is { IsVisible: true };
    void IBattleListener.SetVisible(Fighter fighter, bool visible) => fighter.Ctrl?.IsVisible = visible;
    (System.Numerics.Vector3 Position, System.Numerics.Vector3 Forward) IBattleListener.Pose(Fighter fighter) =>
        fighter.Ctrl is { } seen ? (seen.Node.Position, seen.Node.Forward) : (fighter.Position, fighter.Forward);
    void IBattleListener.OnSpawned(Fighter fighter) => fighter.Ctrl?.OnSpawned();
    void IBattleListener.OnPaused(Fighter fighter, bool paused) => fighter.Ctrl?.OnPaused(paused);
    void IBattleListener.OnDisposed(Fighter fighter, bool immediately) => fighter.Ctrl?.OnDisposed(immediately);
    void IBattleListener.RemoveModel(Fighter fighter) => fighter.Ctrl?.OnDisposed(destroyImmediatly: true);

    void IBattleListener.OnState(Fighter fighter, FighterState state) => fighter.Ctrl?.OnState(state);
    void IBattleListener.KeepState(Fighter fighter, FighterState state) => fighter.Ctrl?.KeepState();
    void IBattleListener.OnLifeChanged(Fighter fighter) => EventMgr.Raise(EID_FIGHTER_LIFE_CHANGED, fighter);
    void IBattleListener.OnManaChanged(Fighter fighter) => EventMgr.Raise(EID_FIGHTER_MANA_CHANGED, fighter);
    void IBattleListener.OnRageChanged(Fighter fighter, int difference) =>
        FighterGoCtrl.Raise(EID_FIGHTER_RAGE_CHANGED, fighter, difference);
    void IBattleListener.OnDie(Fighter fighter)
    {
        Loans.EndOf(fighter);
        fighter.Ctrl?.OnDie();
    }
    void IBattleListener.OnRelive(Fighter fighter) => fighter.Ctrl?.OnRelive();
    void IBattleListener.OnKillEnemy(Fighter fighter) => EventMgr.Raise(EID_FIGHTER_KILL_ENEMY, fighter);
    void IBattleListener.OnAddRage(Fighter fighter, int value, AddRageType type, string? skillName)
    {
        if (fighter.IsOwn) FighterGoCtrl.Raise(EID_FIGHTER_ADD_RAGE, value, (int)type, skillName);
    }

    // Skills, hits and buffs
    void IBattleListener.OnEnterSkill(Fighter fighter, BaseSkill skill)
    {
        fighter.Ctrl?.OnEnterSkill(skill);
        if (skill.SkillTypeID == (int)SkillType.Ultra) ultimates?.Show(fighter);
    }
    void IBattleListener.OnLeaveSkill(Fighter fighter, BaseSkill skill)
    {
        Loans.EndOf(fighter);
        fighter.Ctrl?.OnLeaveSkill(skill);
        // One that is broken off never comes to the event that would show it again.
        if (hidesScene == fighter) Camera?.ShowScene();
    }
    void IBattleListener.OnBeHit(SkillHitFighterInfo hit) => hit.Target.Ctrl?.OnBeHit(hit);
    void IBattleListener.OnBuffHurt(Fighter fighter, int damage) => fighter.Ctrl?.OnBuffHurt(damage);
    void IBattleListener.OnCastBuff(Fighter caster, BaseSkill? skill, BuffData buff, IBattleBadge? badge) =>
        FighterGoCtrl.Raise(EID_BATTLE_NEW_CAST_BUFF, caster, skill, buff, badge);
    void IBattleListener.OnAddBuff(Fighter fighter, BattleBuff buff) => FighterGoCtrl.Raise(EID_BATTLE_NEW_ADD_BUFF, fighter, buff);
    int IBattleListener.PlayBuffEffect(BattleBuff buff) =>
        EffectManager.Instance.PlayEffect(buff.EffectId, buff.Caster, buff.AttachFighter);
    void IBattleListener.RemoveEffect(int instance) => EffectManager.Instance.RemoveEffectByInstanceID(instance, selfOnly: false);
    void IBattleListener.ShowEffect(int instance, bool visible)
    {
        if (visible) EffectManager.Instance.UnHideEffectByInstanceId(instance);
        else EffectManager.Instance.HideEffectByInstanceId(instance);
    }

    // Bullets
    void IBattleListener.OnFired(Bullet bullet) { if (BulletGoCtrl.Create(bullet) is { } seen) bullets[bullet] = seen; }
    void IBattleListener.OnDisposed(Bullet bullet, bool burst)
    {
        if (bullets.Remove(bullet, out var seen) && seen.IsAlive) seen.End(burst);
    }
}
