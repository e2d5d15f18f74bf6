/*
 * Works out which marks are lit for the login weeks, and which page the calendar door opens. The
 * methods marked for each week only choose the week and pass it to the shared Task, Gift, Offer,
 * Day and Any. Calendar.Running picks the week that counts for the door; while one runs, the
 * monthly sign-in has no say in HasGift. Door also lights for offers, which HasGift leaves out,
 * and SeenOffers keeps an offer already looked at from lighting anything.
 */
namespace Velmora.Game;

/// <summary>What the days aboard have in store.</summary>
static class WeekMarks
{
    static LocalPlayerInfoData Player => GameMgr.Player;

    /// <summary>
    /// Days count from 1, the list from 0. A day outside 1 to OpenDay gives null, which makes Task,
    /// Gift and Offer all answer false: with OpenDay 3, day 3 reads entry 2 and day 4 has nothing
    /// to claim.
    /// </summary>
    static SevenDaysItem? Come(LoginWeek week, int day) => day >= 1 && day <= week.OpenDay ? week.SevenDayInfos[day - 1] : null;

    static bool Task(LoginWeek week, int day) => Come(week, day)?.TodayTarget.Exists(task => task.IsClaimable) == true;
    static bool Gift(LoginWeek week, int day) => Come(week, day) is { IsGetWelfare: false };
    /// <summary>Offers cost something: whoever has looked at them isn't told again.</summary>
    static bool Offer(LoginWeek week, int day) => Come(week, day) is { IsBuyAllHalfPrice: false } && !SeenOffers.Has(week, day);
    /// <summary>
    /// The &amp;&amp; binds before the ||, so HasNews lights each day that has come, even one whose
    /// gift, tasks and offer are all done with.
    /// </summary>
    static bool Day(LoginWeek week, int day) => Come(week, day) is not null && week.HasNews || Gift(week, day)
        || Task(week, day) || Offer(week, day);
    static bool Any(LoginWeek week) => Days(week).Any(day => Day(week, day));

    /// <summary>
    /// Read anew on each call, so the marks follow whichever player GameMgr holds at the time.
    /// </summary>
    static LoginWeek First => Player.SevenDaysData;
    [Mark(ERD_SEVEN_DAY)] internal static bool FirstAny() => Any(First);
    [Mark(ERD_SEVEN_DAY_DAY)] internal static bool FirstDay(int day) => Day(First, day);
    [Mark(ERD_SEVEN_DAY_TASK)] internal static bool FirstTask(int day) => Task(First, day);
    [Mark(ERD_SEVEN_DAY_WELFARE)] internal static bool FirstGift(int day) => Gift(First, day);
    [Mark(ERD_SEVEN_DAY_HALF_PRICE)] internal static bool FirstOffer(int day) => Offer(First, day);

    static LoginWeek Party => PartyDayActivityData.Instance;
    [Mark(ERD_PARTY_DAY)] internal static bool PartyAny() => Any(Party);
    [Mark(ERD_PARTY_DAY_DAY)] internal static bool PartyDay(int day) => Day(Party, day);
    [Mark(ERD_PARTY_DAY_TASK)] internal static bool PartyTask(int day) => Task(Party, day);
    [Mark(ERD_PARTY_DAY_WELFARE)] internal static bool PartyGift(int day) => Gift(Party, day);
    [Mark(ERD_PARTY_DAY_HALF_PRICE)] internal static bool PartyOffer(int day) => Offer(Party, day);

    static LoginWeek Third => Player.ThirdWeekActivityData;
    [Mark(ERD_THIRD_WEEK)] internal static bool ThirdAny() => Any(Third);
    [Mark(ERD_THIRD_WEEK_DAY)] internal static bool ThirdDay(int day) => Day(Third, day);
    [Mark(ERD_THIRD_WEEK_TASK)] internal static bool ThirdTask(int day) => Task(Third, day);
    [Mark(ERD_THIRD_WEEK_WELFARE)] internal static bool ThirdGift(int day) => Gift(Third, day);
    [Mark(ERD_THIRD_WEEK_HALF_PRICE)] internal static bool ThirdOffer(int day) => Offer(Third, day);

    static LoginWeek Fourth => Player.FourthWeekActivityData;
    [Mark(ERD_FOURTH_WEEK)] internal static bool FourthAny() => Any(Fourth);
    [Mark(ERD_FOURTH_WEEK_DAY)] internal static bool FourthDay(int day) => Day(Fourth, day);
    [Mark(ERD_FOURTH_WEEK_TASK)] internal static bool FourthTask(int day) => Task(Fourth, day);
    [Mark(ERD_FOURTH_WEEK_WELFARE)] internal static bool FourthGift(int day) => Gift(Fourth, day);
    [Mark(ERD_FOURTH_WEEK_HALF_PRICE)] internal static bool FourthOffer(int day) => Offer(Fourth, day);

    /// <summary>On the one door behind which all of it lies.</summary>
    [Mark(ERD_SIGN_IN)]
    internal static bool Door() => HasGift || Calendar.Running() is { } week && Any(week);

    /// <summary>Something can be claimed there; offers cost something.</summary>
    internal static bool HasGift => Calendar.Running() is { } week
        ? week.HasNews || Days(week).Any(day => Gift(week, day) || Task(week, day)) : Player.CheckSignActivated && Player.SignIn.HasNews;
    /// <summary>
    /// An OpenDay of 0 gives an empty row, and so no mark from Any.
    /// </summary>
    static IEnumerable<int> Days(LoginWeek week) => Enumerable.Range(1, week.OpenDay);
}

/// <summary>The days whose offers the player has looked at, so that nobody has to buy anything to put out a mark.</summary>
static class SeenOffers
{
    static readonly Stored<long> seen = new("seen_offers_{id}", 0);

    /// <summary>
    /// The shift comes last, after the product and the sum. Each quest type gets a block of Days +
    /// 1 bits: were Days 7, day 3 would be bit 3 for the first week and bit 11 for the type one
    /// above. A long has 64 places and C# wraps larger shifts round, so types must stay close above
    /// the first. Changing the layout gives bits already stored another meaning.
    /// </summary>
    static long Bit(LoginWeek week, int day) =>
        1L << (week.QuestType - SevenDaysActivityData.activity_quest_type) * (LoginWeek.Days + 1) + day;
    internal static bool Has(LoginWeek week, int day) => (seen.Value & Bit(week, day)) != 0;
    internal static void Add(LoginWeek week, int day) => seen.Value |= Bit(week, day);
}

/// <summary>What the days aboard bring lies behind one door: four weeks one after the other, then the monthly sign-in.</summary>
[Scripted]
public static class Calendar
{
    /// <summary>
    /// The order of the array decides: if two weeks are open at once, the earlier entry wins. Null
    /// means that none is open, and Page then falls back to the sign-in.
    /// </summary>
    internal static LoginWeek? Running() => GameMgr.Player is var player
        ? new LoginWeek[] { player.SevenDaysData, PartyDayActivityData.Instance, player.ThirdWeekActivityData,
            player.FourthWeekActivityData }.FirstOrDefault(week => week.IsOpen) : null;

    /// <summary>The page for today.</summary>
    public static int Page() => Running()?.Page ?? PAGE_ID_SIGN_IN;
}
