using System.Collections;
using Velmora.Desktop;
using Velmora.Engine;
using Velmora.Game;
using Xunit;

// The world belongs to the process.
[assembly: Xunit.v3.Parallelization(Mode = Xunit.Sdk.ParallelMode.None)]

namespace Velmora.Tests;

/// <summary>
/// The whole game without a window, with its real content, against a local server of its own. Steps play it as a player would:
/// <c>Play(Hand.Tap("Dock/GrpButton/BtnBag"), Hand.See("InventoryUIPage"))</c>. Whatever is logged as a failure fails the test.
/// </summary>
public abstract class Playing : IDisposable
{
    readonly Action<Entry> output = Journal.Output;
    readonly List<string> written = [];
    readonly Options options = new() { Data = Directory.CreateTempSubdirectory("velmora").FullName };
    LocalServer server = null!;
    Haste haste = null!;

    protected World World { get; private set; } = null!;
    /// <summary>Where the local server keeps what it knows.</summary>
    protected string Kept => Path.Combine(options.Data, "server");
    protected static LocalPlayerInfoData Player => GameMgr.Player;
    /// <summary>Exceptions that were logged: what was wrong, and where.</summary>
    protected List<string> Failures { get; } = [];

    /// <summary>How far the server's clock is set forward; counts from the next <see cref="Start"/> on.</summary>
    protected TimeSpan Ahead
    {
        get => options.Ahead;
        set
        {
            Assert.True(value >= options.Ahead, "Time would go back. Another day comes with Ahead += TimeSpan.FromDays(1)");
            options.Ahead = value;
        }
    }

    /// <param name="level">The captain has grown to it.</param>
    /// <param name="workshop">It is played by those who make the game.</param>
    /// <param name="ahead">To another date than that of all tests: <c>ServerTime.Until(Noon.Date.AddDays(2))</c>.</param>
    protected Playing(int level = 0, TimeSpan? ahead = null, bool workshop = false)
    {
        if (IsPlayedElsewhere()) Assert.Skip("Another process plays it");
        (options.Level, options.Ahead, options.Workshop) = (level, ahead ?? Noon.Away, workshop);
        Journal.Output = entry =>
        {
            lock (written) written.Add(entry.Text);
            if (entry.Severity == Severity.Exception) lock (written)
                Failures.Add(string.Join('\n', $"{entry.Text}\n{entry.Trace}".Split('\n').Take(5)));
        };
        Start();
    }

    /// <summary>Several processes go through the same list, and each plays what nobody has begun: whoever makes the file has it.</summary>
    static bool IsPlayedElsewhere()
    {
        if (Environment.GetEnvironmentVariable("VELMORA_SHARES") is not { Length: > 0 } folder) return false;
        var mine = Path.Combine(folder, TestContext.Current.Test!.UniqueID);
        try
        {
            new FileStream(mine, FileMode.CreateNew).Dispose();
            return false;
        }
        catch (IOException) when (File.Exists(mine)) { return true; }
    }

    /// <summary>Starts game and server as ./play does.</summary>
    protected void Start()
    {
        Assert.True(File.Exists(Path.Combine(Options.Checkout!, "built", "server.key")), "There is no built content; ./test makes it");
        DialogManager.Silent = true;
        World = Program.Make(options);
        // What holds aboard needn't be read to him in each test.
        World.Platform.Preferences.Set("AgreeProtocal", 1);
        haste = new(World);
        server = LocalServer.Start(Path.Combine(options.Data, "server"), World.Platform.Folders.BuiltIn, options.Level,
            options.Ahead, Workshop.Master);
        var ports = Reach(server.Ports());
        Endpoints.Write(options.Data, $"127.0.0.1:{ports.Int("web")}", ports.Int("platform"));
        World.Scenes.Load("sdk");
    }

    /// <summary>The ports at which the game looks for the services.</summary>
    protected virtual JsonValue Reach(JsonValue ports) => ports;

