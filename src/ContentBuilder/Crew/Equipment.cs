using Velmora.Tables;
using static Velmora.ContentBuilder.Crew;
using static Velmora.ContentBuilder.Numbers;
using static Velmora.Tables.Goods;

namespace Velmora.ContentBuilder;

/// <summary>What people wear, how good it is, and what is asked for improving it.</summary>
static partial class Equipment
{
    const int whetstone = 801, firstVarnish = 802, firstPiece = 7008, patterns = 10000, colours = 6, firstRefined = 3, firstBroken = 4,
        steps = 4, endless = 999;
    /// <summary>The way to red patterns.</summary>
    const int patternRoom = 1061;
    const int material = (int)EItemType.EQUIP_UP_MATERAIL;
    static readonly string[] places = ["Cutlass", "Hat", "Coat", "Boots", "Ring", "Charm"];
    // Life, then both ways of striking, then both defences.
    static readonly int[][] attributes = [[4], [5, 6], [7, 8]];

    sealed record Set(int Id, string Name, int Colour, double[] Good, string Text);
    static int FirstOf(Set set) => firstPiece + (set.Id - 1) * 8;

    /// <summary>Name, colour, how good it is for life, striking and defence; the rest is said of it.</summary>
    static Set Read(Recipe line, int place)
    {
        double Number(int at) => line.Number("set", 1, at);
        var text = string.Join(", ", line.Lines.First().Values.Skip(5));
        return new(place + 1, line.Word("set", ""), (int)Number(1), [Number(2), Number(3), Number(4)], text);
    }

    /// <param name="Id">Its last three bits tell the place, by which it gets its picture.</param>
    sealed record Piece(int Id, Set Set, string Place);

    [TableMaker]
    public static IEnumerable<(string Table, JsonValue Rows)> Make(Content content) =>
        Crew.Of(content) is { } crew && content.Has("tables/crew/equipment.txt")
            ? Tables(content, content.Recipe("tables/crew/equipment.txt"), crew) : [];

    static IEnumerable<(string, JsonValue)> Tables(Content content, Recipe file, Crew crew)
    {
        var (wear, balance) = (new Numbers(file), crew.Balance);
        var sets = file.Each("set").Select(Read).ToArray();
        var pieces = sets.SelectMany(set => places.Select((place, slot) => new Piece(FirstOf(set) + slot, set, place))).ToArray();
        var levels = balance.Int("levels") + balance.Int("gear");
        // Progress is counted in stages.
        var begins = Chapters.Begins(content);
        return
        [
            ("equip", Table(pieces, piece => piece.Id, piece => Dedicated(Row(piece, wear, balance), piece.Set, wear, crew))),
            ("item", Items(pieces, wear)),
            ("item_path", new() { [$"{patternRoom}"] = Ways.To("The Pattern Room, in its month", FunctionID.Tavern, 1) }),
            ("equip_group", Groups(sets, pieces)),
            ("equip_group_result", Table(sets, set => set.Id, set => Together(set, wear))),
            ("equip_levelup_consumption", Steps(1, colours, colour => Steps(2, levels, level => Strengthening(wear, colour, level)))),
            ("equip_enchant_consumption",
                Steps(firstRefined, colours, colour => Steps(1, Refines(wear), count => Refining(wear, colour, count)))),
            ("equip_enchant_open", Table(Enumerable.Range(1, Refines(wear)), count => count * wear.Int("refining"),
                count => new() { ["EquipEnchantLevel"] = count })),
            ("equip_levelup_master", Steps(1, levels / 10, ten => Master(wear, ten))),
            ("equip_break_throuht", Steps(firstBroken, colours, colour => Steps(1, steps, step => Breakthrough(wear, colour, step)))),
            ("equip_melting", Steps(1, colours, colour => Melting(wear, colour))),
            ("equip_reset", Steps(1, colours,
                colour => new() { ["cost"] = JsonValue.List(Item(currency, glints, colour * wear["reset"])) })),
            ("hero_equipment_recommendation",
                Table(crew.People.Where(person => person.IsHero), person => person.Id, person => Advice(person, pieces, wear, begins))),
            ("equip_combine_new", Table(pieces, piece => piece.Id + patterns,
                piece => new() { ["Cnt"] = wear.Int("patterns", piece.Set.Colour - 1), ["CombineTargetID"] = piece.Id })),
        ];
    }

