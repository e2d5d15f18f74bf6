using System.Diagnostics;
using Velmora.Desktop;
using Velmora.Server;
using Velmora.Tests;

namespace Velmora.Bench;

/// <summary>Somebody asks for the longest list there is, again and again, and others want to play.</summary>
static class Flood
{
    const int flooders = 5, batch = 50, calls = 100;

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
            var over = false;
            var others = Enumerable.Range(0, flooders).Select(number => new Thread(() =>
            {
                using var other = Come($"flood{number}");
                while (!Volatile.Read(ref over))
                {
                    for (var i = 0; i < batch; i++) other.Send("rank_of_char_might_history", [1, 50]);
                    other.Call("heart_beat");
                }
            })).ToArray();
            foreach (var other in others) other.Start();
            Thread.Sleep(1000);
            var waits = Enumerable.Range(0, calls).Select(_ =>
            {
                var began = Stopwatch.GetTimestamp();
                mira.Call("stamina_status");
                return Stopwatch.GetElapsedTime(began).TotalMilliseconds;
            }).Order().ToArray();
            Volatile.Write(ref over, true);
            foreach (var other in others) other.Join();
            Figure.AtMost($"a call while {flooders} others flood, 95 of 100", waits[calls * 95 / 100], 100, "ms");
        }
        Directory.Delete(data, recursive: true);
    }
}
