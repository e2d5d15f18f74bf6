using Velmora.Engine;
using Velmora.Game;
using Velmora.Wire;
using Xunit;
using static Velmora.Game.VelmoraClientStatus;

namespace Velmora.Tests;

public sealed class ClientTests : TestServer
{
    readonly List<string> answers = [];
    Func<JsonValue, LoginResult>? judge;
    public ClientTests()
    {
        Journal.Output = _ => { };
        Server.Methods["buy"] = (_, args) => [0, args];
    }
    public override LoginResult checkAuthenticatation(JsonValue response) =>
        judge?.Invoke(response) ?? base.checkAuthenticatation(response);

    void Buy(int what) => Client.DesCall("buy", [what], reply => answers.Add(reply.ToString()));
    string Answers(int count) { Until(() => answers.Count >= count); return string.Join(" ", answers); }
    void CutAll() => Server.Run(sessions => { foreach (var session in sessions) session.Disconnect(); });

    [Fact]
    public void ANewPlayerRegistersFirst()
    {
        var login = Server.Methods["login"];
        Server.Methods["register"] = (session, args) =>
        {
            login(session, args);
            return [0, [new JsonValue { ["token"] = session.Token }, 0, 0, 0, 0, session.BodyKey]];
        };
        Server.Methods["login"] = (_, _) => 2;
        judge = response =>
        {
            // Goes out with the key that this very reply brings.
            Buy(4);
            if (response.Int(0) == 0) return base.checkAuthenticatation(response);
            Client.PlayerRegister([1, "tester"]);
            return new(LoginStatus.REGISTER);
        };
        Login();
        Buy(5);
        Assert.Equal("[0,[4]] [0,[4]] [0,[5]]", Answers(3));
    }

    [Fact]
    public void PushesBeforeTheLoginReplyAreNoLoginReply()
    {
        var login = Server.Methods["login"];
        Server.Methods["login"] = (session, args) => { session.Push("news", 1); return login(session, args); };
        Client.AddRemoteMethod("news", data => answers.Add(data.ToString()));
        Client.AddRemoteMethod("news", data => answers.Add("second handler"));
        Login();
        Assert.Equal(("1", "login 0"), (Answers(1), string.Join(", ", Told)));
    }

    [Fact]
    public void AListTooLongForAFrameArrivesWhole()
    {
        const int many = 40_000;
        Client.AddRemoteMethod("news", data => answers.Add($"{data.Count} from {data.Long(0)} to {data.Long(data.Count - 1)}"));
        Server.Methods["tell"] = (session, args) =>
        {
            session.Push("news", JsonValue.ListOf(Enumerable.Range(1, args.Int()).Select(i => (JsonValue)(i * 100_000L))));
            return 0;
        };
        Login();
        Client.Call("tell", many);
        Client.Call("tell", 2);
        Assert.Equal($"{many} from 100000 to {many * 100_000L} 2 from 100000 to 200000", Answers(2));
    }

    [Fact]
    public void ALoginOnTheOpenConnectionBeginsAnew()
    {
        Client.AddRemoteMethod("news", data => answers.Add(data.ToString()));
        Server.Methods["tell"] = (session, args) => { session.Push("news", args); return 0; };
        Login();
        Client.Call("tell", 1);
        Assert.Equal("1", Answers(1));
        var key = Client.SessionKey;
        Client.Login(["tester"]);
        Until(() => Client.IsLogined && Client.SessionKey != key);
        Client.Call("tell", 2);
        Assert.Equal("1 2", Answers(2));
    }

    [Fact]
    public void CallsWaitForTheConnectionAndKeepTheirOrder()
    {
        Login();
        Buy(1);
        Assert.Equal("[0,[1]]", Answers(1));
        CutAll();
        Until(() => Client.Status is BROKEN);
        Buy(2);
        Buy(3);
        Client.RsaCall("buy", [4], reply => answers.Add("lost"));
        Buy(5);
        // What the player waits for isn't given up for what the game asks by itself.
        Client.Send(new("buy", BodyMode.Xor, [5]) { Callback = _ => { }, InPassing = true });
        Assert.Equal("[0,[1]] [0,[2]] [0,[3]] [0,[5]]", Answers(4));
    }

