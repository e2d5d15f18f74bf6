namespace Velmora.Game;

/// <summary>The recharge offers.</summary>
public partial class VipChargeData
{
    public const int TypeMonthCard = 1, TypeLiangTongPackage = 5;

    // One channel sells offers of its own.
    const int ownOffers = 2818;
    static int Platform => ChannelsConfig.PARTNER_ID == $"{ownOffers}" ? ownOffers : PlatformType.ForAndroid;

    static readonly FromTables<Dictionary<int, VipChargeTable>> monthCards = new(tables =>
        tables.Rows<VipChargeTable>().Where(row => row.IsMonth == TypeMonthCard && row.PlatformType == Platform).ToDictionary(row => row.id));

    /// <summary>The month cards on sale, by their id.</summary>
    public Dictionary<int, VipChargeTable> MonthCardTables => monthCards.Value;
}
