using static Velmora.ContentBuilder.Crew;
using static Velmora.ContentBuilder.Numbers;
using static Velmora.Tables.Goods;
using Velmora.Tables;

namespace Velmora.ContentBuilder;

/// <summary>The ships of tables/sea: what brings them home, what they give by level, their parts, skills and special bombs.</summary>
static class Ships
{
    internal const int Broadside = 128;
    const int timber = 5000, firstPart = 6100, bombs = 100, share = 1, flat = 0;
    const int shipPart = (int)EItemType.SHIP_PARTS, piecesOfShip = (int)EItemType.SHIP_UP_FRAGMENT;
    const string list = "tables/sea/ships.json", numbers = "tables/sea/ships.txt";

    static readonly string[] whom = ["all", "power", "agility", "wits", "front row", "middle row", "back row", "Selvane",
        "navy", "Strays", "Humfolk"];
    static readonly string[] bombKinds = ["", "fire at all", "rage boost", "critical hit", "double hit", "aimed hit", "deep-sea hit"];
    static readonly Dictionary<string, (int Id, string Sign)> attributes = new()
    {
        ["Life"] = (4, "heart"), ["Attack"] = (5, "sword"), ["Magic attack"] = (6, "flame"), ["Defence"] = (7, "shield"),
        ["Magic defence"] = (8, "frost"),
        ["Critical hit"] = (10, "burst"), ["Dodge"] = (13, "wind"), ["Aim"] = (14, "target"),
    };
    // What a ship waits for, as all conditions of the game are numbered.
    static readonly Dictionary<string, Func<int, JsonValue>> waits = new()
    {
        ["level"] = level => JsonValue.List(1, level), ["stars"] = stars => JsonValue.List(2, stars),
        ["flags"] = flags => JsonValue.List(6, flags),
        ["chapter"] = chapter => JsonValue.List(12, 10000 + chapter),
    };

    sealed record Ship(int Id, int Place, JsonValue Data)
    {
        public string Key => Data.Text("key");
        public IEnumerable<int> Parts => Enumerable.Range(firstPart + Place * 4 + 1, 4);
    }
    /// <param name="Timber">The item that her levels cost; 0 when she has none.</param>
    sealed record Hull(int Id, string Key, int Timber, int Speed);
    sealed record View(double X, double Y, double Z, double Turn);
    sealed record Part(int Id, string Name, int Attribute, int Value);
    sealed record Skill(int Id, string Name, int Kind, int Value, string Sign, string Text);

    [TableMaker]
    public static IEnumerable<(string Table, JsonValue Rows)> Make(Content content) =>
        content.Has(list) && Crew.Of(content) is { } crew
            ? Tables(content.Json(list), content.Recipe(numbers), crew) : [];

