namespace Velmora.Game;

// To use something means to bring it nearer to its purpose: a box is opened, wind is taken, and for most materials
// the page appears on which they are spent, with whoever needs them.
partial class UIInventoryPage
{
    const int qualityPage = 0, starPage = 1, skillPage = 2, potentialPage = 3;
    const int ultimate = 3;
    const int blessingWater = 120, settingHammer = 121;

    // Heroes and pieces that were asked for here. Others come by themselves.
    int mRequestFellowID, mCombineEquipID;

    [Click("InventoryInfo/GrpButton/BtnFront")] void OnClickUse() { if (mCurItem is { } item) Use(item)?.Invoke(); }

    /// <summary>What a thing is good for; null for what cannot be used.</summary>
    Action? Use(InventoryItem item)
    {
        var bag = Player.Inventory;
        return ((EItemType)item.Type, (EInventoryType)item.InventoryType, item.ID) switch
        {
            (EItemType.SELECTIVE_BOX, _, _) =>
                Grown(() => Pages.OpenOverlapPage(PAGE_ID_SELECTIVE_BOX, new() { ["boxID"] = item.ID, ["title"] = item.Name })),
            (EItemType.CHEST or EItemType.BOX or EItemType.GROW_BOX, _, _) when item.Count > 1 => Grown(() => AskNumber(item, open: true)),
            (EItemType.CHEST or EItemType.BOX or EItemType.GROW_BOX, _, _) =>
                Grown(() => Ask(() => bag.RequestUseChestItem(item.Type, item.ID, 1))),
            (_, EInventoryType.SOUL, _) => HasAllStars(Hero(item)) ? null : () => UseSoul(Hero(item)),
            (_, EInventoryType.EQUIP, _) => () => OpenTeam(hero => hero.EquipmentNew?[new EquipItemNew(item.ID, 0).EquipSeq - 1] is null),
            (_, EInventoryType.GEM, _) => () => OpenTeam(hero => hero.Gem is null),
            (_, EInventoryType.BADGE, _) => Grown(IfOpen(FunctionID.BadgeSystem,
                () => OpenTeam(hero => BadgeManager.Instance.GetEquipBadgeItemByFellowID(hero.ID) is null))),
            (_, EInventoryType.LEVEL_BOX, _) => () => { if (Player.Level >= item.UseLevel) Ask(() => bag.RequestUseLevelBox(item.ID)); },
            (_, not (EInventoryType.CONSUMABLE or EInventoryType.SCROLL), _) => null,

            (EItemType.EXP_ITEM, _, _) or (_, _, >= 200 and <= 203) when item.IsUsable =>
                Grown(() => Pages.OpenOverlapPage(PAGE_ID_FELLOWEXPPAGE, new() { ["itemId"] = item.ID })),
            (EItemType.STAMINA_ITEM, _, _) when item.IsUsable => Grown(() => UseStamina(item)),
            (EItemType.ENEGY_ITEM, _, _) when item.IsUsable => Grown(() => Take(item)),
            (EItemType.PORTRAIT_ITEM, _, _) => HasPortrait(item) ? null : () => Take(item),
            (EItemType.EQUIP_CONBINE_SCROLL, _, _) => () => Combine(item),

            (_, _, (int)EItemID.DRAWCARDSUPPLY) => Grown(IfOpen(FunctionID.Tavern, () => Pages.OpenPage(PAGE_ID_DRAW_CARD))),
            (_, _, (int)EItemID.ShopRefreshItem) => Grown(() => OpenShop(1)),
            (_, _, (int)EItemID.HeroCoin) => Grown(() => OpenShop(6)),
            (_, _, (int)EItemID.GuildFight) => Grown(() => OpenShop(4, tab: 2)),
            (_, _, (int)EItemID.ShipActivityLegendaryScroll) =>
                Grown(IfOpen(FunctionID.SeaBattleActivity, () => SeaBattleManager.Instance.EnterWhenKnown())),
            (_, _, (int)EItemID.SEA_HEART) => Grown(IfOpen(FunctionID.FellowPotential,
                () => OpenHero(hero => !hero.PotentialData!.IsAllAttrMax(), potentialPage))),
            (_, _, >= 211 and <= 216) =>
                Grown(() => OpenHero(hero => hero.QualityData.Materials.Exists(need => need.ID == item.ID), qualityPage)),
            (_, _, (int)EItemID.SkillPotionIdMin or (int)EItemID.SkillPotionIdMax) =>
                Grown(() => OpenHero(hero => NeedsForUltimate(hero, item.ID), skillPage, hero => hero.RoleMarkStr == "S")),
            (_, _, blessingWater or settingHammer) => Grown(IfOpen(FunctionID.Gem, () => SpendOnGem(item.ID))),
            (_, _, 801) => Grown(() => SpendOnEquipment(item, strengthenPart)),
            (_, _, >= 802 and <= 804) => Grown(IfOpen(FunctionID.EquipRefine, () => SpendOnEquipment(item, refinePart))),
            (_, _, >= 301 and <= 333) => Grown(() => OpenTeam(_ => false)),
            (_, _, >= 334 and <= 336) => Grown(() => Pages.OpenPage(PAGE_ID_EQUIP_CRYSTAL_COMBINE)),

            (EItemType.GEM_QUALITY_UP_MATERIAL, _, _) =>
                Grown(IfOpen(FunctionID.Gem, () => Pages.OpenPage(PAGE_ID_GEMLIST))),
            (EItemType.SHIP_UP_FRAGMENT, _, _) or (_, _, (int)EItemID.ShipMaterial) =>
                IfOpen(FunctionID.Ship, () => Pages.OpenPage(PID_SHIP_DETAIL, new())),
            (EItemType.BADGE_ENCHANT_ITEM, _, _) => IfOpen(FunctionID.BadgeSystem, SpendOnBadge),
            _ => null,
        };

        Action Grown(Action then) =>
            item.UseLevel <= Player.Level ? then : () => Pages.MessageDialog(KeywordsMgr.T("MSG_FELLOWEXP_PAGE_PERMISSION_DENIED"));
    }

