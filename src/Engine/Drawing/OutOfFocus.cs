namespace Velmora.Engine;

/// <summary>While it is switched on, the scenes behind all pages lie out of focus.</summary>
public sealed class OutOfFocus : Component
{
    protected override void OnEnabled() => World.Drawing.OutOfFocus++;
    protected override void OnDisabled() => World.Drawing.OutOfFocus--;
}
