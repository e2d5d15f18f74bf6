using static Velmora.ContentBuilder.Crew;
using static Velmora.Tables.Goods;
using Velmora.Tables;

namespace Velmora.ContentBuilder;

/// <summary>
/// The chapters as tables/chapters tells them, and each of them again in a
/// storm: stronger enemies, few tries a day, and keepsakes of a hero.
/// </summary>
public static class Chapters
{
    const int firstFair = 10000, firstStorm = 20000, firstChest = 4600, money = 1, tavern = 106, tale = 201, certain = 10000;
    const int fair = SceneTypes.SCENE_TYPE_COMMON, storm = SceneTypes.SCENE_TYPE_ELITE, chestOfStars = (int)EItemType.CHEST;
    const string folder = "tables/chapters", rulesFile = folder + "/rules.txt";

    /// <summary>One stage: its scene, its place in it from 1, and its place among all of its kind.</summary>
    internal sealed record Stage(int Type, int Scene, int Place, int Turn, JsonValue Chapter, JsonValue Data)
    {
        public int Id => Scene * 100 + Place;
        public bool IsLast => Place == Chapter["stages"].Count;
        /// <summary>Where it is fought: mostly where the chapter is at home.</summary>
        public string Ground => Data.Has("place") ? Data.Text("place") : Chapter.Text("place");
        /// <summary>The file config/triggers_….json that says how foes come, if not as they always do there.</summary>
        public string Comes => Data.Text("comes", "");
        public string[][] Waves => Data["waves"] is { Count: > 0 } waves
            ? [.. waves.Select(wave => wave.Text().Split(',', StringSplitOptions.TrimEntries))]
            : throw new FormatException($"{Data.Path[1..]}: \"{Data.Text("name")}\" has no waves");
    }

    static (int Number, JsonValue Data)[] Told(Content content)
    {
        (int Number, JsonValue Data)[] all = [.. content.Files(folder, "*.json").Select(
            file => (Number: int.Parse(Content.Name(file)), content.Json(file))).OrderBy(chapter => chapter.Number)];
        foreach (var (place, chapter) in all.Index())
            if (chapter.Number != place + 1)
                throw new FormatException($"{folder}/{place + 1}.json is missing, and nobody gets on to chapter {chapter.Number}");
        return all;
    }

    /// <summary>All stages of one kind in the order in which they are played.</summary>
    internal static IEnumerable<Stage> Stages(Content content, int type)
    {
        var turn = 0;
        foreach (var (number, chapter) in Told(content))
            for (var place = 1; place <= chapter["stages"].Count; place++)
                yield return new(type, (type == fair ? firstFair : firstStorm) + number, place, ++turn, chapter,
                    chapter["stages"][place - 1]);
    }
    /// <summary>For each chapter, the turn of its first stage.</summary>
    internal static int[] Begins(Content content) =>
        [.. Stages(content, fair).Where(stage => stage.Place == 1).Select(stage => stage.Turn)];
    internal static IEnumerable<Stage> Stages(Content content) => [.. Stages(content, fair), .. Stages(content, storm)];

    static Book? Of(Content content) => Crew.Of(content) is { } crew && content.Has(rulesFile)
        ? content.Once("chapters", () => new Book(content, crew, new(content.Recipe(rulesFile)))) : null;

    [TableMaker]
    public static IEnumerable<(string Table, JsonValue Rows)> Make(Content content) => Of(content)?.Tables() ?? [];

    /// <summary>Tells the items which ways lead to them.</summary>
    internal static void Lead(Content content, JsonValue items)
    {
        foreach (var ways in Of(content)?.Ways().GroupBy(way => way.Item, way => (JsonValue)way.Path) ?? [])
            if (items.Has($"{ways.Key}")) items[$"{ways.Key}"]["Location"] = JsonValue.ListOf(ways.Distinct());
    }

    sealed class Book(Content content, Crew crew, Numbers rules)
    {
        readonly Things things = Things.Of(content, crew);
        readonly Stage[] stages = [.. Stages(content)];

