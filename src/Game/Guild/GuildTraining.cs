namespace Velmora.Game;

/// <summary>Something that is learned in the yard.</summary>
[Scripted]
public sealed class TrainingItem(int id, bool certain) : VirtualItem(id)
{
    public bool IsMustDrop => certain;
}

/// <summary>Who has helped whom.</summary>
[Scripted]
public sealed record SpeedUpRecord(int Type, long Cid, string NickName)
{
    internal const int HelpedMe = 1;
}

/// <summary>The training yard of the player's guild: his rings, and who else has heroes there.</summary>
[Scripted]
public sealed class GuildTrainingData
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
    public int HaveAccelerateTimesNum => TrainingMember.Count(member => member.BeAcceleratedCount < GuildRules.MostHelp);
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
        GuildTrainingInfos = [.. reply.Elements().Select(record => new GuildTrainingInfo(record))];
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
        gate.Send("fellow_training_speed_up_info", JsonValue.List(), TakeHelp, done: EID_GET_TRAIN_ACCELERATE_INFO);
    public int RequestAccelerateTraining(long memberID) => gate.Send("fellow_training_speed_up", memberID, reply =>
    {
        TakeHelp(reply);
        Intake.Take(ProtoItemInfo.ParseArray(reply[2])).Toast();
        if (GameMgr.Player.GuildMgr.CurGuildItem?.GetMember(memberID) is { } member)
            UIManager.Instance.MessagePopUp(KeywordsMgr.T("MSG_GUILD_TRAIN_ACCELERATED_MEMBER").Fill(PlayerText.Defuse(member.Name)));
    }, done: EID_GET_TRAIN_ACCELERATE_INFO);

    void TakeHelp(JsonValue reply)
    {
        AcceleratedOtherNum = reply[0].Int(0);
        SpeedUpRecords = [.. reply[0][1].Select(line => new SpeedUpRecord(line.Int(0), line.Long(1), line.Text(2)))];
        List<GuildMemberData> training = [];
        foreach (var entry in reply[1])
        {
            if (GameMgr.Player.GuildMgr.CurGuildItem?.GetMember(entry.Long(0)) is not { } member) continue;
            (member.TrainEndTime, member.BeAcceleratedCount) = (entry.Long(1), entry.Int(2));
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

/// <summary>A ring of the yard: a partner, and perhaps a hero who learns from him.</summary>
[Scripted]
public sealed class GuildTrainingInfo
{
    readonly Gate gate = new(opensOnLoss: true);
    static GuildTrainingData? Yard => GameMgr.Player.GuildMgr.CurGuildItem?.TrainingData;

    /// <param name="record">[state, ring, what belongs to the state]</param>
    internal GuildTrainingInfo(JsonValue record)
    {
        (TrainingState, TrainingId, var detail) = (record.Int(0), record.Int(1), record[2]);
        switch (TrainingState)
        {
            case GuildTrainingData.State_Doing_Training:
                (TrainingStartTime, TrainingTotalTime) = (detail.Long(0), detail.Long(1));
                SetPartner(detail.Int(2), detail.Int(3));
                NoGetItemList = Items(detail[4]);
                Learn(Items(detail[5]));
                break;
            case GuildTrainingData.State_After_Training:
                SetPartner(detail.Int(1), detail.Int(2));
                HaveGetItemList = Items(detail[0]);
                break;
            default:
                SetPartner(detail.Int(0, 0), 0);
                if (detail.Int(0, 0) == 0) RequestGetTrainingNPC();
                break;
        }
    }
    static List<VirtualItem> Items(JsonValue records) =>
        [.. records.Select(item => VirtualItem.Creator(item.Int(1), item.Int(0), item.Int(2)))];

    public int TrainingId { get; }
    public int TrainingState { get; set; }
    public long TrainingStartTime { get; private set; }
    public long TrainingTotalTime { get; private set; }
    /// <summary>Seconds until it is over; all of them before it begins.</summary>
    internal long Left => TrainingState switch
    {
        GuildTrainingData.State_Doing_Training => Math.Max(TrainingStartTime + TrainingTotalTime - (long)TimeSync.ServerTimeSeconds, 0),
        GuildTrainingData.State_After_Training => 0,
        _ => TrainingTotalTime,
    };
    /// <summary>Moves on when the time is over.</summary>
    internal bool End()
    {
        if (TrainingState != GuildTrainingData.State_Doing_Training || Left > 0) return false;
        TrainingState = GuildTrainingData.State_After_Training;
        foreach (var item in NoGetItemList.ToArray()) Learn(item, item.Count);
        return true;
    }

    public PlayerActor? NPCFellow { get; private set; }
    public PlayerActor? MyFellow { get; set; }
    /// <summary>Whoever belongs here beats the partner, and learns more.</summary>
    public int RestraintType => DataTableMgr.Instance.Rows<FellowOvercomeFellowTable>()
        .FirstOrDefault(row => row.FellowCampIDOvercomed == NPCFellow?.FellowCampID)?.id ?? 0;
    public bool IsRestraint => MyFellow is not null && MyFellow.FellowCampID == RestraintType;
    public int TipsLimit { get; private set; }
    public VirtualItem RefreshCost { get; private set; } = VirtualItem.Creator((int)EItemID.DIAMOND)!;
    /// <summary>What can be learned here.</summary>
    public List<TrainingItem> DropShowList { get; private set; } = [];
    /// <summary>What the hero who trains has still to learn, and what he has learned by now.</summary>
    public List<VirtualItem> NoGetItemList { get; private set; } = [];
    public List<VirtualItem> HaveGetItemList { get; private set; } = [];

    /// <summary>
    /// The longer he trains, the more of it he knows. What comes first is up to chance; the server gives all of it in the end.
    /// </summary>
    void Learn(List<VirtualItem> before)
    {
        HaveGetItemList = before;
        var all = NoGetItemList.Sum(item => item.Count);
        var missing = (int)(all * (TrainingTotalTime - Left) / Math.Max(TrainingTotalTime, 1)) - before.Sum(item => item.Count);
        while (missing > 0 && NoGetItemList.Count > 0)
        {
            var item = NoGetItemList[Random.Shared.Next(NoGetItemList.Count)];
            var count = Math.Min(Random.Shared.Next(item.Count) + 1, missing);
            missing -= count;
            Learn(item, count);
        }
    }
    void Learn(VirtualItem item, int count)
    {
        if (HaveGetItemList.Find(known => known.ID == item.ID) is { } known) known.Count += count;
        else HaveGetItemList.Add(VirtualItem.Creator(item.ID, item.Type, count));
        RemoveItemFromNoGetList(VirtualItem.Creator(item.ID, item.Type, count));
    }
    public void RemoveItemFromNoGetList(VirtualItem item)
    {
        if (NoGetItemList.Find(open => open.ID == item.ID) is { } left && (left.Count -= item.Count) < 1) NoGetItemList.Remove(left);
    }

    void SetPartner(int partner, int hero)
    {
        NPCFellow = partner != 0 ? PlayerActor.CreateNpcPlayerActor(partner, 1) : null;
        MyFellow = hero != 0 ? GameMgr.Player.FellowInventory.GetFellow(hero) : null;
        var level = GameMgr.Player.GuildMgr.CurGuildItem?.BuildingData.GetBuild(GuildBuildingItem.Building_TrainingCamp)?.Level ?? 1;
        if (DataTableMgr.Instance.GetFellowTrainingTable(level) is not { } row) return;
        if (TrainingState != GuildTrainingData.State_Doing_Training) TrainingTotalTime = row.TrainingTimeCost;
        TipsLimit = row.TipsLimit;
        if (row.RefreshNPCCost is { } cost) RefreshCost = VirtualItem.Creator(cost);
        DropShowList = [.. row.DropForCertain.Select(drop => new TrainingItem(drop.ID, true)),
            .. row.RandomDropDisplay.Select(id => new TrainingItem(id, false))];
        if (partner != 0) DropShowList.Insert(0, new(partner + PlayerActorUtil.SoulOffset, true));
    }

    static readonly Dictionary<int, Stored<bool>> effects = [];
    Stored<bool> Shown => effects.TryGetValue(TrainingId, out var known) ? known
        : effects[TrainingId] = new("GtiInfo" + TrainingId, false);
    /// <summary>The player has seen this ring open.</summary>
    public bool IsShowEffect { get => Shown.Value; set => Shown.Value = value; }

    public int RequestGetTrainingNPC() => gate.Send("fellow_training_get_or_refresh_one_npc", [TrainingId], reply =>
    {
        Intake.Apply(ProtoItemInfo.ParseArray(reply[0]));
        Yard?.Ring(TrainingId)?.SetPartner(reply.Int(1), 0);
    }, ended: _ => GuildTrainingData.Changed(GuildTrainingData.ChangeNpc));

    public int RequestStartTraining() => gate.Send("fellow_training_start", [MyFellow?.ID ?? 0, TrainingId], reply =>
    {
        Intake.Apply(ProtoItemInfo.ParseArray(reply[2]));
        if (Yard?.Ring(TrainingId) is not { } ring) return;
        (ring.MyFellow, ring.TrainingState, ring.TrainingStartTime, ring.TrainingTotalTime) =
            (MyFellow, GuildTrainingData.State_Doing_Training, reply.Long(0), reply.Long(1));
        (ring.NoGetItemList, ring.HaveGetItemList) = (Items(reply[3]), []);
    }, ended: _ => GuildTrainingData.Changed(GuildTrainingData.StartTraining));

    public int RequestGetTrainingReward() => gate.Send<ProtoSimpleGetItem>("fellow_training_get_reward", [TrainingId], reply =>
    {
        if (Yard?.Ring(TrainingId) is { } ring)
            (ring.TrainingState, ring.MyFellow, ring.HaveGetItemList) = (GuildTrainingData.State_Before_Training, null, []);
        Intake.Take(reply.items, RewardFrom.GuildTraining).Show();
    }, ended: code =>
    {
        GuildTrainingData.Changed(GuildTrainingData.GetReward);
        // Somebody new comes by himself.
        if (code == 0) Yard?.Ring(TrainingId)?.RequestGetTrainingNPC();
    });
}

partial class GuildItem
{
    public GuildTrainingData TrainingData { get; } = new();
}
