namespace Velmora.Game;

/// <summary>The carrier's month package.</summary>
[Awaits("the carrier package")]
public partial class LianTongPackageData
{
    public void SetPackageInfo(JsonValue packages) { }
}
