/*
 * Fills the half of the patrons' page that leafs through the levels, with their privileges, their
 * chest and the popup that lists what is inside. Everything follows mShowVip: the arrows move it,
 * and FillSpecialPart draws the level anew. PrepareSpecial must have run first, since it makes the
 * cells that the fills use. Buying only sends a request; the events listened to in InitializePage
 * bring the refill that shows the chest as bought.
 */
namespace Velmora.Game;

// What each level brings, from the first to the last, and its chest.
partial class UIVIPRechargePage
{
    const string part = "GrpVip/SpecialPart/", bag = part + "GrpGiftBag/", popup = part + "GrpGiftBagInfo/";

    [Widget(part + "GrpGiftBagInfo")] readonly Node mGiftPart = null!;
    [Widget(part + "BtnArrowLeft")] readonly Node mBtnArrowLeft = null!;
    [Widget(part + "BtnArrowRight")] readonly Node mBtnArrowRight = null!;

    static readonly Colour seal = new(55 / 255f, 25 / 255f, 14 / 255f);
    Cells<string> lines = null!;
    Cells<VirtualItem> inside = null!, listed = null!;

    // The shown level, when nobody had looked at it before.
    int mNewVip = -1;

    /// <summary>
    /// Looked up at every read, so it follows mShowVip; it can be null, and each user checks for
    /// that before going on.
    /// </summary>
    VipGift? Gift => VipGift.Of(mShowVip);

    void PrepareSpecial()
    {
        lines = Cells<string>(part + "GrpSpecialDetail/SpecialHad", line => line, (cell, line) =>
        {
            cell.Text("LblSpecial", line);
            // What stands in the first colour is outlined.
            var (parts, label) = (line.Split('<'), cell["LblSpecial"]!.Get<Label>()!);
            (label.Rim, label.RimColour) = (parts.Length > 2 ? 2 : 0, seal);
            // The range runs from behind the first '>' to the second '<'. For "a<b>c</b>" the
            // parts are "a", "b>c" and "/b>", which gives 4 to 5, just the "c". A line with fewer
            // than two '<' has no closed tag and gets no rim.
            label.Rimmed = parts.Length > 2 ? (line.IndexOf('>') + 1, parts[0].Length + parts[1].Length + 1) : null;
        });
        inside = Cells<VirtualItem>(bag + "GrpBag", item => item.ID, (cell, item) => ItemCell.Fill(cell.Node, item));
        listed = Cells<VirtualItem>(popup + "ImgFrame/GrpItem/List", item => item.ID, (cell, item) =>
        {
            ItemCell.Fill(cell.Node, item);
            cell.Text("LblName", Quality.Coloured(item));
        });
    }

    void FillSpecialPart()
    {
        // Comes before the check for a gift, so the half is switched even when the level has none.
        ShowPart(special);
        if (Gift is not { } gift) return;
        Looks.Put(Template.Find<Picture>(part + "GrpEmphasi/ImgLevel"), "res/atlas_vip", $"vip_{mShowVip}");
        FillText(Template, part + "GrpEmphasi/Title", gift.Row.EmphasiSprivilege);
        // Must be noted before RemoveNoSeeVip below: a later refill no longer finds the level in
        // the list, and mNewVip alone keeps the New sign up until the player turns the page or
        // goes to the shop.
        if (Vip.NoSeeVipList.Contains(mShowVip)) mNewVip = mShowVip;
        Template.Find(part + "GrpEmphasi/New")?.Active = mNewVip == mShowVip;
        Vip.RemoveNoSeeVip(mShowVip);
        PatronMarks.SeePrivileges();
        (mBtnArrowLeft.Active, mBtnArrowRight.Active) = (mShowVip > 0, mShowVip < Vip.MaxVipLevel);
        lines.Show(gift.Privileges);
        FillChest(gift);
    }

