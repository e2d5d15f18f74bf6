namespace Velmora.Game;

/// <summary>Something on a map or in a scene that has a number for those who ask.</summary>
[Scripted]
public sealed class MapElement : Component
{
    public int ElementID { get; set; }
    public int ElementType { get; set; }
    /// <summary>Where ways to it begin.</summary>
    public Node[] PathsEnter { get; set; } = [];
}

/// <summary>Tells by event 200 which element was clicked. Whoever slides off it changes his mind.</summary>
public class MapClickHelper : Component, IPressed, IClicked
{
    public void Down(PointerEvent touch) => Node.Get<Animator>()?.Trigger("Pressed");
    public void Up(PointerEvent touch) => Node.Get<Animator>()?.Trigger("Normal");

    public void Click(PointerEvent touch)
    {
        if (Node.Get<MapElement>() is not { } element) return;
        MusicMgr.Instance?.PlayUISound("Btn_Click");
        EventMgr.Raise(EID_MAP_ELEMENT_CLICK, element.ElementID);
    }
}

/// <summary>Passes on how it is dragged, by event 201.</summary>
public class MapDragHelper : Component, IDragged
{
    public virtual void Drag(PointerEvent touch) => EventMgr.Raise(EID_MAP_DRAG, touch);
}
