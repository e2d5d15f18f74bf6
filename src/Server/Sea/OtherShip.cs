using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

/// <summary>Somebody else's ship on the trade route. Real captains are there while they sail, made-up ones always.</summary>
/// <param name="Voyage">What is kept of it; null for a made-up captain's.</param>
sealed record OtherShip(Session Seen, Stranger Captain, JsonValue? Voyage)
{
    const int atSea = 100, firstShip = 6001, ships = 10, usualSpeed = 100, apart = 90;
    /// <summary>A ship loses at most so much.</summary>
    const int mostRobbed = 5;

    /// <summary>Real ones first.</summary>
    internal static IEnumerable<OtherShip> Near(Session session, int count) =>
        People.Real(session).Select(player => Find(session, player)).OfType<OtherShip>()
            .Concat(Stranger.Near(session, count).Select(one => new OtherShip(session, one, null))).Take(count);

    internal static OtherShip? Find(Session session, long player)
    {
        // Whoever has gone to bed at sea is in nobody's way.
        const int longest = 3600;
        if (Stranger.Find(session, player) is not { } captain) return null;
        if (MadeUp.Is(player)) return new(session, captain, null);
        var voyage = People.Role(session.Server, player)["trade"];
        return IsAtSea(voyage) && voyage.Long("since") > ServerTime.Now - longest && voyage["hold"].Count > 0
            ? new(session, captain, voyage) : null;
    }

    /// <summary>What she carries; made-up captains take three kinds each day.</summary>
    internal (int Goods, int Count)[] Cargo
    {
        get
        {
            var tables = Seen.Tables;
            if (Voyage is not null) return [.. Voyage["hold"].Select(held => (Goods: held.Int(0), Count: held.Int(1)))
                .Where(held => TradeRules.IsTraded(tables, held.Goods))];
            var kinds = Enumerable.Range(0, TradeMarket.Ports).SelectMany(port => TradeRules.Kinds(tables, port)).ToArray();
            return [.. Enumerable.Range(0, 3).Select(place => kinds[(int)((Captain.Id * 7 + place * 5 + ServerTime.Today) % kinds.Length)])
                .Distinct().Select(goods => (goods, TradeMarket.Stock(tables, goods)))];
        }
    }

    internal int Power => Voyage is null ? Captain.Power : TradeSea.Power(Seen.Tables, People.Role(Seen.Server, Captain.Id), Voyage);

    internal bool IsSpent => Voyage?.Int("lost", 0) >= mostRobbed;

    /// <summary>As the client knows her. Her numbers are nobody's business.</summary>
    internal TradeShip Told
    {
        get
        {
            var (own, id) = (Trade.Voyage(Seen), Captain.Id);
            var ship = Voyage is null ? null : Ships.Of(People.Role(Seen.Server, id), Voyage.Int("ship"));
            return new()
            {
                Player = (int)id, Ship = ship?.Item ?? firstShip + (int)(id % ships), Level = ship?.Level ?? 1, Speed = usualSpeed,
                Cargo = [.. Cargo.Select(held => new TradeCargo { Goods = held.Goods, Count = 1 })],
                // Made-up captains left before this one, one after the other.
                Since = Voyage?.Long("since") ?? own.Long("since") - id * 17 % apart,
                RobberiesLeft = mostRobbed - (Voyage?.Int("lost", 0) ?? 0),
                RobbedByYou = own["robbed"].Count(robbed => robbed.Long() == id), HasHelper = Voyage?["helper"].Count > 0,
                Portrait = Captain.Portrait, Name = Captain.Name, Power = Power, PlayerLevel = Captain.Level, Guild = Captain.Guild,
            };
        }
    }

    internal const int Comes = 0, Changes = 1, Goes = 2;

    /// <summary>Tells all who are at sea what the ship of a real captain does.</summary>
    internal static void Tell(GameServer server, long player, int change)
    {
        foreach (var other in server.Sessions.Where(other => other.IsHere && other.Player != player
            && other.Harbour == player / Roles.Room && IsAtSea(other.Role["trade"])).ToArray())
            // An empty hold is nothing to look at.
            if (change != Goes && Find(other, player) is { } ship) other.Push(news, [change, ship.Told]);
            else other.Push(news, [Goes, JsonValue.List(player)]);
    }
    const string news = "shipping_trade_sync_ship_list_change";
    static bool IsAtSea(JsonValue voyage) => voyage.Int("state", 0) >= atSea;

    /// <summary>Somebody has come alongside, and took so much. Her captain hears it wherever he is.</summary>
    internal void Suffer(string robber, int goods, int count)
    {
        if (Voyage is null) return;
        if (TradeSea.Held(Voyage, goods) is { } held && count > 0) TradeSea.TakeOut(Voyage, held, count);
        if (count > 0) Voyage["lost"] = Voyage.Int("lost", 0) + 1;
        TradeLot[] lost = count > 0 ? [new() { Goods = goods, Count = count }] : [];
        var (now, won) = (ServerTime.Now, count > 0);
        var isHere = Seen.Server.Sessions.Any(session => session.Player == Captain.Id && session.IsHere);
        TradeSea.Last(Voyage["robberies"])
            .Add(new TradeRobbery { When = now, Succeeded = won, Robber = robber, Victim = Captain.Name, Lost = lost, IsRead = isHere });
        Seen.Server.Tell(Captain.Id, "shipping_trade_sync_robbed",
            new TradeRobbed { When = now, Succeeded = won, Robber = robber, Victim = Captain.Name, Lost = lost });
        if (won) Tell(Seen.Server, Captain.Id, Changes);
    }
}
