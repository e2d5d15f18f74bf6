using System.Text.RegularExpressions;
using Velmora.Tables;

namespace Velmora.Tests;

/// <summary>
/// What leads nowhere yet. Each list in the folder Known, one entry a line, only gets shorter: something new fails, and what has been mended
/// is told in the output, so that its line can go.
/// </summary>
public partial class KnownTests(ITestOutputHelper output)
{
    void Compare(string list, IEnumerable<string> found)
    {
        var file = Path.Combine(Repository.Root, "tests", "Content.Tests", "Known", list + ".txt");
        var all = found.ToHashSet();
        if (Environment.GetEnvironmentVariable("KNOWN") == "write") File.WriteAllLines(file, all.Order(StringComparer.Ordinal));
        var known = File.ReadAllLines(file).Where(line => line.Length > 0).ToHashSet();
        foreach (var mended in known.Except(all).Order()) output.WriteLine($"tests/Content.Tests/Known/{list}.txt: \"{mended}\" is mended, its line can go");
        Repository.None(all.Except(known).Order().Select(entry => $"{list}: {entry} leads nowhere"));
    }

    /// <summary>Pages that a button, a script or a table opens, and that nobody has written.</summary>
    [Fact]
    public void Every_page_that_is_opened_exists()
    {
        var there = Repository.Find(Registered()).Select(page => page.Found.Groups[1].Value).ToHashSet();
        Compare("pages", Repository.Find(Opened()).Select(page => page.Found.Groups[1].Value).Where(page => !there.Contains(page)));
    }
    [GeneratedRegex(@"(?:\[Page\(|RegisterPage\(|:Register\(UIPageIDs\.|in ipairs \{ UIPageIDs\.)(P\w+)")] private static partial Regex Registered();
    [GeneratedRegex(@"(?:Open(?:Overlap|WhenIdle)?(?:Page)?(?:WithRet)?|OpenDialog)\((?:UIPageIDs\.)?(P[A-Z]+_\w+)")] private static partial Regex Opened();

    /// <summary>Calls of the client for which the local server has no rule of its own.</summary>
    [Fact]
    public void Every_call_has_a_rule()
    {
        var rules = Directory.EnumerateFiles(Path.Combine(Repository.Root, "src/Server"), "*.cs", SearchOption.AllDirectories)
            .SelectMany(file => Rule().Matches(File.ReadAllText(file))).Select(rule => rule.Groups[1].Value).ToHashSet();
        Compare("calls", Repository.Find(Call()).Select(call => call.Found.Groups[1].Value).Where(call => !rules.Contains(call))
            // Modes that are alike put their own name before each of them.
            .Concat(Repository.Find(OfMode()).Select(call => call.Found.Groups[1].Value).Where(call => !rules.Any(rule => rule.EndsWith("_" + call, StringComparison.Ordinal)))));
    }
    [GeneratedRegex("Method(?:s\\[|\\()\"(\\w+)\"")] private static partial Regex Rule();
    [GeneratedRegex("(?:Send|(?<![ (])Call|Request|Notify)(?:<\\w+>)?\\(\"([a-z]+_\\w+)\"")] private static partial Regex Call();
    [GeneratedRegex("[ (]Call\\(\"([a-z]+_\\w+)\"")] private static partial Regex OfMode();

    /// <summary>Members of an interface that quietly do nothing and don't say for whom they wait. Whoever only listens hears what he likes.</summary>
    [Fact]
    public void No_member_is_silent()
    {
        Compare("silent", Repository.Find(Interface()).SelectMany(each => Silent().Matches(each.Found.Groups[2].Value)
            .Where(member => !member.Value.Contains("[Awaits(")).Select(member => $"{each.Found.Groups[1].Value}.{member.Groups[1].Value}")));
    }
    [GeneratedRegex(@"interface (\w+)(?<!Listener)\b[^\n]*\n\{\n(.*?)\n\}", RegexOptions.Singleline)] private static partial Regex Interface();
    [GeneratedRegex(@"(?:^ +\[Awaits\([^\n]*\n)?^[^\n/]*?\b(\w+)(?:\([^\n]*\))? (?:=> (?:default|false|true|null|0|\[\]);|\{ \})", RegexOptions.Multiline)] private static partial Regex Silent();

    /// <summary>Words of a table that pages show and that no row has.</summary>
    [Fact]
    public void Every_column_that_is_shown_is_filled()
    {
        var shown = Repository.Find(Member()).Where(use => use.File.Contains("/Pages/") || use.File.Contains("/Ui/")).Select(use => use.Found.Groups[1].Value).ToHashSet();
        Compare("columns", RowClass.All.Where(kind => kind.Name is { } name && Repository.Tables.TableExisted(name)).SelectMany(kind =>
        {
            var rows = Repository.Tables.GetTableByName(kind.Name!)!.Values.ToArray();
            return rows.Length == 0 ? [] : rows[0].GetType().GetFields().Where(field => field.FieldType == typeof(string) && shown.Contains(field.Name))
                .Where(field => rows.All(row => string.IsNullOrEmpty((string?)field.GetValue(row)))).Select(field => $"{kind.Name}.{field.Name}");
        }));
    }
    [GeneratedRegex(@"\.([A-Z]\w+)\b")] private static partial Regex Member();
}
