namespace Velmora.Tables;

/// <summary>What the server asks of guilds, and their pages know before.</summary>
public static class GuildRules
{
    /// <summary>What it takes to found one: glints, and the level of a patron.</summary>
    public const int Price = 500, Patron = 3;
    /// <summary>Letters of a name, of the notice on the board, and of a letter to everybody.</summary>
    public const int LongestName = 6, LongestNotice = 40, LongestLetter = 60;
    /// <summary>That a guild may write to all its people in a day.</summary>
    public const int MostLetters = 3;
    /// <summary>The lowest level that may be asked of whoever wants to join; higher ones go in fives.</summary>
    public const int LowestLevel = 10;
    /// <summary>How often a captain may help in the yard in a day, and be helped.</summary>
    public const int MostHelp = 6;

    /// <summary>How high a building is with so much given to it.</summary>
    public static int LevelOf(DataTableMgr tables, int building, int given) =>
        tables.GetAllianceBuildLevelTable(building)?.AllianceBuildData.Where(level => level.Value.NeedCostruction <= given)
            .Select(level => level.Key).Append(1).Max() ?? 1;

    /// <summary>Hosts of the Sunken Hall last for so many fights, by the life that is written of them.</summary>
    public static double Fights(double life) => life / 10_000 + 1;

    // Codes of refusals. The first one is that of any document that cannot be read.
    public const int Unreadable = 6, NameTaken = 180, HasOne = 182, NoGuild = 185, Full = 187, TooLow = 188, LeftToday = 189,
        SitsHere = 251, NoAccess = 253, HallOpen = 260, HallGone = 261, Gone = 271, NoMoreLetters = 272;
}

/// <summary>The evenings of the Regatta.</summary>
public static class RegattaRules
{
    /// <summary>The hour at which they sail, and how many guilds.</summary>
    public const int Hour = 20, Guilds = 16;
    /// <summary>Gulls that a bet takes.</summary>
    public const int Stake = 10_000;
    /// <summary>Seconds before the start from which on boats gather, and how long a race lasts.</summary>
    public const int Opens = 1200, Lasts = 1800;
    /// <summary>What sinking a boat brings, and the seconds in which carpenters mend a captain's own.</summary>
    public const int Honour = 30, Mends = 90;
    /// <summary>Where the beaches of the two guilds begin, and how wide they are.</summary>
    public const int LeftShore = -100, RightShore = 900, BeachWide = 450;
    /// <summary>Where crews fight.</summary>
    public const int Scene = 80010;
    // Codes of refusals: the boats are out, and the captain's is among them already.
    public const int Started = 265, AlreadyThere = 515;
}
