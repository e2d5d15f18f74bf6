namespace Velmora.Game;

/// <summary>Icons, frames and stars of everything that can be owned. Pictures arrive by themselves, and the latest wish of a widget counts.</summary>
public static class Looks
{
    const string frames = "ui/comm/framelib", firstEmpty = "frame-item";
    const int firstSoul = 19001, lastSoul = 19999, highGem = 5;

    static void Put(Picture? picture, string package, string name) { if (picture.IsAlive()) Load.Picture(package, name).Into(picture); }

    /// <summary>The package that holds the icon of an item.</summary>
    public static string IconPackage(int id, int type) => (EItemType)type switch
    {
        _ when id is >= firstSoul and <= lastSoul => "ui/comm/herolib",
        EItemType.FELLOW => "ui/comm/herolib",
        EItemType.EQUIP or EItemType.EQUIP_CONBINE_SCROLL => "ui/comm/equiplib",
        EItemType.GEM_FRAGMENT => "ui/icon/treasure",
        EItemType.SHIP or EItemType.SHIP_UP_FRAGMENT => "ui/icon/ship",
        EItemType.PORTRAIT_ITEM => "ui/comm/playerlib",
        _ => "ui/comm/itemlib",
    };

    public static void Icon(Picture? picture, VirtualItem? item)
    {
        if (item is null) picture.IfAlive()?.Sprite = null;
        else Put(picture, IconPackage(item.ID, item.Type), item.IconName);
    }
    public static void Icon(Picture? picture, int id)
    {
        if (DataTableMgr.Instance.GetItemTable(id) is { Icon: { } icon } row) Put(picture, IconPackage(id, row.ItemType), icon);
    }

    /// <summary>The frame tells kind and quality; without an item it is empty.</summary>
    public static void Frame(Picture? picture, VirtualItem? item) => Put(picture, frames, item is null ? firstEmpty : FrameName(item));

    public static string FrameName(VirtualItem item) => item switch
    {
        { Type: (int)EItemType.PORTRAIT_ITEM } => "icon_txjb",
        { IsFragment: true } => $"border_piece_{item.Quality}",
        { Type: (int)EItemType.SHIP } => "border_ship",
        { Type: (int)EItemType.EQUIP } => PieceFrame(item),
        { Type: (int)EItemType.GEM } => GemFrame(item),
        { Type: (int)EItemType.FELLOW, IsPlayerActor: true } => HeroFrameName(item.Quality),
        _ => $"border_item_{item.Quality}",
    };

    // A piece that has broken through looks one quality better, and one made for a single hero has a frame of its own.
    static string PieceFrame(VirtualItem item)
    {
        var quality = Math.Min(item.Quality + (item is EquipItemNew { BreakthroughLevel: > 0 } ? 1 : 0), 6);
        return DataTableMgr.Instance.GetEquipTable(item.ID) is { ExclusiveId: not 0 } ? $"border_zhuanshu_{quality}" : $"border_item_{quality}";
    }

    static string GemFrame(VirtualItem item) => item.Quality < highGem ? $"border_item_{item.Quality}" : $"border_treasure_{item.Quality}";

    public static string HeroFrameName(int quality) => $"border_hero_{PlayerActorUtil.GetQualityRank(quality)}";
    public static void HeroFrame(Picture? picture, int quality) => Put(picture, frames, HeroFrameName(quality));

    /// <summary>Stars come in tiers of six: seven are one of the second tier and five or more of the first.</summary>
    public static void Stars(Node? group, int count)
    {
        var place = 0;
        foreach (var star in group.IfAlive()?.Children.ToArray() ?? [])
        {
            star.Active = place < count;
            if (star.Active) Put(star.Get<Picture>(), frames, $"icon_star{(count - 1 - place) / 6 + 1}");
            place++;
        }
    }

    /// <summary>What a hero does on board.</summary>
    public static void Kind(Picture? picture, int characterType) =>
        Put(picture, "res/atlas_common", "icon_hero_" + characterType switch { 0 => "atk", 1 => "def", 2 => "heal", 4 => "mag", _ => "assist" });
}
