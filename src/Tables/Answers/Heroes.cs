namespace Velmora.Tables;

// Answers about the growth of heroes.

/// <summary>A hero was made of souls.</summary>
public sealed partial class HeroJoined
{
    [At(0, 1, 0)] public int Level;
    [At(0, 1, 1)] public int Exp;
    [At(0, 1, 2)] public int Star;
    [At(0, 1, 3)] public int Quality;
    [At(0, 1, 4)] public int[] Skills = [];
    [At(1)] public ProtoItemInfo[] Changes = [];
}

public sealed partial class HeroStar
{
    [At(0)] public ProtoItemInfo Souls;
    [At(1)] public int Star;
    [At(2)] public int Gulls;
}

public sealed partial class HeroQuality
{
    [At(1)] public int Quality;
    [At(2)] public ProtoItemInfo[] Changes = [];
}

/// <summary>Tales were told to a hero.</summary>
public sealed partial class HeroLearned
{
    [At(0)] public int Level;
    [At(1)] public int Exp;
    [At(2)] public ProtoItemInfo[] Changes = [];
}

/// <summary>The same for as many tales as it takes, a place further on.</summary>
public sealed partial class HeroLearnedMuch
{
    [At(1)] public int Level;
    [At(2)] public int Exp;
    [At(3)] public ProtoItemInfo[] Changes = [];
}

public sealed partial class HeroSkills
{
    [At(0)] public int[] Levels = [];
    [At(1)] public ProtoItemInfo[] Changes = [];
    /// <summary>Skill points that are left, and since when the next one grows.</summary>
    [At(2)] public int Points;
    [At(3)] public long Since;
}

public sealed partial class SkillPointsBought
{
    [At(0)] public int Points;
    [At(1)] public int Glints;
}

/// <summary>Either part may be missing.</summary>
public sealed partial class HeroInspired
{
    [At(0, Optional = true)] public HeroPotential[] Grown = [];
    [At(1, Optional = true)] public ProtoItemInfo[] Changes = [];
}

public sealed partial class HeroPotential
{
    [At(0)] public int Attribute;
    [At(1)] public int Value;
    [At(2)] public int Lucky;
}

/// <summary>What a reset would give back: a share for nothing, or all of it.</summary>
public sealed partial class HeroRefund
{
    [At(0)] public ProtoItemInfo[] Share = [];
    [At(1)] public ProtoItemInfo[] All = [];
    [At(2)] public int Price;
}

public sealed partial class HeroReset
{
    [At(0)] public ProtoItemInfo[] Changes = [];
    /// <summary>Once it was paid for, and before anything came back.</summary>
    [At(1)] public int Glints;
}

public sealed partial class ProtoAdjutantLevelUp : ProtoBase
{
    [At(0)] public int level;
    /// <summary>New totals of what was paid.</summary>
    [At(1)] public ProtoItemInfo[] items = [];
}

/// <summary>The points that skills cost.</summary>
public sealed partial class SkillPointState
{
    /// <summary>Since when the next one grows.</summary>
    [At(0)] public long Since;
    /// <summary>How often some were bought, and when.</summary>
    [At(1)] public int Bought;
    [At(2)] public long BoughtAt;
    [At(3)] public int Points;
}
