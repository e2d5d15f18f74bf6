namespace Velmora.Game;

// What an improvement has brought is told for a moment: it is the difference between before and after.
partial class UIEquipDetailPage
{
    const float told = 1.8f;

    [Widget("GrpChange")] readonly Node grpChange = null!;
    [Widget("GrpChange/Title/Text")] readonly Label lblTitle = null!;
    [Widget("GrpChange/LblMaster")] readonly Label lblMaster = null!;
    [Widget("GrpChange/LblFight")] readonly Label lblGain = null!;
    [Widget("GrpChange/LblLimit")] readonly Label lblLimit = null!;

    sealed record Before(EquipItemNew Piece, float[] Values, int Power, int Master, int Refined, int Limit, CrystalItem? Crystal);
    Before? before;
    Cells<(int ID, float Gain)> gains = null!;

    void PrepareChange()
    {
        PrepareSuccess();
        gains = Cells<(int ID, float Gain)>("GrpChange/GrpProperty", line => line.ID, (cell, line) =>
        {
            cell.Text("LblName", EquipAttributeDate.GetAttrName(line.ID));
            cell.Text("LblNumber", $"<color={ColorInfo.green}>{Stat.Amount(line.ID, line.Gain)}</color>");
            cell.Text("LblUp", "");
        });
    }

    static int Master(EquipItemNew piece) => piece.WearActor?.EquipmentNew?.CurrentMasterLevel ?? 0;

    /// <summary>Sends what improves the piece on the bench, and remembers how it was.</summary>
    internal bool Improve(Func<int> request)
    {
        var was = new Before(Piece, [.. Enumerable.Range(0, EquipAttributeDate.Most + 1).Select(Piece.GetCurAttrVal)], Piece.EquipFight,
            Master(Piece), Piece.EquipRefineCount, Piece.CanRefineCount, Piece.EnchantData.ChooseCrystal);
        if (AskAndWait(request) != 0) return false;
        before = was;
        return true;
    }

    void OnGrown(CoreEvent e, string title)
    {
        var was = before;
        before = null;
        if (e.Code != 0) return;
        // No place is left for another crystal of the kind.
        if (was?.Piece.EnchantData is { RestEnchantCount: < 1 } full) full.ChooseCrystal = null;
        Refill(this, FillCurrentEquipInfo);
        // Another piece may lie on the bench by now.
        if (was is null || was.Piece != Piece) return;

        var changed = Piece.Attributes.Select(id => (id, Piece.GetCurAttrVal(id) - was.Values[id]))
            .Where(line => line.Item2 > 0).ToArray();
        lblTitle.Text = KeywordsMgr.T(title);
        gains.Show(changed.Take(4));
        Tell(lblMaster, Master(Piece) > was.Master, "MSG_EQUIP_MASTER_LEVEL", Master(Piece));
        Tell(lblGain, Piece.EquipFight > was.Power, "MSG_EQUIP_POWER", $"+{Piece.EquipFight - was.Power}");
        Tell(lblLimit, Piece.CanRefineCount > was.Limit && Piece.EquipQuality >= EquipItemNew.FirstRefinedQuality,
            "MSG_EQUIP_LIMIT_RISEN", Piece.CanRefineCount);
        var (shown, power) = (mBigImage.Node, lblFight.Node.Parent);
        if (e.EventType is EID_EQUIP_BREAKTHROUGHT_UP or EID_EQUIP_ENCHANT_SUCCESS)
        {
            TellSuccess(was, e.EventType == EID_EQUIP_ENCHANT_SUCCESS);
            // It covers the bench, so what shines there is seen on it.
            (shown, power) = (btnSuccess.Node.Find("ImgFrame/Shine"), lblSuccessGain.Node);
        }
        else ReActiveGoForTime(grpChange, told);
        FlyGain(lblFight, Piece.EquipFight - was.Power);
        ShowEffect("fx_IntensifyUIPart_prefab", shown, 0.9f);
        ShowEffect("fx_TreasureWakeUIPage_1_prefab", shown, 0.5f);
        if (Piece.EquipFight > was.Power) ShowEffect("fx_zhandoulitishengsaoguang_prefab", power, 1);

        var opened =
            Piece.HideAttrHave.Find(id => Piece.OpenHideLevel[id] is var opens && opens > was.Refined && opens <= Piece.EquipRefineCount);
        if (opened != 0) Celebrate(1, () => PopNewAttribute(was.Piece, opened, Piece.GetCurAttrVal(opened) - was.Values[opened]));
    }

    static void Tell(Label line, bool risen, string text, object value) =>
        (line.Node.Active, line.Text) = (risen, KeywordsMgr.T(text).Fill(value));

    void PopNewAttribute(EquipItemNew piece, int attribute, float value)
    {
        if (IsDisposed) return;
        Pages.OpenWhenIdle(PAGE_ID_EQUIP_REFINE_UNLOCK, new()
        {
            ["overlap"] = true, ["equipID"] = piece.EquipID, ["kind"] = attribute,
            ["level"] = piece.OpenHideLevel[attribute], ["addValue"] = value,
        });
    }
}
