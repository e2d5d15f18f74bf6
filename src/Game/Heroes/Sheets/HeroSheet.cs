namespace Velmora.Game;

/// <summary>What the crew book says of a hero: shared by his own sheet, that of anybody, and the card in the chat.</summary>
static class HeroSheet
{
    const int firstRow = 4;

    /// <summary>On paper the colours of qualities can't be read.</summary>
    public static void Name(Label? name, PlayerActor hero) =>
        name.IfAlive()?.Text = hero.Name + PlayerActorUtil.GetQualityNameTail(hero.Quality);

    /// <summary>How well he hits, lasts, stops others and helps.</summary>
    public static void Grades(Node? row, PlayerActor hero)
    {
        string[] grades = [hero.PowerLevel, hero.ViabilityLevel, hero.ControlLevel, hero.AssistLevel];
        foreach (var (i, grade) in grades.Index()) UIUtility.FillFellowAbilityLevelIcon(grade, row?.Find<Picture>($"Item{i}/Level"));
    }

    /// <summary>An attribute as players read it; heroes tell shares in the numbers of the tables.</summary>
    public static string Number(PlayerActor hero, int id) => PlayerActorUtil.GetAttrValueDes(id, Counted(id, hero.GetAttr(id)), 0);
    public static float Counted(int id, float stated) => EquipAttributeDate.IsPercent(id) ? stated / EquipAttributeDate.Factor : stated;

    /// <param name="first">The attribute of the first cell.</param>
    public static void Numbers(Node? grid, PlayerActor hero, int first = firstRow)
    {
        foreach (var (i, cell) in (grid?.Children.ToArray() ?? []).Index())
        {
            UIUtility.FillText(cell, "LblName", PlayerActorUtil.GetAttrName(first + i));
            UIUtility.FillText(cell, "LblValue", Number(hero, first + i));
        }
    }

    /// <summary>Equipment that is made for him alone; grey while the player has none of it.</summary>
    public static void OwnGear(Node? group, string path, string icon, PlayerActor hero, Action<int, Node> tap)
    {
        var pieces = hero.ExclusiveEquip ?? [];
        group?.Active = pieces.Count > 0;
        for (var slot = 0; slot < FellowEquipNew.EQUIPMENT_MAX; slot++)
        {
            if (group?.Find(path + slot) is not { } place) continue;
            place.Active = slot < pieces.Count;
            if (slot >= pieces.Count) continue;
            var id = pieces[slot];
            var (picture, frame) = (place.Find<Picture>(icon), place.Find<Picture>("ImgFrame"));
            UIUtility.FillIcon(id, picture);
            UIUtility.FillFrameByID(id, frame);
            var missing = !GameMgr.Player.Equip.HaveEquip(id);
            picture?.Grey = missing;
            frame?.Grey = missing;
            ItemCell.Tap(place, () => tap(id, place));
        }
    }

    /// <summary>Camp, place in the line-up and main attribute, as far as the page has them.</summary>
    public static void Traits(Node? place, PlayerActor hero, string camp, string campText, string position, string positionText)
    {
        UIUtility.FillFellowMainCamp(hero, place?.Find<Picture>(camp));
        UIUtility.FillFellowMainCampText(hero, place?.Find<Label>(campText));
        UIUtility.FillFellowPosition(hero, place?.Find<Picture>(position));
        UIUtility.FillFellowPositionText(hero, place?.Find<Label>(positionText));
    }
}
