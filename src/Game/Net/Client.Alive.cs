namespace Velmora.Game;

partial class Client
{
    const int silence = 28000;
    float pingBegan;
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
        else if (Now - lastActive >= silence) XorCall("heart_beat");
    }

    /// <summary>Measures how long the server takes to answer.</summary>
    public void qivPing()
    {
        if (SendingPing || status != VelmoraClientStatus.LOGINED) return;
        SendingPing = true;
        pingBegan = Clock.Now;
        XorCall("qiv_ping", null, _ => (SendingPing, PingTime) = (false, Clock.Now - pingBegan));
    }
}
