namespace Velmora.Game;

/// <summary>A bond as pages show it: its plate, its partner, and what it gives.</summary>
static class BondLook
{
    const string atlas = "res/atlas_relation", sweep = "EFX_jibansaoguang_prefab";
    // On paper.
    const string active = "#2A1B04", faint = "#7C4F28";

    /// <param name="plate">The picture with the bond's name on it.</param>
    public static void Plate(UIBasePage page, Node? plate, RelationItem bond)
    {
        if (!plate.IsAlive()) return;
        plate.Find<Label>("Name")?.Text = bond.IsActivated ? $"<color=BrassLight>{bond.Name}</color>" : bond.Name;
        Looks.Put(plate.Get<Picture>(), atlas, !bond.IsActivated ? "fellow_relation_off" : Ground(bond));
        if (plate.Find(sweep) is not { } light) return;
        light.Active = bond.IsActivated;
        if (bond.IsActivated) page.ShowEffect(sweep, light);
    }
    public static string Ground(RelationItem bond) => bond.Class == RelationItem.CLASS_S ? "fellow_relationS_on" : "fellow_relationA_on";
    public static void Mark(Picture? mark, RelationItem bond) =>
        Looks.Put(mark, atlas, bond.Class == RelationItem.CLASS_S ? "relation_mark_S" : "relation_mark_A");
    public static void Rope(Picture? rope, bool tied) =>
        Looks.Put(rope, atlas, tied ? "fellow_relation_lineOn" : "fellow_relation_lineBg");

    /// <summary>Whoever or whatever the hero has the bond with, grey until it holds.</summary>
    public static void Partner(Node row, RelationItem bond, Action tap)
    {
        var item = VirtualItem.Creator(bond.RelationItemID);
        var isHero = item?.Type == (int)EItemType.FELLOW;
        row.Find("GrpFellow")?.Active = isHero;
        row.Find("ItemIcon")?.Active = !isHero;
        if (isHero)
        {
            HeroCard.Fill(row.Find("GrpFellow/Item"), Hero(bond.RelationItemID), bond.IsCanActivated, tap: tap);
            return;
        }
        ItemCell.Fill(row.Find("ItemIcon"), item, "", tap);
        foreach (var part in (string[])["ItemIcon/ImgIcon", "ItemIcon/ImgFrame"]) row.Find<Picture>(part)?.Grey = !bond.IsActivated;
    }

    /// <summary>The player's own, or else as the tables know him.</summary>
    public static PlayerActor Hero(int id) => GameMgr.Player.FellowInventory.GetFellow(id) ?? PlayerActor.CreatePlayerActor(id);

    public static string Gives(RelationAttributeItem? step) =>
        step is null ? "" : $"{step.GetAttributeTypeDes()} {step.GetAttributeAddDes()}";
    static string Next(RelationItem bond) => bond.NextRelationAttribute is { } next ? $"{next.GetConditionDes()}: {Gives(next)}" : "";

    /// <summary>What it gives now, and what is still to come or to be done.</summary>
    public static (string Up, string Down) Tell(RelationItem bond)
    {
        var gift = Gives(bond.CurrentRelationAttribute);
        var ink = bond.IsActivated ? active : faint;
        return bond switch
        {
            // Those with gems and ships don't grow: what ties them is told for good.
            _ when VirtualItem.GetItemType(bond.RelationItemID) != (int)EItemType.FELLOW => (Ink(ink, bond.UnlockDes), Ink(ink, gift)),
            { IsActivated: true } => (Ink(active, KeywordsMgr.T("MSG_RELATION_CURRENT") + gift), Ink(faint, Next(bond))),
            { IsCanActivated: true } => (Ink(faint, gift), ""),
            _ => (Ink(faint, bond.UnlockDes), Ink(faint, gift)),
        };
        static string Ink(string colour, string text) => $"<color={colour}>{text}</color>";
    }
}
