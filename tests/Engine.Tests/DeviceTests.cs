using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.ExceptionServices;
using Velmora.Engine;
using Xunit;

namespace Velmora.Tests;

public sealed class DeviceTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("velmora").FullName;
    public void Dispose() => Directory.Delete(folder, recursive: true);

    // This program, started with a file in this variable, writes settings until it is killed.
    const string victim = "VELMORA_TEST_WRITES";

    [ModuleInitializer]
    internal static void WriteUntilKilled()
    {
        if (Environment.GetEnvironmentVariable(victim) is not { } file) return;
        var settings = new Preferences(file);
        for (var i = 0; ; i++)
        {
            var text = new string((char)('a' + i % 26), 50_000);
            settings.Set("first", text);
            settings.Set("last", text);
            settings.Save();
            if (i == 0) Console.WriteLine("started");
        }
    }

    [Fact]
    public void KillingAWriterLeavesOldOrNewSettings()
    {
        var file = Path.Combine(folder, "settings.json");
        var program = Path.Combine(AppContext.BaseDirectory, "Engine.Tests" + (OperatingSystem.IsWindows() ? ".exe" : ""));
        for (var round = 0; round < 12; round++)
        {
            using var writer = Process.Start(new ProcessStartInfo(program)
            {
                RedirectStandardOutput = true, Environment = { [victim] = file },
            })!;
            writer.StandardOutput.ReadLine();
            Thread.Sleep(round * 3);
            writer.Kill();
            writer.WaitForExit();
            var stored = JsonText.Read(File.ReadAllText(file), file);
            Assert.Equal(stored.Text("first"), stored.Text("last"));
        }
    }

    static class ReadOnce { internal static readonly JsonValue Codes = JsonText.Read("{ 5 }", "gifts.json"); }

    [Fact]
    public void ASlipInAFileThatIsReadOnceIsNamed()
    {
        Entry? said = null;
        Journal.Output = entry => said = entry;
        try { _ = ReadOnce.Codes; }
        catch (TypeInitializationException problem) { Journal.Exception(problem, "login"); }
        Assert.StartsWith("login: JsonException: gifts.json line 1, column 3", said!.Text);
        // Who read it, and who wanted it.
        Assert.Contains(nameof(JsonText), said.Trace);
        Assert.Contains(nameof(ASlipInAFileThatIsReadOnceIsNamed), said.Trace);
    }

    [Fact]
    public void DamagedSettingsAreNamedAndReplaced()
    {
        var file = Path.Combine(folder, "settings.json");
        File.WriteAllText(file, "{\"volume\": 5");
        var said = new List<string>();
        Journal.Output = entry => said.Add(entry.Text);
        var settings = new Preferences(file);
        Assert.Contains(said, text => text.Contains(file) && text.Contains("line 1"));
        settings.Set("volume", 7);
        Assert.True(settings.Save());
        Assert.Equal((7, "none"), (new Preferences(file).Get("volume", 0), new Preferences(file).Get("volume", "none")));

        // Where there has been a state before, it goes on: the name of a guest is kept nowhere else.
        settings.Set("volume", 8);
        Assert.True(settings.Save());
        File.WriteAllText(file, "{\"volume\": 8");
        Assert.Equal(7, new Preferences(file).Get("volume", 0));
    }

    /// <summary>Older versions have cut a text there.</summary>
    [Theory]
    [InlineData("""\ude18\ud83d\ude18""", "\ufffd😘")]
    [InlineData("""\ud83d\ude18\ud83d\n""", "😘\ufffd\n")]
    [InlineData("""\\ud83d is \ud83d""", "\\ud83d is \ufffd")]
    public void HalfAnEmojiCostsNothingElse(string written, string text)
    {
        var file = Path.Combine(folder, "role.json");
        File.WriteAllText(file, $$"""{"said":"{{written}}"}""");
        Assert.Equal(text, KeptFile.Read(file, out _).Text("said"));
    }

    /// <summary>A virus scanner or a backup looks at the settings. This one lets go as soon as it has been in the way.</summary>
    [Fact]
    public void WhatAnotherProgramHoldsForAMomentIsWaitedFor()
    {
        var file = Path.Combine(folder, "settings.json");
        File.WriteAllText(file, "{\"volume\": 7}");
        FileStream Hold() => new(file, FileMode.Open, FileAccess.Read, FileShare.None);
        var held = Hold();
        void LetGo(object? sender, FirstChanceExceptionEventArgs refused) => held.Dispose();
        AppDomain.CurrentDomain.FirstChanceException += LetGo;
        try
        {
            var settings = new Preferences(file);
            Assert.Equal(7, settings.Get("volume", 0));
            settings.Set("volume", 8);
            held = Hold();
            Assert.True(settings.Save());
        }
        finally { AppDomain.CurrentDomain.FirstChanceException -= LetGo; }
        // Whoever holds them for longer costs nobody his settings.
        using (Hold()) Assert.Throws<IOException>(() => new Preferences(file));
        Assert.Equal(8, new Preferences(file).Get("volume", 0));
    }

    [Theory]
    [InlineData("a/b.bin", true), InlineData("../b.bin", false), InlineData("a/../../b.bin", false), InlineData("/etc/passwd",
        false), InlineData("..\\b", false), InlineData("", false)]
    public void NamesStayInTheirFolder(string name, bool inside) => Assert.Equal(inside, Disk.Inside(folder, name) is not null);
}
