using Velmora.Engine;
using Velmora.Game;
using Velmora.Server;
using Xunit;
using static Velmora.Game.ERedPointIDs;
using static Velmora.Game.GameEventIDs;

namespace Velmora.Tests;

/// <summary>The first weeks aboard, with the client, the real tables, the server's rules and its clock.</summary>
public sealed class CalendarTests : Aboard
{
    // As the harbour counts, which has no summer time.
    static readonly DateTime came = DateTime.Today.AddHours(12);

    static JsonValue Captain()
    {
        var role = JsonText.Read("""
            {
              "record": {"nick_name": "Mira", "head_id": 9001, "level": 30, "exp": 0, "golds": 0, "credits": 5000, "energy": 0, "stamina": 0, "vip_level": 0},
              "items": [], "equipment": [], "gems": [], "scenes": {}, "ships": [[], []],
              "heroes": [[9001, 0, 20, 1, 0, 1, [1, 0, 0, 1], [], []]], "teams": [[0, "1", 1, [[9001, 1, [], [], [], [], []]]]]
            }
            """);
        role["record"]["register_time"] = ServerTime.At(came);
        return role;
    }

    public CalendarTests() : base(Captain())
    {
        Player.RegisterRemoteMethods();
        Player.PlayerRegisterTime = ServerTime.At(came);
    }

    /// <summary>The captain logs in at noon of a day, 1 being the first.</summary>
    void On(int day, TimeSpan? time = null)
    {
        ServerTime.Ahead = ServerTime.Until(came.Date.AddDays(day - 1) + (time ?? came.TimeOfDay));
        TimeSync.SetServerTime(ServerTime.Now);
        var told = false;
        Listening.Listen(this, EID_REFRESH_SEVERDAY, _ => told = true);
        Server.Run(sessions => { foreach (var session in sessions) session.Push(Notice.Weeks, Weeks.Greeting(session)); });
        Until(() => told);
        Listening.StopListening(this);
    }

    [Fact]
    public void ACaptainTakesEverythingThatThirtyFiveDaysBring()
    {
        var (gulls, glints, bought) = (Player.Gold, Player.Credit, 0);
        for (var day = 1; day <= 28; day++)
        {
            On(day);
            var week = Calendar.Running()!;
            Assert.Equal(((day - 1) / 7, (day - 1) % 7 + 1), (Array.IndexOf([3, 4, 5, 6], week.QuestType), week.OpenDay));
            Assert.True(RedPointMgr.Lit(ERD_SIGN_IN));
            Assert.Equal(0, Ask(() => week.RequestGetSevenDaysWelfare(week.OpenDay), EID_GET_SEVEN_DAYS_REFRESH));
            // A second time, or before its day, it is refused, and nothing is lost.
            Assert.Equal(22, Ask(() => week.RequestGetSevenDaysWelfare(week.OpenDay), EID_GET_SEVEN_DAYS_REFRESH));
            Assert.Equal(22, Ask(() => week.RequestGetSevenDaysWelfare(week.OpenDay + 1), EID_GET_SEVEN_DAYS_REFRESH));
            if (week.OpenDay == 1)
            {
                bought += week.SevenDayInfos[0].HalfPriceItems[1].afterPrice;
                Assert.Equal(0, Ask(() => week.RequestBuySevenDaysGift(1, 1), EID_GET_SEVEN_DAYS_REFRESH));
                Assert.Equal([false, true], week.SevenDayInfos[0].HalfPriceItems.Select(offer => offer.isBuy));
            }
            // Offers needn't be bought to put out the marks, only seen.
            SeenOffers.Add(week, week.OpenDay);
            Assert.False(RedPointMgr.Lit(ERD_SIGN_IN), $"a mark stays lit on day {day}");
            Assert.False(RedPointMgr.Lit(new[] { ERD_SEVEN_DAY, ERD_PARTY_DAY, ERD_THIRD_WEEK, ERD_FOURTH_WEEK }[(day - 1) / 7]));
        }
        Assert.Equal((280_000, 700 - bought), (Player.Gold - gulls, Player.Credit - glints));
        // 12 vouchers, Kit on the seventh day, and 80 keepsakes of Gustava.
        Assert.Equal((12, true, 80),
            (Player.Inventory.GetItemQuantity(8), Player.FellowInventory.ContainsID(9038), Player.Inventory.GetItemQuantity(19020)));

        for (var day = 29; day <= 35; day++)
        {
            On(day);
            Assert.Equal((null, UIPageIDs.PAGE_ID_SIGN_IN, true), (Calendar.Running(), Calendar.Page(), Player.CheckSignActivated));
            Assert.Equal(0, Ask(Player.SignIn.RequestSignInInfo, EID_ON_GET_SIGN_IN));
            Assert.True(RedPointMgr.Lit(ERD_SIGN_IN));
            var (month, signed) = (Player.SignIn.GetInfoMonth, Player.SignIn.Sign_days.Count);
            Assert.Equal(0, Ask(() => Player.SignIn.RequestSignIn(0), EID_FRESH_SIGN_IN));
            Assert.Equal((month, signed + 1, SignInMgr.State_Signed),
                (Player.SignIn.GetInfoMonth, Player.SignIn.Sign_days.Count, Player.SignIn.SignInList[signed].State));
            Assert.Equal(22, Ask(() => Player.SignIn.RequestSignIn(0), EID_FRESH_SIGN_IN));
            if (signed + 1 == 7) Assert.Equal(0, Ask(() => Player.SignIn.RequestSignInPrize(7), EID_GET_SIGN_DAYS_PRIZE));
            Assert.False(RedPointMgr.Lit(ERD_SIGN_IN));
        }
    }

