namespace Velmora.Game;

/// <summary>The view of a battle on the player's own table. No device has it, so its switches stay hidden.</summary>
[Scripted]
public sealed partial class ArHelper
{
    public static ArHelper Instance { get; private set; } = new();
    public static void Dispose() => Instance = new();

    public bool IsShowGround { get; set; } = true;
    public bool IsLoading => false;
}
