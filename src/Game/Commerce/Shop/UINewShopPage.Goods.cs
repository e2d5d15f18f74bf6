namespace Velmora.Game;

// One thing on the shelf.
partial class UINewShopPage
{
    void Fill(Cell cell, ShopItem good)
    {
        var sold = Kind.Counted ? good.Left == 0 : good.IsSold;
        var locked = Filtered ? IslandGoods.Lock(good) : Lock(good);
        var mark = ShopMark.Of(good, mActors);
        ItemCell.Fill(cell["Item"], good, good.Count == 1 ? "" : null);
        cell.Text("LblName", Quality.Coloured(good));
        cell.Node.Find<Picture>("Light")?.Sprite = Sprites.Find($"glow_{good.Quality}");

        cell.Show("ImgSaleBar", good.IsReduced);
        cell.Text("ImgSaleBar/Text", good.Reduction);
        var needed = mark.Type == 0 && mNeedItemDic.ContainsKey(good.ID);
        cell.Show("ImgCorner", mark.Type != 0 || needed);
        cell.Text("ImgCorner/Text", KeywordsMgr.T($"MSG_SHOP_MARK{mark.Type}"));

        cell.Text("LblLeft", locked is not null ? locked : sold ? $"<color={ColorInfo.red}>{KeywordsMgr.T("MSG_SHOP_SOLD_OUT")}</color>"
            : !Kind.Counted ? ShopMark.Progress(good) : good.BuyItemMaxNum == ShopItem.Unlimited ? ""
            : KeywordsMgr.T("MSG_SHOP_REST_NUM").Fill(good.Left / Step(good)));
        FillPrice(cell["BtnBuy/Price"], good, 0, sold);
        FillPrice(cell["GrpCost2"], good, 1, sold);
        if (cell.Node.Find<Button>("BtnBuy") is not { } buy) return;
        buy.Interactable = !sold && locked is null;
        cell.Tap("BtnBuy", () => OnBtnItem(good));
    }

    static void FillPrice(Node? place, ShopItem good, int index, bool sold)
    {
        if (place is null) return;
        place.Active = index < good.Cost.Count;
        if (!place.Active) return;
        var price = good.Prices[index];
        UIUtility.FillSpesialIcon(price.ID, place.Find<Picture>("ImgIcon"));
        // Nobody is short of money for what is gone.
        place.Find<Label>("LblNumber")?.Text = sold ? ShortNumber.Money(price.Count) : Toned.Price(price.ID, price.Type, price.Count);
    }

    /// <summary>Limits and orders of the first shop count items, those of the others purchases.</summary>
    int Step(ShopItem good) => mShopType == ShopData.TypeWholesale ? good.Count : 1;

    /// <summary>Why it cannot be bought yet.</summary>
    static string? Lock(ShopItem good)
    {
        const int backDoor = GuildBuildingItem.Building_Shop;
        if (DataTableMgr.Instance.GetAllianceShopItemConditionTable(good.ShopItemID) is not { } needs) return null;
        var guild = Player.GuildMgr.CurGuildItem;
        if (!(guild?.AchievementLevel >= needs.AchievementLevel))
            return KeywordsMgr.T("MSG_SHOP_GUILD_ACHIEVEMENT_LEVEL_LIMIT")
                .Fill(DataTableMgr.Instance.GetAllianceAchievementTable(needs.AchievementLevel)?.Name);
        return guild.BuildingData.GetBuild(backDoor)?.Level >= needs.ShopBuildLevel ? null
            : KeywordsMgr.T("MSG_SHOP_GUILD_SHOP_LEVEL_LIMIT").Fill(needs.ShopBuildLevel);
    }
}
