namespace Velmora.Game;

/// <summary>The dialogues of the story.</summary>
[Awaits("the story dialogues")]
public sealed partial class PlotDialogueData
{
    public PlotDialogueData(JsonValue data) { }
}
