using System.Runtime.CompilerServices;
using Way = Velmora.Engine.Passage;

namespace Velmora.Game;

/// <summary>
/// The words in which fighters' models are told what to do. In battles their states are played by name; a <see cref="FighterController"/>
/// sets values and triggers instead, which lead from state to state by themselves.
/// </summary>
[Scripted]
public static class FighterAnimatorHash
{
    public static readonly Dictionary<int, string> HashToNameMap = [];

    // Values and triggers
    public static readonly int
        IsAlive = Hash(), IsRunning = Hash(), IsGround = Hash(), IsStark = Hash(), IsStiff = Hash(), IsVertigo = Hash(), IsDying = Hash(),
        IsAttacking = Hash(), AttackInt = Hash(), BeHitLevel = Hash(), NormalizeTime = Hash(),
        Attack = Hash(), BeHit = Hash(), Jump = Hash(), Run = Hash(), Victory = Hash();
    public static readonly int
        StateIdle = Hash(), StateRun = Hash(), StateSprint = Hash(), StateJump = Hash(), StateVictory = Hash(),
        StateVertigo = Hash(), StateStark = Hash(),
        StateAttack1 = Hash(), StateAttack2 = Hash(), StateAttack3 = Hash(), StateAttack4 = Hash(), StateAttack5 = Hash(),
        StateAttack6 = Hash(), StateBeHit1 = Hash(), StateBeHit2 = Hash(), StateSBeHit1 = Hash(), StateSBeHit2 = Hash(),
        StateDie = Hash(), StateDown = Hash(), StateDownIdle = Hash(), StateBeHitDown = Hash(), StateResurrection = Hash();
    public const int StateNone = 0;

    /// <summary>The name of a state or value; nothing for a number that is none.</summary>
    public static string HashToName(int hashValue) => HashToNameMap.GetValueOrDefault(hashValue, "");

    static int Hash([CallerMemberName] string field = "")
    {
        var name = field.StartsWith("State") ? field["State".Length..] : field;
        var hash = Controller.Hash(name);
        HashToNameMap[hash] = name;
        return hash;
    }

    /// <summary>As long as nobody has set a value it leads nowhere, so that a battle may play what it likes.</summary>
    const float unset = -1;
    const float turning = 0.1f;
    const int attacks = 6;

    static readonly ILookup<string, FighterBehavior> behaviours = ((FighterBehavior[])
    [
        new("Idle", AvatarFaceLook.FaceLook_FightIdle), new("Victory", AvatarFaceLook.FaceLook_Victory),
        new("SBeHit1", AvatarFaceLook.FaceLook_Hurt), new("Vertigo", AvatarFaceLook.FaceLook_Hurt),
        new("Sprint"), new("Down"), new("DownIdle"), new("BeHitDown"), new("Resurrection"),
        new BeHurtBehavior(), new FighterDieBehavior(), new FighterRunBehavior(), new FighterJumpBehavior(),
        .. Enumerable.Range(0, attacks).Select(skill => new FighterAttackBehavior((SkillType)skill)),
    ]).ToLookup(behaviour => behaviour.State);

    static readonly HashSet<string> triggers = ["Attack", "BeHit", "Jump", "Run", "Victory", "Landed", "IsStiff"];
    static readonly Dictionary<string, float> values = new() { ["IsAlive"] = unset, ["IsVertigo"] = unset };
    static readonly Way[] ways =
    [
        new(null, "Die", 0, 0, Off("IsAlive")), new("Die", "Resurrection", 0, 0, On("IsAlive")),
        new("Resurrection", "Idle", turning, 1, On("IsAlive")),
        new(null, "Vertigo", turning, 0, On("IsVertigo")), new("Vertigo", "Idle", turning, 0, Off("IsVertigo")),
        new(null, "BeHit1", 0, 0, On("BeHit")), new("BeHit1", "Idle", turning, 1, On("IsStiff"), new("StiffTime", Compare.Below, 0.01f)),
        .. Enumerable.Range(1, attacks).SelectMany(attack => new Way[]
        {
            new(null, $"Attack{attack}", turning, 0, On("Attack"), new("AttackInt", Compare.Is, attack)),
            new($"Attack{attack}", "Idle", turning, 1, On("AttackInt")),
        }),
        new(null, "Run", turning, 0, On("Run")), new("Run", "Idle", turning, 0, Off("IsRunning")),
        new(null, "Jump", turning, 0, On("Jump")), new("Jump", "Idle", turning, 0, On("Landed")),
        new(null, "Victory", turning, 0, On("Victory")),
    ];
    static Condition On(string value) => new(value);
    static Condition Off(string value) => new(value, Compare.Is, 0);

    /// <summary>Whoever can triumph is a fighter.</summary>
    [ModelStates]
    internal static Controller Of(Controller plain) => !plain.States.Any(state => state.Name == "Victory") ? plain : new()
    {
        States = [.. plain.States.Select(state => state with { Behaviours = [.. behaviours[state.Name]] })],
        Passages = ways, Values = values, Triggers = triggers,
    };
}