        public IEnumerable<(string, JsonValue)> Tables()
        {
            var scenes = stages.GroupBy(stage => stage.Scene).Select(scene => scene.First()).ToArray();
            return
            [
                ("scene_setting", Table(scenes, scene => scene.Scene, Setting)),
                ("item", ChestItems(scenes)),
                ("scene", Table(stages.GroupBy(stage => stage.Scene), scene => scene.Key, scene => Table(scene, stage => stage.Id, Row))),
                ("scene_monster", Table(stages, stage => stage.Id, Foes)),
                ("first_drop", Table(stages, stage => stage.Id, stage => new() { ["FirstDrop"] = First(stage) })),
                ("scene_monster_drop", Table(stages, stage => stage.Id, DropRows)),
                ("item_path", Paths()),
                // Each scene is an element of the world map.
                ("function_jump", Table(scenes, scene => scene.Scene, scene => new()
                {
                    ["ElementType"] = scene.Type, ["ElementName"] = scene.Chapter.Text("name"),
                    ["FunctionArgument"] = JsonValue.List(scene.Scene),
                })),
                ("unlock_required", Table(scenes, scene => scene.Scene, Opens)),
            ];
        }

        JsonValue ChestItems(Stage[] scenes)
        {
            var rows = JsonValue.Map();
            foreach (var scene in scenes)
                foreach (var (place, contents) in Chests(scene).Index())
                {
                    var (id, wild) = (Chest(scene, place), scene.Type == storm);
                    rows[$"{id}"] = new()
                    {
                        ["Name"] = wild ? "Storm chest" : "Star chest", ["Description"] = "Stars open it.",
                        ["ItemType"] = chestOfStars, ["BagType"] = 2, ["Quality"] = 2 + place, ["Price"] = 0, ["Value"] = 0,
                        ["Icon"] = $"item-{id}", ["IsUsed"] = 0, ["SortVal"] = 10, ["UseLevel"] = 0,
                        ["MaxCount"] = 99999, ["EnchantValue"] = 0, ["Path"] = "0", ["Resource"] = wild ? Promised(contents) : "",
                        ["ChangeList"] = contents,
                    };
                }
            return rows;
        }

        JsonValue Foes(Stage stage) => JsonValue.ListOf(stage.Waves.Select((wave, place) => new JsonValue
        {
            ["Wave"] = place + 1, ["Team"] = 1, ["Monsters"] = List(wave.Select(name => Npc(stage, name))),
            ["MonstersCaptain"] = Npc(stage, Boss(wave)),
        }));

        JsonValue DropRows(Stage stage) => Table(Drops(stage).Index(), drop => drop.Index + 1, drop => new()
        {
            ["ItemType"] = drop.Item.Type, ["ItemID"] = drop.Item.Id, ["ItemNum"] = 1, ["Rate"] = drop.Item.Rate,
            ["MaxRate"] = certain, ["AddRate"] = 0,
        });

        JsonValue Paths()
        {
            var paths = Table(stages, stage => stage.Id, stage =>
            {
                var weather = stage.Type == storm ? "Storm " : "";
                return Path($"{weather}{Number(stage)}-{stage.Place} {stage.Data.Text("name")}", $"{stage.Type}:{stage.Scene}:{stage.Id}");
            });
            paths[$"{tavern}"] = Path("The Dry Anchor", $"0:{tavern}");
            return paths;
        }

        /// <summary>A captain's level, and the scene before it.</summary>
        static JsonValue Opens(Stage scene)
        {
            const int level = 1, passed = 12;
            var needs = JsonValue.List(JsonValue.List(level, scene.Chapter.Int("opens")));
            if (Before(scene) is > 0 and var before) needs.Add(JsonValue.List(passed, before));
            return new() { ["RequiredDesc"] = "", ["AccessArgument"] = needs, ["UnlockCondition"] = needs.Copy() };
        }

        static JsonValue Path(string told, string place) => new() { ["Description"] = told, ["Location"] = place };

        /// <summary>
        /// Keepsakes are left at the tavern and fall in storms; everything else is named with a few stages of each chapter.
        /// </summary>
        public IEnumerable<(int Item, int Path)> Ways()
        {
            foreach (var stage in stages)
                foreach (var (type, id, _) in Drops(stage))
                    if (stage.Type == storm ? type == soul : stage.Place == 1 || stage.Place % 5 == 0) yield return (id, stage.Id);
            foreach (var person in crew.People.Where(person => person.IsHero)) yield return (person.Id + keepsake, tavern);
        }

