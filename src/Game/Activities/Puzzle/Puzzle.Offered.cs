namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class UrsinaCard
{
    public int LastRequestCheckRound => last.Round;
    public int[]? SelectValidNums() => SelectValidIndices() is { } places ? [.. places.Select(GetNum)] : null;
}
