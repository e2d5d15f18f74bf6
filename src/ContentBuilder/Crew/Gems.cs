using static Velmora.ContentBuilder.Crew;
using static Velmora.Tables.Goods;
using Velmora.Tables;

namespace Velmora.ContentBuilder;

/// <summary>What gems give by level, what is asked for improving them, and their parts.</summary>
static class Gems
{
    const int water = 120, hammer = 121;
    const int part = (int)EItemType.GEM_FRAGMENT, washing = (int)EItemType.GEM_UP_MATERAIL,
        setting = (int)EItemType.GEM_QUALITY_UP_MATERIAL;
    const int copper = (int)EItemID.GemLowCoin, silver = (int)EItemID.GemHighCoin;
    const int places = 6, qualities = 6, good = 4, main = 1, fight = 2, more = 3, certain = 10000;
    static readonly string[] ordinals = ["first", "second", "third", "fourth", "fifth", "sixth"];

    [TableMaker]
    public static IEnumerable<(string Table, JsonValue Rows)> Make(Content content) =>
        Crew.Of(content) is { } crew && content.Has("tables/crew/gems.txt")
            ? new Book(content.Recipe("tables/crew/gems.txt"), content.Json("tables/item.json"), crew.Balance.Int("levels")).Tables() : [];

    /// <summary>The parts of gem 5001 are 500101 to 500106.</summary>
    static int Part(int gem, int place) => gem * 100 + place;

    sealed class Book(Recipe file, JsonValue things, int captainLevels)
    {
        readonly Numbers numbers = new(file);
        readonly (int Id, int Main, int Fight)[] gems = [.. file.Each("gem").Select(
            line => ((int)line.Number("gem", 0), (int)line.Number("gem", 0, 1), (int)line.Number("gem", 0, 2)))];
        readonly (int Level, int Attribute, int Value)[] extras = [.. file.Each("more").Select(
            line => ((int)line.Number("more", 0), (int)line.Number("more", 0, 1), (int)line.Number("more", 0, 2)))];
        int Levels => numbers.Int("levels");
        (int Gem, int Place)[] Parts => [.. gems.SelectMany(one => Enumerable.Range(1, places).Select(place => (one.Id, place)))];

        public IEnumerable<(string, JsonValue)> Tables() => [.. Worn(), .. Care(), .. Pieces(), .. Finds()];

        double New(string attribute, int level) => numbers[attribute] + numbers[attribute, 1] * level;
        IEnumerable<(int Level, int Attribute, int Value)> Woken(int level) => extras.Where(extra => extra.Level <= level);
        JsonValue Limit(int attribute, double value, int step) =>
            JsonValue.List(attribute, (int)(value * numbers["limit"] / 100 * (step + 1)));

        /// <summary>What a gem gives.</summary>
        IEnumerable<(string, JsonValue)> Worn()
        {
            var best = numbers.Int("levels", 1);
            JsonValue Price(int id, int level)
            {
                var price = JsonValue.List();
                if (level == 0) return price;
                price.Add(Item(currency, gulls, numbers["level price"] * level));
                price.Add(Item(setting, hammer, numbers["level price", 1] * level));
                if (level >= best) price.Add(Item(gem, id, numbers["level price", 2]));
                return price;
            }
            string Told(int level)
            {
                var awakes = extras.Where(extra => extra.Level == level).Select(extra => $"+{extra.Value} {name[extra.Attribute]}");
                return awakes.FirstOrDefault("");
            }
            yield return ("role_treasure", Table(gems, one => one.Id, one => Steps(0, Levels, level => new()
            {
                ["Quality"] = level < best ? good : good + 1, ["Icon"] = $"item-{one.Id}", ["BigIcon"] = $"item-{one.Id}",
                ["Description"] = Told(level), ["ReqData"] = Price(one.Id, level),
            })));
            yield return ("treasure_attr_fellow",
                Table(gems, one => one.Id, one => Steps(0, Levels, level => Gifts(one.Main, one.Fight, level))));
            yield return ("treasure_attr_limit", Table(gems, one => one.Id,
                one => Table(Enumerable.Range(0, captainLevels / 10 + 1), step => step * 10, step => new()
            {
                ["Attr"] = JsonValue.List(Limit(one.Main, New($"{one.Main}", 0), step), Limit(one.Fight, New("fights", 0), step)),
            })));
        }

