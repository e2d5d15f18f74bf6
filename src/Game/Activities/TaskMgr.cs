namespace Velmora.Game;

/// <summary>Daily tasks.</summary>
[Awaits("the tasks")]
public partial class TaskMgr
{
    public static TaskMgr Instance { get; } = new();

    public bool IsTaskListGot { get; set; }
    /// <summary>Names of finished tasks that the player has not been told yet.</summary>
    public List<string> DailyTaskTipsList { get; } = [];

    public void SetDailyTaskTipsList(string? name) { if (!string.IsNullOrEmpty(name)) DailyTaskTipsList.Add(name); }
    public int RequestTaskList() => 0;
    public int TaskScore { get; set; }
}
