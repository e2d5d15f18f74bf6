namespace Velmora.Tables;

/// <summary>Names of captains, and the made-up ones who keep the real ones of a harbour company. Nobody else there bears theirs.</summary>
public static class CompanyRules
{
    public const int Captains = 200;
    /// <summary>Letters of a captain's name.</summary>
    public const int LongestName = 7;
    // Has no divisor in common with the number of names.
    const int initials = 23;
    /// <summary>Letters of a line in the chat.</summary>
    public const int LongestLine = 40;
    /// <summary>A letter that somebody has written by hand is kept for so long.</summary>
    public const int LetterHours = 30 * 24;

    public static string NameOf(DataTableMgr tables, int harbour, int captain) => First(tables, captain * 7 + harbour);
    /// <summary>Of somebody who is met on a ladder or at sea alone. There are more of them than first names.</summary>
    public static string Name(DataTableMgr tables, int number) => $"{First(tables, number)} {(char)('A' + number % initials)}.";
    static string First(DataTableMgr tables, int number) =>
        Joined([.. tables.Rows<RandNameTable>().Select(row => row.NameList)], number);

    // Neighbours in number share neither half.
    public static string Joined(string?[]?[] names, int number) => names.Length == 0 ? $"{number}"
        : names[number % names.Length]?[0] + names[(number / names.Length + number * 3) % names.Length]?[1];

    public static bool HasName(DataTableMgr tables, int harbour, string name) =>
        Enumerable.Range(1, Captains).Any(captain => NameOf(tables, harbour, captain).Equals(name, StringComparison.OrdinalIgnoreCase));
}
