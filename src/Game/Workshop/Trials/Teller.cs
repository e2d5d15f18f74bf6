/*
 * Turns the callbacks of a battle into short lines, stamped with the time of the fight, and hands
 * them to the given action. A hit waits in one field until the change of life that follows
 * completes its line; whatever else is told first sends the waiting hit on its own, so the lines
 * keep the order of the events. The time comes from the frame count of the battle, at thirty
 * frames to the second, so Battle should be set before the fight begins.
 */
namespace Velmora.Game;

/// <summary>Tells a battle in words while it is fought.</summary>
public sealed class Teller(Action<string> say) : IBattleListener
{
    public LogicBattle? Battle { get; set; }

    /// <summary>Both sides may have the same people; a star marks the right one.</summary>
    static string Name(Fighter? fighter) => fighter is null ? "somebody" : $"{fighter.Actor.Name}{(fighter.TeamSide == 0 ? "" : "*")}";
    // A hit is told before the life changes.
    string? hit;
    /// <summary>
    /// Sends a waiting hit first, so that a later event isn't told ahead of it. Frame 45 is stamped
    /// 1.5 s; without a Battle the number stays blank.
    /// </summary>
    void Say(string what)
    {
        if (hit is not null) say(hit + ".");
        hit = null;
        say($"{Battle?.FrameCount / 30f,6:0.0} s  {what}");
    }
    /// <summary>
    /// A hit that finds another still waiting, such as one after a dodge that changed no life,
    /// sends that one without a life.
    /// </summary>
    void SayHit(string what)
    {
        if (hit is not null) say(hit + ".");
        hit = $"{Battle?.FrameCount / 30f,6:0.0} s     {what}";
    }
    /// <summary>
    /// Completes the waiting hit. Changes of life with no hit before them, as from a buff, are left
    /// out here.
    /// </summary>
    void IBattleListener.OnLifeChanged(Fighter fighter)
    {
        if (hit is null) return;
        say($"{hit}; {fighter.Life} left.");
        hit = null;
    }

    /// <summary>
    /// Other events pass unheard. A change of state is told only for an array of exactly two
    /// numbers whose second is above zero.
    /// </summary>
    void IBattleListener.Raise(int eventId, object? data)
    {
        switch (eventId)
        {
            case EID_BATTLE_NEW_NEXT_WAVE when Battle is { CurrentBattleField: not null } battle:
                Say($"Wave {battle.Wave} of {battle.BattleCount} begins.");
                break;
            case EID_BATTLE_NEW_TIMEOUT: Say("The time is over."); break;
            case EID_BATTLE_NEW_FIELD_STATE_CHANGE when data is int[] and [_, > 0] states:
                Say($"({(LogicBattleFieldStateType)states[1]})");
                break;
        }
    }
    void IBattleListener.OnFightingStart() => Say("The fight is on.");
    void IBattleListener.OnSpawned(Fighter fighter) => Say($"{Name(fighter)} comes with {fighter.Life} life.");
    void IBattleListener.OnEnterSkill(Fighter fighter, BaseSkill skill) => Say($"{Name(fighter)} uses {skill.SkillName}.");
    /// <summary>
    /// The endings for a critical hit and a combo belong to the last choice only, because + binds
    /// tighter than ?:. A dodge or an immunity is therefore told without them.
    /// </summary>
    void IBattleListener.OnBeHit(SkillHitFighterInfo hit) => SayHit(
        hit.IsDodge ? $"{Name(hit.Target)} dodges {Name(hit.Caster)}"
        : hit.IsImmunity ? $"{Name(hit.Target)} doesn't feel {Name(hit.Caster)}"
        : $"{Name(hit.Caster)} {(hit.IsDamage ? "hits" : "heals")} {Name(hit.Target)} for {MathF.Abs(hit.Damage):0}"
    + (hit.IsCrit ? ", critically" : "") + (hit.IsCombo ? ", in a combo" : ""));
    void IBattleListener.OnBuffHurt(Fighter fighter, int damage) =>
        Say($"   {Name(fighter)} {(damage < 0 ? "regains" : "suffers")} {Math.Abs(damage)}; {fighter.Life} left.");
    void IBattleListener.OnAddBuff(Fighter fighter, BattleBuff buff)
    {
        // The giver is named only when he isn't the bearer himself; a buff without a caster comes
        // from "somebody".
        var giver = buff.Caster == fighter ? "" : $" from {Name(buff.Caster)}";
        // At 600 s or more the time is left out.
        var time = buff.MaxTime < 600 ? $" for {buff.MaxTime:0.#} s" : "";
        Say($"   {Name(fighter)} gets {Effects(buff)}{giver}{time}.");
    }
    void IBattleListener.OnDie(Fighter fighter) => Say($"{Name(fighter)} falls.");
    void IBattleListener.OnRelive(Fighter fighter) => Say($"{Name(fighter)} stands up again.");

    /// <summary>
    /// Joins the functions of a buff with "and"; a buff that has none is told by its number
    /// instead.
    /// </summary>
    static string Effects(BattleBuff buff)
    {
        var all = buff.Data.buffFunctions.Select(does => $"{does.functionType} {does.value}".Replace('_', ' ').ToLowerInvariant());
        return string.Join(" and ", all) is { Length: > 0 } told ? told : $"buff {buff.BuffId}";
    }
}