    /// <summary>Somebody comes on the last day of a week only, has done everything, and takes all of it.</summary>
    [Theory]
    [InlineData(1), InlineData(8), InlineData(15), InlineData(22)]
    public void WhoeverHasDoneAllTasksTakesWhatTheTablesPromise(int begins)
    {
        On(begins);
        var week = Calendar.Running()!;
        Ready();
        On(begins + LoginWeek.Days - 1);
        var tables = DataTableMgr.Instance;
        Server.Run(sessions =>
        {
            var (session, rows) = (sessions.Single(), tables.Rows<TaskInfoTable>().Where(row => row.QuestType == week.QuestType));
            session.Record["level"] = 80;
            session.Role["heroes"] = JsonValue.ListOf(Enumerable.Repeat(session.Role["heroes"][0], 60).Select(hero => hero.Copy()));
            foreach (var row in rows) Tasks.Counted(session)[Tasks.Name(row.TaskType, row.TaskValue[0])] = 1_000_000;
        });
        Ready();
        var tasks = week.SevenDayInfos.SelectMany(day => day.TodayTarget).ToArray();
        Assert.Equal((21, ""), (tasks.Length, string.Join(", ", tasks.Where(task => !task.IsClaimable).Select(task => task.ID))));
        var (gulls, glints) = (Player.Gold, Player.Credit);
        foreach (var task in tasks)
        {
            Assert.Equal(0, week.RequestTaskReward(task));
            Until(() => week.SevenDayInfos.SelectMany(day => day.TodayTarget).Single(other => other.ID == task.ID).IsGetReward);
        }
        int Promised(int id) => tasks.SelectMany(task => tables.GetTaskInfoTable(task.ID)!.TaskReward)
            .Where(gift => (gift.Type, gift.ID) == (1, id)).Sum(gift => gift.Count);
        Assert.Equal((Promised(1), Promised(2)), (Player.Gold - gulls, Player.Credit - glints));
        for (var day = 1; day <= LoginWeek.Days; day++)
        {
            Assert.Equal(0, Ask(() => week.RequestGetSevenDaysWelfare(day), EID_GET_SEVEN_DAYS_REFRESH));
            SeenOffers.Add(week, day);
        }
        Assert.False(RedPointMgr.Lit(ERD_SIGN_IN));

        void Ready() => Assert.Equal(0, week.QuestType == SevenDaysActivityData.activity_quest_type
            ? Ask(TaskMgr.Instance.RequestTaskList, EID_TASK_LIST_INFO) : Fetched());
        int Fetched()
        {
            var there = false;
            Assert.Equal(0, week.RequestQuestStatus(() => there = true));
            Until(() => there);
            return 0;
        }
    }

    [Fact]
    public void ANewcomerClaimsBeforeThereIsAChalkboard()
    {
        On(1);
        Server.Run(sessions =>
        {
            sessions.Single().Record["level"] = 7;
            Tasks.Counted(sessions.Single())[Tasks.Name(TaskIDs.TASK_FELLOW_GREW_TIMES, 0)] = 100;
        });
        Assert.Equal(0, Ask(TaskMgr.Instance.RequestTaskList, EID_TASK_LIST_INFO));
        var week = Player.SevenDaysData;
        var task = week.SevenDayInfos[0].TodayTarget.First(task => task.IsClaimable);
        Assert.Equal((0, true), (Ask(() => week.RequestTaskReward(task), EID_TASK_REWARDED), task.IsGetReward));
    }

