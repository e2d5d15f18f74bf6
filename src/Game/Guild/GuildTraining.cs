namespace Velmora.Game;

/// <summary>Something that is learned in the yard.</summary>
[Scripted]
public sealed class TrainingItem(int id, bool certain) : VirtualItem(id)
{
    public bool IsMustDrop => certain;
}

/// <summary>The training yard of the player's guild: his rings, and who else has heroes there.</summary>
[Scripted]
public sealed partial class GuildTrainingData
{
    public const int State_Lock_Training = -1, State_Before_Training = 0, State_Doing_Training = 1, State_After_Training = 2;
    /// <summary>What an event about the yard is about.</summary>
    public const int GetState = 0, RefreshMid = 1, RefreshBottom = 2, ChangeNpc = 3, GetReward = 4, StartTraining = 5, SelectHero = 6;

    readonly Gate gate = new(opensOnLoss: true);

    public bool IsRequesting { get => gate.Busy; set => gate.Busy = value; }
    public List<GuildTrainingInfo> GuildTrainingInfos { get; private set; } = [];
    /// <summary>A status brings other objects, so a ring is known by its number.</summary>
    internal GuildTrainingInfo? Ring(int id) => GuildTrainingInfos.Find(ring => ring.TrainingId == id);

    public int AcceleratedOtherNum { get; private set; }
    public List<GuildMemberData> TrainingMember { get; private set; } = [];
    public List<SpeedUpRecord> SpeedUpRecords { get; private set; } = [];

    static readonly FromTables<OrderedDictionary<int, List<int>>> trainers = new(tables =>
    {
        var (all, seen) = (new OrderedDictionary<int, List<int>>(), new HashSet<int>());
        foreach (var row in tables.Rows<FellowTrainingTable>())
        {
            List<int> fresh = [.. row.TrainingNPCPool.Where(pool => pool.Length > 0).SelectMany(
                pool => tables.GetFellowTrainingNpcPoolTable(pool[0])?.FellowData.Keys ?? (IEnumerable<int>)[]).Where(seen.Add)];
            if (fresh.Count > 0) all[row.id] = fresh;
        }
        return all;
    });
    /// <summary>The partners that each level of the yard brings.</summary>
    public OrderedDictionary<int, List<int>> TrainerIDs => trainers.Value;

    public int RequestTrainingState() => gate.Send("fellow_training_get_status", JsonValue.List(), reply =>
    {
        var before = GuildTrainingInfos;
        GuildTrainingInfos = [.. Reading.Records<TrainingRing>(reply).Select(ring => new GuildTrainingInfo(ring))];
        // Somebody else's news must not send away a hero who has been chosen and waits for the start.
        foreach (var ring in GuildTrainingInfos.Where(ring => ring.TrainingState == State_Before_Training))
            ring.MyFellow =
                before.Find(known => known.TrainingId == ring.TrainingId && known.TrainingState == State_Before_Training)?.MyFellow;
    }, ended: _ => Changed(GetState));

    internal static void Changed(int operation)
    {
        foreach (var mark in (int[])[ERD_GUILD_TRAIN_BUILDING, ERD_MAIN_CITY_BUILDING_GUILD]) RedPointMgr.Changed(mark);
        EventMgr.Raise(EID_REFRESH_TRAINING_CAMP, operation);
    }

    /// <summary>The knots that the next training costs: more, the more run already.</summary>
    public int CostCoinCount()
    {
        const int knots = (int)EItemID.PRESTIGE;
        var running = GuildTrainingInfos.Count(ring => ring.TrainingState == State_Doing_Training);
        return DataTableMgr.Instance.GetFellowTrainingFieldSchedulingTable(running + 1)?.TrainingCost.Where(cost => cost.ID == knots)
            .Sum(cost => cost.Count) ?? 0;
    }
    public bool IsTraining(PlayerActor hero) =>
        GuildTrainingInfos.Exists(ring => ring.TrainingState > State_Before_Training && ring.MyFellow?.ID == hero.ID);

    public int RequestTrainingAcceleratedState() =>
        gate.Send<TrainingHelp>("fellow_training_speed_up_info", JsonValue.List(), TakeHelp, done: EID_GET_TRAIN_ACCELERATE_INFO);
    /// <summary>The yard asks for its rings at the same news.</summary>
    internal void AskWhoTrains() => gate.WhenOpen(() => RequestTrainingAcceleratedState());
    public int RequestAccelerateTraining(long memberID) => gate.Send<TrainingHelp>("fellow_training_speed_up", memberID, reply =>
    {
        TakeHelp(reply);
        Intake.Take(reply.Changes ?? []).Toast();
        if (GameMgr.Player.GuildMgr.CurGuildItem?.GetMember(memberID) is { } member)
            UIManager.Instance.MessagePopUp(KeywordsMgr.T("MSG_GUILD_TRAIN_ACCELERATED_MEMBER").Fill(PlayerText.Defuse(member.Name)));
    }, done: EID_GET_TRAIN_ACCELERATE_INFO);

    void TakeHelp(TrainingHelp help)
    {
        (AcceleratedOtherNum, SpeedUpRecords) = (help.Given, [.. help.Log]);
        List<GuildMemberData> training = [];
        foreach (var told in help.Members)
        {
            if (GameMgr.Player.GuildMgr.CurGuildItem?.GetMember(told.Player) is not { } member) continue;
            (member.TrainEndTime, member.BeAcceleratedCount) = (told.End, told.Helped);
            training.Add(member);
        }
        TrainingMember = training;
        SortTrainingMembers();
    }
    /// <summary>Whoever may still be helped comes first, and of them the one who is done first.</summary>
    public void SortTrainingMembers() =>
        TrainingMember = [.. TrainingMember.OrderBy(member => member.BeAcceleratedCount >= GuildRules.MostHelp)
        .ThenBy(member => member.TrainEndTime)];
}

partial class GuildItem
{
    public GuildTrainingData TrainingData { get; } = new();
}
