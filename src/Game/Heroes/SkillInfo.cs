namespace Velmora.Game;

/// <summary>What it costs to raise a skill.</summary>
[Scripted]
public sealed class SkillInfo
{
    public static SkillInfo Instance { get; } = new();

    /// <summary>What the last check has found short; empty when a page has been opened for it.</summary>
    public string MeterialNotEnoughDes { get; set; } = "";

    public List<ItemData> GetSkillUpMaterials(int mark, int level, int skillSeq) =>
        [.. DataTableMgr.Instance.GetSkillUpTable(mark)?.data[skillSeq]?[level]?.ConsumeItem ?? []];

    /// <param name="showTips">Opens the page that helps, for all but currencies other than gold.</param>
    public bool IsMaterialEnoughForSkillUp(int mark, int level, int seq, bool showTips)
    {
        if (Costs.Missing(GetSkillUpMaterials(mark, level, seq)) is not { } lack) return true;
        var helped = showTips && (lack.Type != (int)EItemType.BASE || lack.ID == (int)EItemID.GOLD) && lack.Offer();
        MeterialNotEnoughDes = helped ? "" : lack.Text;
        return false;
    }
}
