using Velmora.Tables;
using static Velmora.Tables.Goods;

namespace Velmora.ContentBuilder;

/// <summary>Everything that can be given, by the name that players know: "Glints 20" is that many, "Crumb" is one.</summary>
sealed class Things
{
    readonly Dictionary<string, (int Type, int Id)> all = [];

    Things(Content content, Crew crew)
    {
        foreach (var file in content.Files("tables", "item*.json", deep: false))
            foreach (var (id, row) in content.Json(file).Pairs)
                if (row.Has("Name")) all.TryAdd(row.Text("Name"), (row.Int("ItemType", 0), int.Parse(id)));
        foreach (var (table, rows) in Equipment.Make(content).Concat(Equipment.Crystals(content)))
            foreach (var (id, row) in table == "item" ? rows.Pairs : [])
                all.TryAdd(row.Text("Name"), (row.Int("ItemType"), int.Parse(id)));
        // The first part of a gem; the others are borrowed.
        foreach (var (name, (_, id)) in all.Where(one => one.Value.Type == (int)EItemType.GEM).ToArray())
            all[$"{name} part"] = ((int)EItemType.GEM_FRAGMENT, id * 100 + 1);
        foreach (var person in crew.People.Where(person => person.IsHero))
            (all[person.Name], all[$"{person.Name}'s keepsake"]) = ((hero, person.Id), (soul, person.Id + keepsake));
    }

    public static Things Of(Content content, Crew crew) => content.Once("things", () => new Things(content, crew));

    /// <summary>As tables state it: type, id and count.</summary>
    public JsonValue Item(JsonValue told)
    {
        var (name, count) = Split(told);
        var (type, id) = Known(name, told);
        return Crew.Item(type, id, count);
    }

    /// <summary>The same of a recipe's word, which doesn't know its file.</summary>
    public JsonValue Item(string told, string file) => Item(new JsonValue { [file] = told }[file]);

    public static (string Name, int Number) Split(JsonValue told) =>
        told.Text().TrimEnd('%') is var text && text.LastIndexOf(' ') is > 0 and var gap && int.TryParse(text[gap..], out var number)
            ? (text[..gap], number) : (told.Text(), 1);

    /// <param name="at">Who names it, for the message.</param>
    public (int Type, int Id) Known(string name, JsonValue at) => all.TryGetValue(name, out var thing) ? thing
        : throw new FormatException($"{at.Path.TrimStart('.')}: nothing is called \"{name}\"");
}
