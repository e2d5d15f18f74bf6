namespace Velmora.Game;

/// <summary>Cells of things that can be won: a touch tells what they are.</summary>
static class Prizes
{
    /// <summary>One with the parts ImgItem, ImgFrame and LblNumberLevel.</summary>
    public static void Fill(Cell cell, ItemData item) =>
        Fill(cell, VirtualItem.Creator(item), "LblNumberLevel", ShortNumber.Thousands(item.Count));

    public static void Fill(Cell cell, VirtualItem item, string number, string count)
    {
        Looks.Icon(cell.Node.Find<Picture>("ImgItem"), item);
        Looks.Frame(cell.Node.Find<Picture>("ImgFrame"), item);
        cell.Text(number, count);
        cell.Tap(() => UIMessage.Instance.ShowDetailInfoByID(item.ID, cell.Node));
    }
}
