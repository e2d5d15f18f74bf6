using Velmora.Engine;
using Velmora.Server;

namespace Velmora.Tests;

/// <summary>A captain who plays one line after the other, while others do the same.</summary>
sealed class Mate(Evening evening, string name, Random dice)
{
    readonly Calls calls = new(evening, name, dice);
    IEnumerator<string>? way;

    /// <summary>What he was told last.</summary>
    public JsonValue Told { get; private set; } = JsonValue.List();
    public bool Refused { get; private set; }
    public void Hear(JsonValue answer)
    {
        (Told, Refused) = (answer.Kind == JsonKind.List ? answer[1] : JsonValue.List(), Refusal.CodeOf(answer) != 0);
        calls.Hear(Told);
    }

    /// <summary>Whoever is refused may give up.</summary>
    public string Next()
    {
        if (Refused && dice.Next(3) == 0) way = null;
        while (way?.MoveNext() != true) way = Begin().GetEnumerator();
        return Line(way.Current);
    }
    /// <summary>Everybody waits together.</summary>
    public string Line(string call) => call.StartsWith("wait ", StringComparison.Ordinal) ? call : $"{name} {call}";

    IEnumerable<string> Begin() => dice.Next(5) switch
    {
        _ when Company.IsRacing && dice.Next(2) > 0 => Ways.SailTheRegatta(this),
        < 2 => calls.OneOf(Ways.All)(this),
        < 3 => Example(),
        _ => [Any(calls.OneOf([.. Calls.Methods.Keys]))],
    };

    /// <summary>A part of some evening of the ledger. Some of them make poor.</summary>
    IEnumerable<string> Example() => calls.OneOf(Calls.Examples).Select(calls.WithOthers).Append("has 100000 Glints");

    public string Any(string method) => calls.Any(method);

    // For the ways: what he sees and chooses.
    JsonValue Role => evening.Kept($"players/{evening.Captains[name].Player}");
    public int Number(int below) => dice.Next(below);
    public JsonValue OneOf(JsonValue list) => list.Count < 1 ? JsonValue.List() : list.ElementAt(dice.Next(list.Count));
    public JsonValue Hero => OneOf(Role["heroes"])[0];
    /// <summary>As he tells it. Most fights are won.</summary>
    public int Won => dice.Next(5) > 0 ? 1 : 0;
    public string Somebody => calls.OneOf([.. evening.Captains.Keys.Where(other => other != name)]);
    /// <summary>As it is kept; empty without one.</summary>
    public JsonValue Guild => Role["guild"].Long("id", 0) is not 0 and var id ? evening.Kept($"guilds/{id}") : JsonValue.Map();
    public string SomeMember => calls.OneOf([.. Guild["members"].Pairs.Select(member => member.Key).DefaultIfEmpty("0")]);
    /// <summary>Somebody of the others in the race; 0 ashore.</summary>
    public string Rival
    {
        get
        {
            var race = evening.Kept("regatta/101")["courses"].FirstOrDefault(race => race["boats"].Has($"{evening.Captains[name].Player}"));
            var own = race?["boats"][$"{evening.Captains[name].Player}"].Long("guild") ?? 0;
            return calls.OneOf([.. race?["boats"].Pairs.Where(boat => boat.Value.Long("guild") != own).Select(boat => boat.Key) ?? ["0"]]);
        }
    }
    /// <summary>Mostly one that a real captain has founded.</summary>
    public long SomeGuild =>
        calls.OneOf([.. evening.Kept("guilds/101")["all"].Pairs.Select(guild => long.Parse(guild.Key)).Order().TakeLast(4)]);
}
