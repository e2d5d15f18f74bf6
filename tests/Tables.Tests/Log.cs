// The log is one for all.
[assembly: Xunit.v3.Parallelization(Mode = Xunit.Sdk.ParallelMode.None)]

namespace Velmora.Tests;

static class Log
{
    /// <summary>What the log says while this runs.</summary>
    public static List<string> During(Action action)
    {
        List<string> lines = [];
        var before = Journal.Output;
        Journal.Output = entry => lines.Add(entry.Text);
        try { action(); }
        finally { Journal.Output = before; }
        return lines;
    }
}
