namespace Velmora.Game;

/// <summary>Where a hero could grow now.</summary>
static class HeroMarks
{
    const int lastMarkedQuality = 12;
    static readonly int[] tales = [200, 201, 202, 203];

    static LocalPlayerInfoData Player => GameMgr.Player;
    static FellowData Roster => Player.FellowInventory;

    [ById] internal static PlayerActor? Hero(int id) => Roster.GetFellow(id);

    [Mark(ERD_FELLOW_TOP)]
    internal static int Recruits() => Roster.GetAllFellowNotHave(0).Count(hero => RedPointMgr.Lit(ERD_FELLOW_ITEM_LIST_COMBINE, hero.ID));
    [Mark(ERD_FELLOW_ITEM_LIST_COMBINE)]
    internal static bool Recruit(int id) => !Roster.ContainsID(id) && Roster.GetFellowNotHave(id) is { } hero
        && hero.Soul >= hero.SoulToFellow;

    /// <summary>Not for the first steps: the young are only marked when they fall behind.</summary>
    internal static bool Behind(int level, int most) => most - level >= (level <= 20 ? 3 : level <= 30 ? 2 : 1);

    [Mark(ERD_FELLOW_LEVEL_UP)]
    internal static bool LevelUp(PlayerActor hero) => CanTeach(hero);
    /// <summary>Enough tales for everybody who has fallen behind to learn a level.</summary>
    internal static bool CanTeach(params PlayerActor[] heroes)
    {
        var needed = heroes.Where(hero => Behind(hero.Level, Player.FellowLevelMax)).Sum(hero => Math.Max(hero.ExpMax - hero.Exp, 1));
        return needed > 0
            && tales.Sum(id => Player.Inventory.GetItem(id) is { } tale ? (long)tale.UseValue * tale.Count : 0) >= needed;
    }

    [Mark(ERD_FELLOW_QUALITY_UP)]
    internal static bool QualityUp(PlayerActor hero) => hero.Quality < lastMarkedQuality && hero.Level >= hero.QualityData.LevelLimit
        && Player.Gold >= hero.QualityUpMoneyCount
        && hero.QualityData.Materials.TrueForAll(material => Player.Inventory.GetItemQuantity(material.ID) >= material.Count);

    [Mark(ERD_FELLOW_START_UP)]
    internal static bool StarUp(PlayerActor hero) => hero.Star < hero.MaxStar && Player.Gold >= hero.StarUpGold
        && hero.Soul >= SoulInfo.Instance.GetSoul(hero.ID, hero.Star);

    /// <summary>The ultimate skill is not marked.</summary>
    [Mark(ERD_FELLOW_SKILL_UP)]
    internal static int SkillUp(PlayerActor hero) => ReadySkills(hero).Count();
    /// <summary>The places of those that the dot means.</summary>
    internal static IEnumerable<int> ReadySkills(PlayerActor hero) =>
        Teachable(hero).Where(seq => Behind(hero.GetSkill(seq)!.Level, hero.GetMaxSkillLevel(seq)));
    static IEnumerable<int> Teachable(PlayerActor hero) => Roster.SkillPoint < 1 ? [] :
        Enumerable.Range(0, 3).Where(seq => hero.IsSkillUnLocked(seq) && hero.GetSkill(seq) is not null && hero.CanSkillUp(seq, false));
    /// <summary>Also by a single level, for which there is no dot yet.</summary>
    internal static bool CanPractise(PlayerActor hero) => Teachable(hero).Any();

    /// <summary>By the three levels of stimulation, of which the last two also cost money.</summary>
    [Mark(ERD_FELLOW_POTENTIAL_UP)]
    internal static int Stimulate(PlayerActor hero)
    {
        if (!Player.FunctionOpen.CheckFunction(FunctionID.FellowPotential) || hero.PotentialData is not { } potential
            || potential.IsAllAttrMax()) return 0;
        var hearts = Player.Inventory.GetItemQuantity((int)EItemID.SEA_HEART);
        return Enumerable.Range(1, 3).Count(level => hearts > 0
            && RolePotentialData.GetStamulateNeed(hero.RoleMark, level) is { Count: > 0 } price && hearts >= price[0].Count
            && (level == 1 || price.Count > 1 && (level == 2 ? Player.Gold : Player.Credit) > price[1].Count));
    }

    [Mark(ERD_FELLOW_ITEM_LIST_GREW)]
    internal static int Grow(PlayerActor hero) =>
        Lit(hero, ERD_FELLOW_QUALITY_UP, ERD_FELLOW_START_UP, ERD_FELLOW_LEVEL_UP, ERD_FELLOW_SKILL_UP, EID_HAVE_RELATIONS_CAN_ACTIVE);
    [Mark(ERD_FELLOW_ITEM_IN_TEAM)]
    internal static int GrowInTeam(PlayerActor hero) => Lit(hero, ERD_FELLOW_QUALITY_UP, ERD_FELLOW_START_UP);
    static int Lit(PlayerActor hero, params int[] marks) => hero.PrepareFight ? marks.Count(mark => RedPointMgr.Lit(mark, hero.ID)) : 0;

    [Mark(EID_HAVE_RELATIONS_CAN_ACTIVE)]
    internal static bool Bonds(PlayerActor hero) =>
        hero.FellowRelation?.CurRelationItems.Exists(bond => RedPointMgr.Lit(EID_RELATION_CAN_ACTIVE, hero.ID, bond.RelationItemID))
            ?? false;
    [Mark(EID_RELATION_CAN_ACTIVE)]
    internal static bool Bond(PlayerActor hero, int partner) =>
        VirtualItem.GetItemType(partner) is 0 or (int)EItemType.FELLOW
            && hero.FellowRelation?.GetRelationItemById(partner) is { IsCanActivated: true, IsActivated: false };
}
