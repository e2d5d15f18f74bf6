using static Velmora.ContentBuilder.Crew;
using static Velmora.ContentBuilder.Numbers;
using static Velmora.Tables.Goods;

namespace Velmora.ContentBuilder;

/// <summary>Who people are, how they grow and what that costs.</summary>
static class Growth
{
    const int firstMemento = 211, mostQualities = 24, firstNpc = 22010000, ultimate = 3, skillPage = 27, skillBook = 28;
    static readonly int[] colours = [1, 2, 4, 7, 12, 18];
    static readonly string[] camps = ["", "the Selvane", "the navy", "the Humfolk", "the Strays"], ratings = ["A", "S", "S+", "SS", "SSS"];

    [TableMaker]
    public static IEnumerable<(string Table, JsonValue Rows)> Make(Content content) =>
        Crew.Of(content) is { } crew ? Tables(content, crew, crew.Balance) : [];

    static IEnumerable<(string, JsonValue)> Tables(Content content, Crew crew, Numbers balance)
    {
        var heroes = crew.People.Where(person => person.IsHero).ToArray();
        yield return ("role", Table(crew.People, person => person.Id, person => Role(person, balance)));
        yield return ("role_star_up_attr", Table(crew.People, person => person.Id, person => Stars(person, balance)));
        yield return ("avatar", Table(crew.People, person => person.Id, person => Avatar(content, person)));
        yield return ("item", Items(heroes));
        yield return ("hero_stone", Steps(1, 3, star => Marks.Where(mark => balance[mark, 1] == star).Select(mark => balance.Int(mark, 2))
            .DefaultIfEmpty(balance.Int("A", 2)).First()));
        yield return ("fellow_quality_level", Steps(1, Marks.Length, mark => Steps(0, Kinds.Length - 1,
            kind => Steps(1, mostQualities, quality => Quality(balance, Marks[mark - 1], Kinds[kind], quality)))));
        yield return ("skill_up", Steps(1, Marks.Length, _ => Steps(0, 3, seq => Steps(1, balance.Int("levels"), level => new()
        {
            // The third skill begins at level 20, the fourth at 40.
            ["FellowLevel"] = level + seq switch { 1 => 19, 2 => 39, _ => 0 },
            ["ConsumeItem"] = seq < ultimate ? JsonValue.List(Item(currency, gulls, level * balance["skill"]))
                : JsonValue.List(Item(currency, gulls, level * balance["skill"]), level % balance.Int("ultimate book", 1) == 0
                    ? Item(consumable, skillBook, 1) : Item(consumable, skillPage, balance["ultimate book"])),
        }))));
        yield return ("role_level", Levels(balance));
        yield return ("npc", Table(crew.People.Where(person => !person.IsHero)
            .SelectMany((person, place) => Enumerable.Range(1, 99).Select(level => (Person: person, Place: place, Level: level))),
            foe => Npc(foe.Place, foe.Level), foe => Npc(foe.Person, foe.Level)));
        yield return ("potential_max_base", Steps(1, Marks.Length,
            mark => Table(Enumerable.Range(1, balance.Int("levels") / 5), band => band * 5, band => new()
        {
            ["PotentialMax"] = JsonValue.ListOf(Enumerable.Range(4, 5).Select(attribute => JsonValue.List(attribute,
                (int)(balance["potential", attribute == 4 ? 0 : 1] * band * balance[Marks[mark - 1]])))),
        })));
        yield return ("potential_max_addition_ratio", Steps(1, Marks.Length,
            _ => Steps(1, mostQualities, quality => new() { ["AdditionRatio"] = Share(1 + (quality - 1) * balance["potential", 2]) })));
        yield return ("potential_inspire_type", Steps(1, Marks.Length, _ => Steps(1, 3, level => new()
        {
            ["InspireCostOnce"] = JsonValue.ListOf(new[] { Item(consumable, seaHeart, balance[$"stimulation {level}"]),
                Item(currency, gulls, balance[$"stimulation {level}", 1]), Item(currency, glints, balance[$"stimulation {level}", 2]) }
                .Where(cost => cost.Int(2) > 0)),
        })));
        yield return ("fight_power_formula", new()
        {
            ["1"] = Weights((4, balance["counts"]), (5, balance["counts", 1]), (6, balance["counts", 1]), (7, balance["counts", 2]),
                (8, balance["counts", 2]), (10, balance["counts", 3]), (14, balance["counts", 4])),
            ["2"] = Table(Enumerable.Range(0, 4), seq => 101 + seq, seq => new() { ["Coefficient"] = balance.Int("skill counts", seq) }),
            ["3"] = Weights((0, 1)),
        });
        yield return ("battle_config", new()
        {
            ["Power2Life"] = Share(balance["gives"]), ["Agility2PhysicAttack"] = Share(balance["gives", 1]),
            ["Intelligence2MagicAttack"] = Share(balance["gives", 1]),
            ["Physique2PhysicDefence"] = Share(balance["gives", 2]), ["Perception2MagicDefence"] = Share(balance["gives", 2]),
        });
        yield return ("hero_relation", Table(heroes, person => person.Id, person => Bonds(person, crew)));
        yield return ("hero_relation_extra_attr", Table(heroes, person => person.Id, person => new()
        {
            ["3"] = JsonValue.List(JsonValue.List(4, 1, Share(balance["bond", 2] / 100))),
            ["5"] = JsonValue.List(JsonValue.List(person.Magic ? 6 : 5, 1, Share(balance["bond", 3] / 100))),
        }));
    }

