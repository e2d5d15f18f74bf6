namespace Velmora.Game;

/// <summary>Keeps a surface above the one around it.</summary>
public sealed class SyncCanvasOrderWithParent : Component
{
    public int orderBaseOnParentCanvas { get; set; } = 1;
    /// <summary>Where it has to add a surface, the pointer shall reach it too.</summary>
    public bool autoEnableGraphicRayCaster { get; set; }
    Surface? own, around;

    protected override void OnStart()
    {
        around = Node.Parent?.Above<Surface>();
        if (around is null) return;
        own = Node.Get<Surface>();
        if (own is not null) return;
        own = Node.Add<Surface>();
        if (autoEnableGraphicRayCaster) Node.Need<GraphicRaycaster>();
    }

    protected override void OnLate()
    {
        if (own is not null && around is { IsAlive: true, Enabled: true })
            (own.Override, own.SortOrder) = (true, around.Order + orderBaseOnParentCanvas);
    }
}
