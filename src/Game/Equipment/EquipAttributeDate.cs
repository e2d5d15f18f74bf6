namespace Velmora.Game;

/// <summary>One number for each attribute. Tables state the percent attributes in 1/800.</summary>
[Scripted]
public sealed class EquipAttributeDate : IDisposable
{
    public const float Factor = 800;

    static readonly string[] names =
    [
        "Power", "Agility", "Intelligence", "Life", "Attack", "MagicAttack", "Defense", "MagicDefense", "ArmorPenetration", "Crit", "MagicCrit", "CritResistance",
        "Dodge", "Accuracy", "Lifesteal", "Heal", "Counter", "ManaRegeneration", "RageRegeneration", "SkillLvUp", "MagicPenetration", "Physique", "Perception",
    ];

    readonly float[] values = new float[names.Length];

    /// <summary>Crit, magic crit, crit resistance, dodge, accuracy, heal and counter are shares; lifesteal is none.</summary>
    public static bool IsPercent(int id) => (uint)id <= 17 && (0x37c00 >> id & 1) != 0;
    static bool Known(int id) => id >= 1 && id <= names.Length;

    public void SetAttr(int id, int value) { if (Known(id)) values[id - 1] = IsPercent(id) ? value / Factor : value; }
    public float GetAttrVal(int id) => Known(id) ? values[id - 1] : 0;
    /// <summary>As pages show it.</summary>
    public void GetAttr(int id, out float value, out string Des, out string fill) =>
        (value, Des, fill) = (GetAttrVal(id) * (IsPercent(id) ? 100 : 1), GetAttrName(id), IsPercent(id) ? "%" : "");

    public static string GetAttrName(int id) => Known(id) ? KeywordsMgr.T("MSG_PLAYERACTOR_" + names[id - 1]) : "";

    public void Dispose() { }
}