    /// <summary>He hears what happened though he asks for nothing. As long as he doesn't, a server that has gone disturbs nobody.</summary>
    [Fact]
    public void WhoeverIsCutOffComesBackByHimself()
    {
        using var relay = new Relay(Server.Port);
        Client.AddRemoteMethod("news", data => answers.Add(data.ToString()));
        Login(relay.Port);
        relay.Cut();
        Until(() => Client.Status == BROKEN);
        Server.Run(sessions => sessions.Single().Push("news", 1));
        Assert.Equal("1", Answers(1));

        relay.Dispose();
        Until(() => Client.Status == BROKEN);
        var given = 0;
        for (var i = 0; i < 40; i++)
        {
            Step(0.5);
            // The harbour asks who passes by.
            if (i % 5 == 0) Client.Send(new("buy", BodyMode.Des, [0]) { Callback = _ => { }, Dropped = () => given++, InPassing = true });
        }
        // Once he is back, one answer is enough.
        Assert.Equal(7, given);
        Assert.DoesNotContain(Told, told => told.Contains("TIMEOUT"));
        Buy(2);
        Until(() => Told.Contains("timeout TIMEOUT"));
    }

    [Fact]
    public void ASilentLineIsNoticedByWhoeverKeepsAsking()
    {
        const int questions = 12;
        using var relay = new Relay(Server.Port);
        Login(relay.Port);
        relay.Answers = _ => [];
        for (var i = 0; i < questions; i++) { Buy(i); Step(1); }
        Assert.True(Client.CallReconnect);
        relay.Answers = words => words;
        Assert.Equal(string.Join(' ', Enumerable.Range(0, questions).Select(i => $"[0,[{i}]]")), Answers(questions));
    }

    [Fact]
    public void WhoLeavesWhileTheConnectionIsRenewedStaysOut()
    {
        Login();
        Client.ReConnect();
        Client.Leave();
        for (var i = 0; i < 60; i++) { Step(0.01); Thread.Sleep(1); }
        Assert.Equal((BROKEN, "login 0"), (Client.Status, string.Join(", ", Told)));
    }

    [Theory]
    [InlineData(8, "SHUTDOWNSERVER"), InlineData(1, "SESSIONERROR")]
    public void ARefusedReconnectIsTold(int code, string told)
    {
        Login();
        Server.Methods["reconnect"] = (_, _) => code;
        Client.ReConnect();
        Assert.Equal(LISTENEREXITING, Client.Status);
        Until(() => Client.Status == BROKEN);
        Frames(3);
        Assert.Equal($"login 0, timeout {told}, timeout CLOSED", string.Join(", ", Told));
    }

    [Fact]
    public void WhoWaitsForAFullServerHearsThatItHasGone()
    {
        judge = _ => new(LoginStatus.LOGINWAITING);
        Client.Initialize(this, "127.0.0.1", "127.0.0.1", Server.Port);
        Client.Login(["tester"]);
        Until(() => Client.Status == LOGINWAITING);
        CutAll();
        Until(() => Told.Contains("timeout TIMEOUT"));
    }

    [Fact]
    public void WhatCannotBeReadEndsTheConnectionAndTheCall()
    {
        Login();
        var dropped = 0;
        Server.Methods["config"] = (_, _) => [0, JsonValue.Live(new Ext(1, [1, 2, 3]))];
        Client.CallForObj("config", null, reply => answers.Add(reply[1].Live<Ext>()!.ToString()));
        Assert.Equal("Ext(Type:1,Data:1 2 3", Answers(1));
        Client.Send(new("config", BodyMode.Xor, null) { Callback = _ => answers.Add("never"), Dropped = () => dropped++ });
        Until(() => Client.Status == BROKEN && dropped > 0);
        Assert.Equal((1, 1), (dropped, answers.Count));
    }

    [Fact]
    public void TheOtherHostIsTriedAfterThreeSeconds()
    {
        using var silent = new System.Net.Sockets.TcpListener(System.Net.IPAddress.Loopback, 0);
        Client.Initialize(this, "127.0.0.2", "127.0.0.1", Server.Port);
        Client.Login(["tester"]);
        Step(0.01);
        Step(2.9);
        Assert.Equal(CONNECTING, Client.Status);
        Step(0.2);
        Until(() => Client.Status == LOGINED);
        Assert.Equal($"IPAddress<127.0.0.1:{Server.Port}>", Client.Peer);
    }

    [Theory]
    [InlineData(0), InlineData(30)]
    public void WithoutAServerTheOwnerHearsOfItOnce(int days)
    {
        Step(days * 86400);
        Client.Initialize(this, "127.0.0.1", "127.0.0.1", 1);
        Client.Login(["tester"]);
        for (var i = 0; i < 20; i++) Step(1);
        Assert.Equal((BROKEN, "timeout TIMEOUT, connect failed CONNECTFAILED"), (Client.Status, string.Join(", ", Told)));
    }

