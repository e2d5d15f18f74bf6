namespace Velmora.Tables;

public enum Target_Team_Type { Team_Type_Self, Team_Type_Enemy, Team_Type_Self_Team, Team_Type_All }

public enum Skill_Select_Type { Skill_Select_Fighter = 1, Skill_Select_Position }

/// <summary>What a skill may aim at: anything, only what stands on the ground, only what does not.</summary>
public enum Skill_Target_Floor_Type { Skill_Target_Floor_Sky, Skill_Target_Floor, Skill_Target_Sky }

public enum SkillFunctionType { FT_Undefined, FT_HitFly, FT_Combo, FT_Hurt, FT_Cure, FT_Strength, FT_Weaken, FT_Assist }

public enum Damage_Type { Attack_Type_Physic = 1, Attack_Type_Magic }

/// <summary>How targets are put in order or left out. A filter above 9000 admits only the fighter with that id.</summary>
public enum Target_Select_Rule
{
    Target_Select_Rule_Nearest = 0, Target_Select_Rule_Sky = 1, Target_Select_Rule_Caster = 2, Target_Select_Rule_F_First = 11,
    Target_Select_Rule_M_First = 12, Target_Select_Rule_B_First = 13, Target_Select_Rule_Elite = 101, Target_Select_Rule_Hp_More = 102,
    Target_Select_Rule_Hp_Less = 103, Target_Select_Rule_Mana_More = 104, Target_Select_Rule_Mana_Less = 105,
    Target_Select_Rule_Rage_More = 106,
    Target_Select_Rule_Rage_Less = 107, Target_Select_Rule_Hp_Lost = 108, Target_Select_Rule_Boss = 109, Target_Select_Rule_NotBoss = 110,
    Target_Select_Rule_Hero = 111, Target_Select_Rule_NotHero = 112, Target_Select_Rule_Navy = 113, Target_Select_Rule_Pirate = 114,
    Target_Select_Rule_SeaMonster = 115, Target_Select_Rule_Legendary = 116, Target_Select_Rule_Attacker = 117,
    Target_Select_Rule_Denfensor = 118,
    Target_Select_Rule_Healer = 119, Target_Select_Rule_Assistor = 120, Target_Select_Rule_Captain = 121, Target_Select_Rule_Farest = 122,
    Target_Female = 123, Target_Male = 124,
}

/// <summary>What a skill is.</summary>
[Table("role_skill")]
public sealed partial class RoleSkillTable : TableBase
{
    public bool Behurting, CanBreak, Downing;
    /// <summary>A <see cref="SkillFunctionType"/>.</summary>
    public int FunctionType;
    public int RoleActionID;
    /// <summary>A <see cref="Skill_Select_Type"/>.</summary>
    public int SelectTargetType;
    /// <summary>In 1/100 of the battle's unit.</summary>
    public int SkillDistance;
    public int SskillScreen, StartBuff;
    /// <summary>A <see cref="Skill_Target_Floor_Type"/>.</summary>
    public int TargetFloorType;
    /// <summary>The most that one attack hits.</summary>
    public int TargetNum;
    /// <summary>A <see cref="Target_Team_Type"/>.</summary>
    public int TargetTeamType;
    public string? SkillName, DestinationDesc, FullEffectDesc, Half, HurtTypeDesc, SkillCharacteristcDesc, SkillDesc, SkillIcon;
    /// <summary>Values of <see cref="Target_Select_Rule"/>: the first that tells two targets apart decides.</summary>
    [Column(Optional = true, Lenient = true)] public int[] SelectTargetRule;
    /// <summary>Every one must be passed.</summary>
    [Column(Optional = true, Lenient = true)] public int[] FilterTargetRule;
}

/// <summary>The numbers of a skill. Only the first item is read.</summary>
[Table("skill_base")]
public sealed partial class SkillBaseTable : TableBase
{
    [Column(Whole = true)] public stSkillBaseItem[] Items;

    /// <summary>Shares and growth for each level above 1 are in 1/10000.</summary>
    public sealed partial class stSkillBaseItem : TableRecord
    {
        /// <summary>A <see cref="Damage_Type"/>.</summary>
        public int AttackType;
        public int BuffEffect, BuffTime;
        public int CD, ComboEffect, ComboEffectAdd;
        /// <summary>Mana, and rage.</summary>
        public int CostMP, CostMP2, GainMP, GainMP2;
        public int GlobalCD, Hurt, HurtExtra, HurtExtraAdd, InitCD, Ranges, RangesAdd;
        [Column(Optional = true)] public int BuffRateAdd;
        /// <summary>Locks as JSON text: lists of level, type and milliseconds.</summary>
        [Column(Optional = true)] public string? MutexLock;
    }
}

/// <summary>What skill levels need and cost, by role mark, skill slot and level.</summary>
[Table("skill_up")]
public sealed partial class SkillUpTable : TableBase
{
    [Column(Whole = true, By = nameof(Steps))] public Keyed<Keyed<stSkillUpTableItem>> data;

    static Keyed<Keyed<stSkillUpTableItem>> Steps(Keyed<Keyed<stSkillUpTableItem>> slots) => Bundle.InnerSteps(slots);

    public sealed partial class stSkillUpTableItem : TableRecord
    {
        public int FellowLevel;
        /// <summary>What the rise from this level costs.</summary>
        public ItemData[] ConsumeItem;
    }
}

/// <summary>The steps of a skill's animation, given as lists of 39 values.</summary>
[Table("role_skill_action")]
public sealed partial class RoleSkillActionTable : TableBase
{
    [Column(Whole = true)] public stRoleSkillActItem[] SkillActions;

    [ByPlace]
    public sealed partial class stRoleSkillActItem : TableRecord
    {
        /// <summary>The place within the group.</summary>
        public int param0;
        /// <summary>The animation.</summary>
        public int param1;
        /// <summary>Its first and last frame.</summary>
        [Column(AnyText = true, By = nameof(Numbers))] public int[] param2;
        public int param3, param4;
        /// <summary>How many frames it really has.</summary>
        public int param5;
        public int param6, param7;
        [Column(AnyText = true, By = nameof(Numbers))] public int[] param8;
        public int param9, param10;
        [Column(AnyText = true)] public string? param11, param12, param13;
        public int param14;
        [Column(AnyText = true, By = nameof(Numbers))] public int[] param15;
        public int param16;
        [Column(AnyText = true, By = nameof(Numbers))] public int[] param17, param18;
        public int param19;
        [Column(AnyText = true, By = nameof(Numbers))] public int[] param20;
        public int param21;
        [Column(AnyText = true, By = nameof(Numbers))] public int[] param22;
        public int param23;
        [Column(AnyText = true)] public string? param24;
        [Column(AnyText = true, By = nameof(Numbers))] public int[] param25, param26;
        public int param27, param28, param29, param30, param31;
        [Column(AnyText = true)] public string? param32;
        public int param33, param34, param35, param36;
        [Column(AnyText = true)] public string? param37, param38;

        static int[] Numbers(string text) => Bundle.Split(text);
    }
}
