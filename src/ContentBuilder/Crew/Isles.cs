using static Velmora.ContentBuilder.Crew;
using static Velmora.Tables.Goods;
using Velmora.Tables;

namespace Velmora.ContentBuilder;

/// <summary>
/// The Far Islands as tables/isles tells them: scenes 15001 and on, each with somebody
/// small at the fifth and tenth stage and somebody on holiday at the last.
/// </summary>
public static class Isles
{
    const string file = "tables/isles/islands.json";
    const int firstScene = 15001, firstChest = 4710, chestsOfOne = 4, firstSmall = 22090000, smallBuff = 150010, hurt = 3, magicHurt = 4;
    const int sceneType = SceneTypes.SCENE_TYPE_THE_WORLD_OF_ADVENTURE, chestOfStars = (int)EItemType.CHEST;
    const int certain = 10_000, usual = StageRow.Usual, small = StageRow.Small, boss = StageRow.Boss;
    const int chart = (int)EItemID.AdventureMap, voucher = (int)EItemID.DRAWCARDSUPPLY;

    sealed record Stage(JsonValue Island, int Isle, int Place)
    {
        public int Scene => firstScene + Isle;
        public int Id => Scene * 100 + Place;
        public int Kind => Place == Island["stages"].Count ? boss : Place % 5 == 0 ? small : usual;
        string Told => Island["stages"].Text(Place - 1);
        public string Name => Told[..Told.IndexOf(':')];
        public string Says => Told[(Told.IndexOf(':') + 1)..].Trim();
        /// <summary>From the first to the last of the island's levels.</summary>
        public int Level => Island["levels"].Int(0)
            + (Island["levels"].Int(1) - Island["levels"].Int(0)) * (Place - 1) / (Island["stages"].Count - 1);
        public string[] Foes => Island.Text("foes").Split(',', StringSplitOptions.TrimEntries);
        /// <summary>Behind each boss, and one for the whole island.</summary>
        public int Chest => firstChest + Isle * chestsOfOne + Place / 5;
        public int IslandChest => firstChest + Isle * chestsOfOne;
        public int Small => firstSmall + Isle * 10 + Place / 5;
    }

    static JsonValue? Told(Content content) =>
        content.Has(file) ? content.Once("isles", () => content.Json(file)) : null;
    static Stage[] Stages(JsonValue told) =>
        [.. told["islands"].SelectMany((island, isle) => island["stages"].Select((_, place) => new Stage(island, isle, place + 1)))];

    [TableMaker]
    public static IEnumerable<(string Table, JsonValue Rows)> Make(Content content) =>
        Told(content) is { } told && Crew.Of(content) is { } crew ? new Book(told, crew, Things.Of(content, crew)).Tables() : [];

    sealed class Book(JsonValue told, Crew crew, Things things)
    {
        readonly Stage[] stages = Stages(told);

        public IEnumerable<(string, JsonValue)> Tables()
        {
            var islands = stages.Where(stage => stage.Place == 1).ToArray();
            var bosses = stages.Where(stage => stage.Kind == boss).ToArray();
            yield return ("npc", Table(stages.Where(stage => stage.Kind == small), stage => stage.Small, stage =>
            {
                var row = Growth.Npc(crew.Person(stage.Foes[stage.Place / 5 % stage.Foes.Length], file),
                    stage.Level + 1);
                (row["InitialBuff01"], row["AvatarScale"]) = (smallBuff, 18500);
                return row;
            }));
            yield return ("role_buff", new() { [$"{smallBuff}"] = LastingBuff.Row("Somebody here") });
            var taken = (int)(certain / told.Real("small boss") - certain);
            yield return ("role_buff_function", new() { [$"{smallBuff}"] = LastingBuff.Does([(hurt, taken), (magicHurt, taken)]) });
            yield return ("scene_setting", Table(islands, island => island.Scene,
                island => new SceneRow(sceneType, island.Island.Text("name"), island.Island.Text("text"))
            {
                LowLevel = island.Island.Int("opens"), PreposeSceneID = island.Isle > 0 ? island.Scene - 1 : 0,
                Chest = [island.IslandChest],
            }));
            yield return ("scene", Table(stages.GroupBy(stage => stage.Scene), scene => scene.Key,
                scene => Table(scene, stage => stage.Id, Row)));
            yield return ("scene_monster", Table(stages, stage => stage.Id,
                stage => JsonValue.ListOf(Waves(stage).Index().Select(wave => new JsonValue
            {
                ["Wave"] = wave.Index + 1, ["Team"] = 1, ["Monsters"] = JsonValue.ListOf(wave.Item.Select(npc => (JsonValue)npc)),
                ["MonstersCaptain"] = stage.Kind == usual ? 0 : wave.Item[0],
            }))));
            yield return ("first_drop", Table(stages, stage => stage.Id, stage => new()
            {
                ["FirstDrop"] = JsonValue.List(Item(currency, gulls, 50 * stage.Level), Item(consumable, chart, 2),
                    things.Item(stage.Island["gifts"][stage.Place % stage.Island["gifts"].Count])),
            }));
            yield return ("item", Chests());
            yield return ("adventure_scene_special", Table(islands, island => island.Scene,
                island => Table(stages.Where(stage => stage.Scene == island.Scene), stage => stage.Id, stage => new()
            {
                ["BuyRandomInfo"] = JsonValue.List(), ["RandomFreeNum"] = 0, ["TreasureDropRate"] = 0,
                ["TreasureRandomInfo"] = JsonValue.List(), ["ShowCaptainID"] = Waves(stage)[^1][0],
            })));
            yield return ("adventure_shop_item_limit",
                Table(told["sold after"].Pairs, good => things.Known(good.Key, good.Value).Id, good => new()
            {
                ["SceneID"] = islands[good.Value.Int() - 1].Scene, ["DungeonID"] = bosses[good.Value.Int() - 1].Id,
            }));
            yield return ("adventure_rank_reward", Table(bosses, stage => stage.Id,
                _ => Table(told["quickest"].Index(), tier => tier.Index + 1, tier => new()
            {
                // Here the id comes before the type.
                ["reward"] = JsonValue.ListOf(tier.Item.Select(things.Item)
                    .Select(item => JsonValue.List(item[1].Copy(), item[0].Copy(), item[2].Copy()))),
            })));
        }

