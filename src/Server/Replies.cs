using Velmora.Engine;

namespace Velmora.Server;

/// <summary>
/// What the server says to calls that have no rules here yet, from "replies.json": nothing owned,
/// nothing open, nothing to claim. A call whose success would tell of something bought, gained or begun
/// is refused instead. A feature that gets its rules takes its lines out of the file.
/// </summary>
static class Replies
{
    /// <summary>Rows of the table "error", which has the texts.</summary>
    public const int Closed = 1, Failed = 4, NotSaved = 5;

    static readonly JsonValue known =
        JsonText.Read(File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "replies.json")), "replies.json");

    public static JsonValue To(string method)
    {
        if (known.Has(method)) return [0, At(known[method], Roles.Now)];
        Journal.WarnOnce($"Nobody has rules for \"{method}\"");
        return Closed;
    }

    // The word "now" stands for the server's time.
    static JsonValue At(JsonValue value, long now) => value.Kind switch
    {
        JsonKind.List => JsonValue.ListOf(value.Select(item => At(item, now))),
        JsonKind.Text when value.Text() == "now" => now,
        _ => value.Copy(),
    };
}
