/*
 * Builds random line-ups for simulated fights. RandomTeam picks five different heroes, draws
 * stars, qualities and ships for the whole line-up, and has Member build each hero through
 * RandomActor, RandomActorAdjutant and the shared ships. Captain then names a leader, and the
 * result goes through its team data once to become what is returned. Every draw takes from the one
 * _rand, so adding, dropping or reordering a draw can change all that follow for the same seed.
 * The settings in cfg must be loaded first, which RandomTeam checks through Lack.
 */
namespace Velmora.Game;

/// <summary>
/// Draws complete line-ups at random, within the limits of <see cref="SimulateRandomCfg"/>: heroes as grown and equipped as those of
/// players. They belong to nobody's roster.
/// </summary>
public sealed partial class SimulateRandomProcess
{
    const int heroes = 5, skills = 4, mostAdjutants = 4, mostBuffs = 4, mostBuffLevel = 30;
    const double withoutEnchantment = 0.2;

    static readonly SimulateRandomCfg cfg = SimulateRandomCfg.Instance;
    /// <summary>
    /// The file time is a long; unchecked keeps its low 32 bits where a checked cast could throw.
    /// </summary>
    public static SimulateRandomProcess Instance { get; } = new(unchecked((int)DateTime.UtcNow.ToFileTimeUtc()));

    readonly BattleRandom _rand;

    /// <summary>The same seed draws the same line-ups.</summary>
    public SimulateRandomProcess(int seed) => _rand = new(seed);

    /// <summary>
    /// Callers pass Length - 1 for a place, so they count on max being included. A range of one
    /// value, or one turned round such as 7 to 3, gives min and takes nothing from _rand.
    /// </summary>
    int Draw(int min, int max) => max <= min ? min : _rand.NextInt(min, max);

    public SimulateTeamInfo RandomTeam()
    {
        if (cfg.Lack is { } lack) throw new InvalidOperationException(lack);
        // Distinct is needed because the choice is by place: an id listed twice could otherwise
        // fill two of the five places.
        return RandomTeam(RandomSelectMultiFromIntArray([.. cfg.RoleIds.Distinct()], heroes));
    }

    /// <summary>These heroes; all else about them is drawn.</summary>
    public SimulateTeamInfo RandomTeam(int[] members)
    {
        if (cfg.Lack is { } lack) throw new InvalidOperationException(lack);
        // Each hero has one star throughout the line-up: as a member, as an adjutant and as a partner.
        int[][] stars = [.. cfg.RoleIds.Select(id => new[] { id, Draw(cfg.MinRoleStar, cfg.MaxRoleStar) })];
        // For adjutants only; a member's quality is drawn in RandomActor.
        int[][] qualities = [.. cfg.RoleIds.Select(id => new[] { id, Draw(cfg.MinRoleQuality, cfg.MaxRoleQuality) })];
        var candidates = cfg.RoleIds.ToList();
        // Members can't serve as adjutants. All members share this list, and each may take up to
        // four out of it: with seven heroes in the pool, the first member gets the two who are
        // left and the others none.
        SubSet(candidates, members);
        var ships = RandomShips();
        PlayerActor[] actors = [.. members.Select(id => Member(id, stars, qualities, candidates, ships))];
        // As the server and every replay will know them: a snapshot doesn't keep everything.
        using var drawn = new SimulateTeamInfo { actors = actors, captainId = Captain(actors) };
        // Parsing must be over before drawn is disposed, which happens as the method returns;
        // captain is the one read back from the data.
        return new() { actors = BattleShareData.ParseTeamData(drawn.ToTeamData(), out var captain), captainId = captain };
    }

    PlayerActor Member(int id, int[][] stars, int[][] qualities, List<int> candidates, List<ShipItem> ships)
    {
        var hero = RandomActor(id, stars);
        RandomActorAdjutant(hero, candidates, stars, qualities);
        hero.ShipAdd!.SetAtt(ships);
        if (ships.Count > 0) hero.RemoteActorExpeditionShipId = ships[Draw(0, ships.Count - 1)].ID;
        hero.EquipmentNew!.RefreshAttr(false);
        return hero;
    }

    /// <summary>Somebody who may lead, beginning anywhere; 0 when nobody may.</summary>
    int Captain(PlayerActor[] team)
    {
        // From start 3 in a team of five the order is 3, 4, 0, 1, 2, so each is asked at most
        // once.
        var start = Draw(0, team.Length - 1);
        for (var i = 0; i < team.Length; i++)
            if (team[(start + i) % team.Length] is { RoleMark: > 1 } leader) return leader.ID;
        return 0;
    }

