using static Velmora.ContentBuilder.Numbers;

namespace Velmora.ContentBuilder;

/// <summary>
/// What skills are, from the lists of what they do. The first thing that a skill does says where it
/// aims; its own damage or healing is a hit, everything else becomes a boon or an ill.
/// </summary>
sealed class Skills
{
    static readonly string[] slots = ["attack 1", "attack 2", "auto 1", "auto 2", "manual", "ultimate"],
        strengths = ["light", "solid", "strong", "heavy", "mighty", "crushing", "faint"];
    const int sound = 2, play = 4, attack = 5, cast = 7, approach = 8, shake = 9, swell = 12, hideOthers = 24, showOthers = 25,
        hideScene = 28, showScene = 29, dive = 14, ownScene = 15, lead = 17, end = 40, skillStart = 106, backdrop = 107, self = 0,
        enemies = 1, ownSide = 2, framesASecond = 30, wholeFight = 600000, oneTick = 900;
    const int hurts = 3, throws = 1, cures = 4, strengthens = 5, weakens = 6;

    readonly Crew crew;
    readonly Numbers effects, balance;
    readonly JsonValue skills = JsonValue.Map(), numbers = JsonValue.Map(), events = JsonValue.Map(), buffs = JsonValue.Map(),
        functions = JsonValue.Map();

    public static int Id(Somebody person, int slot) => person.Id * 10 + slot + 1;

    [TableMaker]
    public static IEnumerable<(string Table, JsonValue Rows)> Make(Content content) =>
        Crew.Of(content) is { } crew ? new Skills(crew).Tables() : [];

    Skills(Crew crew) => (this.crew, effects, balance) = (crew, crew.Effects, crew.Balance);

    IEnumerable<(string, JsonValue)> Tables()
    {
        foreach (var person in crew.People)
            for (var slot = 0; slot < slots.Length; slot++) Add(person, slot, person.Data["skills"][slot]);
        return [("role_skill", skills), ("skill_base", numbers), ("action_event", events), ("role_buff", buffs),
            ("role_buff_function", functions)];
    }

