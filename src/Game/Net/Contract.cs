namespace Velmora.Game;

/// <summary>Takes the result of a call, by convention [code, payload], or the data of a push.</summary>
public delegate void VelmoraRPCCallback(JsonValue response);

/// <summary>
/// Takes a result that may hold extension values, as live objects. Such a reply to an ordinary call ends the connection.
/// </summary>
public delegate void VelmoraRPCObjCallback(JsonValue response);

/// <summary>A callback of the scripts: their table and the response.</summary>
public delegate void LuaRPCCallback(LuaTable? self, JsonValue response);

public enum VelmoraClientStatus
{
    /// <summary>No usable connection.</summary>
    BROKEN,
    CONNECTING,
    /// <summary>A reconnection starts at the next frame.</summary>
    RECONNECTING,
    /// <summary>The socket is connected; "login" or "reconnect" goes out at the next frame.</summary>
    CONNECTED,
    CONNECTFAILED,
    AUTHENTICATING,
    /// <summary>Logged in and idle.</summary>
    LOGINED,
    REGISTERING,
    /// <summary>The server is full and has queued the login.</summary>
    LOGINWAITING,
    LOGINFAILED,
    /// <summary>An answer is awaited.</summary>
    CALLING,
    TIMEOUT = 12,
    CLOSING,
    /// <summary>An old connection has been given up; the new one begins at the next frame.</summary>
    LISTENEREXITING,
}

public enum SocketEventType { CONNECTED, CONNECTFAILED, LOGINFAILED, TIMEOUT, CLOSED, DATA, SESSIONERROR, SHUTDOWNSERVER, MAX = 255 }

/// <summary>What the client tells its owner about the connection.</summary>
public sealed record SocketEvent(SocketEventType Type);

public enum LoginStatus { LOGIN, REGISTER, LOGINWAITING, FAILED }

/// <summary>What the owner makes of a login reply.</summary>
public readonly record struct LoginResult(LoginStatus status, string? SessionKey = null, int Cid = 0);

/// <summary>The owner of the client.</summary>
public interface IVelmoraRPCListener
{
    /// <summary>
    /// Judges the reply of "login" or "register". LOGIN needs a session key; for REGISTER the owner has called
    /// <see cref="Client.PlayerRegister"/> before it returns.
    /// </summary>
    LoginResult checkAuthenticatation(JsonValue response);
    void Timeout(SocketEvent e);
    void ConnectFailed(SocketEvent e);
    void LoginFailed(SocketEvent? e);
    void Broken(SocketEvent e);
    /// <summary>The player wants to begin again at the login screen.</summary>
    void HandleLogout();
}
