using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

// What captains do about each other. Every answer begins with the lists as they are then.
partial class Friends
{
    static FriendLists Lists(Session session)
    {
        var own = Own(session);
        var strangers = Strangers(session).ToArray();
        var from = strangers.Length == 0 ? 0 : own.Int("turn") * FriendRules.Shown % strangers.Length;
        return new()
        {
            Friends = Records(Of(session)), Waving = Records(own["asking"].Select(captain => captain.Long())),
            Strangers = Records(strangers.Skip(from).Take(FriendRules.Shown)),
            Shunned = Records(own["shuns"].Select(captain => captain.Long())), Summary = Summary(own),
        };

        FriendRecord[] Records(IEnumerable<long> captains) => [.. captains.Select(captain =>
        {
            var (record, (here, seen)) = (People.Role(session.Server, captain)["record"], People.Seen(session.Server, captain));
            return new FriendRecord
            {
                Player = captain, Name = record.Text("nick_name"), Level = record.Int("level"), Portrait = record.Int("head_id"),
                Frame = record.Int("head_icon_id"), Seen = seen, Power = record.Int("might", 0), IsHere = here,
                HasHad = own["given"].Holds(captain), HasSent = own["favours"].Has($"{captain}"),
                IsCollected = own["favours"].Int($"{captain}", 0) == collected,
                IsAsked = own["asked"].Has($"{captain}"),
            };
        })];
    }

    /// <summary>[1 for other captains who could become friends]</summary>
    [Method("friends_list", "number?")]
    internal static JsonValue List(Session session, JsonValue args)
    {
        if (args.Int(0) == 1) Own(session)["turn"] = Own(session).Int("turn") + 1;
        return [0, Lists(session)];
    }

    /// <summary>[captain], or [his name or number as somebody has written it]</summary>
    [Method("friends_ask", "name")]
    internal static JsonValue Ask(Session session, JsonValue args)
    {
        var (own, server) = (Own(session), session.Server);
        var captain = args[0].IsNumber ? args.Long(0) : People.Named(session, args.Text(0));
        if (captain == session.Player) return FriendRules.Self;
        if (captain == 0) return FriendRules.NobodyCalled;
        var role = People.Role(server, captain);
        if (own["all"].Holds(captain)) return FriendRules.Already;
        if (own["shuns"].Holds(captain)) return FriendRules.Shunned;
        if (IsFull(server, session.Player)) return FriendRules.Full;
        // Who waves at each other needn't ask twice.
        if (own["asking"].Holds(captain)) return Answer(session, [JsonValue.List(captain), 1]);
        own["asked"][$"{captain}"] = ServerTime.Now;
        if (MadeUp.Is(captain) || Shuns(role, session.Player)) return [0, Lists(session)];
        var theirs = Own(role);
        if (!theirs["asking"].Holds(session.Player))
        {
            theirs["asking"].Add(session.Player);
            if (theirs["asking"].Count > FriendRules.Most) Take(theirs, "asking", theirs["asking"].Long(0));
            Tell(server, captain, FriendRules.Waves, session.Player);
        }
        return [0, Lists(session)];
    }

    /// <summary>[[captain …], 1 welcome or 0 not now]. Those for whom there is no room go on waving.</summary>
    [Method("friends_answer", "[id…] number?")]
    internal static JsonValue Answer(Session session, JsonValue args)
    {
        var (own, server, welcome, full) = (Own(session), session.Server, args.Int(1) == 1, 0);
        foreach (var captain in args[0].Select(captain => captain.Long()).Where(captain => own["asking"].Holds(captain)).ToArray())
        {
            if (welcome && IsFull(server, session.Player)) { full = FriendRules.Full; break; }
            if (welcome && IsFull(server, captain)) { full = FriendRules.TheyAreFull; continue; }
            Take(own, "asking", captain);
            if (welcome)
            {
                Join(server, session.Player, captain);
                Join(server, captain, session.Player);
            }
            else if (!MadeUp.Is(captain)) Own(People.Role(server, captain))["asked"].Remove($"{session.Player}");
            Tell(server, captain, welcome ? FriendRules.Welcome : FriendRules.NotNow, session.Player);
        }
        return full != 0 && args[0].Count == 1 ? full : [0, Lists(session)];
    }

    [Method("friends_part", "id")]
    internal static JsonValue Part(Session session, JsonValue args)
    {
        var captain = args.Long(0);
        if (!Own(session)["all"].Holds(captain)) return Refusal.NotThere;
        Leave(session.Server, session.Player, captain);
        Leave(session.Server, captain, session.Player);
        Tell(session.Server, captain);
        return [0, Lists(session)];
    }

    /// <summary>[[friend …]]: a favour for each who has had none today.</summary>
    [Method("friends_give", "[id…]")]
    internal static JsonValue Give(Session session, JsonValue args)
    {
        var own = Own(session);
        var gone = args[0].Select(friend => friend.Long())
            .Where(friend => own["all"].Holds(friend) && !own["given"].Holds(friend)).ToArray();
        if (gone.Length == 0) return Refusal.NotNow;
        foreach (var friend in gone)
        {
            own["given"].Add(friend);
            if (MadeUp.Is(friend)) continue;
            // Those of the days before may wait for him, too.
            var theirs = Own(People.Role(session.Server, friend));
            theirs["favours"][$"{session.Player}"] = collected - Waiting(theirs, session.Player) - 1;
            Tell(session.Server, friend, FriendRules.Favour, session.Player);
        }
        return [0, Lists(session)];
    }

    /// <summary>[[friend …]]</summary>
    [Method("friends_collect", "[id…]")]
    internal static JsonValue Collect(Session session, JsonValue args)
    {
        var (own, owned) = (Own(session), session.Belongings);
        var favours = 0;
        foreach (var friend in args[0].Select(friend => friend.Long()).Where(friend => Waiting(own, friend) > 0))
        {
            favours += Waiting(own, friend);
            own["favours"][$"{friend}"] = collected;
        }
        if (favours == 0) return Refusal.NotNow;
        owned.Give(Money.Favours, favours);
        var lists = Lists(session);
        lists.Changes = owned.Changes;
        return [0, lists];
    }

    /// <summary>[captain, 1 to hear him no more, 0 to hear him again]</summary>
    [Method("friends_shun", "id number?")]
    internal static JsonValue Shun(Session session, JsonValue args)
    {
        var (own, captain, shun) = (Own(session), args.Long(0), args.Int(1) == 1);
        if (captain == session.Player) return FriendRules.Self;
        var role = People.Role(session.Server, captain);
        if (shun && own["shuns"].Count >= FriendRules.MostShunned) return Refusal.NotNow;
        Take(own, "shuns", captain);
        if (shun)
        {
            own["shuns"].Add(captain);
            Take(own, "asking", captain);
            // A wave that waits for an answer would make him a friend again.
            own["asked"].Remove($"{captain}");
            if (!MadeUp.Is(captain)) Take(Own(role), "asking", session.Player);
            Leave(session.Server, session.Player, captain);
            Leave(session.Server, captain, session.Player);
            Tell(session.Server, captain);
        }
        return [0, Lists(session)];
    }
}
