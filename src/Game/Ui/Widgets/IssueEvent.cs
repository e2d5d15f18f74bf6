namespace Velmora.Game;

/// <summary>Hands chosen touches of its node on to another one: words beside a switch turn it, too. All others end here.</summary>
public sealed class IssueEvent : Component, IPressed, IClicked, IDragged, IDropped, IWheeled
{
    public Node? Target { get; set; }
    public bool IssueOnPointerDown { get; set; }
    public bool IssueOnPointerUp { get; set; }
    public bool IssueOnPointerClick { get; set; }
    public bool IssueOnInitializePotentialDrag { get; set; }
    public bool IssueOnBeginDrag { get; set; }
    public bool IssueOnDrag { get; set; }
    public bool IssueOnDrop { get; set; }
    public bool IssueOnEndDrag { get; set; }
    public bool IssueOnScroll { get; set; }

    void Issue<T>(bool wanted, Action<T> tell) where T : class
    {
        if (!wanted || Target.IfAlive() is not { } target || target == Node) return;
        foreach (var component in target.Components.ToArray()) if (component is T handler && component.Running) tell(handler);
    }

    void IPressed.Down(PointerEvent touch) => Issue<IPressed>(IssueOnPointerDown, target => target.Down(touch));
    void IPressed.Up(PointerEvent touch) => Issue<IPressed>(IssueOnPointerUp, target => target.Up(touch));
    void IClicked.Click(PointerEvent touch) => Issue<IClicked>(IssueOnPointerClick, target => target.Click(touch));
    void IDragged.MayDrag(PointerEvent touch) => Issue<IDragged>(IssueOnInitializePotentialDrag, target => target.MayDrag(touch));
    void IDragged.BeginDrag(PointerEvent touch) => Issue<IDragged>(IssueOnBeginDrag, target => target.BeginDrag(touch));
    void IDragged.Drag(PointerEvent touch) => Issue<IDragged>(IssueOnDrag, target => target.Drag(touch));
    void IDragged.EndDrag(PointerEvent touch) => Issue<IDragged>(IssueOnEndDrag, target => target.EndDrag(touch));
    void IDropped.Drop(PointerEvent touch) => Issue<IDropped>(IssueOnDrop, target => target.Drop(touch));
    void IWheeled.Wheel(PointerEvent touch, float notches) => Issue<IWheeled>(IssueOnScroll, target => target.Wheel(touch, notches));
}
