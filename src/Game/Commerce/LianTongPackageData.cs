namespace Velmora.Game;

/// <summary>The carrier's month package.</summary>
public partial class LianTongPackageData;
