/*
 * Fills the settings of the workshop's fights from JSON. Read calls ReadNeeded first, which takes
 * its keys without asking whether they are there, then ReadOptional, which puts a fallback in
 * place of an absent key. Both go through the small helpers above them, which expect a list under
 * a key even for a single number. RoleIds must be filled here before SortRoles divides it by kind.
 */
namespace Velmora.Game;

partial class SimulateRandomCfg
{
    static int[] List(JsonValue json, string key) => [.. json.Elements(key).Select(entry => entry.Int())];
    /// <summary>
    /// Null tells an absent key from an empty list.
    /// </summary>
    static int[]? ListOrNone(JsonValue json, string key) => json.Has(key) ? List(json, key) : null;
    /// <summary>
    /// Entry 0 becomes Min and entry 1 Max, as they stand: [3, 7] gives 3 and 7. battle_scene uses
    /// it for a plain pair.
    /// </summary>
    static (int Min, int Max) Range(JsonValue json, string key) => (json[key].Int(0), json[key].Int(1));
    static (int Min, int Max) Range(JsonValue json, string key, int min, int max) => json.Has(key) ? Range(json, key) : (min, max);
    /// <summary>1 is yes, every other number no.</summary>
    static bool Flag(JsonValue json, string key) => json[key].Real(0) == 1;
    /// <summary>
    /// Has comes first, so an absent key is no and Flag never looks for it.
    /// </summary>
    static bool FlagOrNo(JsonValue json, string key) => json.Has(key) && Flag(json, key);

    /// <summary>
    /// Scene and dungeon read here may be replaced afterwards, when Read applies the ones set by
    /// hand.
    /// </summary>
    void ReadNeeded(JsonValue json)
    {
        RoleIds = List(json, "role_id_pool");
        (MinRoleLevel, MaxRoleLevel) = Range(json, "level_range");
        (MinRoleStar, MaxRoleStar) = Range(json, "star_range");
        (MinRoleQuality, MaxRoleQuality) = Range(json, "quality_range");
        EquipGroups = List(json, "equip_group_pool");
        (MinEquipLevel, MaxEquipLevel) = Range(json, "equip_level_range");
        GemIds = List(json, "gem_pool");
        (MinGemLevel, MaxGemLevel) = Range(json, "gem_level_range");
        (MinRelationRoleCount, MaxRelationRoleCount) = Range(json, "relation_role_count_range");
        BadgeIds = List(json, "badge_id_pool");
        (MinBadgeLevel, MaxBadgeLevel) = Range(json, "badge_level_range");
        BadgeEnchantIds = List(json, "badge_enchant_pool");
        (MinShipCount, MaxShipCount) = Range(json, "ship_count_range");
        ShipIds = List(json, "ship_id_pool");
        (MinShipLevel, MaxShipLevel) = Range(json, "ship_level_range");
        (MinShipPartLevel, MaxShipPartLevel) = Range(json, "ship_part_level_range");
        (SceneId, DungeonId) = Range(json, "battle_scene");
        EnableRandomEquipRefine = Flag(json, "enable_random_equip_refine");
        EnableRandomGemBless = Flag(json, "enable_random_gem_bless");
        EnableRandomPotential = Flag(json, "enable_random_potential");
        (MinSkill1Level, MaxSkill1Level) = Range(json, "skill1_level_range");
        (MinSkill2Level, MaxSkill2Level) = Range(json, "skill2_level_range");
        (MinSkill3Level, MaxSkill3Level) = Range(json, "skill3_level_range");
        (MinSkill4Level, MaxSkill4Level) = Range(json, "skill4_level_range");
        SimulateOutFile = json["out_file"].Text(0);
        // An interval below 5 is raised: 2 becomes 5, 8 stays 8.
        SimulateOutInterval = Math.Max(json["out_interval"].Int(0), leastInterval);
        RandTeamCount = json["team_count"].Int(0);
    }

    /// <summary>
    /// Fallbacks are assigned too, so a second Read keeps no optional value of the first.
    /// </summary>
    void ReadOptional(JsonValue json)
    {
        CaptainSet = ListOrNone(json, "captain_set");
        AllTeamCompose = FlagOrNo(json, "all_compose");
        NotSameCaptainFirst = FlagOrNo(json, "not_same_captain_first");
        CaptainMatch = FlagOrNo(json, "captain_match");
        (MinEquipBreakLevel, MaxEquipBreakLevel) = Range(json, "equip_break_level", 0, 0);
        // Without the key this is null, and Refine then puts no buffs on the equipment.
        EquipBuffs = ListOrNone(json, "equip_buffs");
        (MinRefineCount, MaxRefineCount) = Range(json, "equip_refine_level_range", 0, 0);
        EquipSpecifyFirst = FlagOrNo(json, "equip_secify_first");
        RelationGemFirst = FlagOrNo(json, "relation_gem_first");
        MainShipId = json.Has("main_ship_id") ? json["main_ship_id"].Int(0) : 0;
        (MinDefActorCount, MaxDefActorCount) = Range(json, "def_actor_count_range", 0, mostActors);
        (MinRecActorCount, MaxRecActorCount) = Range(json, "rec_actor_count_range", 0, mostActors);
        (MinAdjutantSlotLevel, MaxAdjutantSlotLevel) = Range(json, "adjutant_slot_level_range", 0, 0);
    }
}