    /// <summary>The row of an enemy, whose place is counted among all of them.</summary>
    internal static int Npc(int place, int level) => firstNpc + place * 100 + level;

    static JsonValue Weights(params (int Id, double Weight)[] weights) =>
        Table(weights, weight => weight.Id, weight => new() { ["Coefficient"] = Share(weight.Weight) });

    /// <summary>What he is made for, times the mark: power, agility, intelligence, physique, perception.</summary>
    static double[] Gifts(Numbers balance, string mark, string kind, bool magic, string sort)
    {
        var (life, strike, guard) = sort == "heroes" ? (1, 1, 1) : (balance[sort == "bosses" ? "boss" : "enemy"],
            balance[sort == "bosses" ? "boss" : "enemy", 1], balance[sort == "bosses" ? "boss" : "enemy", 2]);
        var gift = balance[kind, 1] * strike;
        return [.. new[] { balance[kind] * life, magic ? gift / 2 : gift, magic ? gift : gift / 2, balance[kind, 2] * guard,
            balance[kind, 3] * guard }.Select(value => value * balance[mark])];
    }
    static double[] Gifts(Numbers balance, Somebody person)
    {
        var main = Gifts(balance, person.Mark, person.Kind, person.Magic, person.Sort);
        main[0] *= person.Data.Real("life", 1);
        return main;
    }

    static JsonValue Role(Somebody person, Numbers balance)
    {
        var main = Gifts(balance, person);
        int Main(int place) => (int)Math.Round(main[place] * balance["main"]);
        string Rating(double value, double usual) => ratings[Math.Clamp((int)((value / usual - 0.7) * 5), 0, 4)];
        var skills = person.Data["skills"];
        bool Does(params string[] what) => skills.Any(skill => skill["does"].Any(does => what.Contains(does.Text("what"))));
        return new()
        {
            ["ActorType"] = person.Id, ["HeadID"] = person.Id, ["AvatarID"] = person.Id, ["CaptainSkillID"] = Skills.Id(person, 5),
            ["Name"] = person.Name, ["Description"] = person.Data.Text("character"),
            ["SpecialDesc"] = person.Data.Text("title"), ["FellowABS"] = Array.IndexOf(Marks, person.Mark) + 1,
            ["CharacterType"] = Array.IndexOf(Kinds, person.Kind),
            ["FellowCampID"] = person.Data.Int("camp"), ["FellowCampDesc"] = camps[person.Data.Int("camp")],
            ["Sex"] = person.Data.Text("sex") == "male" ? 1 : 2,
            // Nobody stands on the same number, so that teams always line up alike.
            ["Position"] = Array.IndexOf(Rows, person.Row) * 100 + person.Id % 100,
            ["MainAttr"] = person.Kind == "guard" ? 1 : person.Magic ? 3 : 2,
            ["Star"] = balance.Int(person.Mark, 1), ["StarLimit"] = 6, ["FragmentNum"] = balance.Int(person.Mark, 2), ["Crit"] = 0,
            ["Power"] = Main(0), ["Agility"] = Main(1), ["Magic"] = Main(2), ["Physique"] = Main(3), ["Perception"] = Main(4),
            ["Life"] = balance.Int("base"), ["Attack"] = balance.Int("base", 1), ["MagicAttack"] = balance.Int("base", 1),
            ["PhysicsDefense"] = balance.Int("base", 2), ["MagicDefense"] = balance.Int("base", 2),
            ["AutoSkill01"] = Skills.Id(person, 0), ["AutoSkill02"] = Skills.Id(person, 1), ["AutoSkill03"] = Skills.Id(person, 2),
            ["AutoSkill04"] = Skills.Id(person, 3),
            ["SkillID"] = Skills.Id(person, 4), ["SskillID"] = Skills.Id(person, 5),
            ["PowerLevel"] = Rating(Math.Max(main[1], main[2]), 1.1), ["ViabilityLevel"] = Rating(main[0] + main[3], 2.1),
            ["ControlLevel"] = Does("stun", "freeze", "charm", "confuse") ? "SS" : Does("silence", "taunt", "throw") ? "S" : "A",
            ["AssistLevel"] = person.Kind == "healer" ? "SS" : person.Kind == "sailor" ? "S+"
                : Does("shared shield", "mending", "heal", "attack boost") ? "S" : "A",
        };
    }

