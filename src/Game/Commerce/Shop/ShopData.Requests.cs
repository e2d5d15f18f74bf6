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
        return gate.Send("get_shop_status", [shopType], reply =>
        {
            var list = Goods(shopType, reply[6], entry => (entry.Int(0), entry.Int(1), Item(entry, 2), Item(entry, 3)));
            RefreshCount[shopType] = new()
            {
                [REFRESH_TYPE_DIAMOND] = reply.Int(0), [REFRESH_TYPE_ITME] = reply.Int(2), [REFRESH_TYPE_FREE] = reply.Int(4),
            };
            TimeClock.LastTimeSeconds = reply.Long(1);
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

    public int RequestShopRefresh(int shopType, int type) => gate.Send("refresh_shop_goods", [shopType, type], reply =>
    {
        var list = Goods(shopType, reply[0], entry => (entry.Int(2), entry.Int(3), Item(entry, 4), Item(entry, 5)));
        var (used, spent) = (reply.Int(1), ProtoItemInfo.ParseArray(reply[3]));
        if (!RefreshCount.TryGetValue(shopType, out var counts)) RefreshCount[shopType] = counts = [];
        counts[type] = used;
        Intake.Apply(spent);
        Keep(shopType, list);
    }, done: EID_SHOP_LIST_INFO, ended: code => Doubt(shopType, code));

    static JsonValue? Item(JsonValue entry, int place) => entry.Count > place ? entry[place] : null;

    static List<ShopItem> Goods(int shopType, JsonValue entries,
        Func<JsonValue, (int Id, int Bought, JsonValue? Discount, JsonValue? Other)> read)
    {
        var counted = ShopKind.Of(shopType).Counted;
        return [.. entries.Select((entry, place) =>
        {
            var (id, bought, discount, other) = read(entry);
            var good = new ShopItem(id) { Index = place, Discount = (discount?.Float() ?? 0) / 10 };
            if (other is not null) good.Change(other);
            good.Bought(bought, counted);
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
        gate.Send("buy_special_item", [id, count], reply =>
        {
            var (bought, money, left) = (ProtoItemInfo.CreateFromJson(reply[0]), reply[1].Int(0), reply[1].Int(1));
            Intake.Apply([bought]);
            GameMgr.Player.SetBaseData(money, left);
        }, done: EID_BUY_SPECIAL_ITEM);
    }
}

public sealed partial class ProtoBuyShopGoods : ProtoBase
{
    /// <summary>What was bought.</summary>
    [At(0)] public ProtoItemInfo[] items = [];
    /// <summary>What is left of the money.</summary>
    [At(1)] public ProtoItemInfo[] moneyItems = [];
}