    void FillChest(VipGift gift)
    {
        // Level 0 has the free chest, which swaps the picture and titles and hides both prices.
        var isFree = mShowVip == 0;
        foreach (var (name, on) in ((string, bool)[])[("GrpLevel/ImgBag", !isFree), ("GrpLevel/ImgBagv0", isFree),
            ("ImgBagText_yulan", isFree), ("LblNote", !isFree), ("ImgPriceBeforeBG", !isFree), ("ImgPriceAfterBG", !isFree)])
            Template.Find(bag + name)?.Active = on;
        FillText(Template, bag + "GrpLevel/LblTitle", KeywordsMgr.T(isFree ? "MSG_VIP_FREE_BAG_TITLE" : "MSG_VIP_BAG_TITLE"));
        FillText(Template, bag + "ImgPriceBeforeBG/PriceAmount", gift.FullPrice);
        FillText(Template, bag + "ImgPriceAfterBG/PriceAmount",
            Toned.Short($"{gift.ListedPrice}", !gift.IsBought && Player.Credit < gift.Price));
        inside.Show(gift.Contents);
        FillText(Template, bag + "BtnBuy/Text", KeywordsMgr.T(gift.IsBought ? isFree ? "MSG_VIP_MONTH_HAVE_GET" : "MSG_VIP_HAVE_BUY"
            : isFree ? "MSG_VIP_MONTH_GET" : "MSG_VIP_CAN_BUY"));
        // Only the level and an earlier purchase close the button. Lack of glints does not, so
        // that a tap can still lead to the offer of more.
        var isOpen = !gift.IsBought && Player.VIPLv >= mShowVip;
        Template.Find<Picture>(bag + "BtnBuy")?.Grey = !isOpen;
        Template.Find<Button>(bag + "BtnBuy")?.Interactable = isOpen;
        // The refill after a purchase closes the popup here; no reply handler does it.
        if (gift.IsBought) mGiftPart.Active = false;
    }

    [Click(part + "BtnArrowLeft")] void OnClickArrowLeft() => Turn(-1);
    [Click(part + "BtnArrowRight")] void OnClickArrowRight() => Turn(1);
    /// <summary>
    /// Clearing mNewVip lets the next fill decide about the New sign afresh for the level turned
    /// to.
    /// </summary>
    void Turn(int by)
    {
        (mShowVip, mNewVip) = (Math.Clamp(mShowVip + by, 0, Vip.MaxVipLevel), -1);
        FillSpecialPart();
    }

    /// <summary>
    /// Opens the popup and buys nothing yet. Glints are checked before the level, so whoever lacks
    /// both is offered glints first.
    /// </summary>
    [Click(bag + "BtnBuy")]
    void OnClickShowGift()
    {
        if (Gift is not { } gift) return;
        if (Player.Credit < gift.Price) { UITipsMgr.Instance.OfferGlints(); return; }
        if (Player.VIPLv < mShowVip)
        {
            // The answer may come after the page has closed, hence the look at IsOpened.
            Pages.Confirm(KeywordsMgr.T("MSG_VIP_LEVEL_NOT_ENOUGH"), () => { if (IsOpened) FillRechargePart(); }, "MSG_VIP_TO_RECHARGE");
            return;
        }
        FillText(Template, popup + "ImgFrame/LblTitle/Text",
            KeywordsMgr.T(mShowVip == 0 ? "MSG_VIP_FREE_BAG_TITLE" : "MSG_VIP_BAG_TITLE"));
        listed.Show(gift.Contents);
        Template.Find(popup + "ImgFrame/BtnBuy")?.Active = mShowVip > 0;
        Template.Find(popup + "ImgFrame/BtnFree")?.Active = mShowVip == 0;
        FillText(Template, popup + "ImgFrame/BtnBuy/Price/LblNumber", gift.ListedPrice);
        mGiftPart.Active = true;
    }

    [Click(popup + "ImgFrame/BtnClose")] void OnClickCloseGift() => mGiftPart.Active = false;
    [Click(popup + "ImgFrame/BtnBuy")] void OnClickBuyGift() { if (Gift is { } gift) Ask(() => Vip.RequestBuyVipPackage(gift.Id, 1)); }
    /// <summary>
    /// The free chest goes by the same request as a paid one; only the button differs.
    /// </summary>
    [Click(popup + "ImgFrame/BtnFree")] void OnClickTakeGift() => OnClickBuyGift();
}
