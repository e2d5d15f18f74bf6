namespace Velmora.Game;

/// <summary>
/// A glass ball with as much in it as somebody has of something: its parts are Mask,
/// which hides what is above the liquid, and ImgLevel, its surface.
/// </summary>
public static class LiquidBall
{
    const float height = 120, radius = 62.5f;

    /// <param name="range">From 0 to 1.</param>
    public static void Fill(Node? ball, float range)
    {
        if (!ball.IsAlive()) return;
        range = float.IsNaN(range) ? 0 : Math.Clamp(range, 0, 1);
        ball.Find("Mask")?.NeedBox().Height = range * height;
        if (ball.Find("ImgLevel")?.NeedBox() is not { } surface) return;
        // The surface is as wide as the ball at this height, and seen from further above the nearer it is to the middle.
        var near = Math.Min(range, 1 - range);
        surface.Size = new(2 * MathF.Sqrt(MathF.Max(0, radius * radius - MathF.Pow(2 * radius * (0.5f - near), 2))), near * height);
        surface.Place = new(0, range * 100 + 10);
    }
}
