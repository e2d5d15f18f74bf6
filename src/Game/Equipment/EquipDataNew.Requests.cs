using Velmora.Wire;

namespace Velmora.Game;

partial class EquipDataNew
{
    // One at a time.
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
        gate.Send<GearRaised>(method, [piece.EquipID, next, upKind], raised =>
    {
        if (GetEquipItemByEquipID(Number(raised.Piece)) is { } grown)
        {
            set(grown, raised.Reached);
            Refresh(grown.WearActor);
        }
        Intake.Apply(raised.Changes);
    }, done);

    /// <summary>Locked (1) or not (0).</summary>
    public int RequestEquipItemLock(long equipID, int setState) => gate.Send("equip_melt_lock_set", [[equipID, setState]], _ =>
    {
        if (GetEquipItemByEquipID(equipID) is { } piece) piece.LockState = setState == 1;
    }, done: EID_EQUIP_CHANGE_LOCK, mode: BodyMode.Xor);

    /// <param name="items">What the player was told that he would get.</param>
    public int RequestEquipItemMelt(List<EquipItemNew> meltList, List<VirtualItem> items) =>
        gate.Send<GearMelted>("equip_melt", [JsonValue.ListOf(meltList.Select(piece => (JsonValue)piece.EquipID)),
            JsonValue.ListOf(items.Select(item => JsonValue.List(item.Type, item.ID, item.Count)))], melted =>
        {
            foreach (var id in melted.Pieces) RemoveEquipItem(Number(id));
            Intake.Take(melted.Changes).Toast();
        }, done: EID_EQUIP_MELT_SUCCESS);

    /// <summary>Makes a piece out of scrolls.</summary>
    public int RequestEquipCombine(int fragmentID) => gate.Send<GearMade>("equip_combine", [fragmentID], made =>
    {
        Intake.Apply(made.Paid);
        AddEquipItem(Number(made.Piece), made.Item);
    }, done: EID_EQUIP_GET);

    public int RequestCrystalCombine(int crystal, int num) =>
        gate.Send<ProtoCrystalCombine>("equip_compound_crystal", [crystal, num], reply =>
    {
        Intake.Apply(reply.items);
        RewardProcess.ProcessReward(RewardFrom.CrystalCombine, reply.target_items);
    }, done: EID_CRYSTAL_COMBINE);
}
