namespace Velmora.Game;

/// <summary>
/// Who comes to the workshop's fights, with what, and how far grown: <c>content/config/simulate_cfg.json</c>. Every value there is a list,
/// single ones too; a range is its least and its greatest.
/// </summary>
public sealed partial class SimulateRandomCfg
{
    const int defender = 1, healer = 2, leastInterval = 5, mostActors = 5;

    /// <summary>The stage that somebody has set by hand; it goes before the one of the file.</summary>
    public static int running_test_scene_id, running_test_dungeon_id;
    public static SimulateRandomCfg Instance { get; } = new();

    public bool mLoaded;

    // Pools
    public int[] RoleIds { get; set; } = [];
    public int[] EquipGroups { get; set; } = [];
    public int[] GemIds { get; set; } = [];
    public int[] BadgeIds { get; set; } = [];
    public int[] BadgeEnchantIds { get; set; } = [];
    public int[] ShipIds { get; set; } = [];
    public int[]? EquipBuffs { get; set; }
    public int[]? CaptainSet { get; set; }

    // Ranges
    public int MinRoleLevel { get; set; }
    public int MaxRoleLevel { get; set; }
    public int MinRoleStar { get; set; }
    public int MaxRoleStar { get; set; }
    public int MinRoleQuality { get; set; }
    public int MaxRoleQuality { get; set; }
    public int MinSkill1Level { get; set; }
    public int MaxSkill1Level { get; set; }
    public int MinSkill2Level { get; set; }
    public int MaxSkill2Level { get; set; }
    public int MinSkill3Level { get; set; }
    public int MaxSkill3Level { get; set; }
    public int MinSkill4Level { get; set; }
    public int MaxSkill4Level { get; set; }
    public int MinEquipLevel { get; set; }
    public int MaxEquipLevel { get; set; }
    public int MinEquipBreakLevel { get; set; }
    public int MaxEquipBreakLevel { get; set; }
    public int MinRefineCount { get; set; }
    public int MaxRefineCount { get; set; }
    public int MinGemLevel { get; set; }
    public int MaxGemLevel { get; set; }
    public int MinRelationRoleCount { get; set; }
    public int MaxRelationRoleCount { get; set; }
    public int MinBadgeLevel { get; set; }
    public int MaxBadgeLevel { get; set; }
    public int MinShipCount { get; set; }
    public int MaxShipCount { get; set; }
    public int MinShipLevel { get; set; }
    public int MaxShipLevel { get; set; }
    public int MinShipPartLevel { get; set; }
    public int MaxShipPartLevel { get; set; }
    public int MinDefActorCount { get; set; }
    public int MaxDefActorCount { get; set; } = mostActors;
    public int MinRecActorCount { get; set; }
    public int MaxRecActorCount { get; set; } = mostActors;
    /// <summary>With 0 and 0 nobody has adjutants.</summary>
    public int MinAdjutantSlotLevel { get; set; }
    public int MaxAdjutantSlotLevel { get; set; }

    // Single values
    public int SceneId { get; set; }
    public int DungeonId { get; set; }
    public int MainShipId { get; set; }
    public int RandTeamCount { get; set; }
    public int SimulateOutInterval { get; set; }
    public string? SimulateOutFile { get; set; }
    public bool EnableRandomEquipRefine { get; set; }
    public bool EnableRandomGemBless { get; set; }
    public bool EnableRandomPotential { get; set; }
    /// <summary>Equipment that is made for a hero is preferred, and so is the gem with which he has a bond.</summary>
    public bool EquipSpecifyFirst { get; set; }
    public bool RelationGemFirst { get; set; }
    public bool AllTeamCompose { get; set; }
    public bool NotSameCaptainFirst { get; set; }
    public bool CaptainMatch { get; set; }

