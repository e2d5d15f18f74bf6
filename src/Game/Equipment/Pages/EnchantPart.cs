namespace Velmora.Game;

/// <summary>Crystals in a piece: what they do, and the next one.</summary>
[Template("ui/equipment:EnchantUIPart")]
sealed class EnchantPart(UIEquipDetailPage page) : UIBasePanel(page)
{
    [Widget("SliderFellowStone")] readonly Slider sliderFellowStone = null!;
    [Widget("SliderFellowStone/Amount")] readonly Label lblAmount = null!;
    [Widget("LblNothing")] readonly Node lblNothing = null!;
    [Widget("LblFull")] readonly Node lblFull = null!;
    [Widget("GrpDown")] readonly Node grpDown = null!;
    [Widget("GrpDown/GrpMaterial")] readonly Node grpMaterial = null!;
    [Widget("GrpDown/LblName")] readonly Label lblName = null!;
    [Widget("GrpDown/LblFree")] readonly Label lblFree = null!;

    Cells<(int Place, string Text)> bonuses = null!;
    Cells<ItemData> price = null!;

    EnchantData Data => page.Piece.EnchantData;
    bool IsFull => Data.RestEnchantCount < 1;

    /// <summary>The price of the next crystal; the last one holds for all that follow.</summary>
    ItemData[] Price => DataTableMgr.Instance.GetImbueSrystalTable(page.Piece.QualityForBreakthough)?.data is { Count: > 0 } prices
        ? prices[Math.Min(Data.EnchantCount + 1, prices.Count)]?.ConsumeVIList.Take(1).ToArray() ?? [] : [];

    protected override void Initialize()
    {
        bonuses = Cells<(int Place, string Text)>("GrpProperty", line => line.Place,
            (cell, line) => cell.Node.Get<Label>()!.Text = line.Text);
        price = Cells<ItemData>("GrpDown/GrpPotion", need => need.ID, (cell, need) => CostCell.Fill(cell.Node, need));
    }

    protected override void Fill()
    {
        var crystal = Data.ChooseCrystal;
        sliderFellowStone.Value = Data.MaxEnchantExp == 0 ? 1 : Math.Min((float)Data.EnchantExp / Data.MaxEnchantExp, 1);
        lblAmount.Text = $"{Data.EnchantExp}/{Data.MaxEnchantExp}";
        var lines = Lines(crystal?.Plus).ToArray();
        bonuses.Show(lines.Select((text, place) => (place, text)));
        lblNothing.Active = lines.Length == 0;

        grpDown.Active = Data.EnchantExp < Data.MaxEnchantExp && Data.EnchantCount < Data.MaxEnchantCount;
        lblFull.Active = !grpDown.Active;
        ItemCell.Fill(grpMaterial, crystal, "", Choose);
        grpMaterial.Find("ImgNo")?.Active = crystal is null;
        lblName.Text = crystal is not null ? Quality.Coloured(crystal)
            : KeywordsMgr.T(IsFull ? "MSG_EQUIP_ENCHANT_NO_NUMBER" : "MSG_EQUIP_ENCHANT_NO_CHOOSE_CRYSTAL");
        lblFree.Text = KeywordsMgr.T("MSG_EQUIP_CAN_ENCHANT_NUM").Fill(Data.RestEnchantCount);
        price.Show(Price);
    }

    /// <summary>What the crystals do, and in green what the chosen one would add.</summary>
    IEnumerable<string> Lines(EnchantCampPlus? next)
    {
        string Added(string text) => $"<color={ColorInfo.green}>{text}{KeywordsMgr.T("MSG_EQUIP_CRYSTAL_ADD")}</color>";
        foreach (var bonus in Data.CampPlusList)
        {
            var same = next is { } plus && (plus.CampType, plus.PlusType) == (bonus.CampType, bonus.PlusType);
            yield return $"{bonus.GetDes()} {bonus.GetValueDes()}{(same ? " " + Added("+" + next!.Value.GetValueDes()) : "")}";
            if (same) next = null;
        }
        if (next is { } other) yield return Added($"{other.GetDes()} {other.GetValueDes()}");
    }

    void Choose() => UIManager.Instance.OpenOverlapPage(PAGE_ID_EQUIP_CHOOSE_CRYSTAL, new() { ["equip"] = JsonValue.Live(page.Piece) });

    [Click("GrpDown/BtnGo")]
    void OnBtnClickEnchant()
    {
        if (IsFull) UIManager.Instance.MessagePopUp(KeywordsMgr.T("MSG_EQUIP_ENCHANT_NO_NUMBER"));
        else if (Data.ChooseCrystal is null) Choose();
        else if (Costs.Missing(Price) is { } lack) UIManager.Instance.MessagePopUp(lack.Text);
        else page.Improve(page.Piece.RequestEquipEnchant);
    }
}
