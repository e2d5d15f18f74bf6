using System.Diagnostics;
using Xunit;

namespace Velmora.Tests;

public sealed class TerminalTests : Playing
{
    [Fact]
    public void AGameEndsInOrderWhenItsTerminalIsClosed()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "It has no such signal");
        using var game = Process.Start(new ProcessStartInfo("dotnet",
            [Path.Combine(AppContext.BaseDirectory, "Velmora.dll"), "--offscreen", "--data", Path.Combine(Kept, "other")])
            { RedirectStandardError = true })!;
        while (game.StandardError.ReadLine() is { } line && !line.Contains("SendAuth")) { }
        // Its shell tells it, and so does the system.
        for (var i = 0; i < 2; i++) Process.Start("kill", ["-HUP", $"{game.Id}"]).WaitForExit();
        game.StandardError.ReadToEnd();
        game.WaitForExit();
        Assert.Equal(0, game.ExitCode);
    }
}
