namespace Velmora.Game;

/// <summary>The ways in which numbers fly: those that end in 1 drift to the left.</summary>
public enum NumberFlight { UIBattleHitNumber, UIBattleHitNumber1, UIBattleCritNumber, UIBattleCritNumber1, UIBattleTreatNumber }

/// <summary>Lets a number rise, drift, swell and fade each time it is shown.</summary>
public sealed class UIBattleNumber : Component
{
    /// <summary>Keys of time in seconds and value. Between the two of alpha it fades.</summary>
    sealed record Curves(float Start, (float, float) Fade, (float Time, float Value)[] X, (float Time, float Value)[] Y,
        (float Time, float Value)[] Scale);

    static readonly (float, float)[] hitUp = [(0, 0), (20 / 24f, 199)], hitScale = [(0, 0.2f), (1 / 24f, 0.85f), (17 / 24f, 0.5f)];
    static readonly (float, float)[] critUp = [(0.25f, 0), (7 / 24f, 2.51f), (8 / 24f, 0), (0.5f, 62.92f), (0.75f, 169.63f), (1, 202.5f)];
    static readonly (float, float)[] critScale = [(0, 0.5f), (1 / 24f, 1.8f), (0.25f, 1.8f), (8 / 24f, 1.2f), (1, 0.85f)];
    static readonly Curves[] all =
    [
        new(0.2f, (10 / 24f, 0.75f), [(0, 0), (0.125f, 2.37f), (0.25f, 5.85f), (0.375f, 12.15f), (0.5f, 22.95f), (0.625f, 39.96f),
            (0.75f, 64.87f), (20 / 24f, 86.7f)], hitUp, hitScale),
        new(0.2f, (10 / 24f, 0.75f), [(0, 0), (0.125f, 0.58f), (0.25f, -2.85f), (0.375f, -10.66f), (0.5f, -23.22f), (0.625f, -42),
            (0.75f, -66.63f), (20 / 24f, -86.7f)], hitUp, hitScale),
        new(0.2f, (21 / 24f, 1), [(0.25f, 0), (7 / 24f, 1.21f), (8 / 24f, 0), (1, 116.8f)], critUp, critScale),
        new(0.2f, (21 / 24f, 1),
            [(0.25f, 0), (7 / 24f, 1.21f), (8 / 24f, 0), (10 / 24f, 4.03f), (0.5f, -1.82f), (1, -116.8f)], critUp, critScale),
        new(0.5f, (0.5166667f, 0.75f), [(0, 0)], [(0, 0), (0.75f, 150)], [(0, 0.5f), (4 / 24f, 0.85f), (0.2f, 0.87f), (0.25f, 0.85f)]),
    ];

    float elapsed;

    public NumberFlight Flight { get; set; }
    public bool UnscaleTime { get; set; }

    protected override void OnEnabled()
    {
        elapsed = 0;
        Show(all[(int)Flight].Start);
    }

    protected override void OnFrame()
    {
        // The first picture has a size of its own.
        Show(elapsed > 0 ? At(all[(int)Flight].Scale) : all[(int)Flight].Start);
        elapsed += UnscaleTime ? Clock.RealDelta : Clock.Delta;
    }

    void Show(float scale)
    {
        var (fades, gone) = all[(int)Flight].Fade;
        Node.Need<Group>().Alpha = 1 - BattleMath.Clamp01((elapsed - fades) / (gone - fades));
        Node.NeedBox().Place = new(At(all[(int)Flight].X), At(all[(int)Flight].Y));
        Node.LocalScale = new(scale, scale, 1);
    }

    float At((float Time, float Value)[] keys)
    {
        var next = Array.FindIndex(keys, key => key.Time > elapsed);
        if (next <= 0) return next < 0 ? keys[^1].Value : keys[0].Value;
        var (from, to) = (keys[next - 1], keys[next]);
        return BattleMath.Lerp(from.Value, to.Value, (elapsed - from.Time) / (to.Time - from.Time));
    }
}
