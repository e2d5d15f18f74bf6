namespace Velmora.Game;

/// <summary>Shines as brightly as the lamps of the scene are lit.</summary>
public sealed class NightLight : Component
{
    const float night = 3;
    float own;

    /// <summary>How strong they are when it begins: 1 by day, 3 at night.</summary>
    public float From { get; set; } = 1.7f;

    protected override void OnCreated() => own = Node.Get<Board>()?.Colour.A ?? 0;
    protected override void OnFrame()
    {
        if (Node.Get<Board>() is not { } board) return;
        board.Colour = board.Colour with { A = own * Math.Clamp((World.Drawing.Air.Lamps - From) / (night - From), 0, 1) };
    }
}
