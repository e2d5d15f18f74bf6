namespace Velmora.Game;

/// <summary>The view of a battle on the player's own table. No device has it, so its switches stay hidden.</summary>
[Scripted]
public sealed class ArHelper
{
    public static ArHelper Instance { get; private set; } = new();
    public static void Dispose() => Instance = new();

    public bool EnableAr { get; set; }
    public bool IsSupport => false;
    public bool IsShowGround { get; set; } = true;
    public bool LockFieldToCamera { get; set; }
    public bool IsLoading => false;
    public void InitArUI(UIBasePage? page, Node? go) { if (page is not null) go.IfAlive()?.Active = false; }
}
