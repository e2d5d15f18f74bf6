using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using Velmora.Engine;
using Velmora.Game;
using Velmora.Server;
using Velmora.Wire;

namespace Velmora.Tests;

/// <summary>A world with a client and a game server that accepts every login.</summary>
public class TestServer : TestGame, IVelmoraRPCListener
{
    protected GameServer Server { get; }
    protected Client Client => Client.Instance;
    /// <summary>What the client has told its owner.</summary>
    protected List<string> Told { get; } = [];
    protected Action<SocketEvent>? OnLoss { get; set; }

    protected TestServer(Platform? platform = null, Design? design = null) : base(platform)
    {
        Server = new(WireKeys.Own, FrameTests.ServerKey, design: design);
        SecurityLayer.Instance.Key = RsaKey.Read(FrameTests.ServerKey.Public);
        Server.Methods["login"] = (session, args) =>
        {
            session.Enter(player: 7);
            return [0, [new JsonValue { ["token"] = session.Token }, 0, JsonValue.Null, JsonValue.Null, [], session.BodyKey]];
        };
        Client.PlayerId = () => 7;
    }

    protected void Login(int port = 0)
    {
        Client.Initialize(this, "127.0.0.1", "127.0.0.1", port > 0 ? port : Server.Port);
        Client.Login(["tester"]);
        Until(() => Client.Status == VelmoraClientStatus.LOGINED);
    }

    /// <summary>Steps in real time until something is so. While a busy machine does other things, time stands still.</summary>
    protected void Until(Func<bool> done, double seconds = 60)
    {
        const double longestStep = 0.1;
        var (clock, last, passed) = (Stopwatch.StartNew(), 0d, 0d);
        for (; !done(); Thread.Sleep(0))
        {
            if (passed > seconds) throw new TimeoutException($"{Client.Status}; {string.Join(", ", Told.TakeLast(5))}");
            var (now, before) = (clock.Elapsed.TotalSeconds, last);
            var step = Math.Min(now - before, longestStep);
            (last, passed) = (now, passed + step);
            Step(step);
        }
    }

    protected void Step(double seconds)
    {
        World.Step(seconds);
        Client.Update();
    }

    public virtual LoginResult checkAuthenticatation(JsonValue response)
    {
        Told.Add($"login {response.Int(0)}");
        return response.Int(0) == 0 ? new(LoginStatus.LOGIN, response[1][0].Text("token")) : new(LoginStatus.FAILED);
    }
    void Tell(string what, SocketEvent? e) { Told.Add($"{what} {e?.Type}"); if (e is not null) OnLoss?.Invoke(e); }
    public void Timeout(SocketEvent e) => Tell("timeout", e);
    public void ConnectFailed(SocketEvent e) => Tell("connect failed", e);
    public void LoginFailed(SocketEvent? e) => Tell("login failed", e);
    public void Broken(SocketEvent e) => Tell("broken", e);
    public void HandleLogout() => Told.Add("logout");

    public override void Dispose()
    {
        Client.Close();
        Client.Dispose();
        Server.Dispose();
        base.Dispose();
        GC.SuppressFinalize(this);
    }
}

/// <summary>A second client that only sends.</summary>
sealed class Stranger : IDisposable
{
    readonly Socket socket = new(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
    readonly Ciphers ciphers = new(WireKeys.Own);
    int sequence;

    public Stranger(int port) => socket.Connect(IPAddress.Loopback, port);

    public void Call(string method, JsonValue args)
    {
        var frame = new ByteBuffer();
        Frames.Request(frame, ciphers, WireKeys.Own, ++sequence, BodyMode.Xor, 0, method, args);
        socket.Send(frame.Written);
    }

    public void Dispose()
    {
        socket.Dispose();
        ciphers.Dispose();
    }
}
