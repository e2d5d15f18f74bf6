/*
 * Shows the first two month cards of the sorted tables in two fixed slots, each with its daily
 * gift, the days left and the button that fits its state. FillContent asks for the state and fills
 * at once with what is already known; the answer arrives as an event and runs FillCards again.
 * FillCards pairs tables with slots, and Fill draws one of them.
 */
namespace Velmora.Game;

/// <summary>Idony Flapp and the two cards that are good for a month.</summary>
[Page(PAGE_ID_MONTH_CARD, "ui/activity:MonthCardUIPage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UIMonthCardPage : UIBasePage
{
    [Widget("GameObject/Image/Image")] readonly Node mRoot = null!;

    protected override void InitializePage()
    {
        base.InitializePage();
        Refills(FillCards, EID_MONTH_CARD_INFO, EID_MONTH_CARD_GET);
        // Midnight brings the next gift.
        EachMinute(FillCards);
    }

    protected override void FillContent()
    {
        base.FillContent();
        Ask(Player.MonthCard.RequestMonthCardStatus);
        FillCards();
        Show();
    }

    void FillCards()
    {
        var cards = Player.VipChargeInfo.GetSortedMonthCardTables();
        foreach (var (place, name) in ((string[])["Left", "Right"]).Index())
        {
            // One table alone fills Left and hides Right; a third would find no slot. Fill also
            // needs the player's own record of the card, so a slot without one is shown but not
            // filled.
            mRoot.Find(name)?.Active = place < cards.Count;
            if (place < cards.Count && Player.MonthCard.GetMonthCard(cards[place].id) is { } card)
                Fill(mRoot.Find(name)!, cards[place], card);
        }
    }

    void Fill(Node slot, VipChargeTable offer, MonthCardItem card)
    {
        var daily = DataTableMgr.Instance.GetVipXiaowoRewardTable(offer.id)?.Reward ?? [];
        FillText(slot, "ImgPass/Name", offer.ItemName);
        FillText(slot, "LblGift",
            string.Join(", ", daily.Select(gift => $"{gift.Count} {VirtualItem.Creator(gift)?.Name}")
            .Prepend(KeywordsMgr.T("CARD_GLINTS_A_DAY").Fill(offer.MonthCredits))));
        FillText(slot, "Get/Glints/Number", offer.BaseCredits);
        FillText(slot, "TimeLeft", KeywordsMgr.T("MSG_VIP_MONTH_CARD_REST_DAY").Fill(card.RestDays));
        // Held means every state but NotHave, so the days left stay visible both before and after
        // today's gift is taken.
        var held = card.ShowMonthCardState != MonthCardData.NotHave;
        foreach (var part in (string[])["BtnGo", "Get", "Inactivated"]) slot.Find(part)?.Active = !held;
        foreach (var part in (string[])["TimeLeft", "Activation"]) slot.Find(part)?.Active = held;
        slot.Find("BtnHave")?.Active = card.ShowMonthCardState == MonthCardData.CanDrawMoney;
        slot.Find("ImgFinishMark")?.Active = card.ShowMonthCardState == MonthCardData.GotMoney;
        SetButtonEventListener(slot.Find<Button>("BtnGo"), () => UITipsMgr.Instance.ShowPayDlg(1, -1, 0));
        // Set on each fill, so that the tap asks for the card that is in the slot now.
        SetButtonEventListener(slot.Find<Button>("BtnHave"), () => Ask(card.RequestMonthCardReceive));
    }
}
