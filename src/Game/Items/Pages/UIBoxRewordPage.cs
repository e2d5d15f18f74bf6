namespace Velmora.Game;

/// <summary>What is in a box, before it is opened.</summary>
[Page(PAGE_ID_BOXREWORD, "ui/commprefab:PopupRewardList", Enter.Fade, Leave.Fade, IsTop = true, FillsOnce = true)]
public sealed class UIBoxRewordPage : UIBasePage
{
    [Opened("boxId")] readonly int box;
    [Opened("tableName")] readonly string? table;
    [Opened("expeditionDungeonID")] readonly int? expedition;
    [Opened("rewardId")] readonly int reward;
    [Opened("activityId")] readonly int activity;
    [Opened("days")] readonly int days;
    [Opened("title")] readonly string openedTitle = "";

    [Widget("GrpFrame/GrpTop/Text")] readonly Label lblTitle = null!;
    Cells<VirtualItem> cells = null!;
    VirtualItem[] items = [];

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        items = Contents();
        // A page that never shows itself would keep all others away.
        if (items.Length == 0) Close();
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        cells = Cells<VirtualItem>("GrpFrame/GrpBottom/List", item => item,
            (cell, item) => ItemCell.Fill(cell.Node, item), "RewordItem");
        Listen(this, EID_BOX_REWORD, e => { if (e.Code == 0) Pages.MessagePopUp(KeywordsMgr.T("MSG_BOX_OBTAIN_REWORD")); });
    }

    protected override void FillContent()
    {
        base.FillContent();
        lblTitle.Text = openedTitle is { Length: > 0 } title ? title : KeywordsMgr.T("MSG_BOX_REWORD");
        cells.Show(items);
        Show();
        MusicMgr.Instance?.PlayUISound("Audio_DayCost");
    }

    VirtualItem[] Contents()
    {
        var tables = DataTableMgr.Instance;
        if (table is not null)
        {
            if (table != "alliance_honor_public_task_score_box") return [];
            if (tables.GetAllianceHonorPublicTaskScoreBoxTable(box) is { } score) return Made(score.Rewards);
        }
        else if (expedition is { } stage) return OfExpedition(stage);
        else if (reward > 0)
            return Made(tables.GetVipActivityTable(activity)?.data.LastOrDefault(entry => entry.ActivityId == activity)?.GiftList ?? []);
        else if (days > 0) return [];
        return new BoxData(box).BoxContent ?? [];
    }

    static VirtualItem[] Made(IEnumerable<ItemData> items) => [.. items.Select(item => VirtualItem.Creator(item)).OfType<VirtualItem>()];

    static VirtualItem[] OfExpedition(int stage) => Made(Player.ExpeditionMgr.CurrentBattleField?.GetDungeonItem(stage)?.Box ?? []);
}
