using System.Collections;

namespace Velmora.Game;

/// <summary>Four badges of one star are sewn together into a better one.</summary>
[Page(PAGE_ID_BADGE_COMBINE, "ui/badge:BadgeCombineUIPage", Enter.Fade, Leave.AtOnce, IsTop = true)]
public sealed class BadgeCombineUIPage : UIBasePage
{
    [Opened("filter_star")] readonly int openedFilterStar = 1;

    const int MAX_SELECT_ITEM_COUNT = 4, gold = (int)EItemID.GOLD, gained = 2;
    const string left = "ImgFrame/GrpLeft", right = "ImgFrame/GrpRight/";

    [Widget(left)] readonly Node grpLeft = null!;
    [Widget(left + "/BadgeSlot{i}", Count = MAX_SELECT_ITEM_COUNT)] readonly Node[] slots = [];
    [Widget(left + "/BtnGO")] readonly Button btnGo = null!;

    static BadgeManager Badges => BadgeManager.Instance;
    readonly BadgeItem?[] selectItems = new BadgeItem?[MAX_SELECT_ITEM_COUNT];
    Cells<BadgeItem> candidates = null!;
    int filterStar = 1;
    bool mIsCombining;
    internal override bool IsServing => base.IsServing || mIsCombining;
    /// <summary>Shown in the hoop until something else is begun.</summary>
    BadgeItem? made;

    int Cost => BadgeItem.GetMergeConfigByTargetStar(filterStar + 1)?.ConsumeItem.FirstOrDefault(
        cost => cost is [_, gold, ..])?.ElementAtOrDefault(2) ?? 0;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        filterStar = Math.Max(openedFilterStar, 1);
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        candidates = Cells<BadgeItem>(right + "ScrollRectContent", badge => badge.InstanceId, (cell, badge) =>
        {
            BadgeCell.Fill(cell.Node, badge, () => Toggle(badge));
            cell.Show("Choose", selectItems.Contains(badge));
        });
        foreach (var star in Stars) if (Template.Find<Button>($"{right}Btn{star}") is { } button)
        {
            // The best ones can't become better.
            button.Node.Active = BadgeItem.GetMergeConfigByCurStar(star) is not null;
            SetButtonEventListener(button, () => Choose(star));
        }
        Listen(this, EID_BADGE_COMBINE, e => OnCombined(e.Data as ProtoItemInfo?));
        Listen(this, EID_UI_REFRESH, e => { if (e.Code == 0) Refill(this, FillLeft); });
        Listen(this, EID_BADGE_LIST, _ => { if (!mIsCombining) Refill(this, FillAll); });
    }
    static IEnumerable<int> Stars => Enumerable.Range(1, 5);

    protected override void FillContent()
    {
        base.FillContent();
        FillAll();
        Show();
    }

    void FillAll()
    {
        var fitting = Badges.BadgeItems.FindAll(badge => badge.Star == filterStar && badge.FellowId == 0);
        fitting.Sort(BadgeItem.CompareBadgeItem);
        for (var slot = 0; slot < selectItems.Length; slot++) if (selectItems[slot] is { } badge && !fitting.Contains(badge))
            selectItems[slot] = null;
        candidates.Show(fitting);
        Template.Find(right + "Nothing")?.Active = fitting.Count == 0;
        foreach (var star in Stars)
            Looks.Put(Template.Find<Picture>($"{right}Btn{star}"), "res/atlas_newcommon",
                star == filterStar ? "btn_smallmenu01" : "btn_smallmenu", null);
        FillLeft();
    }

    void FillLeft()
    {
        foreach (var (i, slot) in slots.Index())
        {
            slot.Find("GrpBadge")?.Active = selectItems[i] is not null;
            if (selectItems[i] is { } badge) BadgeCell.Fill(slot.Find("GrpBadge"), badge, () => Toggle(badge));
        }
        grpLeft.Find("Name")?.Active = made is not null;
        grpLeft.Find("Badge")?.Active = made is not null;
        if (made is not null)
        {
            FillText(grpLeft, "Name", BadgeCell.Name(made));
            BadgeCell.Big(grpLeft.Find<Picture>("Badge"), made);
        }
        Looks.Stars(grpLeft.Find("GrpStar"), filterStar + 1);
        var ready = !mIsCombining && selectItems.All(badge => badge is not null);
        (btnGo.Interactable, btnGo.Node.Get<Picture>()!.Grey) = (ready, !ready);
        FillText(grpLeft, "GrpCost/LblAmount", Toned.Price(Cost, Player.Gold));
    }

    void Choose(int star)
    {
        if (mIsCombining) return;
        (filterStar, made) = (star, null);
        FillAll();
    }

    void Toggle(BadgeItem badge)
    {
        if (mIsCombining) return;
        var slot = Array.IndexOf(selectItems, badge);
        if (slot >= 0) selectItems[slot] = null;
        else if ((slot = Array.IndexOf(selectItems, null)) >= 0) (selectItems[slot], made) = (badge, null);
        candidates.Refresh(badge.InstanceId);
        FillLeft();
    }

    /// <summary>With those that are missed least. What was strengthened or enchanted only the player himself lays there.</summary>
    [Click(left + "/BtnADD")]
    void OnClickFill()
    {
        if (mIsCombining) return;
        var plain = candidates.Items.Where(badge => badge is { Level: 0, EnchantId: 0 } && !selectItems.Contains(badge)).ToArray();
        foreach (var badge in plain)
            if (Array.IndexOf(selectItems, null) is >= 0 and var slot) (selectItems[slot], made) = (badge, null);
        FillAll();
    }

    [Click(left + "/BtnGO")]
    void OnClickCombine()
    {
        if (mIsCombining || selectItems.Any(badge => badge is null)) return;
        if (Player.Gold < Cost) { UITipsMgr.Instance.OfferGulls(Cost); return; }
        mIsCombining = AskAndWait(() => Badges.RequestBadgeMergeStar([.. selectItems.Select(badge => badge!.InstanceId)])) == RPCCallRecord.Sent;
        FillLeft();
    }

    void OnCombined(ProtoItemInfo? record)
    {
        if (record is { } found) Run(Show(found));
        else
        {
            mIsCombining = false;
            FillAll();
        }
    }

    /// <summary>Whoever leaves while the thread still flies is told in passing what has been made.</summary>
    public override int Close(JsonValue? parameter = null)
    {
        if (IsOpened && untold is { } badge) UIMessage.Instance.MessagePopUp(Badges.GetBadgeItemByInstanceID(badge.UID));
        untold = null;
        return base.Close(parameter);
    }
    ProtoItemInfo? untold;

    IEnumerator Show(ProtoItemInfo record)
    {
        untold = record;
        foreach (var effect in (string[])["EFX_badgecombine_1_prefab", "EFX_badgecombine_2_prefab"])
            ShowEffect(effect, grpLeft.Find("Badge")?.Parent, 1);
        yield return Wait.Seconds(1);
        untold = null;
        Pages.MessagePopupItemInfos([record], gained);
        Array.Clear(selectItems);
        (made, mIsCombining) = (Badges.GetBadgeItemByInstanceID(record.UID), false);
        FillAll();
    }
}
