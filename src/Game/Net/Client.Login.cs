using System.Security.Cryptography;
using System.Text;
using Velmora.Wire;

namespace Velmora.Game;

partial class Client
{
    // "login", "register" or "reconnect" while it is unanswered. Other calls wait until then.
    CallEntry? shaking;

    void Shake(string func, BodyMode mode, JsonValue? args)
    {
        shaking = new(func, mode, args);
        lastActive = Now;
        Post(shaking);
        if (status == VelmoraClientStatus.AUTHENTICATING) Next(VelmoraClientStatus.CALLING);
    }

    // Logs in, or comes back with the key of the session.
    void Greet()
    {
        Next(VelmoraClientStatus.AUTHENTICATING);
        if (SessionKey.Length > 0)
        {
            sequence = 0;
            CallReconnect = true;
            Shake(VelmoraRPCMethod.RECONNECTION, BodyMode.Rsa, [PlayerId(), SessionKey.Replace("\"", "")]);
            return;
        }
        Drop(missed, calls);
        highest = lastPush = 0;
        begun.Clear();
        Shake(VelmoraRPCMethod.LOGIN, BodyMode.Rsa, loginParams);
    }

    void Shaken(CallEntry call, JsonValue response)
    {
        LoginResult result = default;
        turnedAway = 0;
        // Calls that are made meanwhile wait for the new keys.
        try { if (call.Func != VelmoraRPCMethod.RECONNECTION) result = RpcListener!.checkAuthenticatation(response); }
        // The owner may have sent "register".
        finally { if (shaking == call) shaking = null; }
        if (call.Func == VelmoraRPCMethod.RECONNECTION) { CameBack(response); return; }
        switch (result.status)
        {
            case LoginStatus.LOGIN when !string.IsNullOrEmpty(result.SessionKey):
                SessionKey = result.SessionKey;
                TakeKey(response[1][5]);
                IsLogined = true;
                Next(VelmoraClientStatus.LOGINED);
                break;
            case LoginStatus.REGISTER:
                TakeKey(response[1][5]);
                Next(VelmoraClientStatus.REGISTERING);
                break;
            case LoginStatus.LOGINWAITING: Next(VelmoraClientStatus.LOGINWAITING); break;
            case LoginStatus.FAILED: Next(VelmoraClientStatus.LOGINFAILED); break;
            default:
                Journal.Error($"unknown result by checkAuthenticatation. result:{result.status}, session key:{result.SessionKey}");
                Next(VelmoraClientStatus.CLOSING);
                break;
        }
    }

    void CameBack(JsonValue response)
    {
        CallReconnect = false;
        var code = response.Kind == JsonKind.List ? response.Int(0) : response.Int();
        if (code != 0)
        {
            RpcListener?.Timeout(new(code == 8 ? SocketEventType.SHUTDOWNSERVER : SocketEventType.SESSIONERROR));
            Next(VelmoraClientStatus.CLOSING);
            return;
        }
        TakeKey(response[1]);
        IsLogined = true;
        View.NetConnectAnim = false;
        EndOffer();
        Next(VelmoraClientStatus.LOGINED);
        sequence = Math.Max(sequence, highest);
        // A server that says how far it has come answers those calls without being asked again. Without a word, all are sent again.
        var handled = response.Int(2, 0);
        missed.InsertRange(0, calls.Where(call => call.Seq > handled));
        calls.RemoveAll(call => call.Seq > handled);
        owed = [.. missed.Concat(calls).Where(call => !call.InPassing)];
    }

    void TakeKey(JsonValue key)
    {
        if (key.Kind != JsonKind.Text || key.Text().Length == 0) return;
        try
        {
            var fresh = Encoding.UTF8.GetBytes(key.Text());
            link?.Ciphers.SetBodyKey(fresh);
            bodyKey = fresh;
        }
        catch (CryptographicException) { Journal.Warn("[ VelmoraRPC ] the server's key cannot be used"); }
    }
}
