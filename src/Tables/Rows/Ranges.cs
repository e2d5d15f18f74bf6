namespace Velmora.Tables;

/// <summary>The ranges of lists that earn something: one place or score, or two bounds in either order.</summary>
public static class Ranges
{
    public static bool Holds(this int[] range, int value) => range switch
    {
        [var only] => only == value,
        [var one, var other] => Math.Min(one, other) <= value && value <= Math.Max(one, other),
        _ => false,
    };
}
