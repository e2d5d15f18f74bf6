using System.Numerics;
using Velmora.Engine;
using Velmora.Game;

namespace Velmora.Bench;

/// <summary>The harbour with its ships, and many people on their feet.</summary>
static class Harbour
{
    const int walkers = 60;

    [Bench("harbour", "drawing the harbour with its ships and many people", Budget = true)]
    internal static void Measure()
    {
        using var stage = new Frame.Stage();
        Scene? scene = null;
        Load.Scene("map_scene/maincity", "maincity").For(null, made => scene = made);
        stage.Until(() => scene is not null);
        var missing = walkers + 3;
        void Bring(string package, string name, Action<Node> place) => Load.Model(package, name).For(null, node =>
        {
            missing--;
            if (node is not null) place(node);
        });
        foreach (var (ship, x, z, turn) in ((string, float, float, float)[])[("kettle", -5, -9, -62), ("heron", 1.5f, -50, 90),
            ("choir", -16, -60, -90)])
            Bring("ships", ship + "_lit", node => (node.LocalPosition, node.LocalAngles) = (new(x, -1.1f, z), new(0, turn, 0)));
        var place = new Node("Walks");
        place.Add(new TimeOfDay { Pose = (12, Forecast.Fair) });
        HarbourFolk.Lay(place);
        List<Errand> errands =
            [.. Enumerable.Range(0, walkers * 2).Select(i => new Errand(new(i % 24 - 11.5f, 0, i / 24 % 4 - 1.5f), default, Seconds: 2))];
        for (var i = 0; i < walkers; i++)
        {
            var (figure, at) = (9001 + i % 20, new Vector3(-11 + i % 30 * 0.75f, 0, 0.6f + i / 30 * 1.1f));
            Bring($"monster/skin{figure}", $"heroshow{figure}", node =>
            {
                node.SetParent(place);
                node.LocalPosition = at;
                HarbourFolk.Stroll(node, errands);
            });
        }
        stage.Until(() => missing == 0);
        // Whoever stands far away is drawn more simply as soon as that has been worked out.
        for (var i = 0; i < 90; i++) stage.Step();
        foreach (var quality in (int[])[2, 3, 4])
        {
            stage.Quality(quality);
            for (var i = 0; i < 5; i++) stage.Step();
            if (Environment.GetEnvironmentVariable("SHOT") is { } file) stage.Save($"{file}-{quality}.png");
            Figure.AtMost($"{walkers} people in the harbour, level {quality}", Figure.Milliseconds(() =>
            {
                for (var i = 0; i < 20; i++) stage.Step();
            }) / 20, 30, "ms");
        }
    }
}
