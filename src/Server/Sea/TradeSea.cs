using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

/// <summary>Who else is at sea: ships to look at and to rob, friends who come along, robbers, and luck.</summary>
static class TradeSea
{
    const int chits = (int)EItemID.SHIP_TRADE_GOLD, mostSeen = 6, helps = 3, noRoom = 524, staysHome = 525;
    /// <summary>Robbers take a fifth of one kind.</summary>
    const int share = 5;

    /// <summary>Ships of others, as the client knows them. The own one isn't among them.</summary>
    internal static TradeShip[] Others(Session session) =>
        [.. OtherShip.Near(session, mostSeen).ToArray().Select(ship => ship.Told)];

    /// <summary>
    /// The people of the own guild, and friends. Real captains come first, then the strongest. Each helps a few times a day.
    /// </summary>
    [Method("shipping_trade_friends")]
    internal static JsonValue Helpers(Session session, JsonValue _)
    {
        var friends = Friends.Of(session).ToArray();
        var guild = Guilds.Of(session) is { } own ? own.Captains.Concat(own.Extras.Take(mostSeen)) : [];
        // Whoever is both stands there once.
        return [0, new TradeFriends { OfGuild = Told(guild.Except(friends)), Others = Told(friends) }];

        TradeFriend[] Told(IEnumerable<long> people) => [.. people.Select(player => Stranger.Find(session, player)).OfType<Stranger>()
            .OrderBy(one => MadeUp.Is(one.Id)).ThenByDescending(one => one.Power).Select(one => new TradeFriend
        {
            Player = (int)one.Id, Name = one.Name, Power = one.Power, Level = one.Level, Portrait = one.Portrait,
            Left = HelpsLeft(session, one.Id),
        })];
    }

    static int HelpsLeft(Session session, long player) => helps - Trade.Voyage(session)["helped"].Count(helper => helper.Long() == player);

    static bool Knows(Session session, long player) => Friends.Of(session).Contains(player)
        || Guilds.Of(session) is { } own && own.Captains.Concat(own.Extras).Contains(player);

    /// <summary>Empty for a captain who sails alone.</summary>
    internal static JsonValue Helper(Session session, long player) =>
        player == 0 ? JsonValue.List()
        : !Knows(session, player) || HelpsLeft(session, player) < 1 || Stranger.Find(session, player) is not { } one
            ? throw new Refusal(staysHome)
        : new TradeHelper
        {
            Player = (int)one.Id, Name = one.Name, Power = one.Power, Level = one.Level, Portrait = one.Portrait,
        };

    /// <summary>Whoever comes along meets the robbers.</summary>
    internal static int Power(DataTableMgr tables, JsonValue role, JsonValue voyage) => Ships.Skilled(tables, role, TradeRules.Strength,
        voyage["helper"].Count > 0 ? voyage["helper"].Int(3) : role["record"].Int("might", 0));
    static int Power(Session session, JsonValue voyage) => Power(session.Tables, session.Role, voyage);

    /// <summary>
    /// A fifth of so many, with what the skills of both captains change about it; what is no whole piece comes or stays by chance.
    /// </summary>
    static int Share(Session session, int count, long robber, long victim)
    {
        const int piece = 100;
        int Skilled(long captain, int skill, int value) =>
            Ships.Skilled(session.Tables, People.Role(session.Server, captain), skill, value);
        var part = Skilled(robber, TradeRules.Loot, count * piece / share);
        var saved = Skilled(victim, TradeRules.Loss, part) - part;
        return Math.Max((part - saved + Luck.Dice.Next(piece)) / piece, 1);
    }

    [Method("shipping_trade_rob", "id", Function = FunctionID.ShipPlay)]
    internal static JsonValue Rob(Session session, JsonValue args)
    {
        var (voyage, tables) = (Trade.Voyage(session), session.Tables);
        var target = args.Long(0);
        if (voyage.Int("state") < 100 || voyage.Int("robs") < 1 || voyage["robbed"].Holds(target))
            return Refusal.NotNow;
        if (OtherShip.Find(session, target) is not { } ship) return FreightRules.Arrived;
        if (ship.IsSpent) return FreightRules.RobbedEnough;
        // What doesn't fit stays where it is.
        var room = (Ships.Hold(session, voyage.Int("ship")) ?? 0) - Weight(tables, voyage);
        var cargo = ship.Cargo.Where(held => TradeMarket.Row(tables, held.Goods).Weight <= room).ToArray();
        if (cargo.Length == 0) return noRoom;
        voyage["robs"] = voyage.Int("robs") - 1;
        var won = Luck.Dice.NextDouble() < TradeRules.Odds(Power(session, voyage), ship.Power);
        var (goods, held) = Luck.Dice.Pick(cargo);
        var fits = (int)room / TradeMarket.Row(tables, goods).Weight;
        var count = won ? Math.Min(Math.Min(Share(session, held, session.Player, target), held), fits) : 0;
        if (won) voyage["robbed"].Add(target);
        if (count > 0) Stow(voyage, goods, count);
        ship.Suffer(session.Record.Text("nick_name"), goods, count);
        var robbery = new TradeRobbery
        {
            When = ServerTime.Now, IsOwn = true, Succeeded = won, IsRead = true, Robber = session.Record.Text("nick_name"),
            Victim = ship.Captain.Name, Won = count > 0 ? [new() { Goods = goods, Count = count }] : [],
        };
        if (won) Last(voyage["robberies"]).Add(robbery);
        return [0, new TradeLoot { Hold = Hold(voyage), Robbery = robbery }];
    }

