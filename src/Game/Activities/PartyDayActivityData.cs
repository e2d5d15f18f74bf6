namespace Velmora.Game;

/// <summary>The party days.</summary>
public partial class PartyDayActivityData
{
    [Owned(45)] public static partial PartyDayActivityData Instance { get; }

    [Awaits("the party days")] public bool CheckOpened() => false;
    [Awaits("the party days")] public void Initialize(long startTime) { }
    [Awaits("the party days")] public void OnUpdateData(JsonValue data) { }
    [Awaits("the party days")] public void RequestQuestStatus() { }
}