    void Add(Somebody person, int slot, JsonValue skill)
    {
        var (id, slotName) = (Id(person, slot), slots[slot]);
        if (skill.Text("slot") != slotName) throw new FormatException($"{person.Name}: {skill.Text("name")} should be {slotName}");
        var does = skill.Elements("does");
        var aim = does[0].Text("to");
        var passive = does.Any(one => one.Text("when", "") == "start");
        var hit = does.FirstOrDefault(one => one.Text("to") == aim && one.Text("what") is "damage" or "heal");
        var impulse =
            does.FirstOrDefault(one => one.Text("to") == aim && one.Text("what") is "throw" or "push" or "knock down")?.Text("what");
        var side = effects.Int("at " + aim);
        var heals = hit?.Text("what") == "heal";
        var power = hit is null ? 0 : Strength("hit", hit);
        // In the words in which heroes are graded.
        var kind = heals ? "Healing" : hit is not null ? "Hitting" : side == enemies ? "Stopping" : "Helping";

        // In a fight the skills of several heroes lie side by side, and most of them hit: what else they do tells them apart.
        JsonValue Sign() => slotName == "manual" ? does.FirstOrDefault(one => one.Text("what") != "damage") ?? does[0] : does[0];

        skills[$"{id}"] = new()
        {
            ["SkillName"] = skill.Text("name"), ["SkillDesc"] = skill.Text("effect"), ["SkillCharacteristcDesc"] = kind,
            ["FullEffectDesc"] = skill.Text("effect"),
            ["DestinationDesc"] = side == enemies ? "Enemies" : side == ownSide ? "Allies" : "Self",
            ["HurtTypeDesc"] = person.Magic ? "Magic" : "Physical", ["Half"] = "",
            ["SkillIcon"] = $"{slotName}-{Sign().Text("what")}".Replace(' ', '-'),
            ["FunctionType"] = heals ? cures : hit is not null ? (impulse == "throw" ? throws : hurts)
                : side == enemies ? weakens : strengthens,
            ["SelectTargetType"] = 1, ["TargetTeamType"] = side, ["TargetFloorType"] = 0, ["TargetNum"] = effects.Int("at " + aim, 1),
            ["SkillDistance"] = person.Row == "front" ? 200 : 1200,
            ["SelectTargetRule"] = JsonValue.List(effects.Int("at " + aim, 2)), ["FilterTargetRule"] = JsonValue.List(),
            ["Behurting"] = 0, ["CanBreak"] = 0, ["Downing"] = 0, ["RoleActionID"] = slot + 1, ["SskillScreen"] = 0, ["StartBuff"] = 0,
        };

        int Slot(int place) => balance.Int(slotName, place);
        numbers[$"{id}"] = JsonValue.List(new JsonValue
        {
            ["AttackType"] = person.Magic ? 2 : 1, ["Hurt"] = Share(power / 100),
            ["HurtExtra"] = (int)Math.Round(power / 100 * balance["hit"]), ["HurtExtraAdd"] = Share(balance["hit", 1]),
            ["BuffEffect"] = Share(balance["hit", 2]), ["BuffTime"] = 0, ["BuffRateAdd"] = 0, ["ComboEffect"] = 0, ["ComboEffectAdd"] = 0,
            ["Ranges"] = 0, ["RangesAdd"] = 0, ["MutexLock"] = "",
            // What happens by itself as the fight begins never comes again.
            ["CD"] = passive ? 9999 : Slot(0), ["InitCD"] = passive ? 0 : Math.Max(Slot(1), 1), ["GlobalCD"] = Slot(2),
            ["GainMP"] = skill.Int("focus", Slot(3)), ["GainMP2"] = Slot(4),
            ["CostMP"] = slotName == "manual" ? 1000 : 0, ["CostMP2"] = slotName == "ultimate" ? 3000 : 0,
        });

        // Boons and ills: those that hit a few enemies close together travel with
        // the hits, one with each; the others choose for themselves.
        List<int> carried = [], thrown = [], first = [];
        var count = 0;
        foreach (var one in does)
        {
            if (one == hit || one.Text("what") is "throw" or "push" or "knock down") continue;
            var buff = Buff(id * 10 + ++count, one, aim);
            (one.Text("when", "") == "warning" ? first : one.Text("to") == aim && aim is "around" or "line" ? carried : thrown).Add(buff);
        }

        var (frame, last) = passive ? (0, 1) : (Slot(5), Slot(6));
        var steps = new List<JsonValue>();
        // Whoever warns of a blow can be stopped until it falls.
        if (skill.Has("warns"))
        {
            var wait = (int)(skill.Real("warns") * framesASecond);
            (frame, last) = (wait, last - frame + wait);
            steps.Add(Event(0, play, new() { ["1"] = Look("warning") }));
            steps.Add(Event(0, swell, new() { ["intime"] = wait * 1000 / framesASecond, ["scale"] = 13500, ["outtime"] = 200 }));
            steps.Add(Event(0, sound, new() { ["1"] = effects.Word("warning", 1) }));
        }
        if (first.Count > 0) steps.Add(Event(0, cast, Params(first.Select((buff, place) => ($"buff{place + 1}", (JsonValue)buff)))));
        if (!passive && person.Row == "front" && slot >= 4 && side == enemies)
            steps.Add(Event(Math.Max(frame - 12, 1), approach, new() { ["speed"] = 2400, ["time"] = 350, ["targetx"] = 180 }));
        if (thrown.Count > 0) steps.Add(Event(frame, cast, Params(thrown.Select((buff, place) => ($"buff{place + 1}", (JsonValue)buff)))));
        var hits = Math.Max(hit?.Int("hits", 1) ?? 0, carried.Count);
        for (var i = 0; i < hits; i++)
        {
            var blow = Hit(aim, (heals ? -1 : hit is null ? 0 : 1) * (10000 / hits + (i == 0 ? 10000 % hits : 0)),
                i == hits - 1 ? impulse : null, carried.ElementAtOrDefault(i));
            if (!heals && side == enemies) Carry(blow, Way(person), slot, one: effects.Int("at " + aim, 1) == 1);
            steps.Add(Event(frame + i * 5, attack, blow));
        }
        if (!passive) steps.AddRange(Show(person, slot, frame, hits, heals, side == enemies, effects.Int("at " + aim, 1) == 1));
        if (!passive) steps.Add(Event(Math.Max(last, frame + hits * 5), end, JsonValue.Map()));
        events[$"{id}"] = JsonValue.ListOf(steps.OrderBy(step => step.Int("ActionFrame")));
    }

