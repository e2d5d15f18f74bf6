namespace Velmora.Game;

/// <summary>What the services around the game answer: a JSON document with a "return_code", 1 for success.</summary>
static class ServiceAnswer
{
    public const int Success = 1;

    /// <summary>The code; null when the answer can't be read, or has none.</summary>
    public static int? Read(string text, out JsonValue answer) =>
        JsonText.TryRead(text, out answer) ? CodeOf(answer) : null;
    /// <summary>A text of the answer; empty when there is something else. Services write "/" as "\/".</summary>
    public static string TextOf(JsonValue answer, string key) =>
        answer[key] is { Kind: JsonKind.Text } found ? found.Text().Replace("\\/", "/") : "";
    public static int? CodeOf(JsonValue answer) => answer["return_code"] is { IsNumber: true } code ? (int)code.Real() : null;
}
