namespace Velmora.Game;

/// <summary>The chance of one battle: the Mersenne Twister MT19937. How its words become numbers is a rule of the battle.</summary>
public sealed class BattleRandom
{
    const int size = 624, middle = 397;

    readonly uint[] state = new uint[size];
    int next = size;

    public BattleRandom(int seed)
    {
        state[0] = (uint)seed;
        for (var i = 1u; i < size; i++) state[i] = 1812433253 * (state[i - 1] ^ state[i - 1] >> 30) + i;
    }

    public uint NextWord()
    {
        if (next == size) Refill();
        var word = state[next++];
        word ^= word >> 11;
        word ^= word << 7 & 0x9D2C5680;
        word ^= word << 15 & 0xEFC60000;
        return word ^ word >> 18;
    }

    void Refill()
    {
        for (var i = 0; i < size; i++)
        {
            var pair = state[i] & 0x80000000 | state[(i + 1) % size] & 0x7FFFFFFF;
            state[i] = state[(i + middle) % size] ^ pair >> 1 ^ ((pair & 1) == 0 ? 0 : 0x9908B0DF);
        }
        next = 0;
    }

    /// <summary>From 0 to below 1, or to 1 itself. Takes two words.</summary>
    public double NextShare(bool includeOne = false)
    {
        uint high = NextWord() >> 5, low = NextWord() >> 6;
        return (high * 67108864.0 + low) * (includeOne ? 1 / 9007199254740991.0 : 1 / 9007199254740992.0);
    }

    /// <summary>From lo to hi, both included. A single possible value takes no word.</summary>
    public int NextInt(int lo, int hi)
    {
        if (hi < lo) throw new ArgumentOutOfRangeException(nameof(hi), $"nothing lies between {lo} and {hi}");
        var span = checked(hi - lo);
        return span == 0 ? lo : lo + (int)(NextShare() * (span + 1.0));
    }
}
