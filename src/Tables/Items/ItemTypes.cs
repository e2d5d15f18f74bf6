namespace Velmora.Tables;

/// <summary>What an item is.</summary>
[Scripted]
public enum EItemType
{
    /// <summary>Currencies and counters that the player himself holds.</summary>
    BASE = 1,
    CONSUMABLE, GEM, SCROLL_FRAGMENT, FELLOW, SOUL, EQUIP, EQUIP_UP_MATERAIL, CHEST, STAMINA_ITEM, ENEGY_ITEM,
    GEM_UP_MATERAIL = 13, GOLD_ITEM, EQUIP_CONBINE_SCROLL, GEM_QUALITY_UP_MATERIAL, GEM_FRAGMENT, EXP_ITEM, SHIP_PARTS, SHIP,
    SHIP_UP_FRAGMENT, PORTRAIT_ITEM,
    RESERVE8, RESERVE9, RESERVE10, RESERVE11, RESERVE12, BADGE_ITEM, BADGE_ENCHANT_ITEM, LEVEL_BOX, BOX, FESTIVAL_SCORE,
    CRYSTAL, FESTIVAL_EXP,
    SELECTIVE_BOX, GROW_BOX,
    RESERVE22, RESERVE23, RESERVE24, RESERVE25, RESERVE26, RESERVE27, RESERVE28, RESERVE29, RESERVE30, RESERVE31, RESERVE32,
    RESERVE33, RESERVE34, RESERVE35,
}

/// <summary>The tab of the bag in which an item lies.</summary>
[Scripted]
public enum EInventoryType
{
    BASE = 1, CONSUMABLE, SCROLL, SCROLL_FRAGMENT, BADGE, SOUL, EQUIP, EQUIP_FRAGMENT, GEM, SHIPPING = 15,
    SHIP_UP_FRAGMENT = 21, LEVEL_BOX = 30,
}

/// <summary>Items that the game itself knows by their id.</summary>
[Scripted]
public enum EItemID
{
    GOLD = 1, DIAMOND, STAMINA, ENEGY, FRIEND_POINT, PRESTIGE, LEAGUE_EXP, DRAWCARDSUPPLY, MEDAL_OF_HONOUR, TREASURE = 11, SEA_HEART = 25,
    WAKE_DUST, SkillPotionIdMin,
    SkillPotionIdMax, SHIPFAME, SHIP_TRADE_GOLD = 35, VIP_EXP = 40, ShipMaterial, ShipMaterial1, ShipMaterial2,
    ShipActivityLegendaryScroll, ShopRefreshItem,
    AdventureMap = 51, Dice, GemLowCoin, GemHighCoin, HeroCoin, GuildFight, CrossServiceArenaLowCoin,
    CrossServiceArenaHighCoin, ExpeditionLowCoin,
    ExpeditionHighCoin, CrossServiceResouceScore = 337,
}
