namespace Velmora.Game;

/// <summary>One number for each attribute. Tables state the percent attributes in 1/800.</summary>
[Scripted]
public sealed partial class EquipAttributeDate : IDisposable
{
    public const float Factor = 800;
    internal const int Most = 23;

    static readonly string[] names =
    [
        "Power", "Agility", "Intelligence", "Life", "Attack", "MagicAttack", "Defense", "MagicDefense", "ArmorPenetration", "Crit",
        "MagicCrit", "CritResistance",
        "Dodge", "Accuracy", "Lifesteal", "Heal", "Counter", "ManaRegeneration", "RageRegeneration", "SkillLvUp", "MagicPenetration",
        "Physique", "Perception",
    ];

    readonly float[] values = new float[Most];

    /// <summary>Crit, magic crit, crit resistance, dodge, accuracy, heal and counter are shares; lifesteal is none.</summary>
    public static bool IsPercent(int id) => (uint)id <= 17 && (0x37c00 >> id & 1) != 0;
    internal static bool Known(int id) => id is >= 1 and <= Most;
    /// <summary>A number of the tables as it is reckoned with.</summary>
    internal static float Value(int id, int stated) => IsPercent(id) ? stated / Factor : stated;

    /// <summary>As it is reckoned with; unknown attributes are 0 and stay so.</summary>
    internal float this[int id]
    {
        get => Known(id) ? values[id - 1] : 0;
        set { if (Known(id)) values[id - 1] = value; }
    }

    public void SetAttr(int id, int value) => this[id] = Value(id, value);
    /// <summary>As pages show it.</summary>
    public void GetAttr(int id, out float value, out string Des, out string fill) =>
        (value, Des, fill) = (this[id] * (IsPercent(id) ? 100 : 1), GetAttrName(id), IsPercent(id) ? "%" : "");

    public static string GetAttrName(int id) => Known(id) ? KeywordsMgr.T("MSG_PLAYERACTOR_" + names[id - 1]) : "";

    internal void Clear() => Array.Clear(values);
    public void Dispose() { }
}
