using System.Text.RegularExpressions;
using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

/// <summary>Who opens a page and the page itself must call things by the same names; the compiler doesn't see it.</summary>
public sealed partial class ParameterTests
{
    static readonly string checkout = RealTables.Checkout(AppContext.BaseDirectory);

    // Names at the beginning of a line of the source, or behind a comma: ["id"] = …, and id = … in scripts.
    [GeneratedRegex("""\(\s*(?:UIPageIDs\.|page\.)?(?<page>(?:PAGE|PID)_\w+),\s*(?:new\(\)\s*)?\{""")]
    private static partial Regex Opening();
    [GeneratedRegex("""(?:^|[,{])\s*(?:\["(?<name>\w+)"\]|(?<name>\w+))\s*=(?!=)""")] private static partial Regex Name();

    [GeneratedRegex(@"\d+$|\{i\}$")] private static partial Regex Number();

    [Fact]
    public void WhateverPagesAreOpenedWithIsRead()
    {
        var pages = Registry.Of<PageAttribute>().ToLookup(entry => ((PageAttribute)entry.Attribute).Id, entry => entry.Type);
        var ids = typeof(UIPageIDs).GetFields().ToDictionary(field => field.Name, field => (int)field.GetValue(null)!);
        var (unread, openings) = (new List<string>(), 0);
        foreach (var file in Sources())
        {
            var text = File.ReadAllText(file);
            foreach (Match opening in Opening().Matches(text))
            {
                if (!ids.TryGetValue(opening.Groups["page"].Value, out var id)) continue;
                // Pages of the scripts read for themselves.
                if (pages[id].ToArray() is not { Length: > 0 } types) continue;
                openings++;
                var known = types.SelectMany(Parameters.Names).Concat(Parameters.ForAll)
                    .Select(name => Number().Replace(name, "")).ToArray();
                foreach (Match sent in Name().Matches(Given(text, opening.Index + opening.Length)))
                    if (!known.Contains(Number().Replace(sent.Groups["name"].Value, ""), StringComparer.OrdinalIgnoreCase))
                        unread.Add($"{Path.GetRelativePath(checkout, file)}: {types[0].Name} doesn't read {sent.Groups["name"].Value}");
            }
        }
        Assert.True(openings > 100, $"Only {openings} openings were found");
        Assert.True(unread.Count == 0, string.Join('\n', unread));
    }

    static IEnumerable<string> Sources() =>
        Directory.EnumerateFiles(Path.Combine(checkout, "src/Game"), "*.cs", SearchOption.AllDirectories)
            .Where(file => !file.Contains("/obj/") && !file.Contains("\\obj\\"))
            .Concat(Directory.EnumerateFiles(Path.Combine(checkout, "content/scripts"), "*.lua", SearchOption.AllDirectories));

    /// <summary>What stands between these braces, without texts and whatever is in further brackets.</summary>
    static string Given(string text, int from)
    {
        var (depth, given) = (1, new System.Text.StringBuilder());
        for (var at = from; depth > 0; at++)
        {
            if (text[at] is '}' or ')') depth--;
            if (depth == 1 && text[at] is not ('}' or ')')) given.Append(text[at]);
            if (text[at] is '{' or '(') depth++;
        }
        return given.ToString();
    }
}
