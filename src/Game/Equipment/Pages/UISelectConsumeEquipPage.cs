namespace Velmora.Game;

/// <summary>Which pieces of the same kind a breakthrough uses up.</summary>
[Page(PAGE_ID_SELECT_CONSUME_EQUIP, "ui/equipment:TreasureSelectUIPage", Enter.Fade, Leave.AtOnce, IsTop = true)]
public sealed class UISelectConsumeEquipPage : ConsumePage<EquipItemNew>
{
    [Opened("equipid")] readonly EquipItemNew target = null!;

    static EquipDataNew Store => Player.Equip;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        Chosen = [.. target.EquipForConsume.Select(Store.GetEquipItemByEquipID).OfType<EquipItemNew>()];
        Free = [.. Store.GetCanUseEquips(target.EquipID, target.ID).Except(Chosen).OrderByDescending(Worth)];
    }

    private protected override void Fill(Cell cell, EquipItemNew? piece, Action tap) => GearCell.Fill(cell.Node, piece, tap);
    private protected override (int, int, int) Worth(EquipItemNew piece) =>
        (piece.EquipLevel, piece.EquipRefineCount, piece.BreakthroughLevel);
    private protected override bool Improved(EquipItemNew piece) => piece.LockState || piece.EquipLevel > 1 || piece.EquipRefineCount > 0;

    /// <summary>Nothing that was improved or locked is used up unasked.</summary>
    private protected override void OnClickGo()
    {
        var improved = Chosen.Where(Improved).Select(piece => piece.FullName).ToArray();
        if (improved.Length == 0) base.OnClickGo();
        else Pages.Confirm(KeywordsMgr.T("MSG_EQUIP_BREAKTHOUGH_CONFIRM_EQUIP") + string.Join(", ", improved), base.OnClickGo);
    }

    private protected override void Take(List<EquipItemNew> pieces)
    {
        target.EquipForConsume = pieces.ConvertAll(piece => piece.EquipID);
        EventMgr.Raise(EID_EQUIP_BREAKTHROUGH_CONSUME_CHANGE, 0);
    }
}