    /// <param name="id">0 for anybody.</param>
    /// <param name="preGenerateFellowStarPairs">The stars that heroes have in this line-up.</param>
    public PlayerActor RandomActor(int id, int[][]? preGenerateFellowStarPairs = null)
    {
        if (id == 0) id = RandomSelectFromIntArray(cfg.RoleIds, 0, -1);
        var hero = PlayerActor.CreatePlayerActor(id, Draw(cfg.MinRoleLevel, cfg.MaxRoleLevel));
        hero.FellowState = HeroPlayerActor.FELLOW_STATE_IN_TEAM;
        hero.Star = Find(preGenerateFellowStarPairs, id) ?? Draw(cfg.MinRoleStar, cfg.MaxRoleStar);
        hero.Quality = Draw(cfg.MinRoleQuality, cfg.MaxRoleQuality);
        DrawSkills(hero);
        DrawEquipment(hero);
        DrawGem(hero);
        if (cfg.EnableRandomPotential) DrawPotential(hero);
        DrawBonds(hero, preGenerateFellowStarPairs);
        DrawBadge(hero);
        return hero;
    }

    static int? Find(int[][]? pairs, int id) => pairs is null ? null : Array.Find(pairs, pair => pair[0] == id)?[1];

    void DrawSkills(PlayerActor hero)
    {
        (int Min, int Max)[] levels =
        [
            (cfg.MinSkill1Level, cfg.MaxSkill1Level), (cfg.MinSkill2Level, cfg.MaxSkill2Level),
            (cfg.MinSkill3Level, cfg.MaxSkill3Level), (cfg.MinSkill4Level, cfg.MaxSkill4Level),
        ];
        for (var seq = 0; seq < skills; seq++)
            if (hero.SkillInSeq[seq] is { } skill) skill.Level = Draw(levels[seq].Min, levels[seq].Max);
    }

    void DrawEquipment(PlayerActor hero)
    {
        var made = cfg.EquipSpecifyFirst ? cfg.GetRoleSpecifyEquipId(hero.ID) : 0;
        var set = made != 0 ? made : RandomSelectFromIntArray(cfg.EquipGroups, 0, -1);
        var pieces = DataTableMgr.Instance.GetEquipGroupTable(set)?.EquipGroupContain ?? [];
        for (var slot = 0; slot < Math.Min(pieces.Length, FellowEquipNew.EQUIPMENT_MAX); slot++)
        {
            var piece = new EquipItemNew(pieces[slot], 0, Draw(cfg.MinEquipLevel, cfg.MaxEquipLevel));
            Refine(piece);
            hero.EquipmentNew![slot] = piece;
        }
    }

    void Refine(EquipItemNew piece)
    {
        var refined = Draw(cfg.MinRefineCount, cfg.MaxRefineCount);
        // A draw above what the level allows is cut down, not repeated: 8 with a limit of 5
        // becomes 5.
        piece.EquipRefineCount = Math.Min(refined, GetMaxEquipRefineCountOfLevel(piece.EquipLevel));
        // Breakthrough and buffs need the count that the entry at 1 asks for: with 4 asked, 3 ends
        // here and 4 goes on.
        if (piece.Progress.Breakthroughs?[1] is not { } first || piece.EquipRefineCount < first.EquipEnchantLevel) return;
        piece.BreakthroughLevel = Draw(cfg.MinEquipBreakLevel, cfg.MaxEquipBreakLevel);
        foreach (var buff in RandomSelectMultiFromIntArray(cfg.EquipBuffs ?? [], Math.Min(mostBuffs, cfg.EquipBuffs?.Length ?? 0)))
            piece.EnchantData.BuffLevelDic[buff] = Draw(1, mostBuffLevel);
    }

    void DrawGem(PlayerActor hero)
    {
        var bound = cfg.RelationGemFirst ? cfg.GetRoleRelationGemId(hero.ID) : 0;
        var id = bound != 0 ? bound : RandomSelectFromIntArray(cfg.GemIds, 0, -1);
        var gem = new GemItem(id, Draw(cfg.MinGemLevel, cfg.MaxGemLevel), 0);
        var blessings = cfg.EnableRandomGemBless ? RandomGemBlessAttr(id, gem.Level) : [];
        // Each blessing is a pair whose second number is the amount; a missing one, or blessings
        // switched off, counts as 0.
        gem.InitGem(blessings.ElementAtOrDefault(0)?[1] ?? 0, blessings.ElementAtOrDefault(1)?[1] ?? 0);
        hero.EquipGem(gem);
    }

