namespace Velmora.Tables;

/// <summary>What it costs to have a sweep of the Far Islands finished at once.</summary>
public static class SweepPrice
{
    const float minute = 60;

    /// <summary>
    /// By the minutes that are left. Client and server must come to the same glint, so each step is rounded to single precision.
    /// </summary>
    public static int Of(int whole, int left, int total)
    {
        float minutes = MathF.Ceiling(left / minute), all = MathF.Ceiling(total / minute), share = minutes / all;
        return (int)MathF.Ceiling(whole * share);
    }
}
