using System.Net;
using System.Net.Sockets;
using System.Runtime.InteropServices;
using Velmora.Engine;
using Velmora.Tables;
using Velmora.Wire;

namespace Velmora.Server;

/// <summary>
/// The local server as a program. Its first line tells the ports as JSON, or why there are none; it ends when its input is closed, so
/// it never outlives the game that started it.
/// </summary>
static class Program
{
    const string usage =
        "usage: Server --data FOLDER --content FOLDER [--web PORT] [--platform PORT] [--game PORT]   (without a port, any free one)\n"
        + "For trials: [--level N] captains have grown to it   [--ahead SECONDS] the server's clock is set forward   "
        + "[--masters NAME,…] accounts that may give the orders of game masters";

    static int Main(string[] arguments)
    {
        // On Windows it would speak in the letters of old consoles, and the game would tell the player of a folder that he doesn't have.
        if (Console.IsOutputRedirected) Console.SetOut(new StreamWriter(Console.OpenStandardOutput()) { AutoFlush = true });
        var options = new Dictionary<string, string>
        {
            ["--data"] = "", ["--content"] = "", ["--web"] = "0", ["--platform"] = "0", ["--game"] = "0", ["--level"] = "0",
            ["--ahead"] = "0", ["--masters"] = "",
        };
        for (var i = 0; i < arguments.Length; i += 2)
        {
            if (!options.ContainsKey(arguments[i]) || i + 1 == arguments.Length) return Fail(usage);
            options[arguments[i]] = arguments[i + 1];
        }
        int Port(string option) => int.TryParse(options[option], out var port) && port is >= 0 and <= IPEndPoint.MaxPort ? port : -1;
        if (options["--data"] == "" || options["--content"] == "" || Port("--web") < 0 || Port("--platform") < 0
            || Port("--game") < 0) return Fail(usage);
        if (!int.TryParse(options["--level"], out var level) || !long.TryParse(options["--ahead"], out var ahead)) return Fail(usage);
        // From another folder than that of README.md it would begin an empty harbour, into which nobody gets.
        if (!File.Exists(Path.Combine(options["--content"], Mapping.Tables)))
            return Fail($"There is no built content in {Path.GetFullPath(options["--content"])}. "
                + "Start the server in the folder of README.md, after ./play --help.");
        // Whoever is told the next day that something went wrong looks for when it was. What the client's models say here has its time.
        var log = Journal.Output;
        Journal.Output = entry =>
            log(entry.Text.StartsWith('[') ? entry : entry with { Text = $"[ {DateTimeOffset.Now:M-d HH:mm:ss.fff} ]{entry.Text}" });
        ServerTime.Ahead = TimeSpan.FromSeconds(ahead);
        // Ctrl+C in the terminal of a game reaches both of them, and so does its end. The game goes first, and its server with it.
        PosixSignalRegistration? Outlast(PosixSignal signal) =>
            Console.IsInputRedirected ? PosixSignalRegistration.Create(signal, context => context.Cancel = true) : null;
        using var interrupted = Outlast(PosixSignal.SIGINT);
        using var left = Outlast(PosixSignal.SIGHUP);

        try
        {
            using var services = new Services(options["--data"], options["--content"], Port("--web"), Port("--platform"), Port("--game"),
                level, options["--masters"].Split(',', StringSplitOptions.RemoveEmptyEntries));
            Console.WriteLine(services.Ports);
            // For trials: a number of seconds sets the clock forward while everybody plays on, and is said again once that is so.
            while (Console.ReadLine() is { } line) if (long.TryParse(line, out ahead))
            {
                ServerTime.Ahead = TimeSpan.FromSeconds(ahead);
                Console.WriteLine(ahead);
            }
            return 0;
        }
        catch (Exception problem) when (problem is SocketException or HttpListenerException)
        {
            return Fail($"A port cannot be opened: {problem.Message}. Choose another one with --web, --platform or --game.");
        }
        catch (Exception problem) when (problem is IOException or UnauthorizedAccessException or JsonException or TableException)
        {
            return Fail(problem.Message);
        }
    }

    // In the first line, which the game reads and tells the player.
    static int Fail(string problem)
    {
        Console.WriteLine(problem);
        return 2;
    }
}
