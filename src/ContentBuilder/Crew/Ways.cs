namespace Velmora.ContentBuilder;

/// <summary>Leads players who lack something to shops that sell it and to pastimes that bring it.</summary>
static class Ways
{
    const string path = "tables/shops/ways.txt";
    // Above the numbers of all stages.
    const int firstShop = 900_000_000, firstOther = 900_001_000, market = 101, perShop = 1000;

    static IEnumerable<(int Id, string[] Words)> Others(Content content) =>
        content.Recipe(path).Lines.Index().Select(line => (firstOther + line.Index, line.Item.Values));

    [TableMaker]
    public static IEnumerable<(string Table, JsonValue Rows)> Make(Content content)
    {
        if (Crew.Of(content) is null || !content.Has(path)) yield break;
        var rows = JsonValue.Map();
        foreach (var (id, shop) in Shops.All(content)) rows[$"{firstShop + id}"] = To($"Ebb Street, {shop}", market, id);
        foreach (var (id, words) in Others(content)) rows[$"{id}"] = Way(words[1], string.Join(':', words.Skip(2).Prepend("0")));
        yield return ("item_path", rows);
    }

    /// <summary>The row of a way that leads to a function, or to a part of it.</summary>
    internal static JsonValue To(string told, params int[] function) => Way(told, string.Join(':', function.Prepend(0)));
    static JsonValue Way(string told, string place) => new() { ["Description"] = told, ["Location"] = place };

    /// <summary>Tells the items. Stages that drop them stand there already.</summary>
    internal static void Lead(Content content, JsonValue items, JsonValue goods)
    {
        if (Crew.Of(content) is not { } crew || !content.Has(path)) return;
        var things = Things.Of(content, crew);
        foreach (var (id, words) in Others(content)) Add(things.Item(words[0], path).Int(1), id);
        foreach (var (id, good) in goods.Pairs) if (int.Parse(id) / perShop is > 0 and var shop) Add(good.Int("ItemID"), firstShop + shop);

        void Add(int item, int way)
        {
            if (!items.Has($"{item}")) return;
            var row = items[$"{item}"];
            if (!row.Has("Location")) row["Location"] = JsonValue.List();
            if (!row["Location"].Any(known => known.Int() == way)) row["Location"].Add(way);
        }
    }
}
