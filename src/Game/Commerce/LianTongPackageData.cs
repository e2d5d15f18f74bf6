namespace Velmora.Game;

/// <summary>The carrier's month package.</summary>
public partial class LianTongPackageData
{
    static readonly FromTables<int> openLevel = new(tables => tables.Rows<VipChargeTable>().Where(row => row.IsMonth == VipChargeData.TypeLiangTongPackage)
        .Select(row => tables.GetVipXiaowoRewardTable(row.id)?.OpenLevel ?? 0).Where(level => level > 0).DefaultIfEmpty().Min());

    /// <summary>The player's level from which it is offered; 0 while there is none.</summary>
    public int OpenLevel => openLevel.Value;
    public bool mIsShow => OpenLevel > 0 && GameMgr.Player.Level >= OpenLevel;

    [Awaits("the carrier package")] public void SetPackageInfo(JsonValue packages) { }
    [Awaits("the carrier package")] public void RequestLianTongPackageStatus() { }
}
