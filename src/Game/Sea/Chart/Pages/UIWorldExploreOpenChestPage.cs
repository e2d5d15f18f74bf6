using System.Collections;

namespace Velmora.Game;

/// <summary>A chest on the chart: the first look is free, the next ones cost glints.</summary>
[Page(PAGE_ID_WORLD_EXPLORE_OPEN_CHEST, "ui/explore:ExploreChestUIPage", Enter.Fade, Leave.AtOnce, IsTop = true)]
public sealed class UIWorldExploreOpenChestPage : UIBasePage
{
    [Opened("point")] readonly int openingChestPoint;
    [Opened("open_count")] readonly int openCount;

    const string box = "GrpBox/btn/";

    [Widget(box + "BtnBuyTen")] readonly Button btnOpen = null!;
    [Widget("Chest")] readonly Node chest = null!;
    [Widget("GrpBox/List")] readonly Node things = null!;

    static WorldExploreData Chart => WorldExploreData.Instance;

    int openedChestCount, freeChestCount, notFreeChestCount;
    /// <summary>The number of the next chest that costs something; below 1 it is free.</summary>
    int Next => openedChestCount - freeChestCount + 1;
    bool IsLast => openedChestCount >= freeChestCount + notFreeChestCount;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        openedChestCount = openCount;
        (freeChestCount, notFreeChestCount) = (Chart.GetPointFreeOpenChestCount(openingChestPoint),
            WorldExploreData.GetMaxOpenCount(Player.VIPLv));
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        Chart.UIOpenChest = this;
        // Left from the treasury, or without an answer.
        Refills(UpdateOpenCount, EID_SHOW_BOX_EFFECT, EID_CONNECTION_EVENT);
    }

    protected override void FillContent()
    {
        base.FillContent();
        ItemCell.Inside(things, WorldExploreData.GetEvent(Chart.GetEventType(openingChestPoint)).display_items,
            (cell, id) => cell.Find("ImgRelation")?.Active = Player.FightTeamData.Misses(id));
        Look(open: false);
        UpdateOpenCount();
        Show();
    }

    void Look(bool open) { foreach (var look in chest.Children) look.Active = look.Name == Kind + (open ? "_open" : ""); }
    string Kind => Chart.GetEventName(openingChestPoint) switch
    {
        ChartRules.SilverChest => "silver",
        ChartRules.GoldenChest => "gold",
        _ => "wood",
    };

    public bool CheckCreditsEnough() => Next < 1 || Player.Credit >= WorldExploreData.GetOpenChestPrice(Next);

    public void UpdateOpenCount()
    {
        btnOpen.Interactable = true;
        var price = WorldExploreData.GetOpenChestPrice(Next);
        // Whoever can't pay must be able to leave.
        Template.Find("BtnBack")?.Active = openedChestCount > 0 || !CheckCreditsEnough();
        Template.Find(box + "LblTimes_1st")?.Active = Next < 1;
        Template.Find(box + "LblTimes")?.Active = Next >= 1;
        Template.Find(box + "ImgBGPrice")?.Active = Next >= 1 && !IsLast;
        FillText(Template, box + "LblTimes",
            IsLast ? KeywordsMgr.T("BTN_RETURN") : $"{KeywordsMgr.T("MSG_UNLOCK_AGAIN")} ({Next}/{notFreeChestCount})");
        FillText(Template, box + "ImgBGPrice/LblPrice", Toned.Price(price, Player.Credit));
    }

    [Click(box + "BtnBuyTen")]
    void OnClickOpen()
    {
        if (IsLast && Next >= 1) { OnClickBack(); return; }
        if (!CheckCreditsEnough()) { UITipsMgr.Instance.OfferGlints(); return; }
        btnOpen.Interactable = false;
        if (AskAndWait(() => Chart.RequestWorldExploreMove(openingChestPoint)) != 0) UpdateOpenCount();
    }

    /// <summary>Called with what was in it.</summary>
    public void OnChestOpened(ProtoItemInfo[] gains) => Run(Open(gains));

    IEnumerator Open(ProtoItemInfo[] gains)
    {
        const float first = 0.8f, shut = 1;
        Look(open: true);
        if (openedChestCount == 0)
        {
            ShowEffect(Kind switch
            {
                "silver" => "EFX_ChestLight_yin_perfab",
                "gold" => "EFX_ChestLight_jin_perfab",
                _ => "EFX_ChestLight_mu_perfab",
            }, chest);
            yield return Wait.Seconds(first);
        }
        new Gains(RewardFrom.Unknown, gains).Show();
        openedChestCount++;
        UpdateOpenCount();
        if (IsLast) yield break;
        yield return Wait.Seconds(shut);
        Look(open: false);
    }

    [Click("BtnBack")]
    void OnClickBack()
    {
        Close();
        Chart.UpdateExploreUI();
    }
}
