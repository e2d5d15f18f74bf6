using System.Collections;
using System.Runtime.CompilerServices;
using Velmora.Desktop;
using Velmora.Engine;
using Velmora.Game;
using Xunit;

// The world belongs to the process.
[assembly: Xunit.v3.Parallelization(Mode = Xunit.Sdk.ParallelMode.None)]
[assembly: AssemblyFixture(typeof(Velmora.Tests.Statics))]

namespace Velmora.Tests;

/// <summary>
/// The whole game without a window, with its real content, against a local server of its own. Steps play it as a player would:
/// <c>Play(Hand.Tap("Dock/GrpButton/BtnBag"), Hand.See("InventoryUIPage"))</c>. Whatever is logged as a failure fails the test.
/// </summary>
public abstract class Playing : IDisposable
{
    readonly List<Companion> companions = [];
    readonly Options options = new();
    LocalServer server = null!;
    PlayedGame game = null!;
    Log log = null!;

    protected World World => game.World;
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
        options.Data = Directory.CreateTempSubdirectory("velmora").FullName;
        (options.Level, options.Ahead, options.Workshop) = (level, ahead ?? Noon.Away, workshop);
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
        log = new(Failures);
        game = new(options);
        server = LocalServer.Start(Path.Combine(options.Data, "server"), World.Platform.Folders.BuiltIn, options.Level,
            options.Ahead, Workshop.Master);
        game.Begin(Reach(server.Ports()));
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

    /// <summary>
    /// Somebody else comes into the same harbour, with a game of his own: <c>Play(berta.Does(() => [Hand.Tap("BtnBack")]))</c>.
    /// </summary>
    private protected Companion Join(string name)
    {
        var companion = new Companion(name, server.Ports(), Failures);
        companions.Add(companion);
        Play(companion.Does(() => [PlayedGame.Join(name)]));
        return companion;
    }

    /// <summary>It is later now, for the server and for the games that stay open.</summary>
    protected void PassTime(TimeSpan time)
    {
        Ahead += time;
        var ahead = $"{(long)Ahead.TotalSeconds}";
        server.Process.StandardInput.WriteLine(ahead);
        // What is sent next has to find the later hour there.
        Assert.True(SpinWait.SpinUntil(() => server.Said == ahead, TimeSpan.FromSeconds(PlayedGame.Patience)));
        var seconds = time.TotalSeconds;
        void Set() => TimeSync.SetServerTime((long)(TimeSync.ServerTimeSeconds + seconds));
        Set();
        foreach (var companion in companions) companion.Do(Set);
    }

    protected void KillServer() => server.Process.Kill();

    /// <summary>Ends both. What they have saved stays for the next start.</summary>
    protected void End()
    {
        game.End();
        server.Dispose();
    }

    protected void Play(params ReadOnlySpan<IEnumerator> steps) { foreach (var step in steps) Play(step); }

    void Play(IEnumerator step)
    {
        var (began, road) = (World.Clock.Real, World.Run(step));
        while (!road.Ended)
        {
            if (World.Clock.Real - began > PlayedGame.Patience) Assert.Fail($"{PlayedGame.Missed}\n{log.Last}");
            Frame();
        }
    }

    /// <summary>A frame of a game that hurries on, but not ahead of its server.</summary>
    protected void Frame()
    {
        var others = companions.ConvertAll(companion => companion.Frame());
        game.Frame();
        foreach (var other in others) other.GetAwaiter().GetResult();
    }

    /// <summary>The same while nobody fights: then time needn't keep the pace that a server believes.</summary>
    protected void PeacefulFrame()
    {
        if (Haste.Waits) Frame(); else World.Step(1 / 30d);
    }

    protected static IEnumerator Until(Func<bool> done, [CallerArgumentExpression(nameof(done))] string sought = "")
    {
        Hand.Sought = sought;
        while (!done()) yield return null;
    }

    /// <summary>What has gone out behind an answer, such as a new level, is there before the next one.</summary>
    protected void HearNews()
    {
        var heard = false;
        Client.Instance.Call("qiv_ping", null, _ => heard = true);
        Play(Until(() => heard));
    }

    /// <summary>
    /// Waits until this is seen, and gives the seconds that the game itself has let pass. Those in which its server, a file or another thread
    /// is at work don't count: on a busy machine they are many.
    /// </summary>
    protected double SecondsUntil(string path)
    {
        var own = 0d;
        Play(Until(() =>
        {
            if (!Haste.Waits) own += World.Clock.RealDelta;
            return Hand.Find(path) is not null;
        }, path));
        return own;
    }

    /// <summary>Taps, three times a second or more calmly, where something lies, or will lie, whatever comes there meanwhile.</summary>
    protected IEnumerator TapOn(Node there, int taps, double pace = 1 / 3d)
    {
        var place = Interface.OnCanvas(there);
        for (; taps > 0; taps--)
        {
            foreach (var kind in (TouchKind[])[TouchKind.Down, TouchKind.Up])
                World.Input.Post(new InputEvent.Touch(kind, new(place.MidX, Drawing.Height - place.MidY)));
            yield return Wait.RealSeconds(pace);
        }
    }

    /// <summary>The words of a label on screen; none while it isn't there.</summary>
    protected static string Text(string path) => Hand.Find(path)?.Get<Label>()?.Text ?? "";

    /// <summary>How many of the last toasts begin with these words. Others come unasked, at any moment.</summary>
    protected static int Toasted(string words) => UIManager.Instance.PopupCanvas.Children.Count(toast =>
        toast.Name.StartsWith("PoptxtNotice") && toast.Find<Label>("LblContent")?.Text?.StartsWith(words) == true);

    /// <summary>From the first scene to the main city, with a new account.</summary>
    protected void BeginAs(string name) => Play(PlayedGame.Join(name));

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

    public void Dispose()
    {
        foreach (var companion in companions) companion.Dispose();
        End();
        Directory.Delete(options.Data, recursive: true);
        GC.SuppressFinalize(this);
    }
}
