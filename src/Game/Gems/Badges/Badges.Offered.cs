namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class BadgeItem
{
    public int[][] ComsumeItem => row.ConsumeItem ?? [];
}

partial class BadgeManager
{
    public List<BadgeItem> GetBadgeById(int id) =>
        [.. BadgeItems.Where(badge => badge.ID == id).OrderBy(badge => badge.EnchantId).ThenBy(badge => badge.Level)];
}
