/*
 * Finds an item's picture as a package and a name: the type picks the package, and the name is the
 * item's own icon, except for BASE items, which go by id.
 */
namespace Velmora.Game;

/// <summary>The pictures of items.</summary>
[Scripted]
public static partial class VirtualItemExtend
{
    /// <summary>
    /// Null only for a BASE item that Token doesn't list; other unlisted types fall back to
    /// itemlib.
    /// </summary>
    static (string Package, string Name)? Place(VirtualItem item) => (EItemType)item.Type switch
    {
        EItemType.FELLOW or EItemType.SOUL => ("ui/comm/herolib", item.IconName),
        EItemType.EQUIP => ("ui/comm/equiplib", item.IconName),
        EItemType.GEM_FRAGMENT => ("ui/icon/treasure", item.IconName),
        EItemType.SHIP => ("ui/icon/ship", item.IconName),
        EItemType.BASE => Token((EItemID)item.ID) is { } token ? ("res/atlas_common", token) : null,
        _ => ("ui/comm/itemlib", item.IconName),
    };

    /// <summary>
    /// A null here makes Place null too, so a new BASE id needs its entry.
    /// </summary>
    static string? Token(EItemID id) => id switch
    {
        EItemID.GOLD => "Token_Gold", EItemID.DIAMOND => "Token_Diamond", EItemID.STAMINA => "Token_Physical", EItemID.LEAGUE_EXP => "",
        EItemID.MEDAL_OF_HONOUR => "icon_pvp", _ => null,
    };
}
