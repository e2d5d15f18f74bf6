namespace Velmora.Game;

/// <summary>
/// Icons, frames and stars of everything that can be owned. Pictures arrive by themselves, and the latest wish of a widget counts.
/// </summary>
public static class Looks
{
    public const string Frames = "ui/comm/framelib", Heroes = "ui/comm/herolib", Common = "res/atlas_common";
    const string skin = "ui/comm/skin";
    const int firstSoul = 19001, lastSoul = 19999, highGem = 5;

    /// <summary>Shows a sprite.</summary>
    /// <param name="otherwise">Shown where there is none; empty clears the picture, null leaves it as it is.</param>
    public static void Put(Picture? picture, string package, string name, string? otherwise = "")
    {
        if (!picture.IsAlive()) return;
        var first = !Load.Knows(picture);
        var load = Load.Picture(package, name).Into(picture, sprite =>
        {
            if (sprite is not null || otherwise is "") picture.Sprite = sprite;
            else if (otherwise is not null) Put(picture, package, otherwise);
        });
        // Until it has come, the place would show what was there before: other goods, or the example of the template.
        if (!load.Done && otherwise is not null && (first || !Dresses(package))) picture.Sprite = null;
    }

    /// <summary>Frames, buttons and signs: where one follows another there is always one, or the place would blink.</summary>
    static bool Dresses(string package) => package is Frames or skin || package.StartsWith("res/atlas_", StringComparison.Ordinal);

    /// <summary>The package that holds the icon of an item.</summary>
    public static string IconPackage(int id, int type) => (EItemType)type switch
    {
        _ when id is >= firstSoul and <= lastSoul => Heroes,
        EItemType.FELLOW => Heroes,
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
    public static void Frame(Picture? picture, VirtualItem? item)
    {
        if (item is null) NoFrame(picture); else Put(picture, Frames, FrameName(item));
    }
    public static void NoFrame(Picture? picture) => Put(picture, skin, "Mark_Nothing");

    public static string FrameName(VirtualItem item) => item switch
    {
        { Type: (int)EItemType.PORTRAIT_ITEM } => "icon_txjb",
        { IsFragment: true } => $"border_piece_{item.Quality}",
        { Type: (int)EItemType.SHIP } => "border_ship",
        { Type: (int)EItemType.EQUIP } => PieceFrame(item),
        { Type: (int)EItemType.GEM } => GemItem.GetGemQuality(item.ID, 0) is < highGem and var quality ? $"border_item_{quality}"
            : $"border_treasure_{item.Quality}",
        NpcPlayerActor or { Type: (int)EItemType.FELLOW, IsPlayerActor: true } => HeroFrameName(item.Quality),
        _ => $"border_item_{item.Quality}",
    };

    // A piece that has broken through looks one quality better, and one made for a single hero has a frame of its own.
    static string PieceFrame(VirtualItem item) =>
        PieceFrame(item.ID, item.Quality + (item is EquipItemNew { BreakthroughLevel: > 0 } ? 1 : 0));
    internal static string PieceFrame(int id, int quality) =>
        (DataTableMgr.Instance.GetEquipTable(id) is { ExclusiveId: not 0 } ? "border_zhuanshu_" : "border_item_") + Math.Min(quality, 6);

    public static string HeroFrameName(int quality) => $"border_hero_{PlayerActorUtil.GetQualityRank(quality)}";
    public static void HeroFrame(Picture? picture, int quality) => Put(picture, Frames, HeroFrameName(quality));
    public static void PieceOfFrame(Picture? picture, int quality) => Put(picture, Frames, $"border_piece_{quality}", "BorderFrame_Chip0");

    /// <summary>Stars come in tiers of six: seven are one of the second tier and five or more of the first.</summary>
    public static void Stars(Node? group, int count) => Stars(group.IfAlive()?.Children.ToArray() ?? [], count);
    public static void Stars(IEnumerable<Node?> stars, int count, string package = Frames, string name = "icon_star")
    {
        foreach (var (place, star) in stars.Index())
        {
            if (!star.IsAlive()) continue;
            star.Active = place < count;
            if (star.Active) Put(star.Get<Picture>(), package, $"{name}{(count - 1 - place) / 6 + 1}");
        }
    }

    /// <summary>The stars that a badge of this kind begins with; nothing else has any.</summary>
    public static void BadgeStars(Node? group, VirtualItem item)
    {
        group?.Active = item.Type == (int)EItemType.BADGE_ITEM;
        if (group is { Active: true }) Stars(group, new BadgeItem(item.ID, 1, 0).Star);
    }

    /// <summary>The plate of a patron; others have none.</summary>
    public static void Patron(Picture? plate, int level)
    {
        plate?.Node.Active = level > 0;
        if (level > 0) Put(plate, "res/atlas_vip", $"vip_{level}");
    }

    /// <summary>How many times as much is found just now; hidden on usual days.</summary>
    public static void Multiple(Picture? badge, int times)
    {
        badge.IfAlive()?.Node.Active = times >= 1;
        if (times >= 1) Put(badge, "res/atlas_newcommon", $"thefestival_icon_{times}_a");
    }

    /// <summary>What a hero does on board.</summary>
    public static void Kind(Picture? picture, int characterType) =>
        Put(picture, Common, "icon_hero_" + characterType switch { 0 => "atk", 1 => "def", 2 => "heal", 4 => "mag", _ => "assist" });
}
