/*
 * Turns the offers, the patron levels and the texts of their privileges into four tables: levels,
 * offers, daily rewards and chest items. Make first completes the rows of the levels, because the
 * ChestID written there is read again for the chest's offer and for its item. Sell then fills the
 * offers and rewards line by line, and a chest for each level joins the offers. Chest works out
 * what lies inside from the credits that the level asks for.
 */
using static Velmora.ContentBuilder.Crew;
using static Velmora.Tables.Goods;
using Velmora.Tables;

namespace Velmora.ContentBuilder;

/// <summary>What money buys, what each patron level allows, and the chests that the levels open.</summary>
static class Patrons
{
    const string folder = "tables/shops", offers = $"{folder}/offers.txt", levels = $"{folder}/patrons.txt",
        words = $"{folder}/privileges.txt";
    /// <summary>
    /// The chest of level 3 is item 4883. Modes.Make puts its prizes into "item" too, from 4840 on,
    /// so the two ranges must stay apart.
    /// </summary>
    const int firstChest = 4880, plain = 10, whole = 10000, everywhere = 1;
    const int box = (int)EItemType.CHEST;
    // Kinds of offers.
    const int glints = 0, card = 1, chest = 2, first = 3, carrier = 5;

    [TableMaker]
    public static IEnumerable<(string Table, JsonValue Rows)> Make(Content content)
    {
        if (Crew.Of(content) is not { } crew || !content.Has(levels) || !content.Has(offers)) yield break;
        var (file, said, things) = (content.Recipe(offers), content.Recipe(words), Things.Of(content, crew));
        var allowed = Shops.Columns(content.Recipe(levels), 0);
        // The rows are changed in place, so allowed holds the new fields afterwards. All three
        // values are worked out before the first is written.
        foreach (var (level, row) in allowed.Pairs)
            (row["ChestID"], row["EmphasiSprivilege"], row["Description"]) =
                (firstChest + int.Parse(level), News(said, row, int.Parse(level)), string.Join('&', Lines(said, row)));
        yield return ("role_vip_level", allowed);

        var (sold, gifts) = (JsonValue.Map(), JsonValue.Map());
        foreach (var (kind, line) in file.Lines) Sell(kind, line, sold, gifts, things);
        foreach (var (level, row) in allowed.Pairs)
        {
            // Rounded, but never free for a level that asks for credits: 0.3 becomes 1, while a
            // level with 0 credits keeps the price 0.
            var price = (int)Math.Max(Math.Round(row.Int("Credits") * file.Number("worth", 0)), row.Int("Credits") > 0 ? 1 : 0);
            // The offer has the same number as the item it sells. Without a "half" line the
            // discount stays at whole.
            sold[$"{row.Int("ChestID")}"] = Offer(chest, $"The chest of Patron {level}", price, discount: (int)file.Number("half", whole));
        }
        yield return ("vip_charge", sold);
        yield return ("vip_xiaowo_reward", gifts);
        yield return ("item",
            Table(allowed.Pairs, row => row.Value.Int("ChestID"), row =>
            Chest(file, things, int.Parse(row.Key), row.Value.Int("Credits"))));
    }

    static void Sell(string kind, string[] line, JsonValue sold, JsonValue gifts, Things things)
    {
        // Each line begins with number, name and price; what follows depends on the kind.
        int Number(int place) => int.Parse(line[place]);
        // The reward shares its number with the offer, and takes all words of the line from this
        // place on.
        void Daily(int level, int from) => gifts[line[0]] = new()
        {
            ["OpenLevel"] = level, ["RewardName"] = line[1],
                ["Reward"] = JsonValue.ListOf(line.Skip(from).Select(gift => things.Item(gift, offers))),
        };
        // Lines such as "worth", "half", "thing" and "gift" come by here as well and match no
        // case; Make and Chest read them.
        switch (kind)
        {
            case "glints":
                // One line makes two offers: number 3 carries the extra credits and names 13 as
                // its InsteadItem, and 13 is the same without the extra. No other offer may
                // therefore use a number ten above.
                sold[line[0]] = Offer(first, line[1], Number(2), Number(3), Number(4), instead: Number(0) + plain);
                sold[$"{Number(0) + plain}"] = Offer(glints, line[1], Number(2), Number(3));
                break;
            case "card":
                // Things after the fifth word are optional, and open from level 0.
                sold[line[0]] = Offer(card, line[1], Number(2), Number(3), daily: Number(4));
                if (line.Length > 5) Daily(0, 5);
                break;
            case "carrier":
                sold[line[0]] = Offer(carrier, line[1], Number(2));
                Daily(Number(3), 4);
                break;
        }
    }