    static IEnumerable<(string, JsonValue)> Tables(JsonValue told, Recipe file, Crew crew)
    {
        var rules = new Numbers(file);
        Ship[] ships = [.. told.Select((data, place) => new Ship(crew.Partner("ship", data.Text("key")), place, data))];
        Part[] kinds = [.. file.Each("part").Select((line, place) => new Part(place, line.Word("part", ""),
            attributes[line.Word("part", "", 1)].Id, (int)line.Number("part", 0, 2)))];
        Part[] parts = [.. ships.SelectMany(one => kinds.Zip(one.Parts, (kind, id) => kind with { Id = id }))];
        Skill[] skills = [.. file.Each("skill").Select(
            (line, place) => new Skill(place + 1, line.Word("skill", ""), (int)line.Number("skill", 0, 1), (int)line.Number("skill", 0, 2),
            line.Word("skill", "", 3), string.Join(", ", line.Lines.First().Values.Skip(4))))];
        var stranger = rules.Int("stranger");
        var levels = ships[0].Data["gifts"].Count;

        yield return ("ship", Table([.. ships.Select(one => (one.Id, Row(one, skills))), (stranger, Stranger(rules.Word("stranger", 2)))],
            one => one.Item1, one => one.Item2));
        yield return ("item", Table(parts, part => part.Id, PartItem));
        yield return ("item_path", new() { [$"{Broadside}"] = new() { ["Description"] = "Broadside", ["Location"] = $"0:{Broadside}" } });

        Hull[] hulls = [.. ships.Select(one => new Hull(one.Id, one.Key, one.Id + timber, one.Data.Int("speed"))),
            new(stranger, rules.Word("stranger", 1), 0, 100)];
        yield return ("ship_levelup_consumption", Table(hulls, one => one.Id, one => Steps(0, levels, level => new()
        {
            ["ShipModel"] = one.Key + (one.Timber == 0 || level < 3 ? "" : level < levels ? "-2" : "-3"),
            ["ShipPartLevelMax"] = level == 0 ? 0 : rules.Int("parts", level - 1),
            ["AttrBaseCarryCapacity"] = JsonValue.List(0, 0, rules.Int("hold") + rules.Int("hold", 1) * Math.Max(level - 1, 0)),
            ["AttrBaseSpeed"] = JsonValue.List(0, 0, one.Speed),
            ["AttrBaseEndChargeAddRate"] = JsonValue.List(), ["AttrBaseLuckyRate"] = JsonValue.List(),
            ["AttrBaseMightAddRate"] = JsonValue.List(),
            ["AttrBaseRobGotAddRate"] = JsonValue.List(), ["AttrBaseRobbedLostDecreRate"] = JsonValue.List(),
            ["Cost"] = level == 0 || one.Timber == 0 ? JsonValue.List()
                : JsonValue.List(Item(piecesOfShip, one.Timber, rules["timber", level - 1])),
        })));
        yield return ("ship_levelup_attr", Table(ships, one => one.Id,
            one => Steps(1, levels, level => JsonValue.List(Gift(one.Data["gifts"][level - 1], Share(rules["gift", level - 1] / 100))))));

        yield return ("ship_part_levelup", Table(parts, part => part.Id,
            part => Steps(1, rules.Int("parts", levels - 1), level => Step(part, level, rules, file))));
        // Where one stands to look at each of the four.
        View[] views = [new(9, 2, 2, 260), new(10, 7, 0, 270), new(7, 1.6, 4, 240), new(5, 3, 12, 205)];
        yield return ("ship_parts_camera_args", Table(parts.Index(), part => part.Item.Id,
            part => Seen(views[part.Index % views.Length])));

        yield return ("ship_skill", Table(skills, skill => skill.Id, skill => new()
        {
            ["ShipSkillBaseLevel"] = 1, ["ShipSkillIcon"] = $"ship-{skill.Sign}", ["ShipSkillName"] = skill.Name,
            ["Description"] = skill.Text, ["UnlockRequirements"] = JsonValue.List(JsonValue.List(1, 1)),
        }));
        yield return ("ship_skill_levelup", Table(skills, skill => skill.Id, skill => Steps(1, levels, level => new()
        {
            ["ShipLevelNeed"] = level, ["AttrAdd"] = JsonValue.List(skill.Kind, share, Share(skill.Value * level / 100.0)),
            ["Cost"] = JsonValue.List(Item(currency, gulls, rules["skill price"] * level)),
        })));
        yield return ("ship_special_bomb", Table(file.Each("bomb"), line => Bomb(line.Word("bomb", "")), line => new()
        {
            ["Name"] = line.Word("bomb", ""), ["Icon"] = $"bomb_{line.Word("bomb", "", 1)}",
            ["Param"] = JsonValue.List((int)line.Number("bomb", 0, 2), (int)line.Number("bomb", 0, 3)),
            ["Description"] = string.Join(", ", line.Lines.First().Values.Skip(4)),
        }));
    }

    static int Bomb(string name) => Array.IndexOf(bombKinds, name) is > 0 and var kind ? bombs + kind
        : throw new FormatException($"{numbers}: there is no bomb \"{name}\"");

    static JsonValue Seen(View from) => new()
    {
        ["position"] = JsonValue.List(from.X, from.Y, from.Z), ["rotation"] = JsonValue.List(6.0, from.Turn, 0.0), ["fov"] = 38.0,
    };

