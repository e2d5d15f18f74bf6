namespace Velmora.Tables;

/// <summary>
/// So many of one item as the server states it: [type, id, count, more …]. Of what stacks, the count is the player's new total.
/// What "more" means depends on the type.
/// </summary>
[Scripted]
public struct ProtoItemInfo(int id, int type, int num, int[]? ex = null) : IAnswer
{
    public int item_type = type, item_id = id, item_num = num;
    public int[]? extra = ex;

    public readonly int UID => GetExtra(0);
    public readonly int GemID => GetExtra(0);
    public readonly int GemLevel => GetExtra(1);
    public readonly int BadgeFellowId => GetExtra(1);
    public readonly int TreasureFellowId => GetExtra(1);
    public readonly int BadgeStar => GetExtra(2);
    public readonly int BadgeLevel => GetExtra(3);
    public readonly int BadgeEnchant => GetExtra(4);

    public readonly int GetExtra(int idx) => extra is not null && (uint)idx < (uint)extra.Length ? extra[idx] : 0;

    public void ParseFromJson(JsonValue json)
    {
        var values = json.Elements();
        var (type, id, num) = ((int)json.Long(0), (int)json.Long(1), (int)json.Long(2));
        var more = new int[values.Count - 3];
        for (var i = 0; i < more.Length; i++) more[i] = (int)values[i + 3].Long();
        (item_type, item_id, item_num, extra) = (type, id, num, more);
    }
    void IRecord.Read(JsonValue json) => ParseFromJson(json);
    readonly JsonValue IAnswer.Write() => SummaryToJson();
    public static implicit operator JsonValue(ProtoItemInfo item) => item.SummaryToJson();

    public static ProtoItemInfo CreateFromJson(JsonValue json) => Reading.Record<ProtoItemInfo>(json);
    public static ProtoItemInfo[] ParseArray(JsonValue json) => Reading.Array(OlderReplies.Items(json), CreateFromJson);

    public readonly JsonValue SummaryToJson() =>
        JsonValue.List([item_type, item_id, item_num, .. (extra ?? []).Select(value => (JsonValue)value)]);
    /// <summary>The form in which pages get records.</summary>
    public static JsonValue SummaryArrayToJson(ProtoItemInfo[] items) => JsonValue.ListOf(items.Select(item => item.SummaryToJson()));

    /// <summary>Takes a list [type, id, count] of a table bundle; anything else changes nothing.</summary>
    public void ParseFromConfigObject(JsonValue obj)
    {
        if (obj.Kind == JsonKind.List) (item_type, item_id, item_num) = (obj.Int(0), obj.Int(1), obj.Int(2));
    }
    public static ProtoItemInfo[]? ParseArrayFromConfigObject(JsonValue obj)
    {
        if (obj.Kind != JsonKind.List) return null;
        var items = new ProtoItemInfo[obj.Count];
        for (var i = 0; i < items.Length; i++) items[i].ParseFromConfigObject(obj[i]);
        return items;
    }

    public void Dispose() => extra = null;
}

/// <summary>[record …]</summary>
public sealed partial class ProtoSimpleGetItem : ProtoBase
{
    public ProtoItemInfo[] items = [];
    public override void Read(JsonValue json) => items = ProtoItemInfo.ParseArray(json);
}

public sealed partial class ProtoSellItem : ProtoBase
{
    [At(0)] public ProtoItemInfo[] items = [];
    /// <summary>The player's new total.</summary>
    [At(1)] public int gold;
}

public sealed partial class ProtoUseChestItem : ProtoBase
{
    /// <summary>What the boxes gave.</summary>
    [At(0)] public ProtoItemInfo[] items = [];
    /// <summary>How many boxes are left.</summary>
    [At(1)] public ProtoItemInfo[] chestItem = [];
}

public sealed partial class ProtoBuyShopGoods : ProtoBase
{
    /// <summary>What was bought.</summary>
    [At(0)] public ProtoItemInfo[] items = [];
    /// <summary>What is left of the money.</summary>
    [At(1)] public ProtoItemInfo[] moneyItems = [];
}

public sealed partial class ProtoGetMailReward : ProtoBase
{
    [At(0)] public int state;
    [At(1)] public ProtoItemInfo[] items = [];
}

public sealed partial class ItemUsed
{
    /// <summary>How many are left.</summary>
    [At(0)] public ProtoItemInfo Item;
    /// <summary>[level, experience] of a hero, [_, new total] of wind or oil.</summary>
    [At(1)] public JsonValue News = [];
}
