/*
 * Builds the pattern book from the data tables, not from the badges the player owns.
 * InitializePage groups badges by BadgeType and enchantments by EnchantType into families. The
 * left list shows the families of a tab and the right one the members of the chosen family. Turn
 * changes the tab and starts at its first family, while Choose moves the selection and refills the
 * right list.
 */
namespace Velmora.Game;

/// <summary>The pattern book: every badge and every enchantment there is, by families.</summary>
[Page(PAGE_ID_BADGE_PIC, "ui/badge:BadgePicUIPage", Enter.Fade, Leave.AtOnce, IsTop = true, FillsOnce = true)]
public sealed class BadgePicUIPage : UIBasePage
{
    sealed record Family(int Place, VirtualItem[] Members);

    [Widget("ImgFrame/GrpTap/Tab{i}", Count = 2)] readonly Toggle[] tabs = [];

    Cells<Family> left = null!;
    Cells<VirtualItem> right = null!;
    Family[] badges = [], enchantments = [];

    protected override void InitializePage()
    {
        base.InitializePage();
        left = Cells<Family>("ImgFrame/ListLeft", family => family.Place, (cell, family) =>
        {
            Fill(cell.Node, family.Members[0]);
            cell.Text("Name", family.Members[0].Name);
            cell.Show("On", cell.Chosen);
            cell.Show("CheckMark", cell.Chosen);
            cell.Tap(() => Choose(family));
        });
        right = Cells<VirtualItem>("ImgFrame/ListRight", item => item.ID, (cell, item) =>
        {
            Fill(cell["GrpItem"], item);
            cell.Text("GrpItem/Detail", item is BadgeItem badge ? badge.DetailString : item.Description);
        });
        foreach (var (tab, toggle) in tabs.Index()) SetToggleEventListener(toggle, on => { if (on) Turn(tab); });

        var tables = DataTableMgr.Instance;
        // The pattern drops rows without items, which also lets the grouping read Items[0]. The
        // badges are samples with level 0 and instance id 0, ordered by star within their family.
        badges = Families(tables.Rows<BadgeTable>().Where(row => row.Items is [{ BadgeType: not 0 }, ..])
            .GroupBy(row => row.Items[0].BadgeType, row => (VirtualItem)new BadgeItem(row.ID, 0, 0)), item => ((BadgeItem)item).Star);
        // Sorting moves the families, so Place is numbered again: it is the cell's key and what
        // Choose selects by. A family made as number 3 that now comes first gets Place 0, the one
        // Turn selects.
        badges = [.. badges.OrderBy(family => family.Members[0].Quality).Select((family, place) => family with { Place = place })];
        enchantments = Families(tables.Rows<EnchantTable>().Where(row => row.EnchantType != 0).GroupBy(row => row.EnchantType,
            row => (VirtualItem)new EnchantItem(row.ID)), item => item.Quality);
    }

    /// <summary>
    /// A group holds at least one row, so Members[0] exists; it is the member of lowest rank and
    /// stands for the family in the left list.
    /// </summary>
    static Family[] Families(IEnumerable<IGrouping<int, VirtualItem>> groups, Func<VirtualItem, int> rank) =>
        [.. groups.Select((group, place) => new Family(place, [.. group.OrderBy(rank)]))];

    static void Fill(Node? cell, VirtualItem item)
    {
        // The same cells serve both tabs, so the parts for the other kind have to be switched off
        // as well as the right ones on.
        var badge = item as BadgeItem;
        cell.IfAlive()?.Find("Badge")?.Active = badge is not null;
        cell.IfAlive()?.Find("GrpBadge")?.Active = badge is not null;
        cell.IfAlive()?.Find("GrpLogo")?.Active = badge is null;
        if (badge is null) { BadgeCell.Enchantment(cell?.Find("GrpLogo"), item); return; }
        BadgeCell.Big(cell?.Find<Picture>("Badge"), badge);
        BadgeCell.Fill(cell?.Find("GrpBadge"), badge, () => { });
    }

    protected override void FillContent()
    {
        base.FillContent();
        Turn(0);
        Show();
    }

    void Turn(int tab)
    {
        var families = tab == 0 ? badges : enchantments;
        left.Show(families, 0);
        right.Show(families.FirstOrDefault()?.Members ?? []);
    }

    void Choose(Family family)
    {
        left.Select(family.Place);
        right.Show(family.Members);
    }
}