    static Action IfOpen(int function, Action then) => () => { if (Pages.MayEnter(function)) then(); };

    void Take(InventoryItem item) => Ask(() => Player.Inventory.RequestUseItem(item.Type, item.ID, 1, 0));

    // Nothing is poured away unasked.
    void UseStamina(InventoryItem item)
    {
        if (Player.CurrentStamina >= LocalPlayerInfoData.MAX_STAMINA)
            Pages.MessageDialog(KeywordsMgr.T("MSG_USE_STAMINA_ITEM_OVERFLOW") + item.Name);
        else if (Player.CurrentStamina <= LocalPlayerInfoData.MAX_STAMINA - item.UseValue) Take(item);
        else Pages.Confirm(KeywordsMgr.T("MSG_USE_STAMINA_WILL_OVERFLOW").Fill(item.Name), () => Take(item));
    }

    void UseSoul(int hero)
    {
        if (Player.FellowInventory.GetFellow(hero) is { } owned) OpenHero(owned, starPage);
        else if (!PlayerActorUtil.CanAddFellow(hero)) Pages.MessagePopUp(KeywordsMgr.T("MSG_SOUL_NOT_ENOUGH"));
        else if (AskAndWait(() => Player.FellowInventory.RequestAddFellow(hero)) == 0) mRequestFellowID = hero;
    }

    void OnMsgFellowGet(CoreEvent e)
    {
        var hero = mRequestFellowID;
        mRequestFellowID = 0;
        if (e.Code != 0) return;
        Refill(this, FreshItems);
        if (hero != 0) Pages.OpenOverlapPage(PID_FELLOW_GET, new() { ["fellowID"] = hero });
    }

