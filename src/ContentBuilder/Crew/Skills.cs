using static Velmora.ContentBuilder.Numbers;

namespace Velmora.ContentBuilder;

/// <summary>
/// What skills are, from the lists of what they do. The first thing that a skill does says where it
/// aims; its own damage or healing is a hit, everything else becomes a boon or an ill.
/// </summary>
sealed partial class Skills
{
    static readonly string[] slots = ["attack 1", "attack 2", "auto 1", "auto 2", "manual", "ultimate"];
    const int self = 0, enemies = 1, ownSide = 2;
    const int hurts = 3, throws = 1, cures = 4, strengthens = 5, weakens = 6;

    readonly Crew crew;
    readonly Numbers effects, balance;
    readonly JsonValue skills = JsonValue.Map(), numbers = JsonValue.Map(), events = JsonValue.Map(), buffs = JsonValue.Map(),
        functions = JsonValue.Map();

    public static int Id(Somebody person, int slot) => person.Id * 10 + slot + 1;

    /// <summary>Whom a skill reaches, as a line "at …" of effects.txt says it.</summary>
    sealed record Reach(Numbers Effects, string Word)
    {
        readonly string line = "at " + Word;
        /// <summary>Whose side it is, and how many of it.</summary>
        public int Side => Effects.Int(line);
        public int Most => Effects.Int(line, 1);
        public bool IsOne => Most == 1;
        /// <summary>The rule by which they are chosen, and one that all must pass.</summary>
        public int Rule => Effects.Int(line, 2);
        public string Filter => Effects.Word(line, 3);
        /// <summary>Whoever stands in it is hit: around whom, length, width, forward.</summary>
        public (int Around, int Length, int Width, int Forward)? Box => Effects.Word(line, 4).Length == 0 ? null
            : (Effects.Int(line, 4), Effects.Int(line, 5), Effects.Int(line, 6), Effects.Int(line, 7));
    }

    /// <summary>When skills of a slot come, what they bring, and the frames of their hit and their end.</summary>
    sealed record Pace(int Again, int First, int Others, int Focus, int Courage, int Hit, int Last)
    {
        public static Pace Of(string slot, Numbers balance) => new(balance.Int(slot), balance.Int(slot, 1), balance.Int(slot, 2),
            balance.Int(slot, 3), balance.Int(slot, 4), balance.Int(slot, 5), balance.Int(slot, 6));
    }

    /// <summary>A line of somebody's list, and what follows from the first thing that it does.</summary>
    sealed record Skill(Somebody Person, int Slot, Numbers Effects)
    {
        public JsonValue Data { get; } = Person.Data["skills"][Slot];
        public int Id => Skills.Id(Person, Slot);
        /// <summary>Attacks, automatic skills, manual skills, ultimates.</summary>
        public int Rank => Slot < 4 ? Slot / 2 : Slot - 2;
        public string Way => Person.Magic ? "spell" : Person.Row == "front" || Person.Kind == "blade" ? "cut" : "shot";
        public IReadOnlyList<JsonValue> Does => Data.Elements("does");
        public string Aim => Does[0].Text("to");
        public Reach Reach => new(Effects, Aim);
        public int Side => Reach.Side;
        /// <summary>It happens by itself as the fight begins.</summary>
        public bool Passive => Does.Any(one => one.Text("when", "") == "start");
        /// <summary>Its damage or healing.</summary>
        public JsonValue? Hit => Does.FirstOrDefault(one => one.Text("to") == Aim && one.Text("what") is "damage" or "heal");
        public bool Heals => Hit?.Text("what") == "heal";
        /// <summary>Nothing of it has a strength that levels could add to.</summary>
        public bool OnlyHolds => Does.All(one => one.Text("with", or: one.Text("what"))
            is "stun" or "freeze" or "silence" or "confuse" or "charm" or "taunt");
        /// <summary>Whoever pays for a level gets something for it: more time, where there is nothing else.</summary>
        public bool LastsLonger => OnlyHolds && Person.Sort == "heroes";
        public string? Impulse => Does.FirstOrDefault(one => one.Text("to") == Aim && Throws(one))?.Text("what");
        public static bool Throws(JsonValue one) => one.Text("what") is "throw" or "push" or "knock down";
    }

    [TableMaker]
    public static IEnumerable<(string Table, JsonValue Rows)> Make(Content content) =>
        Crew.Of(content) is { } crew ? new Skills(crew).Tables() : [];

    Skills(Crew crew) => (this.crew, effects, balance) = (crew, crew.Effects, crew.Balance);

