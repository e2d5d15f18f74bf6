using Xunit;

namespace Velmora.Tests;

public class LedgerTests
{
    public static TheoryData<string> Evenings => [.. Ledger.Evenings];

    /// <summary>What the server gives, takes, allows and refuses on some captains' evenings.</summary>
    [Theory, MemberData(nameof(Evenings))]
    public void TheServersRulesHaveNotChanged(string evening)
    {
        if (Ledger.Difference(evening) is { } difference) Assert.Fail(difference);
    }
}
