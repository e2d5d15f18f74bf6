using Velmora.Tables;

namespace Velmora.ContentBuilder;

/// <summary>
/// The tasks of tables/tasks/chalkboard.json: those of the day with the chests that their points open, and the series of the story.
/// </summary>
static class Tasks
{
    const int series = 1, ofTheDay = 2, firstSeries = 1100, firstOfTheDay = 2001, firstChest = 4760, chestOfPoints = 9;
    const int fair = SceneTypes.SCENE_TYPE_COMMON, storm = SceneTypes.SCENE_TYPE_ELITE;
    const string file = "tables/tasks/chalkboard.json", symbols = "symbols/symbols.txt";

    // What a task may ask for, with what exactly is meant.
    static readonly Dictionary<string, (int Type, int Condition)> deeds = new()
    {
        ["days"] = (TaskIDs.TASK_CREATE_DAYS, 0), ["level"] = (TaskIDs.TASK_LEAGUE_LV_UP, 0), ["heroes"] = (TaskIDs.TASK_SUMMON_FELLOW, 0),
        ["fights"] = (TaskIDs.TASK_DUNGEON_TIMES, fair), ["storms"] = (TaskIDs.TASK_DUNGEON_TIMES, storm),
        ["sweeps"] = (TaskIDs.TASK_DUNGEON_SWEEP_TIMES, fair),
        ["growth"] = (TaskIDs.TASK_FELLOW_GREW_TIMES, 0), ["skills"] = (TaskIDs.TASK_SKILL_LV_UP_TIMES, 0),
        ["iron"] = (TaskIDs.TASK_EQUIP_STRENGTH_TIMES, 0), ["chests"] = (TaskIDs.TYPE_DAILY_QUEST_50, 0),
        ["draws"] = (TaskIDs.TASK_LOTTERY_TIMES, 0), ["purchases"] = (TaskIDs.TASK_SHOP_TIMES, 0),
    };

    [TableMaker]
    public static IEnumerable<(string Table, JsonValue Rows)> Make(Content content)
    {
        if (!content.Has(file) || Crew.Of(content) is not { } crew) yield break;
        var (told, things) = (content.Json(file), Things.Of(content, crew));
        var signs = Art.Symbols.Read(content.Text(symbols), symbols).Names;
        var stages = Chapters.Stages(content).Where(stage => stage.Type == fair)
            .ToDictionary(stage => stage.Data.Text("name"), stage => stage.Id);

        // The next task of a series has the next number.
        var all = told["daily"].Select((task, place) => (Id: firstOfTheDay + place, Type: ofTheDay, Place: place, Task: task))
            .Concat(told["story"].SelectMany((chain, number) =>
                chain.Select((task, place) => (Id: firstSeries + number * 100 + place, Type: series, Place: place, Task: task))));
        yield return ("task_info", Crew.Table(all, task => task.Id, task => new()
        {
            ["Name"] = task.Task.Text("name"), ["Des"] = task.Task.Text("text"), ["Icon"] = Sign(task.Task),
            ["QuestType"] = task.Type, ["TaskSeq"] = task.Place + 1,
            ["Level"] = task.Task.Int("from level", 1), ["VipLevel"] = 0, ["TaskScore"] = task.Task.Int("points", 0),
            ["TaskReward"] = JsonValue.ListOf(task.Task["brings"].Select(things.Item)),
            ["TaskType"] = Asked(task.Task).Type, ["TaskValue"] = JsonValue.List(Asked(task.Task).Condition, Asked(task.Task).Target),
        }));

        var chests = told["chests"].Pairs.Select(
            (chest, place) => (Points: int.Parse(chest.Key), Id: firstChest + place, Contents: chest.Value)).ToArray();
        yield return ("task_score", Crew.Table(chests, chest => chest.Points,
            chest => new() { ["AddChestItem"] = JsonValue.List(1, chest.Id) }));
        yield return ("item", Crew.Table(chests, chest => chest.Id, chest => new()
        {
            ["Name"] = "Chalk chest", ["Description"] = "Today's points open it.", ["ItemType"] = chestOfPoints, ["BagType"] = 2,
            ["Quality"] = 3, ["Price"] = 0, ["Value"] = 0, ["Icon"] = $"item-{chest.Id}", ["IsUsed"] = 0,
            ["SortVal"] = 10, ["UseLevel"] = 0, ["MaxCount"] = 99999, ["EnchantValue"] = 0, ["Path"] = "0", ["Resource"] = "",
            ["ChangeList"] = JsonValue.ListOf(chest.Contents.Select(things.Item)),
        }));

        string Sign(JsonValue task) => task.Text("sign") is var sign && signs.Contains(sign) ? sign
            : throw new FormatException($"{content.Place(file, sign)}: {symbols} has no sign \"{sign}\"");

        // "fights 3", or "stage Wet Paint".
        (int Type, int Condition, int Target) Asked(JsonValue task)
        {
            const string stage = "stage ";
            var asks = task.Text("asks");
            if (asks.StartsWith(stage, StringComparison.Ordinal) && stages.TryGetValue(asks[stage.Length..], out var id))
                return (TaskIDs.TASK_DUNGEON_SPECIFIED_TIMES, id, 1);
            var (deed, target) = Things.Split(task["asks"]);
            // The hour from which it can be taken.
            if (deed == "breeze") return (TaskIDs.TASK_RECEIVE_STAMINA, target, 1);
            return deeds.TryGetValue(deed, out var known) ? (known.Type, known.Condition, target)
                : throw new FormatException($"{content.Place(file, asks)}: \"{asks}\" is neither a stage "
                    + $"nor one of {string.Join(", ", deeds.Keys)} with a number");
        }
    }
}
