using Velmora.Engine;
using Velmora.Game;
using Xunit;
using static Velmora.Game.GameEventIDs;
using static Velmora.Tests.Rows;

namespace Velmora.Tests;

public sealed class TaskTests : TestServer
{
    const int series = 1, ofTheDay = 2, activity = 3, chest = 4700;

    readonly List<string> heard = [];
    static TaskMgr Tasks => TaskMgr.Instance;
    static string Ids(int list) =>
        string.Join(' ', Tasks.GetTaskList(list)!.Select(task => $"{task.ID}{(task.IsGetReward ? "x" : task.IsDone ? "!" : "")}"));

    public TaskTests()
    {
        static TaskInfoTable Task(int id, int list, int type, params int[] value) => new()
        {
            id = id, Name = "T" + id, QuestType = list, TaskType = type, TaskValue = value, TaskReward = [new(50, 2, 20), new(1, 1, 500)],
            Level = 1, VipLevel = id == 24 ? 3 : 0,
        };
        Put(Task(11, series, 18, 7, 1), Task(12, series, 18, 8, 1), Task(21, ofTheDay, 3, 0, 5), Task(22, ofTheDay, 65, 0, 1),
            Task(23, ofTheDay, 1, 0, 3), Task(24, ofTheDay, 65, 4), Task(31, activity, 3, 0, 1));
        Put(new[] { 1, 50, chest }.Select(
            id => new ItemTable { id = id, Name = "I" + id, ItemType = 1, MaxCount = 99, ChangeList = [], Location = [] }).ToArray());
        Put(new TaskScoreTable { id = 20, AddChestItem = [1, chest] }, new TaskScoreTable { id = 40, AddChestItem = [1, chest] },
            new TaskScoreTable { id = 60, AddChestItem = [1, chest] });
        foreach (var type in (int[])[EID_TASK_LIST_INFO, EID_TASK_REWARDED, EID_TASK_SCORE_GET_STATE])
            Listening.Listen(this, type, e => heard.Add($"{type} {e.Code}"));
        Login();
    }

    void Answer(string method, string reply) => Server.Methods[method] = (_, _) => JsonText.Read(reply);
    /// <summary>Waits for the answer to whatever is asked and gives the events with it.</summary>
    string After(Action ask)
    {
        heard.Clear();
        ask();
        Until(() => heard.Count > 0 && !Tasks.IsRequesting);
        return string.Join(", ", heard);
    }

    [Fact]
    public void ListsAreReadWhateverIsWrongWithSomeOfTheirRows()
    {
        Player.IsChangeTaskState = true;
        // Twice the same, an unknown one and a broken one; a claimed task of a series is only done.
        Answer("daily_quest_status",
            "[0, [0, [[21,2,0,3],[22,0,0,65],[23,0,0,9],[24,0,0,65],[99,0,0,1],[21,\"?\"],[21,5,2,3]], [[11,1,2,18]]]]");
        Assert.Equal("309 0", After(() => Tasks.RequestTaskList()));
        Assert.Equal(("24 22 23 21x", "11!", ""), (Ids(ofTheDay), Ids(series), Ids(activity)));
        Assert.Equal((false, true), (Player.IsChangeTaskState, RedPointMgr.Lit(ERedPointIDs.ERD_TASK_TOP)));
        Assert.Equal((0, 0, 5),
            (Tasks.GetTask(24, ofTheDay).Condition, Tasks.GetTask(31, activity).Data, Tasks.GetTask(21, ofTheDay).Data));

        // A refusal and an unreadable answer change nothing, and say so.
        Answer("daily_quest_status", "[7]");
        Assert.Equal("309 7", After(() => Tasks.RequestTaskList()));
        Answer("daily_quest_status", "[0, 5]");
        Assert.Equal("309 -1", After(() => Tasks.RequestTaskList()));
        Assert.Equal("24 22 23 21x", Ids(ofTheDay));

        // The new day is not forgotten while another answer is awaited.
        Answer("daily_quest_status", "[0, [0, [[21,0,0,3]], []]]");
        Tasks.IsRequesting = false;
        Answer("daily_quest_is_finish", "[0, [1]]");
        Tasks.RequestIfTaskCompleted(21);
        Assert.Equal("309 0", After(() => EventMgr.Raise(EID_SERVER_TIME_NOTIFY, TimeInfo.GAME_RESET_HOUR)));
        Assert.Equal(("21", true), (Ids(ofTheDay), Tasks.mbSpecifiedIDIfCompleted));
    }

    [Fact]
    public void WhatIsClaimedCountsAndIsFollowed()
    {
        Answer("daily_quest_status", "[0, [0, [[21,5,1,3],[23,0,0,9]], [[11,1,1,18]]]]");
        Answer("task_score_status", "[0, [20, [20]]]");
        After(() => Tasks.RequestTaskList());
        After(Tasks.RequestGetTaskScoreState);
        string Chests() => string.Join(' ', Tasks.TaskBoxScoreList.Select(needed => Tasks.TaskBoxDic![needed].State));
        Assert.Equal("2 0 0", Chests());

        // Not done; then done, with nothing else at the same time.
        Assert.Equal((2, "311 0"), (Tasks.RequestTaskReward(Tasks.GetTask(23, ofTheDay)), heard[^1]));
        Answer("daily_quest_finish", "[0, [[[1,1,500],[2,50,40]], 3, [0,0,0,0]]]");
        Assert.Equal("311 0, 311 0", After(() =>
        {
            Assert.Equal(0, Tasks.RequestTaskReward(Tasks.GetTask(21, ofTheDay)));
            Assert.Equal(1, Tasks.RequestTaskReward(Tasks.GetTask(11, series)));
        }));
        Assert.Equal(("23 21x", "2 1 0", 500, 40, 3), (Ids(ofTheDay), Chests(), Player.Gold, Tasks.TaskScore, Player.Level));

        Answer("daily_quest_finish", "[0, [[[1,1,900]], [12,0,0,18]]]");
        After(() => Tasks.RequestTaskReward(Tasks.GetTask(11, series)));
        Assert.Equal(("12", 900), (Ids(series), Player.Gold));

        Answer("reward_task_score", "[0, [[1,1,1000]]]");
        Assert.Equal("313 0", After(() => Tasks.RequestGetTaskScoreBoxReward(40)));
        Assert.Equal(("2 2 0", 1000), (Chests(), Player.Gold));
    }

    [Theory]
    [InlineData("12:305:2", 12, 305, 2)]
    [InlineData("12", 12, 0, 0)]
    [InlineData("101:3", 0, 0, 0)]
    [InlineData("1:x", 0, 0, 0)]
    [InlineData(null, 0, 0, 0)]
    public void AWayIsReadOrOnlyDescribed(string? location, int type, int id, int argument)
    {
        var way = PathInfo.Of("There", location);
        Assert.Equal((type, id, argument, "There"), (way.Type, way.ID, way.Argument, way.Description));
    }
}
