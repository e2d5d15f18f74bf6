namespace Velmora.Game;

/// <summary>An evening of the Regatta.</summary>
/// <param name="Slots">So many places of the bracket meet in one race.</param>
/// <param name="Wins">Who sails has won so many.</param>
/// <param name="FirstGuess">The races of all evenings are numbered through.</param>
sealed record WarRound(DayOfWeek Day, int Slots, int Wins, string Title, string Picture, int Reward, int FirstGuess)
{
    static readonly WarRound[] all =
    [
        new(DayOfWeek.Thursday, 2, 0, "8", "8", 6001, 0), new(DayOfWeek.Friday, 4, 1, "4", "4", 6002, 8),
        new(DayOfWeek.Saturday, 8, 2, "2", "2", 6003, 12), new(DayOfWeek.Sunday, 16, 3, "1", "final", 6004, 14),
    ];

    public static WarRound? Of(DayOfWeek day) => all.FirstOrDefault(round => round.Day == day);
    public static WarRound OfGuess(int number) => all.Last(round => round.FirstGuess <= number);
}