    /// <summary>Somebody else comes into the same harbour.</summary>
    private protected Sailor Meet(string name)
    {
        Sailor.Account(server.Ports(), "regist", name, "red sails");
        var sailor = new Sailor(server.Ports());
        sailor.Login(name, harbour: (int)(Player.ID / 100_000));
        return sailor;
    }

    /// <summary>It is later now, for the server and for the game that stays open.</summary>
    protected void PassTime(TimeSpan time)
    {
        Ahead += time;
        server.Process.StandardInput.WriteLine((long)Ahead.TotalSeconds);
        TimeSync.SetServerTime((long)(TimeSync.ServerTimeSeconds + time.TotalSeconds));
    }

    protected void KillServer() => server.Process.Kill();

    /// <summary>Ends both. What they have saved stays for the next start.</summary>
    protected void End()
    {
        GameMgr.Instance?.QuitGame();
        Assert.True(Session.IsOver);
        ZUVDataMgr.Instance.Dispose();
        // What is still being loaded would fail without its world, in the midst of the next test.
        SpinWait.SpinUntil(() => !Operation.AnyAtWork, TimeSpan.FromMinutes(1));
        World.Dispose();
        server.Dispose();
    }

    protected void Play(params ReadOnlySpan<IEnumerator> steps) { foreach (var step in steps) Play(step); }

    void Play(IEnumerator step)
    {
        // Counted on the game's clock, which stands still while a busy machine does other things.
        const double patience = 900;
        var (began, road) = (World.Clock.Real, World.Run(step));
        while (!road.Ended)
        {
            Assert.True(World.Clock.Real - began < patience, $"Never happened. On screen: {string.Join(", ", UIManager.Instance.UIRoot.Children.Where(child => child.IsActive))}\n{string.Join('\n', written.TakeLast(15))}");
            Frame();
        }
    }

    /// <summary>A frame of a game that hurries on, but not ahead of its server.</summary>
    protected void Frame() => haste.Step();

    protected static IEnumerator Until(Func<bool> done) { while (!done()) yield return null; }

    /// <summary>From the first scene to the main city, with a new account.</summary>
    protected void BeginAs(string name) => Play(
        Hand.Write("GrpAccount/InpName", name), Hand.Write("GrpAccount/InpPassword", "red sails"), Hand.Tap("GrpAccount/BtnCreate"),
        Hand.Tap("BtnSail"), Hand.Write("CaptainNameUIPage/GrpFrame/InpName", name), Hand.Tap("CaptainNameUIPage/GrpFrame/BtnOK"),
        Hand.See("MainCityUIScreen/Dock"));

    /// <summary>
    /// The same with a full bag and a level at which every door is open, while heroes and chapters are still a newcomer's.
    /// </summary>
    protected void BeginWellSuppliedAs(string name)
    {
        BeginAs(name);
        // Nobody has to tell him what has opened.
        World.Platform.Preferences.Set($"told_functions_{Player.ID}", 100);
        WhileAway(kept =>
        {
            foreach (var (field, value) in JsonText.Read(File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "supplies.json")),
                "supplies.json").Pairs)
                if (field == "record") foreach (var (part, amount) in value.Pairs) kept["record"][part] = amount.Copy();
                else kept[field] = value.Copy();
        });
    }

    /// <summary>Changes what the server keeps of the player while both are away, and comes back.</summary>
    protected void WhileAway(Action<JsonValue> change)
    {
        var role = Path.Combine(Kept, "players", $"{Player.ID}.json");
        End();
        var kept = JsonText.Read(File.ReadAllBytes(role), role);
        change(kept);
        File.WriteAllText(role, kept.ToString());
        Start();
        Play(Hand.See("MainCityUIScreen/Dock"));
    }

    /// <summary>The game is over, its files are still there.</summary>
    protected virtual void AfterEnd() { }

    public void Dispose()
    {
        End();
        AfterEnd();
        Journal.Output = output;
        Directory.Delete(options.Data, recursive: true);
        GC.SuppressFinalize(this);
    }
}
