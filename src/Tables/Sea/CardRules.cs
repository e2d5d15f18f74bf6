namespace Velmora.Tables;

/// <summary>
/// The board of sea cards: nine columns, in turn of three and of four cards, and always on to the next column.
/// Server and pages go by the same board.
/// </summary>
public static class CardRules
{
    /// <summary>Where its fights take place.</summary>
    public const int Scene = 950;
    public const int Columns = 9, Cards = 31, Start = 1;
    /// <summary>So many holes sink her, and so often somebody closes them on one board.</summary>
    public const int Hull = 5, Repairs = 3;
    public const int Nothing = 0, Berth = 1, Navy = 2, Rogues = 3, Chance = 4, Special = 5, Chest = 6, Bomb = 7, Boss = 8;

    const int pair = 7, odd = 3;

    /// <summary>From 1 on, as are rows.</summary>
    public static int Column(int card) => card / pair * 2 + (card % pair < odd ? 1 : 2);
    public static int Row(int card) => card % pair + 1 - (card % pair < odd ? 0 : odd);

    public static int At(int column, int row) => (column - 1) / 2 * pair + row - 1 + (column % 2 == 0 ? odd : 0);

    /// <summary>To the two that lie beside it. Even columns begin half a step higher.</summary>
    public static bool Leads(int from, int to)
    {
        if (to is < 0 or >= Cards || Column(to) != Column(from) + 1) return false;
        var down = Row(to) - Row(from);
        return down == 0 || down == (Column(from) % 2 == 1 ? 1 : -1);
    }

    public static bool IsFight(int card) => card is Navy or Rogues or Boss;
    /// <summary>Gulls for each level of the captain.</summary>
    public static int Gulls(int card) => card switch { Navy or Chance => 15, Rogues => 20, Chest => 40, Boss => 80, _ => 0 };
}
