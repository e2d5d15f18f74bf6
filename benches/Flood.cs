using System.Diagnostics;
using Velmora.Desktop;
using Velmora.Engine;
using Velmora.Server;
using Velmora.Tables;
using Velmora.Tests;

namespace Velmora.Bench;

/// <summary>Some ask for the dearest list there is, again and again, or guess passwords, and others want to play.</summary>
static class Flood
{
    const int flooders = 5, guessers = 50, batch = 50, calls = 100;

    [Bench("flood", "how long a call waits while others flood the server", Budget = true)]
    internal static void Run()
    {
        var data = Directory.CreateTempSubdirectory("flood").FullName;
        using (var services = new Services(data, Path.Combine(Options.Checkout!, "built"), level: 40))
        {
            Sailor Come(string name)
            {
                Sailor.Account(services.Ports, "regist", name, "red sails");
                var sailor = new Sailor(services.Ports);
                sailor.Login(name);
                return sailor;
            }
            using var mira = Come("mira");
            void Wait(string what, Action other, int others)
            {
                var over = false;
                var threads = Enumerable.Range(0, others)
                    .Select(_ => new Thread(() => { while (!Volatile.Read(ref over)) other(); })).ToArray();
                foreach (var thread in threads) thread.Start();
                Thread.Sleep(1000);
                var waits = Enumerable.Range(0, calls).Select(_ =>
                {
                    var began = Stopwatch.GetTimestamp();
                    mira.Call("stamina_status");
                    return Stopwatch.GetElapsedTime(began).TotalMilliseconds;
                }).Order().ToArray();
                Volatile.Write(ref over, true);
                foreach (var thread in threads) thread.Join();
                Figure.AtMost($"a call while {others} {what}, 95 of 100", waits[calls * 95 / 100], 100, "ms");
            }
            var number = 0;
            using var flooder = new ThreadLocal<Sailor>(() => Come($"flood{Interlocked.Increment(ref number)}"), trackAllValues: true);
            Wait("flood", () =>
            {
                for (var i = 0; i < batch; i++) flooder.Value!.Send("rank_of_char_team_fellow", [1, 50]);
                flooder.Value!.Call("heart_beat");
            }, flooders);
            // Each of these has to be fought eight times before nobody believes it.
            var sea = services.Look(game => game.Design.Tables.Rows<YuanZhengSceneInfoTable>()
                .First(row => game.Design.Tables.GetYuanZhengCalendarInfoTable(row.id)?.data[ServerTime.Weekday] is not null)
                .data.Values.First().SceneID);
            var refused = 0;
            Wait("report what they can't have won", () =>
            {
                var player = flooder.Value!.Record.Long("id");
                var crew = services.Look(game =>
                {
                    var (role, weak) = (game.Store[$"players/{player}"], MadeUp.Role(game.Design.Tables, -1, 1, 3));
                    foreach (var what in (string[])["heroes", "equipment", "teams", "gems"]) role[what] = weak[what].Copy();
                    role.Remove("expedition");
                    return JsonValue.ListOf(role["heroes"].Select(hero => hero[0].Copy()));
                });
                var begun = flooder.Value.Call("enter_scene_yuanzheng", [18, sea, sea * 100 + 1, crew]);
                var ended = flooder.Value.Call("end_scene_yuanzheng", [18, sea, sea * 100 + 1, 1, 0, [0, 0, 0, 0, 0],
                    begun[1].Text(0), JsonValue.Null, JsonValue.ListOf(crew.Select(hero => JsonValue.List(hero.Copy(), 1_000_000))), 0]);
                if (ended.Int(0) == 0 && ended[1].Int(0) == 0) Interlocked.Increment(ref refused);
            }, flooders);
            Console.WriteLine($"  {refused} of their victories were refused");
            foreach (var sailor in flooder.Values) sailor.Dispose();
            Wait("guess passwords", () => Sailor.Account(services.Ports, "login", "mira", "a guess"), guessers);
        }
        Directory.Delete(data, recursive: true);
    }
}
