namespace Velmora.Tables;

/// <summary>How far the captain's trade voyage has come.</summary>
public sealed partial class TradeStatus
{
    [At(0)] public int State;
    [At(1)] public int VoyagesLeft;
    /// <summary>A <see cref="TradeQuay"/> at home, a <see cref="TradePort"/> on an island, a <see cref="TradeVoyage"/> at sea.</summary>
    [At(2)] public JsonValue Detail = [];
}

/// <summary>What can be loaded at home.</summary>
public sealed partial class TradeQuay
{
    [At(0)] public TradeLot[] Offer = [];
    /// <summary>How often more of it was looked for, and how often all of it.</summary>
    [At(1)] public int Looks;
    [At(2)] public int BestLooks;
}

/// <summary>So many of one kind of goods.</summary>
public sealed partial class TradeLot
{
    [At(1)] public int Goods;
    [At(2)] public int Count;
}

/// <summary>The same in the hold at sea.</summary>
public sealed partial class TradeCargo
{
    [At(0)] public int Goods;
    [At(1)] public int Count;
}

public partial class TradeMarketInfo
{
    [At(0)] public TradeGoods[] OnSale = [];
    [At(1)] public TradeGoods[] Hold = [];
    [At(2)] public int Chits;
}

public sealed partial class TradeGoods
{
    [At(0)] public int Goods;
    [At(1)] public int Count;
    /// <summary>What this port thinks of it, in 1/10000 of the usual price.</summary>
    [At(2)] public int Factor;
    /// <summary>The port where it was bought.</summary>
    [At(3)] public int Bought;
}

public sealed partial class TradePort : TradeMarketInfo
{
    [At(3)] public int Ship;
    [At(6)] public TradeHelper? Helper;
    [At(7)] public int RobberiesLeft;
}

/// <summary>Who comes along instead of the captain.</summary>
public sealed partial class TradeHelper
{
    [At(0, AsNumber = true)] public bool IsHelper = true;
    [At(1)] public int Player;
    [At(2)] public string Name = "";
    [At(3)] public int Power;
    [At(4)] public int Level;
    [At(5)] public int Portrait;
}

public sealed partial class TradeVoyage
{
    [At(0)] public TradeShip[] Others = [];
    [At(1)] public int Ship;
    [At(2)] public TradeCargo[] Hold = [];
    [At(3)] public int Chits;
    /// <summary>One list for each voyage of the day.</summary>
    [At(5)] public TradeRobbery[][] Robberies = [];
    [At(6)] public TradeLuck[][] Luck = [];
    [At(7)] public long Since;
    [At(8)] public TradeHelper? Helper;
    [At(9)] public int RobberiesLeft;
}

/// <summary>The ship has left.</summary>
public sealed partial class TradeLeft
{
    [At(0)] public TradeShip[] Others = [];
    /// <summary>What this leg has in store, if anything.</summary>
    [At(1)] public int[] Luck = [];
    [At(2)] public TradeRobbery[][] Robberies = [];
    /// <summary>What was met before.</summary>
    [At(3)] public TradeLuck[][] Met = [];
    [At(4)] public int RobberiesLeft;
}

/// <summary>Somebody else's trade ship, known by her player.</summary>
public sealed partial class TradeShip
{
    [At(0)] public int Player;
    [At(1)] public int Ship;
    [At(2)] public int Level;
    [At(3)] public TradeCargo[] Cargo = [];
    [At(4)] public int Speed;
    [At(5)] public long Since;
    [At(6)] public int RobberiesLeft;
    /// <summary>By the captain who asks.</summary>
    [At(7)] public int RobbedByYou;
    [At(8, AsNumber = true)] public bool HasHelper;
    [At(9)] public int Portrait;
    [At(10)] public string Name = "";
    [At(11)] public int Power;
    [At(12)] public int PlayerLevel;
    [At(13)] public string Guild = "";
}

public sealed partial class TradeRobbery
{
    [At(0)] public long When;
    /// <summary>The captain himself was the robber.</summary>
    [At(1, AsNumber = true)] public bool IsOwn;
    [At(2, AsNumber = true)] public bool Succeeded;
    [At(3)] public string Robber = "";
    [At(4)] public TradeLot[] Won = [];
    [At(5)] public string Victim = "";
    [At(6)] public TradeLot[] Lost = [];
    [At(7, Optional = true, AsNumber = true)] public bool IsRead;
}

/// <summary>Robbers have just come alongside.</summary>
public sealed partial class TradeRobbed
{
    [At(0)] public long When;
    [At(2, AsNumber = true)] public bool Succeeded;
    [At(3)] public string Robber = "";
    [At(4)] public TradeLot[] Lost = [];
    [At(5)] public string Victim = "";
}

/// <summary>The captain has robbed somebody, or tried.</summary>
public sealed partial class TradeLoot
{
    [At(1)] public TradeCargo[] Hold = [];
    [At(2)] public TradeRobbery Robbery = new();
}

public sealed partial class TradeLuck
{
    [At(0)] public long When;
    [At(1)] public int Event;
    [At(2, Optional = true, AsNumber = true)] public bool IsRead;
}

public sealed partial class TradeLooked
{
    [At(0)] public TradeLot[] Offer = [];
    [At(1)] public JsonValue Changes = [];
}

public sealed partial class TradeFriends
{
    [At(0)] public TradeFriend[] OfGuild = [];
    [At(1)] public TradeFriend[] Others = [];
}

public sealed partial class TradeFriend
{
    [At(0)] public int Player;
    [At(1)] public string Name = "";
    [At(2)] public int Power;
    [At(3)] public int Level;
    [At(4)] public int Portrait;
    /// <summary>How often he still comes along today.</summary>
    [At(5)] public int Left;
}

/// <summary>Home again.</summary>
public sealed partial class TradeHome
{
    [At(0, 1)] public int Chits;
    [At(1)] public JsonValue Gains = [];
    [At(2)] public int? VoyagesLeft;
}
