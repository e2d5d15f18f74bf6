/*
 * Builds tiny fights out of table rows made on the spot and steps them by hand. Buff, Skill and
 * Man each add a row, publish their tables with Put and return an id or a person. They are called
 * in that order, because a skill's events name buff ids and a person names skill ids. Begin then
 * adds scene and map, starts the battle and steps it until the field is fighting. From there Steps
 * and Until move it on, and nothing happens between their calls.
 */
using Velmora.Engine;
using Velmora.Game;
using static Velmora.Tests.Rows;

namespace Velmora.Tests;

/// <summary>
/// A fight of a few people with round numbers and one skill each, so that a person can work out what comes of it. The left side acts, and
/// whoever has no skill stands still. Everybody has 10000 life, 1000 attack and 200 defence, and never evades.
/// </summary>
public abstract class SmallFight : TestGame
{
    const int scene = 7, stage = 100;

    /// <summary>
    /// These lists only grow during a test. New ids are counted from their length, and the whole
    /// list is published again after each addition, so earlier rows stay valid.
    /// </summary>
    readonly List<RoleTable> roles = [];
    readonly List<RoleSkillTable> skills = [];
    readonly List<SkillBaseTable> numbers = [];
    readonly List<ActionEventTable> timelines = [];
    readonly List<RoleBuffTable> buffs = [];
    readonly List<RoleBuffFunctionTable> functions = [];

    protected LogicBattle Battle { get; private set; } = null!;
    /// <summary>
    /// Searched anew at each use, so it needs a battle from Begin. With several on a side it gives
    /// the first in the list.
    /// </summary>
    protected Fighter Left => Battle.FighterMgr.AllFighters.Find(fighter => fighter.TeamSide == 0)!;
    protected Fighter Right => Battle.FighterMgr.AllFighters.Find(fighter => fighter.TeamSide == 1)!;

    /// <summary>Somebody whose attributes are what they are called.</summary>
    protected sealed class Person : PlayerActor
    {
        /// <summary>
        /// Life returns this directly, so a test sets it before Begin to give somebody another
        /// amount.
        /// </summary>
        public int Health = 10000;
        public readonly Dictionary<int, float> Attributes = new()
        {
            [Attr_Attack] = 1000, [Attr_MagicAttack] = 1000, [Attr_Defense] = 200, [Attr_MagicDefense] = 200, [Attr_Accuracy] = 2,
        };
        /// <summary>
        /// An attribute that is not in the dictionary counts as 0.
        /// </summary>
        protected override float Attribute(int id) => Attributes.GetValueOrDefault(id);
        public override int Life => Health;
    }

    /// <param name="skills">By slot.</param>
    protected Person Man(params (SkillType Slot, int Skill)[] skills) => Man(null, skills);
    protected Person Man(Action<RoleTable>? who, params (SkillType Slot, int Skill)[] skills)
    {
        var id = 9001 + roles.Count;
        roles.Add(new()
        {
            id = id, Name = "M" + id, Sex = 1,
            AutoSkill01 = Of(SkillType.Attack1), AutoSkill02 = Of(SkillType.Attack2), AutoSkill03 = Of(SkillType.Auto1),
            AutoSkill04 = Of(SkillType.Auto2), SkillID = Of(SkillType.Advance), SskillID = Of(SkillType.Ultra),
        });
        // The caller's changes come after the defaults and before Put and Initialize, as
        // Initialize is handed only the id and the level.
        who?.Invoke(roles[^1]);
        Put([.. roles]);
        var person = new Person();
        person.Initialize(id, 1);
        return person;

        // A slot that was not named yields the default pair, and so skill 0.
        int Of(SkillType slot) => skills.FirstOrDefault(entry => entry.Slot == slot).Skill;
    }

    protected static (int, SkillActionFrameEventType, (string, long)[]) At(int frame, SkillActionFrameEventType type,
        params (string, long)[] param) => (frame, type, param);
    /// <summary>
    /// The damage entry comes first and further parameters follow it. Hit(1) is an attack at frame
    /// 1 with damage 10000.
    /// </summary>
    protected static (int, SkillActionFrameEventType, (string, long)[]) Hit(int frame, params (string, long)[] param) =>
        At(frame, SkillActionFrameEventType.FE_Attack, [("damage", 10000), .. param]);

