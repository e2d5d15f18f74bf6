namespace Velmora.Game;

/// <summary>
/// The monthly sign-in, open from the 29th day aboard. Each visit brings the next gift of the month; patrons claim some of them twice.
/// </summary>
[Scripted]
public sealed partial class SignInMgr
{
    public const int State_CanSign = 0, State_Signed = 1, State_CanNotSign = 2, State_CanSignAgain = 4;
    internal static readonly int[] ChestDays = [7, 15, 25];
    const int signIn = 1;

    readonly Gate gate = new(opensOnLoss: true);

    /// <summary>When the sign-in opens for this role.</summary>
    public DateTime OpenData => GameMgr.Player.PlayerRegisterTime is > 0 and var came
        ? TimeSync.ToLocalDateTime(came).Date.AddDays(WeekRules.SignIn) : DateTime.MaxValue;

    /// <summary>The days of the month in their order; empty before the server has told.</summary>
    public List<SignInItem> SignInList { get; private set; } = [];
    public List<int> Sign_days { get; private set; } = [];
    public List<int> Sign_again_days { get; private set; } = [];
    public List<int> Chest_days { get; private set; } = [];
    public List<BoxData> Chest { get; set; } = [];
    public int Sign_again_cnt { get; private set; }
    /// <summary>Of the last visit, in server seconds.</summary>
    public long Time { get; private set; }
    public int GetInfoMonth { get; private set; }
    public bool mbItemListGot { get; set; }
    public bool IsRequesting { get => gate.Busy; set => gate.Busy = value; }
    public bool TodaySigned => Time > 0 && TimeSync.ToLocalDateTime(Time).Date == TimeSync.LocalToday;

    /// <summary>Forgets the month.</summary>
    public void Dispose() => (SignInList, Sign_days, Sign_again_days, Chest_days, Chest, mbItemListGot) = ([], [], [], [], [], false);

    /// <param name="told">The event that says so.</param>
    void Take(SignInState info, int told)
    {
        var now = TimeSync.LocalDateTime;
        GetInfoMonth = now.Month;
        (Sign_days, Sign_again_days, Time, Chest_days, Sign_again_cnt) =
            ([.. info.Signed], [.. info.Again], info.Last, [.. info.Chests], info.AgainCount);
        var row = DataTableMgr.Instance.GetActivitySignTable(now.Month);
        SignInList = [.. Enumerable.Range(1, DateTime.DaysInMonth(now.Year, now.Month))
            .Select(day => new SignInItem(row?.ActivityData[day]) { State = State(day, row?.ActivityData[day]) })];
        var chests = DataTableMgr.Instance.GetActivitySignRewardTable(now.Month)?.ActivitySignData;
        Chest = [.. ChestDays.Where(day => chests?.ContainsKey(day) == true).Select(day => new BoxData(chests![day])
        {
            State = Chest_days.Contains(day) ? BoxData.BoxOpening : Sign_days.Count >= day ? BoxData.BoxCanOpen : BoxData.BoxNotHave,
        })];
        mbItemListGot = true;
        Tell(told);
    }

    int State(int day, ActivitySignTable.ActivitySignData? row)
    {
        if (day > Sign_days.Count) return day == Sign_days.Count + 1 && !TodaySigned ? State_CanSign : State_CanNotSign;
        return row is { DoubleNum: not 0 } && GameMgr.Player.VIPLv >= row.Vip && !Sign_again_days.Contains(day)
            ? State_CanSignAgain : State_Signed;
    }

    static void Tell(int told = EID_REFRESH_MAINTITLE_REDPOINT)
    {
        RedPointMgr.Changed(ERD_SIGN_IN);
        EventMgr.Raise(told, 0);
    }

    /// <summary>Patrons of a new level may claim more days again.</summary>
    public void ReSetSignedState()
    {
        var row = DataTableMgr.Instance.GetActivitySignTable(GetInfoMonth);
        foreach (var (place, item) in SignInList.Index()) item.State = State(place + 1, row?.ActivityData[place + 1]);
        Tell();
    }

    /// <summary>What the last visit has brought.</summary>
    public int ItemType => Last?.Type ?? 0;
    public int ItemId => Last?.ID ?? 0;
    public int ItemNum => Last?.Count ?? 0;
    public int Credits => GameMgr.Player.Credit;
    VirtualItem? Last => SignInList.ElementAtOrDefault(Sign_days.Count - 1)?.Item;

    public int RequestSignInInfo() =>
        gate.Send<SignInState>("activity_load", [signIn], info => Take(info, EID_REFRESH_MAINTITLE_REDPOINT), done: EID_ON_GET_SIGN_IN);

    /// <param name="day">0 signs today; another one is claimed again.</param>
    public int RequestSignIn(int day)
    {
        if (gate.Busy) { EventMgr.Raise(EID_FRESH_SIGN_IN, 0); return RPCCallRecord.Busy; }
        return gate.Send<SignedIn>("activity_use", [signIn, day], signed =>
        {
            RewardProcess.ProcessReward(RewardFrom.Unknown, signed.Changes);
            GameMgr.Player.Credit = signed.Glints;
            Take(signed.State, EID_UI_REFRESH);
        }, done: EID_FRESH_SIGN_IN);
    }

    /// <param name="day">The number of visits for which the chest stands.</param>
    public int RequestSignInPrize(int day) => gate.Send("activity_receive", [signIn, day], reply =>
    {
        RewardProcess.ProcessReward(RewardFrom.Unknown, ProtoItemInfo.ParseArray(reply));
        Chest_days.Add(day);
        if (Chest.ElementAtOrDefault(Array.IndexOf(ChestDays, day)) is { } chest) chest.State = BoxData.BoxOpening;
        Tell();
        EventMgr.Raise(EID_BOX_REWORD, 0);
    }, done: EID_GET_SIGN_DAYS_PRIZE);

    /// <summary>A gift or a chest can be had. What the server hasn't told of this month yet is known by the clock.</summary>
    internal bool HasNews => mbItemListGot && GetInfoMonth == TimeSync.LocalToday.Month ? !TodaySigned && Sign_days.Count < SignInList.Count
        || SignInList.Exists(day => day.State == State_CanSignAgain) || Chest.Exists(chest => chest.State == BoxData.BoxCanOpen) : true;
}

/// <summary>A day of the month and what it brings.</summary>
[Scripted]
public sealed class SignInItem(ActivitySignTable.ActivitySignData? row)
{
    public int Cnt { get; } = row?.Cnt ?? 0;
    public int DoubleNumber { get; } = row?.DoubleNum ?? 0;
    /// <summary>The patron level from which it can be claimed twice.</summary>
    public int Vip { get; } = row?.Vip ?? 0;
    public VirtualItem? Item { get; } = row is { Reward: [var type, var id, var count, ..] } ? VirtualItem.Creator(id, type, count) : null;
    public int State { get; set; }
}
