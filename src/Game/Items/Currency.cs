/*
 * Pairs each currency id with a reader and a writer of the player's total, so that Held and Set
 * need no case for each currency. Some pairs stand for a property of the player, others for a
 * quantity in his bag. Set answers an unknown id with false and changes nothing, whereas Held
 * passes it on to the player's GetBaseMoney.
 */
namespace Velmora.Game;

/// <summary>Currencies and counters under the ids by which costs and rewards name them, and where the player keeps each.</summary>
public static class Currency
{
    /// <summary>
    /// Both take the player as an argument instead of keeping him, so the table, built once, still
    /// serves when GameMgr.Player becomes another object.
    /// </summary>
    readonly record struct Holder(Func<LocalPlayerInfoData, int> Get, Action<LocalPlayerInfoData, int> Set);

    static readonly Dictionary<EItemID, Holder> holders = new()
    {
        [EItemID.GOLD] = new(player => player.Gold, (player, count) => player.Gold = count),
        [EItemID.DIAMOND] = new(player => player.Credit, (player, count) => player.Credit = count),
        [EItemID.STAMINA] = new(player => player.CurrentStamina, SetStamina),
        [EItemID.ENEGY] = new(player => player.Energy, (player, count) => player.Energy = count),
        [EItemID.FRIEND_POINT] = new(player => player.FrendPoint, (player, count) => player.FrendPoint = count),
        [EItemID.PRESTIGE] = new(player => player.AlliCoin, (player, count) => player.AlliCoin = count),
        [EItemID.LEAGUE_EXP] = new(player => player.CurrentExp, (player, count) => player.CurrentExp = count),
        [EItemID.MEDAL_OF_HONOUR] = new(player => player.ArenaCoin, (player, count) => player.ArenaCoin = count),
        [EItemID.WAKE_DUST] = new(player => player.WakeDust, (player, count) => player.WakeDust = count),
        [EItemID.SHIPFAME] = new(player => player.ShipFame, (player, count) => player.ShipFame = count),
        [EItemID.VIP_EXP] = new(player => player.TotalVipExp, (player, count) => player.TotalVipExp = count),
        [EItemID.GemLowCoin] = new(player => player.TreasureLowCoin, (player, count) => player.TreasureLowCoin = count),
        [EItemID.GemHighCoin] = new(player => player.TreasureHighCoin, (player, count) => player.TreasureHighCoin = count),
        // These lie in the bag like other items.
        [EItemID.AdventureMap] = InBag(EItemID.AdventureMap),
        [EItemID.HeroCoin] = InBag(EItemID.HeroCoin),
        [EItemID.GuildFight] = InBag(EItemID.GuildFight),
        [EItemID.CrossServiceArenaLowCoin] = InBag(EItemID.CrossServiceArenaLowCoin),
        [EItemID.CrossServiceArenaHighCoin] = InBag(EItemID.CrossServiceArenaHighCoin),
        [EItemID.ExpeditionLowCoin] = InBag(EItemID.ExpeditionLowCoin),
        [EItemID.ExpeditionHighCoin] = InBag(EItemID.ExpeditionHighCoin),
    };

    /// <summary>
    /// Set passes on no item type, so the bag is told CONSUMABLE for these ids.
    /// </summary>
    static Holder InBag(EItemID id) =>
        new(player => player.Inventory.GetItemQuantity((int)id),
            (player, count) => player.Inventory.SetItem((int)id, (int)EItemType.CONSUMABLE, count));

    static void SetStamina(LocalPlayerInfoData player, int count)
    {
        // Only crossing the limit from below counts: were it 100, going from 90 to 120 would raise
        // the flag, but going from 100 to 120 would not. The test has to precede the assignment,
        // which overwrites the old total.
        if (count >= LocalPlayerInfoData.MAX_STAMINA && player.CurrentStamina < LocalPlayerInfoData.MAX_STAMINA)
            player.IsShowStaminaOverflow = true;
        player.CurrentStamina = count;
    }

    public static bool Knows(int id) => holders.ContainsKey((EItemID)id);
    public static int Held(int id) => holders.TryGetValue((EItemID)id, out var holder) ? holder.Get(GameMgr.Player)
        : GameMgr.Player.GetBaseMoney(id);
    /// <summary>The new total. False when there is no such currency.</summary>
    public static bool Set(int id, int count)
    {
        // Intake relies on this false to log a reward that it can't book.
        if (!holders.TryGetValue((EItemID)id, out var holder)) return false;
        holder.Set(GameMgr.Player, count);
        return true;
    }
}
