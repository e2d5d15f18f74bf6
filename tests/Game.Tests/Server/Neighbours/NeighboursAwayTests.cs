using System.Text.RegularExpressions;
using Velmora.Engine;
using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

/// <summary>
/// Wren and Tib have done on a Sunday all that there is to do, and come back on Monday: that is "sunday" in the ledger. Whatever their mate
/// does meanwhile, they find what they would have found without him.
/// </summary>
public sealed class NeighboursAwayTests
{
    const string ottie = "ottie";
    static readonly string[] away = ["wren", "tib"];

    /// <summary>What he may change for them: his line, the whole change, and why that is right.</summary>
    static readonly (string Line, string Change, string Why)[] rightly =
    [
        ("friends_give", "friends favours ottie 0", "he gives them something"),
        ("loft_end", "(great )?loft (log|shown|visits) .*", "they read who came for their place, and meet others from the new one"),
        ("friends_ask", "friends asking .ottie", "he would like to be their friend"),
        ("fellow_training_speed_up", "guild yard 1 since .*|guild help .*", "he helps them"),
        ("alliance_alms", @"guild yard 1 time -.*|Short Tale \+.*", "he builds the yard, where Tib's hero learns quicker and more"),
        ("friends_(part|shun)", "friends all -ottie", "a friendship takes two"),
        ("gs_chat", "letter .*", "he whispers to them"),
        ("alliance_send_email", "letter .*", "it is for everybody at the table"),
        ("alliance_(manager|transfer)", "letter .*", "they read that they have another chair"),
        ("alliance_clean", ".*", "he may give their chairs to others; GuildTests tell what follows them"),
    ];

    /// <summary>The same for those who stay away for longer.</summary>
    static readonly (string Line, string Change, string Why)[] later =
    [
        ("loft_end", ".*", "further evenings are paid for the place that he has left to them"),
        ("friends_.*", "friends favours .*", "their made-up friends send something on each day on which he thinks of them, too"),
    ];

    static readonly string[] sunday = Ledger.Script("sunday");

    /// <summary>Before the new day and week begin, and after that.</summary>
    [Theory, InlineData("wait 5 hours"), InlineData("wait 9 hours")]
    public void WhoeverIsAwayLosesNothingThroughOthers(string next)
    {
        using var before = new Evening();
        foreach (var line in sunday.TakeWhile(line => line != next)) before.Play(line);
        var wrong = new Dictionary<string, string>();
        foreach (var seed in ByHand.Seeds)
        {
            // By hand some stay away for longer.
            var days = (seed - 1) % 4 * 9;
            var alone = Found([], days);
            foreach (var lines in Deeds(before, new(seed)))
            {
                var changes = Changes(alone, lines, days);
                if (changes.Length == 0 || wrong.ContainsKey(changes)) continue;
                var few = Shorter.Of(lines, fewer => Changes(alone, fewer, days).Length > 0 ? fewer.Length : null);
                wrong[changes] = $"""
                    This is different when they come back{(days > 0 ? $" {days} days later" : "")}: {changes}
                    It comes of these lines before "{next}" in the ledger's evening "sunday" (VELMORA_SEED={seed}):
                    {Shorter.Told(new(before), few)}
                    """;
            }
        }
        Assert.True(wrong.Count == 0, string.Join('\n', wrong.Values.Take(5)));

        string Changes(string[] alone, string[] lines, int days) => string.Join(", ", away.Zip(alone, Found(lines, days))
            .SelectMany(found => before.Compare(found.First, found.Second, found.Third).Select(change => $"{found.First}: {change}"))
            .Where(change => !rightly.Concat(days > 0 ? later : []).Any(one =>
                Regex.IsMatch(change, $": ({one.Change})$") && lines.Any(line => Regex.IsMatch(line, one.Line)))));

        // What each of them has when he has taken everything.
        string[] Found(string[] lines, int days)
        {
            using var evening = new Evening(before);
            foreach (var line in lines) evening.Play(line);
            // Whatever he did, and however long that took, they come back at the same time.
            ServerTime.Stopped = before.Time + TimeSpan.FromHours(1);
            foreach (var line in sunday.SkipWhile(line => line != next))
            {
                if (line == $"{away[0]} comes back" && days > 0) evening.Play($"wait {days} days");
                evening.Play(line);
            }
            return [.. away.Select(captain => Sorted(evening.Kept($"players/{evening.Captains[captain].Player}").Copy()))];
        }
    }

    /// <summary>A call of each method, and all that captains do with each other. Each part ends with a change for others.</summary>
    static IEnumerable<string[]> Deeds(Evening before, Random dice)
    {
        var all = Calls.Methods.Keys.Select(method => (Func<Mate, IEnumerable<string>>)(me => Try(method, me)))
            // Not everybody wins at once.
            .Concat(Ways.All).Concat(Ways.All).ToArray();
        for (var next = 0; next < all.Length;)
        {
            using var evening = new Evening(before);
            var (me, lines, others) = (new Mate(evening, ottie, dice), new List<string>(), false);
            while (next < all.Length && !others)
                foreach (var line in all[next++](me).Select(me.Line))
                {
                    evening.Play(line);
                    if (Calls.MethodOf(line).Length > 0) me.Hear(evening.Answer);
                    if (!me.Refused || evening.Changed.Count > 0) lines.Add(line);
                    others |= evening.Changed.Any(document => document.Name != $"players/{evening.Captains[ottie].Player}");
                }
            yield return [.. lines];
        }
    }
    static IEnumerable<string> Try(string method, Mate me)
    {
        for (var times = 0; times < 6 && (times == 0 || me.Refused); times++) yield return me.Any(method);
    }

    /// <summary>Who wrote first changes only the order of letters, and when they end.</summary>
    static string Sorted(JsonValue role)
    {
        var kinds = role["mails"].Select(letter => letter.Copy()).OrderBy(letter => $"{letter[4]}{letter[8]}")
            .GroupBy(letter => letter.Int(2) * 10_000 + letter.Int(3)).OrderBy(kind => kind.Key).ToArray();
        foreach (var kind in kinds)
            foreach (var (place, letter) in kind.Index()) (letter[0], letter[6]) = (kind.Key * 100 + place, 0);
        role["mails"] = JsonValue.ListOf(kinds.SelectMany(kind => kind));
        return $"{role}";
    }
}
