namespace Velmora.Game;

/// <summary>Where something can be done with gems.</summary>
static class GemMarks
{
    static GemData Store => GameMgr.Player.GemMgr;
    static bool Open => GameMgr.Player.FunctionOpen.CheckFunction(FunctionID.Gem);

    [ById] internal static GemItem? Gem(long id) => GameMgr.Player.GemMgr.GetGem(id);
    [ById] internal static BadgeItem? Badge(int id) => BadgeManager.Instance.GetBadgeItemByInstanceID(id);

    /// <summary>A box is free today.</summary>
    [Mark(ERD_SHOP_GEM_BOX)] internal static bool Box() => Open && Store.BoxFreeCnt > 0;

    [Mark(ERD_TREASURE_TOP)] internal static int Top() => Store.FragmentGem.Count(gem => RedPointMgr.Lit(ERD_TREASURE_LIST_COMBINE, gem));
    [Mark(ERD_TREASURE_LIST_COMBINE)] internal static bool Combine(int gem) => Open && Store.CanCompoundFragment(gem);

    [Mark(ERD_TREASURE_LIST_GREW)]
    internal static bool Grow(long id) => Open && Store.GetGem(id) is { Equiped: true } gem && gem.CanQualityUp(false, out _);
}
