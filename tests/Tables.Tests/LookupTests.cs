namespace Velmora.Tests;

public class LookupTests
{
    readonly DataTableMgr store = new();

    void Fill(string name, string rows) => Assert.True(store.ConvertJsonData2Table(name, JsonText.Read(rows)));

    [Theory]
    [InlineData("1 3 5", "3:3 4:3 9:5 0:1")]
    // The first row is never replaced by a smaller one.
    [InlineData("5 1 3", "4:5 1:1")]
    public void ThePriceOfARefreshIsThatOfTheLastPurchaseBefore(string rows, string wanted)
    {
        Fill("ship_activity_consume", $"{{{string.Join(',', rows.Split(' ').Select((count, i) => $$"""
            "{{i}}":{"ActivityQuality":1,"BuyActivityNum":{{count}},"ConsumeList":[]}
            """))}}}");
        foreach (var pair in wanted.Split(' ').Select(pair => pair.Split(':').Select(int.Parse).ToArray()))
            Assert.Equal(pair[1], store.GetShipActivityConsumeTable(1, pair[0])!.BuyActivityNum);
        Assert.Null(store.GetShipActivityConsumeTable(3, 1));
    }

    [Fact]
    public void RankBandsAreFoundWhicheverWayTheyAreWritten()
    {
        Assert.Empty(store.GetYuanzhengRankRangeLsit(5));
        Fill("YuanzhengRankInfo", """{"1":{"1":{"rank_range":[10,1],"rank_rewards":[[1,2,3]]},"2":{"rank_range":[10,20],"rank_rewards":[]},"3":{"rank_range":[30],"rank_rewards":[]},"4":{"rank_range":[40,41,42],"rank_rewards":[]}}}""");
        Assert.Equal([1, 10], store.GetYuanzhengRankRangeLsit(10));
        Assert.Equal(3, store.GetYuanzhengRankRewardList(10).Single().Count);
        Assert.Equal([30], store.GetYuanzhengRankRangeLsit(30));
        Assert.Empty(store.GetYuanzhengRankRangeLsit(41));
        Assert.Equal([1, 10], store.GetAllYuanzhengRankRewardList()[0].RankRange);
    }

    [Fact]
    public void GuildRewardsComeFromTheirMails()
    {
        Fill("email_setting", """{"4":{"9":{"Content":"","Icon":"","Sender":"","Subject":"","Destory":0,"EndTime":0,"Reward":[[1,2,7],[1,1,50],[1,1,60]]}}}""");
        Fill("alliance_war_guess", """{"3":{"Reward_mail_type":4,"Reward_mail_id":9,"Consume_money":5},"2":{"Reward_mail_type":4,"Reward_mail_id":1,"Consume_money":6}}""");
        Assert.Equal([[3, 5, 50], [2, 6, 0]], store.GetAllianceGuessInfo());

        Fill("alliance_reward", """
            {"1":{"groupid":0,"rewardid":9,"rewardtype":4,"style":2,"rank":[1,3]},"2":{"groupid":0,"rewardid":1,"rewardtype":4,"style":2,"rank":[4]},
             "3":{"groupid":0,"rewardid":9,"rewardtype":4,"style":2,"rank":[]},"4":{"groupid":0,"rewardid":9,"rewardtype":4,"style":1,"rank":[1,1]}}
            """);
        Log.During(() => Assert.Equal([(1, 3, 3), (4, 4, 0)],
            store.GetAllianceRewards(2).Select(band => (band.minRank, band.maxRank, band.rewards.Length))));
    }

    [Fact]
    public void TheFirstActivityThatFitsIsFound()
    {
        Fill("vip_activity", """{"2":{"7":{"5":{"ActivityNum":1,"ExtraArgs":[],"GiftList":[]}},"8":{"6":{"ActivityNum":2,"ExtraArgs":[],"GiftList":[]}}}}""");
        Assert.Equal((1, 1), (store.GetVipActivityTable(2, 8)!.id, store.GetVipActivityTable(6)!.id));
        Assert.Null(store.GetVipActivityTable(1));

        Fill("festival_achievement_score", """{"10":{"3":{"2":{"Score":40}}},"20":{"3":{"2":{"Score":50}}}}""");
        Assert.Equal((10, 40, 0), (store.GetFestivalAchievementTargetItemId(3, 2), store.GetFestivalAchievementTargetItemScore(3, 2),
            store.GetFestivalAchievementTargetItemId(3, 1)));
    }
}
