namespace Velmora.Game;

/// <summary>The player's VIP level: what it allows, and which levels he has not looked at yet.</summary>
[Scripted]
public partial class VipData
{
    public const int CONSUME_ID_STAMINA = 1, CONSUME_ID_ARENACNT = 2, CONSUME_ID_GOLD = 3, CONSUME_ID_ELITEFRESH = 4,
        CONSUME_ID_ENERGY = 5;

    // Made anew with the tables.
    readonly FromTables<Dictionary<int, VipItem>> levels = new(_ => []);
    VipItem? own;

    public VipData()
    {
        Listen(this, EID_BUY_VIP_RECHARGE, e => OnRecharged(e.Code));
        Listen(this, EID_SDK_RECHARGE_SUCCESS, _ => { if (!MayBePaid) mRechargeID = 0; });
    }

    public int MaxVipLevel => LocalPlayerInfoData.s_MaxVipLevel;

    public VipItem GetVipItem(int level)
    {
        if (!levels.Value.TryGetValue(level, out var item)) levels.Value[level] = item = new(level);
        if (!item.IsGetInfo) item.SetInfo();
        return item;
    }
    public VipItem CurVipItem { get => own ?? GetVipItem(GameMgr.Player.VIPLv); set => own = value; }
    /// <summary>The level has changed.</summary>
    public void SetVipData() => own = null;

    // Counts that scripts keep. Those of wind, gulls and lamp oil stand with the player.
    public int StaminaBuyCnt { get; set; }
    public int GoldBuyCnt { get; set; }
    public int EleteBuyCnt { get; set; }
    public int EnergyBuyCnt { get; set; }

    static Stored<int> Seen(int level) => new($"{{cid}}vipLevel{level}", 0);

    /// <summary>The levels up to the player's whose gift he has not looked at.</summary>
    public List<int> NoSeeVipList { get { ConfigNoSeeVipList(); return unseen; } }
    readonly List<int> unseen = [];
    /// <summary>Those that were reached since login.</summary>
    public List<int> TempNoSeeVipList { get; } = [];

    public void ConfigNoSeeVipList()
    {
        unseen.Clear();
        unseen.AddRange(Enumerable.Range(0, GameMgr.Player.VIPLv + 1).Where(level => Seen(level).Value == 0));
    }
    public void AddTempNoSeeVip(int vipLevel) { if (!TempNoSeeVipList.Contains(vipLevel)) TempNoSeeVipList.Add(vipLevel); }
    public void RemoveNoSeeVip(int vipLevel)
    {
        if (unseen.Remove(vipLevel)) Seen(vipLevel).Value = 1;
        TempNoSeeVipList.Remove(vipLevel);
    }
}
