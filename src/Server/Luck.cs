namespace Velmora.Server;

/// <summary>What chance picks: <c>Random.Shared.Pick(prizes, prize => prize.Rate)</c>.</summary>
static class Luck
{
    public static T Pick<T>(this Random random, IReadOnlyList<T> from) => from[random.Next(from.Count)];

    /// <param name="share">How often each comes, compared with the others.</param>
    public static T Pick<T>(this Random random, IReadOnlyList<T> from, Func<T, int> share)
    {
        var luck = random.Next(from.Sum(share));
        return from.First(thing => (luck -= share(thing)) < 0);
    }
}
