namespace Velmora.Game;

/// <summary>The mailbox: the letters, the one that is open, and what is in it.</summary>
[Page(PAGE_ID_MAIL, "ui/pages:MailUIPage", Enter.Fade, Leave.AtOnce, IsTop = true, IsShow3DBackground = false)]
public sealed class UIMailPage : UIBasePage
{
    const float done = 0.6f, taken = 0.5f;

    [Widget("AnimeMidRect/MaskMail")] readonly Node grpMails = null!;
    [Widget("AnimeMidRect/GrpContent")] readonly Node grpContent = null!;
    [Widget("AnimeMidRect/GrpContent/LblName")] readonly Label lblName = null!;
    [Widget("AnimeMidRect/GrpContent/GrpFrom/LblSource")] readonly Label lblSource = null!;
    [Widget("AnimeMidRect/GrpContent/MaskContent/List/LblContent")] readonly Label lblContent = null!;
    [Widget("AnimeMidRect/GrpContent/GrpHaveItem")] readonly Node grpHaveItem = null!;
    [Widget("AnimeMidRect/GrpContent/BtnGet")] readonly Node btnGet = null!;
    [Widget("AnimeMidRect/GrpContent/BtnDelete")] readonly Node btnDelete = null!;
    [Widget("AnimeMidRect/GrpBottom")] readonly Node grpBottom = null!;
    [Widget("AnimeMidRect/LblNothing")] readonly Node lblNothing = null!;

    static MailData Box => Player.Mail;
    Cells<MailItem> mails = null!;
    Cells<VirtualItem> gifts = null!;
    MailItem? mCurMail;

    protected override void InitializePage()
    {
        base.InitializePage();
        mails = Cells<MailItem>("AnimeMidRect/MaskMail", mail => mail.ID, FillMail, "item");
        gifts = Cells<VirtualItem>("AnimeMidRect/GrpContent/GrpHaveItem/MaskAccessory/List", item => item, (cell, item) =>
        {
            ItemCell.Fill(cell.Node, item);
            cell.Node.Need<Group>().Alpha = mCurMail is { HasRead: true } ? taken : 1;
        }, "reward");
        Refills(FillMailList, EID_ON_GET_MAIL_LIST);
        Listen(this, EID_CHECK_MAIL, OnMailCheck);
        Listen(this, EID_NEW_MAIL_ARRIVE, _ => Fetch());
        Listen(this, EID_MAIL_DELETE, OnMailDelete);
        // The times that are left change by themselves.
        EachMinute(FillMailList);
    }

    protected override void FillContent()
    {
        base.FillContent();
        mCurMail = null;
        Fetch();
        FillMailList();
        Show();
    }

    void Fetch() => Ask(Box.RequestMailList);

    void FillMailList()
    {
        MailItem[] shown = [.. Box.MAilList.Where(mail => !mail.OutOfDate)];
        lblNothing.Active = shown.Length == 0 && !Box.IsRequesting;
        grpMails.Active = grpBottom.Active = shown.Length > 0;
        var place = mails.Items.Index().FirstOrDefault(entry => entry.Item.ID == mCurMail?.ID).Index;
        // A new list brings the same letter as another object.
        mCurMail = shown.FirstOrDefault(mail => mail.ID == mCurMail?.ID);
        // The newest is known once the list has come. Of one that has been thrown away the next is open, not the newest far above.
        if (!Box.IsRequesting) mCurMail ??= shown.ElementAtOrDefault(Math.Min(place, shown.Length - 1));
        grpContent.Active = mCurMail is not null;
        mails.Show(shown, mCurMail?.ID);
        FillText(grpBottom, "LblNumber", shown.Length > MailData.MaxMailNum ? shown.Length : $"{shown.Length}/{MailData.MaxMailNum}");
        grpBottom.Find("BtnAllGet")?.Active = Box.HaveReward;
        if (mCurMail is not null) FillMailInfo(mCurMail);
    }

    void FillMail(Cell cell, MailItem mail)
    {
        cell.Show("ImgIco0", !mail.HasAttachment && !mail.HasRead);
        cell.Show("ImgIco0_open", !mail.HasAttachment && mail.HasRead);
        cell.Show("ImgIco1", mail.HasAttachment && !mail.HasRead);
        cell.Show("ImgIco1_open", mail.HasAttachment && mail.HasRead);
        cell.Node.Need<Group>().Alpha = mail.HasRead ? done : 1;
        cell.Text("LblName", mail.Title);
        cell.Text("LblSource", mail.SenderName);
        cell.Text("LblAging", mail.MailTime);
        cell.Show("ImgSelectMark", cell.Chosen);
        cell.Mark(ERD_MAIL_ITEM, mail.ID);
        cell.Tap(() => OnClickMail(mail));
    }

    void OnClickMail(MailItem mail)
    {
        if (mail.ID == mCurMail?.ID) return;
        mCurMail = mail;
        mails.Select(mail.ID);
        FillMailInfo(mail);
        if (mail.Reward is [var first, ..]) gifts.ScrollTo(first);
    }

    void FillMailInfo(MailItem mail)
    {
        lblName.Text = mail.Title;
        lblSource.Text = mail.SenderName;
        lblContent.Plain = mail.IsFromPlayer;
        lblContent.Text = mail.Info;
        grpHaveItem.Active = mail.HasAttachment;
        gifts.Show(mail.Reward);
        btnGet.Active = mail.HasAttachment && !mail.HasRead;
        btnDelete.Active = !btnGet.Active;
        if (mail.State == MailItem.NotCheck) Ask(mail.RequestUpdataMailState);
    }

    void OnMailCheck(CoreEvent e)
    {
        // After a refusal nothing is new, and whoever fills asks again.
        if (e.Code != 0) return;
        Refill(this, FillMailList);
        if (Box.RewardsGet.Count == 0) return;
        Pages.MessagePopupGet(Box.RewardsGet);
        Box.RewardsGet = [];
    }

    void OnMailDelete(CoreEvent e)
    {
        if (e.Code <= 0) return;
        Pages.MessagePopUp(KeywordsMgr.T("MSG_DELETE_SUCCESS"));
        Refill(this, FillMailList);
        // Another letter is open now, and a second press doesn't mean that one.
        grpContent.Need<Group>().Rest(0.4);
    }

    [Click("AnimeMidRect/GrpContent/BtnGet")] void OnClickGetReward() { if (mCurMail is { } mail) Ask(mail.RequestGetMailReward); }
    [Click("AnimeMidRect/GrpContent/BtnDelete")]
    void OnClickDeleteMail() { if (mCurMail is { } mail) Try(Ask(() => Box.RequestDeleteMail(mail.ID)), "MSG_MAIL_NO_DELETE"); }
    [Click("AnimeMidRect/GrpBottom/BtnAllGet")] void OnClickGetAllReward() => Try(Ask(Box.RequestCheckAllMail), "MSG_MAIL_NO_REWARD");
    [Click("AnimeMidRect/GrpBottom/BtnAllDelete")] void OnClickDeleteAllMail() => Try(Ask(Box.RequestDeleteAllMail), "MSG_MAIL_NO_DELETE");

    public override int Close(JsonValue? parameter = null)
    {
        Box.SortMail();
        return base.Close(parameter);
    }

    static void Try(int result, string nothing) { if (result < 0) Pages.MessagePopUp(KeywordsMgr.T(nothing)); }
}
