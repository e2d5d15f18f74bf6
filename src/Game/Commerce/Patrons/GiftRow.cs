namespace Velmora.Game;

/// <summary>A few gifts side by side, as copies of the first one.</summary>
static class GiftRow
{
    public static void Fill(Node? row, ItemData[] gifts)
    {
        if (row?.Children.FirstOrDefault() is not { } first) return;
        while (row.Children.Count() < gifts.Length) first.Copy(row);
        foreach (var (place, cell) in row.Children.ToArray().Index())
        {
            cell.Active = place < gifts.Length;
            if (cell.Active) ItemCell.Fill(cell, VirtualItem.Creator(gifts[place]));
        }
    }
}
