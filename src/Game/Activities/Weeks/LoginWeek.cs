namespace Velmora.Game;

/// <summary>The calls of a week, which differ from one to the next.</summary>
/// <param name="Leads">What stands before the day in the arguments for gifts and offers.</param>
public sealed record WeekCalls(string? List, string Finish, string Gift, string Buy, int[] Leads)
{
    /// <summary>The last weeks share their calls, which name the week.</summary>
    internal static WeekCalls OfWeek(int week) =>
        new("quest_task_7day_list", "quest_7day_finish", "quest_7days_reward", "buy_task_7days_item", [week]);
}

/// <summary>
/// One of the weeks that a captain has after he came: seven days, each with a gift, three tasks and offers at half price. Days are worked
/// out from the server's clock and their contents from the tables whenever they are asked for; only what the player has done is kept.
/// </summary>
[Scripted]
public abstract partial class LoginWeek
{
    public const int Days = WeekRules.Days;

    readonly Gate gate = new(opensOnLoss: true);
    readonly WeekCalls calls;
    readonly int[] bought = new int[Days];
    int gifts;

    private protected LoginWeek(int questType, WeekCalls calls)
    {
        (QuestType, this.calls) = (questType, calls);
        SevenDayInfos = [.. Enumerable.Range(1, Days).Select(day => new SevenDaysItem(this, day))];
    }

    /// <summary>Its row in the table of days, and the list to which its tasks belong.</summary>
    public int QuestType { get; }
    /// <summary>Days between the captain's first one and that of this week.</summary>
    int Offset => WeekRules.Begins(DataTableMgr.Instance, QuestType);

    /// <summary>When the captain came, in server seconds; 0 before the server has told.</summary>
    public long StartTime { get; set; }
    public DateTime CalculationStartTime => StartTime == 0 ? default : TimeSync.ToLocalDateTime(StartTime).Date.AddDays(Offset);
    public DateTime CalculationEndTime => StartTime == 0 ? default : CalculationStartTime.AddDays(DayCount);
    /// <summary>How many of the seven it has.</summary>
    internal int DayCount => WeekRules.Length(DataTableMgr.Instance, QuestType);
    public bool IsOpen => TimeSync.LocalDateTime is var now && CalculationStartTime <= now && now < CalculationEndTime;

    /// <summary>Today's day, from 1 to 7; 0 while the week isn't running.</summary>
    public int OpenDay => IsOpen ? (TimeSync.LocalDateTime - CalculationStartTime).Days + 1 : 0;

    public SevenDaysItem[] SevenDayInfos { get; set; }
    /// <summary>Tasks of all days that have come.</summary>
    public int[] ShowTaskIDs => [.. SevenDayInfos.Take(OpenDay).SelectMany(day => day.TodayTarget.Select(task => task.ID))];

    public bool IsRequesting { get => gate.Busy; set => gate.Busy = value; }

    internal bool HasGift(int day) => (gifts >> day & 1) != 0;
    internal bool HasBought(int day, int offer) => (bought[day - 1] >> offer & 1) != 0;
    internal abstract TaskItem Task(int id);
    /// <summary>The server knows of it.</summary>
    internal virtual bool Lists(int task) => true;
    internal virtual void Sort(List<TaskItem> tasks) => tasks.Sort(CompareTask);

    /// <param name="taken">Days whose gift was taken, as bits from day 1 on.</param>
    /// <param name="sold">For each day the offers that were bought, as bits.</param>
    internal void TakeState(int taken, IEnumerable<int> sold)
    {
        gifts = taken;
        foreach (var (day, offers) in sold.Take(Days).Index()) bought[day] = offers;
    }

    /// <summary>Forgets what the player has done.</summary>
    public void Dispose() => TakeState(0, new int[Days]);

    /// <summary>Asks how far everything is. The first week's tasks come with all others.</summary>
    public virtual int RequestQuestStatus(Action? then = null) => gate.Send<WeekState>(calls.List!, [.. calls.Leads], week =>
    {
        TakeState(week.Gifts, week.Bought);
        TakeTasks(week.Tasks, all: true);
        Changed = false;
        then?.Invoke();
    }, ended: code => { if (code != 0) EventMgr.Raise(EID_WEEK_ACTIVITY_STATE_GET, code); Marks(); });

    /// <summary>Something has changed since the list was fetched.</summary>
    private protected abstract bool Changed { get; set; }
    internal abstract int Page { get; }
    /// <summary>Some task has got on, but the player hasn't looked which.</summary>
    internal bool HasNews => Changed && !UIManager.Instance.FindPage(Page);
    /// <param name="all">There are no others.</param>
    private protected virtual void TakeTasks(JsonValue rows, bool all) { }

