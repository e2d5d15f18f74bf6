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
        if (own is not null && around is { IsAlive: true, Enabled: true }) (own.Override, own.SortOrder) = (true, around.Order + orderBaseOnParentCanvas);
    }
}

/// <summary>Keeps a renderer above that of another object.</summary>
public sealed class SyncRenderSortingOrder : Component
{
    public Node? syncWith { get; set; }
    public int orderDiff { get; set; }
    protected override void OnLate() { if (Node.Get<Renderer>() is { } own && syncWith.IfAlive()?.Get<Renderer>() is { } his) own.Order = his.Order + orderDiff; }
}

/// <summary>Gives the renderer beside it a fixed order.</summary>
public sealed class SetRenderSortingOrder : Component
{
    public int order { get; set; }
    protected override void OnStart() => Node.Get<Renderer>()?.Order = order;
}

/// <summary>Carried by effects that always lie one above the surface in which they are shown.</summary>
public sealed class UIEffectSyncSortingOrder : Component
{
    protected override void OnEnabled() => Later(0.1f, () =>
    {
        if (Node.Above<Surface>() is { } surface) foreach (var particles in Node.Below<Particles>()) particles.Order = surface.Order + 1;
    });
}
