/*
 * Lists the packages sold through the carrier, lets the player order one and fetches the daily
 * gift of those he has. FillContent asks for their state and fills with what is known until
 * EID_XIAO_WO_INFO brings news. An order that was sent holds the page through PurchaseLock, and
 * any of the three purchase events frees it.
 */
namespace Velmora.Game;

/// <summary>Packages that come with the phone bill, and their gift of the day.</summary>
[Page(PAGE_ID_XIAO_WO, "ui/vip:LianTongPackageUIPage", Enter.Fade, Leave.Fade, IsTop = true, IsShow3DBackground = false)]
public sealed class UIXiaoWoPage : UIBasePage
{
    Cells<LianTongPackageItem> cells = null!;
    PurchaseLock paying = null!;

    protected override void InitializePage()
    {
        base.InitializePage();
        paying = new(this, Template);
        cells = Cells<LianTongPackageItem>("GrpVip/ScrollRectContent/GridContent", package => package.ProductID, FillPackage);
        Refills(FillPackages, EID_XIAO_WO_INFO);
        EachMinute(FillPackages);
        Listen(this, EID_XIAO_WO_BUY, e =>
        {
            // Freed before the code is read, so that a refused purchase does not keep the buttons
            // locked.
            paying.Free();
            if (e.Code != 0) return;
            Pages.MessagePopUp(KeywordsMgr.T("MSG_SHOP_BUY_SUCCESS"));
            Refill(this, FillPackages);
        });
        foreach (var news in (int[])[EID_BUY_VIP_RECHARGE, EID_SDK_RECHARGE_SUCCESS]) Listen(this, news, _ => paying.Free());
        SetButtonEventListener(backBtn, () =>
        {
            EventMgr.Raise(EID_SHOW_BOX_EFFECT, 0);
            Close();
        });
    }

    protected override void FillContent()
    {
        base.FillContent();
        Ask(Player.LianTongPackage.RequestLianTongPackageStatus);
        FillPackages();
        // Remembers the player's level, so the mark for packages open up to it goes out: seen at
        // level 12, a package from level 10 is no longer news. Paid gifts still waiting keep the
        // mark.
        PatronMarks.SeePackages();
        Show();
    }

    void FillPackages() => cells.Show(Player.LianTongPackage.Packages.Values);

    void FillPackage(Cell cell, LianTongPackageItem package)
    {
        // HaveBuy means paid with today's gift still to fetch; once it is fetched the state is
        // HaveGet, and a sign replaces the button.
        var (open, bought) = (Player.Level >= package.OpenLevel, package.PackageState == LianTongPackageData.HaveBuy);
        cell.Text("ImgPass/Name", package.Name);
        cell.Text("DayDescribe/Day", package.RestDays);
        GiftRow.Fill(cell["Mask/GridContent"], package.PackageRewards);
        cell.Show("ImgGet", package.PackageState == LianTongPackageData.HaveGet);
        cell.Show("BtnBuy", package.PackageState != LianTongPackageData.HaveGet);
        // Only the look turns grey. The button still takes taps, so that a closed package can tell
        // which level it needs.
        cell["BtnBuy"]?.Get<Picture>()?.Grey = !open;
        cell.Text("BtnBuy/Text", !open ? KeywordsMgr.T("MSG_XIAOWO_PACKAGE_NO_OPEN").Fill(package.OpenLevel) : bought
            ? KeywordsMgr.T("MSG_VIP_MONTH_GET")
            : KeywordsMgr.T("MSG_XIAOWO_MONTH_PRICE") + KeywordsMgr.T("PRICE_PREFIX") + package.Price);
        cell.Tap("BtnBuy", () =>
        {
            if (!open) Pages.MessagePopUp(KeywordsMgr.T("MSG_XIAOWO_PACKAGE_NO_OPEN_POPUP").Fill(package.OpenLevel));
            else if (bought) Ask(package.RequestPackageReceive);
            else if (Ask(() => Player.VIP.RequestBuyRecharge(package.ProductID)) == RPCCallRecord.Sent) paying.Hold();
        });
    }
}
