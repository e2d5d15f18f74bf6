namespace Velmora.Game;

/// <summary>Makes a piece as it was when it was new, and tells what comes back.</summary>
[Page(PID_EQUIP_RESET, "ui/equipment:EquipResetUIPage", Enter.Fade, Leave.AtOnce, IsTop = true)]
public sealed class UIEquipResetPage : UIBasePage
{
    [Opened("equipid")] readonly EquipItemNew mCurrentEquip = null!;

    [Widget("ImgFrame/EquipItem")] readonly Node equipItem = null!;
    [Widget("ImgFrame/Text2")] readonly Label lblFrom = null!;
    [Widget("ImgFrame/Text3")] readonly Label lblCrystals = null!;
    [Widget("ImgFrame/BtnReset/Price/LblNumber")] readonly Label lblPrice = null!;

    Cells<(int Place, ItemData Item)> mMaterials = null!;

    ItemData[] Price => DataTableMgr.Instance.GetEquipResetTable(mCurrentEquip.Quality)?.Cost.Take(1).ToArray() ?? [];

    protected override void InitializePage()
    {
        base.InitializePage();
        mMaterials = Cells<(int Place, ItemData Item)>("ImgFrame/GrpOutput", entry => entry.Place, (cell, entry) =>
        {
            // Pieces come back one by one, each at its first level.
            var piece = entry.Item.Type == (int)EItemType.EQUIP;
            ItemCell.Fill(cell["Item"], VirtualItem.Creator(entry.Item), piece ? "1" : "");
            cell.Text("LblNumber", piece ? "" : ShortNumber.Thousands(entry.Item.Count));
        });
        Listen(this, EID_EQUIP_RESET, e => { if (e.Code == 0) Close(); });
    }

    protected override void FillContent()
    {
        base.FillContent();
        GearCell.Fill(equipItem, mCurrentEquip);
        lblFrom.Text = KeywordsMgr.T("MSG_EQUIP_RESET_MATERIAL_FROM");
        lblCrystals.Text = mCurrentEquip.EnchantData.EnchantCount > 0 ? KeywordsMgr.T("MSG_EQUIP_RESET_NO_GET_CRYSTAL") : "";
        lblPrice.Text = Toned.Price(Price.Sum(cost => cost.Count), Player.Credit);
        mMaterials.Show(Player.Equip.GetResetMaterials([mCurrentEquip]).Select((item, place) => (place, item)));
        Show();
    }

    [Click("ImgFrame/BtnReset")]
    void OnClickConfirmResetEquip()
    {
        // Whatever was improved has cost two things at least.
        if (mMaterials.Items.Count < 2) Pages.MessagePopUp(KeywordsMgr.T("MSG_EQUIP_NOT_NEED_RESET"));
        else if (Costs.Missing(Price) is not null) UITipsMgr.Instance.OfferGlints();
        else Ask(mCurrentEquip.RequestEquipReset);
    }
}
