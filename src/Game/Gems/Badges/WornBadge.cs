namespace Velmora.Game;

/// <summary>The place on a hero's sleeve: a touch puts a badge on, or opens the one that is there.</summary>
static class WornBadge
{
    static UIManager Pages => UIManager.Instance;

    /// <param name="own">Off for somebody else's hero, who can only be looked at.</param>
    public static void Fill(Node? place, PlayerActor? hero, bool own = true)
    {
        if (!place.IsAlive()) return;
        var badge = hero?.BadgeItem;
        place.Active = hero is not null && (badge is not null || own && GameMgr.Player.FunctionOpen.CheckFunction(FunctionID.BadgeSystem));
        if (!place.Active) return;
        place.Find("GrpHave")?.Active = badge is not null;
        place.Find("GrpNoHave")?.Active = badge is null;
        place.Find("GrpNoHave/Plus")?.Active = own && BadgeManager.Instance.BadgeItems.Count > 0;
        Looks.Icon(place.Find<Picture>("GrpHave/ImgMask/ImgSkill"), badge);
        Looks.Frame(place.Find<Picture>("GrpHave/ImgFrame"), badge);
        Looks.Stars(place.Find("GrpHave/GrpStar"), badge?.Star ?? 0);
        if (own) RedPointMgr.Put(place, ERD_TEAM_BADGE_LEVEL_UP, badge?.InstanceId ?? 0, place: ERD_TEAM_BADGE);
        ItemCell.Tap(place, () => Open(hero!, badge, own));
    }

    static void Open(PlayerActor hero, BadgeItem? badge, bool own)
    {
        if (badge is not null)
            Pages.OpenOverlapPage(PAGE_ID_BADGE_INFO, new() { ["item"] = JsonValue.Live(badge), ["isOtherPlayer"] = !own });
        else if (own) PutOn(hero);
    }

    /// <summary>One that nobody wears, or where such badges are won.</summary>
    public static void PutOn(PlayerActor hero)
    {
        if (BadgeManager.Instance.HaveNotEquipBadge()) Pages.OpenPage(PAGE_ID_BADGE_LIST, new() { ["current_fellow"] = hero.ID });
        else if (DataTableMgr.Instance.Rows<BadgeTable>().FirstOrDefault() is { } first)
            Pages.OpenOverlapPage(PID_METERIAL_PATH_FIND, new() { ["ID"] = first.ID, ["NotHave"] = 1 });
    }
}
