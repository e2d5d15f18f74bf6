using Velmora.Engine;
using Velmora.Server;
using Velmora.Tables;
using Xunit;

namespace Velmora.Tests;

public sealed class ChalkboardTests : IDisposable
{
    const int series = 1, done = 1, gulls = 1;
    readonly Harbour harbour = Harbour.Grown(40, "mira");

    public void Dispose() => harbour.Dispose();

    [Fact]
    public void ClaimAllPaysOnceForWhatIsDoneAndForAllThatFollowsIt()
    {
        harbour.Edit(role => role["tasks"]["past"] = JsonValue.List());
        var mira = harbour["mira"];
        var player = $"players/{harbour.Ids["mira"]}";
        int Gulls() => harbour.Look(server => server.Store[player]["record"].Int("golds"));
        var before = Gulls();
        Assert.Equal(0, mira.Call("daily_quest_onekey_receive", JsonValue.List(series)).Int(0));
        Assert.DoesNotContain(mira.Call("daily_quest_status")[1][2], task => task.Int(2) == done);

        var (past, owed) = harbour.Look(server =>
        {
            var claimed = server.Store[player]["tasks"]["past"].Select(id => id.Int()).ToArray();
            return (claimed, claimed.SelectMany(id => server.Design.Tables.GetTaskInfoTable(id)!.TaskReward)
                .Where(thing => thing.Type == 1 && thing.ID == gulls).Sum(thing => thing.Count));
        });
        Assert.True(past.Length > 10 && past.Distinct().Count() == past.Length);
        Assert.Equal(before + owed, Gulls());
        Assert.NotEqual(0, mira.Call("daily_quest_onekey_receive", JsonValue.List(series)).Int(0));
    }

    [Fact]
    public void TheWindOfANewLevelIsNotToldAsThatOfATask()
    {
        const int daily = 2, held = 40, breeze = 30;
        var nearly = harbour.Look(server => server.Design.Tables.GetRoleLevelTable(40)!.Exp) - 1;
        harbour.Edit(role =>
        {
            (role["record"]["exp"], role["record"]["stamina"], role["wind since"]) = (nearly, held, ServerTime.Now);
            role["tasks"]["today"]["11/1"] = 3;
        });
        var claimed = harbour["mira"].Call("daily_quest_onekey_receive", [daily])[1];
        Assert.Equal(41, claimed.Int(1));
        Assert.Equal(held + breeze, claimed[0].Single(won => won.Int(0) == 1 && won.Int(1) == 3).Int(2));
    }

    [Fact]
    public void AStageWonOnTheFarIslandsCountsForTheDay()
    {
        const int far = 15, opened = 1, fights = 11;
        var mira = harbour["mira"];
        var stage = int.Parse(mira.Call("get_scene_info", [far])[1].Pairs.SelectMany(island => island.Value.Pairs)
            .First(stage => stage.Value.Int(0) == opened).Key);
        var token = mira.Call("start_scene", [far, stage / 100, stage, 0, [9001, 0, 0, 0, 0]])[1][0].Text(0);
        harbour.Ahead = TimeSpan.FromMinutes(1);
        Assert.Equal(0, mira.Call("balance_scene", [far, stage / 100, stage, 0, 1, token, [9001], JsonValue.Null]).Int(0));
        Assert.Equal(1, mira.Call("daily_quest_status")[1].SelectMany(list => list).First(task => task.Int(3) == fights).Int(1));
    }

    [Fact]
    public void WhoeverOnlyWaitsHearsThatTheEveningBreezeIsThere()
    {
        var mira = harbour["mira"];
        mira.Call("request_sync_data");
        mira.Pushes.Clear();
        harbour.Ahead = TimeSpan.FromHours(6.1);
        harbour.Look(server => { foreach (var session in server.Sessions.ToArray()) session.Pass(); return 0; });
        // After a call that does something he would hear it anyway.
        Assert.NotEqual(0, mira.Call("watch_email", [-1]).Int(0));
        Assert.Contains(mira.Pushes, push => push.StartsWith("sync_daily_quest_changed"));
    }

    [Fact]
    public void WhoeverOnlyWaitsHearsAtMidnightThatItIsGone()
    {
        var mira = harbour["mira"];
        mira.Call("request_sync_data");
        void Wait(double hours)
        {
            mira.Pushes.Clear();
            harbour.Ahead = TimeSpan.FromHours(hours);
            harbour.Look(server => { foreach (var session in server.Sessions.ToArray()) session.Pass(); return 0; });
            Assert.NotEqual(0, mira.Call("watch_email", [-1]).Int(0));
        }
        Wait(11.9);
        Wait(12.1);
        Assert.Contains(mira.Pushes, push => push.StartsWith("sync_daily_quest_changed [[") && !push.Contains("[[],"));
    }

    [Fact]
    public void TheLoginTellsOfTheLetterWithYesterdaysLeftovers()
    {
        harbour.Edit(role => (role["tasks"]["today"]["11/1"], role["mails"]) = (3, JsonValue.List()));
        harbour.Ahead = TimeSpan.FromDays(1);
        var ticket = Sailor.Account(harbour.Ports, "login", "mira", "red sails").Text("sessionkey");
        var login = harbour["mira"].Call("login", ["test", "000", "mira", ticket, "1.3.1", "101", "", ""], Wire.BodyMode.Rsa);
        Assert.Equal("[[0,1]]", $"{login[1][4]}");
        var letters = harbour["mira"].Call("email_list")[1].Select(letter =>
            harbour.Look(server => server.Design.Tables.GetEmailSettingTable(letter.Int(2))!.Items[letter.Int(3)]!.Subject));
        Assert.Contains("The board was wiped", letters);
    }

    [Fact]
    public void StagesSweptInAStormCountForTheDay()
    {
        const int storm = 2, asked = 2;
        harbour.Edit(role => (role["record"]["stamina"], role["wind since"]) = (900, ServerTime.Now));
        var mira = harbour["mira"];
        var chapter = mira.Call("get_scene_info", [storm])[1][0].First(open => open.Count > 1);
        Assert.Equal(0, mira.Call("sweep", [storm, chapter.Int(0), chapter[1].Int(0), asked]).Int(0));
        var swept = harbour.Look(server => server.Design.Tables.Rows<TaskInfoTable>()
            .First(row => row.QuestType == 2 && row.TaskType == TaskIDs.TASK_DUNGEON_SWEEP_TIMES).id);
        Assert.Equal(1, mira.Call("daily_quest_is_finish", [0, 0, 0, swept])[1].Int(0));
    }

    [Fact]
    public void EachTaleCountsHoweverQuicklyItIsToldAndWherever()
    {
        const int consumable = 2, shortTale = 200, grown = 27;
        var mira = harbour["mira"];
        var hero = mira.Call("get_fellow_list")[1][0].Int(0);
        int Told() => harbour.Look(server => server.Store[$"players/{harbour.Ids["mira"]}"]["tasks"]["today"].Int($"{grown}/0", 0));
        Assert.Equal(0, mira.Call("up_fellow_exp_more", [hero, JsonValue.List(JsonValue.List(shortTale, 3))]).Int(0));
        Assert.Equal(3, Told());
        Assert.Equal(0, mira.Call("item_use", [consumable, shortTale, 2, hero]).Int(0));
        Assert.Equal(5, Told());
    }
}
