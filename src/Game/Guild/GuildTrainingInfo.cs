namespace Velmora.Game;

/// <summary>A ring of the yard: a partner, and perhaps a hero who learns from him.</summary>
[Scripted]
public sealed class GuildTrainingInfo
{
    readonly Gate gate = new(opensOnLoss: true);
    static GuildTrainingData? Yard => GameMgr.Player.GuildMgr.CurGuildItem?.TrainingData;

    internal GuildTrainingInfo(TrainingRing ring)
    {
        (TrainingState, TrainingId, var detail) = (ring.State, ring.Ring, ring.Detail);
        switch (TrainingState)
        {
            case GuildTrainingData.State_Doing_Training:
                var runs = Reading.Record<TrainingRuns>(detail);
                (TrainingStartTime, TrainingTotalTime) = (runs.Since, runs.Time);
                SetPartner(runs.Partner, runs.Hero);
                NoGetItemList = Items(runs.Gains);
                Learn(Items(runs.Learned));
                break;
            case GuildTrainingData.State_After_Training:
                var over = Reading.Record<TrainingOver>(detail);
                SetPartner(over.Partner, over.Hero);
                HaveGetItemList = Items(over.Gains);
                break;
            default:
                SetPartner(detail.Int(0, 0), 0);
                if (detail.Int(0, 0) == 0) RequestGetTrainingNPC();
                break;
        }
    }
    static List<VirtualItem> Items(ProtoItemInfo[] items) =>
        [.. items.Select(item => VirtualItem.Creator(item.item_id, item.item_type, item.item_num))];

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
    /// <summary>A hero has learned enough, also when no page has looked since.</summary>
    internal bool IsOver => TrainingState >= GuildTrainingData.State_Doing_Training && Left == 0;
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
    public int RestraintType => Restraint?.id ?? 0;
    internal string RestraintText => Restraint?.Description ?? "";
    FellowOvercomeFellowTable? Restraint => DataTableMgr.Instance.Rows<FellowOvercomeFellowTable>()
        .FirstOrDefault(row => row.FellowCampIDOvercomed == NPCFellow?.FellowCampID);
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

    public int RequestGetTrainingNPC() => gate.Send<PartnerChanged>("fellow_training_get_or_refresh_one_npc", [TrainingId], reply =>
    {
        Intake.Apply(reply.Changes);
        // Whoever has been chosen already stays.
        if (Yard?.Ring(TrainingId) is { } ring) ring.SetPartner(reply.Partner, ring.MyFellow?.ID ?? 0);
    }, ended: _ => GuildTrainingData.Changed(GuildTrainingData.ChangeNpc));

    public int RequestStartTraining() => gate.Send<TrainingBegun>("fellow_training_start", [MyFellow?.ID ?? 0, TrainingId], begun =>
    {
        Intake.Apply(begun.Changes);
        if (Yard?.Ring(TrainingId) is not { } ring) return;
        (ring.MyFellow, ring.TrainingState, ring.TrainingStartTime, ring.TrainingTotalTime) =
            (MyFellow, GuildTrainingData.State_Doing_Training, begun.Since, begun.Time);
        (ring.NoGetItemList, ring.HaveGetItemList) = (Items(begun.Gains), []);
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
