using System.Collections;

namespace Velmora.Game;

/// <summary>Tells of bonds that have just changed, one after another. Then a touch goes on.</summary>
public abstract class BondNewsPage : UIBasePage
{
    [Opened("relationItemID")] readonly int relationItemId;

    const float before = 0.5f, each = 1, between = 0.1f;

    [Widget("ImgBackground")] readonly Button background = null!;
    [Widget("ImgFrame/GrpAnim")] readonly Node group = null!;
    /// <summary>A bond is seen, with the mark that one of the pages has beside it.</summary>
    bool IsTelling { get => group.Active; set { group.Active = value; Template.Find("ImgFrame/SA")?.Active = value; } }

    private protected int mRelationItemID { get; private set; }
    private protected static IEnumerable<PlayerActor> Team => Player.FightTeamData.Shown?.Actors ?? [];

    protected BondNewsPage() => FillsOnce = true;

    private protected abstract IEnumerable<RelationItem> Collect();
    private protected abstract void FillRelation(Node group, RelationItem bond);

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        mRelationItemID = relationItemId;
    }

    protected override void FillContent()
    {
        base.FillContent();
        background.Interactable = IsTelling = false;
        Show();
        Run(ShowRelation([.. Collect()]));
    }

    IEnumerator ShowRelation(RelationItem[] bonds)
    {
        foreach (var bond in bonds)
        {
            var pause = IsTelling ? between : before;
            IsTelling = false;
            bond.IsNew = true;
            BondLook.Plate(this, group.Find("GrpRelation"), bond);
            FillPartner("Item0", BondLook.Hero(bond.FellowID), null);
            var isHero = VirtualItem.GetItemType(bond.RelationItemID) == (int)EItemType.FELLOW;
            FillPartner("Item1", isHero ? BondLook.Hero(bond.RelationItemID) : null, VirtualItem.Creator(bond.RelationItemID));
            FillRelation(group, bond);
            yield return Wait.Seconds(pause);
            IsTelling = true;
            yield return Wait.Seconds(each);
        }
        background.Interactable = true;
    }

    void FillPartner(string path, PlayerActor? hero, VirtualItem? item)
    {
        var place = group.Find(path + "/GrpItem");
        place?.Find("GrpFellow")?.Active = hero is not null;
        place?.Find("GrpOther")?.Active = hero is null;
        if (hero is not null)
            HeroCard.Fill(place?.Find("GrpFellow/Item"), hero);
        else ItemCell.Fill(place?.Find("GrpOther"), item, "", () => { });
    }

    private protected void FillStep(Node? place, RelationAttributeItem? step)
    {
        var stars = step?.Star ?? 0;
        place?.Find("GrpStarBG")?.Active = stars > 0;
        place?.Find("GrpStar")?.Active = stars > 0;
        Looks.Stars(place?.Find("GrpStar")?.Children.ToArray() ?? [], stars, "ui/fellowstar", "Fellow_star0");
        FillText(place, "Attribute", BondLook.Gives(step));
    }

    [Click("ImgBackground")]
    void OnClickClose()
    {
        Close();
        EventMgr.Raise(EID_FELLOW_RELATION_ACTIVE_CLOSE, 0);
    }
}

/// <summary>Two have found each other.</summary>
[Page(PAGE_ID_FELLOW_RELATION_ACTIVE, "ui/fellow:RelationOnUIPage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UIFellowRelationActivePage : BondNewsPage
{
    [Opened("fellowID")] readonly int id;

    [Widget("ImgFrame/SA")] readonly Picture mark = null!;
    [Widget("ImgFrame/Title")] readonly Node title = null!;

    private protected override IEnumerable<RelationItem> Collect()
    {
        PlayerActor?[] heroes = id == 0 ? [.. Team] : [Team.FirstOrDefault(hero => hero.ID == id) ?? Player.FellowInventory.GetFellow(id)];
        return heroes.Select(hero => hero?.FellowRelation?.GetRelationItemById(mRelationItemID)).OfType<RelationItem>();
    }

    private protected override void FillRelation(Node group, RelationItem bond)
    {
        BondLook.Mark(mark, bond);
        // A new hero's bonds are told before anybody ties them.
        FillText(title, "Text", KeywordsMgr.T(bond.IsActivated ? "MSG_RELATION_TIED" : "MSG_RELATION_READY"));
        FillStep(group, bond.CurrentRelationAttribute);
    }
}

/// <summary>Somebody has a new star, and a bond has grown with it.</summary>
[Page(PAGE_ID_FELLOW_RELATION_STAR_UP_ACTIVE, "ui/fellow:FellowRelationStarupUIPage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UIFellowRelationStarUpActivePage : BondNewsPage
{
    private protected override IEnumerable<RelationItem> Collect()
    {
        var star = Player.FellowInventory.GetFellow(mRelationItemID)?.Star;
        return Team.Select(hero => hero.FellowRelation?.GetRelationItemById(mRelationItemID)).OfType<RelationItem>()
            .Where(bond => bond.IsActivated && bond.CurrentRelationAttribute?.Star == star);
    }

    private protected override void FillRelation(Node group, RelationItem bond)
    {
        group.Find("Before")?.Active = bond.Index > 0;
        if (bond.Index > 0) FillStep(group.Find("Before"), bond.AllRelationAttribute[bond.Index - 1]);
        FillStep(group.Find("After"), bond.CurrentRelationAttribute);
    }
}
