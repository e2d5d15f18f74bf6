using System.Diagnostics.CodeAnalysis;

namespace Velmora.Server;

/// <summary>What chance picks: <c>Luck.Dice.Pick(prizes, prize => prize.Rate)</c>. No rule throws other dice.</summary>
static class Luck
{
    /// <summary>A test may load them, for its own thread.</summary>
    [field: ThreadStatic] [AllowNull] internal static Random Dice { get => field ?? Random.Shared; set; }

    public static T Pick<T>(this Random random, IReadOnlyList<T> from) => from[random.Next(from.Count)];

    /// <param name="share">How often each comes, compared with the others.</param>
    public static T Pick<T>(this Random random, IReadOnlyList<T> from, Func<T, int> share)
    {
        var luck = random.Next(from.Sum(share));
        return from.First(thing => (luck -= share(thing)) < 0);
    }
}
