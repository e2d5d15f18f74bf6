namespace Velmora.Game;

/// <summary>The cell of a badge: its picture with stars and level, and whether somebody wears it.</summary>
static class BadgeCell
{
    /// <param name="tap">What a touch does; without it, it tells what the badge is.</param>
    /// <param name="level">Off where only the kind matters.</param>
    public static void Fill(Node? cell, BadgeItem? badge, Action? tap = null, bool level = true)
    {
        if (!cell.IsAlive()) return;
        Looks.Icon(cell.Find<Picture>("ImgBadge"), badge);
        Looks.Frame(cell.Find<Picture>("ImgFrame"), badge);
        Looks.Stars(cell.Find("GrpStar"), badge?.Star ?? 0);
        cell.Find<Label>("LblNumberLevel")?.Text = level && badge is { Level: > 0 } ? $"+{badge.Level}" : "";
        cell.Find("ImgEquiped")?.Active = level && badge is { FellowId: > 0 };
        if (badge is not null) ItemCell.Tap(cell, tap ?? (() => UIMessage.Instance.ShowDetailInfo(badge, cell)));
    }

    public static string Name(BadgeItem badge, int? level = null) =>
        Quality.Coloured(badge.GetFullNameWithLevel(level ?? badge.Level), badge.Quality);
    public static void Big(Picture? picture, BadgeItem badge) => Looks.Put(picture, BadgeItem.BIG_IMAGE_PACKAGE, badge.BigImage);
    public static string Wearer(BadgeItem badge) =>
        badge.FellowId > 0 ? KeywordsMgr.T("MSG_BADGE_EQUIP_BY").Fill(PlayerActorUtil.GetRoleName(badge.FellowId)) : "";

    /// <summary>An enchantment: ImgLogo, ImgFrame, and its name and what it does, where the page has them.</summary>
    public static void Enchantment(Node? place, VirtualItem item)
    {
        Looks.Icon(place.IfAlive()?.Find<Picture>("ImgLogo"), item);
        Looks.Frame(place.IfAlive()?.Find<Picture>("ImgFrame"), item);
    }
}
