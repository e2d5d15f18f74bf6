using System.Diagnostics;
using System.Text;
using Velmora.Engine;

namespace Velmora.Desktop;

/// <summary>Tells the player why there is no local server, and what he can do.</summary>
sealed class LocalServerException(string why)
    : Exception($"The local server does not start: {why}. With --server HOST:PORT the game uses another one.");

/// <summary>
/// The server that comes with the game, as a process of its own. It takes free ports on loopback, says in its first line which,
/// <c>{"web": 1234, "platform": 2345}</c>, or why it can't, and ends with its input, so that it never outlives the game.
/// </summary>
sealed class LocalServer : IDisposable
{
    /// <summary>
    /// Seconds that it gets to open its ports. One that ends is noticed at once; on a busy machine the others only need longer.
    /// </summary>
    const int patience = 120;

    /// <summary>One that ends sooner than this has not really worked.</summary>
    static readonly TimeSpan brief = TimeSpan.FromSeconds(10);
    const int trials = 3;

    readonly ProcessStartInfo start;
    readonly TaskCompletionSource<string?> first = new();
    readonly Lock changing = new();
    Process process;
    bool ended;

    LocalServer(ProcessStartInfo start)
    {
        this.start = start;
        process = Begin();
        _ = Listen();
    }

    Process Begin() => Process.Start(start) ?? throw new InvalidOperationException("no process");

    // After the first line, what it says is for developers. One that has died is started again, at the same ports.
    async Task Listen()
    {
        var line = await process.StandardOutput.ReadLineAsync();
        first.SetResult(line);
        if (line is null || !JsonText.TryRead(line, out var ports)) return;
        foreach (var (service, port) in ports.Pairs) { start.ArgumentList.Add("--" + service); start.ArgumentList.Add($"{port.Int()}"); }
        for (var left = trials; left > 0; left--)
        {
            var begun = Stopwatch.GetTimestamp();
            while (await process.StandardOutput.ReadLineAsync() is { } news)
            {
                if (news.Length > 0) Journal.Info("server: " + news);
                Said = news;
            }
            if (Stopwatch.GetElapsedTime(begun) > brief) left = trials + 1;
            lock (changing)
            {
                if (ended) return;
                Journal.Warn("The local server has ended. It is started again.");
                process.Dispose();
                process = Begin();
            }
        }
    }

    /// <param name="data">Where it keeps its accounts.</param>
    /// <param name="content">The built packages, which it offers as updates.</param>
    /// <param name="level">For trials: captains have grown to it.</param>
    /// <param name="ahead">For trials: how far its clock is set forward.</param>
    /// <param name="masters">The account that may give the orders of game masters.</param>
    public static LocalServer Start(string data, string content, int level = 0, TimeSpan ahead = default, string masters = "")
    {
        var program = Path.Combine(AppContext.BaseDirectory, "Server");
        // It runs on the same .NET as the game, which may come with it or be in nobody's path.
        string[] run = Environment.ProcessPath is { } own && Path.GetFileNameWithoutExtension(own) == "dotnet" ? [own, program + ".dll"]
            : [OperatingSystem.IsWindows() ? program + ".exe" : program];
        var start = new ProcessStartInfo(run[0], [.. run[1..], "--data", data, "--content", content, "--level", $"{level}", "--ahead",
            $"{(long)ahead.TotalSeconds}", "--masters", masters])
            {
                RedirectStandardInput = true, RedirectStandardOutput = true, StandardOutputEncoding = Encoding.UTF8, CreateNoWindow = true,
            };
        try { return new(start); }
        catch (System.ComponentModel.Win32Exception problem) { throw new LocalServerException(problem.Message); }
    }

    /// <summary>The ports, by service.</summary>
    public JsonValue Ports()
    {
        var text = first.Task.Wait(TimeSpan.FromSeconds(patience)) ? first.Task.Result
            : throw new LocalServerException($"it has not answered within {patience} seconds");
        if (text is null || !JsonText.TryRead(text, out var ports) || ports["web"].Kind != JsonKind.Int)
            throw new LocalServerException(text is null ? "it has ended at once" : text.TrimEnd('.'));
        return ports;
    }

    /// <summary>Its last line, for tests that have asked it something.</summary>
    internal volatile string Said = "";

    /// <summary>Its process, for tests of what happens when it dies.</summary>
    internal Process Process { get { lock (changing) return process; } }

    public void Dispose()
    {
        lock (changing) ended = true;
        try
        {
            process.StandardInput.Close();
            if (!process.WaitForExit(2000)) process.Kill();
            // Only one that is gone leaves its folder to the next.
            process.WaitForExit();
        }
        catch (Exception problem) when (problem is IOException or InvalidOperationException) { } // It had ended before.
        process.Dispose();
    }
}
