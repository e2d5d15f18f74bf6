namespace Velmora.Game;

/// <summary>
/// Everything the client knows about the player. Each feature keeps its own share in its own folder;
/// the objects it owns there are made at the first reading and never missing.
/// </summary>
[Scripted]
public sealed partial class LocalPlayerInfoData : IDisposable
{
    bool disposed;

    public long ID { get; private set; }

    public LocalPlayerInfoData() => MakeOwned();

    /// <summary>Forgets the session before a new login. Keep no feature object across it.</summary>
    public void InitDataState() => Session.End(Ending.Relogin);

    public void Dispose()
    {
        if (disposed) return;
        disposed = true;
        Session.End(Ending.Quit);
        StopListening(this);
    }
}
