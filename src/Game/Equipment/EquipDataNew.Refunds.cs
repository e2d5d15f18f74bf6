namespace Velmora.Game;

// What the player is told before he melts or resets.
partial class EquipDataNew
{
    public List<VirtualItem> GetMeltMeterials(EquipItemNew equip) => Shown(equip.Progress.Melted(1));
    /// <summary>Here the pieces that breakthroughs have used up count too.</summary>
    public List<VirtualItem> GetMeltMeterials(List<EquipItemNew> equipItems) =>
        Shown(EquipProgress.Sum(equipItems.SelectMany(piece => piece.Progress.Melted(1 + piece.Progress.Copies))));

    /// <summary>First the pieces that breakthroughs have used up, one by one, then everything else.</summary>
    public List<ItemData> GetResetMaterials(List<EquipItemNew> equipItems) =>
        [.. equipItems.SelectMany(piece => Enumerable.Range(0, piece.Progress.Copies).Select(_ => new ItemData(piece.ID))),
            .. EquipProgress.Sum(equipItems.SelectMany(piece => piece.Progress.Spent))];

    static List<VirtualItem> Shown(List<ItemData> items) => items.ConvertAll(item =>
    {
        var shown = VirtualItem.Creator(item.ID) ?? new VirtualItem { ID = item.ID, Type = item.Type };
        shown.Count = item.Count;
        return shown;
    });
}
