namespace Velmora.Game;

/// <summary>Shows some objects and hides them a while later.</summary>
public sealed class AutoHideObjects : Component
{
    public Node[] hideObjects { get; set; } = [];
    /// <summary>In seconds.</summary>
    public float delayTime { get; set; }

    protected override void OnEnabled()
    {
        Show(true);
        StopRoutines();
        Later(delayTime, () => Show(false));
    }
    void Show(bool on) { foreach (var node in hideObjects) node.IfAlive()?.Active = on; }
}
