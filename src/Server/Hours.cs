using Velmora.Engine;

namespace Velmora.Server;

/// <summary>What time brings to everybody who is in the game: wind, and at five a new day.</summary>
sealed class Hours : IDisposable
{
    static readonly TimeSpan interval = TimeSpan.FromSeconds(5);
    readonly GameServer game;
    readonly Timer timer;

    internal Hours(GameServer game)
    {
        this.game = game;
        timer = new(_ => Pass(), null, interval, interval);
    }

    void Pass()
    {
        try { game.Run(sessions => { foreach (var session in sessions.Where(session => session.AtPlay).ToArray()) session.Pass(); }); }
        catch (Exception problem) { Journal.Exception(problem, "Time stands still"); }
    }

    public void Dispose() => timer.Dispose();
}

partial class Session
{
    int day, letters = -1;

    /// <summary>Tells the player what has changed by itself since the last time.</summary>
    internal void Pass()
    {
        const int windGrown = 8, newLetter = 2;
        var wind = Record.Int("stamina");
        if (wind < (Design.Tables.GetRoleLevelTable(Record.Int("level"))?.Stamina ?? 0)) Blow();
        if (Record.Int("stamina") is var now && now != wind) Push("sync_multicast", [windGrown, [now]]);
        if (day != ServerTime.Today && day != 0) Push("sync_send_stamina_status", Purchases.Today(this));
        day = ServerTime.Today;
        Rooms.Pay(this);
        // Whoever wrote it.
        var written = Role.Int("letters", 0);
        if (letters >= 0 && written > letters) Push("sync_multicast", [newLetter, 0]);
        letters = written;
    }
}
