namespace Velmora.Game;

/// <summary>
/// The pointer on a node that is no button:
/// <c>UIEventTriggerListener.Get(area).onDrag.Add(_ =>
/// Turn())</c>. Nothing guards these handlers or
/// makes them sound; they go with the node.
/// </summary>
[Scripted]
public sealed class UIEventTriggerListener(Node go)
{
    public static UIEventTriggerListener Get(Node go)
    {
        (go.Get<Graphic>() ?? go.Add(new Picture())).Hit = true;
        return new(go);
    }

    /// <summary>The last event anywhere: where the pointer is, and how far it has come.</summary>
    public static PointerEvent currentEventData => World.Current.Interface.Pointer.Last;

    public Signal<PointerEvent> onClick => go.Need<PointerListener>().Clicked;
    public Signal<PointerEvent> onPointerDown => go.Need<PointerListener>().Pressed;
    public Signal<PointerEvent> onPointerUp => go.Need<PointerListener>().Released;
    public Signal<PointerEvent> onBeginDrag => go.Need<DragListener>().Began;
    public Signal<PointerEvent> onDrag => go.Need<DragListener>().Dragged;
    public Signal<PointerEvent> onEndDrag => go.Need<DragListener>().Ended;
}

/// <summary>
/// Sounds by the names of buttons, from a document such as <c>{"UISound": [{"BtnName": "BtnSail", "AudioName": "bell"}]}</c>.
/// </summary>
public sealed class UIBtnAudioData(JsonValue? json)
{
    /// <summary>Null without a document; the first entry of a name counts.</summary>
    public Dictionary<string, string>? BtnAudioDic { get; } =
        json is not { Kind: JsonKind.Map, Count: > 0 } ? null : json["UISound"].DistinctBy(entry => entry.Text("BtnName"))
            .ToDictionary(entry => entry.Text("BtnName"), entry => entry.Text("AudioName"));
}