    static void OpenHero(PlayerActor hero, int part) =>
        Pages.OpenPage(PAGE_ID_FELLOW_DETAIL, new() { ["ID"] = hero.ID, ["opentype"] = part, ["skipCloseAnimation"] = true });

    /// <summary>Opens the page of the first hero who needs it, or else of the first one at all.</summary>
    static void OpenHero(Func<PlayerActor, bool> needs, int part, Func<PlayerActor, bool>? among = null)
    {
        var heroes = Player.FellowInventory.GetAllFellow();
        if ((heroes.Find(hero => among?.Invoke(hero) != false && needs(hero)) ?? heroes.FirstOrDefault()) is { } found)
            OpenHero(found, part);
        else Pages.MessagePopUp(KeywordsMgr.T("MSG_INVENTORY_FELLOW_NOT_GO"));
    }

    static bool NeedsForUltimate(PlayerActor hero, int item) =>
        SkillInfo.Instance.GetSkillUpMaterials(hero.RoleMark, hero.UltraSkill?.Level ?? 0, ultimate).Exists(need => need.ID == item);

    /// <summary>Opens the line-up at the first member for whom there is a use.</summary>
    static void OpenTeam(Func<PlayerActor, bool> free)
    {
        var members = Player.FightTeamData.CurrentActiveTeamPrefab?.TeamActors ?? [];
        var slot = Math.Max(Array.FindIndex(members, member => member?.Actor is { } hero && free(hero)), 0);
        Pages.OpenPage(PAGE_ID_DUNGEON_SELECT_TEAM, new() { ["openIndex"] = slot, ["skipCloseAnimation"] = true });
    }

    static void OpenShop(int kind, int tab = 0)
    {
        var shop = new JsonValue { ["shopType"] = kind };
        if (tab != 0) shop["showTab"] = tab;
        if (Pages.MayEnter(FunctionID.Shop)) Pages.OpenPage(PAGE_ID_SHOP, shop);
    }

    /// <summary>Opens the page of the first gem that needs it.</summary>
    static void SpendOnGem(int material)
    {
        var (gems, rises) = (Player.GemMgr.AllGems, material == settingHammer);
        bool Needs(GemItem gem)
        {
            var needs = rises ? GemItem.GetQualityUpMaterial(gem.ID, gem.Level) : GemItem.GetBlessMaterial(gem.Level);
            return needs?.Exists(need => need.ID == material) == true;
        }
        var gem = gems.Find(Needs) ?? (rises ? gems.LastOrDefault() : null);
        if (gem is null) Pages.MessagePopUp(KeywordsMgr.T("MSG_INVENTORY_GEM_NOT_GO"));
        else Pages.OpenPage(PAGE_ID_GEM_DETAIL_INFO, new() { ["id"] = gem.GemID, ["opentype"] = rises ? 2 : 1 });
    }

    /// <summary>
    /// Opens a badge that can bear an enchantment: of those in the line-up one
    /// without any before the others, or else the first that there is.
    /// </summary>
    static void SpendOnBadge()
    {
        var (all, sailing) = (BadgeManager.Instance.BadgeItems, Player.FightTeamData.Shown?.Actors ?? []);
        var worn = sailing.Select(hero => hero.BadgeItem).OfType<BadgeItem>().Where(badge => badge.CanEnchant)
            .MinBy(badge => badge.EnchantId != 0);
        if ((worn ?? all.Find(badge => badge.CanEnchant)) is { } badge)
            Pages.OpenPage(PAGE_ID_BADGE_DETAIL, new() { ["item"] = badge.InstanceId, ["tab"] = 1 });
        else Pages.MessagePopUp(KeywordsMgr.T(all.Count == 0 ? "MSG_INVENTORY_BADGE_IS_NULL" : "MSG_INVENTORY_BADGE_TOO_SIMPLE"));
    }
}
