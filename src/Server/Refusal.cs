using Velmora.Engine;

namespace Velmora.Server;

/// <summary>Ends a call with a code. Whatever it has changed so far is taken back.</summary>
/// <param name="what">What it is about, for codes whose text has a place for it.</param>
sealed class Refusal(int code, string? what = null) : Exception($"refused with code {code}")
{
    /// <summary>Rows of the table "error", which has the texts.</summary>
    internal const int Unknown = 1, NotLoggedIn = 3, Failed = 4, NotSaved = 5, Damaged = 6, TooPoor = 20, NotThere = 21,
        NotNow = 22, NotAllowed = 600;

    public int Code => code;
    public JsonValue Answer => what is null ? code : [code, what];

    /// <summary>Of what a method has answered; 0 when it has done what was asked.</summary>
    public static int CodeOf(JsonValue answer) => answer.Kind == JsonKind.List ? answer.Int(0) : answer.Int();
}
