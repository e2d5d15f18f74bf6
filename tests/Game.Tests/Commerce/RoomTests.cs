using Velmora.Engine;
using Velmora.Game;
using Velmora.Server;
using Velmora.Tables;
using Xunit;
using static Velmora.Game.GameEventIDs;

namespace Velmora.Tests;

/// <summary>The rooms that are open for a few days of each month, with the game's own tables and the server's own rules.</summary>
public sealed class RoomTests : Aboard
{
    const int voucher = 8, hero = 5, closed = 490, notNow = 22, poor = 20;

    public RoomTests() : base(JsonText.Read("""
        { "record": { "id": 7, "nick_name": "Mira", "head_id": 9001, "register_time": 1700000000, "level": 30, "vip_level": 0, "golds": 0, "credits": 17000, "stamina": 0, "energy": 0, "exp": 0 }, "items": [[2, 8, 4]], "equipment": [], "heroes": [], "teams": [] }
        """)) { }

    /// <summary>A day of next month, at noon.</summary>
    static void Wait(int day)
    {
        var now = DateTime.Now;
        ServerTime.Ahead = ServerTime.Until(new DateTime(now.Year, now.Month, 1, 12, 0, 0).AddMonths(1).AddDays(day - 1));
        TimeSync.SetServerTime(ServerTime.Now);
    }

    [Fact]
    public void AGuestIsDrawnForGlintsAndComesForCertainAfterSixty()
    {
        Wait(day: 2);
        var room = Player.ActivityLottery;
        Assert.Equal(0, Ask(room.RequestLotteryStatus, EID_LOTTERY_INFO));
        Assert.Equal((true, false, 1, 60),
            (room.CanStart(), Player.EquipLottery.CanStart(), room.FreeDiamondCount, room.GetCurrentFavourableMaxValue(0)));
        var guest = room.HotFellows.Single().ID;
        Assert.Contains(guest, room.GetPlayerActorListByFavourable(0).Select(choice => choice.ID));

        int Draw(int way, int count) => Ask(() => room.RequestLotterty(way, count), EID_LOTTERY);
        // The free one, one for vouchers, and then ten at a time for glints.
        Assert.Equal((0, 0, 0), (Draw(2, 1), Draw(1, 1), room.FreeDiamondCount));
        Assert.Equal((1, 17000), (Player.Inventory.GetItemQuantity(voucher), Player.Credit));
        Assert.Equal((poor, 0), (Draw(1, 1), Draw(2, 10)));
        Assert.Equal(17000 - 2520, Player.Credit);
        int Choose() => Ask(() => room.RequestLotteryFavourableReward(guest, 60), EID_LOTTERY_FAVOURABLE_REWARD);
        Assert.Equal(notNow, Choose());
        for (var i = 0; i < 5; i++) Assert.Equal(0, Draw(2, 10));
        var had = Player.FellowInventory.ContainsID(guest);
        Assert.Equal((62, 0, 2), (room.TotalFavourableExp, Choose(), room.TotalFavourableExp));
        Assert.True(Player.FellowInventory.ContainsID(guest) && (had || room.FavourableReward.Single().Type == hero));
        Assert.Equal(notNow, Choose());

        // What the client believes to have is what the server keeps.
        var kept = Kept();
        Assert.Equal(Each(kept["items"].Select(item => (item.Int(1), item.Int(2)))),
            Each(Player.Inventory.GetContents(0).Select(item => (item.ID, item.Count))));
        Assert.Equal(Each(kept["heroes"].Select(one => (one.Int(0), 1))),
            Each(Player.FellowInventory.GetAllFellow().Select(one => (one.ID, 1))));
        static string Each(IEnumerable<(int, int)> things) => string.Join(' ', things.Order());

        // Sixty draws are worth a good place; it is paid by letter when the room has been closed for twelve hours, and once only.
        Assert.Equal(0, Ask(() => room.RequestLotteryRank(0, 100, true), EID_ACTIVITY_LOTTERY_GET_RANK_LIST));
        Assert.Equal((62, true), (room.TotalScore, room.CurrentSelfRank is > 0 and <= 100));
        int Letters() { Ask(room.RequestLotteryStatus, EID_LOTTERY_INFO); return Kept()["mails"].Count(letter => letter.Int(2) == 7
            && letter[4].Count > 0); }
        Wait(day: 6);
        Assert.Equal((false, closed, 0), (room.CanStart(), Draw(2, 1), Letters()));
        Wait(day: 7);
        Assert.Equal((1, 1), (Letters(), Letters()));
    }

    /// <summary>The free round of a day is worth no place.</summary>
    [Fact]
    public void WhoeverHasEarnedNoPrizeGetsNoLetter()
    {
        Wait(day: 2);
        var room = Player.ActivityLottery;
        int Look() => Ask(room.RequestLotteryStatus, EID_LOTTERY_INFO);
        Assert.Equal((0, 0, 1), (Look(), Ask(() => room.RequestLotterty(2, 1), EID_LOTTERY), Kept()["rooms"].Pairs.Single().Value.Int("points")));
        Wait(day: 7);
        Assert.Equal((0, 0), (Look(), Kept()["rooms"].Pairs.Single().Value.Int("points")));
        Assert.True(!Kept().Has("mails") || Kept()["mails"].All(letter => letter.Int(2) != 7));
    }

    [Fact]
    public void TheTavernsBetterGuestsCanBeChosenAsSoonAsTheFavourIsThere()
    {
        int[] steps = [.. DataTableMgr.Instance.Rows<LotteryFavourableTable>().Select(choice => choice.id).Order()];
        foreach (var (before, next) in steps.Zip(steps.Skip(1)))
            Assert.Equal((before, next),
                (Player.Lottery.GetCurrentFavourableMaxValue(next - 1), Player.Lottery.GetCurrentFavourableMaxValue(next)));
    }

    /// <summary>100,000 draws by the server's rules against what the pages name.</summary>
    [Theory]
    [InlineData(2, true), InlineData(16, false)]
    public void RoomsKeepToTheirChances(int day, bool guest)
    {
        Wait(day);
        RoomLotteryData room = guest ? Player.ActivityLottery : Player.EquipLottery;
        Compare(_ => Rooms.Any(room.Room!).ID, room.GetAllItemsByType()
            .ToDictionary(item => item.ID, item => room.Room!.Chance(thing => thing.ID == item.ID)));
    }

    [Theory]
    [InlineData(LotteryData.TypeGoldTen), InlineData(LotteryData.TypeDiamondTen)]
    public void TheTavernKeepsToItsChances(int type)
    {
        var tables = DataTableMgr.Instance;
        var offer = Player.Lottery.GetLotteryGroupItemByType(type)!;
        Compare(number => Tavern.Any(tables, offer.Pool(number)).ID, tables.Odds(offer));
    }

    static void Compare(Func<int, int> draw, Dictionary<int, double> named)
    {
        const int draws = 100_000;
        // Among a hundred things one may well be three deviations off; six are no chance any more.
        const double deviations = 6;
        Assert.Equal(1, named.Values.Sum(), 6);
        var drawn = Enumerable.Range(1, draws).CountBy(draw).ToDictionary();
        Assert.Empty(drawn.Keys.Except(named.Keys));
        foreach (var (id, share) in named)
            Assert.True(Math.Abs(drawn.GetValueOrDefault(id) - draws * share) <= deviations * Math.Sqrt(draws * share * (1 - share)),
                $"{id} came {drawn.GetValueOrDefault(id)} times, and {share:P2} was promised");
    }
}
