using System.Text.RegularExpressions;

namespace Velmora.Tests;

/// <summary>What is built is met by players. Tours and the workshop open anything, so they don't count.</summary>
public partial class ReachTests
{
    /// <summary>A class may stand for several pages; one that is opened shows it. Those offered to scripts wait for one.</summary>
    [Fact]
    public void EveryPageIsOpened()
    {
        var named = Find(PageName()).ToHashSet();
        string[] closed = [.. Repository.Find(PageClass())
            .Where(page => !page.File.Contains("/Workshop/") && !page.File.EndsWith(".Offered.cs", StringComparison.Ordinal))
            .Select(page => page.Found.Groups["id"].Captures.Select(id => id.Value).ToArray())
            .Where(ids => !ids.Any(named.Contains)).Select(ids => ids[0])];
        Repository.None([.. closed.Select(page => $"{page}: nothing opens this page")]);
    }

    static IEnumerable<string> Find(Regex pattern) => Repository.Find(pattern)
        .Where(each => !each.File.EndsWith("Stops.cs", StringComparison.Ordinal) && !each.File.Contains("/Workshop/")
            && !each.File.EndsWith("UIPageIDs.cs", StringComparison.Ordinal)).Select(each => each.Found.Value);

    [GeneratedRegex(@"(?<!\[Page\()\bP[A-Z]+_\w+")] private static partial Regex PageName();
    /// <summary>All pages that the attributes of one class name.</summary>
    [GeneratedRegex(@"(?<!\[Bench\([^\n]*\n)(?:\[Page\((?<id>P[A-Z]+_\w+)(?:""[^""]*""|[^\]""])*\]\s+)+")]
    private static partial Regex PageClass();
}