    [Fact]
    public void ASecondDayBringsSomebodyAboardAndWhatWasForgotten()
    {
        On(1);
        Assert.Equal(22, Ask(() => { Player.RequestGetVorn(); return 0; }, EID_VORNBACK_GOTHERO));
        // The first task of each day is to come at all; nobody has taken what it brings.
        Assert.Equal(0, Ask(TaskMgr.Instance.RequestTaskList, EID_TASK_LIST_INFO));
        On(2);
        Assert.Equal(0, Ask(() => { Player.RequestGetVorn(); return 0; }, EID_VORNBACK_GOTHERO));
        Assert.Equal((true, true), (Player.GotVorn, Player.FellowInventory.ContainsID(9024)));
        Assert.Equal(22, Ask(() => { Player.RequestGetVorn(); return 0; }, EID_VORNBACK_GOTHERO));
        Assert.Equal(0, Ask(() => { Player.Mail.RequestMailList(); return 0; }, EID_ON_GET_MAIL_LIST));
        var letter = Assert.Single(Player.Mail.MAilList);
        Assert.Contains(letter.Reward, gift => gift is { ID: 1, Count: 1000 });
    }

    [Fact]
    public void ThreePapersBelongTogetherOnceARound()
    {
        var game = UrsinaCard.Instance;
        void At(int seconds) => On(1, new TimeSpan(20, 30, seconds));
        At(-20);
        Assert.Equal((0, 22), (game.Round, Ask(game.RequestGetCards, EID_URSINA_CARD_GET_CARDS)));
        At(5);
        Assert.Equal((1, false, 0), (game.Round, game.IsInSelectingTime, Ask(game.RequestGetCards, EID_URSINA_CARD_GET_CARDS)));
        Assert.True(game.Waits);
        At(33);
        Assert.True(game.IsInSelectingTime);
        var (right, gulls) = (game.SelectValidIndices()!, Player.Gold);
        Assert.Equal(0, Ask(() => game.RequestValidateResult(right[0], right[1], right[2]), EID_URSINA_CARD_VALIDATE_RESULT));
        Assert.False(game.Waits);
        Assert.Equal((1, 1, 100, 3000), (game.MyCorrectRound, game.MyLastRank, game.MyBeatPercent, Player.Gold - gulls));
        Assert.Equal(0, Ask(game.RequestGetCards, EID_URSINA_CARD_GET_CARDS));
        Assert.Equal(("Mira", "Mira", true), (game.FastestTimePlayer, game.MaxCorrectRoundPlayer, game.IsDealt));
        Assert.InRange(game.MyLatestTimeMs, 3000, 15_000);
        Assert.Equal(1, game.RequestValidateResult(right[0], right[1], right[2]));
        // Others answer too, and are known when the round is over.
        On(1, new TimeSpan(21, 10, 0));
        Assert.Equal(0, Ask(() => game.RequestGetRankList(0, 10), EID_URSINA_CARD_RANK_LIST));
        Assert.Equal((10, true),
            (game.RankItems.Length, game.RankItems.Zip(game.RankItems.Skip(1)).All(two => two.First.cost_time <= two.Second.cost_time)));
        Assert.Equal(0, Ask(() => game.RequestGetRankList(5, 3), EID_URSINA_CARD_RANK_LIST));
        Assert.Equal((8, 8), (game.RankItems.Length, game.RankItems.Select(row => row.cid).Distinct().Count()));
        Assert.Contains(game.RankItems, row => (row.nick_name, row.cost_time) == ("Mira", game.MyFastestTimeMs));
        // The next round has other papers; a wrong guess uses it up.
        At(95);
        Assert.False(game.IsDealt);
        Assert.Equal((2, 0), (game.Round, Ask(game.RequestGetCards, EID_URSINA_CARD_GET_CARDS)));
        var wrong = Enumerable.Range(2, 10).First(third => !game.CheckValidByIndex(0, 1, third));
        Assert.Equal((0, false, true), (game.RequestValidateResult(0, 1, wrong), game.IsLastRequestCheckCorrect, game.HasAnswered));
        // Its evening is over at five, like everything of the day.
        foreach (var (hour, rounds) in new[] { (1, 1), (6, 0) })
        {
            On(2, new TimeSpan(hour, 0, 0));
            Assert.Equal(0, Ask(() => game.RequestGetRankList(0, 10), EID_URSINA_CARD_RANK_LIST));
            Assert.Equal((rounds, rounds > 0), (game.MyCorrectRound, game.RankItems.Length > 0));
        }
    }

