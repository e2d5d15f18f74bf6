using Velmora.Engine;
using Velmora.Server;
using Handler = Velmora.Server.Handler;

namespace Velmora.Tests;

// Just before a deal is made for the first time, others try to get more out of it. All that they do is taken back.
partial class ArrivalTests
{
    /// <summary>One of these resets is free, and gives less.</summary>
    static readonly string[] alsoFree = ["fellow_reset"];

    /// <summary>What the honest call costs, others don't get for nothing: neither with an empty purse nor with damaged arguments.</summary>
    void Cheat(GameServer game, Server.Session session, string name, JsonValue args, Handler rule)
    {
        if (Try(game, session, args, rule) is not { Code: 0, Costs: true }) return;
        if (Try(game, session, args, rule, Rob) is { Code: 0, Costs: false, Brings: true }) wrong.Add($"{name} {args} needs no money");
        foreach (var damaged in Damaged(args))
        {
            var (code, costs, brings, counts) = Try(game, session, damaged, rule);
            if (code == Refusal.Failed) wrong.Add($"{name} {damaged} fails");
            if (code == 0 && brings && !costs && !alsoFree.Contains(name)) wrong.Add($"{name} {damaged} brings something for nothing");
            if (code == 0 && counts && !brings && !costs) wrong.Add($"{name} {damaged} does nothing and counts as done");
        }
    }

    /// <summary>Takes all that another day has.</summary>
    static void Tomorrow(Func<JsonValue> call)
    {
        const int plenty = 12;
        ServerTime.Ahead += TimeSpan.FromDays(1);
        try { for (var times = 0; times < plenty && Code(call()) == 0; times++) { } }
        catch (Refusal) { }
        finally { ServerTime.Ahead -= TimeSpan.FromDays(1); }
    }

    static void Rob(Server.Session session)
    {
        var owned = session.Belongings;
        foreach (var id in Moneys(session.Tables)) owned.Pay(money, id, owned.Count(money, id));
        session.Role["items"] = JsonValue.List();
    }

    static (int Code, bool Costs, bool Brings, bool Counts) Try(GameServer game, Server.Session session, JsonValue args, Handler rule,
        Action<Server.Session>? first = null)
    {
        var result = (Code: Refusal.Failed, Costs: false, Brings: false, Counts: false);
        try
        {
            game.Run(_ =>
            {
                first?.Invoke(session);
                var (before, tasks) = (OnServer(session), $"{session.Role["tasks"]["ever"]}");
                var code = Code(rule(session, args));
                var after = OnServer(session);
                result = (code, Costs(before, after), Brings(before, after), tasks != $"{session.Role["tasks"]["ever"]}");
                throw new Undone();
            });
        }
        catch (Undone) { }
        catch (Refusal refused) { result.Code = refused.Code; }
        catch (Exception) { }
        return result;
    }

    /// <summary>One argument is another one: below 0, beyond all numbers, nothing, or everything twice.</summary>
    static IEnumerable<JsonValue> Damaged(JsonValue args)
    {
        if (args.Kind != JsonKind.List) return args.IsNone ? [] : Others(args);
        return Enumerable.Range(0, args.Count).SelectMany(place => Others(args[place]).Select(other =>
        {
            var damaged = args.Copy();
            damaged[place] = other;
            return damaged;
        }));
    }
    static IEnumerable<JsonValue> Others(JsonValue arg) => arg.Kind != JsonKind.List ? [-1, int.MinValue, int.MaxValue, "0", JsonValue.List()]
        : [JsonValue.List(), 0, JsonValue.ListOf(arg.Concat(arg).Select(one => one.Copy())), .. Damaged(arg)];
}
