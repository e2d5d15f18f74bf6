using System.Globalization;
using Velmora.Server;

namespace Velmora.Tests;

/// <summary>Several captains on one server, who do for a week whatever comes to their minds.</summary>
sealed class Company : IDisposable
{
    static readonly string[] names = ["wren", "ottie", "tib", "mae", "carl"];
    static readonly string[] arrival = [.. names.Select((name, place) => $"{name} comes at level {45 + place * 5}"),
        .. names.Select(name => $"{name} has 100000 Glints"), .. names.Select(name => $"{name} pays for offer 22"),
        "wren alliance_create [\"Whelks\",1,101]", "tib alliance_create [\"Crabs\",1,101]",
        "ottie alliance_req [1010017]", "mae alliance_req [1010018]"];
    /// <summary>Shortly before and after something happens to everybody.</summary>
    static readonly TimeSpan[] hours = [.. ((string[])["4:58", "5:01", "12:00", "19:41", "20:00", "20:31", "20:58", "21:01"])
        .Select(hour => TimeSpan.Parse(hour, CultureInfo.InvariantCulture))];
    const int thursday = 4, week = 7, year = 365;

    readonly Random dice;
    readonly Evening evening = new();
    readonly Witness witness;
    readonly Dictionary<string, Mate> mates;
    readonly string[] first;
    readonly DateTime end;

    public List<string> Lines { get; } = [];

    public Company(int seed)
    {
        (dice, witness) = (new(seed), new(evening));
        mates = names.ToDictionary(name => name, name => new Mate(evening, name, dice));
        // Each at another time of the year.
        var days = seed * week % year;
        (first, end) = ([$"wait {days} days", .. arrival], ServerTime.Date.AddDays(days + week));
    }
    public void Dispose() => evening.Dispose();

    /// <summary>The half hour of the Regatta, when nobody has time for anything else.</summary>
    public static bool IsRacing =>
        ServerTime.Weekday >= thursday && ServerTime.Date.TimeOfDay is var now && now > hours[3] && now < hours[5];

    /// <param name="reached">How often each method was answered, and how often refused.</param>
    /// <returns>The statement that doesn't hold any more, and what speaks against it; null when all has gone well.</returns>
    public (string Holds, string Against)? Play(Dictionary<string, (int Answered, int Refused)> reached)
    {
        while (ServerTime.Date < end)
        {
            var line = Lines.Count < first.Length ? first[Lines.Count] : Next();
            Lines.Add(line);
            if (witness.Play(line) is { } found) return found;
            if (Calls.MethodOf(line) is not { Length: > 0 } method) continue;
            var mate = mates[line.Split(' ')[0]];
            mate.Hear(evening.Answer);
            var (answered, refused) = reached.GetValueOrDefault(method);
            reached[method] = mate.Refused ? (answered, refused + 1) : (answered + 1, refused);
        }
        return null;
    }

    string Next()
    {
        var here = evening.Present.ToArray();
        var away = names.Except(here).ToArray();
        if (here.Length == 0 || away.Length > 0 && dice.Next(50) == 0) return $"{away[dice.Next(away.Length)]} comes back";
        if (dice.Next(300) == 0) return "everybody leaves";
        if (dice.Next(15) == 0) return Wait();
        // Whoever is impatient presses twice.
        if (Moment.IsClaim(Lines[^1]) && dice.Next(2) == 0) return Lines[^1];
        return mates[here[dice.Next(here.Length)]].Next();
    }

    string Wait()
    {
        if (IsRacing) return "wait 3 minutes";
        if (dice.Next(3) == 0) return $"wait {1 + dice.Next(40)} minutes";
        var now = ServerTime.Date.TimeOfDay;
        var next = hours.Select(hour => hour > now ? hour - now : hour - now + TimeSpan.FromDays(1)).Min();
        return $"wait {(int)next.TotalMinutes + 1} minutes";
    }
}
