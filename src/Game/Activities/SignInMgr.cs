namespace Velmora.Game;

/// <summary>The daily sign-in.</summary>
public partial class SignInMgr;
