namespace Velmora.Game;

/// <summary>What the services around the game answer: a JSON document with a "return_code", 1 for success.</summary>
static class ServiceAnswer
{
    public const int Success = 1;

    /// <summary>The code; null when the answer can't be read, or has none.</summary>
    public static int? Read(string text, out JsonValue answer) =>
        JsonText.TryRead(text, out answer) ? CodeOf(answer) : null;
    public static int? CodeOf(JsonValue answer) => answer["return_code"] is { IsNumber: true } code ? (int)code.Number : null;
}
