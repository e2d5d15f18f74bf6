using Xunit;

namespace Velmora.Tests;

public sealed class NeighboursTests
{
    [Fact]
    public void WhateverSeveralCaptainsDoSomeThingsAlwaysHold()
    {
        var reached = new Dictionary<string, (int, int)>();
        foreach (var seed in ByHand.Seeds)
        {
            using var company = new Company(seed);
            var broken = company.Play(reached);
            ByHand.Tell(reached);
            if (broken is not var (holds, against)) continue;
            var few = Shorter.Of([.. company.Lines], lines => Witness.Ends(lines, holds));
            using var again = new Evening();
            Assert.Fail($"""
                "{holds}" is wrong: {against}
                VELMORA_SEED={seed} ./test Neighbours plays it again.
                It takes no more than these lines, which would do as an evening of the ledger:
                {Shorter.Told(again, few)}
                """);
        }
    }
}