    IEnumerable<(string, JsonValue)> Tables()
    {
        foreach (var person in crew.People)
            for (var slot = 0; slot < slots.Length; slot++)
            {
                var skill = new Skill(person, slot, effects);
                if (skill.Data.Text("slot") != slots[slot])
                    throw new FormatException($"{person.Name}: {skill.Data.Text("name")} should be {slots[slot]}");
                skills[$"{skill.Id}"] = About(skill);
                numbers[$"{skill.Id}"] = JsonValue.List(Worth(skill));
                events[$"{skill.Id}"] = JsonValue.ListOf(Course(skill).OrderBy(step => step.Int("ActionFrame")));
            }
        return [("role_skill", skills), ("skill_base", numbers), ("action_event", events), ("role_buff", buffs),
            ("role_buff_function", functions)];
    }

    /// <summary>What is told of it, and whom it looks for.</summary>
    JsonValue About(Skill skill)
    {
        var (data, does, slot, reach) = (skill.Data, skill.Does, slots[skill.Slot], skill.Reach);
        var (strikes, helps) = (reach.Side == enemies, reach.Side == ownSide);
        // In a fight the skills of several heroes lie side by side, and most of them hit: their own icon, or what else they do, tells
        // them apart.
        var sign = slot == "manual" ? does.FirstOrDefault(one => one.Text("what") != "damage") ?? does[0] : does[0];
        var icon = data.Text("icon", or: sign.Text("what"));
        // The word is one of those in which heroes are graded.
        var (word, function) = skill switch
        {
            { Heals: true } => ("Healing", cures),
            { Hit: not null, Impulse: "throw" } => ("Hitting", throws),
            { Hit: not null } => ("Hitting", hurts),
            _ => strikes ? ("Stopping", weakens) : ("Helping", strengthens),
        };
        return new()
        {
            ["SkillName"] = data.Text("name"), ["SkillDesc"] = Told(skill), ["SkillCharacteristcDesc"] = word,
            ["FullEffectDesc"] = Told(skill), ["DestinationDesc"] = strikes ? "Enemies" : helps ? "Allies" : "Self",
            ["HurtTypeDesc"] = skill.Person.Magic ? "Magic" : "Physical", ["Half"] = "",
            ["SkillIcon"] = $"{slot}-{icon}".Replace(' ', '-'), ["FunctionType"] = function,
            ["SelectTargetType"] = 1, ["TargetTeamType"] = reach.Side, ["TargetFloorType"] = 0, ["TargetNum"] = reach.Most,
            ["SkillDistance"] = skill.Person.Row == "front" ? 200 : 1200,
            ["SelectTargetRule"] = JsonValue.List(reach.Rule), ["FilterTargetRule"] = JsonValue.List(),
            ["Behurting"] = 0, ["CanBreak"] = 0, ["Downing"] = 0, ["RoleActionID"] = skill.Slot + 1, ["SskillScreen"] = 0,
            ["StartBuff"] = 0,
        };
    }

    /// <summary>How hard it hits, how often it comes, and what it costs.</summary>
    JsonValue Worth(Skill skill)
    {
        const int never = 9999, allFocus = 1000, allCourage = 3000;
        var power = skill.Hit is { } hit ? Strength("hit", hit) / 100 : 0;
        var (flat, flatByLevel, boonsByLevel) = (balance["hit"], balance["hit", 1], balance["hit", 2]);
        var (slot, pace) = (slots[skill.Slot], Pace.Of(slots[skill.Slot], balance));
        // What a skill brings is multiplied by the share of its hit, and that of a heal is below 0.
        var sign = skill.Heals ? -1 : 1;
        return new()
        {
            ["AttackType"] = skill.Person.Magic ? 2 : 1, ["Hurt"] = Share(power), ["HurtExtra"] = (int)Math.Round(power * flat),
            ["HurtExtraAdd"] = Share(flatByLevel), ["BuffEffect"] = Share(boonsByLevel),
            ["BuffTime"] = Share(skill.LastsLonger ? boonsByLevel : 0), ["BuffRateAdd"] = 0, ["ComboEffect"] = 0, ["ComboEffectAdd"] = 0,
            ["Ranges"] = 0, ["RangesAdd"] = 0, ["MutexLock"] = "",
            // What happens by itself as the fight begins doesn't come again.
            ["CD"] = skill.Passive ? never : pace.Again, ["InitCD"] = skill.Passive ? 0 : Math.Max(pace.First, 1),
            ["GlobalCD"] = pace.Others, ["GainMP"] = sign * skill.Data.Int("focus", pace.Focus), ["GainMP2"] = sign * pace.Courage,
            ["CostMP"] = slot == "manual" ? allFocus : 0, ["CostMP2"] = slot == "ultimate" ? allCourage : 0,
        };
    }
}
