using System.Collections;
using System.Diagnostics;
using Velmora.Desktop;
using Velmora.Engine;
using Velmora.Game;

namespace Velmora.Bench;

/// <summary>
/// The whole program with its local server: the first start of a new player, and the next one, which leads to the harbour by itself.
/// </summary>
static class Start
{
    const string folder = "VELMORA_ARRIVAL";

    [Bench("start", "starting the program, the first time and the next", Budget = true)]
    internal static void Measure()
    {
        var data = Directory.CreateTempSubdirectory("velmora-bench").FullName;
        try
        {
            var first = Arrive(data);
            Figure.AtMost("start to the first picture", first["picture"], 1, "s");
            Figure.AtMost("start to the login screen", first["login"], 2, "s");
            var next = Arrive(data);
            Figure.AtMost("start to the harbour", next["harbour"], 4, "s");
            Figure.AtMost("memory in the harbour", next["memory"], 350, "MB");
        }
        finally { Directory.Delete(data, recursive: true); }
    }

    /// <summary>Starts a process that has compiled nothing yet, and reads when it was where.</summary>
    static Dictionary<string, double> Arrive(string data)
    {
        var start = new ProcessStartInfo("dotnet", [Path.Combine(AppContext.BaseDirectory, "Bench.dll"), "arrival"])
        {
            RedirectStandardOutput = true, Environment = { [folder] = data },
        };
        using var game = Process.Start(start)!;
        var told = new Dictionary<string, double>();
        while (game.StandardOutput.ReadLine() is { } line)
            if (line.Split(" = ") is [var place, var number])
                told[place] = double.Parse(number, System.Globalization.CultureInfo.InvariantCulture);
        game.WaitForExit();
        return told;
    }

    [Bench("arrival")]
    internal static void Go()
    {
        if (Environment.GetEnvironmentVariable(folder) is not { Length: > 0 } data)
        {
            Console.WriteLine("  is a part of ./bench start");
            return;
        }
        Journal.Output = _ => { };
        DialogManager.Silent = true;
        var options = new Options { Data = data, Offscreen = true };
        var known = File.Exists(Path.Combine(data, "settings.json"));
        using var world = Desktop.Program.Make(options);
        using var server = LocalServer.Start(Path.Combine(data, "server"), world.Platform.Folders.BuiltIn);
        using var window = new Window(world, "Bench", offscreen: true);
        var ports = server.Ports();
        Endpoints.Write(data, $"127.0.0.1:{ports.Int("web")}", ports.Int("platform"));
        world.Scenes.Load("sdk");
        Openings.Step(world, world.Run(Way()));
        world.Quit();

        IEnumerator Way()
        {
            yield return null;
            yield return Wait.EndOfFrame;
            Tell("picture", Age);
            if (!known)
            {
                yield return Hand.See("GrpAccount/BtnLogin");
                yield return Wait.EndOfFrame;
                Tell("login", Age);
                yield return Openings.Begin();
                yield break;
            }
            yield return Hand.See("MainCityUIScreen/Dock");
            yield return Wait.EndOfFrame;
            Tell("harbour", Age);
            // What only the way there needed is given back by then.
            yield return Wait.Seconds(15);
            Tell("memory", Environment.WorkingSet / 1048576d);
        }
    }

    static double Age => (DateTime.Now - Process.GetCurrentProcess().StartTime).TotalSeconds;
    static void Tell(string place, double number) =>
        Console.WriteLine(string.Create(System.Globalization.CultureInfo.InvariantCulture, $"{place} = {number:0.00}"));
}
