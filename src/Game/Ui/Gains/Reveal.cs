using System.Collections;

namespace Velmora.Game;

/// <summary>
/// How a gain appears in its cell: with a glow if it is rare, and a new hero on stage first. Whatever cannot open is passed over.
/// </summary>
static class Reveal
{
    const float flash = 0.6f;
    /// <summary>
    /// Seconds for which the last gain of a fight is seen at least. Whoever still taps through what was said before would miss it.
    /// </summary>
    public const float Seen = 0.6f;

    /// <summary>The effects that its pages need to have at hand.</summary>
    public static readonly string[] Glows =
        ["EFX_popupget_huodewupin_purple_prefab", "EFX_popupget_huodewupin_yellow_prefab", "EFX_popupget_huode_s_prefab",
            "EFX_popupget_huode_ss_prefab"];

    /// <summary>Those of the tavern and of the pages at the end of a battle, in the same order.</summary>
    public static readonly string[] BattleGlows =
        ["EFX_battleendvictory_huodewupin_purple_prefab", "EFX_battleendvictory_huodewupin_yellow_prefab", "EFX_taskreward_huode_s_prefab",
            "EFX_taskreward_huode_ss_prefab"];

    /// <summary>The light over a title that tells of gains; it hides nothing of what there is to see.</summary>
    public static void Shine(UIBasePage page, Node title)
    {
        foreach (var effect in (string[])["fx_TreasureWakeUp_2_prefab", "fx_hero_zhanshi_prefab"]) page.ShowEffect(effect, title);
    }

    /// <summary>A few things have a band to themselves that has room for many.</summary>
    public static void Spread(Node? list, int things, float large = 1.4f) => list?.LocalScale = new(things <= 3 ? large : 1);

    static string? Glow(VirtualItem item) => item switch
    {
        { Type: (int)EItemType.FELLOW or (int)EItemType.SOUL } =>
            PlayerActorUtil.GetRoleMarkById(item.ID % 10000) switch { 2 or 3 => Glows[2], 4 => Glows[3], _ => null },
        { Quality: 4 } => Glows[0],
        { Quality: > 4 } => Glows[1],
        _ => null,
    };

    /// <summary>Fills the cells, and shows them one after the other.</summary>
    public static IEnumerator All<T>(UIBasePage page, Cells<T> cells, IReadOnlyList<T> gains,
        Func<T, VirtualItem> item, float between = 0.1f)
    {
        cells.Show(gains);
        for (var i = 0; i < gains.Count; i++) cells.CellOf(i)?.Active = false;
        for (var i = 0; i < gains.Count; i++)
        {
            var thing = item(gains[i]);
            var more = gains.Skip(i + 1).Count(gain => item(gain).ID == thing.ID);
            // A routine of its own: one that fails keeps neither the others nor the way out.
            if (cells.CellOf(i) is { } cell) yield return page.Run(Show(page, cell, thing, more));
            yield return Wait.Seconds(between);
        }
    }

    /// <param name="cell">Filled already, and hidden until now.</param>
    /// <param name="more">How often the same comes after it.</param>
    public static IEnumerator Show(UIBasePage page, Node cell, VirtualItem item, int more = 0)
    {
        cell.Active = true;
        if (Glow(item) is { } glow) page.ShowEffect(glow, cell, flash);
        if (item.Type != (int)EItemType.FELLOW) yield break;
        // Somebody new may come twice: only the second time he is known.
        var souls = GameMgr.Player.FellowInventory.AllFellowToPeaceID;
        var known = souls.Count(id => id == item.ID) > more;
        yield return Hero(item.ID, known);
        if (!known) yield break;
        souls.Remove(item.ID);
        yield return Wait.Seconds(0.2f);
        ItemCell.Fill(cell, VirtualItem.Creator(item.ID + PlayerActorUtil.SoulOffset, (int)EItemType.SOUL, Intake.Stones(item.ID)));
    }

    /// <summary>The pages of a new hero, or of the soul stones that he became.</summary>
    /// <param name="known">He was aboard before; without it, the roster's notes tell.</param>
    public static IEnumerator Hero(int id, bool? known = null)
    {
        var pages = UIManager.Instance;
        var had = known ?? GameMgr.Player.FellowInventory.AllFellowToPeaceID.Contains(id);
        var para = new JsonValue { ["overlap"] = true, ["fellowID"] = id, ["HeroId"] = id, ["known"] = had };
        yield return Gone(pages.OpenPageWithRet(PAGE_ID_FELLOW_GET_SCROLL, para));
        yield return Gone(pages.OpenPageWithRet(had ? PAGE_ID_GET_HERO_TO_PEACE : PID_FELLOW_GET, para.Copy()));
    }
    /// <summary>The page of a piece of equipment.</summary>
    public static IEnumerator Piece(int id) =>
        Gone(UIManager.Instance.OpenPageWithRet(PAGE_ID_EQUIP_GET_SCROLL, new() { ["overlap"] = true, ["equipID"] = id }));
    static IEnumerator Gone(UIBasePage? page)
    {
        while (page is { IsDisposed: false } && (page.IsOpened || page.Opening is not null)) yield return null;
    }
}
