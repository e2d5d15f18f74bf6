using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class DropTests : TestGame
{
    static void Fill(string table, JsonValue rows) => Assert.True(DataTableMgr.Instance.ConvertJsonData2Table(table, rows));

    [Theory]
    [InlineData(20, 59, 2), InlineData(22, 0, 0), InlineData(13, 0, 2)]
    public void AFestivalDropsMoreAtItsHours(int hour, int minute, int times)
    {
        // A Sunday.
        var now = new DateTime(2026, 5, 10, hour, minute, 0, DateTimeKind.Utc);
        World.Clock.Zone = TimeZoneInfo.Utc;
        World.Clock.Utc = () => now;
        TimeSync.SetServerTime(TimeSync.DeviceSeconds);
        const string before = "20260501000000", after = "20260601000000";
        Fill("festival_entry", new()
        {
            ["1"] = new()
            {
                ["name"] = "", ["announce_time"] = before, ["start_time"] = before, ["end_time"] = after, ["announce_bg"] = "",
                ["entry_icon"] = "", ["enable"] = 1, ["frame"] = "",
            },
        });
        Fill("activities_summary", new()
        {
            ["26"] = new()
            {
                ["4"] = new()
                {
                    ["ActivityDescribe"] = "", ["ActivityName"] = "", ["ActivityTable"] = "", ["StartTime"] = before, ["EndTime"] = after,
                    ["Level"] = 0, ["VipLevel"] = 0,
                    ["ServerOpenInterval"] = 0, ["Enable"] = 1, ["ActivityLabel"] = 0, ["ContentBG"] = "", ["Announce"] = 0,
                },
            },
        });
        static JsonValue Drop(double more, int sweep) => new()
        {
            ["DropDesc"] = "", ["Profit"] = more, ["SweepValid"] = sweep, ["WeekList"] = [6, 7],
            ["TimeRange"] = [JsonValue.List(12, 14), JsonValue.List(20, 22)],
        };
        Fill("multiple_profit_drop_info", new() { ["4"] = new() { ["121"] = Drop(1.5, 0), ["114"] = Drop(0.5, 1) } });
        Assert.Equal((times, 0, times / 2),
            (Player.CheckMultiGetState(1, false), Player.CheckMultiGetState(1, true), Player.CheckMultiGetState(2, true)));
        Assert.Equal(times, Player.GetMultiGetStringList().Length);
    }

    [Fact]
    public void ANameNeverTakesTheLastRow()
    {
        Assert.Equal("随机名字", RandNameData.GetRandName());
        Fill("rand_name", [JsonValue.List("Red", "Gull"), JsonValue.List("Old", "Kraken")]);
        Assert.Equal("RedGull", RandNameData.GetRandName());
    }

    /// <summary>The signs of offers appear with the offers, the carrier's from a level on.</summary>
    [Fact]
    public void SignsOfOffersFollowTheTables()
    {
        Assert.False(GameMgr.Instance.IsShowMonthCard || GameMgr.Instance.IsShowXiaoWo);
        static JsonValue Offer(int kind, int platform) => new()
        {
            ["BaseCredits"] = 0, ["Cnt"] = 0, ["Discount"] = 0, ["ExtraCredits"] = 0, ["InsteadItem"] = 0, ["IsMonth"] = kind,
            ["ItemDes"] = "", ["ItemName"] = "", ["MonthCredits"] = 0, ["Price"] = 1,
            ["PlatformType"] = platform,
        };
        Fill("vip_charge", new()
        {
            ["1"] = Offer(VipChargeData.TypeMonthCard, PlatformType.ForIos),
            ["7"] = Offer(VipChargeData.TypeLiangTongPackage, PlatformType.ForAndroid),
        });
        Fill("vip_xiaowo_reward", new() { ["7"] = new() { ["OpenLevel"] = 10, ["RewardName"] = "", ["Reward"] = JsonValue.List() } });
        Player.Level = 9;
        Assert.False(GameMgr.Instance.IsShowMonthCard || GameMgr.Instance.IsShowXiaoWo);
        Fill("vip_charge", new()
        {
            ["1"] = Offer(VipChargeData.TypeMonthCard, PlatformType.ForAndroid),
            ["7"] = Offer(VipChargeData.TypeLiangTongPackage, PlatformType.ForAndroid),
        });
        Player.Level = 10;
        Assert.True(GameMgr.Instance.IsShowMonthCard && GameMgr.Instance.IsShowXiaoWo);
    }
}
