using System.Globalization;
using System.Text.RegularExpressions;
using Velmora.Tables;

namespace Velmora.ContentBuilder;

/// <summary>
/// Numbers that the texts of tables fetch instead of writing them, so that no explanation is older than its rule:
/// "{LoftRules.Free} fights a day", "up to {role_vip_level.0.SkillRecovery} points", "in {Steps.Repair / 60} minutes".
/// The first word is a class of rules or a table.
/// </summary>
static partial class ToldNumbers
{
    public static void Fill(Content content, IReadOnlyDictionary<string, JsonValue> tables)
    {
        foreach (var (table, rows) in tables)
            foreach (var (id, row) in rows.Pairs) Fill(row, $"{table}: {id}");

        void Fill(JsonValue value, string at)
        {
            foreach (var (key, text) in value.Pairs.Where(field => IsAsking(field.Value)).ToArray())
                value[key] = Number().Replace(text.Text(), asked => Find(asked, at).ToString("N0", CultureInfo.InvariantCulture));
            foreach (var (_, field) in value.Pairs) Fill(field, at);
            if (value.Kind == JsonKind.List) foreach (var item in value) Fill(item, at);
        }

        long Find(Match asked, string at)
        {
            var names = asked.Groups[1].Value.Split('.');
            var found = tables.TryGetValue(names[0], out var rows) ? names.Skip(1).Aggregate(rows, Step)
                : typeof(LoftRules).Assembly.GetType($"Velmora.Tables.{names[0]}")?.GetField(names[1])?.GetRawConstantValue() is int rule
                ? rule : JsonValue.Null;
            if (!found.IsNumber) throw new FormatException(DesignTables.Placed($"{at}: {asked} is no number", content, "tables"));
            return found.Long() / (asked.Groups[2].Success ? int.Parse(asked.Groups[2].Value) : 1);
        }
    }

    static JsonValue Step(JsonValue from, string name) =>
        from.Kind == JsonKind.List && int.TryParse(name, out var place) ? from[place] : from[name];
    static bool IsAsking(JsonValue value) => value.Kind == JsonKind.Text && Number().IsMatch(value.Text());

    [GeneratedRegex(@"\{(\w+(?:\.\w+)+)(?: / (\d+))?\}")] private static partial Regex Number();
}
