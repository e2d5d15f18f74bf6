using System.Globalization;

namespace Velmora.Game;

/// <summary>The words for news. Each type has a template in a table and values of its own.</summary>
static class News
{
    const string captain = "#fbdb54", plain = "#ffffff";
    static readonly string[] ofItems = [plain, plain, "#a8ee39", "#47c7f6", "#a863c8", "#fba309"];

    /// <summary>What a type says of one thing: where its quality and a number stand, and whether it is a hero.</summary>
    readonly record struct Kind(int Quality = 0, int Number = 0, bool Hero = false, bool NamesQuality = false);
    static readonly Dictionary<int, Kind> things = new()
    {
        [2] = new(Quality: 3), [3] = new(Quality: 3, Number: 4, Hero: true), [4] = new(Quality: 3, Hero: true, NamesQuality: true),
        [5] = new(Quality: 3, Number: 4), [6] = new(Number: 3),
    };

    /// <param name="of">The values, first the number of whom it is about. Null when there is nothing to be said.</param>
    public static string? Tell(int type, JsonValue of)
    {
        var template = DataTableMgr.Instance.GetBroadcastTable(type)?.Content ?? KeywordsMgr.T("MSG_BROAD_MESSAGE_NULL");
        switch (type)
        {
            case 1: return Chest(template, of);
            case 7: return ReplaceParams(template, [of[1].ToString()]);
            case 8: return ReplaceParams(template, [Names(of[1]), Names(of[2])]);
            case 9 or 10: return Fill(template, Name(of), of.Long(2));
        }
        if (!things.TryGetValue(type, out var kind))
            return of.Skip(1).Where(value => value.IsNumber || value.IsNone || value.Kind == JsonKind.Text)
                .Select(value => value.Kind == JsonKind.Text ? PlayerText.Defuse(value.Text()) : (object)(value.IsNone ? 0 : value.Long()))
                .ToArray() is { Length: > 0 } values ? Fill(template, values) : template;
        if (DataTableMgr.Instance.GetItemTable(of.Int(2)) is not { } item) return null;

        var quality = kind.Quality > 0 ? of.Int(kind.Quality) : item.Quality;
        var colour = kind.Hero ? OfHero(quality) : OfItem(quality);
        var thing = Coloured(item.Name + (kind.Hero ? Suffix(quality) : ""), colour);
        return kind.NamesQuality ? Fill(template, Name(of), Coloured(PlayerActorUtil.GetQualityName(quality), colour), item.id, thing)
            : kind.Number > 0 ? Fill(template, Name(of), of.Long(kind.Number), item.id, thing)
            : Fill(template, Name(of), item.id, thing);
    }

    static string Chest(string template, JsonValue of)
    {
        var inside = of[2].Select(thing => (Item: DataTableMgr.Instance.GetItemTable(thing.Int(1)), Count: thing.Int(2)))
            .Where(thing => thing.Item is not null)
            .Select(thing => $"{Coloured(thing.Item!.Name, OfItem(thing.Item.Quality))}x{thing.Count} ");
        return Fill(template, Name(of), of[2].Count > 0 ? of[2][^1].Int(1) : 0, string.Concat(inside));
    }

    static string Fill(string template, params object[] values) => string.Format(CultureInfo.InvariantCulture, template, values);
    static string Coloured(string? text, string colour) => $"<color={colour}>[{text}]</color>";
    static string Name(JsonValue of) => Coloured(PlayerText.Defuse(of.Text(1)), captain);
    static string Names(JsonValue of) => string.Concat(of.Select(name => " " + Coloured(PlayerText.Defuse(name.Text()), captain)));
    static string OfItem(int quality) => quality > 0 && quality < ofItems.Length ? ofItems[quality] : plain;
    static string OfHero(int quality) => OfItem(quality switch { < 2 => 1, < 4 => 2, < 7 => 3, < 12 => 4, _ => 5 });
    static string Suffix(int quality) => quality switch { 3 or 5 or 8 => "+1", 6 or 9 => "+2", 10 => "+3", 11 => "+4", _ => "" };

    /// <summary>Puts the values into the "[%s]" of a template, one after the other; null when there are more or fewer.</summary>
    internal static string? ReplaceParams(string? template, string[] values) =>
        template?.Split("[%s]") is { } pieces && pieces.Length == values.Length + 1
            ? string.Concat(pieces.Zip([.. values, ""], (piece, value) => piece + value)) : null;
}
