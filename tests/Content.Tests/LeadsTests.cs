using System.Text.RegularExpressions;

namespace Velmora.Tests;

/// <summary>Whatever is opened, called or shown leads somewhere.</summary>
public partial class LeadsTests
{
    static void None(string what, IEnumerable<string> found) => Repository.None(found.Order().Select(entry => $"{entry}: {what}"));

    /// <summary>Pages that a button, a script or a table opens.</summary>
    [Fact]
    public void EveryPageThatIsOpenedExists()
    {
        // Whoever first asks whether there is a page opens it for makers.
        var there = Repository.Find(Registered()).Concat(Repository.Find(AskedFor())).Select(page => page.Found.Groups[1].Value).ToHashSet();
        None("nobody has written this page",
            Repository.Find(Opened()).Select(page => page.Found.Groups[1].Value).Where(page => !there.Contains(page)));
    }
    [GeneratedRegex(@"(?:\[Page\(|RegisterPage\(|:Register\(UIPageIDs\.|in ipairs \{ UIPageIDs\.)(P\w+)")]
    private static partial Regex Registered();
    [GeneratedRegex(@"IsRegistered\((P\w+)")] private static partial Regex AskedFor();
    [GeneratedRegex(@"(?:Open(?:Overlap|WhenIdle)?(?:Page)?(?:WithRet)?|OpenDialog)\((?:UIPageIDs\.)?(P[A-Z]+_\w+)")]
    private static partial Regex Opened();

    /// <summary>The local server has a rule of its own for each call of the client.</summary>
    [Fact]
    public void EveryCallHasARule()
    {
        var rules = Directory.EnumerateFiles(Path.Combine(Repository.Root, "src/Server"), "*.cs", SearchOption.AllDirectories)
            .SelectMany(file => Rule().Matches(File.ReadAllText(file))).Select(rule => rule.Groups[1].Value).ToHashSet();
        None("the server has no rule for this call",
            Repository.Find(Call()).Select(call => call.Found.Groups[1].Value).Where(call => !rules.Contains(call))
            // Modes that are alike put their own name before each of them.
            .Concat(Repository.Find(OfMode()).Select(call => call.Found.Groups[1].Value)
                .Where(call => !rules.Any(rule => rule.EndsWith("_" + call, StringComparison.Ordinal)))));
    }
    [GeneratedRegex("Method(?:s\\[|\\()\"(\\w+)\"")] private static partial Regex Rule();
    [GeneratedRegex("(?:Send|(?<![ (])Call|Request|Notify)(?:<\\w+>)?\\(\"([a-z]+_\\w+)\"")] private static partial Regex Call();
    [GeneratedRegex("[ (]Call\\(\"([a-z]+_\\w+)\"")] private static partial Regex OfMode();

    /// <summary>Members of an interface that quietly do nothing. Whoever only listens hears what he likes.</summary>
    [Fact]
    public void NoMemberIsSilent()
    {
        None("this member does nothing",
            Repository.Find(Interface()).SelectMany(each => Silent().Matches(each.Found.Groups[2].Value)
            .Select(member => $"{each.Found.Groups[1].Value}.{member.Groups[1].Value}")));
    }
    [GeneratedRegex(@"interface (\w+)(?<!Listener)\b[^\n]*\n\{\n(.*?)\n\}", RegexOptions.Singleline)]
    private static partial Regex Interface();
    [GeneratedRegex(@"^[^\n/]*?\b(\w+)(?:\([^\n]*\))? (?:=> (?:default|false|true|null|0|\[\]);|\{ \})", RegexOptions.Multiline)]
    private static partial Regex Silent();
}