    [Fact]
    public void SilenceIsBrokenByAHeartbeat()
    {
        var beats = 0;
        Server.Methods["heart_beat"] = (_, _) => { beats++; return 0; };
        Login();
        Step(0);
        for (var i = 0; i < 27; i++) Step(1);
        Step(0.9);
        Thread.Sleep(20);
        Assert.Equal(0, beats);
        Step(0.2);
        Until(() => beats == 1 && Client.Status == LOGINED);
        Client.qivPing();
        Assert.True(Client.SendingPing);
        Until(() => !Client.SendingPing);
        Assert.InRange(Client.PingTime, 0, 5);
    }

    /// <summary>Otherwise the server takes him for asleep, and keeps for a letter what is whispered to him.</summary>
    [Fact]
    public void WhoeverOnlyListensIsHeardEachMinute()
    {
        var (beats, heard) = (0, 0);
        Server.Methods["heart_beat"] = (_, _) => { beats++; return 0; };
        Client.AddRemoteMethod("sync_chat", _ => heard++);
        Login();
        for (var said = 1; said <= 6; said++)
        {
            Step(20);
            Server.Run(sessions => sessions.Single().Push("sync_chat", said));
            Until(() => heard == said && Client.Status == LOGINED);
        }
        Assert.Equal(2, beats);
    }

    [Theory]
    [InlineData(-20 * 60, 5), InlineData(20 * 60, 5)]
    // As after a login on a busy machine. What ends on his page has ended there before.
    [InlineData(-4, 3)]
    public void AClockThatIsSetWhileSomebodyPlaysMisleadsHimForAMinuteAtMost(int seconds, int left)
    {
        Login();
        TimeSync.SetServerTime(Velmora.Server.ServerTime.Now);
        World.Clock.Utc = () => DateTime.UtcNow.AddSeconds(seconds);
        // He asks something all the time.
        for (var i = 0; i < 61; i++)
        {
            Step(1);
            Client.qivPing();
            Until(() => !Client.SendingPing && Client.Status == LOGINED);
        }
        Assert.InRange(TimeSync.ServerTimeSeconds - Velmora.Server.ServerTime.Now, -left, left);
    }

    sealed class Screen : INetworkView
    {
        public readonly List<string> Shown = [];
        public Action<int>? Pressed;
        public bool NetConnectAnim { set { } }
        public bool IsNetworkWarningPopup { get; set; }
        public int PopupAnimLoading() => 3;
        public void CleanAnimLoading(int id) => Shown.Add($"end {id}");
        public void CleanAllAnimLoading() { }
        public void Warn(string message, string button, string? other, Action<int> pressed) { Shown.Add(message); Pressed = pressed; }
        public void Unwarn() { Shown.Add("gone"); IsNetworkWarningPopup = false; }
    }

    [Fact]
    public void OneLossShowsOneDialog()
    {
        var screen = new Screen();
        Client.View = screen;
        Login();
        Client.MessageDisConnect();
        Assert.Empty(screen.Shown);
        CutAll();
        Until(() => Client.Status == BROKEN);
        Client.MessageDisConnect();
        Client.MessageRelogin(false);
        Assert.Equal(["MSG_NETWORK_RECONNECT"], screen.Shown);
        // From then on the harbour always has something to ask.
        var goesOn = true;
        void GoOn() { if (goesOn) Client.DesCall("buy", [2], _ => GoOn()); }
        Client.DesCall("buy", [1], _ => { screen.Shown.Add("bought"); GoOn(); });
        screen.Pressed!(1);
        Until(() => screen.Shown.Count == 3);
        goesOn = false;
        Assert.Equal(["MSG_NETWORK_RECONNECT", "bought", "end 3"], screen.Shown);
        // A request brings him back while he is still being asked.
        screen.Shown.Clear();
        CutAll();
        Until(() => Client.Status == BROKEN);
        Client.MessageDisConnect();
        Client.DesCall("buy", [1], _ => screen.Shown.Add("bought"));
        Until(() => screen.Shown.Count == 3);
        Assert.Equal(["MSG_NETWORK_RECONNECT", "gone", "bought"], screen.Shown);
        Client.CallReconnect = true;
        Client.MessageRelogin(true);
        screen.Pressed!(0);
        Assert.Equal(("", "logout"), (Client.SessionKey, Told[^1]));
    }
}