    static JsonValue Groups(Set[] sets, Piece[] pieces) => Table(sets, set => set.Id, set => new()
    {
        ["EquipGroupName"] = set.Name,
        ["EquipGroupContain"] = List(pieces.Where(piece => piece.Set == set).Select(piece => piece.Id)),
    });

    /// <summary>Two pieces of a set give more life, four more defence, six strike harder.</summary>
    static JsonValue Together(Set set, Numbers wear)
    {
        (int Pieces, int[] Raised)[] gains = [(2, attributes[0]), (4, attributes[2]), (6, attributes[1])];
        return Table(gains, gain => gain.Pieces, gain =>
        {
            var more = Share(set.Colour * wear["together", gain.Pieces / 2 - 1] / 100);
            return Steps(1, gain.Raised.Length, place => new()
            {
                ["FellowCampID"] = 0, ["FellowID"] = 0, ["EquipGroupOnResult"] = JsonValue.List(gain.Raised[place - 1], 1, more),
            });
        });
    }

    // ---- Prices ----
    static double Dearer(Numbers wear, int colour) => wear["dearer", colour - 1];
    static int Refines(Numbers wear) => wear.Int("refining", 1);

    static JsonValue Strengthening(Numbers wear, int colour, int level)
    {
        var (stones, money) = (wear["strengthen"], wear["strengthen", 1]);
        return Price(whetstone, Math.Ceiling(level / 10.0) * stones * Dearer(wear, colour), level * money * Dearer(wear, colour));
    }

    static JsonValue Refining(Numbers wear, int colour, int count)
    {
        var (varnish, money) = (wear["refine price"], wear["refine price", 1]);
        return Price(Varnish(colour), Math.Ceiling(count / 3.0) * varnish, count * money * Dearer(wear, colour));
    }

    static JsonValue Breakthrough(Numbers wear, int colour, int step)
    {
        const string price = "breakthrough price";
        var (copies, refines, varnish, money) = (wear.Int(price), wear.Int(price, 1), wear[price, 2], wear[price, 3]);
        return new()
        {
            ["equip_item_num"] = copies, ["equip_enchant_level"] = refines * step, ["imbue_times"] = step,
            ["consume_items"] = JsonValue.List(Item(material, Varnish(colour), varnish * step), Item(currency, gulls, money * step)),
        };
    }

    static JsonValue Melting(Numbers wear, int colour) => new()
    {
        ["MeltingCE"] = Share(wear["melting"]),
        ["MeltingGetItem"] = JsonValue.List(Item(material, whetstone, wear["scrap", colour - 1])),
    };

    /// <summary>What all six pieces give together at each tenth level.</summary>
    static JsonValue Master(Numbers wear, int ten)
    {
        var gains = JsonValue.List();
        foreach (var (kind, ids) in attributes.Index())
            foreach (var id in ids) gains.Add(JsonValue.List(id, (int)(wear["master", kind] * ten)));
        return new() { ["EquipAllLevel"] = ten * 10, ["EquipMasterResult"] = gains };
    }

    /// <summary>From a chapter on the next colour: of its sets the one that fits what the hero is good at.</summary>
    static JsonValue Advice(Somebody person, Piece[] pieces, Numbers wear, int[] begins)
    {
        (string Name, string Range)[] colours = [("equipment_green", "equipment_greep"), ("equipment_blue", "equipment_blue"),
            ("equipment_purple", "equipment_purple"), ("equipment_orange", "equipment_orange"),
            ("equiment_exclusive", "equiment_exclusive")];
        var (row, strikes) = (new JsonValue(), person.Kind is "blade" or "gunner");
        for (var i = 0; i < colours.Length; i++)
        {
            var fitting = pieces.Where(piece => piece.Set.Colour == i + 2).GroupBy(piece => piece.Set)
                .MaxBy(set => strikes ? set.Key.Good[1] : set.Key.Good[0])!;
            row[colours[i].Name] = JsonValue.ListOf(fitting.Select(piece => (JsonValue)piece.Id));
            // What a chapter brings can be found once its first stage is won. Some are still to come.
            var chapter = wear.Int("chapters", i);
            row[colours[i].Range + "_normal_scene_range"] =
                JsonValue.List(chapter <= begins.Length ? begins[chapter - 1] + 1 : endless, endless);
            row[colours[i].Range + "_elite_scene_range"] = JsonValue.List();
        }
        return row;
    }

    static int Varnish(int colour) => firstVarnish + Math.Min(colour, 5) - firstRefined;
    static JsonValue Price(int item, double count, double money) =>
        new() { ["MaterialCost"] = Item(material, item, Math.Max(count, 1)), ["MoneyCost"] = Item(currency, gulls, money) };

