using Velmora.Game;
using Velmora.Tables;

namespace Velmora.Tests;

/// <summary>
/// Fights of the chapters as different players fight them, each with the crew that one has by then: somebody who never presses a
/// skill, the game's own Auto, and somebody who watches.
/// </summary>
static class StagePlayers
{
    const int dressed = 7, storms = 10_000;
    /// <summary>Chapters that take days. Whoever gets there has grown in all that counts.</summary>
    const int slow = 4;
    const float longest = 300;

    /// <summary>The captain's level at the first, the sixth and the last stage of each chapter.</summary>
    static readonly int[][] arrivals = [[], [1, 3, 6], [7, 11, 13], [14, 16, 17], [17, 18, 20], [28, 29, 31], [31, 33, 35], [37, 39, 41],
        [44, 44, 45], [50, 50, 50], [56, 56, 56]];
    /// <summary>Who comes aboard before which stage.</summary>
    static readonly (int Chapter, int Stage, int Hero)[] aboard = [(1, 1, 9001), (1, 1, 9002), (1, 4, 9003), (1, 6, 9004), (1, 8, 9005),
        (2, 1, 9006), (2, 2, 9009), (2, 7, 9010), (3, 8, 9008), (4, 1, 9007)];
    /// <summary>Whoever stands further in front takes the place.</summary>
    static readonly int[] wanted = [9001, 9002, 9004, 9003, 9010, 9007, 9008, 9009, 9006, 9005];

    internal enum Player { Never, Auto, Good }

    sealed class Watching : IBattleListener;

    /// <summary>The captain's level when he comes to a stage, by its place from 0.</summary>
    internal static int Arrival(int chapter, int place) => arrivals[chapter] is var at && place < 5 ? at[0] + (at[1] - at[0]) * place / 5
        : at[1] + (at[2] - at[1]) * (place - 5) / 4;

    internal static int[] Team(int chapter, int stage)
    {
        var here = aboard.Where(one => (one.Chapter, one.Stage).CompareTo((chapter, stage)) <= 0).Select(one => one.Hero).ToArray();
        // From the fourth chapter on a good line-up reaches both rows.
        return chapter >= slow ? [9001, 9010, 9003, 9004, 9009] : [.. wanted.Where(here.Contains).Take(5)];
    }

    internal static (int Stars, float Seconds) Fight(int scene, int stage, int[] team, int level, Player player, int seed, IBattleListener? listener = null,
        List<LogicBattleFighterStartInfo>? foes = null, Action<LogicBattle>? began = null)
    {
        var info = new LogicBattleStartInfo(scene, stage, Crew(scene % storms, team, level), null, team[0], 0, offline: true, 0, 0);
        if (foes is not null) info.overrideRightFighters = foes;
        var fought = Fight(info, player, seed, listener, began);
        return (fought.Stars, fought.Milliseconds / 1000f);
    }

    internal static Server.Referee.Verdict Fight(LogicBattleStartInfo info, Player player, int seed, IBattleListener? listener = null,
        Action<LogicBattle>? began = null)
    {
        var battle = new LogicBattle(info, listener ?? new Watching());
        began?.Invoke(battle);
        Watcher watcher = new(battle);
        return Server.Referee.Run(battle, seed, (int)longest * 30, () =>
        {
            if (battle.IsAutoCastSkill != (player == Player.Auto)) battle.UnlockAutoMode(player == Player.Auto);
            if (player == Player.Good) watcher.Look();
        });
    }

    static PlayerActor[] Crew(int chapter, int[] team, int captain) =>
        chapter >= slow ? GrownCaptain.Crew(captain, team) : [.. team.Select(id => Grown(id, captain))];

    /// <summary>Grown by what everybody does for his heroes. The first ones have nothing to wear yet.</summary>
    static PlayerActor Grown(int id, int captain)
    {
        var usual = UsualCrew.At(captain);
        var hero = PlayerActor.CreatePlayerActor(id, usual.Hero);
        (hero.Star, hero.Quality) = (Math.Max(hero.Star, usual.Star), usual.Quality);
        for (var seq = 0; seq < hero.SkillInSeq.Length; seq++)
            if (hero.SkillInSeq[seq] is { } skill) skill.Level = usual.SkillAt(seq);
        if (captain < dressed) return hero;
        var pieces = usual.Equipment(DataTableMgr.Instance.GetRoleTable(id)!);
        hero.WearEquipment(pieces, [.. pieces.Select(_ => usual.Gear)]);
        return hero;
    }

    /// <summary>
    /// Presses as somebody does who looks: three times a second, half a second after what he has seen, one skill at a time.
    /// </summary>
    sealed class Watcher(LogicBattle battle)
    {
        const int look = 10, reaction = 15;

