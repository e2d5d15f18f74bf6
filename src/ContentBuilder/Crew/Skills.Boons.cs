using static Velmora.ContentBuilder.Numbers;

namespace Velmora.ContentBuilder;

/// <summary>What a skill leaves on somebody for a while, good or bad.</summary>
partial class Skills
{
    internal static readonly string[] Strengths = ["light", "solid", "strong", "heavy", "mighty", "crushing", "faint"];
    const int wholeFight = 600000, oneTick = 900;

    /// <summary>Per cent, or points.</summary>
    double Strength(string unit, JsonValue one)
    {
        var place = Array.IndexOf(Strengths, one.Text("strength", "solid"));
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
        Row(id, what, effects.Int(what), Lasts(what, one["seconds"]), to,
            to == aim && effects.Int("at " + to, 1) == 1, limitation,
            rate: what == "answer when hit" ? 3000 : 0, [.. changes.Select(change => (Math.Abs(change), change < 0 ? -value : value))],
            survives: what == "rise again");
        return id;
    }

    /// <summary>In milliseconds. A return from defeat waits for the defeat.</summary>
    static int Lasts(string what, JsonValue seconds) => seconds.IsNumber ? seconds.Int() * 1000
        : seconds.IsNone && what != "rise again" ? oneTick : wholeFight;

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
