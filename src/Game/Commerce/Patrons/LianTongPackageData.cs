namespace Velmora.Game;

/// <summary>The packages that come with the phone bill.</summary>
public sealed class LianTongPackageData() : PaidGifts<LianTongPackageItem>(VipChargeData.TypeLiangTongPackage)
{
    public const int NotHave = 0, HaveBuy = 1, HaveGet = 2;

    protected override LianTongPackageItem Make(int id) => new(id);
    protected override int Mark => ERD_XIAO_WO_TOP;

    public Dictionary<int, LianTongPackageItem> Packages => All;
    public LianTongPackageItem? GetPackage(int id) => All.GetValueOrDefault(id);
    /// <summary>The player's level from which they are offered; 0 while there are none.</summary>
    public int OpenLevel => All.Values.Select(package => package.OpenLevel).Where(level => level > 0).DefaultIfEmpty().Min();
    public bool mIsShow => OpenLevel > 0 && GameMgr.Player.Level >= OpenLevel;

    public void SetPackageInfo(JsonValue packages) => Set(packages);
    public int RequestLianTongPackageStatus() => Request("month_card_status_xiaowo", EID_XIAO_WO_INFO);
}

public sealed class LianTongPackageItem(int id) : PaidGift(id, countsToday: false)
{
    VipXiaowoRewardTable? Row => DataTableMgr.Instance.GetVipXiaowoRewardTable(ProductID);

    public int OpenLevel => Row?.OpenLevel ?? 0;
    public string Name => Row?.RewardName ?? "";
    public ItemData[] PackageRewards => Row?.Reward ?? [];
    public int Price => Player.VipChargeInfo.LianTongPackageData.GetValueOrDefault(ProductID)?.Price ?? 0;
    public int PackageState => State;
    public int RequestPackageReceive() => Claim("month_card_gift_xiaowo", ProductID, EID_XIAO_WO_INFO);
}
