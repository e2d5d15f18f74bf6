using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

/// <summary>What time brings to everybody who is in the game: wind, and at five a new day.</summary>
sealed class Hours : IDisposable
{
    static readonly TimeSpan interval = TimeSpan.FromSeconds(5), second = TimeSpan.FromSeconds(1);
    readonly Timer timer, water;

    internal Hours(GameServer game)
    {
        timer = new(_ => PassForAll(game), null, interval, interval);
        water = new(_ => Pass(game, sessions =>
        {
            foreach (var harbour in sessions.Select(session => session.Harbour).Distinct().ToArray()) Regatta.Of(game, harbour);
        }), null, second, second);
    }

    /// <summary>Whoever has left gets it when he is back, no more and no less than if the server had rested meanwhile.</summary>
    internal static void PassForAll(GameServer game)
    {
        Session[] here = [];
        Pass(game, sessions => here = [.. sessions.Where(session => session.IsHere)]);
        // Each by himself: whatever is wrong with one captain's day holds up nobody else's.
        foreach (var session in here) Pass(game, sessions => { if (sessions.Contains(session)) session.Pass(); });
    }

    static void Pass(GameServer game, Action<IEnumerable<Session>> pass)
    {
        try { game.Run(sessions => pass(sessions.Where(session => session.AtPlay))); }
        catch (Exception problem) { Journal.Exception(problem, "Time stands still"); }
    }

    public void Dispose()
    {
        timer.Dispose();
        water.Dispose();
    }
}

partial class Session
{
    int day, letters = -1;

    /// <summary>The login tells of the letters so far; any later one is news.</summary>
    internal void CountLetters() => letters = Role.Int("letters", 0);

    /// <summary>Nothing that somebody does on a new day changes what the one before was worth.</summary>
    internal void Turn()
    {
        // His own document says whether that is done: if the call is refused, the next one does it again.
        if (Tasks.IsFromToday(this)) return;
        Settle();
        Tasks.Wipe(this);
    }

    /// <summary>Letters for whatever has ended since the last time, and lists that are closed now, also for those who are away.</summary>
    internal void Settle()
    {
        IslandFame.Settle(this);
        Loft.Pay(this);
        Expedition.Pay(this);
        Freight.Pay(this);
        Rooms.Pay(this);
        FameWall.Pay(this);
        Weeks.Pay(this);
        SignIn.Pay(this);
        Cards.Pay(this);
    }

    /// <summary>Tells the player what has changed by itself since the last time.</summary>
    internal void Pass()
    {
        var before = (Record.Int("stamina"), Record.Int("energy", 0));
        if (before.Item1 < (Tables.GetRoleLevelTable(Record.Int("level"))?.Stamina ?? 0) || !IsOiled) Blow();
        if ((Record.Int("stamina"), Record.Int("energy", 0)) is var now && now != before)
            Push(Notice.Wind, [now.Item1, now.Item2]);
        if (day != ServerTime.Today && day != 0) Push("sync_send_stamina_status", Purchases.Today(this));
        // A call that begins anew says it again.
        server.Say(() => day = ServerTime.Today);
        Settle();
        FreightSea.Visit(this);
        Orders.Catch(this, tell: true);
        Friends.Pass(this);
        Tasks.Pass(this);
        // Whoever wrote it.
        if (letters >= 0 && Role.Int("letters", 0) > letters) Push(Notice.Letter, 0);
        CountLetters();
    }
}
