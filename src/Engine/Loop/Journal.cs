using System.Collections.Concurrent;

namespace Velmora.Engine;

public enum Severity { Info, Warning, Error, Assertion, Exception }

/// <summary>One message of the log, with the calls that led to it where they help.</summary>
public sealed record Entry(Severity Severity, string Text, string Trace);

/// <summary>
/// The log. Messages are written at once; listeners hear them on the main thread, also those of worker threads.
/// </summary>
public static class Journal
{
    static readonly ConcurrentQueue<Entry> waiting = new();
    static readonly ConcurrentDictionary<string, bool> said = new();
    [ThreadStatic] static bool telling;
    // The first word needs a file handle, and there may be none left by then.
    static readonly TextWriter error = Console.Error;

    /// <summary>Where messages go; tests and tools may put something else here.</summary>
    public static Action<Entry> Output { get; set; } = entry =>
    {
        try { error.WriteLine(entry.Trace.Length == 0 ? entry.Text : $"{entry.Text}\n{entry.Trace}"); }
        catch (IOException) { } // The terminal has been closed.
    };

    /// <summary>Raised on the main thread. A listener that logs does not hear its own messages.</summary>
    public static event Action<Entry>? Written;

    public static void Info(string text) => Write(Severity.Info, text);
    public static void Warn(string text) => Write(Severity.Warning, text);
    public static void Error(string text) => Write(Severity.Error, text, Environment.StackTrace);
    public static void Exception(Exception problem, string where = "")
    {
        var trace = problem.StackTrace;
        // It only says that a type has failed; what lies behind it names the file with the slip.
        while (problem is TypeInitializationException { InnerException: { } cause })
            (problem, trace) = (cause, $"{cause.StackTrace}\n{trace}");
        Write(Severity.Exception, $"{(where.Length == 0 ? "" : where + ": ")}{problem.GetType().Name}: {problem.Message}", trace ?? "");
    }

    /// <summary>A warning that is given a single time in the life of the process.</summary>
    public static void WarnOnce(string text) { if (said.TryAdd(text, true)) Warn(text); }

    public static void Write(Severity severity, string text, string trace = "")
    {
        var entry = new Entry(severity, text, trace);
        Output(entry);
        if (telling || Written is null) return;
        waiting.Enqueue(entry);
        if (World.OnMainThread) Deliver();
    }

    /// <summary>Hands waiting messages to the listeners; the world calls this at the start of each step.</summary>
    internal static void Deliver()
    {
        telling = true;
        try
        {
            while (waiting.TryDequeue(out var entry))
                foreach (var listener in Written?.GetInvocationList() ?? [])
                    try { ((Action<Entry>)listener)(entry); }
                    catch (Exception problem)
                    {
                        Output(new(Severity.Exception, $"A listener of the log failed: {problem.Message}", problem.StackTrace ?? ""));
                    }
        }
        finally { telling = false; }
    }
}