        JsonValue Gifts(int ofMain, int ofFight, int level)
        {
            var woken = Woken(level).ToArray();
            // An attribute stands there once: more of the main one belongs to it.
            var value = New($"{ofMain}", level) + woken.Where(extra => extra.Attribute == ofMain).Sum(extra => extra.Value);
            var effect = woken.Length > 0 ? $"fx_gem_woken_{woken.Length}_prefab" : "";
            var others = woken.Where(extra => extra.Attribute != ofMain).Select(extra => Gift(more, extra.Attribute, extra.Value));
            return JsonValue.ListOf([Gift(main, ofMain, value, effect), Gift(fight, ofFight, New("fights", level)), .. others]);
        }

        /// <summary>What is asked for improving one, and what comes back.</summary>
        IEnumerable<(string, JsonValue)> Care()
        {
            yield return ("treasure_belessing", Steps(0, Levels, _ => new()
            {
                ["ReqData"] = JsonValue.List(Item(washing, water, numbers["blessing"]), Item(currency, gulls, numbers["blessing", 1])),
            }));
            yield return ("treasure_reborn_consume", Steps(0, Levels, level => new()
            {
                ["1"] = new()
                {
                    ["ReturnPercent"] = certain,
                    ["ConsumeItem"] = JsonValue.List(Item(currency, glints, numbers["reset"] * Math.Max(level, 1))),
                },
                ["2"] = new() { ["ReturnPercent"] = numbers.Int("reset", 1) * 100, ["ConsumeItem"] = JsonValue.List() },
            }));
            (string Name, int Id)[] scrap = [("salt", salt), ("copper tokens", copper), ("silver tokens", silver)];
            yield return ("treasure_split", Steps(1, qualities, quality => new()
            {
                ["ReqData"] = JsonValue.ListOf(scrap.Where(kind => numbers.Int(kind.Name, quality - 1) > 0)
                    .Select(kind => Item(currency, kind.Id, numbers[kind.Name, quality - 1]))),
            }));
        }

        IEnumerable<(string, JsonValue)> Pieces()
        {
            yield return ("treasure_fragment", Table(Parts, one => Part(one.Gem, one.Place),
                one => new() { ["ItemID"] = one.Gem, ["Position"] = one.Place }));
            yield return ("treasure_fragment_array", Table(gems, one => one.Id, one =>
                new() { ["Fragments"] = JsonValue.ListOf(Enumerable.Range(1, places).Select(place => (JsonValue)Part(one.Id, place))) }));
            yield return ("item", Table(Parts, one => Part(one.Gem, one.Place), one => new()
            {
                ["ItemType"] = part, ["BagType"] = part,
                ["Name"] = $"{things[$"{one.Gem}"].Text("Name")}, {ordinals[one.Place - 1]}\u00a0part",
                ["Description"] = "Six different ones make a whole. They want to.", ["Icon"] = $"item-{one.Gem}",
                ["Resource"] = "", ["MaxCount"] = 999, ["Quality"] = good, ["SortVal"] = 30, ["Price"] = 0, ["Path"] = "1",
                ["EnchantValue"] = 0, ["IsUsed"] = 0, ["UseLevel"] = 0, ["Value"] = 0, ["ChangeList"] = JsonValue.List(),
            }));
        }

        /// <summary>The boxes in which they are found.</summary>
        IEnumerable<(string, JsonValue)> Finds()
        {
            yield return ("treasure_group", Steps(1, 2, kind => new()
            {
                ["Price"] = numbers.Int("box", kind - 1), ["Discount"] = 100, ["SpeCnt"] = 0, ["SpeID"] = 0,
                ["Integral"] = JsonValue.List(),
            }));
            yield return ("treasure_item", new()
            {
                ["1"] = JsonValue.ListOf(file.Each("find").Select(line => Array.ConvertAll(line.Lines.First().Values, int.Parse))
                    .SelectMany(find => find[2] > 0 ? [Find(find[0], find[1], find[2], find[3])]
                        : Parts.Select(one => Find(1, part, Part(one.Gem, one.Place), 1)))),
            });
        }
    }

    static readonly Dictionary<int, string> name = new() { [4] = "life", [5] = "attack", [6] = "magic attack" };

    static JsonValue Gift(int kind, int attribute, double value, string effect = "") => new()
    {
        ["AttrType"] = kind, ["EffectName"] = effect, ["ActingOnFellow"] = JsonValue.List(),
        ["Attribute"] = JsonValue.List(0, attribute, (int)value),
    };
    static JsonValue Find(int chance, int type, int id, int count) =>
        new() { ["ItemID"] = id, ["ItemNum"] = count, ["ItemType"] = type, ["Rate"] = chance };
}
