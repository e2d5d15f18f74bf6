using Velmora.Wire;

namespace Velmora.Game;

partial class GemData
{
    // The list has a gate of its own, for others may ask for it at any time.
    readonly Gate gate = new(opensOnLoss: true), list = new(opensOnLoss: true);
    public bool IsRequesting { get => gate.Busy; set => gate.Busy = value; }
    public bool Requesting => gate.Busy;

    public void RequestGemInfo()
    {
        if (HasGotGems) Gate.Known(EID_GEM_LIST_GOT);
        else list.Send("treasure_list", JsonValue.List(), reply => { SyncGemInfo(reply); HasGotGems = true; }, done: EID_GEM_LIST_GOT);
    }

    public int RequestFragmentInfo() => gate.Send("treasure_fragment_info", JsonValue.List(), reply =>
    {
        TakeFragments(Reading.Records<GemPart>(reply));
        HasGotFragmentInfo = true;
    }, done: EID_GEM_FRAGMENT_GOT);

    /// <summary>Marks and gains go by the parts that are there, and by the free box.</summary>
    public void Learn()
    {
        if (!HasGotFragmentInfo) RequestFragmentInfo();
        gate.WhenOpen(() => RequestBoxInfo());
    }

    /// <summary>Makes a gem of its six parts.</summary>
    public int RequestCompoundFragment(int gemid) => gate.Send<GemCombined>("snatch_treasure_combine", [gemid, 1], reply =>
    {
        TakeFragments(reply.Parts);
        foreach (var made in reply.Gems) AddGem(new(made.Item, 0, made.Gem), false);
        EventMgr.Raise(EID_UI_REFRESH, 0);
    }, done: EID_GEM_CONBINE_FRAGMENT);

    // The box.
    static int Price(int kind) => DataTableMgr.Instance.GetTreasureGroupTable(kind)?.Price ?? 0;
    public int BuyOneBoxPrice => Price(OpenOneBox);
    public int BuyTenBoxPrice => Price(OpenTenBox);
    public int BoxFreeCnt { get; private set; }
    public bool HasGotBoxInfo { get; private set; }
    /// <summary>What a box may hold.</summary>
    public VirtualItem[]? PreView => field ??= DataTableMgr.Instance.GetTreasureItemTable(1)?.data.Select(
        item => VirtualItem.Creator(item.ItemID, item.ItemType, item.ItemNum)).ToArray();
    /// <summary>What the last one held, as amounts.</summary>
    public ProtoItemInfo[] LastTreasureLotteryRewardDiff { get; private set; } = [];
    public List<VirtualItem> BoxReward => RewardProcess.TransformProtoItemInfoArrayToVirtualItemList(LastTreasureLotteryRewardDiff);

    public int RequestBoxInfo() => gate.Busy ? RPCCallRecord.Busy : HasGotBoxInfo ? Gate.Known(EID_GEM_GOT_BOX_INFO)
        : gate.Send<GemBox>("treasure_lottery_status", null, box =>
    {
        BoxFreeCnt = box.Free;
        HasGotBoxInfo = true;
    }, done: EID_GEM_GOT_BOX_INFO, mode: BodyMode.Xor);

    public int RequestOpenBox(int opentype) => gate.Send<ProtoTreasureLottery>("treasure_lottery", [opentype], reply =>
    {
        if (opentype == OpenOneBox) BoxFreeCnt = 0;
        LastTreasureLotteryRewardDiff = Intake.Take(reply.items, RewardFrom.TreasureLottery).Items;
        (GameMgr.Player.Credit, GameMgr.Player.WakeDust) = (reply.credits, reply.treasureCoin);
    }, done: EID_GEM_OPEN_BOX);

    /// <summary>Melts gems for good.</summary>
    public int RequestGemItemMelt(List<long> gemids)
    {
        var given = gemids.ToArray();
        return gate.Send<ProtoSimpleGetItem>("treasure_split", JsonValue.ListOf(given.Select(id => (JsonValue)id)), reply =>
        {
            foreach (var id in given) RemoveGem(id);
            Intake.Take(reply.items, RewardFrom.TreasureMelt).Toast();
        }, done: EID_GEM_MELT_SUCCESS);
    }
}