    static JsonValue Row(Piece piece, Numbers wear, Numbers balance)
    {
        var (set, colour) = (piece.Set, piece.Set.Colour);
        var (initial, first, further) = (JsonValue.List(), JsonValue.List(), JsonValue.List());
        for (var kind = 0; kind < attributes.Length; kind++)
        {
            var share = wear[piece.Place, kind + 1] * set.Good[kind] * wear["worth", colour - 1];
            if (share == 0) continue;
            // A hero who wears nothing: at level 1, and what each level adds.
            var value = share * (balance["base", kind] + balance["main"] * balance["gives", kind]);
            var growth = share * balance["main", 1] * balance["gives", kind];
            foreach (var id in attributes[kind])
            {
                initial.Add(JsonValue.List(id, Whole(value), Whole(growth), colour < firstRefined ? 0 : Whole(value * wear["refine"])));
                if (colour < firstBroken) continue;
                first.Add(JsonValue.List(id, Whole(value * wear["breakthrough"])));
                further.Add(JsonValue.List(id, Whole(value * wear["breakthrough", 1])));
            }
        }
        return new()
        {
            ["BigImage"] = $"zbdt_{piece.Id}", ["EquipGroupId"] = set.Id, ["GemstoneSocketCnt"] = 0, ["GemstoneSocketMaxCnt"] = 0,
            ["Pos"] = wear.Int(piece.Place), ["Quality"] = colour,
            ["camp_quality"] = colour, ["crystal_level"] = Math.Clamp(colour - 1, 0, sizes.Length),
            ["crystal_attr_type"] = JsonValue.List(wear[piece.Place, 2] > 0 ? 1 : 2), ["preName"] = "",
            ["BaseAttr"] = initial, ["base_break_attributes"] = first, ["delta_break_attributes"] = further,
            ["HiddenAttr"] = colour < firstRefined ? JsonValue.List() : JsonValue.List(JsonValue.List(wear.Int(piece.Place, 4),
                Whole(colour * wear["hidden"]), Whole(colour * wear["hidden", 1]), wear.Int("hidden", 2))),
        };
    }
    /// <summary>Some sets were made for somebody, to whom each piece gives more.</summary>
    static JsonValue Dedicated(JsonValue row, Set set, Numbers wear, Crew crew)
    {
        if (wear.Lines.FirstOrDefault(line => line.Name == "made for" && line.Values[0] == set.Name).Values is not [_, var who, var more])
            return row;
        row["ExclusiveId"] = crew.Person(who, "tables/crew/equipment.txt").Id;
        row["ExclusiveAttr"] = JsonValue.ListOf(row["BaseAttr"].Select(gain => JsonValue.List(gain[0], 1, int.Parse(more) * 100)));
        return row;
    }

    static int Whole(double value) => Math.Max((int)Math.Round(value), 1);

    static JsonValue Items(Piece[] pieces, Numbers wear)
    {
        var rows = JsonValue.Map();
        foreach (var piece in pieces)
        {
            var name = $"{piece.Set.Name} {piece.Place}";
            rows[$"{piece.Id}"] = Row(piece, equipment, equipment, name, piece.Set.Text, 1);
            rows[$"{piece.Id + patterns}"] = Row(piece, pattern, 3, $"{name} pattern",
                wear.Int("patterns", piece.Set.Colour - 1) is > 1 and var count ? $"{count} of them make the {name}."
                    : $"Makes the {name}.", 9999);
        }
        return rows;

        static JsonValue Row(Piece piece, int type, int bag, string name, string text, int most) => new()
        {
            ["ItemType"] = type, ["BagType"] = bag, ["Name"] = name, ["Description"] = text, ["Icon"] = $"equip-{piece.Id}",
            ["Resource"] = "", ["MaxCount"] = most, ["Quality"] = piece.Set.Colour,
            ["SortVal"] = 10, ["Price"] = piece.Set.Colour * (type == pattern ? 20 : 200), ["Path"] = type == pattern ? "1" : "0",
            ["EnchantValue"] = 0, ["IsUsed"] = 0, ["UseLevel"] = 0, ["Value"] = 0, ["ChangeList"] = JsonValue.List(),
            ["Location"] = type == pattern && piece.Set.Colour == colours ? JsonValue.List(patternRoom) : JsonValue.List(),
        };
    }
}
