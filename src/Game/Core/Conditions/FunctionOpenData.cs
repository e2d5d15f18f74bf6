namespace Velmora.Game;

/// <summary>Which functions the player has unlocked.</summary>
public partial class FunctionOpenData;
