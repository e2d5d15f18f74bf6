namespace Velmora.Game;

/// <summary>Everything about one ship: gifts, skill, parts and story. Two pages show it.</summary>
public abstract class ShipSheet : UIBasePage
{
    const string rows = "ImgFrame/Scroll/List/";

    Cells<ShipAttributeData> gifts = null!;
    Cells<ShipPartItem> parts = null!;

    protected override void InitializePage()
    {
        base.InitializePage();
        gifts = Cells<ShipAttributeData>(rows + "GrpAttribute", gift => gift, (cell, gift) =>
        {
            cell.Text("Level", ShipCell.Told(gift.ShipLevel));
            cell.Text("Property", gift.Des);
        }, "Item");
        parts = Cells<ShipPartItem>(rows + "GrpParts", part => part.ID,
            (cell, part) => cell.Node.Get<Label>()?.Text = $"{part.Name}: {part.Des}", "Item");
    }

    protected void FillShip(ShipItem ship)
    {
        UIUtility.FillPublicShipInfoIcon(Template, "ImgFrame/ImgShip", ship);
        FillText(Template, "ImgFrame/LblName", Quality.Coloured(ship));
        gifts.Show(ship.ShipAttList);
        parts.Show(ship.ShipParts);
        var skill = ship.ShipSkillList.FirstOrDefault();
        Template.Find(rows + "GrpSkill")?.Active = skill is { Name.Length: > 0 };
        Looks.Put(Template.Find(rows + "GrpSkill")?.Below<Picture>(inactive: true).FirstOrDefault(found => found.Node.Name == "ImgSkill"),
            "ui/comm/skilllib", skill?.IconName ?? "");
        foreach (var label in Template.Find(rows + "GrpSkill")?.Below<Label>(inactive: true) ?? [])
            label.Text = label.Node.Name == "Name" ? skill?.Name ?? "" : skill is null ? "" : $"{skill.Description} {skill.Des}";
        FillText(Template, rows + "LblStory", ship.BackGroundDes);
    }
}

/// <summary>The ship that sails with a team, and the ways to a better one.</summary>
[Page(PID_SHIP_INFO, "ui/dungeon:TeamShipUIPage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UIShipInfoPage : ShipSheet
{
    [Opened("ship")] readonly ShipItem? ship;
    [Opened("isOtherPlayer")] readonly bool isOtherPlayer;

    const string buttons = "ImgFrame/GrpButton", training = "ImgFrame/Scroll/List/GrpTrain";

    bool IsOwn => !isOtherPlayer;

    protected override void InitializePage()
    {
        base.InitializePage();
        Refills(FillTraining, EID_SHIP_INFO_REFRESH, EID_UI_REFRESH);
    }

    /// <summary>What the next level of her skill takes; null when she knows it all.</summary>
    ShipSkillLevelupTable.stShipSkillLevelupParam? Lesson => ship?.ShipSkillList is [var skill, ..]
        ? DataTableMgr.Instance.GetShipSkillLevelupTable(skill.ID)?.data[skill.Level + 1] : null;

    void FillTraining()
    {
        if (ship is null) return;
        FillShip(ship);
        var lesson = IsOwn && ship.IsUnLock ? Lesson : null;
        Template.Find(training)?.Active = lesson is not null;
        if (lesson is null) return;
        var ready = ship.ShipLevel >= lesson.ShipLevelNeed;
        FillText(Template, training + "/Needs",
            ready ? "" : KeywordsMgr.T("SHIP_SKILL_NEEDS_STARS").Fill(ShipCell.Told(lesson.ShipLevelNeed)));
        Template.Find(training + "/BtnTrain")?.Active = ready;
        if (lesson.Cost is [var price, ..])
            FillText(Template, training + "/BtnTrain/Price/LblNumber", Toned.Price(price.Count, Costs.Held(price.ID, price.Type)));
    }

    [Click(training + "/BtnTrain")]
    void OnClickTrain()
    {
        if (ship is null || Lesson is not { } lesson) return;
        if (Costs.Missing(lesson.Cost) is { } lack) { lack.Offer(); return; }
        Ask(() => Player.Ship.RequestShipSkillLevelUp(ship.ShipID, ship.ShipSkillList[0]));
    }

    protected override void FillContent()
    {
        base.FillContent();
        Template.Find(buttons)?.Active = IsOwn;
        FillTraining();
        if (ship is not null && IsOwn)
        {
            RedPointMgr.Put(Template.Find(buttons + "/GrpStarUp/BtnStarUp"), ERD_SHIP_LEVEL_UP, ship.ShipID);
            RedPointMgr.Put(Template.Find(buttons + "/GrpLevelUp/BtnLevelUp"), ERD_SHIP_PART_STRENGTH, ship.ShipID);
        }
        Show();
    }

    void GoOn(int page, JsonValue? with)
    {
        if (ship is not null) Pages.OpenPage(page, with);
        Close();
    }
    void ToYard(int tab) => GoOn(PID_SHIP_DETAIL, new() { ["shipItemID"] = ship?.ID ?? 0, ["opentype"] = tab });

    [Click("ImgFrame/GrpButton/GrpChange/BtnChange")] void OnClickChangeShip() => GoOn(PID_SHIP_CHANGE_LIST, null);
    [Click("ImgFrame/GrpButton/GrpStarUp/BtnStarUp")] void OnClickShipStarUp() => ToYard(UIShipPage.OpenTypeShipInfo);
    [Click("ImgFrame/GrpButton/GrpLevelUp/BtnLevelUp")] void OnClickShipLevelUp() => ToYard(UIShipPage.OpenTypePartInfo);
    [Click("ImgFrame/BtnClose")] void OnClickClose() => Close();
}

/// <summary>What a ship is, wherever she or her timber is shown.</summary>
[Page(PAGE_ID_PUBLIC_SHIP_INFO, "ui/commprefab:PublicShipInfoUIPage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UITipsPublicShipInfoPage : ShipSheet
{
    [Opened("itemId")] readonly int id;

    protected override void FillContent()
    {
        base.FillContent();
        var isTimber = VirtualItem.GetItemType(id) == (int)EItemType.SHIP_UP_FRAGMENT;
        var item = isTimber ? id - ShipItem.Pieces : id;
        FillShip(new(item));
        // What her next star takes, or what brings her home.
        var known = Player.Ship.GetShipItemByItemID(item);
        var needed = known is null ? 1 : known.IsUnLock ? known.SoulMax?.Count ?? 0
            : known.ConditionItems.Select(wish => wish.itemNum).FirstOrDefault(1);
        Template.Find("ImgFrame/GrpFragment")?.Active = isTimber && needed > 0;
        ShipCell.Bar(Template.Find("ImgFrame/GrpFragment/SliderFellowStone"), Player.Inventory.GetItemQuantity(id), needed);
        Show();
    }

    public override int Close(JsonValue? parameter = null)
    {
        UIMessage.Instance.BShowing = false;
        return base.Close(parameter);
    }

    [Click("ImgFrame/BtnClose")] void OnBtnCloseClick() => Close();
}
