using System.Diagnostics;
using Velmora.Engine;
using Velmora.Game;

namespace Velmora.Desktop;

static class Program
{
    static int Main(string[] arguments)
    {
        Options options;
        try { options = Options.Read(arguments); }
        catch (FormatException problem) { Console.Error.WriteLine(problem.Message); return 2; }
        if (options.Help) { Console.WriteLine("Velmora\n" + Options.List); return 0; }
        return Play(options);
    }

    static int Play(Options options)
    {
        using var world = new World(new()
        {
            Preferences = new(Path.Combine(options.Data, "settings.json")),
            Folders = new(options.Data, Path.Combine(Options.Checkout ?? AppContext.BaseDirectory, "built")),
        });
        using var window = new Window(world, "Velmora", options.Offscreen);
        using var speaker = options.Offscreen ? null : Speaker.Open(world);
        var tour = options.Tour is null ? null : new Tour(options.Tour, Save);
        var walk = tour is null ? null : world.Run(tour.Run());
        var clock = Stopwatch.StartNew();
        for (var (frame, last) = (0, 0d); frame != options.Frames && walk is not { Ended: true } && !world.IsQuitting; frame++)
        {
            // 30 updates a second: several motions are a constant amount a frame.
            while (clock.Elapsed.TotalSeconds - last < Clock.FixedStep - 0.001) Thread.Sleep(1);
            var now = clock.Elapsed.TotalSeconds;
            window.Poll();
            world.Step(now - last);
            last = now;
        }
        world.Quit();
        if (options.Shot is not null) Save(options.Shot);
        if (tour?.Failure is not { } failure) return 0;
        Console.Error.WriteLine(failure);
        return 1;

        void Save(string file) => Disk.Write(file, world.Drawing.Painter.Capture());
    }
}
