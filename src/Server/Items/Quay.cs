using Velmora.Engine;
using Velmora.Tables;
using static Velmora.Tables.Goods;

namespace Velmora.Server;

/// <summary>What doesn't fit into the bag is left on the quay: [[type, item, 1] …]. Only pieces can be so many; nothing is ever thrown
/// away.</summary>
static class Quay
{
    /// <summary>Room for one more of these that nobody wears.</summary>
    internal static bool HasRoom(Session session, int type) => type switch
    {
        equipment => session.Role["equipment"].Count(piece => piece.Int(2) == 0) < BagRules.MostEquipment,
        gem => session.Role["gems"].Count - Teams.GemsWorn(session) < BagRules.MostGems,
        _ => true,
    };

    static JsonValue Left(Session session)
    {
        if (!session.Role.Has("left")) session.Role["left"] = JsonValue.List();
        return session.Role["left"];
    }

    internal static void Leave(Session session, int type, int item)
    {
        Left(session).Add(JsonValue.List(type, item, 1));
        session.Push(Notice.Quay, 1);
    }

    /// <summary>Tells a captain who comes home that something waits there.</summary>
    internal static void Remind(Session session) { if (Left(session).Count > 0) session.Push(Notice.Quay, 0); }

    /// <summary>No answer has room for many more. The others follow when some of these are gone.</summary>
    [Method("temp_bag")]
    internal static JsonValue Waiting(Session session, JsonValue _) => [0, JsonValue.ListOf(Left(session).Take(1000))];

    /// <summary>[place, 0] for one thing, [_, 1] for everything that fits. Nothing comes when nothing fits.</summary>
    [Method("temp_bag_receive", "number number")]
    internal static JsonValue Fetch(Session session, JsonValue args)
    {
        var (left, rest, owned) = (Left(session), JsonValue.List(), session.Belongings);
        if (args.Int(1) == 0 && (args.Int(0) < 0 || args.Int(0) >= left.Count)) return Refusal.NotThere;
        foreach (var (place, thing) in left.Index().ToArray())
            if ((args.Int(1) == 1 || place == args.Int(0)) && HasRoom(session, thing.Int(0))) owned.Give(thing.Int(0), thing.Int(1), 1);
            else rest.Add(thing.Copy());
        session.Role["left"] = rest;
        return [0, owned.Changes];
    }
}