    static string Way(Somebody person) => person.Magic ? "spell" : person.Row == "front" || person.Kind == "blade" ? "cut" : "shot";
    /// <summary>Attacks, automatic skills, manual skills, ultimates.</summary>
    static int Rank(int slot) => slot < 4 ? slot / 2 : slot - 2;
    int Look(string name, int place = 0) => effects.Has(name) && int.TryParse(effects.Word(name, place), out var id) ? id : 0;

    /// <summary>Lets a hit on one person fly there.</summary>
    void Carry(JsonValue blow, string way, int slot, bool one)
    {
        if (Look(way + " on", Rank(slot)) is > 0 and var effect) blow["hiteffect"] = effect;
        if (one && Look(way + " by", Rank(slot)) is > 0 and var bullet)
            (blow["bulletid"], blow["rt"], blow["rx"], blow["ry"], blow["rz"]) = (bullet, 2, 140, 800, 140);
    }

    /// <summary>What is seen and heard beside the hits.</summary>
    IEnumerable<JsonValue> Show(Somebody person, int slot, int frame, int hits, bool heals, bool strikes, bool one)
    {
        JsonValue One(int at, int type, JsonValue value) => Event(at, type, new() { ["1"] = value });
        var way = Way(person);
        if (slot >= 4) yield return One(0, play, skillStart);
        if (slot == 5)
        {
            // All eyes on one, then on him and those to whom he does it. While the camera is near, nobody else stands before him.
            const int everybody = 0, mates = 1, foes = 2, near = 39;
            yield return One(0, hideOthers, everybody);
            if (person.Sort == "bosses")
            {
                yield return Event(0, ownScene,
                    new() { ["prefabname"] = "skill_stage", ["time"] = frame * 2 / 3 * 1000 / framesASecond, ["follow"] = 1 });
                yield return Event(frame * 2 / 3, showOthers, JsonValue.Map());
            }
            else
            {
                yield return One(frame * 2 / 3, hideOthers, strikes ? mates : foes);
                yield return Event(Math.Max(frame, near), showOthers, JsonValue.Map());
                yield return Event(0, hideScene, JsonValue.Map());
                yield return One(0, play, backdrop);
                if (way == "spell") yield return Event(0, lead, new() { ["type"] = 0, ["name"] = "camera_sweep" });
                else yield return Event(0, dive, new()
                {
                    ["time"] = near * 1000 / framesASecond, ["lookoffsety"] = 105, ["offsety"] = 45, ["offsetx"] = 120, ["distance"] = 560,
                    ["fov"] = 30, ["speedrate"] = 5,
                });
                yield return Event(frame + hits * 5 + 4, showScene, JsonValue.Map());
            }
        }
        if (heals)
        {
            yield return One(frame, play, Look(one ? "heal one" : "heal all"));
            yield return One(frame, sound, effects.Word("heal sound"));
        }
        if (!strikes || hits == 0) yield break;
        if (effects.Word(way + " sound", Rank(slot)) is { Length: > 0 } name) yield return One(frame, sound, name);
        for (var i = 0; i < hits; i++)
        {
            if (Look(way + " from", Rank(slot)) is > 0 and var effect)
                yield return One(Math.Max(frame + i * 5 - (way == "cut" ? 2 : 0), 0), play, effect);
            if (slot == 5) yield return Event(frame + i * 5, shake, new() { ["leftright"] = 6, ["updown"] = 12, ["time"] = 250 });
        }
    }

    static JsonValue Event(int frame, int type, JsonValue values) =>
        new() { ["ActionFrame"] = frame, ["EventType"] = type, ["Params"] = JsonText.Write(values) };
    static JsonValue Params(IEnumerable<(string Name, JsonValue Value)> values)
    {
        var map = JsonValue.Map();
        foreach (var (name, value) in values) map[name] = value;
        return map;
    }

    JsonValue Hit(string aim, int damage, string? impulse, int buff)
    {
        var hit = new JsonValue { ["damage"] = damage, ["stiff"] = 200 };
        if (effects.Word("at " + aim, 4).Length > 0)
            (hit["rt"], hit["rx"], hit["rz"], hit["ry"], hit["roffsetx"], hit["normalizerange"]) =
                (effects.Int("at " + aim, 4), effects.Int("at " + aim, 5), effects.Int("at " + aim, 6), 600,
                    effects.Int("at " + aim, 7), 1);
        if (impulse is not null) (hit["fly"], hit["back"]) = (effects.Int(impulse), effects.Int(impulse, 1));
        if (buff > 0) hit["buffid"] = buff;
        return hit;
    }

