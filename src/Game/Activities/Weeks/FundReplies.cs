namespace Velmora.Game;

/// <summary>How far the player has come with a fund.</summary>
public sealed partial class ProtoUserActivityInfo
{
    [At(0)] public int user_activity_type;
    [At(1)] public int user_fund_activity_key;
    [At(2)] public int user_fund_activity_sub_key;
    [At(3)] public int user_fund_activity_num;
    [At(4)] public int user_fund_activity_update_time;
    [At(5)] public int user_activity_reward_flag;
}

public partial class ProtoGetUserActivity : ProtoBase
{
    public ProtoUserActivityInfo[] activeInfos = [];
    public override void Read(JsonValue json) => activeInfos = Reading.Array(json, Reading.Record<ProtoUserActivityInfo>);
}

public sealed partial class ProtoSyncFundActivity : ProtoGetUserActivity;

public sealed partial class ProtoGetUserActivityGift : ProtoBase
{
    public ProtoItemInfo[] items = [];
    public override void Read(JsonValue json) => items = ProtoItemInfo.ParseArray(json);
}
