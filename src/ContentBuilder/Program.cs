using System.Diagnostics;
using Velmora.ContentBuilder;

if (args.Length != 2)
{
    Console.Error.WriteLine("usage: ContentBuilder CONTENT BUILT   (the folder to read, the folder to write)");
    return 2;
}
if (!Directory.Exists(args[0]))
{
    Console.Error.WriteLine($"There is no folder {Path.GetFullPath(args[0])}");
    return 2;
}
// Whoever waits for another's work would be replaced by one more thread, and each holds much memory.
ThreadPool.SetMaxThreads(Environment.ProcessorCount, Environment.ProcessorCount);
var clock = Stopwatch.StartNew();
var content = new Content(args[0]);
Result result;
try { result = new Builder(content, args[1]).Build(); }
catch (Exception problem) when (problem is IOException or UnauthorizedAccessException)
{
    Console.Error.WriteLine($"A file cannot be read or written: {problem.Message}");
    return 1;
}
foreach (var problem in result.Problems) Console.Error.WriteLine(problem);
if (result.Problems.Count > 0)
{
    Console.Error.WriteLine((result.Problems.Count == 1 ? "One thing is" : $"{result.Problems.Count} things are")
        + $" wrong in {args[0]}; the version stays {result.Version}");
    // What is worked out from several files can't always say in which of them the slip is. It is mostly in the one that was saved last.
    var mapping = new FileInfo(Path.Combine(args[1], Velmora.Wire.Mapping.FileName));
    var changed = content.Files("").Select(file => (Name: file, Saved: File.GetLastWriteTimeUtc(Path.Combine(content.Root, file))))
        .Where(file => file.Saved > mapping.LastWriteTimeUtc).OrderByDescending(file => file.Saved).Select(file => file.Name).Take(5);
    if (mapping.Exists && changed.Any()) Console.Error.WriteLine("Changed last: " + string.Join(", ", changed));
}
else if (result.Made.Count > 0)
    Console.WriteLine($"Content {result.Version}: {result.Made.Count} of {result.All} files made in {clock.Elapsed.TotalSeconds:0.0} s");
return result.Problems.Count == 0 ? 0 : 1;
