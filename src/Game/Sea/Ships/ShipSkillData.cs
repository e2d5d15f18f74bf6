namespace Velmora.Game;

/// <summary>What a ship is good at on trade voyages.</summary>
[Scripted]
public sealed class ShipSkillData
{
    public const int SkillType_Trade = 1, MaxLevel = 5;
    static readonly string[] names = ["", "WEIGHT", "FIGHT", "ADVENTURE", "ROB", "BE_ROB", "END_GET"];

    readonly List<ConditionParam> conditions = [];

    public ShipSkillData(int id, int level)
    {
        (ID, this.level) = (id, level);
        if (DataTableMgr.Instance.GetShipSkillTable(id) is { } row)
        {
            (IconName, Name, Description) = (row.ShipSkillIcon ?? "", row.ShipSkillName ?? "", row.Description ?? "");
            conditions.AddRange(ShipItem.Conditions(row.UnlockRequirements));
        }
        ReadBonus();
    }

    public int ID { get; }
    public string IconName { get; } = "";
    public string Name { get; } = "";
    public string Description { get; } = "";
    public int Type { get; set; }
    int level;
    public int Level { get => level; set { level = value; ReadBonus(); } }
    public bool IsUnLock { get; private set; }
    public List<ConditionParam> UnLockCondition => conditions;

    public int mAttrType { get; private set; }
    public int mAttrValueType { get; private set; }
    public int mAttrValue { get; private set; }

    public string Des
    {
        get
        {
            var text = mAttrType is > 0 && mAttrType < names.Length ? KeywordsMgr.T("MSG_SHIP_SKILL_" + names[mAttrType]) : "";
            var sign = mAttrType == TradeRules.Loss ? "-" : "+";
            return mAttrValueType switch
            {
                1 => $"{text}{sign}{mAttrValue / 100f:G7}%",
                0 => mAttrType > TradeRules.Strength ? $"{text}{sign}{mAttrValue / 10000f:G7}%" : $"{text}{sign}{mAttrValue}",
                _ => text,
            };
        }
    }

    void ReadBonus()
    {
        // A skill that nobody has trained yet works like one of the first level.
        if (DataTableMgr.Instance.GetShipSkillLevelupTable(ID)?.data[Math.Max(level, 1)]?.AttrAdd is [var kind, var type, var amount, ..])
            (mAttrType, mAttrValueType, mAttrValue) = (kind, type, amount);
    }

    public bool CheckUnLockCondition() => IsUnLock = conditions.Count > 0 && conditions.TrueForAll(ShipItem.CheckCondition);
}
