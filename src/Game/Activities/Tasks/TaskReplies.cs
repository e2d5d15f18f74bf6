using System.Globalization;

namespace Velmora.Game;

/// <summary>Tasks as weeks tell them.</summary>
static class TaskRows
{
    /// <summary>Servers send tasks of weeks in either form.</summary>
    internal static ProtoTaskInfo[] ParseAny(JsonValue json) =>
        json.Kind == JsonKind.Map ? ParseDic(json) : Reading.Records<ProtoTaskInfo>(json);

    /// <summary>
    /// { type: { any: { id: [complete_flag, task_status, task_sub_type,
    /// task_condition] } } }, without those that are still closed to the player.
    /// </summary>
    static ProtoTaskInfo[] ParseDic(JsonValue json) =>
    [
        .. from type in json.Pairs
           from batch in type.Value.Pairs
           from entry in batch.Value.Pairs
           where !entry.Value.IsNone
           select new ProtoTaskInfo
           {
               task_type = Number(type.Key), task_id = Number(entry.Key),
               complete_flag = entry.Value.Int(0), task_status = entry.Value.Int(1), task_sub_type = entry.Value.Int(2),
               task_condition = entry.Value.Int(3),
           } into task
           where DataTableMgr.Instance.GetTaskInfoTable(task.task_id) is { } row && GameMgr.Player is var player
               && player.VIPLv >= row.VipLevel && player.Level >= row.Level
           select task,
    ];
    static int Number(string key) =>
        int.TryParse(key, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var number) ? number : 0;
}
