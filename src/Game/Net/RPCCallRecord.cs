namespace Velmora.Game;

/// <summary>What became of the wish to send a request.</summary>
[Scripted]
public sealed class RPCCallRecord
{
    public static RPCCallRecord Instance { get; } = new();

    /// <summary>The shortest time between two calls of a script, in seconds.</summary>
    public float RPC_Call_CD_Time => 0.3f;
    public int PRC_CALL_NONE => -1;
    public int RPC_CALL_SUCCESS => Sent;
    public int RPC_CALL_REQUESTING => Busy;
    public int RPC_CALL_NOT_CONDITION => Nothing;
    public int RPC_CALL_IN_CD => TooSoon;
    public int RPC_CALL_ONLY_ONE => Held;

    internal const int Sent = 0, Busy = 1, Nothing = 2, TooSoon = 3, Held = 4;
}
