using System.Globalization;

namespace Velmora.Game;

/// <summary>Looks things up by hero or item id.</summary>
[Scripted]
public static partial class PlayerActorUtil
{
    /// <summary>A hero's souls have his id and this much more.</summary>
    public const int SoulOffset = Goods.keepsake;

    // The first quality of each rank, and its colour.
    static readonly int[] ranks = [1, 2, 4, 7, 12, 18];
    static readonly string[] colours = ["WHITE", "GREEN", "BLUE", "VIOLET", "ORANGE", "RED"];
    const int highestQuality = 24;

    static RoleTable? Role(int id) => DataTableMgr.Instance.GetRoleTable(id);

    public static int GetQualityRank(int Quality) =>
        Quality is < 1 or > highestQuality ? 1 : Array.FindLastIndex(ranks, first => first <= Quality) + 1;
    public static int GetMinQualityOfRank(int qualityRank) => ranks[Math.Clamp(qualityRank, 1, ranks.Length) - 1];
    public static string GetQualityName(int quality) =>
        KeywordsMgr.T("COLOR_NAME_" + colours[GetQualityRank(quality) - 1]) + GetQualityNameTail(quality);
    /// <summary>How far above the first quality of its colour: "+2".</summary>
    public static string GetQualityNameTail(int quality) =>
        quality <= highestQuality && quality - GetMinQualityOfRank(GetQualityRank(quality)) is > 0 and var above ? $"+{above}" : "";

    public static string GetMark(int type) => type switch { 1 => "A", 2 => "S", 3 => "S+", 4 => "SS", 5 => "SSS", _ => "" };
    public static int GetRoleMarkById(int itemId) => Role(itemId)?.FellowABS ?? 0;
    public static int GetRoleCharacterType(int id) => Role(id)?.CharacterType ?? 0;
    public static int GetRoleStar(int id) => Role(id)?.Star ?? 0;
    public static int GetRoleMainAttrType(int id) => Role(id)?.MainAttr ?? 0;
    public static string GetRoleName(int id) => Role(id)?.Name ?? "";
    public static string GetRoleDescription(int id) => Role(id)?.Description ?? "";
    public static string GetHeroShowPrefabName(int fellowid) => AvatarData.ShowName(Avatar(fellowid)?.AvatarPrefab);
    internal static AvatarTable? Avatar(int hero) =>
        Role(hero) is { AvatarID: not 0 and var avatar } ? DataTableMgr.Instance.GetAvatarTable(avatar) : null;

    public static bool HasLocation(int id) => DataTableMgr.Instance.GetItemTable(id) is { Location.Length: > 0 };
    public static int GetNpcLevel(int npcId) => DataTableMgr.Instance.GetNpcTable(npcId)?.Level ?? 0;

    public static string GetAttrName(int attrId) => EquipAttributeDate.GetAttrName(attrId);
    /// <param name="modelType">0 for a value, otherwise a share in 1/10000.</param>
    public static string GetAttrValueDes(int attrId, float value, int modelType) =>
        modelType != 0 ? (value / 100).ToString("G7", CultureInfo.InvariantCulture) + "%"
        : EquipAttributeDate.IsPercent(attrId) ? (value * 100).ToString("F1", CultureInfo.InvariantCulture) + "%"
        : $"{(int)value}";

    /// <summary>
    /// The souls that recruiting a hero takes: all of those that lead to his first star and on to the one he comes with.
    /// </summary>
    public static int GetSoulToFellow(int id) => Role(id) is { } role ? SoulsTo(id, Math.Max(role.Star, 1)) : 1;
    public static bool CanAddFellow(int id) =>
        Role(id) is not null && GameMgr.Player.Inventory.GetItemQuantity(id + SoulOffset) >= GetSoulToFellow(id);

    /// <summary>Those that a hero takes next: to come, or for another star once he is aboard. 0 with all stars.</summary>
    internal static int GetSoulWanted(int id) => GameMgr.Player.FellowInventory.GetFellow(id) is { } own
        ? SoulInfo.Instance.GetSoul(id, own.Star) : GetSoulToFellow(id);

    internal static int SoulsTo(int hero, int star) => HeroRules.Souls(DataTableMgr.Instance, hero, star);
}
