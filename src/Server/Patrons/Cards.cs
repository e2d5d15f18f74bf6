using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

/// <summary>
/// Cards that are good for a month, and the carrier's package: each brings something on every day while it runs. They were paid for, so
/// what nobody has fetched follows by letter when they have run out.
/// </summary>
static class Cards
{
    const int days = 30, number = 100;

    /// <summary>{ offer: { "until", "claimed": when, "on": its date, "left": gifts } }</summary>
    static JsonValue Kept(Session session)
    {
        if (!session.Role.Has("cards")) session.Role["cards"] = JsonValue.Map();
        return session.Role["cards"];
    }

    /// <summary>It runs for so many dates, today being the first; a second one is added to the first.</summary>
    internal static void Begin(Session session, VipChargeTable offer)
    {
        var cards = Kept(session);
        if (!cards.Has($"{offer.id}")) cards[$"{offer.id}"] = new() { ["until"] = 0, ["claimed"] = 0 };
        var card = cards[$"{offer.id}"];
        // A package that is paid monthly lasts for the longest month.
        var length = offer.IsMonth == VipOffer.Carrier ? days + 1 : days;
        var midnight = ServerTime.At(ServerTime.Date.Date);
        // A clock that was wrong makes no card longer.
        card["left"] = card.Int("left", (int)Math.Max((card.Long("until") - midnight) / 86400, 0)) + length;
        card["until"] = (card.Long("until") > ServerTime.Now ? card.Long("until") : midnight) + length * 86400L;
    }

    /// <summary>A <see cref="CardState"/> under the own number of each.</summary>
    static JsonValue Status(Session session, int kind)
    {
        var all = JsonValue.Map();
        foreach (var (id, card) in session.Role.Has("cards") ? Kept(session).Pairs : [])
            if (session.Tables.GetVipChargeTable(int.Parse(id))?.IsMonth == kind)
                all[$"{number + int.Parse(id)}"] = new CardState
                {
                    Until = card.Long("until"), Claimed = card.Long("claimed"), Offer = int.Parse(id),
                };
        return all;
    }

    internal static void Tell(Session session, int kind) =>
        session.Push(kind == VipOffer.Card ? "sync_send_month_card_info" : "sync_send_month_card_info_xiaowo", Status(session, kind));

    [Method("month_card_status")] internal static JsonValue Months(Session session, JsonValue _) => [0, Status(session, VipOffer.Card)];
    [Method("month_card_status_xiaowo")] internal static JsonValue Packages(Session session, JsonValue _) =>
        [0, Status(session, VipOffer.Carrier)];

    /// <summary>[the card's own number]</summary>
    [Method("month_card_gift", "number")] internal static JsonValue Gift(Session session, JsonValue args) =>
        Claim(session, args.Int(0) - number, VipOffer.Card);
    /// <summary>[offer]</summary>
    [Method("month_card_gift_xiaowo", "number")] internal static JsonValue PackageGift(Session session, JsonValue args) =>
        Claim(session, args.Int(0), VipOffer.Carrier);

    static JsonValue Claim(Session session, int id, int kind)
    {
        if (!Kept(session).Has($"{id}") || session.Tables.GetVipChargeTable(id) is not { } offer || offer.IsMonth != kind)
            return Refusal.NotThere;
        var card = Kept(session)[$"{id}"];
        var today = ServerTime.Sheet;
        if (card.Long("until") <= ServerTime.Now || card.Int("on", 0) == today.DayNumber || card.Int("left", 1) < 1
            || DateOnly.FromDateTime(ServerTime.Local(card.Long("claimed"))) == today) return Refusal.NotNow;
        (card["claimed"], card["on"], card["left"]) = (ServerTime.Now, today.DayNumber, card.Int("left", days) - 1);
        var owned = session.Belongings;
        owned.Give(OfADay(session, offer));
        return [0, owned.Changes];
    }

    static ItemData[] OfADay(Session session, VipChargeTable offer)
    {
        var more = session.Tables.GetVipXiaowoRewardTable(offer.id)?.Reward ?? [];
        return offer.MonthCredits > 0 ? [new(Goods.glints, Goods.currency, offer.MonthCredits), .. more] : more;
    }

    internal static void Pay(Session session)
    {
        foreach (var (id, card) in session.Role["cards"].Pairs)
        {
            if (card.Long("until") > ServerTime.Now || card.Int("left", 0) is var left && left < 1
                || session.Tables.GetVipChargeTable(int.Parse(id)) is not { } offer) continue;
            // It is over even if the clock was wrong.
            (card["left"], card["until"]) = (0, 0);
            Mail.SendOn(session.Role, session.Design,
                OfADay(session, offer).Select(gift => new ItemData(gift.ID, gift.Type, gift.Count * left)));
        }
    }
}
