using Velmora.Engine;

namespace Velmora.Server;

/// <summary>Plays the shop that a platform would have. It takes orders that bear the game server's seal, and no money.</summary>
static class HarbourShop
{
    const int accepted = 1, refused = -1;

    internal static void Serve(WebServer web, GameServer game) =>
        web.On("/shop/pay", call => call.Send(Pay(game, call["order"], call["player"], call["price"], call["seal"])));

    /// <summary>A receipt for an order. Whoever pays twice gets the same one again.</summary>
    internal static JsonValue Pay(GameServer game, string number, string player, string price, string seal)
    {
        var answer = new JsonValue { ["return_code"] = refused };
        game.Run(_ =>
        {
            var store = game.Store;
            var payer = long.TryParse(player, out var known) ? known : 0;
            if (Orders.Find(store, number) is not { } order) Orders.Refuse(store, payer, number, Orders.Unknown);
            else if (order.Long("player") != payer) Orders.Refuse(store, payer, number, Orders.Somebody);
            else if (price != $"{order.Int("price")}") Orders.Refuse(store, payer, number, Orders.WrongPrice);
            else if (!Orders.IsSealed(store, seal, number, payer, order.Int("price"))) Orders.Refuse(store, payer, number, Orders.Forged);
            else
            {
                Orders.Pay(store, number, order);
                answer = new() { ["return_code"] = accepted, ["receipt"] = $"{number} {Orders.Seal(store, number, Orders.Paid)}" };
            }
        });
        return answer;
    }
}