        public void Look()
        {
            if (battle.FrameCount % look != 0 || battle.CurrentBattleField is not { CurrentState: LogicBattleFieldStateType.Fighting }
                || battle.FighterMgr.SoloFighter is not null) return;
            var (own, foes) = (battle.FighterMgr.LeftGroup, battle.FighterMgr.RightGroup);
            if (foes.Count == 0 || own.Exists(hero => hero.ArrangedSkillType >= 0)) return;
            var ready = own.Where(hero => hero.CanDoSkill((int)SkillType.Advance)).ToArray();
            var captain = battle.FighterMgr.LeftCaptain is { } leader && leader.CanDoSkill((int)SkillType.Ultra) ? leader : null;

            // Somebody winds up: whoever can reach him stops him.
            var warned = foes.Where(foe => Warns(foe) && foe.StateData.SkillStateData.Frame >= reaction).ToArray();
            var boss = foes.Find(foe => foe.IsBoss);
            // The captain's great moment stops everybody, and hurts those most whose guard is down. It waits for the boss, or for a crowd.
            if (captain is not null && !(HandsOff(captain) && captain.LostLifePercent > 0.4f)
                && (boss is not null ? Weak(boss) : foes.Exists(Weak) || foes.Count > 2))
            {
                Press(captain, SkillType.Ultra);
                return;
            }
            foreach (var foe in warned.Where(foe => Left(foe) > 20))
                if (ready.OrderByDescending(hero => warned.Count(other => Reaches(hero, other))).FirstOrDefault(
                    hero => Stops(hero) && Reaches(hero, foe) && (!HandsOff(hero) || hero.LostLifePercent < 0.5f)) is { } stopper)
                {
                    Press(stopper, SkillType.Advance);
                    return;
                }

            // A wave that is as good as won needs nothing more: the next one comes rested.
            if (battle.Wave < battle.BattleCount && foes is [{ LostLifePercent: > 0.6f }]) return;
            // For everybody who may wind up, one who can stop him is kept back.
            var dangers = foes.Where(Dangerous).ToArray();
            var kept = ready.Where(hero => Stops(hero) && dangers.Any(foe => Reaches(hero, foe)))
                .OrderByDescending(hero => dangers.Count(foe => Reaches(hero, foe))).Take(dangers.Length).ToArray();
            foreach (var hero in ready)
            {
                if (HandsOff(hero) || kept.Contains(hero)) continue;
                if (Heals(hero) && !own.Exists(mate => mate.LostLifePercent > 0.6f)
                    && own.Average(mate => mate.LostLifePercent) < 0.3f) continue;
                Press(hero, SkillType.Advance);
                return;
            }
        }

        static bool HandsOff(Fighter hero) => hero.HaveBuffFunction(Buff_Function_Type.Damage_On_Advance_Skill_Start);
        static void Press(Fighter hero, SkillType skill) => hero.ArrangeManualSkill((int)skill);

        static SkillActionFrameEvent? Blow(Fighter foe) => foe.Skills[(int)SkillType.Advance]?.ActionFrameEvents.FirstOrDefault(
            what => what.eventType == SkillActionFrameEventType.FE_Attack);
        /// <summary>His skill can be seen coming.</summary>
        static bool Dangerous(Fighter foe) => Blow(foe) is { actionFrame: > 35 };
        static bool Warns(Fighter foe) => foe.CurrentSkill is { SkillTypeID: (int)SkillType.Advance } && Dangerous(foe) && Left(foe) > 0;
        static int Left(Fighter foe) => Blow(foe)!.actionFrame - foe.StateData.SkillStateData.Frame;
        static bool Weak(Fighter foe) => foe.GetBuffPercentValue(Buff_Function_Type.Be_Hurt_Phyx_Change_Percent) > 0.1f;
        static bool Heals(Fighter hero) => hero.Skills[(int)SkillType.Advance]!.ActionFrameEvents.Any(
            what => what.eventType == SkillActionFrameEventType.FE_Attack && what.GetN("damage") < 0);

        static bool Stops(Fighter hero)
        {
            var skill = hero.Skills[(int)SkillType.Advance]!;
            foreach (var what in skill.ActionFrameEvents)
            {
                if (what.eventType == SkillActionFrameEventType.FE_Attack
                    && (what.GetN("fly") > 0 || Stuns((int)what.GetN("buffid")))) return true;
                if (what.eventType == SkillActionFrameEventType.FE_Buff
                    && what.paramerters.Any(buff => Stuns((int)buff.nValue))) return true;
            }
            return false;
            static bool Stuns(int buff) => buff > 0 && BuffData.Of(buff) is { } data && data.buffTarget != Target_Team_Type.Team_Type_Self
                && data.Has(Buff_Function_Type.UnAction);
        }

        static Fighter? Target(Fighter hero) =>
            hero.Skills[(int)SkillType.Advance]!.SkillDataInfo is { targetTeamType: Target_Team_Type.Team_Type_Enemy } info
            ? SkillSelectHelper.SelectFighterByRules(hero, hero.FighterMgr.Fighters, info.filterRules, info.selectRules,
                other => other.TeamSide != hero.TeamSide && other.IsAlive,
                (a, b) => SkillSelectHelper.CompareFighterByRule(hero, a, b, 0)) : null;
        /// <summary>Whether his skill would strike him, wherever it aims.</summary>
        static bool Reaches(Fighter hero, Fighter foe)
        {
            if (Target(hero) is not { } target) return false;
            if (target == foe || hero.Skills[(int)SkillType.Advance]!.SkillDataInfo.maxTargetNumber == 1) return target == foe;
            if (Blow(hero) is not { } range) return false;
            var off = foe.Position - (range.GetN("rt") == 1 ? target : hero).Position;
            return MathF.Abs(MathF.Abs(off.Z) - range.GetN("roffsetx") / 100f) < range.GetN("rx") / 200f
                && MathF.Abs(off.X) < range.GetN("rz") / 200f;
        }
    }
}
