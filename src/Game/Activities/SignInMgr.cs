namespace Velmora.Game;

/// <summary>The daily sign-in.</summary>
[Awaits("the sign-in")]
public partial class SignInMgr
{
    /// <summary>When the sign-in opens for this role.</summary>
    public DateTime OpenData => DateTime.MaxValue;
    public void ReSetSignedState() { }
}
