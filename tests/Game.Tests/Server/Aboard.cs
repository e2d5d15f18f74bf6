using Velmora.Engine;
using Velmora.Game;
using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

/// <summary>A captain with these belongings, at noon in the harbour with the real tables and the server's own rules.</summary>
public abstract class Aboard : TestServer
{
    static Design Tables() { RealTables.Load(); return new(given: DataTableMgr.Instance); }

    protected Aboard(JsonValue role) : base(design: Tables())
    {
        ServerTime.Ahead = Noon.Away;
        Server.Methods["login"] = (session, args) =>
        {
            session.Enter(player: 101 * Roles.Room + 7);
            session.Store["counts"][$"players of {session.Harbour}"] = 7;
            if (session.Role.Count == 0) foreach (var (field, value) in role.Pairs) session.Role[field] = value.Copy();
            return [0, [new JsonValue { ["token"] = session.Token }, 0, JsonValue.Null, JsonValue.Null, [], session.BodyKey]];
        };
        Login();
        var kept = Kept();
        var record = kept["record"];
        (Player.Level, Player.Gold, Player.Credit, Player.CurrentStamina) =
            (record.Int("level"), record.Int("golds"), record.Int("credits"), record.Int("stamina"));
        Player.Inventory.SyncItemList(kept["items"]);
        Player.Equip.SyncEquipItemList(kept["equipment"]);
        Player.FellowInventory.SyncFellowList(kept["heroes"]);
    }

    /// <summary>What the server has written down.</summary>
    protected JsonValue Kept()
    {
        JsonValue? kept = null;
        Server.Run(sessions => kept = sessions.Single().Role.Copy());
        return kept!;
    }

    /// <summary>Sends a request and gives the code with which its event comes.</summary>
    protected int Ask(Func<int> request, int done)
    {
        var code = int.MinValue;
        var owner = new object();
        Listening.Listen(owner, done, e => code = e.Code);
        Assert.Equal(0, request());
        Until(() => code != int.MinValue);
        Listening.StopListening(owner);
        return code;
    }
}
