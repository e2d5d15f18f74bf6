namespace Velmora.Game;

/// <summary>Sells everything in the bag that is only good for gold. The shop offers it.</summary>
[Page(PAGE_ID_SHOP_SELL_GOLD, "ui/pages:ShopGoldUIPage", Enter.Fade, Leave.Fade, IsTop = true, IsShow3DBackground = false)]
public sealed class UIShopSellGoldItemPage : UIBasePage
{
    [Widget("ImgFrame/ImgCurrency0/LblNum")] readonly Label lblTotal = null!;
    Cells<VirtualItem> cells = null!;
    List<VirtualItem> mGoldItems = [];

    protected override void InitializePage()
    {
        base.InitializePage();
        cells = Cells<VirtualItem>("ImgFrame/Scroll", item => item, (cell, item) => ItemCell.Fill(cell.Node, item));
        Listen(this, EID_UI_INVENTORY_REFRESH, e =>
        {
            if (e.Code != 0) return;
            MusicMgr.Instance?.PlayUISound("Audio_Coin");
            Close();
        });
    }

    protected override void FillContent()
    {
        base.FillContent();
        mGoldItems = [.. Player.Inventory.GetAllItems().Where(item => item.Type == (int)EItemType.GOLD_ITEM)];
        cells.Show(mGoldItems);
        lblTotal.Text = UIUtility.ShowItemCount((int)Math.Min(mGoldItems.Sum(item => (long)item.SellPrice * item.Count), int.MaxValue));
        Show();
    }

    [Click("ImgFrame/BtnSell")]
    void OnClickSell() =>
        Ask(() => Player.Inventory.RequestSellItem([.. mGoldItems.Select(item => new ItemData(item.ID, item.Type, item.Count))]));
}