    static JsonValue Stars(Somebody person, Numbers balance)
    {
        string[] names = ["Power", "Agility", "Magic", "Physique", "Perception"];
        var main = Gifts(balance, person);
        return Steps(1, 6, star =>
        {
            var row = new JsonValue
            {
                ["ConsumeList"] = person.IsHero ? JsonValue.List(Item(soul, person.Id + keepsake, balance["stars", star - 1]),
                    Item(currency, gulls, balance["star gulls", star - 1])) : JsonValue.List(),
            };
            for (var i = 0; i < names.Length; i++)
            {
                row[names[i]] = Share(main[i] * balance["main", 1] * (1 + (star - 1) * balance["main", 2]));
                row[names[i] + "Extra"] = (int)Math.Round(main[i] * balance["main", 3] * (star - 1));
            }
            return row;
        });
    }

    static JsonValue Quality(Numbers balance, string mark, string kind, int quality)
    {
        // Magic and physical heroes of a kind share a row, so both ways of striking get the same.
        var main = Gifts(balance, mark, kind, false, "heroes");
        int Bonus(double gift) => (int)Math.Round(gift * balance["main", 4] * (quality - 1));
        // A step takes what belongs to the colour that it leaves.
        var left = Math.Max(quality - 1, 1);
        var colour = Array.FindLastIndex(colours, first => first <= left);
        return new()
        {
            ["Power"] = Bonus(main[0]), ["Agility"] = Bonus(main[1]), ["Magic"] = Bonus(main[1]), ["Physique"] = Bonus(main[3]),
            ["Perception"] = Bonus(main[4]),
            ["NeedLevel"] = quality * balance.Int("quality"), ["MoneyCost"] = Item(currency, gulls, quality * balance["quality", 1]),
            ["MaterialCost"] = JsonValue.List(JsonValue.List(firstMemento + colour,
                (int)((left - colours[colour] + 1) * balance["quality", 2]))),
        };
    }

    static JsonValue Levels(Numbers balance)
    {
        var (most, total) = (balance.Int("levels"), 0L);
        int Experience(string whose, int level) =>
            (int)(balance[whose] + balance[whose, 1] * Math.Pow(level - 1, balance[whose, 2]) / 10) * 10;
        return Steps(1, most, level =>
        {
            var needed = level == most ? 0 : Experience("captain experience", level);
            total += needed;
            return new()
            {
                ["Exp"] = needed, ["TotalExp"] = (int)total, ["HeroExp"] = Experience("hero experience", level),
                ["FellowLevel"] = Math.Min(level + balance.Int("ahead"), most), ["equip_max_level"] = level + balance.Int("gear"),
                ["Stamina"] = (int)(balance["wind"] + balance["wind", 1] * (level - 1)),
                ["Energy"] = (int)(balance["lamp oil"] + balance["lamp oil", 1] * (level - 1)),
                ["Reward"] = (int)(balance["wind for a level"] + balance["wind for a level", 1] * (level - 1)),
            };
        });
    }

