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
        /// <summary>Whose side it aims at, and whether at one of them alone.</summary>
        public int Side => Effects.Int("at " + Aim);
        public bool AtOne => Effects.Int("at " + Aim, 1) == 1;
        /// <summary>It happens by itself as the fight begins.</summary>
        public bool Passive => Does.Any(one => one.Text("when", "") == "start");
        /// <summary>Its damage or healing.</summary>
        public JsonValue? Hit => Does.FirstOrDefault(one => one.Text("to") == Aim && one.Text("what") is "damage" or "heal");
        public bool Heals => Hit?.Text("what") == "heal";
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
        var (person, data, does, side) = (skill.Person, skill.Data, skill.Does, skill.Side);
        // In a fight the skills of several heroes lie side by side, and most of them hit: their own icon, or what else they do, tells
        // them apart.
        var sign = slots[skill.Slot] == "manual" ? does.FirstOrDefault(one => one.Text("what") != "damage") ?? does[0] : does[0];
        return new()
        {
            ["SkillName"] = data.Text("name"), ["SkillDesc"] = Told(skill),
            // In the words in which heroes are graded.
            ["SkillCharacteristcDesc"] = skill.Heals ? "Healing" : skill.Hit is not null ? "Hitting"
                : side == enemies ? "Stopping" : "Helping",
            ["FullEffectDesc"] = Told(skill),
            ["DestinationDesc"] = side == enemies ? "Enemies" : side == ownSide ? "Allies" : "Self",
            ["HurtTypeDesc"] = person.Magic ? "Magic" : "Physical", ["Half"] = "",
            ["SkillIcon"] = $"{slots[skill.Slot]}-{data.Text("icon", or: sign.Text("what"))}".Replace(' ', '-'),
            ["FunctionType"] = skill.Heals ? cures : skill.Hit is not null ? (skill.Impulse == "throw" ? throws : hurts)
                : side == enemies ? weakens : strengthens,
            ["SelectTargetType"] = 1, ["TargetTeamType"] = side, ["TargetFloorType"] = 0,
            ["TargetNum"] = effects.Int("at " + skill.Aim, 1), ["SkillDistance"] = person.Row == "front" ? 200 : 1200,
            ["SelectTargetRule"] = JsonValue.List(effects.Int("at " + skill.Aim, 2)), ["FilterTargetRule"] = JsonValue.List(),
            ["Behurting"] = 0, ["CanBreak"] = 0, ["Downing"] = 0, ["RoleActionID"] = skill.Slot + 1, ["SskillScreen"] = 0,
            ["StartBuff"] = 0,
        };
    }

    /// <summary>How hard it hits, how often it comes, and what it costs.</summary>
    JsonValue Worth(Skill skill)
    {
        var power = skill.Hit is { } hit ? Strength("hit", hit) : 0;
        int Slot(int place) => balance.Int(slots[skill.Slot], place);
        return new()
        {
            ["AttackType"] = skill.Person.Magic ? 2 : 1, ["Hurt"] = Share(power / 100),
            ["HurtExtra"] = (int)Math.Round(power / 100 * balance["hit"]), ["HurtExtraAdd"] = Share(balance["hit", 1]),
            ["BuffEffect"] = Share(balance["hit", 2]), ["BuffTime"] = 0, ["BuffRateAdd"] = 0, ["ComboEffect"] = 0, ["ComboEffectAdd"] = 0,
            ["Ranges"] = 0, ["RangesAdd"] = 0, ["MutexLock"] = "",
            // What happens by itself as the fight begins never comes again.
            ["CD"] = skill.Passive ? 9999 : Slot(0), ["InitCD"] = skill.Passive ? 0 : Math.Max(Slot(1), 1), ["GlobalCD"] = Slot(2),
            ["GainMP"] = skill.Data.Int("focus", Slot(3)), ["GainMP2"] = Slot(4),
            ["CostMP"] = slots[skill.Slot] == "manual" ? 1000 : 0, ["CostMP2"] = slots[skill.Slot] == "ultimate" ? 3000 : 0,
        };
    }
}
