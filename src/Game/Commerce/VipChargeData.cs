namespace Velmora.Game;

/// <summary>The recharge offers.</summary>
public partial class VipChargeData;
