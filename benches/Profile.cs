using Microsoft.Diagnostics.NETCore.Client;
using Microsoft.Diagnostics.Tracing.Etlx;

namespace Velmora.Bench;

/// <summary>Looks a thousand times a second what a call is doing, and sums that up by subject.</summary>
static class Profile
{
    /// <param name="subjectOf">The subject of a type, by its name; none for helpers, whose time belongs to whoever called them.</param>
    public static void Print(Action run, Func<string, string?> subjectOf)
    {
        var file = Path.GetTempFileName();
        try
        {
            // Samples of all threads, and the names of methods.
            using (var session = new DiagnosticsClient(Environment.ProcessId).StartEventPipeSession(
                [new("Microsoft-DotNETCore-SampleProfiler", System.Diagnostics.Tracing.EventLevel.Informational),
                    new("Microsoft-Windows-DotNETRuntime", System.Diagnostics.Tracing.EventLevel.Informational, 0x4c14fccbd)],
                requestRundown: true))
            {
                using var to = File.Create(file);
                var copying = session.EventStream.CopyToAsync(to);
                run();
                session.Stop();
                copying.Wait();
            }
            using var log = new TraceLog(TraceLog.CreateFromEventPipeDataFile(file, file + ".etlx"));
            var samples = new Dictionary<string, int>();
            foreach (var sample in log.Events.Where(sample => sample.ProviderName == "Microsoft-DotNETCore-SampleProfiler"))
            {
                var call = sample.CallStack();
                // Such a thread only came here to be looked at; what it was doing is unknown.
                if (call?.CodeAddress.FullMethodName.Contains("PollGC") ?? true) continue;
                for (; call is not null; call = call.Caller)
                    if (call.CodeAddress.FullMethodName is { Length: > 0 } method && subjectOf(method) is { } subject)
                    {
                        samples[subject] = samples.GetValueOrDefault(subject) + 1;
                        break;
                    }
            }
            foreach (var (subject, count) in samples.OrderByDescending(entry => entry.Value))
                Console.WriteLine($"  {100.0 * count / samples.Values.Sum(),5:0.0} % {subject}");
        }
        finally
        {
            File.Delete(file);
            File.Delete(file + ".etlx");
        }
    }
}