        int[][] Waves(Stage stage)
        {
            int Foe(int place) => crew.Npc(stage.Foes[place % stage.Foes.Length], stage.Level, file);
            var waves = told["waves"].Select(
                (count, wave) => Enumerable.Range(0, count.Int()).Select(place => Foe(place * (wave + stage.Place))).ToArray()).ToArray();
            if (stage.Kind != usual)
                waves[^1] = [stage.Kind == boss ? crew.Npc(stage.Island.Text("boss"), stage.Level, file) : stage.Small,
                    .. waves[^1].Skip(1)];
            return waves;
        }

        JsonValue Row(Stage stage)
        {
            var waves = Waves(stage);
            return new StageRow(stage.Id, sceneType, stage.Place, stage.Name)
            {
                Description = stage.Island.Text("text"), Dialog = stage.Says, DungeonType = stage.Kind, RushMax = 1,
                CheckLevel = StageRow.Proven,
                MonsterBox = stage.Kind == usual ? 0 : stage.Chest,
                Waves = Enumerable.Range(1, waves.Length),
                ShowMonster = waves.SelectMany(wave => wave).Distinct(),
                ShowEnemyBoss = stage.Kind == usual ? [] : [waves[^1][0]],
            };
        }

        JsonValue Chests()
        {
            var rows = JsonValue.Map();
            foreach (var stage in stages)
            {
                if (stage.Place == 1)
                    rows[$"{stage.IslandChest}"] = Chest("Island chest", "The whole island clubbed together.", 5,
                        Item(currency, glints, 50), Item(consumable, chart, 10), Item(consumable, voucher, 1));
                if (stage.Kind == usual) continue;
                var (name, _) = Things.Split(stage.Island.Text("timber").Split(',', StringSplitOptions.TrimEntries)[stage.Place / 5 - 1]);
                var (type, id) = things.Known(name, stage.Island["timber"]);
                rows[$"{stage.Chest}"] = Chest("Holiday chest", "Somebody sat on it, and has been asked to get up.",
                    2 + stage.Place / 5, Item(type, id, 3));
            }
            return rows;
        }

    }

    /// <summary>A chest that is opened where it is found.</summary>
    internal static JsonValue Chest(string name, string text, int quality, params JsonValue[] contents) => new()
    {
        ["Name"] = name, ["Description"] = text, ["ItemType"] = chestOfStars, ["BagType"] = 2, ["Quality"] = quality, ["Price"] = 0,
        ["Value"] = 0, ["Icon"] = "item-4612", ["IsUsed"] = 0, ["SortVal"] = 10, ["UseLevel"] = 0,
        ["MaxCount"] = 99999, ["EnchantValue"] = 0, ["Path"] = "0", ["Resource"] = "", ["ChangeList"] = JsonValue.ListOf(contents),
    };

    /// <summary>Where the fights take place.</summary>
    public static IEnumerable<JsonValue> Maps(Content content) =>
        Told(content) is not { } told ? [] : Stages(told).GroupBy(stage => stage.Scene).Select(island => new JsonValue
    {
        ["id"] = JsonValue.ListOf(island.Select(stage => (JsonValue)stage.Id)), ["name"] = island.First().Island.Text("name"),
        ["levelname"] = island.First().Island.Text("place"),
        ["battle"] = JsonValue.ListOf(told["waves"].Select((_, wave) => new JsonValue { ["field"] = wave + 1 })),
    });
}