    /// <summary>An enemy at a level, grown as a hero of the time would be.</summary>
    internal static JsonValue Npc(Somebody person, int level) => new()
    {
        ["NPCID"] = person.Id, ["NPCName"] = person.Name, ["Description"] = person.Data.Text("character"), ["Level"] = level,
        ["Star"] = 1 + level / 20, ["Quality"] = Math.Min(1 + level / 5, mostQualities),
        ["Skill"] = JsonValue.List(level, Math.Max(level - 19, 0), Math.Max(level - 39, 0), level),
        // A boss can neither be thrown nor pushed.
        ["NpcType"] = person.Sort == "bosses" ? 1 + 4 + 8 : 0, ["IsHero"] = 0, ["AvatarScale"] = 0, ["Accuracy"] = 0, ["LifeValue"] = 0,
        ["Enchant"] = 0, ["Equip"] = 0,
        ["Attack"] = 0, ["MagicAttack"] = 0, ["PhysicsDefense"] = 0, ["MagicDefense"] = 0, ["InitialBuff01"] = 0, ["InitialBuff02"] = 0,
        ["InitialSkill"] = person.Data.Int("focus", 0), ["InitialSskil"] = 0,
    };

    static JsonValue Avatar(Content content, Somebody person)
    {
        var (scale, figure) = (person.Sort == "bosses" ? 1.85f : 1.5f, $"figures/{person.Id}.txt");
        // His life hangs over his hat.
        const float air = 0.12f, usual = 1.5f;
        var height = content.Has(figure) ? FigureMaker.Height(content.Recipe(figure)) : usual;
        return new()
        {
            ["AvatarPrefab"] = $"Skin{person.Id}", ["AvatarScale"] = (int)(scale * 10000), ["BloodBarX"] = 0,
            ["BloodBarY"] = (int)((height * scale + air) * 100), ["NamePosX"] = 0, ["NamePosY"] = 230,
            ["BodyTexture"] = "", ["HeadTexture"] = "", ["WeaponTexture"] = "", ["LeftWeapon"] = "", ["RightWeapon"] = "",
            ["LeftWeaponNode"] = "WeaponL", ["RightWeaponNode"] = "WeaponR", ["Effects"] = "",
        };
    }

    /// <summary>Heroes and their keepsakes as things that one can be given.</summary>
    static JsonValue Items(Somebody[] heroes)
    {
        var rows = JsonValue.Map();
        foreach (var person in heroes)
        {
            rows[$"{person.Id}"] = Row(person, hero, person.Name, person.Data.Text("character"), 1);
            rows[$"{person.Id + keepsake}"] = Row(person, soul, $"{person.Name}'s keepsake",
                $"Small things that {person.Name} lost. Bring back enough of them, and the hero comes along.", 9999);
        }
        return rows;

        static JsonValue Row(Somebody person, int type, string name, string text, int most) => new()
        {
            ["ItemType"] = type, ["BagType"] = soul, ["Name"] = name, ["Description"] = text, ["Icon"] = $"icon-{person.Id}",
            ["Resource"] = $"hicon-{person.Id}", ["MaxCount"] = most,
            ["Quality"] = Math.Min(Array.IndexOf(Marks, person.Mark) + 2, 6), ["SortVal"] = 10, ["Price"] = type == soul ? 100 : 0,
            ["Path"] = type == soul ? "1" : "0",
            ["EnchantValue"] = 0, ["IsUsed"] = 0, ["UseLevel"] = 0, ["Value"] = 0, ["ChangeList"] = JsonValue.List(),
        };
    }

    static JsonValue Bonds(Somebody person, Crew crew)
    {
        // Life, the own way of striking, then both defences.
        int[] raised = [4, person.Magic ? 6 : 5, 7, 8];
        var rows = JsonValue.Map();
        var bonds = person.Data["bonds"];
        for (var i = 0; i < bonds.Count; i++)
        {
            var (bond, kind) = (bonds[i], bonds[i].Text("kind"));
            var partner = kind == "hero" ? bond.Int("with") : crew.Partner(kind, bond.Text("with"));
            JsonValue Step(double perCent) => JsonValue.List(raised[i % raised.Length], 1, Share(perCent / 100));
            rows[$"{partner}"] = new()
            {
                ["relative_asss"] = kind == "hero" ? 2 : 1, ["priority"] = i + 1, ["relation_name"] = bond.Text("name"),
                ["unlock_description"] = bond.Text("why"),
                ["attribute"] = kind == "hero" ? JsonValue.ListOf(Enumerable.Range(1, 6).Select(star => Step(star * crew.Balance["bond"])))
                    : JsonValue.List(Step(crew.Balance["bond", 1])),
            };
        }
        return rows;
    }
}
