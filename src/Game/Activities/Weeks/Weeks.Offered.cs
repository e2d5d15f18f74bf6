namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class LoginWeek
{
    /// <summary>Free for the scripts.</summary>
    public bool mbInfoGot { get; set; }
}

partial class SignInMgr
{
    public SignInItem? GetSignIn(int day) => SignInList.Find(item => item.Cnt == day);
}
