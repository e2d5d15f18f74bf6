namespace Velmora.Game;

/// <summary>Chooses the crystal that a piece of equipment gets next.</summary>
[Page(PAGE_ID_EQUIP_CHOOSE_CRYSTAL, "ui/equipment:CrystalUIPage", Enter.Fade, Leave.AtOnce, IsTop = true)]
public sealed class UIEquipChooseCrystalPage : UIBasePage
{
    [Opened("equip")] readonly EquipItemNew mCurrentEquip = null!;

    const int all = 0, camps = 4, attack = 1;

    [Widget("ImgFrame/Title/Text")] readonly Label lblTitle = null!;
    [Widget("ImgFrame/LblNothing")] readonly Node lblNothing = null!;
    [Widget("ImgFrame/GrpBtn/Btn{i}", Count = camps + 1)] readonly Toggle[] toggles = [];

    int mChooseCamp = all;
    Cells<CrystalItem> crystals = null!;

    protected override void InitializePage()
    {
        base.InitializePage();
        crystals = Cells<CrystalItem>("ImgFrame/ScrollRectContent", crystal => crystal.ID, (cell, crystal) =>
        {
            var fits = crystal.Level <= mCurrentEquip.CrystalUpperLimit;
            void Take() { if (fits) Choose(crystal); }
            ItemCell.Fill(cell["Item"], crystal, null, Take);
            cell.Text("LblName", Quality.Coloured(crystal));
            cell.Text("Detail", crystal.Description);
            cell.Show("ImgLock", !fits);
            cell.Tap(Take);
        });
        Listen(this, EID_CRYSTAL_COMBINE, e => { if (e.Code == 0) Refill(this, FillCrystalList); });
    }

    protected override void FillContent()
    {
        base.FillContent();
        lblTitle.Text = KeywordsMgr.T(mCurrentEquip.AttackType == attack ? "MSG_EQUIP_ATTACK_CRYSTAL_TITLE"
            : "MSG_EQUIP_DEFENSE_CRYSTAL_TITLE");
        for (var camp = 0; camp <= camps; camp++) FillText(toggles[camp].Node, "Text", KeywordsMgr.T(CrystalCamps.Names[camp]));
        toggles[mChooseCamp].IsOn = true;
        FillCrystalList();
        Show();
    }

    [Click("ImgFrame/GrpBtn/Btn{i}", Count = camps + 1)]
    void OnCamp(int camp)
    {
        mChooseCamp = camp;
        FillCrystalList();
    }

    void FillCrystalList()
    {
        crystals.Show((mChooseCamp == all ? Enumerable.Range(1, camps) : [mChooseCamp])
            .SelectMany(camp => Player.Inventory.GetCrystalItemListByCamp(mCurrentEquip.AttackType, camp))
            .Where(crystal => crystal.ID != mCurrentEquip.EnchantData.ChooseCrystal?.ID));
        lblNothing.Active = crystals.Items.Count == 0;
    }

    void Choose(CrystalItem crystal)
    {
        mCurrentEquip.EnchantData.ChooseCrystal = crystal;
        EventMgr.Raise(EID_EQUIP_ENCHANT_REFRESH, 0);
        Close();
    }

    [Click("ImgFrame/BtnCombine")] void OnClickCombine() => Pages.OpenOverlapPage(PAGE_ID_EQUIP_CRYSTAL_COMBINE);
}

static class CrystalCamps
{
    /// <summary>First all of them, then the four.</summary>
    public static readonly string[] Names = ["MAIN_CAMP_ALL", "MAIN_CAMP_SELVANE", "MAIN_CAMP_NAVY",
        "MAIN_CAMP_SEA_MONSTER", "MAIN_CAMP_OTHER"];
}

/// <summary>Makes finer crystals of several of a kind.</summary>
[Page(PAGE_ID_EQUIP_CRYSTAL_COMBINE, "ui/equipment:CrystalCombineUIPage", Enter.Fade, Leave.AtOnce, IsTop = true)]
public sealed class UIEquipCrystalCombinePage : UIBasePage
{
    [Opened("crystalID")] readonly int crystalId;

