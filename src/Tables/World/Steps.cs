namespace Velmora.Tables;

/// <summary>
/// The Thousand Steps: a hundred landings of the Wick, each with five people and three flags. Server and client count alike.
/// </summary>
public static class Steps
{
    public const int Landings = 100, Flags = 3, Wind = 6, Boss = 10, FirstFloor = 1000;
    /// <summary>Seconds until a broken landing is mended, and what each part of that costs at once.</summary>
    public const int Repair = 1800, Part = 600, PartPrice = 5;
    /// <summary>Seconds until a landing is whole that has been broken since then; 0 for one that never was.</summary>
    public static long Left(long since, long now) => since == 0 ? 0 : Math.Clamp(Repair - (now - since), 0, Repair);
    public static int MendPrice(long left) => (int)((left + Part - 1) / Part) * PartPrice;

    const int firstNpc = 22010000, people = 20, bosses = 10, team = 5;
    const int voucher = (int)EItemID.DRAWCARDSUPPLY;

    /// <summary>What is seen from a landing, and where it is fought: five times it changes on the way up.</summary>
    public static int View(int landing) => Math.Min((landing - 1) / (Landings / Views), Views - 1);
    public const int Views = 5;
    /// <summary>The scene of the first tower is the next one.</summary>
    public const int Scenes = 60000;

    public static int Level(int landing) => 18 + landing / 2;
    /// <summary>Rows of "npc"; whoever leads stands first.</summary>
    public static int[] Foes(int landing) =>
        [.. Enumerable.Range(0, team).Select(place => firstNpc + 100 * (place == 0 && landing % Boss == 0
            ? people + (landing / Boss - 1) % bosses : (landing / team + place * 3) % people) + Level(landing))];

    /// <summary>What one flag brings, once.</summary>
    public static ItemData[] Gifts(int landing) =>
        [new((int)EItemID.GOLD, (int)EItemType.BASE, 800 + 50 * landing), new((int)EItemID.SEA_HEART, (int)EItemType.CONSUMABLE, 1),
            new((int)EItemID.HeroCoin, (int)EItemType.CONSUMABLE, 2)];
    /// <summary>On top for each landing of a boss.</summary>
    public static ItemData[] BossGift(int landing) => landing % Boss == 0 ? [new(voucher, (int)EItemType.CONSUMABLE, 1)] : [];
}
