namespace Velmora.Game;

/// <summary>What could be better in the line-up.</summary>
static class TeamMarks
{
    const int highestBadge = 9;

    static LocalPlayerInfoData Player => GameMgr.Player;
    static bool Open(int function) => Player.FunctionOpen.CheckFunction(function);

    /// <summary>Also lit while somebody waits beside a free place: a newcomer would never miss her.</summary>
    [Mark(ERD_TEAM_TOP)]
    internal static int Team() => Player.FightTeamData.Shown is not { } team ? 0
        : team.Members.Sum(member => new[] { ERD_TEAM_FELLOW, ERD_FELLOW_ITEM_IN_TEAM }
            .Count(mark => RedPointMgr.Lit(mark, member.ActorId)))
        + team.TeamActors.Index().Count(place => RedPointMgr.Lit(ERD_TEAM_BATTLE_TEAM, place.Index));

    [Mark(ERD_TEAM_FELLOW)]
    internal static int Member(PlayerActor hero) =>
        Enumerable.Range(0, FellowEquipNew.EQUIPMENT_MAX)
            .Count(slot => RedPointMgr.Lit(ERD_TEAM_FELLOW_EQUIP, slot + 1, hero.EquipmentNew?.CurEquipItem[slot]?.EquipQuality ?? 0));

    /// <param name="quality">Of the piece that is worn; 0 for none.</param>
    [Mark(ERD_TEAM_FELLOW_EQUIP)]
    internal static bool Equipment(int slot, int quality) => Finer(slot, quality).Any();
    internal static IEnumerable<EquipItemNew> Finer(int slot, int quality) =>
        Player.Equip.GetClassifiedEquipItem(slot).Where(piece => !piece.IsEquipped && (quality == 0 || piece.EquipQuality > quality));

    [Mark(ERD_TEAM_BATTLE_TEAM)]
    internal static bool Place(int place) => (place == 0 || Open(FunctionID.TeamPos2 + place - 1))
        && Player.FightTeamData.Shown is { } team
        && team.TeamActors[place] is null or { ActorId: 0 } && Player.FellowInventory.GetAllFellow().Exists(hero => !hero.PrepareFight);

    [Mark(ERD_TEAM_GEM)]
    internal static bool Gem(long id) => RedPointMgr.Lit(ERD_TEAM_GEM_CHANGE, id) || RedPointMgr.Lit(ERD_TREASURE_LIST_GREW, id);

    /// <summary>A gem with which the hero has a bond stays; otherwise that one is wanted, or a better one.</summary>
    [Mark(ERD_TEAM_GEM_CHANGE)]
    internal static bool ChangeGem(long id)
    {
        if (!Open(FunctionID.Gem) || Player.GemMgr.GetGem(id) is not { } worn) return false;
        var bonds = DataTableMgr.Instance.GetHeroRelationTable(worn.WearFellow)?.data.Keys.Where(
            partner => VirtualItem.GetItemType(partner) == (int)EItemType.GEM).ToArray() ?? [];
        return !bonds.Contains(worn.ID)
            && Player.GemMgr.GetAllGemsNotWear().Exists(gem => gem.ID == bonds.LastOrDefault() || gem.Quality > worn.Quality);
    }

    [Mark(ERD_TEAM_BADGE_LEVEL_UP)]
    internal static bool Badge(int id) =>
        Open(FunctionID.BadgeSystem) && BadgeManager.Instance.GetBadgeItemByInstanceID(id) is { Level: <= highestBadge } badge
        && BadgeManager.Instance.BadgeItems.Exists(
            other => other.ID == badge.ID && other.InstanceId != badge.InstanceId && other.FellowId == 0);
}
