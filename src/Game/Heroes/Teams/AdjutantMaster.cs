namespace Velmora.Game;

/// <summary>What a cabin or a rung adds to an attribute: a value, or with model 1 a share in 1/10000.</summary>
[Scripted]
public record struct AttributeStruct(int AttributeType, int AttributeValue, int AttributeModel)
{
    /// <summary>Of [attribute, model, value] lists the first counts.</summary>
    internal static AttributeStruct? Read(int[][]? entries) =>
        entries is [[var type, var model, var value, ..], ..] ? new(type, value, model) : null;

    internal readonly bool IsShare => AttributeModel == FellowAdjutant.ATTRIBUTE_TYPE_PROPORTION;
    internal readonly string Name => EquipAttributeDate.GetAttrName(AttributeType);
    /// <summary>In whole per cent when it is a share.</summary>
    internal readonly int Shown => IsShare ? AttributeValue / 100 : AttributeValue;
}

/// <summary>A rung of a ladder of the cabins.</summary>
[Scripted]
public sealed partial class AdjutantMaster : IDisposable
{
    readonly int type;
    int level;

    public AdjutantMaster(int masterType, int level)
    {
        (type, this.level) = (masterType, level);
        ConfigData();
    }

    public string Name { get; private set; } = "";
    /// <summary>What every cabin must have reached.</summary>
    public int ConditionNum { get; set; }
    /// <summary>The same in words; levels of cabins have names.</summary>
    internal string Needs => type == FellowAdjutant.MASTER_TYPE_STAR
        ? KeywordsMgr.T("MSG_ADJUTANT_STAR_MASTER_NEED_LEVEL").Fill(ConditionNum)
        : KeywordsMgr.T("MSG_ADJUTANT_TRAIN_MASTER_NEED_LEVEL").Fill(
            DataTableMgr.Instance.GetAdjutantCabinTable(1)?.data[ConditionNum]?.LevelName?.Trim() ?? "");
    public bool IsActivate { get; set; }
    public AttributeStruct CurrentAttribute { get; set; }
    public AttributeStruct NextAttribute { get; set; }
    public int Level
    {
        get => level;
        set
        {
            if (value == level) return;
            level = value;
            ConfigData();
        }
    }

    public void ConfigData()
    {
        if (DataTableMgr.Instance.GetAdjutantCabinMasterTable(type)?.data is not { } rungs) return;
        if (rungs[level] is { } now)
        {
            (Name, ConditionNum) = (now.Name ?? "", now.Conditions);
            CurrentAttribute = AttributeStruct.Read(now.Attr) ?? CurrentAttribute;
        }
        NextAttribute = AttributeStruct.Read(rungs[level + 1]?.Attr) ?? NextAttribute;
    }

    static string Count(int sum, bool share) => share ? $" +{sum}%" : $" +{sum}";

    public string GetAddAttributeDes() => GetAttributeName() + GetAttributeCount();
    public string GetAttributeName() => CurrentAttribute.Name;
    public string GetAttributeCount() => Count(CurrentAttribute.Shown, CurrentAttribute.IsShare);

    // Of all rungs up to a level, each attribute once.
    static IEnumerable<AttributeStruct> Up(int level, AdjutantMaster[] ladder) =>
        level > ladder.Length ? [] : ladder.Take(level).Select(rung => rung.CurrentAttribute);
    public static List<string> GetAttributeNameList(int level, AdjutantMaster[] masterList) =>
        [.. Up(level, masterList).Select(bonus => bonus.Name).Distinct()];
    public static List<string> GetAttributeCountList(int level, AdjutantMaster[] masterList) =>
        [.. Up(level, masterList).GroupBy(bonus => (bonus.AttributeType, bonus.AttributeModel))
            .Select(group => Count(group.Sum(bonus => bonus.Shown), group.First().IsShare))];

    public void Dispose() { }
}
