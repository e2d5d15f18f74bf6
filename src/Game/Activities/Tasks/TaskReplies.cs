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

/// <summary>The task that follows one that has been claimed.</summary>
public sealed partial class ProtoTaskReceiveExtraInfo
{
    /// <summary>0 for none.</summary>
    [At(0)] public int idx;
    [At(1)] public int process;
    /// <summary>Not 0 when it is done already.</summary>
    [At(2)] public int status;
    [At(3)] public int task_type;

    public void ParseFromJson(JsonValue json) => Read(json);
    public static ProtoTaskReceiveExtraInfo[] ParseArray(JsonValue json) => Reading.Array(json, Reading.Record<ProtoTaskReceiveExtraInfo>);
}

/// <summary>[items, new level if there is one, next task]</summary>
public sealed class ProtoDailyQuestFinish : ProtoBase
{
    public ProtoItemInfo[] items = [];
    public int level;
    public ProtoTaskReceiveExtraInfo extraInfo = new();

    protected override JsonValue Today(JsonValue payload) =>
        payload.Has(3) ? JsonValue.List(OlderReplies.Items(JsonValue.List(payload[0].Copy(), payload[2].Copy(), payload[3].Copy())),
            payload[1].Copy()) : payload;

    public override void Read(JsonValue json)
    {
        var levelled = json.Count >= 3;
        items = ProtoItemInfo.ParseArray(json[0]);
        level = levelled ? json.Int(1) : 0;
        extraInfo = Reading.Record<ProtoTaskReceiveExtraInfo>(json[levelled ? 2 : 1]);
    }
}

/// <summary>The same for all tasks of a list.</summary>
public sealed class ProtoDailyQuestOnekeyReceive : ProtoBase
{
    public ProtoItemInfo[] items = [];
    public int level;
    public ProtoTaskReceiveExtraInfo[] extraInfos = [];

    protected override JsonValue Today(JsonValue payload) =>
        payload.Has(2) && !payload[1].IsNumber ? JsonValue.List(OlderReplies.Items(payload), JsonValue.List()) : payload;

    public override void Read(JsonValue json)
    {
        var levelled = json.Count >= 3;
        items = ProtoItemInfo.ParseArray(json[0]);
        level = levelled ? json.Int(1) : 0;
        extraInfos = ProtoTaskReceiveExtraInfo.ParseArray(json[levelled ? 2 : 1]);
    }
}
