using Velmora.Engine;
using Velmora.Server;
using Handler = Velmora.Server.Handler;

namespace Velmora.Tests;

// Just before a deal is made for the first time, others try to get more out of it. All that they do is taken back.
partial class ArrivalTests
{
    /// <summary>One of these resets is free, and gives less.</summary>
    static readonly string[] alsoFree = ["fellow_reset"];
    /// <summary>Whoever did no harm in a fight has spent one of the day's tries on it.</summary>
    static readonly string[] alsoFought = ["gold_scene_fight_over", "experience_scene_fight_over"];

    /// <summary>
    /// Nobody gets for nothing what costs something, or more than is given to everybody: no stranger, nobody with an empty purse, and
    /// nobody with damaged arguments. Nothing that is sent makes a rule fail.
    /// </summary>
    void Cheat(GameServer game, Server.Session session, string name, JsonValue args, Handler rule)
    {
        const int luck = 50_000;
        var honest = Try(game, session, args, rule);
        if (honest.Code != 0) return;
        if (Try(game, new(game, null!), args, rule).Code != Refusal.NotLoggedIn) wrong.Add($"{name} is open to strangers");
        if (honest.Costs && Try(game, session, args, rule, Rob) is { Code: 0, Costs: false, Brings: true })
            wrong.Add($"{name} {args} needs no money");
        foreach (var damaged in Damaged(args))
        {
            var (code, costs, brings, counts, gain) = Try(game, session, damaged, rule);
            if (code == Refusal.Failed) wrong.Add($"{name} {damaged} fails");
            if (code == 0 && brings && !costs && !alsoFree.Contains(name) && (honest.Costs || gain > honest.Gain * 2 + luck))
                wrong.Add($"{name} {damaged} brings something for nothing");
            if (code == 0 && counts && !brings && !costs && !alsoFought.Contains(name))
                wrong.Add($"{name} {damaged} does nothing and counts as done");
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

    /// <param name="Counts">For a task.</param>
    /// <param name="Gain">How many pieces of anything have come.</param>
    readonly record struct Outcome(int Code, bool Costs, bool Brings, bool Counts, double Gain);

    static Outcome Try(GameServer game, Server.Session session, JsonValue args, Handler rule, Action<Server.Session>? first = null)
    {
        var result = new Outcome { Code = Refusal.Failed };
        try
        {
            game.Run(_ =>
            {
                first?.Invoke(session);
                var (before, tasks) = (OnServer(session), $"{session.Role["tasks"]["ever"]}");
                var code = Code(rule(session, args));
                var after = OnServer(session);
                result = new(code, Costs(before, after), Brings(before, after), tasks != $"{session.Role["tasks"]["ever"]}",
                    Gain(before, after));
                throw new Undone();
            });
        }
        catch (Undone) { }
        catch (Refusal refused) { result = new() { Code = refused.Code }; }
        catch (Exception) { }
        return result;
    }

    static double Gain(Dictionary<string, string> before, Dictionary<string, string> after) => after.Sum(goods =>
        !before.TryGetValue(goods.Key, out var was) ? double.TryParse(goods.Value, out var all) ? all : 1
        : double.TryParse(goods.Value, out var now) && double.TryParse(was, out var had) ? Math.Max(now - had, 0) : 0);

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
    static IEnumerable<JsonValue> Others(JsonValue arg) => arg.Kind != JsonKind.List
        ? [0, -1, int.MinValue, int.MaxValue, "0", JsonValue.List()]
        : [JsonValue.List(), 0, JsonValue.ListOf(arg.Concat(arg).Select(one => one.Copy())), .. Damaged(arg)];
}
