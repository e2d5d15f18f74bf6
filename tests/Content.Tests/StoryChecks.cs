using System.Text.RegularExpressions;
using Velmora.Tables;

namespace Velmora.Tests;

/// <summary>
/// Whatever is written for people who talk can be played: every speaker is there, every option is known, every scene comes to its end.
/// </summary>
public class StoryChecks
{
    static readonly string[] options =
    [
        "theater", "clear_roles", "keep_bubble", "bg", "bg_alpha", "side_bg", "pos", "shake", "shake_value", "shake_cycle", "shake_count",
        "shake_decrease", "move_to", "move_speed", "scale_to",
        "scale_speed", "effect", "music", "sound", "bubble_expression", "bubble_side", "theater_bubble", "bubble_shake",
        "bubble_shake_value", "bubble_shake_cycle", "bubble_shake_count",
        "bubble_shake_decrease", "post_music", "post_sound", "auto_next",
    ];
    const int faces = 4, most = 3;

    readonly DataTableMgr tables = Repository.Tables;
    readonly HashSet<string> people = [.. Repository.Own.Files("figures", "*.txt").Select(Content.Name)];
    readonly JsonValue plots = JsonText.Read(Repository.Own.Bytes("config/PlotDialogue.json"), "PlotDialogue.json")["PlotDialogue"];

    [Fact]
    public void EveryLineOfADialogueCanBePlayed() => Repository.None(tables.Rows<DialogTable>().SelectMany(Wrong));

    IEnumerable<string> Wrong(DialogTable talk)
    {
        var lines = talk.Items.Keys.Order().ToArray();
        if (lines.Length == 0 || !lines.SequenceEqual(Enumerable.Range(0, lines.Length)))
            yield return $"dialog {talk.id}: its lines are {string.Join(", ", lines)}, and what comes after a gap is never said";
        foreach (var (number, line) in talk.Items)
        {
            var at = $"dialog {talk.id}, line {number}";
            if (line.RoleID != 0 && !people.Contains($"{line.RoleID}"))
                yield return $"{at}: there is nobody with the number {line.RoleID}";
            if (line.RoleID != 0 && tables.GetRoleTable(line.RoleID) is null && string.IsNullOrEmpty(line.Title))
                yield return $"{at}: {line.RoleID} has no name, and no title stands in for it";
            if (line.Side is not (0 or 1) || line.Expression is < 0 or > faces)
                yield return $"{at}: side {line.Side}, face {line.Expression}";
            foreach (var problem in Options(line.Event)) yield return $"{at}: {problem}";
        }
        // Somebody who only tells clears the stage.
        var stage = new HashSet<(int Side, int Role)>();
        foreach (var line in lines.Select(number => talk.Items[number]!))
        {
            if (line.RoleID == 0) { stage.Clear(); continue; }
            stage.RemoveWhere(person => person.Role == line.RoleID);
            stage.Add((line.Side, line.RoleID));
            if (stage.Count(person => person.Side == line.Side) > most)
                yield return $"dialog {talk.id}: more than {most} stand at side {line.Side}";
        }
    }

    static IEnumerable<string> Options(string? text)
    {
        if (string.IsNullOrEmpty(text)) yield break;
        if (!JsonText.TryRead(text, out var read) || read.Kind != JsonKind.Map)
        {
            yield return $"the options have no end, or are none: {text}";
            yield break;
        }
        foreach (var (name, _) in read.Pairs) if (!options.Contains(name)) yield return $"there is no option \"{name}\"";
    }

    [Fact]
    public void EverySceneBetweenChaptersComesToItsEnd()
    {
        var wrong = new List<string>();
        foreach (var scene in plots.GroupBy(line => line.Int("ScenarioID")))
        {
            var lines = scene.OrderBy(line => line.Int("Sequence")).ToArray();
            if (!lines.Select(line => line.Int("Sequence")).SequenceEqual(Enumerable.Range(1, lines.Length)))
                wrong.Add($"plot {scene.Key}: a step never comes");
            if (lines.Count(line => line.Int("End") == 1) != 1 || lines[^1].Int("End") != 1)
                wrong.Add($"plot {scene.Key}: only its last line is the end");
            if (!Repository.Own.Has($"scenes/{lines[0].Text("2D")}.txt"))
                wrong.Add($"plot {scene.Key}: there is no place \"{lines[0].Text("2D")}\"");
            foreach (var line in lines)
            {
                var role = line.Int("Role");
                if (!people.Contains($"{role}") || line.Text("Config") != $"Skin{role}" || tables.GetRoleTable(role) is null)
                    wrong.Add($"plot line {line.Int("ID")}: nobody plays {role}");
                if (line.Int("DialogRoleLocation") is not (0 or 1)) wrong.Add($"plot line {line.Int("ID")}: there are two sides");
                if (line.Text("Dubbing") != $"res/herovoice:{line.Text("Dialog")}")
                    wrong.Add($"plot line {line.Int("ID")}: nobody hears it");
            }
        }
        Repository.None(wrong);
    }

    [Fact]
    public void WhoeverTalksAtTheEndOfAStageHasSomethingToSay() => Repository.None(
        from chapter in Repository.Own.Files("tables/chapters", "*.json")
        from stage in Repository.Own.Json(chapter).Elements("stages")
        let scene = stage.Text("ends", "") where scene.Length > 0
        let file = $"packages/{scene}/{scene}.xml"
        let talks = Repository.Own.Has(file)
            ? Regex.Matches(Repository.Own.Text(file), "dialogid=\"(\\d+)\"").Select(talk => int.Parse(talk.Groups[1].Value)).ToArray() : []
        where talks.Length == 0 || talks.Any(talk => tables.GetDialogTable(talk) is null)
        select $"{chapter}: in \"{scene}\" people say {string.Join(", ", talks)}");

    /// <summary>On the map the face of the last foe stands beside what is said there.</summary>
    [Fact]
    public void WhoeverCallsFromAStageShowsHisFace() => Repository.None(
        from chapter in tables.Rows<SceneTable>()
        where chapter.id is > 10_000 and <= 10_010
        from stage in chapter.ArrItems.Index()
        let speaker = Repository.Own.Json($"tables/chapters/{chapter.id % 10_000}.json")["stages"][stage.Index].Text("speaker", "")
        let face = tables.GetRoleTable(tables.GetNpcTable(stage.Item.ShowMonster[^1])!.NpcId)!.Name
        where speaker.Length > 0 && speaker != face
        select $"{stage.Item.Name}: {speaker} says \"{stage.Item.Dialog}\", and {face} is seen");

    [Fact]
    public void WhateverIsAskedForIsWritten() => Repository.None(tables.Rows<StoryConfigTable>()
        .Where(row => row.Param2 == "plot" ? plots.All(line => line.Int("ScenarioID") != row.Param0)
            : tables.GetDialogTable(row.Param0) is null)
        .Select(row => $"story_config {row.id}: there is no {row.Param2} {row.Param0}"));
}
