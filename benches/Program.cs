using Velmora.Bench;
using Velmora.Engine;

var all = Registry.Of<BenchAttribute>().Select(bench => (About: (BenchAttribute)bench.Attribute, Run: (Action)bench.Method!)).ToArray();
var wanted = all.Where(bench => args.Length == 0 ? bench.About.Budget : args.Contains(bench.About.Name)).ToArray();
foreach (var (about, run) in wanted)
{
    Console.WriteLine(about.Name);
    run();
}
if (wanted.Length > 0) return 0;

var asked = args.Contains("--help");
if (!asked) Console.Error.WriteLine($"There is no bench {args[0]}.");
Console.WriteLine("./bench measures what is marked with *, ./bench NAME anything of this:");
foreach (var about in all.Select(bench => bench.About).Where(about => about.Measures.Length > 0).DistinctBy(about => about.Name)
    .OrderBy(about => about.Name, StringComparer.Ordinal))
    Console.WriteLine($"{(about.Budget ? '*' : ' ')} {about.Name,-11}{about.Measures}");
return asked ? 0 : 1;
