using static Velmora.ContentBuilder.Crew;
using static Velmora.Tables.Goods;

namespace Velmora.ContentBuilder;

/// <summary>The shops and their goods, and the prices that rise.</summary>
static class Shops
{
    const string folder = "tables/shops", goods = $"{folder}/goods.txt", prices = $"{folder}/prices.txt";
    // The goods of a shop are numbered from its own thousand on.
    const int perShop = 1000, byItem = 1;

    [TableMaker]
    public static IEnumerable<(string Table, JsonValue Rows)> Make(Content content)
    {
        if (content.Has(prices)) yield return ("consume_vip", Columns(content.Recipe(prices), 1));
        if (Crew.Of(content) is not { } crew || !content.Has(goods)) yield break;

        var (file, things) = (content.Recipe(goods), Things(content, crew));
        var (shops, items, needs, shop) = (JsonValue.Map(), JsonValue.Map(), JsonValue.Map(), 0);
        var places = new Dictionary<int, int>();
        foreach (var (name, values) in file.Lines)
            switch (name)
            {
                case "bells" or "glints": break;
                case "shop":
                    shop = Number(values, 0);
                    shops[$"{shop}"] = new()
                    {
                        ["ShopName"] = values[1], ["ShowGroupId"] = Number(values, 2), ["ShopIndex"] = Number(values, 3),
                        ["FreeRefreshNum"] = Number(values, 4), ["FunctionId"] = values.Length > 6 ? Number(values, 6) : 0,
                        ["RefreshTime"] = JsonValue.ListOf(values[5].Split(' ').Select(hour => (JsonValue)int.Parse(hour))),
                    };
                    break;
                case "single": items[values[0]] = Row(values[1], 1, values[2], 9999); break;
                default:
                    places[shop] = places.GetValueOrDefault(shop) + 1;
                    var count = Number(values, 0);
                    items[$"{shop * perShop + places[shop]}"] = Row(name, count, values[1],
                        Number(values, 2) * (shop == byItem ? count : 1));
                    if (values.Length > 3) needs[$"{shop * perShop + places[shop]}"] = new()
                    {
                        ["shop_build_level"] = Number(values, 3), ["achievement_level"] = values.Length > 4 ? Number(values, 4) : 1,
                    };
                    break;
            }
        yield return ("shop", shops);
        yield return ("shop_item", items);
        yield return ("alliance_shop_item_condition", needs);
        var (bells, glints) = (file.Values("bells"), file.Values("glints"));
        yield return ("shop_refresh", Table(shops.Pairs, row => int.Parse(row.Key), _ => Steps(1, glints.Length, step => new()
        {
            ["ConsumeList1"] = JsonValue.List(Priced($"Penny bell {bells[Math.Min(step, bells.Length) - 1]}")),
            ["ConsumeList2"] = JsonValue.List(Priced($"Glints {glints[step - 1]}")),
        })));

        JsonValue Row(string name, int count, string price, int most)
        {
            var (type, id) = Known(name);
            return new()
            {
                ["ItemID"] = id, ["ItemNum"] = count, ["ItemType"] = type, ["BuyItemMaxNum"] = most,
                ["Cost"] = JsonValue.ListOf(price.Split('+', StringSplitOptions.TrimEntries).Select(Priced)),
            };
        }
        JsonValue Priced(string price)
        {
            var gap = price.LastIndexOf(' ');
            var (type, id) = Known(price[..Math.Max(gap, 0)]);
            return Item(type, id, int.Parse(price[gap..]));
        }
        (int Type, int Id) Known(string name) =>
            things.TryGetValue(name, out var thing) ? thing : throw file.Wrong(name, $"nothing is called \"{name}\"");
        static int Number(string[] values, int place) => place < values.Length && int.TryParse(values[place], out var number) ? number
            : throw new FormatException($"{goods}: \"{string.Join(", ", values)}\" needs a number as value {place + 1}");
    }

    /// <summary>Their numbers and names.</summary>
    internal static IEnumerable<(int Id, string Name)> All(Content content) =>
        content.Recipe(goods).Each("shop").Select(shop => ((int)shop.Number("shop", 0), shop.Word("shop", "", 1)));

    /// <summary>A file with a line for each column; the rows are counted from a first id.</summary>
    internal static JsonValue Columns(Recipe file, int first) => Steps(first, first + file.Lines.Max(line => line.Values.Length) - 1, id =>
    {
        var row = JsonValue.Map();
        foreach (var (name, values) in file.Lines)
        {
            var place = Math.Min(id - first, values.Length - 1);
            row[name] = int.TryParse(values[place], out var number) ? number : throw file.Wrong(name, place, "a whole number");
        }
        return row;
    });

    static Dictionary<string, (int, int)> Things(Content content, Crew crew)
    {
        var things = new Dictionary<string, (int, int)>();
        foreach (var rows in content.Files("tables", "item*.json", deep: false).Select(file => content.Json(file))
            .Concat(Equipment.Make(content).Where(table => table.Table == "item").Take(1).Select(table => table.Rows)))
            foreach (var (id, row) in rows.Pairs)
                if (row.Has("Name")) things.TryAdd(row.Text("Name"), (row.Int("ItemType", 0), int.Parse(id)));
        foreach (var person in crew.People.Where(person => person.IsHero))
            things[$"{person.Name}'s keepsake"] = (soul, person.Id + keepsake);
        return things;
    }
}
