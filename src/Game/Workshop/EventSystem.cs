namespace Velmora.Game;

/// <summary>The pages get touches while it is active. Panels of tools always do.</summary>
sealed class EventSystem : Component
{
    protected override void OnEnabled() => World.Interface.Pointer.Lowest = int.MinValue;
    protected override void OnDisabled() => World.Interface.Pointer.Lowest = ToolPanel.Order;
    protected override void OnDestroyed() => World.Interface.Pointer.Lowest = int.MinValue;
}
