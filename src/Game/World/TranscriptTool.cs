namespace Velmora.Game;

/// <summary>The ways between battles, the world map and the main city.</summary>
[Awaits("the ways between scenes")]
public static partial class TranscriptTool
{
    public static void ReturnToMainCityOrWorldMap(int fromType, Dictionary<string, string>? extra) { }
}
