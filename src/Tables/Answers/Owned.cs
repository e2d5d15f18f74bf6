namespace Velmora.Tables;

// What a captain owns piece by piece, as it is kept and as it is told. Numbers are the server's own.

public sealed partial class HeroRecord
{
    [At(0)] public int Hero;
    [At(1)] public int Exp;
    [At(2)] public int Level;
    [At(3)] public int Star;
    [At(4)] public int Angle;
    [At(5)] public int Quality;
    /// <summary>In the order of the sequence.</summary>
    [At(6)] public int[] Skills = [];
    /// <summary>Attribute and value.</summary>
    [At(7, Optional = true)] public int[][] Potential = [];
    /// <summary>Partners of the bonds that are active.</summary>
    [At(8, Optional = true)] public int[] Bonds = [];
}

public sealed partial class GearRecord
{
    [At(0)] public long Number;
    [At(1)] public int Item;
    [At(2)] public int Wearer;
    [At(3)] public int Level;
    [At(4)] public int Refines;
    [At(5, AsNumber = true)] public bool IsLocked;
    [At(8, Optional = true)] public int Breakthroughs;
    /// <summary>How many crystals are in it, and which: [[crystal, count] …]. The last three may be missing.</summary>
    [At(9, Optional = true)] public int Imbued;
    [At(10, Optional = true)] public JsonValue Crystals = [];
}

public sealed partial class GemRecord
{
    [At(0)] public long Number;
    [At(1)] public int Item;
    [At(3)] public int Level;
    /// <summary>What blessings have added to both attributes, and how many there were.</summary>
    [At(4, 0)] public int Main;
    [At(4, 1)] public int Fight;
    [At(4, 2)] public int Blessings;
}

/// <summary>So many of a part of a gem.</summary>
public sealed partial class GemPart
{
    [At(0)] public int Part;
    [At(1)] public int Count;
}

public sealed partial class ShipRecord
{
    [At(0)] public int Number;
    [At(1)] public int Item;
    [At(2)] public string Name = "";
    /// <summary>The captain sails her.</summary>
    [At(3, AsNumber = true)] public bool Sails;
    [At(4)] public int Stars;
    [At(5)] public ShipPartRecord[] Parts = [];
    [At(6)] public ShipSkillRecord[]? Skills;
}

public sealed partial class ShipPartRecord
{
    [At(0)] public int Part;
    [At(1, 0)] public int Level;
    [At(1, 1, Optional = true)] public int Quality = 1;
}

public sealed partial class ShipSkillRecord
{
    [At(0)] public int Skill;
    [At(1)] public int Level;
}

/// <summary>A line-up; what is worn belongs to its places.</summary>
public sealed partial class LineUp
{
    [At(0)] public int Number;
    [At(1)] public string Name = "";
    [At(2, AsNumber = true)] public bool Sails;
    [At(3)] public LineUpPlace[] Places = [];
}

public sealed partial class LineUpPlace
{
    [At(0)] public int Hero;
    [At(1, AsNumber = true)] public bool Leads;
    /// <summary>Pieces by their numbers, and their items.</summary>
    [At(2)] public long[] Equipment = [];
    [At(3)] public int[] EquipmentItems = [];
    [At(4)] public long[]? Gem;
    [At(5)] public int[]? GemItem;
    /// <summary>Adjutant and level of each cabin.</summary>
    [At(6)] public int[][]? Cabins;
}
