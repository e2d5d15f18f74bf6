namespace Velmora.Game;

// What an improvement has brought.
partial class UIGemDetailInfo
{
    const float told = 1.8f;

    [Widget("GrpChange")] readonly Node grpChange = null!;
    [Widget("GrpChange/GrpPropertyChange")] readonly Animator panel = null!;

    /// <summary>A gem as it was.</summary>
    internal sealed record DeltaAttr(GemItem Gem, int Level, float MainAttr, float FightAttr, int FightForce)
    {
        public static DeltaAttr Of(GemItem gem) => new(gem, gem.Level, gem.MainAttr, gem.FightAttr, gem.FightPower);
        public float Main => Gem.MainAttr - MainAttr;
        public float Fight => Gem.FightAttr - FightAttr;
        public int Power => Gem.FightPower - FightForce;
    }

    Cells<(int Attribute, float Gain)> gains = null!;
    GemWokenPanel woken = null!;
    /// <summary>From the last answer until its gem is celebrated.</summary>
    Routine? celebration;
    internal bool Presenting => IsCelebrating || woken.IsShown;

    void PrepareChange()
    {
        woken = new(this);
        gains = Cells<(int Attribute, float Gain)>("GrpChange/GrpPropertyChange/GrpProperty", gain => gain.Attribute, (cell, gain) =>
        {
            cell.Text("LblName", PlayerActorUtil.GetAttrName(gain.Attribute));
            cell.Text("LblValue", "+" + PlayerActorUtil.GetAttrValueDes(gain.Attribute, gain.Gain, 0));
        });
    }

    /// <summary>Tells what has changed since then, and lets the power shine.</summary>
    internal void ShowAttrChange(DeltaAttr was, Node? from, bool woke)
    {
        var gem = was.Gem;
        panel.Node.Find("GrpTitle")?.Active = woke;
        FillText(panel.Node, "GrpFighting/LblValue/Value", Toned.Change(was.Power));
        gains.Show(new[] { (gem.MainAttrType, was.Main), (gem.FightAttrType, was.Fight) }.Where(gain => gain.Item2 > 0));
        ReActiveGoForTime(grpChange, told);
        panel.Trigger("Play");
        FlyGain(from, lblPower, was.Power);
        if (was.Power > 0) Shine();
    }
    void Shine() => ShowEffect("fx_zhandoulitishengsaoguang_prefab", lblPower.Node.Parent, 1);

    /// <summary>A gem has woken a little more. Of several levels in a row all are celebrated together.</summary>
    internal void Celebrate(DeltaAttr was)
    {
        celebration?.Stop();
        celebration = Celebrate(1, () => { if (was.Gem == Gem) woken.Show(was, PageBody!); });
    }
}

/// <summary>The gem before and after, and then what has awoken in it.</summary>
[Template("ui/treasure:TreasureWakeUpSuccess")]
sealed class GemWokenPanel(UIGemDetailInfo page) : RaisedPanel(page, readable: 0.5f)
{
    const float newsAfter = 2.25f;
    const string fresh = "EFX_TreasureWakeUpSuccess 1_1_prefab";

    [Widget("ImgFrame/GrpAttribute")] readonly Node attributes = null!;
    [Widget("ImgFrame/GrpNew")] readonly Node news = null!;

    UIGemDetailInfo.DeltaAttr was = null!;
    Routine? turning;

    public void Show(UIGemDetailInfo.DeltaAttr was, Node under)
    {
        this.was = was;
        Show(under);
    }

    protected override void Fill()
    {
        base.Fill();
        var gem = was.Gem;
        FillCard("GrpItem0", gem.At(was.Level));
        FillCard("GrpItem1", gem);
        FillGain("ItemUp", gem.MainAttrType, was.MainAttr, was.Main, gem.MainAttr);
        FillGain("ItemDown", gem.FightAttrType, was.FightAttr, was.Fight, gem.FightAttr);
        (attributes.Active, news.Active) = (true, false);
        foreach (var effect in (string[])["fx_hero_zhanshi_prefab", "fx_TreasureWakeUp_2_prefab"])
            Page.ShowEffect(effect, frame, 2);

        var opened = gem.ExtraAttrStar.Where(level => level > was.Level && level <= gem.Level).ToArray();
        turning?.Stop();
        turning = null;
        if (opened is not [.., var last]) return;
        Page.FillText(news, "Down/GrpLevel/Text", KeywordsMgr.T("MSG_GEM_UP_ACTIVE_LEVEL").Fill(last));
        Page.FillText(news, "Down/GrpEffect/Text", string.Join("\n", opened.Select(gem.GetExtraAttrDes)));
        turning = Page.Later(newsAfter, Turn);
    }

    void FillCard(string name, GemItem gem)
    {
        var card = frame.Find(name);
        UIUtility.FillIcon(gem, card?.Find<Picture>("ImgIco"));
        Looks.Frame(card?.Find<Picture>("ImgFrame"), gem);
        card?.Find("Note")?.Active = gem.Level > 0;
        Page.FillText(card, "LblNumber", gem.Plus);
        Page.FillText(card, "LalItemName", Quality.Coloured(gem));
    }

    void FillGain(string row, int attribute, float before, float gain, float now)
    {
        string Told(float value) => PlayerActorUtil.GetAttrValueDes(attribute, value, 0);
        FillGain(row, PlayerActorUtil.GetAttrName(attribute), Told(before), gain > 0 ? "+" + Told(gain) : "", Told(now));
    }

    void Turn()
    {
        turning = null;
        (attributes.Active, news.Active) = (false, true);
        Page.ShowEffect(fresh, frame, 2);
    }

    protected override void OnClickClose()
    {
        turning?.Stop();
        base.OnClickClose();
    }
}
