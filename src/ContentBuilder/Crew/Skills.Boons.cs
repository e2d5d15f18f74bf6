using static Velmora.ContentBuilder.Numbers;

namespace Velmora.ContentBuilder;

/// <summary>What a skill leaves on somebody for a while, good or bad.</summary>
partial class Skills
{
    /// <summary>What may be said of each thing that a skill does.</summary>
    internal static readonly string[] Fields = ["to", "what", "strength", "seconds", "hits", "when", "against", "with"];
    internal static readonly string[] Strengths = ["light", "solid", "strong", "heavy", "mighty", "crushing", "faint"];
    const int wholeFight = 600000, oneTick = 900;

    /// <summary>Per cent, or points.</summary>
    double Strength(string unit, JsonValue one)
    {
        var place = Array.IndexOf(Strengths, one.Text("strength", "solid"));
        return effects["of " + unit, effects.Word("of " + unit) == "points" ? place + 1 : place];
    }

    /// <summary>Writes what one thing leaves behind.</summary>
    /// <param name="aim">Whom the skill itself aims at.</param>
    int Buff(int id, JsonValue one, string aim)
    {
        var (what, to) = (one.Text("what"), one.Text("to"));
        var value = Value(id, what, one);
        var (functions, limitation) = Changes(what, one);
        // A taunt turns a skill to the taunter, so what is meant for an ally chooses for itself.
        var follows = to == aim && new Reach(effects, to) is { IsOne: true, Side: enemies };
        Write(id, new(what, to)
        {
            Time = Lasts(what, one["seconds"]), Follows = follows, Limitation = limitation,
            // Its rate is also drawn when it is put on: the chance lies with the ill that answers.
            Rate = what == "answer when hit" ? whole : 0, Survives = what == "rise again",
            Changes = [.. functions.Select(function => Signed(function, value))],
        });
        return id;
    }

    /// <summary>How much it changes: a fixed number, as much as its strength says, or the ill that answers a hit.</summary>
    int Value(int id, string what, JsonValue one)
    {
        var unit = effects.Word(what, 1);
        if (int.TryParse(unit, out var always)) return always;
        if (unit.Length == 0) return Second(id, one.Text("with"));
        var strength = Strength(unit, one);
        return effects.Word("of " + unit) == "points" ? (int)strength : Share(strength / 100);
    }

    /// <summary>The functions that it changes, those below 0 downwards, and the condition on whom it is meant against.</summary>
    (int[] Functions, string Limitation) Changes(string what, JsonValue one)
    {
        if (!one.Has("against")) return ([.. effects.Values(what).Skip(2).Select(int.Parse)], "");
        var (whom, protects) = (one.Text("against"), what == "protection from");
        // A few have functions of their own.
        var own = "against " + whom;
        if (effects.Has(own)) return ([protects ? -effects.Int(own, 1) : effects.Int(own)], "");
        var (condition, value) = (effects.Int("when " + whom), effects.Int("when " + whom, 1));
        // Blows and spells alike.
        return (protects ? [-3, -4] : [0, 1], $$"""{"{{condition}}":{{value}}}""");
    }

    static (int Function, int Value) Signed(int function, int value) => (Math.Abs(function), function < 0 ? -value : value);

    /// <summary>In milliseconds. A return from defeat waits for the defeat.</summary>
    static int Lasts(string what, JsonValue seconds) => seconds.IsNumber ? seconds.Int() * 1000
        : seconds.IsNone && what != "rise again" ? oneTick : wholeFight;

    /// <summary>The ill that answers a hit.</summary>
    int Second(int id, string with)
    {
        var what = with == "slow" ? "speed loss" : with;
        var unit = effects.Word(what, 1);
        var value = int.TryParse(unit, out var always) ? always : Share(effects["of " + unit, 1] / 100);
        Write(id += 5, new(what, "near")
        {
            Time = what == "stun" ? 1000 : 4000, Rate = 3000, Changes = [Signed(effects.Int(what, 2), value)],
        });
        return id;
    }

    /// <param name="Name">Its line in effects.txt.</param>
    /// <param name="To">Whom it reaches.</param>
    sealed record Boon(string Name, string To)
    {
        public int Time { get; init; }
        /// <summary>It falls on whom the skill has chosen.</summary>
        public bool Follows { get; init; }
        public string Limitation { get; init; } = "";
        public int Rate { get; init; }
        public bool Survives { get; init; }
        public (int Function, int Value)[] Changes { get; init; } = [];
    }

    void Write(int id, Boon boon)
    {
        const int ills = 1000, boons = 2000, lastIll = 100;
        var (type, reach) = (effects.Int(boon.Name), new Reach(effects, boon.To));
        var one = reach.IsOne && reach.Side != self;
        // In a fight there is no room to say against whom.
        var word = boon.Name.Replace(" against", "").Replace(" from", "");
        buffs[$"{id}"] = new()
        {
            ["Name"] = char.ToUpperInvariant(word[0]) + word[1..], ["Description"] = "", ["BuffTarget"] = reach.Side,
            ["BuffTime"] = boon.Time, ["BuffTimeDe"] = 0, ["AvilablePeriod"] = boon.Survives ? 1 : 0,
            ["EffectID"] = Look("look " + boon.Name), ["Limitation"] = boon.Limitation, ["Rate"] = boon.Rate,
            ["FollowSkill"] = boon.Follows && one ? 1 : 0, ["BuffFunctionType"] = type,
            ["SortValue"] = type == 0 ? 0 : type + (type > lastIll ? boons : ills),
            ["SelectTargetRule"] = one && !boon.Follows ? JsonValue.List(reach.Rule) : JsonValue.List(),
            ["FilterTargetRule"] = reach.Filter.Length > 0 ? JsonValue.List(int.Parse(reach.Filter)) : JsonValue.List(),
        };
        functions[$"{id}"] = JsonValue.ListOf(boon.Changes.Select(change => new JsonValue
        {
            ["BuffFuctionType"] = change.Function, ["Value"] = change.Value, ["Description"] = "",
            ["AddPercent"] = Grows(change.Function) ? 10000 : 0,
        }));
    }

    /// <summary>Not the functions whose value is a switch or names something.</summary>
    static bool Grows(int function) => function is not (23 or 24 or 25 or 26 or 27 or 55 or 57 or 59);
}
