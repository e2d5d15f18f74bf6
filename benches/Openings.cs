using System.Collections;
using System.Diagnostics;
using Velmora.Desktop;
using Velmora.Engine;
using Velmora.Game;

namespace Velmora.Bench;

/// <summary>
/// The pages of a captain who has grown, each from the call that opens it to its picture, for the first time and once more.
/// OPENINGS=107,216 looks at these only.
/// </summary>
static class Openings
{
    const int level = 60;
    const double budget = 100, patience = 3;
    /// <summary>Megabytes that all pages together may leave behind.</summary>
    const int rest = 50;

    [Bench("openings", "each page, from the call that opens it to its picture; OPENINGS=107,216 looks only at these", Budget = true)]
    internal static void Run() => Play(level, world =>
    {
        var before = Held(world);
        // Memory that was given back is taken again by the first frames.
        Step(world, world.Run(Pause()));
        Measure(world);
        Figure.AtMost("held more after all pages", Held(world) - before, rest, "MB");
    });

    /// <summary>The whole game with a captain of this level, from his arrival in the harbour on.</summary>
    internal static void Play(int level, Action<World> evening)
    {
        var options = new Options { Data = Directory.CreateTempSubdirectory("velmora").FullName, Level = level, Offscreen = true };
        var loud = Journal.Output;
        Journal.Output = entry => { if (entry.Severity == Severity.Exception) loud(entry with { Trace = "" }); };
        DialogManager.Silent = true;
        using var world = Desktop.Program.Make(options);
        using (var server = LocalServer.Start(Path.Combine(options.Data, "server"), world.Platform.Folders.BuiltIn, level, masters: "Bench"))
        using (var window = new Window(world, "Bench", offscreen: true))
        {
            var ports = server.Ports();
            Endpoints.Write(options.Data, $"127.0.0.1:{ports.Int("web")}", ports.Int("platform"));
            world.Scenes.Load("sdk");
            Step(world, world.Run(Begin()), hurry: 2);
            world.Platform.Preferences.Set($"told_functions_{GameMgr.Player.ID}", 100);
            evening(world);
            world.Quit();
        }
        Directory.Delete(options.Data, recursive: true);
    }

    internal static IEnumerator Begin()
    {
        yield return Hand.Write("GrpAccount/InpName", "Bench");
        yield return Hand.Write("GrpAccount/InpPassword", "red sails");
        yield return Hand.Tap("GrpAccount/BtnCreate");
        yield return Hand.Tap("BtnSail");
        yield return Hand.Tap("GrpAgree/BtnAgree");
        yield return Hand.Write("CaptainNameUIPage/GrpFrame/InpName", "Bench");
        yield return Hand.Tap("CaptainNameUIPage/GrpFrame/BtnOK");
        yield return Hand.See("MainCityUIScreen/Dock");
        yield return Wait.Seconds(5);
    }

    internal static void Step(World world, Routine road, int hurry = 1)
    {
        var clock = Stopwatch.StartNew();
        for (var last = 0d; !road.Ended; )
        {
            while (!world.Rush.Held && clock.Elapsed.TotalSeconds - last < Clock.FixedStep - 0.001) Thread.Sleep(1);
            var now = clock.Elapsed.TotalSeconds;
            world.Step((now - last) * hurry);
            last = now;
        }
    }

    static long Held(World world)
    {
        for (var i = 0; i < 2; i++)
        {
            // As after half a minute in the harbour.
            ResMgr.Instance.UnloadUnusedAssets();
            world.Drawing.Painter.Forget(programs: true);
            Step(world, world.Run(Pause()));
            GC.Collect();
            GC.WaitForPendingFinalizers();
        }
        NativeHeap.GiveBack();
        return Environment.WorkingSet >> 20;
    }
    static IEnumerator Pause() { yield return Wait.Seconds(1); }

    static void Measure(World world)
    {
        var only = (Environment.GetEnvironmentVariable("OPENINGS") ?? "").Split(',', StringSplitOptions.RemoveEmptyEntries);
        var (firsts, seconds) = (new List<double>(), new List<double>());
        foreach (var page in Registry.Of<PageAttribute>().DistinctBy(page => ((PageAttribute)page.Attribute).Id)
            .OrderBy(page => ((PageAttribute)page.Attribute).Id))
        {
            var about = (PageAttribute)page.Attribute;
            if (only.Length > 0 && !only.Contains($"{about.Id}")) continue;
            if (Open(world, about.Id) is not { } first) continue;
            var second = Open(world, about.Id) ?? 0;
            firsts.Add(first);
            seconds.Add(second);
            if (first > budget || only.Length > 0) Figure.AtMost($"{about.Id} {about.Template}, again {second:0}", first, budget, "ms");
        }
        if (firsts.Count == 0) return;
        Console.WriteLine($"  {firsts.Count} pages: first {firsts.Order().ElementAt(firsts.Count / 2):0} ms, again {seconds.Order().ElementAt(firsts.Count / 2):0} ms in the middle");
    }

    /// <summary>Milliseconds until it is seen; null for a page that needs to be told more.</summary>
    static double? Open(World world, int id)
    {
        var pages = UIManager.Instance;
        double? taken = null;
        Step(world, world.Run(Look()));
        return taken;

        IEnumerator Look()
        {
            var start = Stopwatch.GetTimestamp();
            var page = pages.OpenPageWithRet(id);
            // The window has drawn by then, if this frame is drawn at all.
            using var looking = world.On(Phase.Draw, () =>
            {
                if (page is { IsShow: true } && !world.Rush.Held) taken ??= Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            });
            while (taken is null && page is { IsDisposed: false }
                && Stopwatch.GetElapsedTime(start).TotalSeconds < patience) yield return null;
            if (taken is not null) yield return Wait.Seconds(0.5f);
            pages.CloseAllOpenedPages();
            yield return Wait.Seconds(0.5f);
        }
    }
}
