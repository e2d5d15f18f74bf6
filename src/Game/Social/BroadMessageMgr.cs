namespace Velmora.Game;

/// <summary>The notices that run across the top of the screen.</summary>
[Awaits("the broadcasts")]
public partial class BroadMessageMgr
{
    public static BroadMessageMgr Instance { get; } = new();

    public void StartNotice(JsonValue notice) { }
    public void StartGMNotice(JsonValue notices) { }
}
