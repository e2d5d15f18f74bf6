namespace Velmora.Game;

// What the tavern has to offer, as the tables say.
partial class LotteryData
{
    static DataTableMgr Tables => DataTableMgr.Instance;

    /// <summary>What holds for the player's level and VIP level.</summary>
    public LotteryGroupTable.stLotteryGroupItem? GetLotteryGroupItemByType(int type) =>
        Tables.GetLotteryGroupTable(type)?.For(Player.Level, Player.VIPLv);

    /// <summary>The price without discount.</summary>
    public VirtualItem? GetConsumeItemByType(int type) => GetLotteryGroupItemByType(type)?.ConsumeItemList is [var cost, ..]
        ? VirtualItem.Creator(cost) : null;

    /// <summary>Everything that can be drawn, each once.</summary>
    public List<VirtualItem> GetAllItemsByType(int boxType)
    {
        if (GetLotteryGroupItemByType(boxType) is not { } offer) return [];
        var pools = offer.SpecialGroup.Where(promise => promise.Length > 1)
            .Select(promise => promise[1]).Prepend(offer.NormalGroupId).Distinct();
        return [.. pools.SelectMany(pool => Tables.GetLotteryItemGroupTable(pool)?.SubGroupIdList ?? []).Distinct()
            .SelectMany(part => Tables.GetLotteryItemTable(part)?.data ?? [])
            .DistinctBy(item => item.ItemID).Select(item => VirtualItem.Creator(item.ItemID, item.ItemType, 1))];
    }

    /// <summary>Those of one type, by their quality.</summary>
    public Dictionary<int, List<VirtualItem>> GetItemsByType(int boxType, int itemType) =>
        GetAllItemsByType(boxType).Where(item => item.Type == itemType).GroupBy(item => item.Quality)
            .ToDictionary(quality => quality.Key, quality => quality.ToList());

    /// <summary>After so many draws a better one is certain; −1 when nothing is promised.</summary>
    public int GetDiamondNecessarilyFellowCount(int boxType) => Least(GetLotteryGroupItemByType(boxType)?.SpecialGroup);
    /// <summary>The least favour that a draw gives; −1 when it gives none.</summary>
    public int GetBaseFavourableCount(int boxType) => Least(GetLotteryGroupItemByType(boxType)?.Favourable);
    static int Least(int[][]? lists) => lists?.Where(list => list.Length > 0).Select(list => list[0]).DefaultIfEmpty(-1).Min() ?? -1;

    /// <summary>The highest threshold that is reached, or the first one on the way to it.</summary>
    public int GetCurrentFavourableMaxValue(int currentFavourable) =>
        LotteryRoom.Threshold(Tables.Rows<LotteryFavourableTable>().Select(row => row.id), currentFavourable);
    /// <summary>The threshold above so much favour; 0 when there is none.</summary>
    internal static int GetNextFavourableValue(int favour) =>
        Tables.Rows<LotteryFavourableTable>().Select(row => row.id).Where(step => step > favour).DefaultIfEmpty().Min();

    /// <summary>Whom that favour lets the player choose from.</summary>
    public List<PlayerActor> GetPlayerActorListByFavourable(int currentFavourable) =>
        [.. (Tables.GetLotteryFavourableTable(GetCurrentFavourableMaxValue(currentFavourable))?.AddItemList ?? [])
            .Select(choice => (EItemType)choice.Type switch
        {
            EItemType.FELLOW => PlayerActor.CreatePlayerActor(choice.ID),
            EItemType.SOUL => PlayerActor.CreatePlayerActor(choice.ID - PlayerActorUtil.SoulOffset),
            _ => null,
        }).OfType<PlayerActor>()];
}
