using Velmora.Game;
using static Velmora.Tests.Rows;

namespace Velmora.Tests;

/// <summary>Three heroes and two enemies with crooked numbers, so that every step of the arithmetic shows.</summary>
public abstract class Crew : TestGame
{
    protected const int Mira = 9001, Bo = 9002, Old = 9003, Shark = 2001;

    protected Crew()
    {
        Put(Role(Mira, mark: 1, kind: 0, seed: 3), Role(Bo, mark: 2, kind: 1, seed: 7), Role(Old, mark: 5, kind: 2, seed: 11));
        Put([.. new[] { Mira, Bo, Old }.SelectMany(id => new[] { Item(id, EItemType.FELLOW), Item(id + 10000, EItemType.SOUL) }),
            Item(30011, EItemType.CONSUMABLE), Item(41002, EItemType.BADGE_ITEM)]);
        Put(new AvatarTable { id = 1, AvatarPrefab = "xSkin01", AvatarScale = 10000, Effects = "" });
        Put([.. new[] { Mira, Bo, Old }.Select(Stars)]);
        Put([.. new[] { 1, 2, 5 }.Select(Qualities)]);
        Put([.. Enumerable.Range(1, 60).Select(level => new RoleLevelTable
        {
            id = level, HeroExp = level * 100, FellowLevel = level, Exp = level * 1000, TotalExp = level * 10000,
        })]);
        Put(new BattleConfigTable
        {
            id = 1, Power2Life = 183333, Agility2PhysicAttack = 23457, Intelligence2MagicAttack = 21119, Physique2PhysicDefence = 7771,
            Perception2MagicDefence = 6667, BattleSpeedUpGameModeList = [],
        });
        Put([.. Enumerable.Range(101, 6).Select(id => new RoleSkillTable { id = id, SkillName = "S" + id })]);
        Put([.. Enumerable.Range(101, 6).Select(id => new SkillBaseTable { id = id, Items = [new() { Hurt = 10000 }] })]);
        Put([.. new[] { 1, 2, 5 }.Select(mark => new SkillUpTable { id = mark,
            data = By([.. Enumerable.Range(0, 4).Select(seq => (seq, By([.. Enumerable.Range(1, 50).Select(level =>
            (level, new SkillUpTable.stSkillUpTableItem { FellowLevel = level, ConsumeItem = [new(1, 1, level * 10)] }))])))]) })]);
        Put(new FightPowerFormulaTable
        {
            id = 1, data = By((4, 1111), (5, 8123), (6, 7877), (7, 9001), (8, 8999), (10, 30000), (14, 25000)),
        },
            new FightPowerFormulaTable { id = 2, data = By((101, 13), (102, 17), (103, 19), (104, 23)) });
        Put(new HeroRelationTable { id = Mira, data = By((Bo, Bond(1, [5, 0, 100], [5], [5, 0, 300])), (Old, Bond(2, [1, 1, 500]))) });
        Put(new HeroRelationExtraAttrTable
        {
            id = Mira, heroRelationExtraAttrData = By(
                (2, new HeroRelationExtraAttrTable.HeroRelationExtraAttr { HeroRelationExtraAttrList = [[10, 0, 80]] })),
        });
        Put([.. new[] { 1, 2, 5 }
            .Select(mark => new PotentialMaxBaseTable { id = mark, data = By((5, Cap(100)), (10, Cap(300)), (40, Cap(900))) })]);
        Put(new PotentialMaxAdditionRatioTable
        {
            id = 1, data = By((1, new PotentialMaxAdditionRatioTable.stPotentialMaxAdditionRatioParam { AdditionRatio = 10000 }),
                (4, new() { AdditionRatio = 12345 })),
        });
        Put([.. new[] { 11, 12 }
            .Select(id => new AdjutantCabinTable { id = id, data = By((1, Cabin(1, 100)), (2, Cabin(1, 200)), (3, Cabin(2, 300))) })]);
        Put(new AdjutantCabinMasterTable { id = 1, data = By((1, Rung(2, [5, 0, 100])), (2, Rung(3, [5, 0, 50], [7, 0, 30]))) },
            new AdjutantCabinMasterTable { id = 2, data = By((1, Rung(1, [5, 1, 150])), (2, Rung(2, [5, 1, 150]))) });
        Put(new NpcTable
        {
            id = Shark, NpcId = Bo, NpcName = "Shark", Level = 12, Star = 2, Quality = 4, NpcType = 3, Accuracy = 800, PhysicsDefense = 55,
            MagicDefense = 44, SkillLevels = [5, 9, -2],
        });
        Put(new RankNpcAttrTable { id = 7, NpcStar = 3, NpcQuality = 2, SkillLevels = [1] });
    }

