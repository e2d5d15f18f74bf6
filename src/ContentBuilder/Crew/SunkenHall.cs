using static Velmora.ContentBuilder.Crew;
using static Velmora.Tables.Goods;
using Velmora.Tables;

namespace Velmora.ContentBuilder;

/// <summary>
/// The Sunken Hall as tables/hall tells it: each of its halls at three depths, and in every room somebody who lasts for many fights.
/// A scene is 80001 and on, three to a hall.
/// </summary>
public static class SunkenHall
{
    const string file = "tables/hall/rooms.json";
    // The rules of the Regatta stand with the first scene.
    const int firstScene = 80001, firstChest = 4850, firstHost = 22080000, whole = 10000, perCent = 100;
    const int sceneType = SceneTypes.SCENE_TYPE_ALLIANCE_COMMON, knots = (int)EItemID.PRESTIGE;
    /// <summary>What helps whoever fights in a hall; the scripts know it by this number and that of the hall.</summary>
    const int firstBuff = 180030, ownSide = 2;
    /// <summary>The rooms behind which a chest stands.</summary>
    static readonly int[] chests = [2, 5, 8];

    sealed record Scene(JsonValue Hall, JsonValue Depth, int Type, int Deep)
    {
        public int Id => firstScene + (Type - 1) * 3 + Deep;
        public int Stage(int room) => Id * 100 + room + 1;
        public int Chest(int place) => firstChest + Deep * chests.Length + place;
    }

    static JsonValue? Told(Content content) =>
        content.Has(file) ? content.Once("sunken hall", () => content.Json(file)) : null;
    static Scene[] Scenes(JsonValue told) =>
        [.. told["halls"].SelectMany((hall, type) => told["depths"].Select((depth, deep) => new Scene(hall, depth, type + 1, deep)))];

    [TableMaker]
    public static IEnumerable<(string Table, JsonValue Rows)> Make(Content content) =>
        Told(content) is { } told && Crew.Of(content) is { } crew ? Tables(told, crew) : [];

    static IEnumerable<(string, JsonValue)> Tables(JsonValue told, Crew crew)
    {
        var scenes = Scenes(told);
        var hosts = told["halls"].SelectMany(hall => hall["rooms"]).Select(room => room.Text("who")).Distinct().ToArray();
        int Host(JsonValue room, Scene scene) => firstHost + Array.IndexOf(hosts, room.Text("who")) * 10 + scene.Deep;

        // The chest behind a room, if there is one.
        int Behind(Scene scene, int room) => Array.IndexOf(chests, room + 1) is >= 0 and var place ? scene.Chest(place) : 0;

        yield return ("npc", Table(hosts.SelectMany((name, place) => told["depths"].Select(
            (depth, deep) => (Name: name, Id: firstHost + place * 10 + deep, Level: depth.Int("foes")))), host => host.Id, host =>
        {
            var row = Growth.Npc(crew.Person(host.Name, file), host.Level);
            // Each fight meets a part of him. Nobody throws him out of his own room.
            (row["LifeValue"], row["NpcType"]) = ((told.Int("fights") - 1) * whole, 1 + 4 + 8);
            return row;
        }));
        yield return ("scene_setting", Table(scenes, scene => scene.Id,
            scene => new SceneRow(sceneType, scene.Hall.Text("name"), scene.Hall.Text("text"))
        {
            SceneDiff = scene.Deep + 1, LowLevel = scene.Depth.Int("level"), ConsumeMoney = scene.Depth.Int("cost"),
            Chest = scene.Hall["rooms"].Select((_, room) => Behind(scene, room)), AssetPath = "sunken-1",
        }));
        yield return ("scene", Table(scenes, scene => scene.Id,
            scene => Table(scene.Hall["rooms"].Index(), room => scene.Stage(room.Index), room =>
        {
            int[] host = [Host(room.Item, scene)];
            return new StageRow(scene.Stage(room.Index), sceneType, room.Index + 1, room.Item.Text("name"))
            {
                Description = scene.Hall.Text("text"), Dialog = room.Item.Text("says"), DungeonType = StageRow.Boss,
                Energy = told.Int("wind"), MonsterBox = Behind(scene, room.Index), ShowMonster = host, ShowEnemyBoss = host,
            };
        })));
        var rooms = scenes.SelectMany(scene => scene.Hall["rooms"].Select((room, place) => (Scene: scene, Room: room, Place: place)));
        yield return ("scene_monster", Table(rooms, stage => stage.Scene.Stage(stage.Place), stage =>
        {
            var (host, level) = (Host(stage.Room, stage.Scene), stage.Scene.Depth.Int("foes"));
            var guards = told.Text("guards").Split(',', StringSplitOptions.TrimEntries).Select(name => crew.Npc(name, level, file));
            return JsonValue.List(new JsonValue
            {
                ["Wave"] = 1, ["Team"] = 1, ["MonstersCaptain"] = host, ["Monsters"] = List(guards.Prepend(host)),
            });
        }));
        var filled = scenes.Where(scene => scene.Type == 1).SelectMany(scene => chests.Select((_, place) => (Scene: scene, Place: place)));
        yield return ("item", Table(filled, chest => chest.Scene.Chest(chest.Place), chest =>
        {
            var money = 100 * chest.Scene.Depth.Int("level");
            return Isles.Chest("Barnacled chest", "It stood behind somebody who has sat down.", 2 + chest.Place,
                Item(currency, knots, 40), Item(currency, gulls, money), Item(consumable, seaHeart, 1 + chest.Place));
        }));
        var buffs = told["halls"].Select((hall, type) => (Id: firstBuff + type + 1, Does: hall["buff"]));
        yield return ("role_buff", Table(buffs, buff => buff.Id, buff => LastingBuff.Row(buff.Does.Text("name"), ownSide)));
        yield return ("role_buff_function", Table(buffs, buff => buff.Id, buff => LastingBuff.Does(buff.Does.Pairs
            .Where(change => change.Key != "name")
            .Select(change => ((int)Enum.Parse<Buff_Function_Type>(change.Key), change.Value.Int() * perCent)))));
        yield return ("alliance_scene_setting", Table(scenes.GroupBy(scene => scene.Type), hall => hall.Key,
            hall => Table(hall, scene => scene.Id, scene => new()
        {
            ["ContinuedTime"] = 72, ["DareNumber"] = 2, ["LimitNumber"] = 50,
            ["description"] = scene.Id == firstScene ? told.Text("regatta") : scene.Hall.Text("text"), ["reward"] = scene.Chest(2),
        })));
    }

    /// <summary>Where its fights take place.</summary>
    public static IEnumerable<JsonValue> Maps(Content content) => Told(content) is not { } told ? [] : [new()
    {
        ["id"] = JsonValue.ListOf(Scenes(told).SelectMany(scene => scene.Hall["rooms"].Select((_, room) => (JsonValue)scene.Stage(room)))),
        ["name"] = "The Sunken Hall", ["levelname"] = told.Text("place"),
        ["battle"] = JsonValue.List(new JsonValue { ["field"] = 1 }),
    }];
}
