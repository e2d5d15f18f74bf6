namespace Velmora.Tables;

// What a battle or a sweep leaves the player with. Levels, money and counts are new totals.

public abstract partial class StageTotals : ProtoBase
{
    [At(0)] public int lv;
    [At(1)] public int exp;
    [At(2)] public int golds;
    [At(3)] public int stamina;
    /// <summary>Since when the next point of stamina grows.</summary>
    [At(4)] public long stamina_time;
}

/// <summary>The answer to "balance_scene" and "end_challenge_scene".</summary>
public sealed partial class ProtoEndDungeon : StageTotals
{
    [At(5)] public ProtoItemInfo[] items = [];
    [At(6)] public ProtoFellowInfo[] fellows = [];
    /// <summary>Tries left.</summary>
    [At(7)] public int cnt;
    [At(8)] public int ship_coin;
    [At(9)] public ProtoItemInfo[] gala_drop_items = [];
}

/// <summary>The answer to "balance_active_scene".</summary>
public sealed partial class ProtoBalanceActiveScene : StageTotals
{
    [At(5)] public int cd_start_ts;
    [At(6)] public ProtoItemInfo[] items = [];
    [At(7)] public ProtoFellowInfo[] fellows = [];
}

/// <summary>The answer to "active_super_challenge".</summary>
public sealed partial class ProtoActiveSuperChallenge : ProtoBase
{
    protected override JsonValue Today(JsonValue payload) => OlderReplies.DayFight(payload);
    [At(0)] public ProtoItemInfo[] items = [];
    [At(1)] public int lv;
    [At(2)] public int exp;
    [At(3)] public int golds;
    [At(4)] public int credits;
    [At(5)] public int stamina;
    [At(6)] public long stamina_time;
}

/// <summary>What sweeps leave the player with; what they have brought comes before it.</summary>
public abstract partial class SweepTotals : ProtoBase
{
    /// <summary>What came on top of all runs.</summary>
    [At(1)] public ProtoItemInfo[] exp_items = [];
    [At(2)] public int lv;
    [At(3)] public int exp;
    [At(4)] public int golds;
    [At(5)] public int stamina;
    [At(6)] public long stamina_time;
    [At(7)] public int cnt;
    [At(8)] public int ship_coin;
}

/// <summary>The answer to "sweep": lists by run.</summary>
public sealed partial class ProtoSweepDungeon : SweepTotals
{
    protected override JsonValue Today(JsonValue payload) => OlderReplies.Sweep(payload, OlderReplies.EachWith);
    [At(0)] public ProtoItemInfo[][] items = [];
    [At(9)] public ProtoItemInfo[][] gala_drop_items = [];
}

/// <summary>The answer to "sweep_challenge_scene", which is always one run.</summary>
public sealed partial class ProtoSweepChallengeDungeon : SweepTotals
{
    protected override JsonValue Today(JsonValue payload) => OlderReplies.Sweep(payload, OlderReplies.With);
    [At(0)] public ProtoItemInfo[] items = [];
}

/// <summary>A hero's growth after a battle.</summary>
[Scripted]
public partial struct ProtoFellowInfo
{
    [At(0)] public int fellow_id;
    [At(1)] public int lv;
    [At(2)] public int exp;

    public static ProtoFellowInfo[] ParseArray(JsonValue json) => Reading.Array(json, Reading.Record<ProtoFellowInfo>);
}

/// <summary>All chapters that are open, and which of their chests have been taken.</summary>
public sealed partial class ChapterList
{
    /// <summary>The number of each chapter, then a <see cref="StageState"/> for each of its stages.</summary>
    [At(0)] public JsonValue[] Chapters = [];
    [At(1)] public ChapterChests[] Chests = [];
}

public sealed partial class StageState
{
    [At(0)] public int Stage;
    [At(1)] public int Passed;
    [At(2)] public int Stars;
    /// <summary>Tries that are left today, and those that were bought; only told of storms.</summary>
    [At(3)] public int? Left;
    [At(4)] public int? Bought;
}

public sealed partial class ChapterChests
{
    [At(0)] public int Chapter;
    /// <summary>1 for each that was taken.</summary>
    [At(1)] public int[] Taken = [];
}
