namespace Velmora.Tables;

/// <summary>Everyone who can stand on a battlefield or speak in a story. Heroes of the player have the ids 9000 to 9500.</summary>
[Table("role")]
public sealed partial class RoleTable : TableBase
{
    /// <summary>The item whose pictures stand for the role.</summary>
    public int ActorType;
    public int Agility, Attack;
    /// <summary>Skills of slots 0 to 3; slots 4 and 5 are <see cref="SkillID"/> and <see cref="SskillID"/>.</summary>
    public int AutoSkill01, AutoSkill02, AutoSkill03, AutoSkill04;
    public int AvatarID, CaptainSkillID;
    /// <summary>0 and 4 attacker, 1 defender, 2 healer, 3 assistor.</summary>
    public int CharacterType;
    /// <summary>In 1/10000.</summary>
    public int Crit;
    public string? Description;
    /// <summary>The role mark: the grade from 1 to 5.</summary>
    public int FellowABS;
    public string? FellowCampDesc;
    /// <summary>1 pirate, 2 navy, 3 sea monster, 4 legendary.</summary>
    public int FellowCampID;
    public int FragmentNum, HeadID, Life, Magic, MagicAttack, MagicDefense;
    /// <summary>1 power, 2 agility, 3 intelligence.</summary>
    public int MainAttr;
    public string? Name;
    public int PhysicsDefense;
    /// <summary>Below 100 front, below 200 middle, else back.</summary>
    public int Position;
    public int Power;
    /// <summary>1 is male.</summary>
    public int Sex;
    public int SkillID;
    public string? SpecialDesc;
    public int SskillID, Star, StarLimit;
    /// <summary>Ratings: parts of sprite names.</summary>
    public string? PowerLevel, ViabilityLevel, ControlLevel, AssistLevel;
    public int Physique, Perception;
    /// <summary>The sprite that marks the role in lists of enemies.</summary>
    [Column(Optional = true)] public string? ShowEnemyBossResource;
}

/// <summary>What a level means for the player and for a hero.</summary>
[Table("role_level")]
public sealed partial class RoleLevelTable : TableBase
{
    public int Energy;
    /// <summary>What the player needs to pass this level; 0 on the last one.</summary>
    public int Exp;
    public int FellowLevel, HeroExp, Reward, Stamina, TotalExp;
    [Column("equip_max_level", Optional = true)] public int EquipMaxLevel;
}

/// <summary>A hero's growth by star.</summary>
[Table("role_star_up_attr")]
public sealed partial class RoleStarUpAttrTable : TableBase
{
    [Column(Whole = true)] public Keyed<stRoleStarUpAttrParam> data;

    /// <summary>Gains for each hero level in 1/10000, flat bonuses, and what the step to this star costs.</summary>
    public sealed partial class stRoleStarUpAttrParam : TableRecord
    {
        public int Agility, AgilityExtra, Magic, MagicExtra, Perception, PerceptionExtra, Physique, PhysiqueExtra, Power, PowerExtra;
        public ItemData[] ConsumeList;
    }
}

/// <summary>Six values for each main attribute. No table uses it.</summary>
[Table]
public sealed partial class RoleGrowAttributeTable : TableBase
{
    [Column("Agility_", NumberedFrom = 1, NumberedTo = 6)] public int[] AgilityList;
    [Column("Magic_", NumberedFrom = 1, NumberedTo = 6)] public int[] MagicList;
    [Column("Power_", NumberedFrom = 1, NumberedTo = 6)] public int[] PowerList;
    [Column("Physique_", NumberedFrom = 1, NumberedTo = 6)] public int[] PhysiqueList;
    [Column("Perception_", NumberedFrom = 1, NumberedTo = 6)] public int[] PerceptionList;
}

/// <summary>Hero quality by role mark, class and quality.</summary>
[Table("fellow_quality_level")]
public sealed partial class FellowQualityLevelTable : TableBase
{
    [Column(Whole = true, By = nameof(Steps))] public Keyed<Keyed<stFellowQualityLevelItem>> data;

    static Keyed<Keyed<stFellowQualityLevelItem>> Steps(Keyed<Keyed<stFellowQualityLevelItem>> classes) => Bundle.InnerSteps(classes);

    /// <summary>The bonus of a quality, the level that leads beyond it, and what the rise to it costs.</summary>
    public sealed partial class stFellowQualityLevelItem : TableRecord
    {
        public int Agility, Magic, NeedLevel, Power, Physique, Perception;
        public ItemData MoneyCost;
        /// <summary>Item id and count.</summary>
        public int[][] MaterialCost;
    }
}

/// <summary>Angles and their costs. No table uses it.</summary>
[Table]
public sealed partial class RoleUpStoneTable : TableBase
{
    [Column(Whole = true)] public Keyed<stRoleUpStoneParam> data;

    public sealed partial class stRoleUpStoneParam : TableRecord
    {
        public int CostMoney, FifthAngle, FifthAngleAdd, FirstAngle, FirstAngleAdd, FirstAngleMoneyCost, FourthAngle, FourthAngleAdd,
            FourthAngleMoneyCost, Num,
            SecondAngle, SecondAngleAdd, SecondAngleMoneyCost, ThirdAngle, ThirdAngleAdd, ThirdAngleMoneyCost;
    }
}

/// <summary>How many hero stones a hero of this star becomes when the player has it already.</summary>
[Table("hero_stone")]
public sealed partial class HeroStoneTable : TableBase
{
    [Column(Whole = true)] public int StoneNum;
}

/// <summary>Equipment to recommend to a hero, by tier, with the progress from which a tier counts as reached.</summary>
[Table("hero_equipment_recommendation")]
public sealed partial class HeroEquipmentRecommendationTable : TableBase
{
    [Column("equipment_green")] public int[] EquipmentGreen;
    [Column("equipment_greep_normal_scene_range")] public int[] EquipmentGreenNormalSceneRange;
    [Column("equipment_greep_elite_scene_range")] public int[] EquipmentGreenEliteSceneRange;
    [Column("equipment_blue")] public int[] EquipmentBlue;
    [Column("equipment_blue_normal_scene_range")] public int[] EquipmentBlueNormalSceneRange;
    [Column("equipment_blue_elite_scene_range")] public int[] EquipmentBlueEliteSceneRange;
    [Column("equipment_purple")] public int[] EquipmentPurple;
    [Column("equipment_purple_normal_scene_range")] public int[] EquipmentPurpleNormalSceneRange;
    [Column("equipment_purple_elite_scene_range")] public int[] EquipmentPurpleEliteSceneRange;
    [Column("equipment_orange")] public int[] EquipmentOrange;
    [Column("equipment_orange_normal_scene_range")] public int[] EquipmentOrangeNormalSceneRange;
    [Column("equipment_orange_elite_scene_range")] public int[] EquipmentOrangeEliteSceneRange;
    [Column("equiment_exclusive")] public int[] EquipmentExclusive;
    [Column("equiment_exclusive_normal_scene_range")] public int[] EquipmentExclusiveNormalSceneRange;
    [Column("equiment_exclusive_elite_scene_range")] public int[] EquipmentExclusiveEliteSceneRange;
}