    /// <summary>
    /// ProductId comes from the name: "Sailor's Card" gives "sailors_card", so a new name changes
    /// it as well.
    /// </summary>
    static JsonValue Offer(int kind, string name, int price, int credits = 0, int more = 0, int daily = 0, int instead = 0,
        int discount = whole) => new()
    {
        ["ProductId"] = name.ToLowerInvariant().Replace(' ', '_').Replace("'", ""), ["ItemName"] = name, ["ItemDes"] = name,
            ["Price"] = price, ["BaseCredits"] = credits, ["ExtraCredits"] = more,
        ["MonthCredits"] = daily, ["InsteadItem"] = instead, ["Discount"] = discount, ["Cnt"] = 1, ["IsMonth"] = kind,
            ["PlatformType"] = everywhere,
    };

    /// <summary>
    /// Privileges that the level lacks or has at 0 are left out. The values are joined by commas
    /// again, and {0} becomes the level's number.
    /// </summary>
    static IEnumerable<string> Lines(Recipe said, JsonValue row) =>
        said.Lines.Where(line => row.Has(line.Name) && row.Int(line.Name) > 0)
            .Select(line => string.Join(", ", line.Values).Replace("{0}", $"{row.Int(line.Name)}"));

    /// <summary>
    /// Level 0 takes the first "news" line. Levels beyond the last one take the text of the
    /// privilege that "later" names; only there is {0} filled in, since Replace belongs to the
    /// right side of the ??.
    /// </summary>
    static string News(Recipe said, JsonValue row, int level) =>
        said.Each("news").Select(line => line.Word("news", "")).ElementAtOrDefault(level) ?? said.Word(said.Word("later", ""), "")
            .Replace("{0}", $"{row.Int(said.Word("later", ""))}");

    /// <summary>Equal shares of the chest's worth for all things of which one isn't too dear.</summary>
    static JsonValue Chest(Recipe file, Things things, int level, int paid)
    {
        var all = file.Each("thing").Select(line => (Name: line.Word("thing", ""), Worth: line.Number("thing", 1, 1))).ToArray();
        var worth = paid * file.Number("worth", 0);
        // With a worth of 12 and things at 1, 3 and 10, the limit is 12 / 3 = 4, so the first two
        // stay. If all are too dear, the first of the file is taken; at least one "thing" line
        // must exist.
        var chosen = all.Where(thing => thing.Worth <= worth / all.Length).DefaultIfEmpty(all[0]).ToArray();
        // The worth is shared anew among the chosen: 6 for each of the two, which gives 6 and 2
        // pieces.
        var contents = chosen.Select(thing => $"{thing.Name} {Math.Max(Math.Round(worth / chosen.Length / thing.Worth), 1)}");
        // A level without credits has no worth to share, and gets the fixed "gift" list.
        if (paid == 0) contents = file.Values("gift");
        // Quality rises by one every three levels: 2 up to level 2, 3 from level 3, and 6 from
        // level 12 on.
        return new()
        {
            ["ItemType"] = box, ["BagType"] = consumable, ["Name"] = $"Chest of Patron {level}",
                ["Description"] = "For those who keep the Wick lit.", ["Icon"] = "item-411", ["Resource"] = "",
            ["MaxCount"] = 1, ["Quality"] = Math.Clamp(2 + level / 3, 2, 6), ["SortVal"] = 10, ["Price"] = 0, ["Path"] = "0",
                ["EnchantValue"] = 0, ["IsUsed"] = 0, ["UseLevel"] = 0, ["Value"] = 0,
            ["ChangeList"] = JsonValue.ListOf(contents.Select(thing => things.Item(thing, offers))),
        };
    }
}
