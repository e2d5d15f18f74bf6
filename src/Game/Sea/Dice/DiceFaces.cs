namespace Velmora.Game;

/// <summary>The server says who won; the dice that show it are thrown here. The winner has always at least two more.</summary>
static class DiceFaces
{
    const int most = 6, count = 3;

    /// <summary>The faces of the winner and those of the loser.</summary>
    public static (int[] Winner, int[] Loser) Throw(Random chance)
    {
        var winner = chance.Next(4, most * count);
        return (Split(winner, chance), Split(chance.Next(3, winner - 1), chance));
    }

    /// <summary>The faces of the player and of who sits opposite.</summary>
    public static (int[] Own, int[] Other) Throw(bool won)
    {
        var (winner, loser) = Throw(Random.Shared);
        return won ? (winner, loser) : (loser, winner);
    }

    static int[] Split(int total, Random chance)
    {
        var faces = new int[count];
        for (var i = 0; i < count; i++)
        {
            var least = Math.Max(total - most * (count - 1 - i), 1);
            var limit = Math.Min(total - (count - 1) + i, most);
            faces[i] = chance.Next(least, Math.Max(limit, least));
            total -= faces[i];
        }
        return faces;
    }
}
