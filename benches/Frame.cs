using Velmora.Engine;
using Velmora.Game;
using Velmora.Tests;

namespace Velmora.Bench;

/// <summary>A battle on a ship's deck between two layers of the interface.</summary>
static class Frame
{
    const double step = 1 / 30d;

    /// <summary>A world with the built packages and an offscreen window.</summary>
    internal sealed class Stage : TestGame
    {
        static readonly string checkout = RealTables.Checkout(AppContext.BaseDirectory);
        readonly Window window;

        public Stage() : base(new() { Folders = new(Path.Combine(Path.GetTempPath(), "velmora-frame"), Path.Combine(checkout, "built")) })
        {
            window = new(World, "bench", offscreen: true);
            Kit.Open(Path.Combine(checkout, "content", "pages", "kit"), Path.Combine(checkout, "content", "fonts"));
            new Node("Resources").Add<ResMgr>();
            Wait(World.Run(ResMgr.Instance.LoadResMapping()));
            Wait(World.Run(ResMgr.Instance.LoadConfig()));
            RealTables.Load();
        }

        public void Wait(Routine routine) => Until(() => routine.Ended);
        public void Until(Func<bool> holds)
        {
            for (var i = 0; !holds(); i++) { if (i > 3000) throw new TimeoutException(); Step(); Thread.Sleep(1); }
        }
        public void Step() => World.Step(step);
        public void Quality(int quality) => World.Platform.Device.Quality = quality;
        public void Save(string file) => Disk.Write(file, World.Drawing.Painter.Capture()!);

        public override void Dispose()
        {
            window.Dispose();
            base.Dispose();
        }
    }

    [Bench("frame", "drawing a battle on a ship's deck; SHOT=FILE saves the picture", Budget = true)]
    internal static void Measure()
    {
        using var stage = new Stage();
        var view = new Node("Battle").Add<BattleView>();
        stage.Wait(World.Current.Run(FightStop.Begin(view, FightStop.FiveAgainstFive())));
        var pages = new Pages();
        stage.Until(() => view.Battle is { CurrentBattleField: { CurrentState: LogicBattleFieldStateType.Fighting, FightingTime: > 1 } });
        var shots = Environment.GetEnvironmentVariable("SHOT")?.Split(',') ?? [];
        foreach (var file in shots)
        {
            for (var i = 0; i < 25; i++) stage.Step();
            stage.Save(file);
        }

        double PerFrame() => Figure.Milliseconds(() => { for (var i = 0; i < 20; i++) stage.Step(); }) / 20;
        foreach (var quality in (int[])[2, 4])
        {
            stage.Quality(quality);
            var both = PerFrame();
            pages.Root.Active = false;
            var alone = PerFrame();
            pages.Root.Active = true;
            Figure.AtMost($"a battle of five against five, level {quality}", alone, quality == 2 ? 25 : 30, "ms");
            Figure.AtMost("interface: two layers with an effect between", both - alone, 12, "ms");
        }
    }

    /// <summary>A page below, an effect and a hero on it, and a page above that covers a part of both.</summary>
    sealed class Pages
    {
        public Node Root { get; } = new("Pages") { LocalScale = new(1 / Drawing.UnitsPerWorld) };

        public Pages()
        {
            Root.NeedBox().Size = new(Drawing.Width, Drawing.Height);
            var below = Add(1, """
                <page><glass at="20 16 260 40"/><label at="36 22 240 28" style="heading" text="Wave 2 / 3"/>
                  <row at="160 606 960 100" gap="12"><glass repeat="5" size="176 98"><label at="12 8 150 24" style="heading" text="Hero {i}"/><bar at="12 70 152 14" value="0.7"/></glass></row></page>
                """);
            Add(7, """<page><yellow from="right bottom" at="24 70 130 52" text="Auto"/><normal from="right bottom" at="24 14 130 52" text="Speed x2"/><panel at="440 640 400 60"/></page>""");
            Effects.StandIn("ui_gold", 100).Copy(below).LocalPosition = new(0, -200, 0);
            foreach (var renderer in below.Below<Renderer>()) renderer.Order = 2;
        }

        Node Add(int order, string xml)
        {
            var (template, problems) = PageReader.Read("bench", xml);
            foreach (var problem in problems) Console.Error.WriteLine(problem);
            var page = template.Copy(Root);
            var surface = page.Need<Surface>();
            (surface.Override, surface.SortOrder) = (true, order);
            return page;
        }
    }
}