    /// <summary>A skill that is used once, on a single enemy, with the whole attack.</summary>
    protected int Skill(params (int Frame, SkillActionFrameEventType Type, (string Name, long Value)[] Params)[] events) =>
        Skill(null, null, events);
    protected int Skill(Action<RoleSkillTable>? what, Action<SkillBaseTable.stSkillBaseItem>? how,
        params (int Frame, SkillActionFrameEventType Type, (string Name, long Value)[] Params)[] events)
    {
        // The first skill is 101, the next 102. Its rows in all three tables carry the same id,
        // which ties them together.
        var id = 101 + skills.Count;
        skills.Add(new()
        {
            id = id, SkillName = "S" + id,
            SelectTargetType = 1, TargetTeamType = 1, TargetNum = 1, SkillDistance = 1000, FunctionType = (int)SkillFunctionType.FT_Hurt,
            SelectTargetRule = [], FilterTargetRule = [],
        });
        numbers.Add(new() { id = id, Items = [new() { AttackType = 1, Hurt = 10000, CD = 900, GlobalCD = 1 }] });
        timelines.Add(new()
        {
            id = id,
            ActionEventList = [.. events.Select(entry => new ActionEventTable.ActionEventParam
            {
                ActionFrame = entry.Frame, EventType = (int)entry.Type,
                FrameEParams = [.. entry.Params.Select(param => new FrameEventParam { name = param.Name, nValue = param.Value })],
            })],
        });
        // Both callbacks change the rows just added, over the defaults and before anything is
        // published.
        what?.Invoke(skills[^1]);
        how?.Invoke(numbers[^1].Items[0]);
        Put([.. skills]);
        Put([.. numbers]);
        Put([.. timelines]);
        return id;
    }

    /// <summary>A buff for whoever is struck, with one function.</summary>
    protected int Buff(int milliseconds, Buff_Function_Type function, int value, Action<RoleBuffTable>? more = null)
    {
        var id = 4001 + buffs.Count;
        buffs.Add(new()
        {
            id = id, BuffTime = milliseconds, BuffTarget = (int)Target_Team_Type.Team_Type_All, Rate = 10000, SelectTargetRule = [],
            FilterTargetRule = [],
        });
        // The value counts in ten-thousandths for a percent function: 5000 with
        // Attack_Change_Percent turns 1000 attack into 1500. The function row shares the buff's
        // id.
        functions.Add(new() { id = id, data = [new() { BuffFuctionType = (int)function, Value = value }] });
        // Only the buff row can be changed here; the function row keeps what the parameters gave
        // it.
        more?.Invoke(buffs[^1]);
        Put([.. buffs]);
        Put([.. functions]);
        return id;
    }

    /// <summary>Starts it and goes on to the first step of the fight. The first on each side is captain.</summary>
    protected void Begin(PlayerActor[] left, PlayerActor[] right, IBattleListener? listener = null)
    {
        Put(new SceneTable
        {
            id = scene,
            Items = By((stage, new stSceneItem
            {
                DungeonID = stage, Type = 1, Turn = 1, DropList = [], ShowMonster = [], StarJudgement = [], SweepExp = [], Waves = [],
                ShowEnemyMonster = [], ShowEnemyBoss = [], ShowEnemyBossIntro = [],
            })),
        });
        // The map has the same id as the scene's only item, since the start information names both
        // by stage. It has a single battle, the one that Start(1) begins.
        DataMgr.Instance.GetAllMaps()[stage] =
            MapItemData.CreateMapItems(JsonText.Read($$"""{ "id": {{stage}}, "battle": [{ "field": 1 }] }"""))![0];
        Battle = new(new LogicBattleStartInfo(scene, stage, offline: true)
        {
            overrideLeftFighters = Team(left), overrideRightFighters = Team(right),
        }, listener);
        Battle.Start(1);
        // There may be no field yet, and null also differs from Fighting, so the loop goes on. If
        // the fight has not begun after 301 steps, it throws and names both states instead of
        // hanging.
        for (var step = 0; Battle.CurrentBattleField?.CurrentState != LogicBattleFieldStateType.Fighting; step++)
        {
            if (step > 300) throw new InvalidOperationException(
                $"The fight does not begin: {Battle.CurrentState}, {Battle.CurrentBattleField?.CurrentState}");
            Steps(1);
        }

        static List<LogicBattleFighterStartInfo> Team(PlayerActor[] people) =>
            [.. people.Select((person, i) => new LogicBattleFighterStartInfo(person) { isCaptain = i == 0 })];
    }

    protected void Steps(int count) { while (count-- > 0) Battle.Update(LogicBattle.fixed_delta_time); }
    /// <returns>How many steps it took.</returns>
    protected int Until(Func<bool> done)
    {
        // Looks before it steps, so a condition that already holds gives 0, and one that comes
        // true with the twelfth step gives 12. After 3000 steps it gives up with an exception, so
        // a test cannot run forever.
        for (var step = 0; step < 3000; step++)
        {
            if (done()) return step;
            Steps(1);
        }
        throw new TimeoutException();
    }
}
