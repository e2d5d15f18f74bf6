namespace Velmora.Game;

/// <summary>Offers new tries for the current stage of a storm.</summary>
[Page(PAGE_ID_BUY_DUNGEON_TIMES, "ui/commprefab:PopupFresh", Enter.Grow, Leave.Fade, IsTop = true)]
public sealed class UIBuyDungeonTimesPage : UIDialogPage
{
    [Widget("GrpFrame/LblContent")] readonly Label lblContent = null!;
    [Widget("GrpFrame/LblLeft")] readonly Label lblLeft = null!;

    static int Price => Player.VIP.GetFreshEliteCost(Player.SceneMgr.CurSceneItem?.CurrentDungeon?.PurchaseNumber ?? 0);

    protected override void InitializePage()
    {
        base.InitializePage();
        // A new day brings them for nothing.
        Listen(this, EID_SERVER_TIME_NOTIFY, _ => Close());
    }

    protected override void FillContent()
    {
        base.FillContent();
        if (Player.SceneMgr.CurSceneItem?.CurrentDungeon is { PurchaseNumber: var bought })
        {
            lblContent.Text = KeywordsMgr.T("MSG_MAX_BUY_RESET_TIME").Fill(Price, "#a8ee39");
            lblLeft.Text = KeywordsMgr.T("MSG_MAX_BUY_RESET_REST_TIME").Fill(Player.VIP.CurVipItem.RefreshEliteCnt - bought);
        }
        Show();
    }

    [Click("GrpFrame/BtnOK")]
    void OnClickConfirmBuyCnt()
    {
        if (Player.Credit < Price) { UITipsMgr.Instance.OfferGlints(); return; }
        Player.VIP.RequestBuyEliteCnt();
        Close();
    }
}
