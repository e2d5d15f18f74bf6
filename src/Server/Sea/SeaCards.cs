using Velmora.Engine;
using Velmora.Tables;
using static Velmora.Tables.Goods;

namespace Velmora.Server;

/// <summary>
/// The board of sea cards, one a day. Kept are { "day", "number": of the board, "at": card, "hull", "mended": how often,
/// "won": 1 at the end, "passed": [card …], "cards": [what is on each …], "fight": when the last one began }.
/// </summary>
static class SeaCards
{
    const int tale = 201;
    const int noCard = 522, leaks = 523;
    const string mode = "cards";
    const int longestFight = 600;

    /// <summary>How often each card lies between the berth and the end, of 100.</summary>
    static readonly (int Card, int Share)[] deck =
    [
        (CardRules.Navy, 16), (CardRules.Rogues, 16), (CardRules.Chance, 28), (CardRules.Special, 8),
        (CardRules.Chest, 16), (CardRules.Bomb, 16),
    ];

    static JsonValue Kept(Session session)
    {
        // Whoever fights when the day turns fights to the end first.
        if (session.Role.Has("sea cards") && session.Role["sea cards"] is var kept
            && (kept.Int("day") == ServerTime.Today || ServerTime.Passed(kept.Long("fight", 0)) < longestFight)) return kept;
        return session.Role["sea cards"] = new()
        {
            ["day"] = ServerTime.Today, ["number"] = Luck.Dice.Next(10_000), ["at"] = CardRules.Start, ["passed"] = JsonValue.List(),
            ["hull"] = CardRules.Hull, ["mended"] = 0, ["won"] = 0,
            ["cards"] = JsonValue.ListOf(Enumerable.Range(0, CardRules.Cards).Select(card => (JsonValue)Deal(CardRules.Column(card)))),
        };
    }

    static int Deal(int column)
    {
        if (column is 1 or CardRules.Columns) return column == 1 ? CardRules.Berth : CardRules.Boss;
        return Luck.Dice.Pick(deck, card => card.Share).Card;
    }

    /// <summary>Of the next repair; it rises like that of chests on the chart.</summary>
    static int Price(Session session, JsonValue kept) =>
        session.Tables.GetConsumeVipTable(kept.Int("mended") + 1)?.ExploreOpenBox ?? 0;

    /// <summary>Sails can be seen from afar; what else lies face down is 0.</summary>
    static CardBoard Told(Session session, JsonValue kept)
    {
        var passed = kept["passed"].Select(card => card.Int()).Append(kept.Int("at")).ToHashSet();
        var seen = kept["cards"].Select((card, place) => passed.Contains(place) || CardRules.IsFight(card.Int()) ? card.Int() : 0);
        return new()
        {
            At = kept.Int("at"), Hull = kept.Int("hull"), RepairsLeft = CardRules.Repairs - kept.Int("mended"),
            Price = Price(session, kept), IsWon = kept.Int("won") == 1,
            Passed = [.. kept["passed"].Select(card => card.Int())], Cards = [.. seen],
        };
    }

    [Method("sea_cards")]
    internal static JsonValue Look(Session session, JsonValue _) => [0, Told(session, Kept(session))];

    /// <summary>Whoever leaks too much, is through, or points at a card that lies elsewhere stays where he is.</summary>
    static int Next(JsonValue kept, int card)
    {
        if (kept.Int("hull") < 1) throw new Refusal(leaks);
        return kept.Int("won") == 0 && CardRules.Leads(kept.Int("at"), card) ? kept["cards"][card].Int() : throw new Refusal(noCard);
    }

    static void Pass(JsonValue kept, int card)
    {
        kept["passed"].Add(kept["at"].Copy());
        kept["at"] = card;
    }

    /// <summary>[card]: [what was on it, what it brings, the board]</summary>
    [Method("sea_cards_turn", "number")]
    internal static JsonValue Turn(Session session, JsonValue args)
    {
        var (kept, owned) = (Kept(session), session.Belongings);
        var card = Next(kept, args.Int(0));
        if (CardRules.IsFight(card)) return Refusal.NotNow;
        Pass(kept, args.Int(0));
        switch (card)
        {
            case CardRules.Bomb: kept["hull"] = kept.Int("hull") - 1; break;
            case CardRules.Special: owned.Give(consumable, tale, 1); break;
            // Half of what might happen doesn't.
            case CardRules.Chance when Luck.Dice.Next(2) == 0: break;
            default: Pay(session, owned, card); break;
        }
        return [0, new CardTurned { Card = card, Gains = owned.Records, Board = Told(session, kept) }];
    }
    static void Pay(Session session, Belongings owned, int card) =>
        owned.Give(Money.Gulls, (long)CardRules.Gulls(card) * session.Record.Int("level"));

    /// <summary>[card]: [token, crew]</summary>
    [Method("sea_cards_fight", "number")]
    internal static JsonValue Begin(Session session, JsonValue args)
    {
        var kept = Kept(session);
        var card = Next(kept, args.Int(0));
        if (!CardRules.IsFight(card)) return Refusal.NotNow;
        var level = Math.Clamp(MadeUp.Fair(session) - (card == CardRules.Boss ? 0 : 3), 1, UsualCrew.HighestLevel);
        var foe = MadeUp.Role(session.Tables, 0, level, kept.Int("number") + args.Int(0));
        kept["fight"] = ServerTime.Now;
        var sides = new Encounter(CardRules.Scene, CardRules.Scene * 100 + 1, People.Muster(session.Role), FreightSea.Crew(foe));
        return [0, new CardFight { Token = Fight.Begin(session, mode, args.Int(0), sides), Foe = sides.Foes.Copy() }];
    }

    /// <summary>
    /// [card, 1 when won, token]: [what it brings, the board]. Whoever loses has a hole more, and may try again or sail around.
    /// </summary>
    [Method("sea_cards_fight_end", "number number text")]
    internal static JsonValue End(Session session, JsonValue args)
    {
        var (kept, owned, place) = (Kept(session), session.Belongings, args.Int(0));
        var fight = Fight.End(session, mode, place, args.Text(2));
        var card = Next(kept, place);
        if (fight.IsWon(args.Int(1) == 1))
        {
            Pass(kept, place);
            Pay(session, owned, card);
            if (card == CardRules.Boss)
            {
                kept["won"] = 1;
                owned.Give(consumable, seaHeart, 1);
            }
        }
        else kept["hull"] = kept.Int("hull") - 1;
        kept["fight"] = 0;
        return [0, new CardBoardChanged { Changes = owned.Records, Board = Told(session, Kept(session)) }];
    }

    /// <summary>[what it cost, the board]</summary>
    [Method("sea_cards_mend")]
    internal static JsonValue Mend(Session session, JsonValue _)
    {
        var (kept, owned) = (Kept(session), session.Belongings);
        if (kept.Int("mended") >= CardRules.Repairs || kept.Int("hull") >= CardRules.Hull) return Refusal.NotNow;
        owned.Pay(Money.Glints, Price(session, kept));
        (kept["mended"], kept["hull"]) = (kept.Int("mended") + 1, CardRules.Hull);
        return [0, new CardBoardChanged { Changes = owned.Records, Board = Told(session, kept) }];
    }
}
