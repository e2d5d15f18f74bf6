namespace Velmora.Game;

// What the tables say for all equipment.
partial class EquipDataNew
{
    static readonly FromTables<Keyed<int>> formula = new(tables => tables.GetFightPowerFormulaTable(1)?.data ?? []);
    static readonly FromTables<(List<int> Levels, List<int> Counts)> refining = new(tables =>
    {
        var rows = tables.Rows<EquipEnchantOpenTable>().OrderBy(row => row.id).ToArray();
        return ([.. rows.Select(row => row.id)], [.. rows.Select(row => row.EquipEnchantLevel)]);
    });
    static readonly FromTables<List<int>> masterLevels =
        new(tables => [.. tables.Rows<EquipLevelupMasterTable>().Select(row => row.EquipAllLevel).Order()]);
    static readonly FromTables<Keyed<Keyed<int>>> masterGains = new(tables =>
    {
        var gains = new Keyed<Keyed<int>>();
        foreach (var row in tables.Rows<EquipLevelupMasterTable>().Where(row => row.EquipMasterResult.Length > 0))
        {
            var gain = gains[row.id] = [];
            foreach (var entry in row.EquipMasterResult)
                if (entry is [var id, var value, ..]) gain[id] += value;
        }
        return gains;
    });

    /// <summary>What each attribute counts for the combat power, in 1/10000.</summary>
    internal static Keyed<int> Formula => formula.Value;
    public Keyed<int> FightFormula => formula.Value;

    /// <summary>From a strengthen level on, a piece may be refined so often.</summary>
    internal static (List<int> Levels, List<int> Counts) Refining => refining.Value;
    public List<int> RefineNeedLevel => refining.Value.Levels;
    public List<int> CanRefineCount => refining.Value.Counts;

    /// <summary>The level that all six pieces of a hero need for each master level.</summary>
    internal static List<int> MasterLevels => masterLevels.Value;
    /// <summary>By master level what each attribute gains.</summary>
    public static Keyed<Keyed<int>> EquipMasterAtt => masterGains.Value;
    public static bool GetEquipMasterAtt(int masterLevel, out Keyed<int>? gains) => (gains = masterGains.Value[masterLevel]) is not null;

    public void GetAttr(int id, out string Des, out string fill) =>
        (Des, fill) = (EquipAttributeDate.GetAttrName(id), EquipAttributeDate.IsPercent(id) ? "%" : "");
}
