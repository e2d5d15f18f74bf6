namespace Velmora.Game;

/// <summary>Lies behind a window that is part of a page, and lifts it over the rest of the page, which then is out of focus too.</summary>
public sealed class WindowInPage : Component
{
    protected override void OnStart()
    {
        // A page has its surface already, around itself or of its own.
        if (Node.Parent is not { } window || window.Get<Surface>() is not null || window.Parent?.Get<Surface>() is not null) return;
        var order = window.Need<SyncCanvasOrderWithParent>();
        (order.orderBaseOnParentCanvas, order.autoEnableGraphicRayCaster) = (2, true);
    }
}
