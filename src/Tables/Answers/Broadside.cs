namespace Velmora.Tables;

/// <summary>How far both crews have come, by places.</summary>
public sealed partial class ProtoUserActivityData
{
    [At(0)] public int[] leftActors = [];
    /// <summary>What they have left of their lives, in 1/10000.</summary>
    [At(1)] public int[] leftLifes = [];
    [At(2)] public int[] rightLifes = [];
    /// <summary>Which enemy each hero wants to fight; -1 for none.</summary>
    [At(3)] public int[] leftCombats = [];
    /// <summary>The captains of both sides.</summary>
    [At(4)] public int[] additionDatas = [];
}

/// <summary>Today's rude letters, and the one that is being answered.</summary>
public sealed partial class SeaBattleRecord
{
    [At(0)] public int user_ship_activity_id;
    /// <summary>How many were answered today.</summary>
    [At(1)] public int user_ship_activity_num;
    /// <summary>Since when.</summary>
    [At(2)] public long since;
    [At(3)] public int user_ship_activity_step;
    [At(4)] public ProtoUserActivityData user_activity_data = new();
    /// <summary>Refreshes bought today, by quality.</summary>
    [At(5)] public int[] user_ship_activity_buy_num = [];
    [At(6)] public int[] activity_ids = [];
    [At(7)] public int[] finish_ids = [];
    /// <summary>All that were ever won.</summary>
    [At(8)] public int[] history_finish_ids = [];
}

public sealed partial class ProtoGetUserShipActivity : ProtoBase
{
    [At(0)] public SeaBattleRecord syncData = new();
    [At(1)] public ProtoItemInfo[] consume_items = [];
}

public sealed class ProtoShipActivityBegin : ProtoBase
{
    public SeaBattleRecord syncData = new();
    public override void Read(JsonValue json) => syncData = Reading.Record<SeaBattleRecord>(json);
}

public sealed partial class ProtoShipActivityOver : ProtoBase
{
    [At(0)] public ProtoItemInfo[] item_list = [];
    /// <summary>Chests that may still be opened.</summary>
    [At(1)] public int num;
    [At(2)] public ProtoItemInfo[] consume_list = [];
    /// <summary>The whole reply, for the pages that show it.</summary>
    public JsonValue myJson = JsonValue.Null;
    public override bool ParseFromJSON(JsonValue json)
    {
        myJson = json.Copy();
        return base.ParseFromJSON(json);
    }
}
