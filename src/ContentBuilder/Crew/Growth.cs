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
        return
        [
            ("role", Table(crew.People, person => person.Id, person => Role(person, balance))),
            ("role_star_up_attr", Table(crew.People, person => person.Id, person => Stars(person, balance))),
            ("avatar", Table(crew.People, person => person.Id, person => Avatar(content, person))),
            ("item", Items(heroes)),
            ("hero_stone", Keepsakes(balance)),
            ("fellow_quality_level", Qualities(balance)),
            ("skill_up", SkillPrices(balance)),
            ("role_level", Levels(balance)),
            ("npc", Enemies(crew)),
            ("potential_max_base", Potential(balance)),
            ("potential_max_addition_ratio", PotentialOfQualities(balance)),
            ("potential_inspire_type", Stimulations(balance)),
            ("fight_power_formula", Power(balance)),
            ("battle_config", Attributes(balance)),
            ("hero_relation", Table(heroes, person => person.Id, person => Bonds(person, crew))),
            ("hero_relation_extra_attr", Table(heroes, person => person.Id, person => ManyBonds(person, balance))),
        ];
    }

    /// <summary>What a hero leaves who is aboard already, by the stars with which he comes.</summary>
    static JsonValue Keepsakes(Numbers balance) => Steps(1, 3, star =>
    {
        var mark = Marks.FirstOrDefault(mark => balance[mark, 1] == star) ?? Marks[0];
        return balance.Int(mark, 2);
    });

    static JsonValue Qualities(Numbers balance) =>
        Steps(1, Marks.Length, mark =>
            Steps(0, Kinds.Length - 1, kind =>
                Steps(1, mostQualities, quality => Quality(balance, Marks[mark - 1], Kinds[kind], quality))));

    static JsonValue SkillPrices(Numbers balance) =>
        Steps(1, Marks.Length, _ =>
            Steps(0, ultimate, skill =>
                Steps(1, balance.Int("levels"), level => SkillPrice(balance, skill, level))));

    static JsonValue SkillPrice(Numbers balance, int skill, int level)
    {
        // The second skill begins at level 20, the third at 40.
        var begins = skill switch { 1 => 19, 2 => 39, _ => 0 };
        var price = JsonValue.List(Item(currency, gulls, level * balance["skill"]));
        if (skill == ultimate)
        {
            var (pages, levelsOfBook) = (balance["ultimate book"], balance.Int("ultimate book", 1));
            price.Add(level % levelsOfBook == 0 ? Item(consumable, skillBook, 1) : Item(consumable, skillPage, pages));
        }
        return new() { ["FellowLevel"] = level + begins, ["ConsumeItem"] = price };
    }

    /// <summary>Everybody who isn't a hero, at each level.</summary>
    static JsonValue Enemies(Crew crew)
    {
        const int levels = 99;
        var rows = JsonValue.Map();
        foreach (var (place, person) in crew.People.Where(person => !person.IsHero).Index())
            for (var level = 1; level <= levels; level++) rows[$"{Npc(place, level)}"] = Npc(person, level);
        return rows;
    }

    /// <summary>How far potential goes, for each five levels.</summary>
    static JsonValue Potential(Numbers balance)
    {
        const int band = 5, life = 4, last = 8;
        var bands = Enumerable.Range(1, balance.Int("levels") / band).ToArray();
        return Steps(1, Marks.Length, mark => Table(bands, number => number * band, number =>
        {
            var most = JsonValue.List();
            for (var attribute = life; attribute <= last; attribute++)
            {
                var each = balance["potential", attribute == life ? 0 : 1];
                most.Add(JsonValue.List(attribute, (int)(each * number * balance[Marks[mark - 1]])));
            }
            return new() { ["PotentialMax"] = most };
        }));
    }

    static JsonValue PotentialOfQualities(Numbers balance)
    {
        var more = balance["potential", 2];
        return Steps(1, Marks.Length, _ =>
            Steps(1, mostQualities, quality => new() { ["AdditionRatio"] = Share(1 + (quality - 1) * more) }));
    }

    static JsonValue Stimulations(Numbers balance) => Steps(1, Marks.Length, _ => Steps(1, 3, level =>
    {
        var name = $"stimulation {level}";
        JsonValue[] costs =
            [Item(consumable, seaHeart, balance[name]), Item(currency, gulls, balance[name, 1]), Item(currency, glints, balance[name, 2])];
        return new() { ["InspireCostOnce"] = JsonValue.ListOf(costs.Where(cost => cost.Int(2) > 0)) };
    }));

    /// <summary>What counts for the combat power: attributes, the levels of skills, and whatever says its own worth.</summary>
    static JsonValue Power(Numbers balance)
    {
        var (life, strike, defence) = (balance["counts"], balance["counts", 1], balance["counts", 2]);
        var (critical, aim) = (balance["counts", 3], balance["counts", 4]);
        return new()
        {
            ["1"] = Weights((4, life), (5, strike), (6, strike), (7, defence), (8, defence), (10, critical), (14, aim)),
            ["2"] = Table(Enumerable.Range(0, 4), skill => 101 + skill,
                skill => new() { ["Coefficient"] = balance.Int("skill counts", skill) }),
            ["3"] = Weights((0, 1)),
        };
    }

    /// <summary>What a point of each main attribute gives.</summary>
    static JsonValue Attributes(Numbers balance)
    {
        var (life, strike, defence) = (Share(balance["gives"]), Share(balance["gives", 1]), Share(balance["gives", 2]));
        return new()
        {
            ["Power2Life"] = life,
            ["Agility2PhysicAttack"] = strike, ["Intelligence2MagicAttack"] = strike,
            ["Physique2PhysicDefence"] = defence, ["Perception2MagicDefence"] = defence,
        };
    }

    /// <summary>For three bonds at once more life, for five a harder strike.</summary>
    static JsonValue ManyBonds(Somebody person, Numbers balance)
    {
        const int life = 4;
        var strike = person.Magic ? 6 : 5;
        return new()
        {
            ["3"] = JsonValue.List(JsonValue.List(life, 1, Share(balance["bond", 2] / 100))),
            ["5"] = JsonValue.List(JsonValue.List(strike, 1, Share(balance["bond", 3] / 100))),
        };
    }

    /// <summary>The row of an enemy, whose place is counted among all of them.</summary>
    internal static int Npc(int place, int level) => firstNpc + place * 100 + level;

    static JsonValue Weights(params (int Id, double Weight)[] weights) =>
        Table(weights, weight => weight.Id, weight => new() { ["Coefficient"] = Share(weight.Weight) });

    /// <summary>What he is made for, times the mark: power, agility, intelligence, physique, perception.</summary>
    static double[] Gifts(Numbers balance, string mark, string kind, bool magic, string sort)
    {
        var foe = sort switch { "heroes" => null, "bosses" => "boss", _ => "enemy" };
        double Beside(int place) => foe is null ? 1 : balance[foe, place];
        var (life, strike, guard) = (Beside(0), balance[kind, 1] * Beside(1), Beside(2));
        var (agility, intelligence) = magic ? (strike / 2, strike) : (strike, strike / 2);
        double[] gifts = [balance[kind] * life, agility, intelligence, balance[kind, 2] * guard, balance[kind, 3] * guard];
        return Array.ConvertAll(gifts, gift => gift * balance[mark]);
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
        var (forLevel, quicker, flat) = (balance["main", 1], balance["main", 2], balance["main", 3]);
        return Steps(1, 6, star =>
        {
            var (price, further) = (JsonValue.List(), star - 1);
            if (person.IsHero)
            {
                price.Add(Item(soul, person.Id + keepsake, balance["stars", further]));
                price.Add(Item(currency, gulls, balance["star gulls", further]));
            }
            var row = new JsonValue { ["ConsumeList"] = price };
            for (var i = 0; i < names.Length; i++)
            {
                row[names[i]] = Share(main[i] * forLevel * (1 + further * quicker));
                row[names[i] + "Extra"] = (int)Math.Round(main[i] * flat * further);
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
