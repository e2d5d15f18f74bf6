using Velmora.Engine;

namespace Velmora.Desktop;

/// <summary>What the command line asks for.</summary>
sealed class Options
{
    const int grown = 1000, workshop = 9000;

    public bool Offscreen, Help, Workshop;
    public int Frames = -1, Level;
    public TimeSpan Ahead;
    public string? Shot, Server, Tour, Gallery, Page;
    public (int First, int Last) Stops = (0, int.MaxValue);
    // On a new system that folder is still missing.
    public string Data = Path.Combine(Checkout ?? Path.Combine(Environment.GetFolderPath(
        Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), "Velmora"), "data");

    /// <summary>The folder with the sources, when the program runs from a checkout.</summary>
    public static string? Checkout { get; } = Above(AppContext.BaseDirectory);
    static string? Above(string? folder)
    {
        while (folder is not null && !File.Exists(Path.Combine(folder, "Velmora.slnx"))) folder = Path.GetDirectoryName(folder);
        return folder;
    }

    static readonly (string Name, string Value, string Help, Action<Options, string> Set)[] known =
    [
        ("--offscreen", "", "run without a window", (options, _) => options.Offscreen = true),
        ("--frames", "N", "stop after N frames", (options, value) => options.Frames = int.TryParse(value, out var frames) && frames > 0
            ? frames : throw new FormatException("--frames needs a number above 0")),
        ("--shot", "FILE", "save the last picture as PNG", (options, value) => options.Shot = value),
        ("--server", "HOST:PORT", "play on this server instead of the local one; PORT is the one it got with --web",
            (options, value) => options.Server = Uri.TryCreate($"http://{value}", UriKind.Absolute, out var server)
                && value.EndsWith($":{server.Port}", StringComparison.Ordinal)
                // The one on this machine answers to no other name.
                ? $"{(server.IsLoopback ? "127.0.0.1" : server.Host)}:{server.Port}"
                : throw new FormatException("--server needs HOST:PORT")),
        ("--data", "FOLDER", "save everything there instead of in data/",
            (options, value) => options.Data = Path.GetFullPath(value)),
        ("--level", "N", "to try things: play a captain who has grown to this level", (options, value) => options.Level =
            int.TryParse(value, out var level) && level > 0 ? level : throw new FormatException("--level needs a number above 0")),
        ("--ahead", "TIME", "to try things: set the local server's clock forward, say by 3d, 5h or 90m",
            (options, value) => options.Ahead = Span(value)),
        ("--workshop", "", "for those who make the game: start with their tools and game masters' orders",
            (options, _) => options.Workshop = true),
        ("--tour", "FOLDER", "let the game play itself, and save a picture of each stop there", (options, value) => options.Tour = value),
        ("--stops", "FROM-TO",
            "make only these stops of the tour, after the way to the city; those from 1000 on need --level", (options, value) =>
            options.Stops = value.Split('-') is [var from, var to] && int.TryParse(from, out var first) && int.TryParse(to, out var last)
                ? (first, last) : throw new FormatException("--stops needs FROM-TO")),
        ("--gallery", "FOLDER", "save a picture of every interface piece and page there", (options, value) => options.Gallery = value),
        ("--page", "NAME", "show one page template by itself", (options, value) => options.Page = value),
        ("--help", "", "this list", (options, _) => options.Help = true),
    ];

    static TimeSpan Span(string text)
    {
        var unit = text.Length > 0 ? text[^1] switch
        {
            'd' => TimeSpan.FromDays(1),
            'h' => TimeSpan.FromHours(1),
            'm' => TimeSpan.FromMinutes(1),
            _ => default,
        } : default;
        return unit > default(TimeSpan) && int.TryParse(text[..^1], out var count) && count >= 0 ? unit * count
            : throw new FormatException("--ahead needs a time such as 3d, 5h or 90m");
    }

    /// <summary>Reads the arguments; throws a <see cref="FormatException"/> that tells the player what is wrong.</summary>
    public static Options Read(string[] arguments)
    {
        var options = new Options();
        for (var i = 0; i < arguments.Length; i++)
        {
            var option = Array.Find(known, option => option.Name == arguments[i]);
            if (option.Name is null) throw new FormatException($"There is no option {arguments[i]}; --help lists them");
            if (option.Value.Length > 0 && i + 1 == arguments.Length) throw new FormatException($"{option.Name} needs {option.Value}");
            option.Set(options, option.Value.Length > 0 ? arguments[++i] : "");
        }
        if (arguments.Contains("--stops") && options.Tour is null) throw new FormatException("--stops needs --tour FOLDER");
        // Later stops belong to a grown captain, and the last ones to the workshop.
        if (!arguments.Contains("--stops"))
            options.Stops = options.Workshop ? (workshop, int.MaxValue) : options.Level > 0 ? (grown, workshop - 1) : (0, grown - 1);
        if (arguments.Contains("--data")) return options;
        if (options.Tour is not null)
        {
            // The tour plays as somebody new, beside the player's own account.
            options.Data += "-tour";
            if (Directory.Exists(options.Data)) Disk.DeleteFolder(options.Data);
        }
        else if (options.Workshop) options.Data += "-workshop";
        // So do trials, which may go on from day to day.
        else if (options.Level > 0 || options.Ahead > TimeSpan.Zero) options.Data += "-trial";
        return options;
    }

    public static string List => string.Join('\n', known.Select(option => $"  {option.Name + " " + option.Value,-20}{option.Help}"));
}
