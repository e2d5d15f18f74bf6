using Velmora.Engine;
using Velmora.Wire;

namespace Velmora.Server;

/// <summary>Everything that a client talks to, in one process and on loopback: accounts, harbours, updates and the game.</summary>
public sealed class Services : IDisposable
{
    readonly Store store;
    readonly GameServer game;
    readonly PlatformServer platform;
    readonly WebServer web;
    readonly Hours hours;

    /// <param name="data">Where accounts and their roles are kept.</param>
    /// <param name="content">The built packages and tables.</param>
    /// <param name="level">For trials: captains have grown to it when they log in.</param>
    /// <param name="masters">Accounts that may give the orders of game masters.</param>
    public Services(string data, string content, int webPort = 0, int platformPort = 0, int gamePort = 0, int level = 0,
        params string[] masters)
    {
        store = new(data);
        try
        {
            var key = Path.Combine(content, "server.key");
            game = new(WireKeys.Own, File.Exists(key) ? RsaKey.Read(File.ReadAllBytes(key), whole: true) : null, gamePort, store,
                new(content)) { StartLevel = level, Masters = masters };
            hours = new(game);
            if (File.Exists(Path.Combine(content, "config.bin"))) game.Referee = new(game, content);
            web = new(webPort);
            var updates = new UpdateService(content, web);
            var harbours = new Harbours(game, updates);
            harbours.Serve(web);
            platform = new(harbours.Answer, platformPort);
            game.Run(_ => Rescue.Mend(game));
            game.Accounts.Serve(web);
            HarbourShop.Serve(web, game);
            web.On("/sysconfig", call => call.Send(game.Design.Bundle));
            web.On("/client/zuv.x", call => call.Send(
                new JsonValue { ["zuv1"] = new JsonValue { ["Domain"] = "127.0.0.1", ["Ip"] = "127.0.0.1", ["Port"] = platform.Port } }));
        }
        catch
        {
            Dispose();
            throw;
        }
    }

    /// <summary>By the name of the service.</summary>
    public JsonValue Ports => new() { ["web"] = web.Port, ["platform"] = platform.Port, ["game"] = game.Port };

    /// <summary>Asks something between two calls.</summary>
    public T Look<T>(Func<GameServer, T> question)
    {
        var answer = default(T)!;
        game.Run(_ => answer = question(game));
        return answer;
    }

    public void Dispose()
    {
        hours?.Dispose();
        web?.Dispose();
        platform?.Dispose();
        game?.Dispose();
        game?.Referee?.Dispose();
        store.Dispose();
    }
}
