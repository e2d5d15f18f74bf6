namespace Velmora.Game;

partial class LocalPlayerInfoData
{
    [Owned(6, Eager = true)] public partial MonthCardData MonthCard { get; }
    [Owned(7, Eager = true)] public partial LianTongPackageData LianTongPackage { get; }
    [Owned(9)] public partial LotteryData Lottery { get; }
    [Owned(10)] public partial ActivityLotteryData ActivityLottery { get; }
    [Owned(11)] public partial EquipLotteryData EquipLottery { get; }
    [Owned(27)] public partial ShopData Shop { get; }
    [Owned(34)] public partial VipData VIP { get; }
    [Owned(43, Relogin.SameRole)] public partial VipChargeData VipChargeInfo { get; }
}
