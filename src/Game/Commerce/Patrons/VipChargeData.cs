namespace Velmora.Game;

/// <summary>What is sold for money, by its kind, and the chests of the patron levels.</summary>
public partial class VipChargeData
{
    public const int TypeCharge = VipOffer.Glints, TypeMonthCard = VipOffer.Card, TypeGift = VipOffer.Chest,
        TypeDoubleCharge = VipOffer.First, TypeLiangTongPackage = VipOffer.Carrier;

    // One channel sells offers of its own.
    const int ownOffers = 2818;
    static int Platform => ChannelsConfig.PARTNER_ID == $"{ownOffers}" ? ownOffers : PlatformType.ForAndroid;

    /// <summary>Chests are the same everywhere; everything else is sold by platforms.</summary>
    static FromTables<Dictionary<int, VipChargeTable>> Kind(int kind) => new(tables =>
        tables.Rows<VipChargeTable>().Where(row => row.IsMonth == kind && (kind == TypeGift || row.PlatformType == Platform))
            .ToDictionary(row => row.id));
    static readonly FromTables<Dictionary<int, VipChargeTable>> cards = Kind(TypeMonthCard), gifts = Kind(TypeGift),
        packs = Kind(TypeDoubleCharge), carrier = Kind(TypeLiangTongPackage);

    public Dictionary<int, VipChargeTable> MonthCardTables => cards.Value;
    public Dictionary<int, VipChargeTable> LianTongPackageData => carrier.Value;

    /// <summary>The cheapest first.</summary>
    public List<VipChargeTable> GetSortedDoubleChargeTables() => [.. packs.Value.Values.OrderBy(row => row.Price)];
    public List<VipChargeTable> GetSortedMonthCardTables() => [.. cards.Value.Values.OrderBy(row => row.Price)];

    /// <summary>What is ordered instead of an offer that has been bought before; 0 when there is nothing else.</summary>
    public int GetChargeId(int id) => DataTableMgr.Instance.GetVipChargeTable(id)?.InsteadItem ?? 0;
}
