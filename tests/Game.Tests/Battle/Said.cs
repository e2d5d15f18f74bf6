using System.Collections.Concurrent;
using Velmora.Engine;

namespace Velmora.Tests;

/// <summary>What the log says while this lives.</summary>
sealed class Said : IDisposable
{
    readonly Action<Entry> before = Journal.Output;
    readonly ConcurrentQueue<string> lines = new();

    public Said() => Journal.Output = entry => lines.Enqueue(entry.Text);
    public string Text => string.Join('\n', lines);
    public void Dispose() => Journal.Output = before;
}
