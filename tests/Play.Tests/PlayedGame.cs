using System.Collections;
using Velmora.Desktop;
using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

/// <summary>The client with its world, which steps play as a player would.</summary>
sealed class PlayedGame
{
    /// <summary>Seconds on the game's clock, which stands still while a busy machine does other things.</summary>
    public const double Patience = 900;

    readonly Options options;
    readonly Haste haste;

    public World World { get; }

    public PlayedGame(Options options)
    {
        this.options = options;
        Assert.True(File.Exists(Path.Combine(Options.Checkout!, "built", "server.key")), "There is no built content; ./test makes it");
        DialogManager.Silent = true;
        MemoryUtil.Compacts = false;
        World = Program.Make(options);
        // What holds aboard needn't be read to him in each test.
        World.Platform.Preferences.Set("AgreeProtocal", 1);
        haste = new(World);
    }

    /// <param name="ports">Where it finds the services.</param>
    public void Begin(JsonValue ports)
    {
        Endpoints.Write(options.Data, $"127.0.0.1:{ports.Int("web")}", ports.Int("platform"));
        World.Scenes.Load("sdk");
    }

    /// <summary>A frame of a game that hurries on, but not ahead of its server.</summary>
    public void Frame() => haste.Step();

    /// <summary>From the first scene to the main city, with a new account.</summary>
    public static IEnumerator Join(string name)
    {
        yield return Hand.Write("GrpAccount/InpName", name);
        yield return Hand.Write("GrpAccount/InpPassword", "red sails");
        yield return Hand.Tap("GrpAccount/BtnCreate");
        yield return Hand.Tap("BtnSail");
        yield return Hand.Write("CaptainNameUIPage/GrpFrame/InpName", name);
        yield return Hand.Tap("CaptainNameUIPage/GrpFrame/BtnOK");
        yield return Hand.See("MainCityUIScreen/Dock");
    }

    public static string Missed => $"Never happened. Last sought: {Hand.Sought}. On screen: "
        + string.Join(", ", UIManager.Instance.UIRoot.Children.Where(child => child.IsActive));

    public void End()
    {
        GameMgr.Instance?.QuitGame();
        Assert.True(Session.IsOver);
        // What is still being loaded would fail without its world, in the midst of the next test.
        SpinWait.SpinUntil(() => !Operation.AnyAtWork, TimeSpan.FromMinutes(1));
        World.Dispose();
        Statics.PutBack();
    }
}

/// <summary>What a game has logged since it is listened to.</summary>
sealed class Log
{
    readonly List<string> written = [];

    /// <param name="failures">Gets what was wrong, and where.</param>
    public Log(List<string> failures) => Journal.Output = entry =>
    {
        lock (written) written.Add(entry.Text);
        if (entry.Severity == Severity.Exception) lock (failures)
            failures.Add(string.Join('\n', $"{entry.Text}\n{entry.Trace}".Split('\n').Take(5)));
    };

    public string Last { get { lock (written) return string.Join('\n', written.TakeLast(15)); } }
}
