namespace Velmora.Game;

/// <summary>
/// A tab of the bench on which a piece is improved in steps: what each step adds, what the next one takes, one step or several.
/// </summary>
abstract class GrowthPart(UIEquipDetailPage page) : UIBasePanel(page)
{
    const string glow = "fx_yijianqianghua_prefab";

    [Widget("LblLevel")] readonly Label lblLevel = null!;
    [Widget("LblMost")] readonly Label lblMost = null!;
    [Widget("GrpLevelNomax")] readonly Node grpLevelNomax = null!;
    [Widget("GrpLevelMax")] readonly Node grpLevelMax = null!;
    [Widget("GrpLevelNomax/LblMoreTimes")] readonly Label lblMoreTimes = null!;
    [Widget("GrpLevelNomax/BtnRefine/Text")] readonly Label lblOne = null!;
    [Widget("GrpLevelNomax/BtnRefineFive/Text")] readonly Label lblMany = null!;

    Cells<int> attributes = null!;
    Cells<ItemData> price = null!;

    protected static EquipDataNew Store => Player.Equip;
    protected EquipItemNew Piece => page.Piece;

    /// <summary>What the buttons say.</summary>
    protected abstract (string One, string Many) Words { get; }
    protected abstract string Reached { get; }
    protected abstract string Limit { get; }
    /// <summary>It must wait until the limit rises.</summary>
    protected abstract bool AtLimit { get; }
    /// <summary>What would lift the limit.</summary>
    protected abstract string Hint { get; }
    protected abstract bool IsMost { get; }
    protected abstract bool Payable { get; }
    protected abstract IEnumerable<ItemData> Price { get; }
    protected abstract IEnumerable<int> Attributes { get; }
    /// <summary>The gain of an attribute with one step; or why it is closed.</summary>
    protected abstract (float Gain, string? Closed) Step(int attribute);
    /// <summary>Says why there is no next step.</summary>
    protected abstract void Refuse();
    protected abstract int Request(int upKind);

    protected override void Initialize()
    {
        page.Raises(grpLevelNomax.Find("BtnRefine"), () => Improve(0));
        (lblOne.Text, lblMany.Text) = (KeywordsMgr.T(Words.One), KeywordsMgr.T(Words.Many));
        attributes = Cells<int>("GrpProperty", id => id, (cell, id) =>
        {
            var (gain, closed) = Step(id);
            cell.Text("LblName", EquipAttributeDate.GetAttrName(id));
            cell.Text("LblNumber", closed ?? Stat.Amount(id, Piece.GetCurAttrVal(id)).TrimStart('+'));
            cell.Text("LblUp", closed is null && gain > 0 && !IsMost ? Stat.Amount(id, gain) : "");
        });
        price = Cells<ItemData>("GrpLevelNomax/GrpPotion", need => need.ID, (cell, need) => CostCell.Fill(cell.Node, need));
    }

    protected override void Fill()
    {
        (lblLevel.Text, lblMost.Text, lblMoreTimes.Text) = (Reached, Limit, AtLimit ? Hint : "");
        (grpLevelNomax.Active, grpLevelMax.Active) = (!IsMost, IsMost);
        attributes.Show(Attributes);
        price.Show(Price);
        var button = grpLevelNomax.Find("BtnRefine");
        button?.Get<Picture>()?.Sprite = Sprites.Find(AtLimit ? "btn_grey" : "btn_yellow");
        grpLevelNomax.Find<Picture>("BtnRefineFive")?.Sprite = Sprites.Find(AtLimit ? "btn_grey" : "btn_normal");
        // The next step can be paid.
        if (Payable) page.ShowEffect(glow, button); else button?.Find(glow)?.Active = false;
    }

    [Click("GrpLevelNomax/BtnRefineFive")] void OnBtnMany() => Improve(1);

    // Several steps need no more than the first: the server takes as many as can be paid.
    bool Improve(int upKind)
    {
        if (IsMost) return false;
        if (AtLimit) { Refuse(); return false; }
        if (Costs.Missing(Price) is not { } lack) return page.Improve(() => Request(upKind));
        if (!lack.Offer()) UIManager.Instance.MessagePopUp(KeywordsMgr.T("MSG_EQUIP_MONEY_NOT_ENOUGH"));
        return false;
    }
}

