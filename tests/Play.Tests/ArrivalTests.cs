using System.Collections.Concurrent;
using System.Runtime.CompilerServices;
using Velmora.Engine;
using Velmora.Game;
using Velmora.Server;
using Velmora.Tables;
using Xunit;

namespace Velmora.Tests;

/// <summary>
/// Whatever can be bought, claimed, drawn or exchanged arrives once, its price leaves once, and the game knows of both. Each line of the
/// other half of this class asks for something as a page does; a call that no line has brought to an end fails the test.
/// </summary>
public sealed partial class ArrivalTests() : Overseen(level: 60)
{
    // Whoever logs in is given what grew while he was away.
    static readonly string[] elsewhere = ["login", "register"];
    /// <summary>Who asks twice means it: each time it is another one of several.</summary>
    static readonly string[] several =
    [
        "explore_on_move", "fellow_training_speed_up", "send_adventure_danmu", "ship_activity_over", "sweep_challenge_scene",
        "temp_bag_receive",
    ];

    const string ping = "qiv_ping";

    /// <summary>Answered by the server's threads; the game asks for some things by itself.</summary>
    readonly ConcurrentQueue<(string Name, JsonValue Args, int Code)> calls = [];
    readonly HashSet<string> done = [];
    readonly List<string> wrong = [];
    /// <summary>Calls that others have tried by now; these are for everybody.</summary>
    readonly HashSet<string> tried = [.. elsewhere, "reconnect", "get_system_config", "heart_beat"];

    private protected override JsonValue Answer(GameServer game, Server.Session session, string name, JsonValue args, Handler rule)
    {
        if (name == ping) return rule(session, args);
        if (tried.Add(name)) Cheat(game, session, name, args, rule);
        var (asked, code) = (args.Copy(), Refusal.Unknown);
        try
        {
            var answer = rule(session, args);
            code = Code(answer);
            return answer;
        }
        finally { calls.Enqueue((name, asked, code)); }
    }

    /// <summary>Asks for something, and looks what has come of it on both sides.</summary>
    /// <param name="first">Makes it possible.</param>
    /// <param name="price">In glints, as the page shows it before.</param>
    /// <param name="gives">The same of what it brings.</param>
    void Deal(Action ask, Action<Server.Session>? first = null, Func<int>? price = null, Func<IEnumerable<ItemData>>? gives = null,
        [CallerArgumentExpression(nameof(ask))] string what = "")
    {
        if (first is not null)
        {
            Change(first);
            Meet();
        }
        calls.Clear();
        var (before, promised) = (Look(OnServer), Array.Empty<(string Goods, int Count)>());
        try
        {
            promised = Promised(price, gives);
            ask();
        }
        catch (Exception problem) { wrong.Add($"{what}: {problem.Message}"); return; }
        Settle();
        HearNews();
        var after = Look(OnServer);
        var made = calls.ToArray();
        if (!made.Any(call => call.Code == 0)) wrong.Add($"{what}: {string.Join(", ", made)}");
        if (Differences(after, InGame()) is { Length: > 0 } missed)
        {
            wrong.Add($"{what}, kept and seen: {missed}");
            Meet();
        }
        foreach (var (goods, said) in promised)
            if (Count(after, goods) - Count(before, goods) is var came && came != said)
                wrong.Add($"{what}, {goods}: said {said}, came {came}");
        var free = !Costs(before, after) && Brings(before, after);
        foreach (var (name, args, _) in made.Where(call => call.Code == 0))
        {
            done.Add(name);
            if (several.Contains(name)) continue;
            if (Again(name, args, free) is { } twice) wrong.Add($"{what}, once more: {twice}");
            if (free && Again(name, args, free, anotherDay: true) is { } twoDays) wrong.Add($"{what}, after a look at tomorrow: {twoDays}");
        }
    }

    /// <summary>What was said about stacks and money; whatever comes by the piece has numbers of its own.</summary>
    static (string Goods, int Count)[] Promised(Func<int>? price, Func<IEnumerable<ItemData>>? gives)
    {
        const int glints = (int)EItemID.DIAMOND;
        var all = (gives?.Invoke() ?? []).Where(item => !Goods.IsPiece(item.Type) && item.Type != hero).ToList();
        if (price is not null) all.Add(new(glints, money, -price()));
        return [.. all.GroupBy(item => $"{(item.Type == money ? "money" : "item")} {item.ID}", item => item.Count)
            .Select(goods => (goods.Key, goods.Sum()))];
    }
    static int Count(Dictionary<string, string> all, string goods) => int.Parse(all.GetValueOrDefault(goods, "0"));

    sealed class Undone : Exception;

    /// <summary>The same call once more, as if it had been sent twice, and taken back. Says what was wrong about it.</summary>
    /// <param name="once">It has just given something for nothing.</param>
    /// <param name="anotherDay">In between somebody sets the clock forward, does the same there, and sets it back.</param>
    string? Again(string name, JsonValue args, bool once, bool anotherDay = false)
    {
        string? twice = null;
        try
        {
            services.Look<int>(game =>
            {
                var session = game.Sessions.Single(session => session.AtPlay);
                if (anotherDay) Tomorrow(() => game.Methods[name](session, args));
                var (before, rest) = (OnServer(session), Rest(session));
                if (Code(game.Methods[name](session, args)) != 0) throw new Undone();
                var after = OnServer(session);
                var (costs, brings) = (Costs(before, after), Brings(before, after));
                if (once && brings && !costs || costs && !brings && rest == Rest(session)) twice = Differences(before, after);
                throw new Undone();
            });
        }
        catch (Exception problem) when (problem is Undone or Refusal) { }
        return twice;
    }
    /// <summary>What is kept beside goods, and what may have been paid for.</summary>
    static string Rest(Server.Session session)
    {
        var rest = session.Role.Copy();
        foreach (var goods in (string[])["record", "items", "gem parts", "tasks"]) rest.Remove(goods);
        return rest.ToString();
    }

    [Fact]
    public void WhatIsPaidForOrEarnedArrivesOnce()
    {
        BeginAs("Greedy");
        Change(session =>
        {
            const int plenty = 5_000_000, many = 1000;
            var (record, owned) = (session.Record, session.Belongings);
            foreach (var row in session.Tables.Rows<ItemTable>().Where(row => row.ItemType != money && !Goods.IsPiece(row.ItemType)
                && row.ItemType != (int)EItemType.FELLOW)) owned.Give(row.ItemType, row.id, many);
            foreach (var id in Moneys(session.Tables).Where(id => id is not ((int)EItemID.LEAGUE_EXP or (int)EItemID.VIP_EXP)))
                if (owned.Count(money, id) > 0) owned.Give(money, id, plenty);
            (record["vip_level"], record["total_pay"]) = (15, plenty);
        });
        Meet();
        Grow();
        Fight();
        Sail();
        Sit();
        Wait();
        wrong.AddRange(Traders.Names.Except(done).Except(elsewhere)
            .Select(name => $"\"{name}\" has never been answered: ArrivalTests.Deals.cs lacks it"));
        wrong.AddRange(Failures);
        Assert.True(wrong.Count == 0, string.Join('\n', wrong));
    }
}
