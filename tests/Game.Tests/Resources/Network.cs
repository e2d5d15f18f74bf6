using Velmora.Engine;

namespace Velmora.Tests;

/// <summary>The real network, whose addresses a test sees and may turn elsewhere.</summary>
sealed class Network(Func<string, string>? turn = null) : IHttp, IDisposable
{
    readonly Http http = new();
    readonly List<Download> all = [];
    public List<string> Asked { get; } = [];
    public int Most { get; private set; }

    public Download Get(string address, Action<ReadOnlyMemory<byte>, long>? receiver)
    {
        Asked.Add(address);
        all.Add(http.Get(turn?.Invoke(address) ?? address, receiver));
        Most = Math.Max(Most, all.Count(download => !download.Done));
        return all[^1];
    }
    public void Dispose() => http.Dispose();
}
