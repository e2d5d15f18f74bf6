using System.Diagnostics;
using Velmora.Engine;
using Velmora.Game;

namespace Velmora.Bench;

/// <summary>A hundred captains have shouted over the same boss. As many are in the air as the tracks of the Far Islands hold.</summary>
static class Shouts
{
    const int tracks = 4, second = 30, flight = 11, turns = 20;

    [Bench("shouts", "a hundred shouts over the same boss")]
    internal static void Run()
    {
        using var stage = new Frame.Stage();
        var root = new Node("Pages") { LocalScale = new(1 / Drawing.UnitsPerWorld) };
        root.NeedBox().Size = new(Drawing.Width, Drawing.Height);
        var (template, problems) = PageReader.Read("bench", """<page><shout_track n="1" y="0"/><shout_track n="2" y="46"/><shout_track n="3" y="92"/><shout_track n="4" y="138"/><chart name="Boss"/></page>""");
        foreach (var problem in problems) Console.Error.WriteLine(problem);
        var page = template.Copy(root, active: true);
        page.Need<Surface>();
        var boss = page.Find("Boss")!;
        var (heard, frame, waits) = (0, 0, new float[tracks]);

        double Step()
        {
            for (var track = 0; track < tracks; track++)
                if ((waits[track] -= 1f / second) <= 0)
                    waits[track] = DanmuPlayer.PlayDanmu(new("Nervous Biscuit", 9001 + heard % 20, Colour.White,
                        $"That is no mountain, for the {++heard}th time."), page.Find($"pos{track + 1}")!);
            // The boss breathes, so there is a new picture in any case.
            boss.LocalPosition += new System.Numerics.Vector3(0, ++frame % 2 == 0 ? 1 : -1, 0);
            var began = Stopwatch.GetTimestamp();
            stage.Step();
            return Stopwatch.GetElapsedTime(began).TotalMilliseconds;
        }

        for (var i = 0; i < flight * second; i++) Step();
        var flying = page.Below<RuntimeMoveUIElement>().Count();
        // In turns, for a busy machine is slower at one time than at another.
        List<double> loud = [], quiet = [];
        for (var turn = 0; turn < turns; turn++)
            foreach (var frames in (List<double>[])[loud, quiet])
            {
                for (var track = 1; track <= tracks; track++) page.Find($"pos{track}")!.Active = frames == loud;
                Step();
                for (var i = 0; i < second / 3; i++) frames.Add(Step());
            }
        static double Usual(List<double> frames) => frames.Order().ElementAt(frames.Count / 4);
        Figure.AtMost($"a hundred shouts, {flying} in the air", Usual(loud) - Usual(quiet), 2, "ms");
    }
}
