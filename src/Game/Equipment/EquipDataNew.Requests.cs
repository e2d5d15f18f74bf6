using Velmora.Wire;

namespace Velmora.Game;

public sealed partial class ProtoCrystalCombine : ProtoBase
{
    /// <summary>What was made, and what it took.</summary>
    [At(0)] public ProtoItemInfo[] target_items = [];
    [At(1)] public ProtoItemInfo[] items = [];
}

partial class EquipDataNew
{
    // One at a time; a furnace is busy until it has shown what it gives.
    readonly Gate gate = new(opensOnLoss: true);
    public bool IsRequesting { get => gate.Busy; set => gate.Busy = value; }

    public int RequestEquipItemList() => IsGotEquipItemList ? Gate.Known(EID_EQUIP_LIST_INFO)
        : gate.Send("equip_list", null, Take, done: EID_EQUIP_LIST_INFO, mode: BodyMode.Xor);

    /// <summary>One level (0), or as many as can be paid (1).</summary>
    public int RequestEquipItemLevelUp(EquipItemNew currentEquipItem, int upKind)
    {
        if (!gate.Busy && currentEquipItem.WearActor?.EquipmentNew is { } worn) worn.BeforeMasterLevel = worn.CurrentMasterLevel;
        return Grow("equip_levelup", currentEquipItem, currentEquipItem.EquipLevel + 1, upKind,
            (piece, level) => piece.EquipLevel = level, EID_EQUIP_LEVEL_UP);
    }
    /// <summary>Once (0), or five times (1).</summary>
    public int RequestEquipItemEnchant(EquipItemNew currentEquipItem, int upKind) =>
        Grow("equip_enchant", currentEquipItem, currentEquipItem.EquipRefineCount + 1, upKind,
            (piece, count) => piece.EquipRefineCount = count, EID_EQUIP_REFINE_UP);

    int Grow(string method, EquipItemNew piece, int next, int upKind, Action<EquipItemNew, int> set, int done) =>
        gate.Send(method, [piece.EquipID, next, upKind], reply =>
    {
        var (number, reached) = (Number(reply[0]), reply.Int(1));
        if (GetEquipItemByEquipID(number) is { } grown)
        {
            set(grown, reached);
            Refresh(grown.WearActor);
        }
        Intake.Apply(Items(reply[2]));
    }, done);

    /// <summary>Locked (1) or not (0).</summary>
    public int RequestEquipItemLock(long equipID, int setState) => gate.Send("equip_melt_lock_set", [[equipID, setState]], _ =>
    {
        if (GetEquipItemByEquipID(equipID) is { } piece) piece.LockState = setState == 1;
    }, done: EID_EQUIP_CHANGE_LOCK, mode: BodyMode.Xor);

    /// <param name="items">What the player was told that he would get.</param>
    public int RequestEquipItemMelt(List<EquipItemNew> meltList, List<VirtualItem> items) =>
        gate.Send("equip_melt", [JsonValue.ListOf(meltList.Select(piece => (JsonValue)piece.EquipID)),
            JsonValue.ListOf(items.Select(item => JsonValue.List(item.Type, item.ID, item.Count)))], reply =>
        {
            foreach (var id in reply.Elements(0)) RemoveEquipItem(Number(id));
            Intake.Take(Items(reply[1])).Toast();
        }, done: EID_EQUIP_MELT_SUCCESS);

    /// <summary>Makes a piece out of scrolls.</summary>
    public int RequestEquipCombine(int fragmentID) => gate.Send("equip_combine", [fragmentID], reply =>
    {
        if (!reply[0].IsNone) Intake.Apply(Items(reply[0]));
        AddEquipItem(Number(reply[1][0]), reply[1].Int(1));
    }, done: EID_EQUIP_GET);

    public int RequestCrystalCombine(int crystal, int num) =>
        gate.Send<ProtoCrystalCombine>("equip_compound_crystal", [crystal, num], reply =>
    {
        Intake.Apply(reply.items);
        RewardProcess.ProcessReward(RewardFrom.CrystalCombine, reply.target_items);
    }, done: EID_CRYSTAL_COMBINE);

    static ProtoItemInfo[] Items(JsonValue records) => Reading.Array(records, ProtoItemInfo.CreateFromJson, lenient: true);
}
