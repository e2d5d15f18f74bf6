/*
 * Celebrates a new patron's level and offers the chest of each level not yet looked at, with a
 * glimpse of the next one. SetData gathers those levels into a row and picks one, then
 * FillVipGiftInfo draws its chest and FillTopAndBottom the crown and the preview. The arrows
 * change mShowVip and redraw the chest alone. A further rise while the page is open runs SetData
 * again, and a purchase refills the chest by event.
 */
namespace Velmora.Game;

/// <summary>The patron's level has risen: the lens flares up, and a chest waits for half its price. Opens by itself.</summary>
[Page(PAGE_ID_VIP_UP, "ui/activity:VIPAscensionUIPage", Enter.Fade, Leave.Fade, IsTop = true, IsShow3DBackground = false, TellsOnce = true)]
public sealed class UIVipAscensionPage : UIBasePage
{
    const int ownTag = 2;
    const string chest = "GrpFrame/UP/", below = "GrpFrame/Down/";

    Cells<VirtualItem> inside = null!, next = null!;
    int[] mCanShowLevels = [];
    int mShowVip;

    static VipData Vip => Player.VIP;

    protected override void InitializePage()
    {
        base.InitializePage();
        inside = Cells<VirtualItem>(chest + "List", item => item.ID, (cell, item) => ItemCell.Fill(cell.Node, item));
        next = Cells<VirtualItem>(below + "NotFullLevel/List", item => item.ID, (cell, item) => ItemCell.Fill(cell.Node, item));
        Refills(FillVipGiftInfo, EID_BUY_VIP_BOX, EID_UI_REFRESH);
        Listen(this, EID_VIP_LEVEL_UP, _ => SetData());
    }

    protected override void FillContent()
    {
        base.FillContent();
        SetData();
        Show();
        ShowEffect("EFX_popupget_huode_ss_prefab", Template.Find("GrpFrame/ImgLens"), 1.2f);
    }

    /// <summary>
    /// The old row is joined to the new levels, so a level already seen can still be leafed back
    /// to. If 3 and 4 were in the row and 5 comes, it is 3, 4, 5.
    /// </summary>
    void SetData()
    {
        // Whoever is looked at stays in the row.
        mCanShowLevels = [.. Vip.TempNoSeeVipList.Concat(mCanShowLevels).Distinct().Order()];
        // The highest level is chosen at first, but a rise does not pull the player from a level
        // he is reading. An empty row gives 0.
        if (!mCanShowLevels.Contains(mShowVip)) mShowVip = mCanShowLevels.DefaultIfEmpty().Max();
        FillVipGiftInfo();
        FillTopAndBottom();
    }

    void FillTopAndBottom()
    {
        Looks.Put(Template.Find<Picture>("GrpFrame/Crown/Level"), "res/atlas_vip", $"vip_{Player.VIPLv}");
        var better = VipGift.Of(mShowVip + 1);
        Template.Find(below + "FullLevel")?.Active = better is null;
        Template.Find(below + "NotFullLevel")?.Active = better is not null;
        if (better is not null) next.Show(better.Contents);
    }

    void FillVipGiftInfo()
    {
        // Before shows only above the first level of the row and After only below the last: in a
        // row of 3 and 4, level 4 has Before alone. On an empty row the default is mShowVip
        // itself, so both stay hidden.
        Arrow("Before", mShowVip - 1, mShowVip > mCanShowLevels.FirstOrDefault(mShowVip));
        Arrow("After", mShowVip + 1, mShowVip < mCanShowLevels.LastOrDefault(mShowVip));
        if (VipGift.Of(mShowVip) is { } gift)
        {
            FillText(Template, chest + "Text1", gift.Row.EmphasiSprivilege);
            inside.Show(gift.Contents);
            Template.Find(chest + "GrpCost/Image")?.Active = gift.IsBought;
            Template.Find(chest + "GrpCost/BtnIntensify")?.Active = !gift.IsBought;
            // The crown keeps the captain's own level while he leafs through earlier ones.
            FillText(Template, chest + "GrpCost/LblChest", KeywordsMgr.T("CHEST_OF_PATRON").Fill(mShowVip));
            FillText(Template, chest + "GrpCost/LblNum", gift.FullPrice);
            FillText(Template, chest + "GrpCost/LblNum2", Toned.Price(gift.Price, Player.Credit));
        }
        Vip.RemoveNoSeeVip(mShowVip);

        void Arrow(string name, int level, bool on)
        {
            Template.Find("GrpFrame/" + name)?.Active = on;
            Template.Find($"GrpFrame/{name}/New")?.Active = Vip.TempNoSeeVipList.Contains(level);
        }
    }

    [Click("GrpFrame/Before")] void OnClickArrowLeft() => Turn(-1);
    [Click("GrpFrame/After")] void OnClickArrowRight() => Turn(1);
    /// <summary>
    /// Has no bounds of its own; it relies on the arrows being hidden at both ends of the row.
    /// </summary>
    void Turn(int by)
    {
        mShowVip += by;
        FillVipGiftInfo();
    }

    [Click(chest + "GrpCost/BtnIntensify")]
    void OnClickBuyGift()
    {
        if (VipGift.Of(mShowVip) is not { } gift) return;
        // Nothing is redrawn here: the chest turns to bought when EID_BUY_VIP_BOX arrives.
        if (Player.Credit < gift.Price) UITipsMgr.Instance.OfferGlints(); else Ask(() => Vip.RequestBuyVipPackage(gift.Id, ownTag));
    }
}
