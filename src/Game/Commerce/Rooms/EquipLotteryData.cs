namespace Velmora.Game;

/// <summary>The Pattern Room, where equipment comes out of crates.</summary>
[Scripted]
public sealed class EquipLotteryData : RoomLotteryData
{
    protected override IEnumerable<LotteryRound> Rounds => Tables.Rows<EquipLotteryTable>();
    protected override int Mark => EID_MAINSCREEN_EQUIPPUB;

    /// <summary>What the sheet on the wall shows.</summary>
    public List<EquipItemNew> HotEquips => Pieces(Room?.Featured ?? []);
    /// <summary>Which piece that favour lets the player choose.</summary>
    public List<EquipItemNew> GetEquipListByFavourable(int currentFavourable) => Pieces(Choices(currentFavourable));

    static List<EquipItemNew> Pieces(ItemData[] of) => [.. of.DistinctBy(one => one.ID).Select(one => (EItemType)one.Type switch
    {
        EItemType.EQUIP => one.ID,
        EItemType.EQUIP_CONBINE_SCROLL => Tables.GetEquipCombineNewTable(one.ID)?.CombineTargetID ?? 0,
        _ => 0,
    }).Where(id => id != 0).Select(id => new EquipItemNew(id, 1))];
}
