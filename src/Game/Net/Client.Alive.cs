using Velmora.Wire;

namespace Velmora.Game;

partial class Client
{
    const int silence = 28000, minute = 60000, firstPause = 1000, longestPause = 30000;
    const string beat = "heart_beat";
    long beaten;
    // When the next attempt to come back begins; 0 for never.
    long comesBackAt;
    int pause = firstPause;
    double pingBegan;
    double onlineAsked = double.MinValue;

    /// <summary>A ping is on its way.</summary>
    public bool SendingPing { get; set; }
    /// <summary>The seconds that the last ping took; the largest number until one has come back.</summary>
    public float PingTime { get; private set; } = float.MaxValue;

    // Asking the machine takes long, and a server on this machine needs no network.
    bool Online
    {
        get
        {
            if (link is { IsLocal: true }) return true;
            if (Clock.Real - onlineAsked < 1) return field;
            onlineAsked = Clock.Real;
            return field = World.Current.Platform.Device.IsOnline;
        }
    }

    void heartBeat()
    {
        if (lastActive == 0) lastActive = Now;
        // In the harbour there is always something to ask. Each minute the answer also tells the time, for clocks may be set.
        if (Now - lastActive < silence && Now - beaten < minute) return;
        beaten = Now;
        // An answer is awaited, or nobody would notice that the line is dead.
        var asked = TimeSync.ServerTimeSeconds;
        Send(new(beat, BodyMode.Xor, null) { Callback = told => TimeSync.Follow(told.Long(1, 0), asked), InPassing = true });
    }

    /// <summary>The player waits for nothing, so he needn't hear of a loss before he does.</summary>
    bool IsUnnoticed => SessionKey.Length > 0 && connectAnim == 0 && missed.TrueForAll(call => call.InPassing)
        && calls.TrueForAll(call => call.InPassing);

    // News waits for whoever has lost his line: he comes back also when he asks for nothing.
    bool ComesBack => comesBackAt != 0 && !View.IsNetworkWarningPopup;
    void ComeBack()
    {
        if (ComesBack && Now >= comesBackAt && SessionKey.Length > 0) ReConnect();
    }

    void WaitToComeBack()
    {
        comesBackAt = Now + pause;
        pause = Math.Min(pause * 2, longestPause);
    }

    // A refused connect is left to the time limit, which also tries the other host.
    void Lost()
    {
        if (status is VelmoraClientStatus.CONNECTING) { connectFailed = true; return; }
        unanswered = !IsUnnoticed && (calls.Count > 0 || shaking is not null || status == VelmoraClientStatus.LOGINWAITING);
        if (shaking is not null) turnedAway++;
        Unlink();
        if (status is VelmoraClientStatus.BROKEN or VelmoraClientStatus.TIMEOUT or VelmoraClientStatus.RECONNECTING
            or VelmoraClientStatus.CLOSING) return;
        connectFailed = true;
        (status, lossUntold) = (VelmoraClientStatus.BROKEN, true);
        WaitToComeBack();
    }

    void TellLoss()
    {
        lossUntold = false;
        RpcListener?.Broken(new(SocketEventType.CONNECTFAILED));
        if (unanswered) RpcListener?.Timeout(new(SocketEventType.TIMEOUT));
    }

    /// <summary>Measures how long the server takes to answer.</summary>
    public void qivPing()
    {
        if (SendingPing || status != VelmoraClientStatus.LOGINED) return;
        SendingPing = true;
        pingBegan = Clock.Now;
        XorCall("qiv_ping", null, _ => (SendingPing, PingTime) = (false, (float)(Clock.Now - pingBegan)));
    }
}
