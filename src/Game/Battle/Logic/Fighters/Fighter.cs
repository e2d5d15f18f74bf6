using System.Numerics;

namespace Velmora.Game;

/// <summary>One participant of a battle.</summary>
[Awaits("the fighters")]
public partial class Fighter : LogicTransform
{
    public PlayerActor Actor => null!;
    public LogicBattle Battle => null!;
    public LogicBattleFighterStartInfo? StartInfo => null;
    /// <summary>0 left, 1 right.</summary>
    public int TeamSide => 0;
    public int Wave => 0;
    public long NpcId => 0;
    public bool IsSpawned => false;
    public bool IsDisposed => false;
    public bool IsAlive => false;
    /// <summary>Alive, or about to come back.</summary>
    public bool IsRealAlive => false;
    public bool IsIdle => false;
    public bool IsVisible => false;
    public bool IsFighting => false;
    public bool IsReadyToFight => false;
    /// <summary>Thrown off the field, dead.</summary>
    public bool IsDieFly => false;
    public float DyingTime => 0;
    public int Life { get; set; }
    public int MaxLife => 0;
    public int StartLife => 0;

    public void Spawn(Vector3 position, Vector3 forward) { }
    public void OnEnterField(LogicBattleField field) { }
    public void OnLeaveField(LogicBattleField field) { }
    public void OnFightingStart() { }
    public void OnFightingEnd() { }
    /// <summary>Sends him to his place in the formation; false when he stands there, within diff on each axis, or cannot go.</summary>
    public bool AutoRunToFieldFightPosition(Vector3 diff) => false;
    public void SetForwardToFieldForward() { }
    public void RunForward() { }
    public void ForceIdle() { }
    public void Victory() { }
    public void ProcessSelfKill() { }
    public void ClearBuffs() { }
    public bool CanDoSkill(int skillType) => false;
    public bool DoSkill(int skillType) => false;
    public void Dispose(bool destroyImmediatly) { }
}

/// <summary>Everybody in one battle.</summary>
[Awaits("the fighters")]
public sealed partial class FighterManager(LogicBattle battle) : IDisposable
{
    public LogicBattle Battle => battle;
    /// <summary>Both sides and all waves, the dead included, in the order of their making.</summary>
    public List<Fighter> AllFighters { get; } = [];
    /// <summary>The living.</summary>
    public List<Fighter> Fighters { get; } = [];
    public List<Fighter> LeftGroup { get; } = [];
    public List<Fighter> RightGroup { get; } = [];
    /// <summary>Whoever performs an ultimate skill in close-up.</summary>
    public Fighter? SoloFighter => null;
    public bool IsAllFighterLoaded => true;

    public void InitializeCurrentSceneFighters() { }
    public void FixedUpdate(float deltaTime) { }
    public void CastSceneBuffs() { }
    public void Dispose() { }
}

/// <summary>The places of the fighters on a field.</summary>
[Awaits("the fighters")]
public sealed partial class FighterBlockManager(LogicBattleField owner)
{
    public LogicBattleField Field => owner;
    public void AddFighterToPositionBlock(Fighter fighter) { }
    public void RemoveFighterFromPositionBlock(Fighter fighter, bool rearrange) { }
    public Vector3 GetFighterPosition(Fighter fighter) => Vector3.Zero;
    public Vector3 GetFighterRelativeOffset(Fighter fighter) => Vector3.Zero;
}

/// <summary>The combos of both sides.</summary>
[Awaits("the fighters")]
public sealed partial class ComboManager
{
    public void Update(float deltaTime) { }
}

/// <summary>Which skills are locked for a moment, by side.</summary>
[Awaits("the fighters")]
public sealed partial class SkillLockManager
{
    public void Reset() { }
    public void Update(float deltaTime) { }
}

/// <summary>What each fighter has done in a battle.</summary>
[Awaits("the fighters")]
public sealed partial class BattleStatistics(LogicBattle battle) : IDisposable
{
    public LogicBattle Battle => battle;
    /// <summary>Keeps them for the page that shows them after the battle.</summary>
    public static void SaveLastStatistics(BattleStatistics statistics) { }
    public void Dispose() { }
}
