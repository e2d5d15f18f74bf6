using static Velmora.ContentBuilder.Crew;
using static Velmora.Tables.Goods;

namespace Velmora.ContentBuilder;

/// <summary>
/// The fights of the modes of a day, as tables/modes/fights.json tells them: one boss for each row of the
/// mode's own table, the one of the last chapter that is open at its level, or of one some chapters "earlier".
/// He has more or less life than in his chapter, so that "./bench trials" finds all stages equally long, and less strength.
/// </summary>
public static class Modes
{
    const string file = "tables/modes/fights.json";
    const int firstBoss = 22030000, above = 2, hurt = 3, magicHurt = 4, attack = 41, magicAttack = 43,
        certain = 10_000, forTime = 2, firstRoom = 20, roomStep = 5, crowd = 5, firstPrize = 4840;

    sealed record Stage(JsonValue Mode, int Place, int Id, string Name, int Level)
    {
        public int Scene => Mode.Int("scene");
        public bool HasBoss => Mode.Has("boss");
        /// <summary>Where it is fought. The view may change on the way up.</summary>
        public string Ground => Mode.Has("places") ? Mode["places"].Text(Place - 1) : Mode.Text("place");
        /// <summary>What stands behind the last room.</summary>
        public int Prize => firstPrize + Scene % 10;
        public int Npc => firstBoss + Scene % 100 * 100 + Place;
        /// <summary>The buff that makes the boss what he is here.</summary>
        public int Buff => Scene * 10 + Place;
    }

    static IEnumerable<JsonValue> All(Content content) => content.Has(file) ? content.Json(file) : [];

    static IEnumerable<Stage> Stages(Content content)
    {
        foreach (var mode in All(content))
        {
            // Rooms behind a door, each harder than the one before.
            for (var room = 1; room <= mode.Int("rooms", 0); room++)
                yield return new(mode, room, mode.Int("scene") * 100 + room, $"Room {room}", firstRoom + roomStep * (room - 1));
            if (mode.Has("rooms")) continue;
            // Whoever is fought there comes along with the fight.
            var fights = mode.Has("stages") ? 0 : mode.Has("places") ? mode["places"].Count
                : mode.Has("names") ? mode["names"].Count : mode.Int("fights", 1);
            for (var fight = 1; fight <= fights; fight++)
                yield return new(mode, fight, mode.Int("scene") * 100 + fight,
                    mode.Has("names") ? mode["names"].Text(fight - 1) : mode.Text("name"), 1);
            if (fights > 0) continue;
            var (table, from, to) = (mode["stages"].Text(0), mode["stages"].Int(1), mode["stages"].Int(2));
            var rows = content.Json($"tables/{table}.json");
            for (var id = from; id <= to; id++)
            {
                // What changes with the day is fought alike.
                var row = rows[$"{id}"] is { Kind: JsonKind.List } days ? days[0] : rows[$"{id}"];
                yield return new(mode, id - from + 1, row.Int("fight_scene_id"), row.Text("description"),
                    row["scene_unlock_conditions"][0][1].Int(0));
            }
        }
    }