    /// <summary>
    /// The caps follow from RoleMark and Level, so the level must be set before; a cap with fewer
    /// than two numbers is passed over.
    /// </summary>
    void DrawPotential(PlayerActor hero)
    {
        foreach (var cap in RolePotentialData.CapsOf(hero.RoleMark, hero.Level))
            if (cap is [var type, var most, ..]) hero.PotentialData!.SetAttr(type, Draw(0, most));
    }

    void DrawBonds(PlayerActor hero, int[][]? stars)
    {
        var count = Draw(cfg.MinRelationRoleCount, cfg.MaxRelationRoleCount);
        // With pairs given, partners come from them with the star they have there; without them
        // SelectRelationFellows draws stars anew and may repeat a partner.
        hero.SetRemoteRelationFellows(stars is null ? SelectRelationFellows(hero.ID, count)
            : RandomSelectPairArrayWithLimitKeys(stars, GetHeroRelationFellows(hero.ID), count));
    }

    void DrawBadge(PlayerActor hero)
    {
        var badge = new BadgeItem(RandomSelectFromIntArray(cfg.BadgeIds, 0, -1), 0, Draw(cfg.MinBadgeLevel, cfg.MaxBadgeLevel));
        hero.BadgeItem = badge;
        // One time in five this is -1, and the badge stays without an enchantment.
        if (RandomSelectFromIntArray(cfg.BadgeEnchantIds, withoutEnchantment, -1) is > 0 and var enchantment)
            badge.Update(badge.Level, 0, enchantment);
    }

    /// <summary>Takes his adjutants out of the candidates. Whoever finds no cabin serves nobody.</summary>
    public void RandomActorAdjutant(PlayerActor actor, List<int> adjutantIds, int[][] starPairs, int[][] qualityPairs)
    {
        if ((cfg.MinAdjutantSlotLevel, cfg.MaxAdjutantSlotLevel) == (0, 0) || actor.AdjutantData is not { } data) return;
        var chosen = RandomSelectMultiFromIntArray([.. adjutantIds], mostAdjutants);
        // Changes the caller's list, so that no later hero gets the same adjutants.
        SubSet(adjutantIds, chosen);
        foreach (var (place, id) in chosen.Index())
        {
            var mate = PlayerActor.CreatePlayerActor(id, Draw(cfg.MinRoleLevel, cfg.MaxRoleLevel));
            (mate.Quality, mate.Star) = (Find(qualityPairs, id) ?? 0, Find(starPairs, id) ?? 0);
            mate.FellowState = HeroPlayerActor.FELLOW_STATE_AS_ADJUTANT;
            DrawPotential(mate);
            if (data.CurAdjutantCabinItems?.ElementAtOrDefault(place) is { } cabin)
            {
                cabin.Level = Draw(cfg.MinAdjutantSlotLevel, cfg.MaxAdjutantSlotLevel);
                cabin.AdjutantFellow = mate;
            }
        }
        data.Settle();
    }

    /// <summary>One of them is sailed.</summary>
    public List<ShipItem> RandomShips()
    {
        var ships = new List<ShipItem>();
        // More ships asked for than the pool holds gives the whole pool; a count of 0 gives none.
        foreach (var id in RandomSelectMultiFromIntArray(cfg.ShipIds, Draw(cfg.MinShipCount, cfg.MaxShipCount)))
        {
            var ship = new ShipItem(id, id, Draw(cfg.MinShipLevel, cfg.MaxShipLevel));
            ship.InitShipPart(RandomShipParts(ship.ShipID));
            ships.Add(ship);
        }
        // An empty list must be left out: Draw(0, -1) gives 0, which is no place in it.
        if (ships.Count > 0) ships[Draw(0, ships.Count - 1)].IsAction = true;
        return ships;
    }

    /// <returns>Part and level of each.</returns>
    public int[][] RandomShipParts(int id)
    {
        if (DataTableMgr.Instance.GetShipTable(id)?.ShipParts is not { } parts) return [];
        // Between no part and all of them, each place at most once.
        var chosen = RandomSelectMultiFromIntArray(parts, Draw(0, parts.Length));
        return [.. chosen.Select(part => new[] { part, Draw(cfg.MinShipPartLevel, cfg.MaxShipPartLevel) })];
    }
}
