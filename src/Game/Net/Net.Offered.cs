/*
 * Fits the callbacks of scripts, which carry a table of their own, to the client's pushes and
 * calls, and passes on the results of the call record under names for scripts.
 */
using System.Net;
using Velmora.Wire;

namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class Client
{
    /// <summary>
    /// A name that already has a handler keeps it; to replace one, call RemoveRemoteMethod first.
    /// </summary>
    public void AddLuaRemoteMethod(string method, LuaTable? self, LuaRPCCallback callback) =>
        pushes.TryAdd(method, data => callback(self, data));

    public void RemoveRemoteMethod(string method) => pushes.Remove(method);

    /// <summary>
    /// A null callback stays null; wrapped in the lambda, it would throw when the reply came.
    /// </summary>
    public void LuaCall(string func, JsonValue? args, LuaTable? self, LuaRPCCallback? callback) =>
        Send(new(func, args is null ? BodyMode.Xor : BodyMode.Des,
            Lists(args)) { Callback = callback is null ? null : response => callback(self, response) });

    public void LuaCallSendObject(string func, JsonValue? args, LuaTable? self, LuaRPCCallback? callback) =>
        LuaCall(func, args, self, callback);

    public bool LostConnected => link is { IsOpen: true };
    public void MessageMaxPlayer() => Warn("MSG_NETWORK_MAX_PLAYER", "BTN_OK", null, OnClickRelogin);
}

partial class RPCCallRecord
{
    /// <summary>The shortest time between two calls of a script, in seconds.</summary>
    public float RPC_Call_CD_Time => 0.3f;

    public int PRC_CALL_NONE => -1;
    /// <summary>
    /// Forwarded rather than written as numbers, so scripts follow the record's own values.
    /// </summary>
    public int RPC_CALL_SUCCESS => Sent;
    public int RPC_CALL_REQUESTING => Busy;
    public int RPC_CALL_NOT_CONDITION => Nothing;
    public int RPC_CALL_IN_CD => TooSoon;
    public int RPC_CALL_ONLY_ONE => Held;
}
