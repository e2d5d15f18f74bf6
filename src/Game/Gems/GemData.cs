namespace Velmora.Game;

/// <summary>Gems and badges.</summary>
[Awaits("the gems")]
public partial class GemData
{
    /// <summary>One entry for each gem.</summary>
    public IReadOnlyList<VirtualItem> AllGems => [];
    public void SyncGemInfo(JsonValue list) { }
}
