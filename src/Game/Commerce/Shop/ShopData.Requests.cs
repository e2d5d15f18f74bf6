using static Velmora.Game.ShopCostInfo.ShopCost;

namespace Velmora.Game;

partial class ShopData
{
    readonly Gate gate = new(opensOnLoss: true);
    public bool IsRequesting { get => gate.Busy; set => gate.Busy = value; }

    /// <summary>0 when it was sent, 1 while another request is on its way; what is known already is told at once.</summary>
    public int RequestShopList(int shopType)
    {
        if (IsRequesting) return RPCCallRecord.Busy;
        // Purchases name places on the shelf, so nobody buys from one that has been filled anew.
        if (GetShopListState(shopType) && SecondsLeft(shopType) is null or > 0) return Gate.Known(EID_SHOP_LIST_INFO);
        return gate.Send<ShopStatus>("get_shop_status", [shopType], status =>
        {
            var list = Goods(shopType, status.Goods.Select(good => (good.Good, good.Bought, good.Price, good.Other)));
            RefreshCount[shopType] = new()
            {
                [REFRESH_TYPE_DIAMOND] = status.PaidRefreshes, [REFRESH_TYPE_ITME] = status.ItemRefreshes,
                [REFRESH_TYPE_FREE] = status.FreeRefreshes,
            };
            TimeClock.LastTimeSeconds = status.Now;
            // The second and third row of three change places.
            if (shopType == TypeArena && list.Count == 12) list = [.. list[..3], .. list[6..9], .. list[3..6], .. list[9..]];
            Keep(shopType, list);
        }, done: EID_SHOP_LIST_INFO);
    }

    /// <summary>Asks the server, whatever is known.</summary>
    internal int Reload(int shopType)
    {
        if (!IsRequesting) ResetRequest(shopType);
        return RequestShopList(shopType);
    }

    public int RequestShopRefresh(int shopType, int type) => gate.Send<ShopRefreshed>("refresh_shop_goods", [shopType, type], reply =>
    {
        var list = Goods(shopType, reply.Goods.Select(good => (good.Good, good.Bought, good.Price, good.Other)));
        if (!RefreshCount.TryGetValue(shopType, out var counts)) RefreshCount[shopType] = counts = [];
        counts[type] = reply.Used;
        Intake.Apply(reply.Changes);
        Keep(shopType, list);
    }, done: EID_SHOP_LIST_INFO, ended: code => Doubt(shopType, code));

    static List<ShopItem> Goods(int shopType, IEnumerable<(int Id, int Bought, float Price, JsonValue? Other)> told)
    {
        var counted = ShopKind.Of(shopType).Counted;
        return [.. told.Select((entry, place) =>
        {
            var good = new ShopItem(entry.Id) { Index = place, Discount = entry.Price / 10 };
            if (entry.Other is { } other) good.Change(other);
            good.Bought(entry.Bought, counted);
            return good;
        }).Where(good => good.IsValid)];
    }

    void Keep(int shopType, List<ShopItem> list)
    {
        foreach (var (place, good) in list.Index()) good.ShopItemsIndex = place;
        goods[shopType] = list;
        got.Add(shopType);
        NextRefreshTimeDic[shopType] = GetNextRefreshTime(shopType);
    }

    /// <summary>The server has done something that could not be read: only a new list can tell what.</summary>
    void Doubt(int shopType, int code) { if (code == Gate.Unreadable) ResetRequest(shopType); }

    /// <param name="index">The good's place in the shop's list.</param>
    /// <returns>0 when it was sent, 1 while another request is on its way, 2 when there is nothing to sell.</returns>
    public int SellItem(int shopType, int index, int num) =>
        GetShopItems(shopType)?.ElementAtOrDefault(index) is { } good ? Buy(shopType, good, good.Index, num) : RPCCallRecord.Nothing;
    /// <param name="index">The good's place with the server.</param>
    public int RequestSellItem(int shopType, int index, int buyNum) =>
        Buy(shopType, GetShopItems(shopType)?.Find(good => good.Index == index), index, buyNum);

    int Buy(int shopType, ShopItem? good, int index, int num) =>
        gate.Send<ProtoBuyShopGoods>("buy_shop_goods", [shopType, index, num], reply =>
    {
        good?.Bought(num, ShopKind.Of(shopType).Counted);
        Intake.Apply(reply.moneyItems);
        var gains = Intake.Take(reply.items, RewardFrom.Buy);
        UIMessage.Instance.MessagePopUp([.. gains.Items.Select(VirtualItem.Creator)]);
    }, done: EID_SHOP_LIST_INFO, ended: code => Doubt(shopType, code));

    /// <summary>Buys something that is sold singly.</summary>
    public void RequestBuySpecialItem(int id, int count)
    {
        if (IsRequesting) return;
        Log.d("buy_special_item:id:{0},count:{1}", id, count);
        gate.Send<ShopSold>("buy_special_item", [id, count], reply =>
        {
            Intake.Apply([new(reply.Money, (int)EItemType.BASE, reply.Left)]);
            Intake.Take([reply.Item], RewardFrom.Buy).Toast();
        }, done: EID_BUY_SPECIAL_ITEM);
    }
}
