namespace Velmora.Game;

/// <summary>Shines as brightly as the lamps of the scene are lit.</summary>
public sealed class NightLight : Component
{
    const float night = 3, veils = 0.3f;
    float own, seen = 1;

    /// <summary>How strong they are when it begins: 1 by day, 3 at night.</summary>
    public float From { get; set; } = 1.7f;
    /// <summary>It hangs above the clouds.</summary>
    public bool Sky { get; set; }

    protected override void OnCreated()
    {
        if (Node.Get<Board>() is not { } board) return;
        own = board.Colour.A;
        // It may be drawn before its first frame.
        board.Colour = board.Colour with { A = 0 };
    }
    protected override void OnFrame()
    {
        if (Node.Get<Board>() is not { } board) return;
        var free = Sky ? 1 - (SceneSetting.Instance?.Clouds ?? 0) : 1;
        seen += (free * free - seen) * MathF.Min(Clock.Delta * veils, 1);
        board.Colour = board.Colour with { A = own * seen * Math.Clamp((World.Drawing.Air.Lamps - From) / (night - From), 0, 1) };
    }
}