    [TableMaker]
    public static IEnumerable<(string Table, JsonValue Rows)> Make(Content content)
    {
        if (Crew.Of(content) is not { } crew || !content.Has(file)) return [];
        var all = Stages(content).ToArray();
        var stages = all.Where(stage => stage.HasBoss).ToArray();
        var rooms = all.Where(stage => stage.Mode.Has("rooms")).ToArray();
        var enemies = crew.People.Count(person => person.Sort == "enemies");
        var bosses = crew.People.Where(person => person.Sort == "bosses").ToArray();
        var opens = content.Files("tables/chapters", "*.json")
            .Select(chapter => content.Json(chapter).Int("opens")).Order().ToArray();
        var places = all.GroupBy(stage => stage.Scene).ToArray();
        return
        [
            ("npc", Table(stages, stage => stage.Npc, stage =>
            {
                var chapter = opens.Count(level => level <= stage.Level) - stage.Mode.Int("earlier", 0);
                var npc = Growth.Npc(bosses[Math.Clamp(chapter, 1, bosses.Length) - 1], stage.Level + above);
                npc["InitialBuff01"] = stage.Buff;
                return npc;
            })),
            ("role_buff", Table(stages, stage => stage.Buff, _ => LastingBuff.Row("Out of his chapter"))),
            ("role_buff_function", Table(stages, stage => stage.Buff, stage =>
            {
                var boss = stage.Mode["boss"];
                // Who has half as much life again takes a third less from each blow.
                var (taken, dealt) = ((int)(certain / boss["life"].Real(stage.Place - 1) - certain),
                    (int)(certain * boss.Real("strength") - certain));
                return LastingBuff.Does([(hurt, taken), (magicHurt, taken), (attack, dealt), (magicAttack, dealt)]);
            })),
            ("scene_setting", Table(places, scene => scene.Key, scene => Setting(scene.First()))),
            ("item", Table(places.Select(scene => scene.First()).Where(room => room.Mode.Has("prize")), room => room.Prize,
                room => Isles.Chest("Chest behind a door", $"Ten rooms, and this. {room.Name} was the easy one.", 4,
                    [.. room.Mode["prize"].Select(gift => gift.Copy())]))),
            ("scene", Table(places, scene => scene.Key, scene => Table(scene, stage => stage.Id, Row))),
            ("scene_monster_drop", Table(rooms, stage => stage.Id,
                stage => Table(stage.Mode["brings"].Index(), gift => gift.Index + 1, gift => Drop(gift.Item, stage.Place - 1)))),
            ("first_drop", Table(rooms, stage => stage.Id,
                stage => new() { ["FirstDrop"] = JsonValue.List(JsonValue.List(1, glints, 5)) })),
            ("scene_monster", Table(rooms, stage => stage.Id, stage => JsonValue.List(new JsonValue
            {
                ["Wave"] = 1, ["Team"] = 1, ["Monsters"] = JsonValue.ListOf(Enumerable.Range(0, crowd)
                    .Select(at => (JsonValue)Growth.Npc((stage.Scene * 3 + stage.Place + at * 2) % enemies, stage.Level))),
                ["MonstersCaptain"] = 0,
            }))),
            ("scene_monster", Table(stages, stage => stage.Id, stage => JsonValue.List(new JsonValue
            {
                ["Wave"] = 1, ["Team"] = 1, ["Monsters"] = JsonValue.List(stage.Npc), ["MonstersCaptain"] = stage.Npc,
            }))),
        ];
    }

    /// <param name="gift">Type, number, how many in the first room, and how many more in each further one.</param>
    static JsonValue Drop(JsonValue gift, int further)
    {
        var count = (int)(gift.Real(2) + gift.Real(3) * further);
        return new()
        {
            ["ItemType"] = gift.Int(0), ["ItemID"] = gift.Int(1), ["ItemNum"] = count, ["Rate"] = certain, ["MaxRate"] = certain,
            ["AddRate"] = 0,
        };
    }

    static JsonValue Setting(Stage first) => new SceneRow(first.Mode.Int("type"), first.Mode.Text("name"), first.Mode.Text("text"))
    {
        LowLevel = first.Mode.Int("opens", first.Level), Chest = first.Mode.Has("prize") ? [first.Prize] : [],
    };

    static JsonValue Row(Stage stage)
    {
        int[] boss = stage.HasBoss ? [stage.Npc] : [];
        return new StageRow(stage.Id, stage.Mode.Int("type"), stage.Place, stage.Name)
        {
            Description = stage.Mode.Text("text"), DungeonType = StageRow.Boss, Energy = stage.Mode.Int("oil", 0),
            ActiveOpenLevel = stage.Level, CheckLevel = stage.Mode.Int("check", 1),
            DropID = stage.Mode.Has("rooms") ? stage.Id : 0, ShowMonster = boss, ShowEnemyBoss = boss,
        };
    }

    /// <summary>Where these fights take place, as maps of the game.</summary>
    public static IEnumerable<JsonValue> Maps(Content content) =>
        Stages(content).GroupBy(stage => (stage.Scene, stage.Ground)).Select(scene =>
    {
        var mode = scene.First().Mode;
        var map = new JsonValue
        {
            ["id"] = JsonValue.ListOf(scene.Select(stage => (JsonValue)stage.Id)), ["name"] = mode.Text("name"),
            ["levelname"] = scene.Key.Ground,
            ["gamemode"] = scene.First().HasBoss ? forTime : 0, ["maxtime"] = mode.Int("seconds"),
            ["battle"] = JsonValue.List(new JsonValue { ["field"] = 1 }),
        };
        // Crews meet all at once, as on deck, however the foes of a chapter come at this place.
        if (!mode.Has("boss") && !mode.Has("rooms")) map["triggername"] = "triggers_deck";
        if (mode.Has("over")) map["addlevel"] = mode.Text("over");
        return map;
    });
}
