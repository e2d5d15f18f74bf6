using System.Diagnostics;

namespace Velmora.Bench;

/// <summary>The whole program, started as a player would, with its local server and an empty folder for its data.</summary>
static class Start
{
    // The tour looks at the login screen for a second before it says that it is there.
    const double look = 1;

    [Bench("start")]
    internal static void Measure()
    {
        var program = Path.GetFullPath(Path.Combine(AppContext.BaseDirectory, "../../../../src/Desktop/bin/Debug/net10.0/Velmora.dll"));
        if (!File.Exists(program)) { Console.WriteLine("  run ./play --help once: the game has not been built"); return; }
        var folder = Directory.CreateTempSubdirectory("velmora-bench").FullName;
        try
        {
            var began = Stopwatch.GetTimestamp();
            using var game = Process.Start(new ProcessStartInfo("dotnet", [program, "--offscreen", "--data", folder, "--tour", folder]) { RedirectStandardOutput = true, RedirectStandardError = true })!;
            game.ErrorDataReceived += (_, _) => { };
            game.BeginErrorReadLine();
            while (game.StandardOutput.ReadLine() is { } line)
            {
                if (line.Contains(" login ")) Figure.AtMost("start to the login screen, server included", Stopwatch.GetElapsedTime(began).TotalSeconds - look, 3, "s");
                if (!line.Contains(" city ")) continue;
                game.Refresh();
                Figure.AtMost("memory in the main city", game.WorkingSet64 / 1048576d, 350, "MB");
                break;
            }
            game.Kill(entireProcessTree: true);
            game.WaitForExit();
        }
        finally { Directory.Delete(folder, recursive: true); }
    }
}