    static JsonValue Row(Ship one, Skill[] skills)
    {
        var (wait, number) = Things.Split(one.Data["comes"]);
        if (!waits.TryGetValue(wait, out var condition))
            throw new FormatException($"{list}: {one.Key} comes with \"{wait}\", which is none of {string.Join(", ", waits.Keys)}");
        var skill = skills.FirstOrDefault(skill => skill.Name == one.Data.Text("skill"))
            ?? throw new FormatException($"{list}: {one.Key} has a skill that {numbers} doesn't know");
        var row = Stranger(one.Data.Text("bomb"));
        (row["BackgroundStory"], row["InitialName"], row["Grade"]) = (one.Data.Text("text"), one.Data.Text("name"), one.Data.Text("mark"));
        (row["LeftImageName"], row["RightImageName"]) = ($"mission-{one.Key}", $"mission-{one.Key}");
        (row["ShipSkillFirst"], row["UnlockRequirementsDesc"]) = (skill.Id, one.Data.Text("told"));
        row["ShipParts"] = JsonValue.ListOf(one.Parts.Select(part => (JsonValue)part));
        row["UnlockRequirements"] = JsonValue.List(condition(number));
        return row;
    }

    static JsonValue Stranger(string bomb) => new()
    {
        ["BackgroundStory"] = "", ["InitialName"] = "A ship with no manners", ["LeftImageName"] = "mission-ink", ["Grade"] = "A",
        ["Level"] = 1, ["RightImageName"] = "mission-ink", ["ShipSkillFirst"] = 0,
        ["UnlockRequirementsDesc"] = "", ["UnlockRequiredItemsDesc"] = "", ["AttrBaseCarryCapacity"] = JsonValue.List(0, 0, 100),
        ["AttrBaseLuckyRate"] = JsonValue.List(),
        ["AttrBaseRobGotAddRate"] = JsonValue.List(), ["AttrBaseRobbedLostDecreRate"] = JsonValue.List(),
        ["AttrBaseSpeed"] = JsonValue.List(0, 0, 100), ["ShipParts"] = JsonValue.List(),
        ["UnlockRequirements"] = JsonValue.List(), ["UnlockRequiredItems"] = JsonValue.List(), ["SpecialBomb"] = Bomb(bomb),
    };

    static JsonValue PartItem(Part part) => new()
    {
        ["Name"] = part.Name, ["Description"] = "Greta mends it while you wait.", ["Icon"] = $"ship-{part.Name.ToLowerInvariant()}",
        ["ItemType"] = shipPart, ["BagType"] = 15, ["Quality"] = 1, ["SortVal"] = 40, ["EnchantValue"] = 0,
        ["Path"] = "0", ["Resource"] = "",
        ["ChangeList"] = JsonValue.List(), ["Price"] = 0, ["Value"] = 0, ["IsUsed"] = 0, ["UseLevel"] = 0, ["MaxCount"] = 1,
    };

    /// <summary>"front row Defence" is whom she helps, and with what.</summary>
    static JsonValue Gift(JsonValue told, int value)
    {
        var text = told.Text();
        var name = attributes.Keys.Where(known => text.EndsWith($" {known}", StringComparison.Ordinal)).MaxBy(known => known.Length);
        if (name is null || Array.IndexOf(whom, text[..^(name.Length + 1)]) is not (>= 0 and var fellows))
            throw new FormatException(
                $"{list}: a gift is one of {string.Join(", ", whom)} and one of {string.Join(", ", attributes.Keys)}, not \"{text}\"");
        // Heroes have neither of their own, and a share of nothing is nothing: these are added, in 1/800.
        var (kind, amount) = name is "Critical hit" or "Dodge" ? (flat, value * 800 / 10000) : (share, value);
        return new()
        {
            ["SpecialFellow"] = fellows, ["SingleAttr"] = JsonValue.List(attributes[name].Id, kind, amount),
            ["Icon"] = attributes[name].Sign, ["PackName"] = "symbols",
        };
    }

    /// <summary>A part at a level, and what it took to get there.</summary>
    static JsonValue Step(Part part, int level, Numbers rules, Recipe file)
    {
        var fame = Item(currency, renown, rules["renown"] * level);
        var each = rules.Int("better");
        var material = (int)file.Each("material").Last(line => line.Number("material", 0) <= level).Number("material", 0, 1);
        return new()
        {
            ["AttrAdd"] = JsonValue.List(JsonValue.List(part.Attribute, flat, part.Value * level)), ["NeedRoleLevel"] = level,
            ["Cost"] = JsonValue.List(fame),
            ["ExtensionCost"] = level % each != 0 ? JsonValue.List()
                : JsonValue.List(Item(consumable, material, rules["better", 1] * level / each), fame.Copy()),
        };
    }
}
