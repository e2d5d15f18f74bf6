namespace Velmora.Game;

/// <summary>A cabin before and after it was improved.</summary>
[Template("ui/adjutant:CabinUpgradeSuccessfulUIPage")]
sealed class CabinRaisedPanel(UIBasePage page, Action closed) : RaisedPanel(page, readable: 1)
{
    AdjutantCabinItem cabin = null!;

    public void Show(AdjutantCabinItem cabin, Node under)
    {
        this.cabin = cabin;
        Show(under, failed: closed);
    }

    protected override void Fill()
    {
        base.Fill();
        var was = new AdjutantCabinItem(null, cabin.CabinID, cabin.Level - 1);
        FillCard("GrpItem0", was);
        FillCard("GrpItem1", cabin);
        var (before, now) = (was.CurrentAttribute, cabin.CurrentAttribute);
        string Told(int value) => PlayerActorUtil.GetAttrValueDes(now.AttributeType, value, now.AttributeModel);
        FillGain("ItemUp", now.Name, Told(before.AttributeValue), "+" + Told(now.AttributeValue - before.AttributeValue),
            Told(now.AttributeValue));
    }

    void FillCard(string name, AdjutantCabinItem shown)
    {
        var card = frame.Find(name);
        UIUtility.FillCabinItem(shown, card?.Find<Picture>("ImgFrame"));
        UIUtility.FillCabinName(shown, card?.Find<Label>("LalItemName"));
    }

    protected override void OnClickClose()
    {
        base.OnClickClose();
        closed();
    }
}
