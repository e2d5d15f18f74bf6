using static Velmora.ContentBuilder.Crew;
using static Velmora.ContentBuilder.Numbers;
using static Velmora.Tables.Goods;

namespace Velmora.ContentBuilder;

/// <summary>The cabins of the line-up, and what all of them together give.</summary>
static class Cabins
{
    const int memento = 210, share = 1, comfort = 1, stars = 2, mostQualities = 6;
    static readonly (string Name, int Attribute)[] cabins = [("Wheelhouse", 4), ("Gun Deck", 5), ("Crow's Nest", 6), ("Galley", 7)];

    [TableMaker]
    public static IEnumerable<(string Table, JsonValue Rows)> Make(Content content) =>
        Crew.Of(content) is { } crew ? Tables(crew.Balance) : [];

    static IEnumerable<(string, JsonValue)> Tables(Numbers balance)
    {
        var levels = balance.Int("cabin");
        yield return ("adjutant_cabin", Steps(1, cabins.Length,
            cabin => Steps(1, levels, level => Level(balance, cabin, level, 1 + (level - 1) * mostQualities / levels))));
        yield return ("adjutant_cabin_master", new()
        {
            [$"{comfort}"] = Steps(1, levels / balance.Int("comfort"),
                step => Rung("Comfort", step, step * balance.Int("comfort"), balance["comfort", 1])),
            [$"{stars}"] = Steps(1, balance.Int("mates' stars"), step => Rung("Stars", step, step, balance["mates' stars", 1])),
        });
    }

    static JsonValue Level(Numbers balance, int cabin, int level, int quality) => new()
    {
        ["name"] = cabins[cabin - 1].Name, ["level_name"] = $" {level}", ["frame_name"] = $"Cabin_border_jns_{cabin}_{quality}",
        ["quality"] = quality,
        ["open_level"] = Math.Max(1, (int)((level - 1) * balance["cabin", 1])),
        ["lv_up_cost"] = JsonValue.List(Item(currency, gulls, (level - 1) * balance["cabin", 2]),
            Item(consumable, memento + quality, 1 + (level - 1) % 5)),
        ["attr"] = JsonValue.List(JsonValue.List(cabins[cabin - 1].Attribute, share,
            Share((balance["cabin", 3] + (level - 1) * balance["cabin", 4]) / 100))),
    };

    // Life, attack, magic and defence in turn.
    static JsonValue Rung(string name, int step, int condition, double percent) => new()
    {
        ["name"] = $"{name} {step}", ["description"] = "", ["conditions"] = condition, ["fellow_count"] = cabins.Length,
        ["attr"] = JsonValue.List(JsonValue.List(cabins[(step - 1) % cabins.Length].Attribute, share, Share(percent / 100))),
    };
}
