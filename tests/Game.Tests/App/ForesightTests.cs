using System.Runtime.InteropServices;
using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class ForesightTests : TestGame
{
    [DllImport("library-of-another-system")] static extern int Elsewhere();
    [DllImport("library-of-another-system")] static extern int Wrong([MarshalAs(UnmanagedType.LPStr)] int text);
    static int Here() => 1;

    [Fact]
    public void WhatCannotBeCompiledAheadStopsNothingAndMakersHearOfFaultsOnly()
    {
        var said = new List<string>();
        Journal.Output = entry => said.Add(entry.Text);
        bool Prepare(Delegate call) => Foresight.Prepare(call.Method, typeof(ForesightTests));
        Assert.False(Prepare(Elsewhere));
        Assert.Empty(said);
        Assert.False(Prepare(Wrong));
        Assert.Contains(nameof(Wrong), Assert.Single(said));
        Assert.True(Prepare(Here));
    }
}
