using System.Numerics;
using Velmora.Engine;
using Velmora.Game;

namespace Velmora.Bench;

/// <summary>The harbour on its busiest day: all are on their feet, find their ways and are drawn.</summary>
static class Walkers
{
    const int people = 60, firstFigure = 9001;
    static readonly bool heavy = Environment.GetEnvironmentVariable("HEAVY") is not null;

    [Bench("walkers")]
    internal static void Measure()
    {
        using var stage = new Frame.Stage();
        foreach (var kept in new[] { GameMgr.Instance.Node, ResMgr.Instance.Node }) World.Current.Scenes.Keep(kept);
        var there = false;
        Load.Scene("map_scene/maincity", "maincity", beside: false).For(stage, _ => there = true);
        stage.Until(() => there);
        World.Current.Scenes.FindActive("CameraContainer")?.Find("Camera")?.Need<CustomAnimatorCulling>();
        var place = new Node("Walks");
        HarbourFolk.Lay(place);
        var (free, come) = (Enough(), 0);
        for (var i = 0; i < people; i++)
        {
            var figure = firstFigure + i;
            var start = new Vector3(i % 20 - 9.5f, 0, i / 20 * 1.5f - 1);
            Load.Model($"monster/skin{figure}", $"heroshow{figure}").For(place, node =>
            {
                come++;
                if (node is null) return;
                node.SetParent(place, keepWorld: false);
                node.Position = start;
                if (!heavy) HarbourFolk.Spare(node);
                HarbourFolk.Stroll(node, free);
            });
        }
        stage.Until(() => come == people);
        List<Vector3> perches = [new(-2.4f, 0.62f, -3.1f), new(3.9f, 3.6f, 0.8f)];
        for (var i = 0; i < 4; i++) new Node("Gull", place).Add(new Gull { Perches = perches });
        var shots = Environment.GetEnvironmentVariable("SHOT");
        foreach (var (level, name) in new[] { (GameSettings.GraphicLevelLow, "lowest"), (GameSettings.GraphicLevelHigh, "highest") })
        {
            GameSettings.Instance.GraphicLevel = level;
            Play();
            Figure.AtMost($"{people} walkers in the harbour, {name} graphic level", Figure.Milliseconds(Play) / 30, 30, "ms");
            if (shots is not null) for (var i = 0; i < 4; i++) { for (var k = 0; k < 4; k++) Play(); stage.Save($"{shots}-{name}{i}.png"); }
        }

        static List<Errand> Enough() => [.. Enumerable.Range(0, people * 2).Select(i => new Errand(new(i % 24 - 11.5f, 0, i / 24 % 4 - 1.5f), default, Seconds: 2))];
        void Play() { for (var i = 0; i < 30; i++) stage.Step(); }
    }
}
