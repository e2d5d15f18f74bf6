namespace Velmora.Game;

/// <summary>
/// A refusal is told once. While a refused answer goes round, its listeners may say it in their own words; the general text of its code
/// comes only when nobody has, and never twice.
/// </summary>
sealed class Refused
{
    static Refused? current;
    int code;
    bool said, told;

    /// <summary>Lets everybody who waits for an answer hear its code.</summary>
    public static void Pass(int code, Action tell)
    {
        var before = current;
        current = code == 0 ? null : new() { code = code };
        try { tell(); }
        finally { current = before; }
    }

    /// <summary>The player reads something about it.</summary>
    public static void Say() => current?.said = true;

    /// <summary>Whether the general text of a code is still to be told.</summary>
    /// <param name="passing">It passes by; one that asks for an answer is told in any case.</param>
    public static bool Due(int code, bool passing)
    {
        if (current is not { } refused || refused.code != code) return true;
        if (refused.told || refused.said && passing) return false;
        return refused.told = true;
    }
}
