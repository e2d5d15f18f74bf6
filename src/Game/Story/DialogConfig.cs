namespace Velmora.Game;

/// <summary>Where people stand while they talk, and how quickly they get there.</summary>
public sealed record DialogConfig
{
    /// <summary>Their places, for one to three at a side; the last one stands in front.</summary>
    public float[][] Places { get; init; } = [[-90], [-255, 50], [-305, -160, 75]];
    /// <summary>How far several people step back together while the other side talks.</summary>
    public float ListeningAside { get; init; } = 55;
    public float SideTranslateTime { get; init; } = 0.3f;
    public float RoleTranslateTime { get; init; } = 0.25f;
    public float SideTalkingScale { get; init; } = 1;
    public float SideNoTalkingScale { get; init; } = 0.97f;
    public float RoleTalkingScale { get; init; } = 1;
    public float RoleNoTalkingScale { get; init; } = 0.9f;
    public Colour RoleNoTalkingColor { get; init; } = new(0.62f, 0.66f, 0.74f);
    public float BubblePositionY { get; init; } = 385;
    public float TheaterBubblePositionY { get; init; } = 680;
    public float BubblePopupTime { get; init; } = 0.15f;
    public float BubbleCloseTime { get; init; } = 0.1f;
    /// <summary>Seconds after which the next line comes by itself; 0 for a touch.</summary>
    public float autoNextTime { get; init; }
}
