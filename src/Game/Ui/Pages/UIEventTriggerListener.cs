namespace Velmora.Game;

/// <summary>
/// The pointer on a node that is no button:
/// <c>UIEventTriggerListener.Get(area).onDrag.Add(_ =>
/// Turn())</c>. Nothing guards these handlers or
/// makes them sound; they go with the node.
/// </summary>
[Scripted]
public sealed partial class UIEventTriggerListener(Node go)
{
    public static UIEventTriggerListener Get(Node go)
    {
        (go.Get<Graphic>() ?? go.Add(new Picture())).Hit = true;
        return new(go);
    }

    public Signal<PointerEvent> onClick => go.Need<PointerListener>().Clicked;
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
