namespace Velmora.Game;

/// <summary>The shops.</summary>
public partial class ShopData;
