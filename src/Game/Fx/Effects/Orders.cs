namespace Velmora.Game;

/// <summary>Keeps a renderer above that of another object.</summary>
public sealed class SyncRenderSortingOrder : Component
{
    public Node? syncWith { get; set; }
    public int orderDiff { get; set; }
    protected override void OnLate()
    {
        if (Node.Get<Renderer>() is { } own && syncWith.IfAlive()?.Get<Renderer>() is { } his) own.Order = his.Order + orderDiff;
    }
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