    public void OnUpdateData(JsonValue data)
    {
        TakeTasks(data, all: false);
        Marks();
        EventMgr.Raise(Pushed, 0);
    }
    private protected virtual int Pushed => EID_TASK_LIST_INFO;

    public virtual int RequestTaskReward(TaskItem task, Action<int>? ended = null) =>
        gate.Send<WeekTaskClaimed>(calls.Finish, [task.QuestType, task.Type, task.ID, task.Sequence], reply =>
    {
        task.IsDone = task.IsGetReward = true;
        RewardProcess.ProcessReward(RewardFrom.Unknown, reply.Won);
    }, ended: code => { Marks(); ended?.Invoke(code); });

    /// <summary>The gift of a day that has come.</summary>
    public int RequestGetSevenDaysWelfare(int day) => gate.Send<ProtoSimpleGetItem>(calls.Gift, [.. calls.Leads, day], reply =>
    {
        gifts |= 1 << day;
        RewardProcess.ProcessReward(RewardFrom.SevenDays, reply.items);
        GiftTaken(day);
    }, done: EID_GET_SEVEN_DAYS_REFRESH, ended: _ => Marks());
    private protected virtual void GiftTaken(int day) { }

    /// <param name="index">The place of the offer among those of the day, from 0 on.</param>
    public int RequestBuySevenDaysGift(int day, int index) =>
        gate.Send<ProtoGsBuy7DaysItem>(calls.Buy, BuysByDay ? [day] : [.. calls.Leads, day, index], reply =>
    {
        bought[day - 1] |= 1 << index;
        GameMgr.Player.Credit = reply.money;
        RewardProcess.ProcessReward(RewardFrom.SevenDaysBuy, reply.items);
    }, done: EID_GET_SEVEN_DAYS_REFRESH, ended: _ => Marks());

    /// <summary>Scripts that turn the switch off speak with older servers, which ask for no more than the day.</summary>
    private protected virtual bool BuysByDay => !RewardProcess.ENABLE_REWARD_PROCESSOR;

    private protected static void Marks()
    {
        RedPointMgr.Changed(ERD_SIGN_IN);
        EventMgr.Raise(EID_SYNC_REFRESH_MAINTITLE_REDPOINT, 0);
    }

    /// <summary>What can be claimed comes first, then what one can get on with, claimed ones last.</summary>
    internal static int CompareTask(TaskItem one, TaskItem other)
    {
        static (bool, bool, bool, int) Rank(TaskItem task) =>
            (!task.IsClaimable, task.IsDone || !TaskIDs.CanTrack(task.Type), task.IsGetReward, task.ID);
        return Rank(one).CompareTo(Rank(other));
    }
}

/// <summary>A day of such a week.</summary>
[Scripted]
public sealed class SevenDaysItem(LoginWeek week, int day)
{
    QuestSevenDaysItem? Row => DataTableMgr.Instance.GetQuest7DaysItem(week.QuestType, day);

    public int Day => day;
    public bool IsGetWelfare => week.HasGift(day);
    public ItemData[] WelfareItem => Row?.DialyRewards ?? [];
    /// <summary>In the order in which the server counts them.</summary>
    public SevenDayHalfPriceItem[] HalfPriceItems =>
        [.. (Row?.ShopItems ?? []).Index().Where(offer => offer.Item.Length > 4).Select(Offer)];
    SevenDayHalfPriceItem Offer((int Place, int[] Goods) offer)
    {
        var (type, id, count, before, after) = (offer.Goods[0], offer.Goods[1], offer.Goods[2], offer.Goods[3], offer.Goods[4]);
        return new(new(id, type, count), before, after, offer.Place, week.HasBought(day, offer.Place));
    }
    public bool IsBuyAllHalfPrice => HalfPriceItems.All(offer => offer.isBuy);
    public List<TaskItem> TodayTarget
    {
        get
        {
            var tasks = (Row?.QuestIds ?? []).Where(week.Lists).Select(week.Task).ToList();
            week.Sort(tasks);
            return tasks;
        }
    }
}

/// <summary>Something at half price.</summary>
public readonly record struct SevenDayHalfPriceItem(ItemData item, int beforePrice, int afterPrice, int Place, bool isBuy);

public sealed partial class ProtoGsBuy7DaysItem : ProtoBase
{
    public ProtoItemInfo[] items = [];
    /// <summary>The player's new total.</summary>
    public int money;
    // Older servers tell equipment and gems apart, before the credits.
    public override void Read(JsonValue json) => (items, money) = json[1].IsNumber
        ? (ProtoItemInfo.ParseArray(json[0]), json.Int(1)) : (ProtoItemInfo.ParseArray(json), json.Int(3));
}
