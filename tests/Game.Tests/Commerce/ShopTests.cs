using Velmora.Engine;
using Velmora.Game;
using Xunit;
using static Velmora.Game.GameEventIDs;
using static Velmora.Tests.Rows;

namespace Velmora.Tests;

public sealed class ShopTests : TestServer
{
    const int coins = 1, rope = 30, sail = 31;

    DateTime now = new(2026, 5, 4, 8, 0, 0, DateTimeKind.Utc);
    readonly List<int> heard = [];
    ShopData Shop => Player.Shop;

    public ShopTests()
    {
        World.Clock.Utc = () => now;
        World.Clock.Zone = TimeZoneInfo.Utc;
        TimeSync.SetServerTime(new DateTimeOffset(now).ToUnixTimeSeconds());
        Put([.. new[] { rope, sail }.Select(id => new ItemTable
        {
            id = id, Name = $"Item {id}", ItemType = 2, BagType = 2, MaxCount = 999, Location = [], ChangeList = [],
        })]);
        Put(Good(11, rope), Good(12, sail), Good(13, 999), Good(14, rope, count: 0));
        Put([.. new[] { 1, 6 }
            .Select(id => new ShopTable { id = id, ShopIndex = id, ShopName = "", RefreshTime = [9, 21], FreeRefreshNum = 1 })]);
        Put([.. new[] { 1, 6 }.Select(Prices)]);
        Listening.Listen(this, EID_SHOP_LIST_INFO, e => heard.Add(e.Code));
        static ShopItemTable Good(int id, int item, int count = 3) =>
            new() { id = id, ItemID = item, ItemNum = count, ItemType = 2, BuyItemMaxNum = 10, Cost = [new(coins, 1, 5)] };
        static ShopRefreshTable Prices(int id) => new()
        {
            id = id, data = By((1, new ShopRefreshTable.stShopRefreshParam
            {
                RefreshTime = [], FirstRefreshCost = [], SecondRefreshCost = [new(2, 1, 20)],
            })),
        };
    }

    [Fact]
    public void AShelfIsKnownUntilItsHourAndPurchasesNameTheServersPlace()
    {
        var asked = new List<int>();
        JsonValue? bought = null;
        Server.Methods["get_shop_status"] = (_, args) =>
        {
            asked.Add(args.Int(0));
            // Unknown and empty goods fall out, but keep their places.
            return [0,
                [1, 0, 2, 0, 1, 0, JsonText.Read(
                    """[[13,0,100],[11,4,85],[14,0],[12,10,100],[12,0,100,{"ItemNum":2,"BuyItemMaxNum":1,"Cost":[[1,1,7]]}]]""")]];
        };
        Server.Methods["buy_shop_goods"] = (_, args) => { bought = args.Copy(); return [0, [[[2, rope, 6]], [[1, coins, 60]]]]; };
        Login();
        Assert.Equal((0, 1), (Shop.RequestShopList(1), Shop.RequestShopList(6)));
        Until(() => heard.Count == 1);
        var list = Shop.GetShopItems(1)!;
        // 3 × 5 × 85 %, cut; without a word about it the full price.
        Assert.Equal([(1, 12, 6, false), (3, 15, 0, true), (4, 14, 1, false)],
            list.Select(good => (good.Index, good.Prices[0].Count, good.Left, good.IsSold)));
        Assert.Equal((4, false), (Shop.GetTotalRefreshCount(1), Shop.CanFreeFresh(1)));
        // The news of a day comes when some of it is used already.
        EventMgr.Raise(EID_SERVER_TIME_NOTIFY, TimeInfo.GAME_RESET_HOUR);
        Assert.Equal(4, Shop.GetTotalRefreshCount(1));
        now = now.AddDays(1);
        Assert.Equal(0, Shop.GetTotalRefreshCount(1));
        now = now.AddDays(-1);

        Assert.Equal(0, Shop.SellItem(1, 0, 6));
        Until(() => heard.Count == 2);
        Assert.Equal(("[1,1,6]", 60, 6, true), (bought!.ToString(), Player.Gold, Player.Inventory.GetItemQuantity(rope), list[0].IsSold));

        // Known: told at once. At nine new goods come; another shop has its own hour.
        Assert.NotEqual(0, Shop.RequestShopList(1));
        Assert.Equal((3, 1), (heard.Count, asked.Count));
        now = now.AddMinutes(61);
        Assert.Equal(0, Shop.RequestShopList(6));
        Until(() => heard.Count == 4);
        Assert.Equal(0, Shop.RequestShopList(1));
        Until(() => heard.Count == 5);
        Assert.Equal([1, 6, 1], asked);
    }

    [Fact]
    public void ARefusalIsToldAndChangesNothing()
    {
        var codes = new Queue<JsonValue>([JsonValue.List(0, JsonText.Read("[0,0,0,0,0,0,[[11,1]]]")), 22, JsonValue.List(0, "nonsense")]);
        Server.Methods["get_shop_status"] = Server.Methods["refresh_shop_goods"] = (_, _) => codes.Dequeue();
        Login();
        Shop.RequestShopList(6);
        Until(() => heard.Count == 1);
        var list = Shop.GetShopItems(6)!;
        // Bought once is sold here; the price is full where no discount came.
        Assert.Equal((true, 15), (list[0].IsSold, list[0].Prices[0].Count));
        Shop.RequestShopRefresh(6, 2);
        Until(() => heard.Count == 2);
        Assert.True(Shop.GetShopListState(6));
        // Something was done that nobody could read: the list is asked for again.
        Shop.RequestShopRefresh(6, 2);
        Until(() => heard.Count == 3);
        Assert.Equal([0, 22, Gate.Unreadable], heard);
        Assert.False(Shop.GetShopListState(6));
        Assert.Same(list, Shop.GetShopItems(6));
    }

    [Fact]
    public void PricesRiseAndThenStay()
    {
        Put([.. new[] { 10, 20, 40 }.Select((price, step) => new ConsumeVipTable
        {
            id = step + 1, BuyStamina = price, BuyArena = price, RefreshElite = price, Rematch = price,
        })]);
        Put(new RoleVipLevelTable { id = 0, RefreshArena = 3, BuyStaminaCnt = 2 });
        var vip = Player.VIP;
        int[] counts = [-1, 0, 2, 7];
        Assert.Equal([40, 10, 40, 40], counts.Select(vip.GetStaminaCost));
        Assert.Equal([0, 10, 40, 40], counts.Select(vip.GetArenaCntCost));
        Assert.Equal([0, 10, 40, 0], counts.Select(vip.GetFreshEliteCost));
        Assert.Equal([0, 0, 0, 10, 20], Enumerable.Range(0, 5).Select(vip.GetArenaRematchCost));
        Assert.Equal((0, 2), (vip.GetSignAgainCost(0), vip.CurVipItem.BuyStaminaCnt));
    }
}
