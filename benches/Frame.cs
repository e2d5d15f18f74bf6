using System.Diagnostics;
using System.Numerics;
using Velmora.Art;
using Velmora.Engine;

namespace Velmora.Bench;

/// <summary>A fight of ten on a ship's deck between two layers of the interface.</summary>
static class Frame
{
    const double step = 1 / 30d;

    [Bench("frame")]
    internal static void Measure()
    {
        using var world = new World();
        using var window = new Window(world, "bench", offscreen: true);
        var content = Path.Combine(Checkout, "content");
        Kit.Open(Path.Combine(content, "pages", "kit"), Path.Combine(content, "fonts"));
        Fight(content);
        var pages = new Pages();
        for (var i = 0; i < 45; i++) world.Step(step);
        if (Environment.GetEnvironmentVariable("SHOT") is { } file) Disk.Write(file, world.Drawing.Painter.Capture());

        double PerFrame() => Figure.Milliseconds(() => { for (var i = 0; i < 20; i++) world.Step(step); }) / 20;
        foreach (var quality in (int[])[2, 4])
        {
            world.Platform.Device.Quality = quality;
            var both = PerFrame();
            pages.Root.Active = false;
            var alone = PerFrame();
            pages.Root.Active = true;
            Figure.AtMost($"3D: a battle of five against five, level {quality}", alone, 30, "ms");
            Figure.AtMost("interface: two layers with an effect between", both - alone, 12, "ms");
        }
    }

    static string Checkout
    {
        get
        {
            var folder = AppContext.BaseDirectory;
            while (!File.Exists(Path.Combine(folder, "Velmora.slnx"))) folder = Path.GetDirectoryName(folder) ?? throw new DirectoryNotFoundException("The bench needs the checkout");
            return folder;
        }
    }

    static readonly (float X, float Z)[] places = [(0.95f, 1.30f), (1.55f, -1.15f), (2.45f, 0.65f), (3.10f, -1.30f), (3.85f, 0.95f)];
    static readonly string[] fighters = ["8001", "8004", "8007", "8010", "8013", "8016", "8019", "8101", "8103", "8106"];

    static void Fight(string content)
    {
        ModelReader.Read(SceneFile.Write(SceneMaker.Make(Recipe.Load($"{content}/scenes/deck.txt"))), "deck").Copy();
        new Node("Camera") { LocalPosition = new(-1.3f, 2.7f, 10.3f) }.Add(new Camera { FieldOfView = 30, Near = 0.5f, Far = 400, IsMain = true }).Node.LookAt(new(0, 1.3f, 0));
        for (var i = 0; i < fighters.Length; i++)
        {
            var fighter = ModelReader.Read(FigureFile.Write(Person.Make(Recipe.Load($"{content}/figures/{fighters[i]}.txt"))), fighters[i]).Copy();
            var side = i < 5 ? 1 : -1;
            (fighter.LocalPosition, fighter.LocalAngles) = (new(side * places[i % 5].X, 0, places[i % 5].Z), new(0, side * -66, 0));
            fighter.Add(new Fighter { Place = i });
        }
    }

    /// <summary>Strikes, is hit and stands again, each fighter at other moments.</summary>
    sealed class Fighter : Component
    {
        public int Place { get; set; }
        int rounds;

        protected override void OnFrame()
        {
            if (Clock.Now < rounds * 1.5f + Place * 0.3f % 1.5f) return;
            var (animator, figure) = (Node.Get<Animator>()!, Node.Below<Engine.Figure>().First());
            if ((rounds++ + Place) % 2 == 0) { animator.Play($"Attack{1 + (Place + rounds) % 6}"); return; }
            animator.Play("BeHit1");
            figure.Material.Set("_BeHited", 1);
            Later(0.15f, () => figure.Material.Set("_BeHited", 0f));
            var effect = Effects.StandIn(Place % 2 == 0 ? "hit_fire" : "hit_light").Copy();
            effect.LocalPosition = Node.Position + new Vector3(0, 0.8f, 0.4f);
            effect.Destroy(after: 1);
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
