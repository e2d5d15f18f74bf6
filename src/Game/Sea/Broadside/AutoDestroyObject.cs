namespace Velmora.Game;

/// <summary>Its node is there for some seconds only.</summary>
public sealed class AutoDestroyObject : Component
{
    public float time { get; set; } = 1;

    protected override void OnFrame() { if ((time -= Clock.Delta) < 0) Node.Destroy(); }
}
