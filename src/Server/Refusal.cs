namespace Velmora.Server;

/// <summary>Ends a call with a code. Whatever it has changed so far is taken back.</summary>
sealed class Refusal(int code) : Exception($"refused with code {code}")
{
    /// <summary>Rows of the table "error", which has the texts.</summary>
    internal const int Unknown = 1, NotLoggedIn = 3, Failed = 4, NotSaved = 5, TooPoor = 20, NotThere = 21, NotNow = 22, NotAllowed = 600;

    public int Code => code;
}
