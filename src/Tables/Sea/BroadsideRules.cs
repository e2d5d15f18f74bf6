using static Velmora.Tables.Goods;

namespace Velmora.Tables;

/// <summary>What an answered letter brings, and what is believed. Server and pages reckon with the same numbers.</summary>
public static class BroadsideRules
{
    const int plain = 1, purple = 2, orange = 3, timber = 11000, ships = 10;
    const int pieces = (int)EItemType.SHIP_UP_FRAGMENT, plank = (int)EItemID.ShipMaterial, rope = (int)EItemID.ShipMaterial1,
        fitting = (int)EItemID.ShipMaterial2;

    /// <summary>Seconds below which nobody has won with cannons, or with a crew after them.</summary>
    public const int LeastDuel = 15, LeastFight = 4;
    /// <summary>A duel that settles nothing lasts as long as duels do.</summary>
    public const int LeastUndecided = 40;
    /// <summary>Chests of a beaten captain.</summary>
    public const int Chests = 4;

    /// <summary>Every captain has timber of another ship aboard.</summary>
    public static int Timber(ShipActivityTable letter) => timber + 1 + letter.id % ships;

    public static IEnumerable<ItemData> Prize(ShipActivityTable letter, int captainLevel)
    {
        yield return Item(currency, renown, 50 + 2 * captainLevel);
        yield return Item(consumable, plank, letter.Quality switch { plain => 3, purple => 5, _ => 8 });
        if (letter.Quality >= purple) yield return Item(consumable, rope, letter.Quality == purple ? 2 : 4);
        if (letter.Quality >= orange) yield return Item(consumable, fitting, 3);
        yield return Item(pieces, Timber(letter), letter.Quality switch { plain => 1, purple => 2, _ => 5 });
    }

    /// <summary>One thing out of a chest; luck runs from 0 to below 1.</summary>
    public static ItemData Found(ShipActivityTable letter, double luck) => luck switch
    {
        < 0.3 => Item(consumable, plank, 4 * letter.Quality),
        < 0.55 => Item(consumable, rope, 2 * letter.Quality),
        < 0.7 => Item(consumable, fitting, letter.Quality),
        < 0.9 => Item(pieces, Timber(letter), 2 * letter.Quality),
        _ => Item(currency, renown, 100 * letter.Quality),
    };
    /// <summary>Everything that may be in one.</summary>
    public static int[] ChestGifts(int timberItem) => [plank, rope, fitting, timberItem, renown];

    static ItemData Item(int type, int id, int count) => new(id, type, count);
}
