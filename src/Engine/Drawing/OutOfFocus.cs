namespace Velmora.Engine;

/// <summary>While it is switched on, whatever is drawn before the canvas around it lies out of focus: scenes and pages.</summary>
public sealed class OutOfFocus : Component
{
    protected override void OnEnabled() => World.Drawing.OutOfFocus.Add(this);
    protected override void OnDisabled() => World.Drawing.OutOfFocus.Remove(this);
}