    [Fact]
    public void AFinishedTaskOfTheWeekIsAnnounced()
    {
        Server.Run(sessions => sessions.Single().AtPlay = true);
        On(1);
        Assert.Equal(0, Ask(() => Player.SevenDaysData.RequestGetSevenDaysWelfare(1), EID_GET_SEVEN_DAYS_REFRESH));
        SeenOffers.Add(Player.SevenDaysData, 1);
        // A captain of this level has finished something at once. Which it is comes with the list.
        Until(() => RedPointMgr.Lit(ERD_SIGN_IN));
        Assert.Equal(0, Ask(TaskMgr.Instance.RequestTaskList, EID_TASK_LIST_INFO));
        Assert.False(Player.IsChangeSevenDayTaskState);
        Assert.True(RedPointMgr.Lit(ERD_SIGN_IN));

        foreach (var day in (int[])[8, 15, 22])
        {
            On(day);
            var task = Calendar.Running()!.SevenDayInfos.SelectMany(item => item.TodayTarget)
                .First(task => task.Type == TaskIDs.TASK_SHOP_TIMES);
            Assert.Equal(0, Ask(Player.SignIn.RequestSignInInfo, EID_ON_GET_SIGN_IN));
            Assert.False(task.IsDone);
            Server.Run(sessions => Tasks.Counted(sessions.Single())[$"{task.Type}/0"] = day * 1000);
            Assert.Equal(0, Ask(Player.SignIn.RequestSignInInfo, EID_ON_GET_SIGN_IN));
            Until(() => task.IsClaimable);
            // Until somebody looks which of them it was, all of the week's days are marked.
            Assert.True(Calendar.Running()!.HasNews);
        }
    }

    /// <summary>Some servers tell the tasks of a week by type and batch.</summary>
    [Fact]
    public void TasksOfAWeekComeInEitherForm()
    {
        On(15);
        var (week, told) = (Player.ThirdWeekActivityData, new List<int>());
        Listening.Listen(this, EID_TASK_LIST_INFO, e => told.Add(e.Code));
        var (one, other) = (week.SevenDayInfos[0].TodayTarget[0], week.SevenDayInfos[0].TodayTarget[1]);
        week.OnUpdateData([JsonValue.List(one.Type, one.ID, 1, 0, 0, 7)]);
        week.OnUpdateData(new() { [$"{other.Type}"] = new() { ["1"] = new() { [$"{other.ID}"] = JsonValue.List(1, 2, 0, 9) } } });
        Assert.Equal((7, true, 9, true), (one.Data, one.IsClaimable, other.Data, other.IsGetReward));
        Assert.Equal([0, 0], told);
        Listening.StopListening(this);
    }

    [Fact]
    public void WindGrowsAndADayTurnsWhileSomebodyPlays()
    {
        void Pass() => Server.Run(sessions => { foreach (var session in sessions) session.Pass(); });
        On(1);
        Pass();
        On(1, new TimeSpan(12, 30, 0));
        Pass();
        Until(() => Player.CurrentStamina == 5);
        // Somebody who has bought gulls today may buy them again after five in the morning.
        Assert.Equal(0, Ask(() => { Player.VIP.RequestBuyGold(); return 0; }, EID_BUY_GOLD_SUCCESS));
        Assert.Equal(1, Player.GoldBuyCnt);
        On(2, new TimeSpan(4, 59, 0));
        Pass();
        Until(() => Player.CurrentStamina > 5);
        Assert.Equal(1, Player.GoldBuyCnt);
        On(2, new TimeSpan(5, 0, 10));
        Pass();
        Until(() => Player.GoldBuyCnt == 0);
    }

    [Fact]
    public void TasksCountFromTheFirstDayOfTheirWeek()
    {
        On(8);
        var week = PartyDayActivityData.Instance;
        var task = week.SevenDayInfos.SelectMany(day => day.TodayTarget).First(task => task.Type == TaskIDs.TASK_SHOP_TIMES);
        Ready();
        Assert.Equal((0, false), (task.Data, task.IsDone));
        Server.Run(sessions => Tasks.Counted(sessions.Single())[$"{task.Type}/0"] = 100);
        Ready();
        Assert.True(task is { IsDone: true, IsGetReward: false });
        // Its day has come by then, but not on the first.
        var code = int.MinValue;
        void Claim()
        {
            code = int.MinValue;
            Assert.Equal(0, week.RequestTaskReward(task, answer => code = answer));
            Until(() => code != int.MinValue);
        }
        Claim();
        Assert.Equal(22, code);
        On(14);
        Claim();
        Assert.Equal((0, true), (code, task.IsGetReward));
        On(15);
        Claim();
        Assert.Equal(21, code);

        void Ready()
        {
            var there = false;
            Assert.Equal(0, week.RequestQuestStatus(() => there = true));
            Until(() => there);
        }
    }
}
