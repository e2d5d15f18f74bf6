using Velmora.Engine;
using Velmora.Game;
using Xunit;
using static Velmora.Game.GameEventIDs;

namespace Velmora.Tests;

public sealed class PlayerTests : TestGame
{
    readonly List<string> told = [];

    public PlayerTests()
    {
        Journal.Output = entry => told.Add(entry.Text);
        TimeSync.SetServerTime(TimeSync.DeviceSeconds);
    }

    static JsonValue Record(long id = 7) => new()
    {
        ["firstpay"] = 1, ["id"] = id, ["account"] = "mira", ["nick_name"] = "Mira", ["level"] = 65541, ["exp"] = 40,
        ["golds"] = 1009999, ["credits"] = 12,
        ["energy"] = 35, ["stamina"] = 60, ["treasure_coin"] = 3, ["might"] = 900, ["head_id"] = 101, ["head_icon_id"] = 102,
        ["vip_level"] = 2, ["rank_coin"] = 4,
        ["alli_coin"] = 5, ["coin"] = 6, ["total_pay"] = 30, ["token"] = "key", ["cid"] = 8, ["sid"] = 2, ["register_time"] = 1700000000,
    };
    static JsonValue Login(JsonValue record) => [0, JsonValue.List(record, 2300000000, null, null, JsonValue.List(JsonValue.List(0, 1)))];

    [Fact]
    public void TheLoginRecordFillsThePlayer()
    {
        var answer = GameMgr.Instance.checkAuthenticatation(Login(Record()));
        Assert.Equal(new(LoginStatus.LOGIN, "key", 8), answer);
        Assert.Equal((7L, "Mira", 5, 1009999, "100MSG_WAN", 60, 3, 4, 5, (ushort)2, 30),
            (Player.ID, Player.NickName, Player.Level, Player.Gold, Player.ShowGold,
            Player.CurrentStamina, Player.WakeDust, Player.ArenaCoin, Player.AlliCoin, Player.VIPLv, Player.TotalRecharge));
        Assert.Equal((true, "2"), (Player.Mail.HasNewMail, Player.CurServerId));
        Assert.InRange(TimeSync.ServerTimeSeconds, 2300000000, 2300000060);
    }

    public static TheoryData<string> Required =>
        ["firstpay", "id", "account", "nick_name", "level", "exp", "golds", "credits", "energy", "stamina", "treasure_coin",
        "might", "head_id", "head_icon_id", "vip_level", "rank_coin", "alli_coin", "coin", "total_pay"];

    [Theory, MemberData(nameof(Required))]
    public void ARecordThatLacksAKeyIsRefusedAndTheLogNamesIt(string key)
    {
        var record = Record();
        record.Remove(key);
        Assert.Equal(LoginStatus.FAILED, GameMgr.Instance.checkAuthenticatation(Login(record)).status);
        Assert.Contains(told, line => line.Contains("." + key + " should be", StringComparison.Ordinal));
        Assert.DoesNotContain(told, line => line.Contains("key\"", StringComparison.Ordinal));
        Assert.False(GameMgr.Instance.Logined);
    }

    [Fact]
    public void AnotherRoleInheritsNothing()
    {
        var record = Record();
        record["alliance"] = JsonValue.List(99, "Gulls", null, 1600000000);
        record["friend_point"] = 50;
        Player.OnGameServerLogin(Login(record));
        var (bag, teams) = (Player.Inventory, Player.TeamMgr);
        Player.InitDataState();
        Assert.NotSame(bag, Player.Inventory);
        Assert.Same(Player.Inventory, Player.Inventory);
        Player.OnGameServerLogin(Login(Record()));
        Assert.Equal(("Gulls", 50), (Player.GuildName, Player.FrendPoint));
        Assert.Same(teams, Player.TeamMgr);
        // What he chose while he logged in is his own.
        Player.StaysSignedIn = false;
        Player.OnGameServerLogin(Login(Record(id: 9)));
        Assert.False(Player.StaysSignedIn);
        Assert.Equal((0L, "", 0), (Player.GuildID, Player.GuildName, Player.FrendPoint));
        Assert.NotSame(teams, Player.TeamMgr);
    }

    [Fact]
    public void PagesHearOfWhatHasChanged()
    {
        var refreshed = 0;
        Listening.Listen(this, EID_UI_REFRESH, _ => refreshed++);
        int Times(Action change) { refreshed = 0; change(); return refreshed; }
        Assert.Equal((1, 0, 1, 1), (Times(() => Player.Gold = 5), Times(() => Player.Gold = 5), Times(() => Player.AlliCoin = 5),
            Times(() => Player.AlliCoin = 5)));
        Assert.Equal((0, 7), (Times(() => Player.SetBaseData(6, 7)), Player.GetBaseMoney(6)));
        // Captains of a higher level keep more wind and lamp oil.
        Rows.Put(new RoleLevelTable { id = 2, Stamina = 120, Energy = 100 });
        Player.Level = 2;
        Player.CurrentStamina = 10000;
        Assert.Equal(("<color=#f43e35>10000</color>/120", "0/100"), (Player.ShowStamina, Player.ShowEnergy));
        Player.CurrentStamina = 9999;
        Assert.Equal("9999/120", Player.ShowStamina);
        Assert.Equal((false, true, 0), (Player.SimulateCostBaseMoney(1, 6), Player.SimulateCostBaseMoney(1, 5), Player.Gold));
        Player.NotifyEnabled = false;
        Assert.Equal(0, Times(() => Player.Level++));
    }