        static int Number(Stage stage) => stage.Scene % firstFair;
        /// <summary>A storm comes when the chapter has been passed in fair weather.</summary>
        static int Before(Stage stage) => stage.Type == storm ? firstFair + Number(stage) : Number(stage) > 1 ? stage.Scene - 1 : 0;
        static int Chest(Stage scene, int place) => firstChest + Number(scene) * 10 + (scene.Type == storm ? 5 : 0) + place;
        IEnumerable<JsonValue> Chests(Stage scene) =>
            scene.Chapter["chests"].Select(contents => JsonValue.ListOf(contents.Select(things.Item)))
                .TakeLast(scene.Type == storm ? 1 : 3);

        /// <summary>What is shown of a chest from afar: no money, if there is anything else.</summary>
        static string Promised(JsonValue contents) => $"{(contents.FirstOrDefault(thing => thing.Int(0) != money) ?? contents[0]).Int(1)}";

        JsonValue Setting(Stage scene) => new SceneRow(scene.Type, scene.Chapter.Text("name"), scene.Chapter.Text("text"))
        {
            SceneDiff = scene.Type, LowLevel = scene.Chapter.Int("opens"), PreposeSceneID = Before(scene),
            StarNum = scene.Chapter["stages"].Count * 3,
            Chest = Chests(scene).Select((_, place) => Chest(scene, place)),
            AssetPath = $"{scene.Chapter.Text("place")}-{scene.Type}",
        };

        /// <summary>What a stage brings or costs, rising with its turn.</summary>
        int Grown(string what, Stage stage) => (int)(rules[what] + rules[what, 1] * (stage.Turn - 1)) * (stage.Type == storm ? 2 : 1);

        JsonValue Row(Stage stage)
        {
            var (data, wild) = (stage.Data, stage.Type == storm);
            var foes = stage.Waves.SelectMany(wave => wave).Distinct().ToArray();
            var bosses = foes.Where(IsBoss).Select(name => Npc(stage, name)).ToArray();
            var others = foes.Where(name => !IsBoss(name)).Select(name => Npc(stage, name)).ToArray();
            var speaker = Npc(stage, data.Text("speaker", ""));
            return new StageRow(stage.Id, stage.Type, stage.Turn, data.Text("name"))
            {
                Description = data.Text(wild ? "storm" : "text"), Dialog = data.Text("says"),
                UnlockDescription = stage.Place > 1
                    ? $"Win {stage.Scene % 100}-{stage.Place - 1} {stage.Chapter["stages"][stage.Place - 2].Text("name")} first."
                    : "Win the chapter before it first.",
                DungeonType = stage.IsLast ? StageRow.Boss : stage.Place % 5 == 0 ? StageRow.Small : StageRow.Usual,
                Energy = wild ? rules.Int("storm") : rules.Int("wind"), RushMax = wild ? rules.Int("storm", 1) : 0,
                PreDungeonID = wild ? (stage.Scene - firstStorm + firstFair) * 100 + stage.Place : 0,
                CheckLevel = StageRow.Proven,
                TeamExp = Grown("captain experience", stage), HeroExp = Grown("hero experience", stage),
                Money = Grown("gulls", stage), ShipCoin = Grown("renown", stage),
                DropID = stage.Id, DropList = Drops(stage).Select(drop => drop.Id),
                SweepExp = $"{tale},{rules.Int("sweep tales")}",
                PosX = (int)Stop(stage).X, PosY = (int)Stop(stage).Y,
                Waves = Enumerable.Range(1, stage.Waves.Length),
                // The face of the last one stands on the map, beside what is said there.
                ShowMonster = [.. others.OrderBy(foe => foe == speaker), .. bosses], ShowEnemyMonster = others, ShowEnemyBoss = bosses,
            };
        }

        /// <summary>Its place on the map of the chapter.</summary>
        SkiaSharp.SKPoint Stop(Stage stage) =>
            SeaMap.Stops(content.Recipe($"charts/{stage.Chapter.Text("place")}.txt")) is var stops && stage.Place <= stops.Length
            ? stops[stage.Place - 1]
            : throw new FormatException($"charts/{stage.Chapter.Text("place")}.txt needs {stage.Chapter["stages"].Count} stops");

