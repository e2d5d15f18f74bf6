namespace Velmora.Tables;

/// <summary>The calendar of the month.</summary>
public sealed partial class SignInState
{
    [At(0)] public int[] Signed = [];
    /// <summary>Days that a patron has claimed again.</summary>
    [At(1)] public int[] Again = [];
    /// <summary>When the last visit was.</summary>
    [At(2)] public long Last;
    [At(3)] public int[] Chests = [];
    [At(4)] public int AgainCount;
}

public sealed partial class SignedIn
{
    [At(0)] public ProtoItemInfo[] Changes = [];
    [At(1)] public int Glints;
    [At(2)] public SignInState State = new();
}

/// <summary>Who has found three at the Sorting Table, and how long the quickest of them took.</summary>
[Scripted]
public sealed partial class ProtoUrsinaCardRankItem
{
    [At(0)] public int cost_time;
    [At(1)] public int server_id;
    [At(2)] public long cid;
    [At(3)] public int head_icon_id;
    [At(4)] public string? nick_name;
}

/// <summary>Three papers belonged together. Times are in milliseconds.</summary>
public sealed partial class PapersFound
{
    [At(0, 0)] public int Quickest;
    [At(0, 1)] public int Time;
    [At(0, 2)] public int Best;
    [At(0, 3)] public int Place;
    /// <summary>Quicker than so many in a hundred.</summary>
    [At(0, 4)] public int Beaten;
    [At(0, 5)] public int Rounds;
    /// <summary>What was won, and what the captain owns now.</summary>
    [At(1)] public ProtoItemInfo[] Won = [];
    [At(2)] public ProtoItemInfo[] Changes = [];
}

/// <summary>A task of the board, and how far it is.</summary>
public sealed partial class TaskLine
{
    [At(0)] public int Task;
    [At(1)] public int Reached;
    /// <summary>1 when it is done, 2 when its reward has been taken.</summary>
    [At(2)] public int State;
    [At(3)] public int Type;
}

/// <summary>The board: tasks of the day, those of the story that haven't been claimed, and those of the captain's first week.</summary>
public sealed partial class TaskBoard
{
    [At(1, Lenient = true)] public TaskLine[] OfTheDay = [];
    [At(2, Lenient = true)] public TaskLine[] Story = [];
    [At(3, Lenient = true, Optional = true)] public TaskLine[] Week = [];
}

/// <summary>A task as weeks tell it.</summary>
public sealed partial class ProtoTaskInfo
{
    [At(0)] public int task_type;
    [At(1)] public int task_id;
    /// <summary>1 when the goal is reached.</summary>
    [At(2)] public int complete_flag;
    /// <summary>2 when the reward has been taken.</summary>
    [At(3)] public int task_status;
    [At(4)] public int task_sub_type;
    /// <summary>How far it is done.</summary>
    [At(5)] public int task_condition;
}

/// <summary>One of the captain's weeks.</summary>
public sealed partial class WeekState
{
    [At(0)] public long Now;
    /// <summary>Days whose gift was taken, as bits from day 1 on.</summary>
    [At(1)] public int Gifts;
    /// <summary>For each day the offers that were bought, as bits.</summary>
    [At(2)] public int[] Bought = [];
    /// <summary>As <see cref="ProtoTaskInfo"/>; some servers send a map of them.</summary>
    [At(3)] public JsonValue Tasks = [];
}

public sealed partial class WeekTaskClaimed
{
    [At(0)] public ProtoItemInfo[] Won = [];
}

public sealed partial class DayPoints
{
    [At(0)] public int Points;
    /// <summary>The points of chests that were opened.</summary>
    [At(1)] public int[] Chests = [];
}

/// <summary>The papers of a round, and who is best today: by rounds, and by time.</summary>
public sealed partial class PapersDealt
{
    [At(0)] public int Round;
    [At(1)] public int[] Papers = [];
    [At(2)] public PaperLeader? Most;
    [At(3)] public PaperLeader? Quickest;
    /// <summary>The captain's own; 0 before he has found any.</summary>
    [At(4)] public int Rounds;
    [At(5)] public int Best;
}

public sealed partial class PaperLeader
{
    [At(0)] public int Harbour;
    [At(1)] public string Name = "";
    [At(2)] public int Portrait;
    [At(3)] public int Value;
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

public sealed partial class ProtoDailyQuestFinish : ProtoBase
{
    protected override JsonValue Today(JsonValue payload) => OlderReplies.Task(payload);
    [At(0)] public ProtoItemInfo[] items = [];
    /// <summary>0 when the captain hasn't risen.</summary>
    [At(1)] public int level;
    [At(2)] public ProtoTaskReceiveExtraInfo extraInfo = new();
}

/// <summary>The same for all tasks of a list.</summary>
public sealed partial class ProtoDailyQuestOnekeyReceive : ProtoBase
{
    protected override JsonValue Today(JsonValue payload) => OlderReplies.Tasks(payload);
    [At(0)] public ProtoItemInfo[] items = [];
    [At(1)] public int level;
    [At(2)] public ProtoTaskReceiveExtraInfo[] extraInfos = [];
}
