using System.Buffers;
using System.Globalization;
using System.Text;
using System.Text.Json;

namespace Velmora.Engine;

/// <summary>Text to document and back.</summary>
public static class JsonText
{
    const int deepest = 128;

    /// <summary>Reads a JSON text. <paramref name="source"/> names the file in the message of a <see cref="JsonException"/>.</summary>
    public static JsonValue Read(string text, string source = "JSON text") => Read(Encoding.UTF8.GetBytes(text), source);

    public static JsonValue Read(ReadOnlySpan<byte> text, string source = "JSON text")
    {
        if (text.StartsWith("\uFEFF"u8)) text = text[3..];
        var reader = new Utf8JsonReader(text,
            new JsonReaderOptions { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true, MaxDepth = deepest });
        try
        {
            reader.Read();
            var value = Value(ref reader);
            if (reader.Read()) throw new JsonException($"{source}: more text after the end of the document");
            return value;
        }
        catch (Exception problem) when (problem is System.Text.Json.JsonException or InvalidOperationException)
        {
            var place = problem is System.Text.Json.JsonException { LineNumber: { } line, BytePositionInLine: { } column }
                ? $" line {line + 1}, column {column + 1}" : "";
            throw new JsonException($"{source}{place}: {problem.Message.Split(" LineNumber:")[0]}");
        }
    }

    public static bool TryRead(string text, out JsonValue value)
    {
        try { value = Read(text); return true; }
        catch (JsonException) { value = JsonValue.Null; return false; }
    }

    static JsonValue Value(ref Utf8JsonReader reader)
    {
        switch (reader.TokenType)
        {
            case JsonTokenType.True: return true;
            case JsonTokenType.False: return false;
            case JsonTokenType.Null: return JsonValue.Null;
            case JsonTokenType.String: return reader.GetString();
            case JsonTokenType.Number: return reader.TryGetInt64(out var whole) ? (JsonValue)whole : reader.GetDouble();
            case JsonTokenType.StartArray:
                var list = JsonValue.List();
                while (reader.Read() && reader.TokenType != JsonTokenType.EndArray) list.Add(Value(ref reader));
                return list;
            case JsonTokenType.StartObject:
                var map = JsonValue.Map();
                while (reader.Read() && reader.TokenType != JsonTokenType.EndObject)
                {
                    var key = reader.GetString()!;
                    reader.Read();
                    map[key] = Value(ref reader);
                }
                return map;
            default: throw new System.Text.Json.JsonException("the text is empty");
        }
    }

    /// <summary>The compact text; with <paramref name="lines"/> one field or element on each line, for files that people read.</summary>
    public static string Write(JsonValue value, bool lines = false)
    {
        var text = new StringBuilder();
        Write(text, value, lines ? 0 : -1);
        return text.ToString();
    }

    // To see what a call has changed, the server writes all that it has looked at. So nothing is allocated on the way.
    static void Write(StringBuilder text, JsonValue value, int depth)
    {
        switch (value.Kind)
        {
            case JsonKind.Text: Quote(text, value.Text()); break;
            case JsonKind.Int: text.Append(CultureInfo.InvariantCulture, $"{value.Long()}"); break;
            case JsonKind.List or JsonKind.Map:
                var (map, inner) = (value.Kind == JsonKind.Map, depth < 0 ? -1 : depth + 1);
                text.Append(map ? '{' : '[');
                for (var place = 0; place < value.Count; place++)
                {
                    if (place > 0) text.Append(',');
                    Break(text, inner);
                    var (key, item) = map ? value.Pair(place) : new("", value[place]);
                    if (map) { Quote(text, key); text.Append(depth < 0 ? ":" : ": "); }
                    Write(text, item, inner);
                }
                if (value.Count > 0) Break(text, depth);
                text.Append(map ? '}' : ']');
                break;
            default: text.Append(value.Scalar()); break;
        }
    }

    static void Break(StringBuilder text, int depth) { if (depth >= 0) text.Append('\n').Append(' ', depth * 2); }

    /// <summary>Whatever may have to be escaped.</summary>
    static readonly SearchValues<char> special =
        SearchValues.Create([.. Enumerable.Range(0, ' ').Concat(Enumerable.Range(0xd800, 0x800)).Select(code => (char)code), '"', '\\']);

    static void Quote(StringBuilder text, string value)
    {
        Span<char> pair = stackalloc char[2];
        text.Append('"');
        if (!value.AsSpan().ContainsAny(special)) text.Append(value);
        // Half a pair, as remains where a text is cut, could never be read again. It becomes the sign for a letter that is missing.
        else foreach (var letter in value.EnumerateRunes())
        {
            switch (letter.Value)
            {
                case '"': text.Append("\\\""); break;
                case '\\': text.Append("\\\\"); break;
                case '\n': text.Append("\\n"); break;
                case '\r': text.Append("\\r"); break;
                case '\t': text.Append("\\t"); break;
                case < ' ': text.Append($"\\u{letter.Value:x4}"); break;
                default: text.Append(pair[..letter.EncodeToUtf16(pair)]); break;
            }
        }
        text.Append('"');
    }
}