    void Push(string name, JsonValue data) =>
        Registry.Of<PushAttribute>().Single(entry => ((PushAttribute)entry.Attribute).Method == name).Method!.Method.Invoke(null, [data]);

    [Fact]
    public void TheStartIsReadyWhenTheFifthListArrives()
    {
        var ready = 0;
        Listening.Listen(this, EID_SYNC_SERVER_DATA_READY, _ => ready++);
        string[] lists = ["sync_send_team_list", "sync_send_item_list", "sync_head_list", "sync_send_fellow_list",
            "sync_send_treasure_list", "sync_send_equip_list"];
        foreach (var list in lists)
        {
            Assert.Equal(0, ready);
            Push(list, JsonValue.List());
        }
        Assert.Equal((1, true), (ready, Player.DataReady));
        Push("sync_send_item_list", JsonValue.List());
        Assert.Equal(2, ready);
        Player.InitDataState();
        Assert.False(Player.DataReady);
    }

    [Fact]
    public void APaymentCountsForItsDay()
    {
        Player.OnGameServerLogin(Login(Record()));
        var events = new List<int>();
        Listening.Listen(this, EID_RECHARGE_IN_ZERO, e => events.Add(e.EventType));
        Listening.Listen(this, EID_BUY_VIP_RECHARGE, e => events.Add(e.EventType));
        Push("sync_credits_current", [0, JsonValue.List(72, 3, 90)]);
        Assert.Equal([EID_RECHARGE_IN_ZERO, EID_BUY_VIP_RECHARGE], events);
        Push("sync_credits_current", [0, JsonValue.List(82, 3, 100)]);
        Assert.Equal((70, 100, 82), (Player.TodayRecharge, Player.TotalRecharge, Player.Credit));
        Assert.Equal(3, events.Count);
    }

    [Fact]
    public void WelfareAndGoodsOfTheFirstWeekComeAsBits()
    {
        Push("sync_multicast", [21, JsonValue.List(1700000000, 6, JsonValue.List(0, 2))]);
        Assert.Equal([true, true, false, false, false, false, false],
            Player.SevenDaysData.SevenDayInfos.Select(info => info.IsGetWelfare));
        Assert.Equal([false, true, false], Enumerable.Range(0, 3).Select(offer => Player.SevenDaysData.HasBought(2, offer)));
    }

    [Fact]
    public void AnOlderServerTellsOnlyTheNewPlaceInTheLoft()
    {
        Push("loft_moved", [0, 12]);
        Assert.Equal((12, 1), (Player.NetLoft.Place, Player.NetLoft.Visits));
    }

    [Fact]
    public void RobbersTakeWhatIsInTheHold()
    {
        var trade = Player.Ship.ShipTrade;
        trade.CurrentGoods.Add(new(12) { Count = 5 });
        JsonValue Attack(int result, JsonValue goods) => [1700000000, 0, result, "Corvin", goods, "Mira"];
        Push("shipping_trade_sync_robbed", Attack(1, [JsonValue.List(0, 12, 3)]));
        // A dot leads to the log, where it is told.
        Assert.True(RedPointMgr.Lit(ERedPointIDs.ERD_SHIP_ADVENTURE_LOG));
        Push("shipping_trade_sync_robbed", Attack(2, [JsonValue.List(0, 12, 1)]));
        Push("shipping_trade_sync_robbed", Attack(1, JsonValue.List()));
        Assert.Equal((2, 3, 1), (trade.CurrentGoods[0].Count, trade.RobLogList[0].Count, trade.RobMePeopleNameList.Count));
        Push("shipping_trade_sync_robbed", Attack(1, [JsonValue.List(0, 12, 2)]));
        Assert.Empty(trade.CurrentGoods);
        // Nothing changes when something is missing.
        Assert.ThrowsAny<Exception>(() => Push("shipping_trade_sync_robbed", [1700000000, 0, 1, "Corvin"]));
        Assert.Equal(4, trade.RobLogList[0].Count);
    }

    [Fact]
    public void TheHeroOfTheSecondDayIsDueAtMidnight()
    {
        World.Clock.Zone = TimeZoneInfo.Utc;
        var record = Record();
        record["register_time"] = new DateTimeOffset(2026, 5, 1, 23, 59, 0, default).ToUnixTimeSeconds();
        Assert.True(Player.VornBackTime < 0);
        Player.OnGameServerLogin(Login(record));
        TimeSync.SetServerTime(record.Long("register_time"));
        Assert.Equal(60, Player.VornBackTime);
    }

    [Fact]
    public void SecretsAreStoredForThisInstallationOnly()
    {
        var preferences = World.Platform.Preferences;
        (Player.Name, Player.Password, Player.Session) = ("mira", "red sails", "ticket");
        Player.Save();
        Assert.DoesNotContain("red sails", preferences.Get("player.passwd", ""));
        Assert.DoesNotContain("ticket", preferences.Get("player.session", ""));
        Player.Password = Player.Session = "";
        Player.Load();
        Assert.Equal(("red sails", "ticket"), (Player.Password, Player.Session));
        preferences.Set("player.passwd", "an old form");
        Player.Load();
        Assert.Equal(("", "ticket"), (Player.Password, Player.Session));
    }
}
