/*
 * Turns the ids of portraits, frames, flags and achievements into sprite names, which Looks.Put
 * then brings to the pictures. Portraits, frames and guild icons are looked up in PortraitData,
 * flags and achievements in Tables. Most overloads only unpack an object or look up an id, then
 * call the one that does the work. A missing entry is mostly replaced by a usual name, but a
 * missing guild icon or enemy leaves the picture untouched.
 */
namespace Velmora.Game;

// Who a player or a guild is.
partial class UIUtility
{
    const string flags = "res/atlas_guildflag";

    /// <summary>
    /// An id that PortraitData does not know gives null, and the usual portrait is asked for
    /// instead.
    /// </summary>
    public static void FillPlayerIcon(int id, Picture? icon) =>
        Looks.Put(icon, Looks.Heroes, PortraitData.Instance.Find(id)?.SrcName ?? PortraitItem.Usual, PortraitItem.Usual);
    public static void FillPortrait(int id, Picture? img) => FillPlayerIcon(id, img);
    public static void FillPlayerSpecialIcon(int id, Picture? icon) =>
        Looks.Put(icon, PortraitItem.Package, PortraitData.Instance.Find(id)?.SpecialName ?? PortraitItem.UsualSpecial,
            PortraitItem.UsualSpecial);
    public static void FillPlayerFrame(int frameId, Picture? frame) =>
        Looks.Put(frame, PortraitItem.Package, PortraitData.Instance.GetFrameItem(frameId)?.SrcName ?? FrameItem.Usual, FrameItem.Usual);
    public static void FillPortraitFrame(int id, Picture? img) => FillPlayerFrame(id, img);
    public static void FillPlayerIcon(EnemyData? enemy, Picture? icon) { if (enemy is not null) FillPlayerIcon(enemy.Icon, icon); }
    public static void FillPlayerFrame(EnemyData? enemy, Picture? frame) { if (enemy is not null) FillPlayerFrame(enemy.Frame, frame); }

    public static void FillPlayerInfo(LocalPlayerInfoData player, Picture? imgIcon, Picture? imgFrame, Label? lblLv) =>
        FillPlayerInfo(player.PortraitIconID, player.PortraitFrameIconID, player.Level, imgIcon, imgFrame, lblLv);
    public static void FillPlayerInfo(int iconID, int frameID, int level, Picture? imgIcon, Picture? imgFrame, Label? lblLv)
    {
        // Here the names are built straight from the ids, without PortraitData: iconID 9003 gives
        // "icon-9003". A portrait whose SrcName follows another pattern therefore shows only
        // through FillPlayerIcon.
        Looks.Put(imgIcon, Looks.Heroes, $"icon-{iconID}", "icon-9001");
        Looks.Put(imgFrame, Looks.Frames, $"pframe-{frameID}", "pframe-101");
        Write(lblLv, $"{level}");
    }

    public static void FillGuildIcon(int IconId, Picture? icon) => FillGuildIcon(PortraitData.Instance.GetGuildIconItem(IconId), icon);
    public static void FillGuildIcon(GuildIconItem? mGuild, Picture? icon)
    {
        // An unknown id arrives here as null, and the picture keeps what it showed before.
        if (mGuild is not null) Looks.Put(icon, GuildIconItem.Package, mGuild.IconName, GuildIconItem.Usual);
    }

    public static void FillGuildFlag(Picture? iconImg, Picture? colorImg, GuildFlagItem flag)
    {
        Looks.Put(iconImg, flags, flag.IconName);
        // A flag is never seen through.
        if (colorImg.IsAlive()) colorImg.Colour = StringToColor(flag.Color) with { A = 1 };
    }
    /// <summary>
    /// Both ids are looked up in the same table and read from the same field, EntryValue.
    /// Exchanging them still compiles, but a colour would then be used as the name of a sprite.
    /// </summary>
    public static void FillGuildFlag(Picture? iconImg, Picture? colorImg, int iconID, int colorID) =>
        FillGuildFlag(iconImg, colorImg, new(GetAllianceFlagIcon(iconID), FlagColour(colorID)));
    public static void FillGuildFlagWithAchievementLevel(Picture? iconImg, Picture? bgImg, Picture? achievementIcon, int iconID,
        int colorID, int achievementLevel)
    {
        // Both calls work on bgImg: this one sets its Colour, the next asks for its sprite.
        FillGuildFlag(iconImg, bgImg, iconID, colorID);
        FillGuildAchievementIcon(achievementIcon, bgImg, achievementLevel);
    }
    public static void FillGuildAchievementIcon(Picture? img, string iconName, Picture? bgImg, string bgName)
    {
        Looks.Put(img, flags, iconName);
        Looks.Put(bgImg, flags, bgName);
    }
    public static void FillGuildAchievementIcon(Picture? img, Picture? bgImg, int achievementLevel) =>
        FillGuildAchievementIcon(img, GetAllianceAchieveIcon(achievementLevel), bgImg, GetAllianceAchieveBgIcon(achievementLevel));
    public static void FillGuildHonourNameIcon(Picture? img, string iconName) => Looks.Put(img, "res/atlas_guildhonor", iconName);

    public static string GetAllianceFlagIcon(int flagId) => Tables.GetAllianceIconAndColorTable(flagId)?.EntryValue ?? "Flaglogo08";
    /// <summary>
    /// The usual colour stands in only for a missing row; an entry that cannot be read as a colour
    /// becomes white in StringToColor.
    /// </summary>
    static string FlagColour(int id) => Tables.GetAllianceIconAndColorTable(id)?.EntryValue ?? GuildFlagItem.UsualColour;
    /// <summary>
    /// Alpha stays as the entry gives it, whereas FillGuildFlag forces it to 1.
    /// </summary>
    public static Colour GetAllianceFlagColor(int colorid) => StringToColor(FlagColour(colorid));
    public static string GetAllianceAchieveIcon(int achieve_level) => Tables.GetAllianceAchievementTable(achieve_level)?.Icon ?? "";
    public static string GetAllianceAchieveBgIcon(int achieve_level) => Tables.GetAllianceAchievementTable(achieve_level)?.BgIcon ?? "";

    public static void FilleGuildRankImg(Picture? img, string? assetName)
    {
        // Null leaves the present picture as it is.
        if (assetName is not null) Looks.Put(img, "res/atlas_arenaatlas", assetName);
    }
    /// <summary>
    /// The number goes into the name unchanged, so flag 2 asks for "ship_text2".
    /// </summary>
    public static void FillShipRobFlag(int flag, Picture? imgIcon) => Looks.Put(imgIcon, "ui/comm/ship", $"ship_text{flag}");
}