    /// <summary>Now and then somebody comes alongside while the ship is on her way.</summary>
    internal static void MeetRobbers(Session session, JsonValue voyage)
    {
        const double often = 0.2;
        // Whoever was found by a real captain on this leg is left alone.
        if (Reading.Records<TradeRobbery>(Last(voyage["robberies"])).Any(one => !one.IsOwn && one.When >= voyage.Long("since"))) return;
        if (Luck.Dice.NextDouble() >= often || voyage["hold"].Count == 0
            || Stranger.Near(session, mostSeen) is not { Length: > 0 } near) return;
        var robber = Luck.Dice.Pick(near);
        var success = Luck.Dice.NextDouble() < TradeRules.Odds(robber.Power, Power(session, voyage));
        var held = voyage["hold"][Luck.Dice.Next(voyage["hold"].Count)];
        TradeLot[] lost = success ? [new() { Goods = held.Int(0), Count = Share(session, held.Int(1), robber.Id, session.Player) }] : [];
        if (success) TakeOut(voyage, held, lost[0].Count);
        var own = session.Record.Text("nick_name");
        Last(voyage["robberies"]).Add(new TradeRobbery
        {
            When = ServerTime.Now, Succeeded = success, Robber = robber.Name, Victim = own, Lost = lost, IsRead = true,
        });
        session.Push("shipping_trade_sync_robbed",
            new TradeRobbed { When = ServerTime.Now, Succeeded = success, Robber = robber.Name, Victim = own, Lost = lost });
    }

    /// <summary>What this leg has in store; it is aboard from here on.</summary>
    internal static int? Fortune(Session session, JsonValue voyage)
    {
        const int often = 4000, always = 10_000;
        var events = session.Tables.Rows<ShippingTradeLadyluckTable>().ToArray();
        if (events.Length == 0 || Luck.Dice.Next(always) >= Ships.Skilled(session, TradeRules.Luck, often)) return null;
        var luck = Luck.Dice.Pick(events);
        foreach (var gift in luck.LadyluckGot.Take(1))
            if (gift.ID == chits) voyage["chits"] = voyage.Int("chits") + gift.Count; else Stow(voyage, gift.ID, gift.Count);
        Last(voyage["luck"]).Add(new TradeLuck { When = ServerTime.Now, Event = luck.id, IsRead = true });
        return luck.id;
    }

    internal static JsonValue Last(JsonValue log)
    {
        if (log.Count == 0) log.Add(JsonValue.List());
        return log[log.Count - 1];
    }

    // The hold: [goods, count, port where some were bought last, pieces that the home port has lent] …
    internal static JsonValue? Held(JsonValue voyage, int goods) => voyage["hold"].FirstOrDefault(held => held.Int(0) == goods);
    internal static TradeCargo[] Hold(JsonValue voyage) =>
        [.. voyage["hold"].Select(held => new TradeCargo { Goods = held.Int(0), Count = held.Int(1) })];
    internal static long Weight(DataTableMgr tables, JsonValue voyage) =>
        voyage["hold"].Sum(held => (long)TradeMarket.Row(tables, held.Int(0)).Weight * held.Int(1));
    /// <summary>Pieces that bring nothing at home, where they were lent.</summary>
    internal static int Lent(JsonValue held) => held.Count > 3 ? held.Int(3) : held.Int(2) == Trade.home ? held.Int(1) : 0;

    /// <param name="port">Where they were bought; what was found at sea can be sold everywhere.</param>
    internal static void Stow(JsonValue voyage, int goods, int count, int port = atSea)
    {
        if (Held(voyage, goods) is not { } held) { voyage["hold"].Add(JsonValue.List(goods, count, port, 0)); return; }
        var lent = Lent(held);
        Keep(voyage, held, JsonValue.List(goods, held.Int(1) + count, port == atSea ? held.Int(2) : port, lent));
    }
    const int atSea = -1;

    /// <summary>What was lent goes first: it is worth least.</summary>
    internal static void TakeOut(JsonValue voyage, JsonValue held, int count)
    {
        Keep(voyage, held, JsonValue.List(held.Int(0), held.Int(1) - count, held.Int(2), Math.Max(Lent(held) - count, 0)));
    }

    static void Keep(JsonValue voyage, JsonValue held, JsonValue changed) => voyage["hold"] =
        JsonValue.ListOf(voyage["hold"].Select(one => one == held ? changed : one).Where(one => one.Int(1) > 0));
}
