namespace Velmora.Tables;

// Answers about equipment, gems and badges. Pieces are known by their own numbers.

/// <summary>A piece has a new level, or has been refined.</summary>
public sealed partial class GearRaised
{
    [At(0)] public long Piece;
    [At(1)] public int Reached;
    [At(2, Lenient = true)] public ProtoItemInfo[] Changes = [];
}

/// <summary>So has much of what a hero wears.</summary>
public sealed partial class GearAllRaised
{
    [At(0)] public GearStep[] Levels = [];
    [At(1)] public GearStep[] Refines = [];
    [At(2)] public ProtoItemInfo[] Changes = [];
}

public sealed partial class GearStep
{
    [At(0)] public long Piece;
    [At(1)] public int Reached;
}

public sealed partial class GearMelted
{
    [At(0)] public long[] Pieces = [];
    [At(1, Lenient = true)] public ProtoItemInfo[] Changes = [];
}

/// <summary>A piece was made of scrolls.</summary>
public sealed partial class GearMade
{
    [At(0, Optional = true, Lenient = true)] public ProtoItemInfo[] Paid = [];
    [At(1, 0)] public long Piece;
    [At(1, 1)] public int Item;
}

public sealed partial class ProtoCrystalCombine : ProtoBase
{
    /// <summary>What was made, and what it took.</summary>
    [At(0)] public ProtoItemInfo[] target_items = [];
    [At(1)] public ProtoItemInfo[] items = [];
}

public sealed partial class ProtoEquipBreakthrough : ProtoBase
{
    [At(0)] public long instanceID;
    [At(1)] public int breakthroughLevel;
    [At(2)] public ProtoItemInfo[] items = [];
}

public sealed partial class ProtoEquipEnchant : ProtoBase
{
    [At(0)] public long instanceID;
    [At(1)] public int enchantCount;
    /// <summary>[[crystal, count] …]</summary>
    [At(2)] public JsonValue useCrystalInfo = JsonValue.Null;
    [At(3)] public ProtoItemInfo[] items = [];
}

public sealed partial class ProtoEquipReset : ProtoBase
{
    [At(0)] public long instanceID;
    /// <summary>What the reset has cost, and what it has brought back.</summary>
    [At(1)] public ProtoItemInfo[] costItems = [];
    [At(2)] public ProtoItemInfo[] items = [];
}

public sealed partial class GemRaised
{
    [At(0)] public ProtoItemInfo[] Changes = [];
    [At(1)] public int Level;
}

public sealed partial class GemMade
{
    [At(0)] public long Gem;
    [At(1)] public int Item;
}

/// <summary>What went into a gem has come back.</summary>
public sealed partial class GemReset
{
    [At(0)] public ProtoItemInfo[] Changes = [];
    [At(1)] public GemMade[] Gems = [];
}

/// <summary>A gem was made of its parts.</summary>
public sealed partial class GemCombined
{
    /// <summary>All that are left.</summary>
    [At(0)] public GemPart[] Parts = [];
    [At(1)] public GemMade[] Gems = [];
}

/// <summary>By how much both attributes would change.</summary>
public sealed partial class GemBlessed
{
    [At(0)] public ProtoItemInfo[] Changes = [];
    [At(1)] public int Main;
    [At(2)] public int Fight;
    /// <summary>How often it has been blessed. As it was when it isn't told.</summary>
    [At(3)] public int? Blessings;
}

public sealed partial class GemBlessings
{
    [At(0)] public int Main;
    [At(1)] public int Fight;
}

/// <summary>What a box held.</summary>
public sealed partial class ProtoTreasureLottery : ProtoBase
{
    [At(0)] public ProtoItemInfo[] items = [];
    [At(1, 0)] public int freeLeft;
    [At(1, 1)] public long lastFreeTime;
    [At(2)] public int credits;
    [At(3)] public int treasureCoin;
    protected override JsonValue Today(JsonValue payload) => OlderReplies.ItemsAt(0, payload);
}

/// <summary>A badge was made or changed, and what else has changed with it.</summary>
public sealed partial class ProtoBadgeChange : ProtoBase
{
    [At(0)] public ProtoItemInfo target_badge;
    [At(1)] public ProtoItemInfo[] modify_items = [];
}

/// <summary>What a badge came apart into, and what that has cost.</summary>
public sealed partial class ProtoBadgeReborn : ProtoBase
{
    [At(0)] public ProtoItemInfo[] items = [];
    [At(1)] public ProtoItemInfo[] consume_items = [];
}

/// <summary>What a hero wears now; nothing but 0 for no badge.</summary>
public sealed partial class BadgeWorn
{
    [At(0)] public int Badge;
    [At(1)] public int Hero;
    [At(2)] public int Star;
    [At(3)] public int Level;
    [At(4)] public int Enchantment;
}

/// <summary>The boxes in which gems lie.</summary>
public sealed partial class GemBox
{
    [At(0)] public int Opened;
    /// <summary>Free ones that are left today, and when the last one was taken.</summary>
    [At(1)] public int Free;
    [At(2)] public long Since;
}
