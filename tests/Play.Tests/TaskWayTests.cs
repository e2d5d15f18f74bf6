using Velmora.Game;
using Velmora.Tables;
using Xunit;
using static Velmora.Game.UIPageIDs;
using static Velmora.Tables.TaskIDs;

namespace Velmora.Tests;

public sealed class TaskWayTests() : Playing(level: 60)
{
    [Fact]
    public void EveryTaskOfTheWeeksLeadsToItsPlace()
    {
        BeginAs("Dorrit");
        var led = new Dictionary<int, int>();
        foreach (var (type, about) in DataTableMgr.Instance.Rows<TaskInfoTable>()
            .Where(row => row.QuestType > 2 && TaskWays.Leads(row.TaskType)).Select(row => (row.TaskType, row.TaskValue[0])).Distinct())
        {
            // A captain without a guild is told so.
            if (type is TASK_GUILD_CONTRIBUTION_TIMES or TYPE_TRAINING_TIMES) continue;
            Play(Until(() => { UIManager.Instance.CloseAllOpenedPages(); return !UIManager.Instance.ExistPage; }));
            TaskWays.Go(type, about);
            Play(Until(() => UIManager.Instance.CurrentPage is { IsShow: true }));
            led[type] = UIManager.Instance.CurrentPage!.PageID;
        }
        Assert.Equal((PAGE_ID_DUNGEON_SELECT_TEAM, PAGE_ID_FELLOW, PAGE_ID_DAILY_ACTIVITY, PAGE_ID_DUNGEON_SCENE, PAGE_ID_GEMLIST),
            (led[TASK_EQUIP_STRENGTH_TIMES], led[TASK_SKILL_LV_UP_TIMES], led[TASK_TRADE_TIMES], led[TASK_DUNGEON_SWEEP_TIMES],
                led[TASK_GEM_LEVEL_UP_TIMES]));
        Assert.Empty(Failures);
    }
}
