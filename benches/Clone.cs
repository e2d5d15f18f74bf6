using System.Diagnostics;
using Velmora.Engine;

namespace Velmora.Bench;

/// <summary>What somebody waits for who has just cloned the game: nothing is built, and no package was ever fetched.</summary>
static class Clone
{
    const double seconds = 35, gigabytes = 1;

    [Bench("clone", "a fresh clone with empty package folders, from ./play to the first picture; keeps all cores busy", Budget = true)]
    internal static void Measure()
    {
        var folder = Directory.CreateTempSubdirectory("velmora-clone").FullName;
        var (home, clone) = (Path.Combine(folder, "home"), Path.Combine(folder, "velmora"));
        try
        {
            Directory.CreateDirectory(home);
            Run("git", "clone", "--quiet", "--no-local", Checkout(), clone).WaitForExit();
            var clock = Stopwatch.StartNew();
            using var game = Start(clone, home);
            var most = 0L;
            while (!game.WaitForExit(200)) most = Math.Max(most, Builder(clone));
            var taken = clock.Elapsed.TotalSeconds;
            if (game.ExitCode != 0) { Console.WriteLine($"  The clone did not start: {game.ExitCode}"); return; }
            Figure.AtMost("fresh clone to the first picture", taken, seconds, "s");
            Figure.AtMost("memory of the builder meanwhile", most / 1048576d, gigabytes, "GB");
        }
        finally { Directory.Delete(folder, recursive: true); }
    }

    static Process Start(string clone, string home)
    {
        var start = new ProcessStartInfo(Path.Combine(clone, "play"),
            ["--offscreen", "--frames", "1", "--data", Path.Combine(home, "data")])
        {
            WorkingDirectory = clone, RedirectStandardOutput = true,
        };
        // What this process was built and started with is not what somebody new has.
        foreach (var name in start.Environment.Keys.Where(name => name.StartsWith("MSBUILD") || name.StartsWith("VELMORA")).ToArray())
            start.Environment.Remove(name);
        foreach (var name in (string[])["HOME", "DOTNET_CLI_HOME"]) start.Environment[name] = home;
        start.Environment["NUGET_PACKAGES"] = Path.Combine(home, "packages");
        start.Environment["npm_config_cache"] = Path.Combine(home, "npm");
        var game = Process.Start(start)!;
        game.BeginOutputReadLine();
        return game;
    }

    static string Checkout()
    {
        var at = AppContext.BaseDirectory;
        while (!File.Exists(Path.Combine(at, "Velmora.slnx"))) at = Path.GetDirectoryName(at)!;
        return at;
    }

    static Process Run(string program, params string[] arguments) => Process.Start(program, arguments);

    /// <summary>Kilobytes that the clone's builder has held at most; 0 when it isn't at work.</summary>
    static long Builder(string clone)
    {
        if (!OperatingSystem.IsLinux()) return 0;
        foreach (var folder in Directory.GetDirectories("/proc").Where(name => char.IsAsciiDigit(Path.GetFileName(name)[0])))
            try
            {
                if (!File.ReadAllText($"{folder}/cmdline").Contains($"{clone}/src/ContentBuilder/bin")) continue;
                var line = File.ReadLines($"{folder}/status").First(line => line.StartsWith("VmHWM:", StringComparison.Ordinal));
                return long.Parse(line.Split(' ', StringSplitOptions.RemoveEmptyEntries)[1]);
            }
            catch (Exception gone) when (gone is IOException or UnauthorizedAccessException or InvalidOperationException) { }
        return 0;
    }
}