        bool IsBoss(string name) => crew.People.Any(person => person.Sort == "bosses" && person.Name == name);
        string Boss(string[] wave) => wave.FirstOrDefault(IsBoss) ?? "";
        int Npc(Stage stage, string name) => name.Length == 0 ? 0
            : crew.Npc(name, stage.Type == storm ? InStorm(stage.Data) : stage.Data.Int("level"), stage.Data.Path);
        int InStorm(JsonValue data) => data.Int("in storm", data.Int("level") + rules.Int("storm", 2));

        JsonValue First(Stage stage) => stage.Type == fair ? JsonValue.ListOf(stage.Data["first"].Select(things.Item))
            : JsonValue.List(Item(soul, things.Known(stage.Data.Text("keepsakes"), stage.Data).Id + keepsake, rules["storm", 3]));

        IEnumerable<(int Type, int Id, int Rate)> Drops(Stage stage)
        {
            if (stage.Type == storm)
                yield return (soul, things.Known(stage.Data.Text("keepsakes"), stage.Data).Id + keepsake,
                    rules.Int("storm", 4) * certain / 100);
            foreach (var drop in stage.Chapter["drops"])
            {
                var (name, rate) = Things.Split(drop);
                var (type, id) = things.Known(name, drop);
                yield return (type, id, rate * certain / 100);
            }
        }
    }

    /// <summary>
    /// Where the fights of the stages take place, as maps of the game: one for all
    /// stages with as many waves where nobody talks, and one for each other.
    /// </summary>
    public static IEnumerable<JsonValue> Maps(Content content)
    {
        var talks = content.Has(dialogues) ? content.Json(dialogues) : new();
        bool Talks(Stage stage) => stage.Type == fair
            && (Lesson(stage).Length > 0 || Enumerable.Range(before, after).Any(moment => talks.Has($"{stage.Id * 10 + moment}")));
        return Stages(content).GroupBy(stage => (Place: stage.Ground, stage.Comes, stage.Waves.Length, Own: Talks(stage) ? stage.Id : 0))
            .Select(group => new JsonValue
        {
            ["id"] = JsonValue.ListOf(group.Select(stage => (JsonValue)stage.Id)), ["name"] = group.First().Chapter.Text("name"),
            ["levelname"] = group.Key.Place,
            ["triggername"] = $"triggers_{(group.Key.Comes.Length > 0 ? group.Key.Comes : group.Key.Place)}",
            ["battle"] = JsonValue.ListOf(Enumerable.Range(1, group.Key.Length)
                .Select(wave => Wave(wave, group.Key.Length, group.Key.Own > 0 ? group.First() : null, talks))),
        });
    }

    // The moments at which people talk, as the numbers of their dialogues end.
    const int before = 1, faceToFace = 2, after = 3;
    const string dialogues = "tables/dialog.json";

    /// <summary>
    /// The script that teaches something in the first wave; "auto" leads to the switch by which the crew fights by itself.
    /// </summary>
    static string Lesson(Stage stage) => stage.Type == fair ? stage.Data.Text("lesson", "") : "";

    /// <param name="own">The stage, if the map is its alone. A scene that "ends" it has people talk by itself.</param>
    static JsonValue Wave(int wave, int waves, Stage? own, JsonValue talks)
    {
        var record = new JsonValue { ["field"] = wave };
        if (own is null) return record;
        var (lesson, ends) = (Lesson(own), own.Data.Text("ends", ""));
        void Say(string when, int moment) { if (talks.Has($"{own.Id * 10 + moment}")) record[when] = own.Id * 10 + moment; }
        if (wave == 1 && lesson == "auto") record["guide_automode"] = 1;
        else if (wave == 1 && lesson.Length > 0) record["guide_script"] = lesson;
        if (wave == 1) Say("dialog_before_interlude", before);
        if (wave < waves) return record;
        Say("dialog_post_interlude", faceToFace);
        if (ends.Length > 0) record["prefab_post_battle"] = ends; else Say("dialog_post_battle", after);
        return record;
    }
}