    static RoleTable Role(int id, int mark, int kind, int seed) => new()
    {
        id = id, Name = "Hero " + id, AvatarID = 1, FellowABS = mark, CharacterType = kind, Star = 1, StarLimit = 6,
        Position = kind * 100, Crit = 9999,
        Power = 10 + seed, Agility = 9 + seed * 2, Magic = 8 + seed, Physique = 7 + seed * 3, Perception = 6 + seed,
        Life = 401 + seed, Attack = 37 + seed, MagicAttack = 29 + seed, PhysicsDefense = 17 + seed, MagicDefense = 13 + seed,
        AutoSkill01 = 101, AutoSkill02 = 102, AutoSkill03 = 103, AutoSkill04 = 104, SkillID = 105, SskillID = 106,
    };

    static ItemTable Item(int id, EItemType type) => new()
    {
        id = id, Name = "Item " + id, ItemType = (int)type, BagType = (int)type, MaxCount = 999, Quality = 1,
        Location = [], ChangeList = [],
    };

    static RoleStarUpAttrTable Stars(int id) => new()
    {
        id = id,
        data = By([.. Enumerable.Range(1, 6).Select(star => (star, new RoleStarUpAttrTable.stRoleStarUpAttrParam
        {
            Power = 12345 + star * 3331, Agility = 11111 + star * 2227, Magic = 9877 + star * 2999, Physique = 7771 + star * 1777,
            Perception = 8887 + star * 1999,
            PowerExtra = star * 7, AgilityExtra = star * 5, MagicExtra = star * 3, PhysiqueExtra = star * 2, PerceptionExtra = star,
            ConsumeList = [new(id + 10000, 6, star * 10), new(1, 1, star * 1000)],
        }))]),
    };

    static FellowQualityLevelTable Qualities(int mark) => new()
    {
        id = mark,
        data = By([.. Enumerable.Range(0, 3).Select(
            kind => (kind, By([.. Enumerable.Range(1, 12).Select(quality => (quality, new FellowQualityLevelTable.stFellowQualityLevelItem
        {
            Power = (quality - 1) * 11, Agility = (quality - 1) * 9, Magic = (quality - 1) * 8, Physique = (quality - 1) * 7,
            Perception = (quality - 1) * 6,
            NeedLevel = quality * 3, MoneyCost = new(1, 1, quality * 500), MaterialCost = [[30011, quality]],
        }))])))]),
    };

    static AdjutantCabinTable.stAdjutantCabinParam Cabin(int quality, int value) =>
        new()
        {
            Quality = quality, OpenLevel = quality * 5, LvUpCost = [new(1, 1, 500), new(30011, 2, 3), new(2, 1, 10)],
            Attr = [[5, 0, value]],
        };
    static AdjutantCabinMasterTable.stAdjutantCabinMasterParam Rung(int condition, params int[][] attributes) =>
        new() { Conditions = condition, Attr = attributes };

    static HeroRelationTable.stHeroRelationParam Bond(int priority, params int[][] steps) =>
        new() { Priority = priority, RelationName = "Bond", Attribute = steps };
    static PotentialMaxBaseTable.stPotentialMaxBaseParam Cap(int cap) =>
        new() { PotentialMax = [[4, cap * 10], [5, cap], [6, cap], [7, cap], [8, cap]] };

    protected static PlayerActor Hero(int id, int level, int star, int quality, int state = HeroPlayerActor.FELLOW_STATE_IN_TEAM)
    {
        var hero = PlayerActor.CreatePlayerActor(id, level);
        (hero.Star, hero.Quality, hero.FellowState) = (star, quality, state);
        return hero;
    }
}
