namespace Velmora.Game;

/// <summary>The ways that a thing can face, as scripts name them.</summary>
[Scripted]
public static class GoAxis
{
    public const int Forward = 1, Up = 2, Right = 3, InverseForward = 4, InverseUp = 5, InverseRight = 6;
}
