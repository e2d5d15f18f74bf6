using Velmora.Wire;

namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class TaskMgr
{
    /// <summary>Makes gains that were worked out elsewhere the player's.</summary>
    public void ReceiveRewards(List<VirtualItem>? items) =>
        Intake.Apply((items ?? []).Select(item => new ProtoItemInfo(item.ID, item.Type, item.Count)));

    public void RegisterTask(int type, TaskCreator creator) => creators[type] = creator;

    /// <summary>One more list, under the next quest type.</summary>
    public void AddTaskList(List<TaskItem> tasks) => lists.Add(tasks);

    public void AddTaskList(TaskItem[] tasks) => lists.Add([.. tasks]);

    /// <summary>Whether there is something to take in each of the first three lists.</summary>
    public bool[] GetTaskGuideInfo() => [.. lists.Take(Activity).Select(list => list.Exists(task => task.IsClaimable))];

    public bool GetAllTaskGuide() => GetTaskGuideInfo().Contains(true);

    /// <summary>What the task is about, such as a chapter.</summary>
    public string GetSceneInfo(int id) => DataTableMgr.Instance.GetTaskInfoTable(id) is { TaskValue: [var about, ..] } ? $"{about}" : "";

    /// <summary>Gold was bought, which the server tells later.</summary>
    public void SetGoldTask()
    {
        foreach (var task in lists[Daily - 1].Where(task => task.Type == TaskIDs.TASK_CURRENCY_TIMES))
            task.IsDone |= ++task.Data >= task.Target;
    }

    public void AddTaskListener(int type, CoreEvent.EventCallback listener) => EventMgr.Instance.AddEventListener(type, listener);
    public void RemoveTaskListener(int type, CoreEvent.EventCallback listener) => EventMgr.Instance.RemoveEventListener(type, listener);
    public void DispatchTaskEvent(CoreEvent e) => EventMgr.Instance.DispatchEvent(e);
}
