using Velmora.Tables;
using static Velmora.ContentBuilder.Crew;
using static Velmora.Tables.Goods;

namespace Velmora.ContentBuilder;

/// <summary>
/// The Dark Isles as tables/sea/isles.json tells them: six caves each, and a door behind which somebody waits who belongs to a chapter.
/// </summary>
public static class DarkIsles
{
    const string file = "tables/sea/isles.json";
    const int scene = 12001, hundred = 100, caves = 6, team = 5, firstBadge = 31000, kinds = 8, fair = 40, guards = 1, places = 3;
    const int sceneType = SceneTypes.SCENE_TYPE_TREASURE;
    const int firstEnchantment = 32000;

    /// <summary>A cave, or the door behind them, which is the last one.</summary>
    sealed record Cave(JsonValue Told, JsonValue Isle, int Number, int Place)
    {
        public int Id => Number * hundred + Place;
        public int Stage => scene * hundred + (Number - 1) * (caves + 1) + Place;
        public bool IsDoor => Place > caves;
        public bool IsLast => Place == caves;
        KeyValuePair<string, JsonValue> Words => IsDoor ? Told["door"].Pair(0) : Isle["caves"].Pair(Place - 1);
        public string Name => Words.Key;
        public string Text => Words.Value.Text();
        public int Stars => Isle.Int("stars") + (IsDoor ? 1 : 0);
        /// <summary>Grown teams are ahead of their captains. Whoever waits behind the door is much more than one of his level.</summary>
        public int Level => Isle.Int("opens") is var opens
            ? opens + Math.Max(opens - fair, 0) / 2 + (IsDoor ? -Told.Int("door_below") : Place - 1) : 0;
        /// <summary>
        /// What may be found: each cave has two kinds of badges, and in the deeper isles four of them have an enchantment each.
        /// </summary>
        public IEnumerable<JsonValue> Finds =>
            [.. new[] { 0, 3 }.Select(step => Item(badge, firstBadge + (1 + (Number + Place + step) % kinds) * hundred + Stars, 1)),
                .. Enchantment()];

        JsonValue[] Enchantment()
        {
            const int first = 2, families = 4, strengths = 3;
            return Isle.Int("enchantments", 0) is > 0 and var strength && Place - first is >= 0 and < families and var family
                ? [Item(enchantment, firstEnchantment + family * strengths + strength, 1)] : [];
        }
    }

    static JsonValue? Told(Content content) =>
        content.Has(file) ? content.Once("dark isles", () => content.Json(file)) : null;
    static Cave[] Caves(JsonValue told) => [.. told["isles"].SelectMany(
        (isle, number) => Enumerable.Range(1, caves + 1).Select(place => new Cave(told, isle, number + 1, place)))];

    /// <summary>The items that lie in any cave.</summary>
    internal static int[] Finds(Content content) =>
        Told(content) is { } told ? [.. Caves(told).SelectMany(cave => cave.Finds).Select(find => find.Int(1))] : [];

    [TableMaker]
    public static IEnumerable<(string Table, JsonValue Rows)> Make(Content content) =>
        Told(content) is { } told && Crew.Of(content) is { } crew ? Tables(told, crew) : [];

    static IEnumerable<(string, JsonValue)> Tables(JsonValue told, Crew crew)
    {
        var all = Caves(told);
        yield return ("badge_game_island", Table(told["isles"].Index(), isle => isle.Index + 1, isle =>
        {
            var own = all.Where(cave => cave.Number == isle.Index + 1).ToArray();
            var found = own.Where(cave => !cave.IsDoor).SelectMany(cave => cave.Finds).DistinctBy(one => one.Int(1)).Take(4).ToArray();
            return new()
            {
                ["island_name"] = isle.Item.Text("name"), ["main_output"] = JsonValue.List(found[0]),
                [$"{isle.Index + 1}"] = new()
                {
                    ["level_name"] = $"ostrivane_text_{isle.Index + 1}", ["unlock_level"] = isle.Item.Int("opens"),
                    ["might"] = isle.Item.Int("might"), ["pre_island_id"] = isle.Index,
                    ["scene_id"] = JsonValue.ListOf(own.Where(cave => !cave.IsDoor).Select(cave => (JsonValue)cave.Id)),
                    ["drop_item_list"] = JsonValue.ListOf([.. found.Select(one => one.Copy()),
                        Item(currency, gulls, IsleRules.Gulls(isle.Item.Int("opens")))]),
                },
            };
        }));
        yield return ("badge_game_scene", Table(all, cave => cave.Id, cave => new()
        {
            ["duration"] = cave.IsDoor ? told.Int("door_minutes") * 60 : 0, ["enter_cost"] = cave.Isle.Int("oil"),
            ["enter_energy"] = cave.Isle.Int("oil"), ["fight_scene"] = cave.Stage,
            ["mystery_scene_appear_prob"] = cave.IsDoor ? 0 : Numbers.Share(told.Real("door_chance")),
            ["mystery_scene_id"] = cave.IsDoor ? 0 : cave.Number * hundred + caves + 1,
            // Whether a badge lies there, in ten-thousandths.
            ["scene_drop"] = Numbers.Share(cave.IsDoor || cave.IsLast ? 1 : told.Real("badge_chance")), ["scene_name"] = cave.Name,
            ["teamleader_id"] = Foes(cave, crew)[0],
            ["opponent_effect_rate"] = JsonValue.List(), ["our_effect_rate"] = JsonValue.List(),
            ["opponent_badge"] = JsonValue.ListOf(cave.Finds),
            ["opponent"] = JsonValue.List(JsonValue.ListOf(Foes(cave, crew).Select(foe => (JsonValue)foe))),
            ["opponent_badge_level"] = JsonValue.List(),
        }));
        yield return ("scene_setting", new() { [$"{scene}"] = new SceneRow(sceneType, "The Dark Isles", "Bring lamp oil, take badges.")
        {
            LowLevel = all[0].Isle.Int("opens"),
        } });
        yield return ("scene", new() { [$"{scene}"] = Table(all, cave => cave.Stage,
            cave => new StageRow(cave.Stage, sceneType, cave.Stage % hundred, cave.Name)
        {
            Description = cave.Text, DungeonType = cave.IsDoor ? StageRow.Boss : StageRow.Usual, ActiveOpenLevel = cave.Isle.Int("opens"),
        }) });
    }

    /// <summary>The first of them leads. Behind the door a great one has only one with him.</summary>
    static int[] Foes(Cave cave, Crew crew)
    {
        var people = cave.Isle["people"].Select(name => crew.Npc(name.Text(), cave.Level, file)).ToArray();
        return cave.IsDoor ? [crew.Npc(cave.Isle.Text("behind"), cave.Level, file), .. Enumerable.Repeat(people[1], guards)]
            : [.. Enumerable.Range(0, team).Select(at => people[(at + cave.Place - 1) % people.Length])];
    }

    /// <summary>The lamp reaches less far with every second cave.</summary>
    public static IEnumerable<JsonValue> Maps(Content content) => Told(content) is not { } told ? []
        : Caves(told).GroupBy(cave => Math.Min((cave.Place - 1) / 2, places - 1)).Select(dark => new JsonValue
    {
        ["id"] = JsonValue.ListOf(dark.Select(cave => (JsonValue)cave.Stage)), ["name"] = "The Dark Isles",
        ["levelname"] = $"{told.Text("place")}{dark.Key + 1}",
        ["battle"] = JsonValue.List(new JsonValue { ["field"] = 1 }),
    });
}
