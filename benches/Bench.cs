using System.Diagnostics;
using Velmora.Engine;

namespace Velmora.Bench;

/// <summary>Puts a static method without arguments on the list of <c>./bench [NAME]</c>.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class BenchAttribute(string name, string measures = "") : RegisterAttribute
{
    public string Name => name;
    /// <summary>For the list that <c>--help</c> shows; a part of another bench has nothing to say there.</summary>
    public string Measures => measures;
    /// <summary>It measures what players and makers wait for, and runs when no name is given.</summary>
    public bool Budget { get; init; }
}

/// <summary>Measures, and prints each figure beside its budget.</summary>
static class Figure
{
    /// <summary>The best of several runs, in milliseconds. The first run only warms up.</summary>
    public static double Milliseconds(Action run, int runs = 5)
    {
        var best = double.MaxValue;
        for (var i = 0; i <= runs; i++)
        {
            var start = Stopwatch.GetTimestamp();
            run();
            if (i > 0) best = Math.Min(best, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }
        return best;
    }

    public static void AtMost(string what, double value, double budget, string unit) =>
        Print(what, value, "at most", budget, unit, value <= budget);
    public static void AtLeast(string what, double value, double budget, string unit) =>
        Print(what, value, "at least", budget, unit, value >= budget);

    static void Print(string what, double value, string bound, double budget, string unit, bool kept) =>
        Console.WriteLine($"  {what,-44}{value,10:0.##} {unit,-5} {bound} {budget:0.##}{(kept ? "" : "   OVER BUDGET")}");
}