    const int camps = 4, attack = 1, defence = 2;

    [Widget("ImgFrame/GrpBtn/Btn{i}", Count = camps)] readonly Toggle[] toggles = [];
    [Widget("ImgFrame/GrpRight")] readonly Node grpRight = null!;
    [Widget("ImgFrame/GrpRight/LblName")] readonly Label lblName = null!;
    [Widget("ImgFrame/GrpRight/Product")] readonly Node product = null!;

    int mChooseCamp = 1, mCurrentChooseCrystal;
    Cells<CrystalItem> crystals = null!;
    Cells<ItemData> price = null!;

    /// <summary>Without one, nothing can be made of what is chosen.</summary>
    CompoundCrystalTable? Recipe => DataTableMgr.Instance.GetCompoundCrystalTable(mCurrentChooseCrystal);

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        mCurrentChooseCrystal = crystalId;
        if (DataTableMgr.Instance.GetCrystalItemTable(mCurrentChooseCrystal) is { CampType: >= 1 and <= camps and var camp })
            mChooseCamp = camp;
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        crystals = Cells<CrystalItem>("ImgFrame/ScrollRectContent", crystal => crystal.ID, (cell, crystal) =>
        {
            ItemCell.Fill(cell.Node, crystal, null, () => Choose(crystal.ID));
            cell.Show("Choose", crystal.ID == mCurrentChooseCrystal);
        });
        price = Cells<ItemData>("ImgFrame/GrpRight/GrpCost", need => need.ID, (cell, need) => CostCell.Fill(cell.Node, need));
        Refills(() => FillAll(anew: false), EID_CRYSTAL_COMBINE);
    }

    protected override void FillContent()
    {
        base.FillContent();
        for (var camp = 1; camp <= camps; camp++) FillText(toggles[camp - 1].Node, "Text", KeywordsMgr.T(CrystalCamps.Names[camp]));
        toggles[mChooseCamp - 1].IsOn = true;
        FillAll();
        Show();
    }

    [Click("ImgFrame/GrpBtn/Btn{i}", Count = camps)]
    void OnCamp(int place)
    {
        mChooseCamp = place + 1;
        FillAll();
    }

    void Choose(int crystal)
    {
        mCurrentChooseCrystal = crystal;
        FillAll();
    }

    /// <param name="anew">Begins with the first kind. What comes after one that is used up, the player chooses: he may still be pressing.</param>
    void FillAll(bool anew = true)
    {
        var bag = Player.Inventory;
        CrystalItem[] held = [.. bag.GetCrystalItemListByCamp(attack, mChooseCamp)
            .Concat(bag.GetCrystalItemListByCamp(defence, mChooseCamp))
            .Where(crystal => crystal.Quality < EnchantData.CRYSTAL_MAX_QUALITY)];
        if (held.All(crystal => crystal.ID != mCurrentChooseCrystal)) mCurrentChooseCrystal = anew ? held.FirstOrDefault()?.ID ?? 0 : 0;
        crystals.Show(held);
        var recipe = Recipe;
        grpRight.Active = recipe is not null;
        if (recipe is not { NewCrystalItems: [var made, ..] }) return;
        var item = VirtualItem.Creator(made);
        ItemCell.Fill(product, item, "");
        lblName.Text = Quality.Coloured(item);
        price.Show(recipe.ConsumeVIList);
    }

    [Click("ImgFrame/GrpRight/BtnCombineOne")] void OnClickCombineOne() => Combine(1);
    [Click("ImgFrame/GrpRight/BtnCombineTen")] void OnClickCombineTen() => Combine(int.MaxValue);

    void Combine(int most)
    {
        if (Recipe is not { } recipe) Pages.MessagePopUp(KeywordsMgr.T("MSG_EQUIP_NO_CHOOSE_COMBINE_CRYSTAL"));
        else if (Costs.Missing(recipe.ConsumeVIList) is { } lack) Pages.MessagePopUp(lack.Text);
        else Ask(() => Player.Equip.RequestCrystalCombine(mCurrentChooseCrystal, Math.Min(Costs.Most(recipe.ConsumeVIList), most)));
    }
}
