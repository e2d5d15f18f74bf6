namespace Velmora.Game;

/// <summary>Friends, and those not to be heard.</summary>
public partial class FriendData;
