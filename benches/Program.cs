using Velmora.Bench;
using Velmora.Engine;

var all = Registry.Of<BenchAttribute>();
var wanted = all.Where(bench => args.Length == 0 ? ((BenchAttribute)bench.Attribute).Budget : args.Contains(Name(bench))).ToArray();
if (wanted.Length == 0) Console.Error.WriteLine($"No such bench. There are: {string.Join(", ", all.Select(Name).Distinct())}");
foreach (var bench in wanted)
{
    Console.WriteLine(Name(bench));
    ((Action)bench.Method!)();
}
return wanted.Length > 0 ? 0 : 1;

static string Name(Registration bench) => ((BenchAttribute)bench.Attribute).Name;
