using System.Diagnostics;
using Velmora.Engine;
using Velmora.Game;

namespace Velmora.Bench;

/// <summary>The pictures that ultimates take the screen with: SHOT=folder draws them, WHO=9001,9014 only those.</summary>
static class Moments
{
    [Bench("ultimates", "SHOT=FOLDER saves pictures of all ultimates, with WHO=9001,9014 only of these heroes")]
    internal static void Measure()
    {
        using var stage = new Frame.Stage();
        var root = new Node("Pages") { LocalScale = new(1 / Drawing.UnitsPerWorld) };
        root.NeedBox().Size = new(Drawing.Width, Drawing.Height);
        var folder = Environment.GetEnvironmentVariable("SHOT");
        var wanted = Environment.GetEnvironmentVariable("WHO")?.Split(',').Select(int.Parse).ToArray()
            ?? [9001, 9005, 9014, 9020, 9033, 9041];
        var moments = (Environment.GetEnvironmentVariable("AT") ?? "1.5").Split(',')
            .Select(at => float.Parse(at, System.Globalization.CultureInfo.InvariantCulture)).ToArray();
        var fight = new Node("Fight") { LocalPosition = new(0, 1, -4) }.Add(new Camera { Enabled = false });
        var (begun, spent) = (new List<double>(), new List<double>());
        foreach (var id in wanted)
        {
            var hero = PlayerActor.CreatePlayerActor(id, 30);
            var look = UltimateLook.Of(id);
            Load<Template> page = look.Page.For(null);
            Load<Node> model = Load.Model("monster/" + hero.AvatarData!.prefab.ToLowerInvariant(), hero.AvatarData.prefab).For(null);
            stage.Until(() => page.Done && model.Done);
            // He is no stranger when he strikes.
            fight.Enabled = true;
            for (var i = 0; i < 3; i++) stage.Step();
            fight.Enabled = false;
            var start = Stopwatch.GetTimestamp();
            var shown = page.Result!.Root.Copy(root);
            shown.NeedBox().Fill();
            var surface = shown.Need<Surface>();
            (surface.Override, surface.SortOrder) = (true, 50);
            look.Fill(shown, () => model.Result!.Copy(null), hero.Name, hero.UltraSkill?.SkillName ?? "", KeywordsMgr.T($"SAY_{id}5_1"),
                mirrored: Environment.GetEnvironmentVariable("MIRRORED") is not null,
                Enumerable.Range(0, int.Parse(Environment.GetEnvironmentVariable("MATES") ?? "0")).Select(_ => model.Result!.Copy(null)));
            model.Result!.Active = false;
            Look.Foresee(shown.Below<Picture>(inactive: true));
            stage.Step();
            begun.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            var time = 1 / 30f;
            foreach (var moment in moments)
            {
                for (; time < moment; time += 1 / 30f)
                {
                    var began = Stopwatch.GetTimestamp();
                    stage.Step();
                    spent.Add(Stopwatch.GetElapsedTime(began).TotalMilliseconds);
                }
                if (folder is not null) stage.Save(Path.Combine(folder, $"{id}-{moment:0.0}.png"));
            }
            shown.Destroy();
            model.Result.Destroy();
            stage.Step();
        }
        begun.Sort();
        spent.Sort();
        Figure.AtMost("the frame in which it begins", begun[begun.Count / 2], 40, "ms");
        Figure.AtMost("a frame of an ultimate, the middle one", spent[spent.Count / 2], 30, "ms");
        Figure.AtMost("one in twenty takes longer than", spent[spent.Count * 19 / 20], 40, "ms");
    }
}
