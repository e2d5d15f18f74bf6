namespace Velmora.Game;

/// <summary>What became of the wish to send a request.</summary>
[Scripted]
public sealed partial class RPCCallRecord
{
    public static RPCCallRecord Instance { get; } = new();

    internal const int Sent = 0, Busy = 1, Nothing = 2, TooSoon = 3, Held = 4;
}