    /// <summary>Per cent, or points.</summary>
    double Strength(string unit, JsonValue one)
    {
        var place = Array.IndexOf(strengths, one.Text("strength", "solid"));
        return effects["of " + unit, effects.Word("of " + unit) == "points" ? place + 1 : place];
    }

    int Buff(int id, JsonValue one, string aim)
    {
        var (what, to) = (one.Text("what"), one.Text("to"));
        var unit = effects.Word(what, 1);
        var value = int.TryParse(unit, out var fixedValue) ? fixedValue : unit.Length == 0 ? Second(id, one.Text("with"))
            : effects.Word("of " + unit) == "points" ? (int)Strength(unit, one) : Share(Strength(unit, one) / 100);
        int[] changes = [.. effects.Lines.First(line => line.Name == what).Values.Skip(2).Select(int.Parse)];
        var limitation = "";
        if (one.Has("against"))
        {
            var protects = what == "protection from";
            if (effects.Has("against " + one.Text("against")))
                changes = [protects ? -effects.Int("against " + one.Text("against"), 1) : effects.Int("against " + one.Text("against"))];
            else
            {
                changes = protects ? [-3, -4] : [0, 1];
                limitation = $$"""{"{{effects.Int("when " + one.Text("against"))}}":{{effects.Int("when " + one.Text("against"), 1)}}}""";
            }
        }
        var seconds = one["seconds"];
        Row(id, what, effects.Int(what), seconds.IsNone ? oneTick : seconds.IsNumber ? seconds.Int() * 1000 : wholeFight, to,
            to == aim && effects.Int("at " + to, 1) == 1, limitation,
            rate: what == "answer when hit" ? 3000 : 0, [.. changes.Select(change => (Math.Abs(change), change < 0 ? -value : value))],
            survives: what == "rise again");
        return id;
    }

    /// <summary>The ill that answers a hit.</summary>
    int Second(int id, string with)
    {
        var what = with == "slow" ? "speed loss" : with;
        var unit = effects.Word(what, 1);
        var value = int.TryParse(unit, out var fixedValue) ? fixedValue : Share(effects["of " + unit, 1] / 100);
        Row(id += 5, what, effects.Int(what), what == "stun" ? 1000 : 4000, "near", false, "", 0,
            [(Math.Abs(effects.Int(what, 2)), effects.Int(what, 2) < 0 ? -value : value)]);
        return id;
    }

    void Row(int id, string name, int type, int time, string to, bool follows, string limitation, int rate,
        (int Function, int Value)[] changes, bool survives = false)
    {
        var (side, filter) = (effects.Int("at " + to), effects.Word("at " + to, 3));
        var one = effects.Int("at " + to, 1) == 1 && side != self;
        // In a fight there is no room to say against whom.
        var word = name.Replace(" against", "").Replace(" from", "");
        buffs[$"{id}"] = new()
        {
            ["Name"] = char.ToUpperInvariant(word[0]) + word[1..], ["Description"] = "", ["BuffTarget"] = side, ["BuffTime"] = time,
            ["BuffTimeDe"] = 0, ["AvilablePeriod"] = survives ? 1 : 0, ["EffectID"] = Look("look " + name),
            ["Limitation"] = limitation, ["Rate"] = rate, ["FollowSkill"] = follows && one ? 1 : 0, ["BuffFunctionType"] = type,
            ["SortValue"] = type is > 0 and <= 100 ? 1000 + type : type > 100 ? 2000 + type : 0,
            ["SelectTargetRule"] = one && !follows ? JsonValue.List(effects.Int("at " + to, 2)) : JsonValue.List(),
            ["FilterTargetRule"] = filter.Length > 0 ? JsonValue.List(int.Parse(filter)) : JsonValue.List(),
        };
        functions[$"{id}"] = JsonValue.ListOf(changes.Select(change => new JsonValue
        {
            ["BuffFuctionType"] = change.Function, ["Value"] = change.Value, ["Description"] = "",
            ["AddPercent"] = Grows(change.Function) ? 10000 : 0,
        }));
    }

    /// <summary>Not the functions whose value is a switch or names something.</summary>
    static bool Grows(int function) => function is not (23 or 24 or 25 or 26 or 27 or 55 or 57 or 59);
}
