namespace Velmora.Game;

// The band above the lines, through which notices run.
partial class UIPublicChatPage
{
    /// <summary>How often a notice runs through, and how many units a second.</summary>
    const int passes = 6, pace = 60;

    [Widget(area + "GrpWindow/Notice/LblNotice")] readonly Label lblNotice = null!;

    float run;
    int left;

    void Notice(string? text)
    {
        lblNotice.Text = text ?? "";
        ShowBand();
        (run, left) = (0, passes);
    }
    /// <summary>Between two captains there is no room for notices; they wait.</summary>
    void ShowBand()
    {
        var shown = channel != ChatChannel.Private && lblNotice.Text is { Length: > 0 };
        lblNotice.Node.Active = shown;
        Template.Find(area + "NoticeBand")?.Active = shown;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (lblNotice.Text is not { Length: > 0 } || channel == ChatChannel.Private) return;
        run += pace * World.Current.Clock.Delta;
        if (run > lblNotice.WantedWidth) (run, left) = (0, left - 1);
        if (left == 0) { Notice(null); return; }
        var strip = lblNotice.Node.NeedBox();
        strip.PlaceAt(-run, 0, lblNotice.WantedWidth, strip.Height);
    }

    /// <summary>News name things by their number.</summary>
    static void OnHrefClick(string target)
    {
        if (!int.TryParse(target, out var id) || DataTableMgr.Instance.GetItemTable(id) is not { } item) return;
        if (item.ItemType == (int)EItemType.EQUIP) Pages.OpenOverlapPage(PAGE_ID_PUBLIC_EQUIP_INFO, new() { ["itemId"] = id });
        else if (item.ItemType == (int)EItemType.FELLOW) Pages.OpenOverlapPage(PAGE_ID_VIEW_FELLOW, new() { ["FellowId"] = id });
    }
}
