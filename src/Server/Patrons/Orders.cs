using System.Security.Cryptography;
using System.Text;
using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

/// <summary>
/// What is bought for money: an order is made here, paid in the shop of the platform, and delivered here once. Each is the document
/// "orders/NUMBER" with
/// { "player", "offer", "price", "made", "state" }; it changes together with what the captain gets, so nothing that happens in between can
/// double or lose it.
/// </summary>
static class Orders
{
    internal const int Unknown = 491, Forged = 492, Somebody = 493, WrongPrice = 494;
    internal const string Made = "made", Paid = "paid", Delivered = "delivered";
    const int numberLength = 16;

    static readonly int[] sold = [VipOffer.Glints, VipOffer.Card, VipOffer.First, VipOffer.Carrier];

    internal static JsonValue? Find(Store store, string number) =>
        number.Length == numberLength && number.All(char.IsAsciiHexDigitLower) && store.Has("orders/" + number)
            ? store["orders/" + number] : null;

    /// <summary>Only this server can have written it.</summary>
    internal static string Seal(Store store, params ReadOnlySpan<object> words)
    {
        var shop = store.OrAnew("shop");
        if (!shop.Has("key")) shop["key"] = RandomNumberGenerator.GetHexString(64, lowercase: true);
        return Convert.ToHexStringLower(HMACSHA256.HashData(Convert.FromHexString(shop.Text("key")),
            Encoding.UTF8.GetBytes(string.Join('|', words))));
    }
    internal static bool IsSealed(Store store, string seal, params ReadOnlySpan<object> words) =>
        CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(seal), Encoding.UTF8.GetBytes(Seal(store, words)));

    /// <summary>Who tries to get something for nothing is written down, and gets nothing.</summary>
    internal static int Refuse(Store store, long player, string number, int code)
    {
        const int most = 500, longest = 64;
        var book = store.OrAnew("refused payments");
        if (!book.Has("all")) book["all"] = JsonValue.List();
        var entry = JsonValue.List(ServerTime.Now, player, number.Length > longest ? number[..longest] : number, code);
        book["all"] = JsonValue.ListOf(book["all"].Append(entry).TakeLast(most));
        return code;
    }

    /// <summary>[offer, whether the account has proven who it is, what the client says of the offer]</summary>
    [Method("get_recharge_credits_orderID", "number")]
    internal static JsonValue Make(Session session, JsonValue args)
    {
        var tables = session.Tables;
        if (tables.GetVipChargeTable(args.Int(0)) is not { } offer || !sold.Contains(offer.IsMonth)) return Refusal.NotThere;
        if (session.Record.Int("level") < (tables.GetVipXiaowoRewardTable(offer.id)?.OpenLevel ?? 0)) return Refusal.NotNow;
        // Whoever asks again before he has paid gets the same one, so no captain leaves more behind than there are offers.
        if (!session.Role.Has("orders")) session.Role["orders"] = JsonValue.Map();
        var last = session.Role["orders"].Text($"{offer.id}", "");
        // Nothing is owed for it: what was paid is delivered at a login, and nobody comes in while that can't be read.
        session.Store.Mend("orders/" + last);
        var number = Find(session.Store, last) is { } made && made.Text("state") == Made ? last
            : RandomNumberGenerator.GetHexString(numberLength, lowercase: true);
        session.Role["orders"][$"{offer.id}"] = number;
        var order = session.Store["orders/" + number];
        (order["player"], order["offer"], order["price"], order["made"], order["state"]) =
            (session.Player, offer.id, offer.Price, ServerTime.Now, Made);
        return [0, new OrderMade
        {
            Number = number, Price = offer.Price, Seal = Seal(session.Store, number, session.Player, offer.Price),
        }];
    }

    /// <summary>"ORDER RECEIPT", as the shop has given it.</summary>
    [Method("exchange_android", "text", Keeps = true)]
    internal static JsonValue Exchange(Session session, JsonValue args)
    {
        var (number, receipt) = args.Text(0).Split(' ') is [var first, var second] ? (first, second) : ("", "");
        if (Find(session.Store, number) is not { } order) return Refuse(session.Store, session.Player, number, Unknown);
        if (order.Long("player") != session.Player) return Refuse(session.Store, session.Player, number, Somebody);
        if (order.Text("state") == Made || !IsSealed(session.Store, receipt, number, Paid))
            return Refuse(session.Store, session.Player, number, Forged);
        if (Deliver(session, order)) Tell(session, order);
        return 0;
    }

    /// <summary>
    /// [store, "ORDER RECEIPT"]: the same for a store that wants to hear which order is finished. Its name ends with the offer.
    /// </summary>
    [Method("app_store_exchange", "_ text", Keeps = true)]
    internal static JsonValue ExchangeInStore(Session session, JsonValue args)
    {
        var code = Exchange(session, [args[1]]);
        if (code.Int() != 0) return code;
        var number = args.Text(1).Split(' ')[0];
        return [0, new() { ["order"] = $"{session.Harbour}_{session.Player}_{number}_{Find(session.Store, number)!.Int("offer")}" }];
    }

    /// <summary>Gives what was paid for, unless it has been given.</summary>
    static bool Deliver(Session session, JsonValue order)
    {
        if (order.Text("state") != Paid || session.Tables.GetVipChargeTable(order.Int("offer")) is not { } offer) return false;
        order["state"] = Delivered;
        var record = session.Record;
        var isFirst = offer.IsMonth == VipOffer.First && !record["extra_charge"].Holds(offer.id);
        if (isFirst) record["extra_charge"].Add(offer.id);
        session.Belongings.Give(Money.Glints, offer.BaseCredits + (isFirst ? offer.ExtraCredits : 0));
        (record["total_pay"], record["firstpay"]) =
            (record.Int("total_pay", 0) + offer.BaseCredits, Math.Max(record.Int("firstpay", 0), 1));
        if (offer.IsMonth is VipOffer.Card or VipOffer.Carrier) Cards.Begin(session, offer);
        Patrons.Rise(session);
        return true;
    }

    static void Tell(Session session, JsonValue order)
    {
        var record = session.Record;
        session.Push("sync_credits_current", [0, [record["credits"], record["vip_level"], record["total_pay"]]]);
        var kind = session.Tables.GetVipChargeTable(order.Int("offer"))?.IsMonth ?? 0;
        if (kind is VipOffer.Card or VipOffer.Carrier) Cards.Tell(session, kind);
    }

    /// <summary>What was paid while the captain's game or this server had ended comes now, with a letter that says so.</summary>
    /// <param name="tell">The captain is in the game. He may be fetching what he has just paid for.</param>
    internal static void Catch(Session session, bool tell)
    {
        const int letter = 10, moment = 10;
        var (store, player) = (session.Store, $"{session.Player}");
        if (!store["paid orders"].Has(player)) return;
        foreach (var number in store["paid orders"][player].Select(number => number.Text()).ToArray())
        {
            if (Find(store, number) is not { } order || tell && ServerTime.Passed(order.Long("paid", 0)) < moment
                || !Deliver(session, order)) continue;
            Mail.Send(session.Role, session.Design, letter, 1, JsonValue.List());
            if (tell) Tell(session, order);
        }
        var left = JsonValue.ListOf(store["paid orders"][player].Where(number => Find(store, number.Text())?.Text("state") == Paid));
        if (left.Count == 0) store["paid orders"].Remove(player); else store["paid orders"][player] = left;
    }

    /// <summary>The shop has taken the money.</summary>
    internal static void Pay(Store store, string number, JsonValue order)
    {
        if (order.Text("state") != Made) return;
        (order["state"], order["paid"]) = (Paid, ServerTime.Now);
        Note(store, number, order);
    }

    /// <summary>Enters it among those that have to be delivered, if it is one of them.</summary>
    internal static void Note(Store store, string number, JsonValue order)
    {
        if (order.Text("state") != Paid) return;
        var (all, player) = (store["paid orders"], $"{order.Long("player")}");
        if (!all.Has(player)) all[player] = JsonValue.List();
        if (!all[player].Any(known => known.Text() == number)) all[player].Add(number);
    }
}
