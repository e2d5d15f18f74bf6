using System.Net;
using System.Net.Sockets;
using Velmora.Engine;
using Velmora.Wire;

namespace Velmora.Tests;

/// <summary>A player without a game around him: logs in and calls, and waits for each answer.</summary>
sealed partial class Sailor : IDisposable
{
    static readonly HttpClient http = new(new SocketsHttpHandler { UseProxy = false });
    readonly JsonValue ports;
    readonly Socket socket = new(SocketType.Stream, ProtocolType.Tcp) { ReceiveTimeout = 60_000, NoDelay = true };
    readonly Ciphers ciphers = new(WireKeys.Own, RsaKey.Read(Key));
    readonly FrameReader reader;
    /// <summary>With which logins are sealed.</summary>
    private static partial byte[] Key { get; }
    int sequence;

    /// <param name="ports">As the server tells them.</param>
    public Sailor(JsonValue ports)
    {
        this.ports = ports;
        reader = new(ciphers, WireKeys.Own, requests: false);
        socket.Connect(IPAddress.Loopback, ports.Int("game"));
    }

    public List<string> Pushes { get; } = [];
    /// <summary>What the login has told.</summary>
    public JsonValue Record { get; private set; } = JsonValue.Null;

    public static JsonValue Account(JsonValue ports, string service, string name, string password) =>
        Read(ports, $"openid/openid_{service}?user={Uri.EscapeDataString(name)}&pwd={Uri.EscapeDataString(password)}");

    /// <summary>Where an account has captains.</summary>
    public static JsonValue Harbours(JsonValue ports, string name) =>
        Read(ports, $"user_server/get_user_server?user_account={name}")["server_info"];

    /// <summary>A page of the web service.</summary>
    public static JsonValue Read(JsonValue ports, string page) =>
        JsonText.Read(http.GetStringAsync($"http://127.0.0.1:{ports.Int("web")}/{page}").Result);

    /// <summary>Logs in, with a new role if there is none, and gives the record.</summary>
    public JsonValue Login(string name, string password = "red sails", int harbour = 101)
    {
        var ticket = Account(ports, "login", name, password).Text("sessionkey");
        var answer = Call("login", ["test", "000", name, ticket, "1.3.1", $"{harbour}", "", ""], BodyMode.Rsa);
        if (answer.Int(0) == 2) answer = Call("register", [1, name, "000", ticket, $"{harbour}"]);
        return Record = answer[1][0];
    }

    /// <summary>Comes back to the session of somebody whose line was cut.</summary>
    public int Return(Sailor cut)
    {
        (Record, sequence) = (cut.Record, cut.sequence);
        return Call("reconnect", [Record.Long("id"), Record.Text("token")], BodyMode.Rsa).Int(0);
    }

    /// <summary>Calls without waiting for the answer.</summary>
    public void Send(string method, JsonValue? args = null, BodyMode mode = BodyMode.Xor)
    {
        var frame = new ByteBuffer();
        Frames.Request(frame, ciphers, WireKeys.Own, ++sequence, mode, 3, method, args);
        socket.Send(frame.Written);
    }

    public JsonValue Call(string method, JsonValue? args = null, BodyMode mode = BodyMode.Xor)
    {
        Send(method, args, mode);
        var received = new byte[4096];
        while (true)
        {
            while (reader.Next(out var answer))
                if (answer.IsReply && answer.Sequence == sequence) return answer.Body[1];
                // An older answer comes once more after a return.
                else if (!answer.IsReply) Pushes.Add($"{answer.Body.Text(0)} {answer.Body[1]}");
            var count = socket.Receive(received);
            if (count == 0) throw new SocketException((int)SocketError.ConnectionReset);
            reader.Add(received.AsSpan(0, count));
        }
    }

    public void Dispose() => socket.Dispose();
}
