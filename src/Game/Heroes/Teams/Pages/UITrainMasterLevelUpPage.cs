namespace Velmora.Game;

/// <summary>All cabins together have reached another step, of comfort or of the mates' stars: what that adds for their hero.</summary>
[Page(PAGE_ID_TRAIN_MASTER_LEVEL_UP, "ui/adjutant:TrainMasterUpUIPage", Enter.Fade, Leave.Fade, IsTop = true, FillsOnce = true)]
[Page(PAGE_ID_STAR_MASTER_LEVEL_UP, "ui/adjutant:TrainMasterUpUIPage", Enter.Fade, Leave.Fade, IsTop = true, FillsOnce = true)]
public sealed class UITrainMasterLevelUpPage : UIBasePage
{
    [Opened("level_before")] readonly int levelBefore;
    [Opened("level_after")] readonly int levelAfter;

    const string frame = "ImgFrame/";

    Cells<AttributeStruct> gains = null!;
    Dictionary<int, AttributeStruct>? before;

    protected override void InitializePage()
    {
        base.InitializePage();
        gains = Cells<AttributeStruct>(frame + "GrpAttribute", gain => gain.AttributeType, (cell, gain) =>
        {
            var old = before?.GetValueOrDefault(gain.AttributeType).AttributeValue ?? 0;
            cell.Text("LblName", gain.Name);
            cell.Text("LblValue", Shown(gain, old));
            cell.Text("LblAdd", gain.AttributeValue == old ? "" : "+" + Shown(gain, gain.AttributeValue - old));
        });
    }
    static string Shown(AttributeStruct gain, int value) => gain.IsShare ? $"{value / 100}%" : $"{value}";

    protected override void FillContent()
    {
        base.FillContent();
        var (stars, from, to) = (PageID == PAGE_ID_STAR_MASTER_LEVEL_UP, levelBefore, levelAfter);
        var sums = stars ? FellowAdjutant.StarMasterAtt : FellowAdjutant.TrainMasterAtt;
        before = sums?[from];
        FillText(Template, frame + "Title/Text", KeywordsMgr.T(stars ? "MSG_MASTER_ADJUTANT_STAR" : "MSG_MASTER_ADJUTANT_TRAIN"));
        FillText(Template, frame + "Before/Level", from);
        FillText(Template, frame + "After/Level", to);
        FillText(Template, frame + "Tip",
            new AdjutantMaster(stars ? FellowAdjutant.MASTER_TYPE_STAR : FellowAdjutant.MASTER_TYPE_TRAIN, to).Needs);
        gains.Show(sums?[to]?.Values ?? (IEnumerable<AttributeStruct>)[]);
        Show();
    }
}
