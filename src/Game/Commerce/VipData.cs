namespace Velmora.Game;

/// <summary>VIP levels and privileges.</summary>
public partial class VipData;
