namespace Velmora.Tables;

/// <summary>
/// Kinds and ids of items under the players' words, as the numbers of which rules and recipes make their lists [kind, id, count]:
/// <c>using static Velmora.Tables.Goods;</c>
/// </summary>
public static class Goods
{
    public const int currency = (int)EItemType.BASE, consumable = (int)EItemType.CONSUMABLE, gem = (int)EItemType.GEM,
        hero = (int)EItemType.FELLOW, soul = (int)EItemType.SOUL, equipment = (int)EItemType.EQUIP,
        pattern = (int)EItemType.EQUIP_CONBINE_SCROLL, crystal = (int)EItemType.CRYSTAL,
        badge = (int)EItemType.BADGE_ITEM, enchantment = (int)EItemType.BADGE_ENCHANT_ITEM;

    /// <summary>Currencies.</summary>
    public const int gulls = (int)EItemID.GOLD, glints = (int)EItemID.DIAMOND, wind = (int)EItemID.STAMINA, oil = (int)EItemID.ENEGY,
        salt = (int)EItemID.WAKE_DUST, renown = (int)EItemID.SHIPFAME;

    public const int seaHeart = (int)EItemID.SEA_HEART;

    /// <summary>The souls of a hero have his own id and this on top.</summary>
    public const int keepsake = 10_000;

    /// <summary>Equipment, gems and badges: each has a number and a state of its own, and none stacks.</summary>
    public static bool IsPiece(int type) => type is equipment or gem or badge;
}
