namespace Velmora.Game;

// A breakthrough or a crystal is worth more than a moment: the piece as it was and as it is, until a touch goes on.
partial class UIEquipDetailPage
{
    const float readable = 0.5f, aside = 130;

    [Widget("GrpSuccess")] readonly Button btnSuccess = null!;
    [Widget("GrpSuccess/ImgFrame/Title/Text")] readonly Label lblSuccess = null!;
    [Widget("GrpSuccess/ImgFrame/Perfect")] readonly Node perfect = null!;
    [Widget("GrpSuccess/ImgFrame/LblFight")] readonly Label lblSuccessGain = null!;
    Cells<(int Place, string Name, string Now, string Up)> improved = null!;

    void PrepareSuccess() => improved = Cells<(int Place, string Name, string Now, string Up)>("GrpSuccess/ImgFrame/GridContent",
        line => line.Place, (cell, line) =>
    {
        cell.Text("LblName", line.Name);
        cell.Text("LblNumber", line.Now);
        cell.Text("LblUp", line.Up);
    });

    void TellSuccess(Before was, bool crystal)
    {
        lblSuccess.Text = lblTitle.Text;
        (lblSuccessGain.Node.Active, lblSuccessGain.Text) = (lblGain.Node.Active, lblGain.Text);
        foreach (var (place, level) in new[] { Piece.BreakthroughLevel - (crystal ? 0 : 1), Piece.BreakthroughLevel }.Index())
            BreakthroughPart.Show(btnSuccess.Node.Find($"ImgFrame/GrpItem{place}")!,
                btnSuccess.Node.Find<Label>($"ImgFrame/LblItem{place}")!, Piece, level);
        // A crystal leaves it looking as it was.
        foreach (var part in new[] { "GrpItem0", "LblItem0", "ImgArrow" }) btnSuccess.Node.Find("ImgFrame/" + part)?.Active = !crystal;
        foreach (var part in new[] { "GrpItem1", "LblItem1", "Shine" })
            if (btnSuccess.Node.Find("ImgFrame/" + part)?.NeedBox() is { } box) box.Place = box.Place with { X = crystal ? 0 : aside };
        perfect.Active = crystal && was.Crystal is { } used && used.Level >= Piece.CrystalUpperLimit;
        improved.Show((crystal ? Crystals(was.Crystal?.Plus) : Attributes(was))
            .Select((line, place) => (place, line.Name, line.Now, line.Up)));
        btnSuccess.Node.Active = true;
        btnSuccess.Node.Need<Group>().Rest(readable);
    }

    IEnumerable<(string Name, string Now, string Up)> Attributes(Before was)
    {
        foreach (var id in Piece.Attributes)
            if (Piece.GetCurAttrVal(id) - was.Values[id] is > 0 and var gain)
                yield return (EquipAttributeDate.GetAttrName(id), Stat.Amount(id, was.Values[id]).TrimStart('+'), Stat.Amount(id, gain));
        if (Piece.BreakthroughLevel == 1) yield return (KeywordsMgr.T("MSG_EQUIP_UNLOCK_ENCHANT_SYSTEM"), "", "");
    }

    IEnumerable<(string Name, string Now, string Up)> Crystals(EnchantCampPlus? used)
    {
        foreach (var bonus in Piece.EnchantData.CampPlusList)
            yield return used is { } plus && (plus.CampType, plus.PlusType) == (bonus.CampType, bonus.PlusType)
                ? (bonus.GetDes(), (bonus with { PlusValue = bonus.PlusValue - plus.PlusValue }).GetValueDes(), "+" + plus.GetValueDes())
                : (bonus.GetDes(), bonus.GetValueDes(), "");
    }

    [Click("GrpSuccess")] void OnClickSuccess() => btnSuccess.Node.Active = false;
}
