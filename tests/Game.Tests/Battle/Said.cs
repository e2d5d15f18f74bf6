using System.Collections.Concurrent;
using Velmora.Engine;

namespace Velmora.Tests;

/// <summary>What the log says while this lives.</summary>
sealed class Said : IDisposable
{
    readonly Action<Entry> before = Journal.Output;
    readonly ConcurrentQueue<Entry> lines = new();

    public Said() => Journal.Output = lines.Enqueue;
    public string Text => string.Join('\n', lines.Select(line => line.Text));
    /// <summary>What was thrown, and caught only to be logged.</summary>
    public IEnumerable<Entry> Exceptions => lines.Where(line => line.Severity == Severity.Exception);
    public void Dispose() => Journal.Output = before;
}
