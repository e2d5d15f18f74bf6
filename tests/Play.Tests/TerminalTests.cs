using System.Diagnostics;
using Xunit;

namespace Velmora.Tests;

public sealed class TerminalTests : Playing
{
    Process Start(params string[] more) => Process.Start(new ProcessStartInfo("dotnet",
        [Path.Combine(AppContext.BaseDirectory, "Velmora.dll"), "--offscreen", "--data", Path.Combine(Kept, "other"), .. more])
        { RedirectStandardError = true })!;

    /// <summary>Each would write over the other's guest, also on a server of somebody else's.</summary>
    [Fact]
    public void ASecondGameLeavesTheFolderToTheFirst()
    {
        string[] elsewhere = ["--server", "127.0.0.1:1"];
        using var first = Start(elsewhere);
        try
        {
            first.StandardError.ReadLine();
            using var second = Start([.. elsewhere, "--frames", "1"]);
            Assert.Contains("already using", second.StandardError.ReadToEnd());
            second.WaitForExit();
            Assert.Equal(2, second.ExitCode);
        }
        finally
        {
            first.Kill();
            first.WaitForExit();
        }
    }

    [Fact]
    public void AServerThatDoesNotRunIsNamed()
    {
        using var game = Start("--server", "127.0.0.1:1");
        var said = "";
        while (game.StandardError.ReadLine() is { } line && !line.Contains("No word from the harbour")) said += line;
        game.Kill();
        game.WaitForExit();
        Assert.Contains("doesn't answer: http://127.0.0.1:1/", said);
    }

    [Fact]
    public void AGameEndsInOrderWhenItsTerminalIsClosed()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "It has no such signal");
        using var game = Start();
        while (game.StandardError.ReadLine() is { } line && !line.Contains("SendAuth")) { }
        // Its shell tells it, and so does the system.
        for (var i = 0; i < 2; i++) Process.Start("kill", ["-HUP", $"{game.Id}"]).WaitForExit();
        game.StandardError.ReadToEnd();
        game.WaitForExit();
        Assert.Equal(0, game.ExitCode);
    }
}
