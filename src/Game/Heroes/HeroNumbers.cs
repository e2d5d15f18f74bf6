namespace Velmora.Game;

// Names for the numbers of the hero model.
partial class EnumInfo
{
    [Scripted("EnumInfo.PlayerActor12AttrInfo")]
    public static class PlayerActor12AttrInfo
    {
        public const int Attr_Power = 1, Attr_Agility = 2, Attr_Intelligence = 3, Attr_Life = 4, Attr_Attack = 5,
            Attr_MagicAttack = 6, Attr_Defense = 7,
            Attr_MagicDefense = 8, Attr_Physique = 22, Attr_Perception = 23, MainAttr1Count = 5, NextAttr2Count = 5, MaxAttrCount = 10;
        /// <summary>The main attributes, and those that follow from them.</summary>
        public static readonly List<int> MainAttr1List = [Attr_Power, Attr_Agility, Attr_Intelligence, Attr_Physique, Attr_Perception],
            NextAttr2List = [Attr_Life, Attr_Attack, Attr_MagicAttack, Attr_Defense, Attr_MagicDefense];
    }

    [Scripted("EnumInfo.PlayerActorSkillInfo")]
    public static class PlayerActorSkillInfo
    {
        public const int SeqSkill0 = 0, SeqSkill1 = 1, SeqSkill2 = 2, SeqSkill3 = 3, Skill1OpenQuality = HeroRules.SecondSkill,
            Skill2OpenQuality = HeroRules.ThirdSkill, SkillNum = 4;
    }

    [Scripted("EnumInfo.PlayerActorStarInfo")]
    public static class PlayerActorStarInfo { public const int MaxStarCount = 6; }

    [Scripted("EnumInfo.PlayerActorEquipmentInfo")]
    public static class PlayerActorEquipmentInfo { public const int MaxEquipmentCount = 6; }

    [Scripted("EnumInfo.PlayerActorAdjutantInfo")]
    public static class PlayerActorAdjutantInfo
    {
        static readonly FromTables<int> cabins = new(tables => tables.GetTableByName("adjutant_cabin")?.Count ?? 4),
            trainSteps = new(tables => tables.GetAdjutantCabinMasterTable(1)?.data.Count ?? 0),
            starSteps = new(tables => tables.GetAdjutantCabinMasterTable(2)?.data.Count ?? 0);

        public static int MaxCabinItemCount => cabins.Value;
        public static int MaxTrainMasterLevel => trainSteps.Value;
        public static int MaxStarMasterLevel => starSteps.Value;
    }

    [Scripted("EnumInfo.PlayerActorQualityInfo")]
    public static class PlayerActorQualityInfo
    {
        /// <summary>How many qualities the tables know for such a hero.</summary>
        public static int GetMaxFellowQuality(PlayerActor? actor) =>
            actor is null ? 0 : DataTableMgr.Instance.GetFellowQualityLevelTable(actor.RoleMark)?.data[actor.CharacterType]?.Count ?? 0;
    }

    [Scripted("EnumInfo.PlayerActorRoleMarkInfo")]
    public static class PlayerActorRoleMarkInfo
    {
        public const string SSS = "SSS", SS = "SS", S = "S", A = "A", B = "B", C = "C";

        /// <summary>Also for an unknown mark.</summary>
        public static bool GreaterThanA(string roleMarkStr) => roleMarkStr is not (A or B or C);
        public static bool GreaterThanA(int roleMark) => roleMark > 1;
    }
}

/// <summary>How much of a combat attribute one point of a main attribute gives.</summary>
public static class RoleMainAttrFactor
{
    static readonly FromTables<BattleConfigTable> constants = new(tables => tables.GetBattleConfigTable() ?? new());

    public static float Intelligence2MagicAttack => constants.Value.Intelligence2MagicAttack / 10000f;
    public static float Power2Life => constants.Value.Power2Life / 10000f;
    public static float Agility2PhysicAttack => constants.Value.Agility2PhysicAttack / 10000f;
    public static float Physique2PhysicDefence => constants.Value.Physique2PhysicDefence / 10000f;
    public static float Perception2MagicDefence => constants.Value.Perception2MagicDefence / 10000f;
}
