namespace Velmora.Tables;

// What game masters are told of their orders: new totals.

public sealed partial class MasterPurse
{
    [At(0)] public int Gulls;
    [At(1)] public int Glints;
    [At(2)] public int Wind;
    [At(3)] public int Oil;
}

public sealed partial class MasterHero
{
    [At(0)] public int Hero;
    [At(1, 0)] public int Level;
    [At(1, 1)] public int Exp;
    [At(1, 2)] public int Star;
    [At(1, 3)] public int Quality;
    /// <summary>Levels of his first skill and of his last.</summary>
    [At(1, 4, 0)] public int FirstSkill;
    [At(1, 4, 1)] public int LastSkill;
}

public sealed partial class MasterLevel
{
    [At(0)] public int Exp;
    [At(1)] public int Level;
}

public sealed partial class MasterPatron
{
    [At(0)] public int Glints;
    [At(1)] public int Level;
}
