using Velmora.Tables;

namespace Velmora.Tests;

/// <summary>The road of a new captain, as the tables lay it out.</summary>
public sealed class FirstHourTests
{
    [Fact]
    public void No_two_fights_in_a_row_are_on_the_same_ground()
    {
        var grounds = Repository.Own.Files("tables/chapters", "*.json").ToDictionary(file => file, file =>
            Repository.Own.Json(file) is var chapter ? chapter["stages"]
                .Select(stage => stage.Has("place") ? stage.Text("place") : chapter.Text("place")).ToArray() : []);
        Repository.None(from chapter in grounds from place in Enumerable.Range(1, chapter.Value.Length - 1)
            where chapter.Value[place] == chapter.Value[place - 1]
            select $"{chapter.Key}: stages {place} and {place + 1} are both fought at {chapter.Value[place]}");
    }

    [Fact]
    public void A_newcomer_sails_on_and_soon_finds_another_door()
    {
        // Somebody who reads what people say needs two minutes for a stage.
        const int stageMinutes = 2, longest = 10, hour = 60, windMinutes = 6;
        const int byLevel = 1, byStage = 13;
        var tables = Repository.Tables;
        var doors = tables.Rows<FunctionOpenTable>().Where(door => door.open).ToArray();
        var (level, experience, wind, minute, news) = (1, 0, 60f, 0, 0);
        var wrong = new List<string>();
        var passed = new HashSet<int>();
        var open = doors.Where(Opens).Select(door => door.id).ToHashSet();
        foreach (var stage in tables.Rows<SceneTable>().Where(chapter => chapter.id / 10_000 == 1).OrderBy(chapter => chapter.id)
            .SelectMany(chapter => chapter.ArrItems))
        {
            if (minute >= hour) break;
            minute += stageMinutes;
            wind += stageMinutes / (float)windMinutes - stage.Energy;
            if (wind < 0) wrong.Add($"minute {minute}: no wind is left for {stage.Name}");
            passed.Add(stage.DungeonID);
            for (experience += stage.TeamExp; tables.GetRoleLevelTable(level) is { Exp: > 0 } row
                && experience >= row.Exp; experience -= row.Exp) wind += tables.GetRoleLevelTable(++level)!.Reward;
            if (doors.Count(door => Opens(door) && open.Add(door.id)) > 0) news = minute;
            else if (minute - news > longest)
                wrong.Add($"minute {minute}: no new door since minute {news}, after {stage.Name} at level {level}");
        }
        Assert.True(minute >= hour);
        Repository.None(wrong);

        bool Opens(FunctionOpenTable door) => door.UnlockRequirements.All(wish => wish.param0 switch
        {
            byLevel => level >= wish.param1[0],
            byStage => passed.Contains(wish.param1[^1]),
            _ => false,
        });
    }
}