    // Whoever protects, whoever heals, and all but them
    public int[] DefRoleIds { get; set; } = [];
    public int[] RecRoleIds { get; set; } = [];
    public int[] RoldIdsExceptDef { get; set; } = [];
    public int[] RoldIdsExceptRec { get; set; } = [];
    public int[] RoldIdsExceptDefRec { get; set; } = [];

    // Given by hand
    public SimulateTeamInfo[]? UserTeams { get; set; }
    public int[][]? UserRandomTeams { get; set; }

    /// <returns>True when this call has loaded it; it is read once.</returns>
    public bool Load()
    {
        if (mLoaded) return false;
        try
        {
            const string name = "simulate_cfg.bytes";
            var file = ResMgr.Instance?.LoadTextAsset("config", name) ?? throw new FileNotFoundException($"{name} is not there");
            Read(JsonText.Read(file.Bytes, name));
        }
        catch (Exception problem) { Log.SE("exception:{0}, {1}", problem.Message, problem.StackTrace); }
        return mLoaded;
    }

    public void Read(JsonValue json)
    {
        ReadNeeded(json);
        ReadOptional(json);
        SortRoles();
        if (running_test_scene_id != 0) SceneId = running_test_scene_id;
        if (running_test_dungeon_id != 0) DungeonId = running_test_dungeon_id;
        mLoaded = true;
    }

    void SortRoles()
    {
        DefRoleIds = [.. RoleIds.Where(id => Kind(id) == defender)];
        RecRoleIds = [.. RoleIds.Where(id => Kind(id) == healer)];
        RoldIdsExceptDef = [.. RoleIds.Where(id => Kind(id) != defender)];
        RoldIdsExceptRec = [.. RoleIds.Where(id => Kind(id) != healer)];
        RoldIdsExceptDefRec = [.. RoleIds.Where(id => Kind(id) is not (defender or healer))];

        static int? Kind(int id) => DataTableMgr.Instance.GetRoleTable(id)?.CharacterType;
    }

    /// <summary>Why no line-up can be drawn; null when one can.</summary>
    public string? Lack => !mLoaded ? "the settings of the trials are not loaded"
        : RoleIds.Distinct().Count() < mostActors ? $"role_id_pool has fewer than {mostActors} heroes"
        : EquipGroups.Length == 0 ? "equip_group_pool is empty"
        : GemIds.Length == 0 ? "gem_pool is empty"
        : BadgeIds.Length == 0 ? "badge_id_pool is empty"
        : BadgeEnchantIds.Length == 0 ? "badge_enchant_pool is empty"
        : null;

    // What is made for a hero.
    static readonly FromTables<Dictionary<int, int>> roleid_specify_equipgroup_map = new(FetchRoleSpecifyEquipInfo);
    static readonly FromTables<Dictionary<int, int>> roleid_relation_gem_map = new(FetchRoleRelationGemInfo);

    /// <returns>The set with the equipment that is made for him; 0 when there is none.</returns>
    public int GetRoleSpecifyEquipId(int roleId) => roleid_specify_equipgroup_map.Value.GetValueOrDefault(roleId);
    /// <returns>The gem with which he has a bond; 0 when there is none.</returns>
    public int GetRoleRelationGemId(int roleId) => roleid_relation_gem_map.Value.GetValueOrDefault(roleId);

    static Dictionary<int, int> FetchRoleSpecifyEquipInfo(DataTableMgr tables)
    {
        var found = new Dictionary<int, int>();
        foreach (var piece in tables.Rows<EquipTable>())
            if (piece is { ExclusiveId: > 0, EquipGroupId: > 0 }) found.TryAdd(piece.ExclusiveId, piece.EquipGroupId);
        return found;
    }

    static Dictionary<int, int> FetchRoleRelationGemInfo(DataTableMgr tables)
    {
        var found = new Dictionary<int, int>();
        foreach (var hero in tables.Rows<HeroRelationTable>())
            foreach (var partner in hero.data.Keys)
                if (VirtualItem.GetItemType(partner) == (int)EItemType.GEM) found.TryAdd(hero.id, partner);
        return found;
    }
}
