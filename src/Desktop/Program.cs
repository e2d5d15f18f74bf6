using System.Diagnostics;
using System.Runtime.InteropServices;
using Velmora.Engine;
using Velmora.Game;
using Velmora.Wire;

namespace Velmora.Desktop;

static class Program
{
    static int Main(string[] arguments)
    {
        NativeHeap.Share();
        Options options;
        try
        {
            options = Options.Read(arguments);
            if (options.Help) { Console.WriteLine("Velmora\n" + Options.List); return 0; }
            if (options.Page is { } page && PageFile(page) is null) throw new FormatException($"There is no page {page} in {Pages}");
            if (options.Page is null && options.Gallery is null && !File.Exists(Path.Combine(Built, Mapping.FileName)))
                throw new FormatException("What the game shows is not made yet. This makes it, in the folder of README.md:\n"
                    + "    dotnet run --project src/ContentBuilder -- content built");
            if (Refusal(options.Data) is { } refusal)
                throw new FormatException($"Nothing can be saved in {options.Data}: {refusal} --data FOLDER names another place.");
            if (options.Page is null && options.Gallery is null && !Take(options.Data))
                throw new FormatException($"A game is already using {options.Data}. Close it, or choose another folder with --data.");
        }
        catch (FormatException problem) { return End(2, problem.Message); }

        try { return Start(options); }
        catch (Exception problem) when (problem is IOException or UnauthorizedAccessException)
        {
            return End(1, $"A file cannot be read or written: {problem.Message}");
        }
        catch (Exception problem) when (problem is LocalServerException or PlatformNotSupportedException)
        {
            return End(1, problem.Message);
        }

        int End(int code, string why)
        {
            Console.Error.WriteLine(why);
            // Whoever has only the game starts it without a terminal.
            if (Options.Checkout is null && Console.IsErrorRedirected && !arguments.Contains("--offscreen")) Window.Tell("Velmora", why);
            return code;
        }
    }

    /// <summary>Why nothing can be saved in a folder, or null.</summary>
    static string? Refusal(string folder)
    {
        var trial = Path.Combine(folder, ".trial");
        try
        {
            Disk.Write(trial, "x");
            Disk.Clear(trial);
            return null;
        }
        catch (Exception problem) when (problem is IOException or UnauthorizedAccessException) { return problem.Message; }
    }

    /// <summary>
    /// Held as long as the process lives. Of two games that play on somebody's server with the same folder, one would write over the
    /// account of the other, and nobody else knows the password of a guest.
    /// </summary>
    static FileStream? hold;
    static bool Take(string folder)
    {
        var place = Path.Combine(folder, "playing");
        try { hold = Disk.Patiently(() => new FileStream(place, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None)); }
        catch (Exception problem) when (problem is IOException or UnauthorizedAccessException) { return !Disk.IsHeld(problem); }
        return true;
    }

    static int Start(Options options)
    {
        using var world = Make(options);
        if (options.Gallery is { } folder) return Show(folder);
        if (Options.Checkout is not null) StandInRules.Use();
        if (options.Page is not null) return Run(world, options);
        if (options.Server is not null)
        {
            Endpoints.Write(options.Data, options.Server);
            return Run(world, options);
        }
        // It opens its ports while the window opens.
        using var server = LocalServer.Start(Path.Combine(options.Data, "server"), world.Platform.Folders.BuiltIn,
            options.Level, options.Ahead, Workshop.Master);
        return Run(world, options, server);
    }

    /// <summary>The world with everything that the game expects of its platform, still without a window.</summary>
    internal static World Make(Options options)
    {
        var world = new World(new()
        {
            Preferences = new(Path.Combine(options.Data, "settings.json")),
            Folders = new(options.Data, Built),
            // A server on this machine needs no network.
            Device = options.Server is { } server && !new Uri($"http://{server}").IsLoopback ? new() : new() { Network = () => true },
            Settings = Settings(options),
        });
        // No publisher's software comes with a desktop, so the splash need not wait for any.
        VantraSDKEventHandle.Instance.onInitSuccess();
        if (Options.Checkout is not null) Kit.Open(Path.Combine(Pages, "kit"), Path.Combine(Content, "fonts"));
        else
        {
            // Outside a checkout there is only what was built.
            var file = Path.Combine(Built, Mapping.FileOf(Kit.PackageName));
            var kit = Package.Open(Kit.PackageName, file) ?? throw new IOException($"{file} is missing or damaged");
            Kit.Open(kit, Path.Combine(Built, "fonts"));
        }
        // Pages shown by themselves need sprites too; in the game its own packages take over.
        var packages = new Dictionary<string, Package?>();
        Sprites.Source = (package, name) =>
        {
            if (!packages.TryGetValue(package, out var known))
                packages[package] = known = Package.Open(package,
                    Path.Combine(world.Platform.Folders.BuiltIn, Mapping.FileOf(package.ToLowerInvariant())));
            return known?.Load<Sprite>(name);
        };
        return world;
    }