[Template("ui/equipment:StrengthUIPart")]
sealed class StrengthPart(UIEquipDetailPage page) : GrowthPart(page)
{
    protected override (string, string) Words => ("MSG_EQUIP_STRENGTH_ONE", "MSG_EQUIP_STRENGTH_TEN");
    protected override string Reached => KeywordsMgr.T("MSG_EQUIP_LEVEL").Fill(Piece.EquipLevel);
    protected override string Limit => KeywordsMgr.T("MSG_EQUIP_LEVEL_LIMIT").Fill(EquipItemNew.LevelCap);
    protected override bool IsMost => Piece.EquipLevel >= Piece.StrengthMax;
    protected override bool Payable => Piece.CanStrength();
    protected override IEnumerable<ItemData> Price => Piece.Progress.LevelPrice(Piece.EquipLevel + 1);
    protected override IEnumerable<int> Attributes => Piece.AttrHave;
    protected override (float, string?) Step(int attribute) => (Piece.StrengthAdd[attribute], null);
    protected override bool AtLimit => Piece.EquipLevel >= EquipItemNew.LevelCap;
    protected override string Hint => UITipsMgr.GetTipByType(NotEnoughType.TEAM_LEVEL_NOT_ENOUGH, null);
    protected override void Refuse() => UITipsMgr.Instance.ShowNotEnoughTip(NotEnoughType.TEAM_LEVEL_NOT_ENOUGH);
    protected override int Request(int upKind) => Store.RequestEquipItemLevelUp(Piece, upKind);
}

[Template("ui/equipment:StrengthUIPart")]
sealed class RefinePart(UIEquipDetailPage page) : GrowthPart(page)
{
    protected override (string, string) Words => ("MSG_EQUIP_INTENSIFY_ONE", "MSG_EQUIP_INTENSIFY_FIVE");
    protected override string Reached => Piece.CanRefineCount == 0 ? KeywordsMgr.T("MSG_EQUIP_REFINE_MAX_IS_ZERO")
        : Piece.EquipRefineCount == 0 ? KeywordsMgr.T("MSG_EQUIP_NOT_REFINED")
        : KeywordsMgr.T("MSG_EQUIP_REFINED").Fill(Piece.EquipRefineCount);
    protected override string Limit => KeywordsMgr.T("MSG_EQUIP_CONDITION_REFINE_CURRENT_MAX") + Piece.CanRefineCount;
    /// <summary>The level that raises the limit; 0 when nothing does.</summary>
    int NextLevel => Store.RefineNeedLevel.ElementAtOrDefault(Piece.IntensifyIndex + 1);
    protected override bool AtLimit => Piece.EquipRefineCount >= Piece.CanRefineCount;
    protected override string Hint => NextLevel > 0
        ? KeywordsMgr.T("MSG_EQUIP_CONDITION_REFINE_ADD").Fill(NextLevel, Store.CanRefineCount[Piece.IntensifyIndex + 1]) : "";
    protected override bool IsMost => Piece.EquipRefineCount >= Piece.IntensifyMax;
    protected override bool Payable => Piece.CanRefine();
    protected override IEnumerable<ItemData> Price => Piece.Progress.RefinePrice(Piece.EquipRefineCount + 1);
    protected override IEnumerable<int> Attributes => Piece.Attributes;
    protected override (float, string?) Step(int attribute) =>
        Piece.AttrHave.Contains(attribute) ? (Piece.IntensifyBaseAdd[attribute], null)
        : Piece.GetOpenHideAttr(attribute) > 0 ? (Piece.IntensifyHideAdd[attribute], null)
        : (0, KeywordsMgr.T("MSG_EQUIP_NEED_REFINE_COUNT") + Piece.OpenHideLevel[attribute]);
    protected override void Refuse() => UITipsMgr.Instance.ShowNotEnoughTip(NotEnoughType.REFINE_COUNT_NOT_ENOUGH, NextLevel);
    protected override int Request(int upKind) => Store.RequestEquipItemEnchant(Piece, upKind);
}
