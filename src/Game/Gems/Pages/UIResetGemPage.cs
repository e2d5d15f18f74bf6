namespace Velmora.Game;

/// <summary>A gem falls asleep again, and what it had cost comes back: all of it for some glints, or a share for nothing.</summary>
[Page(PAGE_ID_GEM_RESET, "ui/treasure:RelifeUIPage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UIResetGemPage : UIBasePage
{
    [Opened("id")] readonly GemItem mCurGem = null!;

    public const int NoLoseReset = GemProgress.NoLoss, LoseReset = GemProgress.Loss;

    [Widget("ImgFrame/NoDamage/Checkmark")] readonly Node mNoLoseMark = null!;
    [Widget("ImgFrame/Damage/Checkmark")] readonly Node mLoseMark = null!;
    [Widget("ImgFrame/BtnOK")] readonly Picture btnOk = null!;

    Cells<VirtualItem> items = null!;
    int mCurType;

    int Cost => mCurGem.Progress.Reset(NoLoseReset)?.ConsumeItem.LastOrDefault(item => item.ID == (int)EItemID.DIAMOND)?.Count ?? 0;
    bool TooPoor => mCurType == NoLoseReset && Player.Credit < Cost;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        mCurType = LoseReset;
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        items = Cells<VirtualItem>("ImgFrame/GrpItem/Mask/GridContent", item => item, (cell, item) =>
        {
            Looks.Icon(cell["ImgItem"]?.Get<Picture>(), item);
            Looks.Frame(cell["ImgFrame"]?.Get<Picture>(), item);
            cell.Text("LblAmount", ShortNumber.Thousands(item.Count));
            cell.Text("Name", Quality.Coloured(item));
        });
        Listen(this, EID_GEM_RESET, OnReset);
    }

    protected override void FillContent()
    {
        base.FillContent();
        FillText(Template, "ImgFrame/NoDamage/Cost", Toned.Price(Cost, Player.Credit));
        FillText(Template, "ImgFrame/Damage/Percent",
            KeywordsMgr.T("MSG_GEM_RESET_DISCOUNT").Fill((mCurGem.Progress.Reset(LoseReset)?.ReturnPercent ?? 0) / 100));
        FillItems();
        Show();
    }

    void FillItems()
    {
        (mNoLoseMark.Active, mLoseMark.Active) = (mCurType == NoLoseReset, mCurType == LoseReset);
        btnOk.Grey = TooPoor;
        items.Show(mCurType == NoLoseReset ? mCurGem.GetNoLoseResetMaterial() : mCurGem.GetLoseResetMaterial());
    }

    void Choose(int type)
    {
        if (mCurType == type) return;
        mCurType = type;
        FillItems();
    }
    [Click("ImgFrame/NoDamage/BtnChoose")] void OnClickNoLose() => Choose(NoLoseReset);
    [Click("ImgFrame/Damage/BtnChoose")] void OnClickLose() => Choose(LoseReset);

    [Click("ImgFrame/BtnOK")]
    void OnClickReset()
    {
        if (TooPoor) UITipsMgr.Instance.OfferGlints(); else AskAndWait(() => mCurGem.RequestReset(mCurType));
    }

    void OnReset(CoreEvent e)
    {
        if (e.Code != 0) return;
        Close();
        // The gem itself never went away.
        UIMessage.Instance.MessagePopUp([.. items.Items.Select(item => item.ID != mCurGem.ID ? item
            : VirtualItem.Creator(item.ID, item.Type, item.Count - 1)).OfType<VirtualItem>().Where(item => item.Count > 0)]);
    }
}
