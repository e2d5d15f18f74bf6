namespace Velmora.Game;

/// <summary>A gem wakes a little more: as it is, as it will be, and what that takes.</summary>
[Template("ui/treasure:TreasureWakeUIPage")]
sealed class GemWakePart(UIGemDetailInfo page) : UIBasePanel(page)
{
    // By the number of materials that went into the fire.
    static readonly string[] bursts = ["1", "2", "3"], seconds = ["one", "two", "three"];

    [Widget("GrpLevelNomax")] readonly Node growing = null!;
    [Widget("GrpLevelMax")] readonly Node grown = null!;
    [Widget("GrpLevelNomax/BtnRefine")] readonly Node btnWake = null!;

    GemItem Gem => page.Gem;
    List<VirtualItem> Price => GemItem.GetQualityUpMaterial(Gem.ID, Gem.Level) ?? [];
    Cells<VirtualItem> materials = null!;
    Cells<int> extras = null!;
    UIGemDetailInfo.DeltaAttr? was;

    protected override void Initialize()
    {
        materials = Cells<VirtualItem>("GrpLevelNomax/GrpPotion/ScrollRectContent/GridContent", item => item.ID, FillMaterial);
        extras = Cells<int>("GrpLevelMax/GrpProperty/Mask/List", level => level,
            (cell, level) => cell.Text("LblSkill0", Gem.GetExtraAttrDes(level)));
        page.Raises(btnWake, Wake);
        Listen(this, EID_GEM_QUEALITYUP, e => OnQualityEvt(e.Code));
    }

    protected override void Fill()
    {
        var most = Gem.Level >= Gem.MaxLevel;
        (growing.Active, grown.Active) = (!most, most);
        if (most) FillGrown(); else FillGrowing();
    }

    void FillGrowing()
    {
        var next = Gem.At(Gem.Level + 1);
        FillGem("ImgEquipmentBefore", growing, Gem);
        FillGem("ImgEquipmentAfter", growing, next);
        FillProperty(growing, "Property0", Gem.MainAttrType, Gem.GetAttr(Gem.MainAttrType), next.GetAttr(Gem.MainAttrType));
        FillProperty(growing, "Property1", Gem.FightAttrType, Gem.GetAttr(Gem.FightAttrType), next.GetAttr(Gem.FightAttrType));
        var opens = Gem.ExtraAttrStar.Find(level => level > Gem.Level);
        var colour = opens == next.Level ? "#68a400" : "#200905";
        growing.Find("GrpProperty/Slip")?.Active = opens != 0;
        page.FillText(growing, "GrpProperty/LblSkill", opens == 0 ? ""
            : $"<color={colour}>{KeywordsMgr.T("MSG_GEM_ACTIVE_LEVEL").Fill(opens)}: {Gem.GetExtraAttrDes(opens)}</color>");

        var (items, money) = (Price.FindAll(item => item.Type != (int)EItemType.BASE),
            Price.Find(item => item.Type == (int)EItemType.BASE));
        materials.Show(items);
        growing.Find("ImgCost")?.Active = money is not null;
        if (money is not null)
            page.FillText(growing, "ImgCost/LblCost", Toned.Price(money.ID, money.Type, money.Count));
    }

    void FillGrown()
    {
        FillGem("ImgTitleBG/ImgEquipmentAfter", grown, Gem);
        FillProperty(grown, "Property0", Gem.MainAttrType, Gem.GetAttr(Gem.MainAttrType), 0);
        FillProperty(grown, "Property1", Gem.FightAttrType, Gem.GetAttr(Gem.FightAttrType), 0);
        extras.Show(Gem.ExtraAttrStar);
    }

    void FillGem(string path, Node under, GemItem gem)
    {
        ItemCell.Fill(under.Find(path), gem, "", () => { });
        under.Find(path + "/ImgLevelBg")?.Active = gem.Level > 0;
        page.FillText(under, path + "/ImgLevelBg/LblNumberLevel", $"+{gem.Level}");
    }

    void FillProperty(Node under, string row, int attribute, float now, float next)
    {
        var line = under.Find($"GrpProperty/GridContent/{row}/LblProperty0");
        page.FillText(line?.Get<Label>(), PlayerActorUtil.GetAttrName(attribute));
        page.FillText(line, "LblNow", PlayerActorUtil.GetAttrValueDes(attribute, now, 0));
        page.FillText(line, "LblUp0", next > now ? "+" + PlayerActorUtil.GetAttrValueDes(attribute, next - now, 0) : "");
    }

    void FillMaterial(Cell cell, VirtualItem item)
    {
        var copies = item.Type == (int)EItemType.GEM;
        var held = copies ? Player.GemMgr.GetCanUseGemCount(Gem.GemID, item.ID) : Costs.Held(item.ID, item.Type);
        var lacks = held < item.Count;
        // Gems are chosen one by one.
        var ready = copies && !lacks ? Gem.GemForConsume.Count : held;
        Looks.Icon(cell["ImgPotion"]?.Get<Picture>(), item);
        Looks.Frame(cell["ImgFrame"]?.Get<Picture>(), item);
        cell.Show("ImgPlus", lacks);
        cell.Show("Choose", !lacks && ready < item.Count);
        cell.Text("LblAmount",
            $"<color={(ready < item.Count ? ColorInfo.red : ColorInfo.green)}>{UIUtility.ShowItemCount(ready)}</color>/{item.Count}");
        cell.Tap("ImgPlus", () => UITipsMgr.Instance.ShowFindPathDlg(item.ID, copies ? 1 : item.Count, true));
        cell.Tap(() =>
        {
            if (copies) UIManager.Instance.OpenOverlapPage(PAGE_ID_SELECT_CONSUME,
                new() { ["id"] = Gem.ID, ["gemid"] = Gem.GemID, ["needCount"] = item.Count });
            else if (lacks) UITipsMgr.Instance.ShowFindPathDlg(item.ID, item.Count, true);
            else UIMessage.Instance.ShowDetailInfo(item, cell.Node);
        });
    }

    bool Wake()
    {
        if (Gem.Level >= Gem.MaxLevel) return false;
        if (!Gem.CanQualityUp(true, out var why))
        {
            if (why.Length > 0) UIManager.Instance.MessagePopUp(why);
            return false;
        }
        // Of several levels in a row the first one is where it began.
        if (was?.Gem != Gem || !page.Presenting) was = UIGemDetailInfo.DeltaAttr.Of(Gem);
        materialCount = Price.Count;
        return page.AskAndWait(Gem.RequastQualityUp) == RPCCallRecord.Sent;
    }
    int materialCount;

    void OnQualityEvt(int code)
    {
        if (code != 0 || was is null) return;
        page.FillGemInfo();
        if (was.Gem != Gem) return;
        var kind = Math.Clamp(materialCount, 1, bursts.Length) - 1;
        // Fully awake it stands elsewhere.
        var at = growing.Active ? growing.Find("ImgEquipmentAfter") : grown.Find("ImgTitleBG/ImgEquipmentAfter");
        page.ShowEffect($"fx_TreasureWakeUIPage_{bursts[kind]}_prefab", at, 1);
        page.ShowEffect($"fx_TreasureWakeUIPage_{seconds[kind]}_prefab", at, 1);
        page.ShowAttrChange(was, btnWake, woke: true);
        page.Celebrate(was);
    }
}
