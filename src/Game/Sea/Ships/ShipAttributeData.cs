namespace Velmora.Game;

/// <summary>What a ship gives to some or all heroes from one of her stars on.</summary>
[Scripted]
public sealed class ShipAttributeData(int id, int level, int fellowType, int attType, int attValueType, int attValue,
    string icon, string packName)
{
    static readonly string[] whom = ["MSG_FELLOW_ALL", "MSG_FELLOW_POWER", "MSG_PLAYERACTOR_AGILITY", "MSG_PLAYERACTOR_INTELLIGENCE",
        "MSG_PLAYERACTOR_FRONT", "MSG_PLAYERACTOR_MIDDLE",
        "MSG_PLAYERACTOR_BACK", "MSG_PLAYERACTOR_SELVANE", "MSG_PLAYERACTOR_NAVY", "MSG_PLAYERACTOR_OTHER", "MSG_PLAYERACTOR_SEA_MONSTER"];

    /// <summary>The ship.</summary>
    public int ID => id;
    public int ShipLevel => level;
    public int FellowType => fellowType;
    public int AttrType => attType;
    public int AttrValueType => attValueType;
    public int AttrValue => attValue;
    public string Icon => icon;
    public string PackName => packName;
    public bool IsUnLock { get; set; }

    public string AttributeName => (uint)fellowType < (uint)whom.Length
        ? $"{KeywordsMgr.T(whom[fellowType])}: {EquipAttributeDate.GetAttrName(attType)}" : EquipAttributeDate.GetAttrName(attType);
    public string AttributeValue => Amount(attType, attValueType, attValue);
    public string Des => $"{AttributeName} {AttributeValue}";
    public string GetShortDes() => $"{EquipAttributeDate.GetAttrName(attType)} {AttributeValue}";

    /// <summary>The same gift with another value.</summary>
    internal ShipAttributeData Worth(int value) => new(id, level, fellowType, attType, attValueType, value, icon, packName);

    /// <summary>As pages tell it: shares are stored in ten-thousandths, flat values of percent attributes in 1/800.</summary>
    internal static string Amount(int attribute, int kind, int value) => kind switch
    {
        1 => $"+{value / 100f:G7}%",
        0 => EquipAttributeDate.IsPercent(attribute) ? $"+{value * 0.125f:G7}%" : $"+{value}",
        _ => "",
    };
}
