using System.Diagnostics;
using Velmora.Engine;

namespace Velmora.Desktop;

/// <summary>
/// The server that comes with the game, as a process of its own. It takes free ports on loopback, says in its first line which,
/// <c>{"web": 1234, "platform": 2345}</c>, and ends with its input, so that it never outlives the game.
/// </summary>
sealed class LocalServer : IDisposable
{
    /// <summary>Seconds that it gets to open its ports.</summary>
    const int patience = 15;

    readonly Process process;
    readonly TaskCompletionSource<string?> first = new();

    LocalServer(Process process)
    {
        this.process = process;
        _ = Listen();
    }

    // After the first line, what it says is for developers.
    async Task Listen()
    {
        first.SetResult(await process.StandardOutput.ReadLineAsync());
        while (await process.StandardOutput.ReadLineAsync() is { } news) if (news.Length > 0) Journal.Info("server: " + news);
    }

    /// <param name="data">Where it keeps its accounts.</param>
    /// <param name="content">The built packages, which it offers as updates.</param>
    /// <param name="level">For trials: captains have grown to it.</param>
    /// <param name="ahead">For trials: how far its clock is set forward.</param>
    public static LocalServer Start(string data, string content, int level = 0, TimeSpan ahead = default)
    {
        var program = Path.Combine(AppContext.BaseDirectory, "Server.dll");
        var host = Environment.ProcessPath is { } own && Path.GetFileNameWithoutExtension(own) == "dotnet" ? own : "dotnet";
        var start = new ProcessStartInfo(host, [program, "--data", data, "--content", content, "--level", $"{level}", "--ahead", $"{(long)ahead.TotalSeconds}"]) { RedirectStandardInput = true, RedirectStandardOutput = true };
        return new(Process.Start(start) ?? throw new InvalidOperationException("no process"));
    }

    /// <summary>The ports, by service. Fails with a message for the player.</summary>
    public JsonValue Ports()
    {
        var text = first.Task.Wait(TimeSpan.FromSeconds(patience)) ? first.Task.Result : throw new InvalidOperationException($"it has not answered within {patience} seconds");
        if (text is null || !JsonText.TryRead(text, out var ports) || ports["web"].Kind != JsonKind.Int) throw new InvalidOperationException(text is null ? "it has ended at once" : $"it said \"{text}\"");
        return ports;
    }

    public void Dispose()
    {
        try
        {
            process.StandardInput.Close();
            if (!process.WaitForExit(2000)) process.Kill();
        }
        catch (Exception problem) when (problem is IOException or InvalidOperationException) { } // It had ended before.
        process.Dispose();
    }
}
