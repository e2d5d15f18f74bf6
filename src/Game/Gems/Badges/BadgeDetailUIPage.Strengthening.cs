namespace Velmora.Game;

// One more of the same kind is sewn on.
partial class BadgeDetailUIPage
{
    const string need = "GrpDown/GrpNeed/";

    BadgeItem? material;
    BadgeGrownPanel grown = null!;
    Routine? celebration;
    int from;
    bool Presenting => IsCelebrating || grown.IsShown;

    void PrepareStrengthening()
    {
        grown = new(this);
        Raises(strengthPart.Find("GrpDown/BtnGo"), Strengthen);
        foreach (var button in (string[])["BtnAdd", "BtnFind"])
            SetButtonEventListener(strengthPart.Find<Button>(need + button), ChooseMaterial);
        Listen(this, EID_BADGE_UPGRADE_SELECTED, e =>
        {
            if (e.Data is BadgeItem chosen && chosen.ID == Badge.ID) material = chosen;
            FillPart();
        });
        Listen(this, EID_BADGE_UPGRADE, OnUpgraded);
    }

    /// <summary>Unless the player has chosen one himself, the plainest copy that nobody wears.</summary>
    BadgeItem? Material
    {
        get
        {
            var copies = Badges.BadgeItems.FindAll(other => other.ID == Badge.ID && other != Badge);
            if (material is not null && copies.Contains(material)) return material;
            return material = copies.Where(copy => copy is { FellowId: 0, Level: 0, EnchantId: 0 }).FirstOrDefault();
        }
    }

    void FillStrengthening()
    {
        BadgeCell.Fill(strengthPart.Find("GrpUp/GrpBadge"), Badge);
        FillText(strengthPart, "GrpUp/GrpNow/Tip", Badge.DetailString);
        var most = Badge.Level >= BadgeItem.max_level;
        strengthPart.Find("GrpMax")?.Active = most;
        strengthPart.Find("GrpDown")?.Active = !most;
        if (most) return;
        FillText(strengthPart, "GrpDown/GrpNext/Tip", Badge.UpgradeDetailString);
        var (count, chosen) = (Badges.GetUpdradeItemCount(Badge), Material);
        FillText(strengthPart, need + "Amount", count);
        strengthPart.Find(need + "BtnFind")?.Active = count == 0;
        strengthPart.Find(need + "BtnAdd")?.Active = count > 0 && chosen is null;
        BadgeCell.Fill(strengthPart.Find(need + "GrpBadge"), chosen ?? Badge, ChooseMaterial, level: chosen is not null);
        foreach (var part in (string[])["ImgBadge", "ImgFrame"])
            strengthPart.Find<Picture>($"{need}GrpBadge/{part}")?.Grey = chosen is null;
    }

    void ChooseMaterial()
    {
        if (Presenting) return;
        if (Badges.CanUpgrade(Badge))
            Pages.OpenPage(PAGE_ID_BADGE_LIST, new() { ["upgrade_badge"] = Badge.InstanceId });
        else UITipsMgr.Instance.ShowFindPathDlg(Badge.ID, true);
    }

    bool Strengthen()
    {
        if (Badge.Level >= BadgeItem.max_level) return false;
        if (Material is not { } given)
        {
            Pages.MessagePopUp(KeywordsMgr.T("MSG_UPGRADE_BADGE_SELECT"));
            return false;
        }
        // Of several levels in a row the first one is where it began.
        if (!IsCelebrating) from = Badge.Level;
        if (given is { Level: 0, EnchantId: 0 }) return Send() == RPCCallRecord.Sent;
        Pages.Confirm(KeywordsMgr.T("MSG_BADGE_UPGRADE"), () => Send(), "BTN_YES", "BTN_NO");
        return false;

        int Send() => AskAndWait(() => Badges.RequestBadgeLevelUp(Badge.InstanceId, given.InstanceId));
    }

    void OnUpgraded(CoreEvent e)
    {
        material = null;
        FillAll();
        if (e.Data != Badge) return;
        ShowEffect("EFX_badgedetailUIPage_prefab", picture.Node, 0.4f);
        ShowEffect("EFX_badgedetailUIPage_1_prefab", picture.Node, 0.5f);
        celebration?.Stop();
        celebration = Celebrate(1, () => grown.Show(from, PageBody!));
    }
}

/// <summary>A badge before and after it has become stronger.</summary>
[Template("ui/badge:BadgeUpUIPage")]
sealed class BadgeGrownPanel(BadgeDetailUIPage page) : UIBasePanel(page)
{
    int from;

    public void Show(int from, Node under)
    {
        this.from = from;
        Show(under);
    }

    protected override void Fill()
    {
        Body!.Get<Surface>()?.SortOrder = Page.SortingOrder + 3;
        FillSide("ImgFrame/Before/Item", from);
        FillSide("ImgFrame/After/Item", page.Badge.Level);
        Page.FillText(Body, "ImgFrame/GrpAttribute/Tip", page.Badge.DetailString);
    }

    void FillSide(string path, int level)
    {
        var side = Body!.Find(path);
        BadgeCell.Fill(side, page.Badge, Hide, level: false);
        Page.FillText(side, "LblNumberLevel", level > 0 ? $"+{level}" : "");
        Page.FillText(side, "Name", BadgeCell.Name(page.Badge, level));
    }

    [Click("BtnClose")] void OnClickClose() => Hide();
}
