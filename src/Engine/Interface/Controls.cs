namespace Velmora.Engine;

/// <summary>Base of what a player can operate. Its look follows its state through the <see cref="Picture"/> on the same node.</summary>
[Scripted]
public abstract class Control : Component, IPressed
{
    bool down;

    /// <summary>
    /// Switched off, it shows its disabled look and ignores the pointer. Switching off the component itself changes no look.
    /// </summary>
    public bool Interactable { get; set { field = value; Show(); } } = true;
    /// <summary>It and every group above allow its use.</summary>
    public bool Usable => Running && Interactable && Group.Allows(Node);
    /// <summary>Whether the picture tells the state at all.</summary>
    public bool Quiet { get; set { field = value; Show(); } }

    protected virtual void Show()
    {
        if (Node.Get<Picture>() is { } face)
            face.State = Quiet ? Picture.Look.Normal : !Interactable ? Picture.Look.Disabled : down ? Picture.Look.Pressed
                : Picture.Look.Normal;
    }

    /// <summary>Whether its graphic has to catch the pointer.</summary>
    protected virtual bool Catches => true;

    protected override void OnEnabled()
    {
        if (Catches && Node.Get<Graphic>() is { } face) face.Hit = true;
        Show();
    }
    protected override void OnDisabled() { down = false; Show(); }

    void IPressed.Down(PointerEvent touch) { down = Usable; Show(); OnDown(touch); }
    void IPressed.Up(PointerEvent touch) { down = false; Show(); OnUp(touch); }
    protected virtual void OnDown(PointerEvent touch) { }
    protected virtual void OnUp(PointerEvent touch) { }

    /// <summary>Notes that the player has used it.</summary>
    protected void Used() => World.Input.Used = (this, World.Clock.Now);
}

/// <summary>Tells when it is clicked.</summary>
[Scripted]
public sealed class Button : Control, IClicked
{
    public Signal Clicked { get; } = new();

    // One that does nothing, such as an item's icon, belongs to the button around it.
    void IClicked.Click(PointerEvent touch)
    {
        if (Clicked.Count > 0) Click();
        else if (Usable && Node.Parent?.Above<Button>() is IClicked around) around.Click(touch);
    }
    /// <summary>Does what a click of the player would do.</summary>
    public void Click()
    {
        if (!Usable) return;
        Used();
        Clicked.Raise();
    }
}

/// <summary>
/// On or off. Of all toggles under one <see cref="ToggleGroup"/> at most one is on.
/// Writing another value raises <see cref="Changed"/> inside the assignment.
/// </summary>
[Scripted]
public sealed class Toggle : Control, IClicked
{
    bool isOn;
    public Signal<bool> Changed { get; } = new();

    public bool IsOn
    {
        get => isOn;
        set
        {
            if (isOn == value) return;
            isOn = value;
            if (value && Group is { } group) foreach (var other in group.Members) if (other != this) other.IsOn = false;
            Show();
            Changed.Raise(value);
        }
    }
    /// <summary>While it changes because somebody has pressed it.</summary>
    public bool Pressed { get; private set; }
    /// <summary>Seen while it is on.</summary>
    public Node? On { get; set { field = value; if (Running) Show(); } }
    /// <summary>Seen while it is off.</summary>
    public Node? Off { get; set { field = value; if (Running) Show(); } }
    /// <summary>The sprites of its own picture while it is on and off.</summary>
    public Sprite? OnFace { get; set; }
    public Sprite? OffFace { get; set; }

    ToggleGroup? Group => Node.Parent?.Above<ToggleGroup>();

    protected override void Show()
    {
        On?.Active = isOn;
        Off?.Active = !isOn;
        if ((isOn ? OnFace : OffFace) is { } face && Node.Get<Picture>() is { } picture) picture.Sprite = face;
        base.Show();
    }

    void IClicked.Click(PointerEvent touch) => Click();
    public void Click()
    {
        if (!Usable || isOn && Group is { CanBeEmpty: false }) return;
        Used();
        Pressed = true;
        try { IsOn = !isOn; }
        finally { Pressed = false; }
    }
}

/// <summary>Lets only one of the toggles below be on.</summary>
[Scripted]
public sealed class ToggleGroup : Component
{
    /// <summary>A click on the one that is on switches it off.</summary>
    public bool CanBeEmpty { get; set; }
    internal IEnumerable<Toggle> Members =>
        Node.Below<Toggle>(inactive: true).Where(toggle => toggle.Node.Parent!.Above<ToggleGroup>() == this).ToArray();
}
