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
        Fight(world);
        for (var i = 0; i < 20; i++) world.Step(step);
        var clock = Stopwatch.StartNew();
        for (var i = 0; i < 60; i++) world.Step(step);
        Figure.AtMost("a battle of five against five", clock.Elapsed.TotalMilliseconds / 60, 30, "ms");
        if (Environment.GetEnvironmentVariable("SHOT") is { } file) Disk.Write(file, world.Drawing.Painter.Capture());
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

    static void Fight(World world)
    {
        var content = Path.Combine(Checkout, "content");
        var deck = ModelReader.Read(SceneFile.Write(SceneMaker.Make(Recipe.Load($"{content}/scenes/deck.txt"))), "deck").Copy();
        new Node("Camera") { LocalPosition = new(-1.3f, 2.7f, 10.3f) }.Add(new Camera { FieldOfView = 30, Near = 0.5f, Far = 400, IsMain = true }).Node.LookAt(new(0, 1.3f, 0));
        (float X, float Z, string Does)[] places = [(0.95f, 1.30f, "Attack1"), (1.55f, -1.15f, "Attack2"), (2.45f, 0.65f, "Idle"), (3.10f, -1.30f, "Attack6"), (3.85f, 0.95f, "Idle")];
        for (var i = 0; i < 10; i++)
        {
            var recipe = Recipe.Load(Directory.GetFiles($"{content}/figures").Order().ElementAt(i * 3));
            var (x, z, does) = places[i % 5];
            var side = i < 5 ? 1 : -1;
            var fighter = ModelReader.Read(FigureFile.Write(Person.Make(recipe)), $"fighter{i}").Copy();
            (fighter.LocalPosition, fighter.LocalAngles) = (new(side * x, 0, z), new(0, side * -66, 0));
            fighter.Get<Animator>()!.Play(does, from: i * 0.07f);
        }
    }
}
