using System.Net.Sockets;
using Velmora.Engine;
using Velmora.Game;
using Velmora.Server;
using Velmora.Tables;
using Velmora.Wire;

namespace Velmora.Tests;

/// <summary>Captains who have grown on the local server, as <c>./play --level</c> starts them.</summary>
static class GrownCaptain
{
    const int harbour = 101, members = 3, hero = 0;

    static readonly Dictionary<int, JsonValue> roles = [];

    /// <summary>A session with nobody at the other end.</summary>
    internal static Server.Session Alone(GameServer server)
    {
        var session = new Server.Connection(server, new(SocketType.Stream, ProtocolType.Tcp)).Session;
        session.Disconnect();
        return session;
    }

    /// <summary>All that the server keeps of him.</summary>
    internal static JsonValue Role(int level)
    {
        if (roles.TryGetValue(level, out var known)) return known;
        // Each test has tables of its own, and a server that was kept would hold those of the first.
        using var server = new GameServer(WireKeys.Own, design: new(given: DataTableMgr.Instance));
        var session = Alone(server);
        session.Enter(Roles.Create(session, "", harbour));
        GrowsAttribute.Grow(session, level);
        return roles[level] = session.Role;
    }

    /// <summary>His crew with all that counts in a fight.</summary>
    /// <param name="team">Whoever of them isn't aboard takes the place, and the equipment, of somebody who isn't among them.</param>
    internal static PlayerActor[] Crew(int level, int[]? team = null)
    {
        var role = Role(level);
        if (team is not null)
        {
            role = role.Copy();
            var places = role["teams"][0][members];
            var coming = new Queue<int>(team.Except(places.Select(place => place.Int(hero))));
            foreach (var place in places) if (!team.Contains(place.Int(hero))) place[hero] = coming.Dequeue();
        }
        return BattleShareData.ParseTeamData(People.Muster(role), out _);
    }
}