    static JsonValue Settings(Options options)
    {
        var settings = JsonText.Read(File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "services.json")), "services.json");
        if (options.Workshop) settings["workshop"] = true;
        return settings;
    }

    static int Run(World world, Options options, LocalServer? server = null)
    {
        using var window = new Window(world, "Velmora", options.Offscreen)
        {
            Icon = Sprites.Find("symbols:compass"), Rests = options.Tour is null && options.Shot is null,
        };
        using var speaker = options.Offscreen ? null : Speaker.Open(world);
        if (server?.Ports() is { } ports)
        {
            Endpoints.Write(options.Data, $"127.0.0.1:{ports.Int("web")}", ports.Int("platform"));
            world.Platform.Settings["tableServer"] = $"127.0.0.1:{ports.Int("web")}";
        }
        if (options.Page is null) world.Scenes.Load("sdk");
        return Play(world, window, options);
    }

    /// <summary>
    /// Heard as long as the process lives: the end of a terminal is told by its shell and by the system, and the game may be closing by then.
    /// </summary>
    static PosixSignalRegistration[] signals = [];

    static int Play(World world, Window window, Options options)
    {
        var asked = false;
        signals = [.. new[] { PosixSignal.SIGINT, PosixSignal.SIGTERM, PosixSignal.SIGHUP }
            .Select(signal => PosixSignalRegistration.Create(signal, Stop))];
        // Ctrl+C in the terminal closes the game as the window does; a second one does not wait for it.
        void Stop(PosixSignalContext signal)
        {
            signal.Cancel = !asked || signal.Signal != PosixSignal.SIGINT;
            asked = true;
            world.Post(world.Quit);
        }

        if (options.Page is { } page) Open(page);
        if (options.Workshop && options.Tour is null) world.Run(Workshop.Enter());
        if (options.Tour is not null) Directory.CreateDirectory(options.Tour);
        var tour = options.Tour is null ? null : new Tour(options.Tour, file => Save(world, file), options.Stops);
        var walk = tour is null ? null : world.Run(tour.Run());
        var (clock, haste) = (Stopwatch.StartNew(), new Haste(world));
        for (var (frame, last) = (0, 0d); frame != options.Frames && !world.IsQuitting && walk is not { Ended: true }; frame++)
        {
            // Waking up for every millisecond of it would keep the processor from its rest.
            var left = last + 1.0 / world.Platform.Device.MostFrames - clock.Elapsed.TotalSeconds;
            if (!world.Rush.Held && left > 0.001) Thread.Sleep((int)(left * 1000));
            var now = clock.Elapsed.TotalSeconds;
            window.Poll();
            if (tour is not null && world.Rush.Held) haste.Step(); else world.Step(now - last);
            last = now;
        }
        if (options.Shot is { } shot) Save(world, shot);
        if (!world.IsQuitting) world.Quit();
        if (tour is null or { Finished: true }) return 0;
        Console.Error.WriteLine(tour.Failure ?? "The tour has not come to its end");
        return 1;
    }

    static void Save(World world, string file)
    {
        if (world.Drawing.Painter.Capture() is { } picture) Disk.Write(file, picture);
    }

    static string Content => Path.Combine(Options.Checkout ?? AppContext.BaseDirectory, "content");
    static string Built => Path.Combine(Options.Checkout ?? AppContext.BaseDirectory, "built");
    static string Pages => Path.Combine(Content, "pages");

    static string? PageFile(string name) => PageReader.Files(Pages).FirstOrDefault(
        file => Path.GetFileNameWithoutExtension(file).Equals(name, StringComparison.OrdinalIgnoreCase));

    /// <summary>Saves pictures of all pieces and pages, and says what is wrong in them.</summary>
    static int Show(string folder)
    {
        var problems = Gallery.Write(folder, Pages);
        foreach (var problem in problems) Console.Error.WriteLine(problem);
        return problems.Count == 0 ? 0 : 1;
    }

    /// <summary>One page template by itself, with its samples.</summary>
    static void Open(string name)
    {
        var file = PageFile(name)!;
        var (template, problems) = PageReader.Read(file, File.ReadAllText(file), name);
        foreach (var problem in problems) Console.Error.WriteLine(problem);
        Gallery.Open(template);
    }
}
