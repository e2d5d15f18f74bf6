using System.Diagnostics;
using Velmora.Bench;
using Velmora.Engine;

var all = Registry.Of<BenchAttribute>().Select(bench => (About: (BenchAttribute)bench.Attribute, Run: (Action)bench.Method!)).ToArray();
var wanted = all.Where(bench => args.Length == 0 ? bench.About.Budget : args.Contains(bench.About.Name)).ToArray();
if (wanted is [var (single, measure)])
{
    // A part of another bench has its time measured there.
    if (single.Measures.Length > 0) Console.WriteLine($"{single.Name}{Machine.Busy()}");
    measure();
}
// What one leaves behind would be measured by the next.
else foreach (var (about, _) in wanted)
    using (var own = Process.Start("dotnet", [Path.Combine(AppContext.BaseDirectory, "Bench.dll"), about.Name])) own.WaitForExit();
if (wanted.Length > 0) return 0;

var asked = args.Contains("--help");
if (!asked) Console.Error.WriteLine($"There is no bench {args[0]}.");
Console.WriteLine("./bench runs everything marked with *, ./bench NAME any of these:");
foreach (var about in all.Select(bench => bench.About).Where(about => about.Measures.Length > 0).DistinctBy(about => about.Name)
    .OrderBy(about => about.Name, StringComparer.Ordinal))
    Console.WriteLine($"{(about.Budget ? '*' : ' ')} {about.Name,-11}{about.Measures}");
return asked ? 0 : 1;
