/*
 * Prices the next purchase from the number already made. The lists come from columns of the
 * consume table, one price for each row, and the count is the index: count 0 reads the first row.
 * The public methods differ only in what happens beyond the list, and the three helpers at the end
 * decide that; two of them correct the index and leave the reading to Listed.
 */
namespace Velmora.Game;

// What the next purchase costs when so many have been made.
partial class VipData
{
    static readonly FromTables<List<int>> stamina = Column(row => row.BuyStamina), arena = Column(row => row.BuyArena),
        gold = Column(row => row.BuyGolds), elite = Column(row => row.RefreshElite),
        energy = Column(row => row.BuyEnergy), rematch = Column(row => row.Rematch), tickets = Column(row => row.GlobalRankBuyTickets),
        repairs = Column(row => row.YuanzhengReviveTimes),
        expeditions = Column(row => row.YuanzhengResetTimes), robberies = Column(row => row.FreightFightTimes),
        speed = Column(row => row.FreightSpeedUpTimes),
        guildScenes = Column(row => row.AllianceNormalSceneChallengeBuy), magicClash = Column(row => row.BuyMagicClashCost),
        goldClash = Column(row => row.BuyGoldClashCost);
    /// <summary>
    /// Keeps the rows in the order the table gives them, as the position is the number of purchases
    /// made.
    /// </summary>
    static FromTables<List<int>> Column(Func<ConsumeVipTable, int> price) =>
        new(tables => [.. tables.Rows<ConsumeVipTable>().Select(price)]);

    // These two are filled by scripts.
    readonly List<int> signAgain = [], roulette = [];

    public int GetStaminaCost(int consumeCnt) => Clamped(stamina.Value, consumeCnt);
    public int GetBuyGoldCCost(int consumeCnt) => Clamped(gold.Value, consumeCnt);
    public int GetBuyEnergyCost(int consumeCnt) => Clamped(energy.Value, consumeCnt);

    public int GetArenaCntCost(int consumeCnt) => Rising(arena.Value, consumeCnt);
    public int GetBuyMagicClashCntCost(int consumeCnt) => Rising(magicClash.Value, consumeCnt);
    public int GetBuyGoldClashCntCost(int consumeCnt) => Rising(goldClash.Value, consumeCnt);
    public int GetBuyExpeditionRepairShipCntCost(int consumeCnt) => Rising(repairs.Value, consumeCnt);
    public int GetExpeditionSceneResetCost(int consumeCnt) => Rising(expeditions.Value, consumeCnt);
    public int GetBuyFreightRobCost(int consumeCnt) => Rising(robberies.Value, consumeCnt);
    public int GetBuyFreightAccelerateCost(int consumeCnt) => Rising(speed.Value, consumeCnt);

    public int GetFreshEliteCost(int consumeCnt) => Listed(elite.Value, consumeCnt);
    public int GetSignAgainCost(int consumeCnt) => Listed(signAgain, consumeCnt);
    /// <summary>
    /// The first RefreshArena rematches are free, and the price list starts after them. With 3 free
    /// ones, counts 0 to 2 cost 0, count 3 reads index 0 and count 4 index 1.
    /// </summary>
    public int GetArenaRematchCost(int consumeCnt) =>
        consumeCnt < CurVipItem.RefreshArena ? 0 : Listed(rematch.Value, consumeCnt - CurVipItem.RefreshArena);

    /// <summary>The last price stays; it also stands for counts that cannot be.</summary>
    static int Clamped(List<int> prices, int count) => Listed(prices, (uint)count < (uint)prices.Count ? count : prices.Count - 1);
    /// <summary>The last price stays.</summary>
    static int Rising(List<int> prices, int count) => Listed(prices, Math.Min(count, prices.Count - 1));
    /// <summary>
    /// The unsigned comparison turns a negative count into a huge one, so one test covers both
    /// ends. An empty list gets here as index -1 from the helpers above, and is logged and priced
    /// 0.
    /// </summary>
    static int Listed(List<int> prices, int count)
    {
        if ((uint)count < (uint)prices.Count) return prices[count];
        Log.e("array index out of range.");
        return 0;
    }
}
