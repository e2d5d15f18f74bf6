using System.Collections;

namespace Velmora.Game;

/// <summary>The beaten captain's sea chest: the first look is free, the next ones are not.</summary>
[Page(PAGE_ID_SEA_BATTLE_OPEN_CHEST, "ui/seabattle:SeaBattleBoxUIPage", Enter.Fade, Leave.AtOnce, IsTop = true)]
public sealed class UISeaBattleOpenChestPage : UIBasePage
{
    [Opened("open_count")] readonly int most;
    [Opened("activity_id")] readonly int activityId;
    [Opened("quickly_fight")] readonly bool quickly;

    [Widget("GrpBox/btn/BtnBuyTen/LblTimes")] readonly Label lblOpen = null!;
    [Widget("GrpBox/btn/BtnBuyTen/LblTimes_1st")] readonly Node lblFirst = null!;
    [Widget("GrpBox/btn/BtnBuyTen")] readonly Button btnOpen = null!;
    [Widget("GrpBox/btn/ImgBGPrice")] readonly Node price = null!;
    [Widget("GrpBox/List")] readonly Node gifts = null!;
    [Widget("Chest")] readonly Node chest = null!;

    static SeaBattleManager Sea => SeaBattleManager.Instance;
    int opened;
    bool hasTurned;
    int Price => Sea.GetOpenChestPrice(opened + 1);

    protected override void InitializePage()
    {
        base.InitializePage();
        Refills(FillPrice, EID_UI_REFRESH);
    }

    protected override void FillContent()
    {
        base.FillContent();
        opened = 0;
        hasTurned = false;
        ItemCell.Inside(gifts, DataTableMgr.Instance.GetShipActivityTable(activityId)?.ShowChestGifts ?? []);
        UpdateOpenCount();
        Show();
    }

    void UpdateOpenCount()
    {
        btnOpen.Interactable = true;
        lblFirst.Active = false;
        price.Active = opened < most && Price > 0;
        lblOpen.Text = opened >= most ? KeywordsMgr.T("MSG_EXIT")
            : $"{KeywordsMgr.T(opened == 0 ? "MSG_UNLOCK" : "MSG_UNLOCK_AGAIN")} ({opened + 1}/{most})";
        FillPrice();
    }
    void FillPrice() => FillText(price, "LblPrice", Toned.Price(Price, Player.Credit));

    [Click("GrpBox/btn/BtnBuyTen")]
    void OnClickOpen()
    {
        if (opened >= most) { OnClickClose(); return; }
        if (Player.Credit < Price) { UITipsMgr.Instance.OfferGlints(); return; }
        btnOpen.Interactable = false;
        if (AskAndWait(() => Sea.RequestActivityOver([1, 1, 1, 1, 1], reply => OnOpened(reply!), refused: _ => UpdateOpenCount())) != 0)
            UpdateOpenCount();
    }

    void OnOpened(ProtoShipActivityOver reply)
    {
        Intake.Apply(reply.consume_list);
        var gains = Intake.Take(reply.item_list);
        if (IsDisposed) return;
        opened = most - reply.num;
        Run(Reveal(gains));
    }

    void Look(bool open) => (chest.Find("Shut")!.Active, chest.Find("Open")!.Active) = (!open, open);

    IEnumerator Reveal(Gains gains)
    {
        const float before = 0.6f, shut = 1;
        Look(open: true);
        ShowEffect("EFX_ChestLight_jin_perfab", chest, before + shut);
        yield return Wait.Seconds(before);
        gains.Show();
        UpdateOpenCount();
        // There is another one.
        yield return Wait.Seconds(shut);
        if (opened < most) Look(open: false);
    }

    /// <summary>What is free isn't left behind, but nobody is kept here either.</summary>
    [Click("BtnBack")]
    void OnClickBack()
    {
        // The lid is still going up.
        if (!btnOpen.Interactable) return;
        if (opened > 0 || Price > 0 || hasTurned) { OnClickClose(); return; }
        hasTurned = true;
        OnClickOpen();
    }
    void OnClickClose() => UISeaBattleVictoryPage.Home(this, quickly);
}
