using Velmora.Wire;

namespace Velmora.Game;

/// <summary>The letters that the server keeps for the player.</summary>
[Scripted]
public sealed partial class MailData
{
    public const int MaxMailNum = 50;
    const int sent = 1, busy = 0, nothing = -1;

    readonly Gate gate = new(opensOnLoss: true);
    List<MailItem> mails = [];

    /// <summary>In the order in which they are shown.</summary>
    public List<MailItem> MAilList => mails;
    public bool IsRequesting { get => gate.Busy; set => gate.Busy = value; }
    /// <summary>Questions are answered from memory.</summary>
    public bool HasGotMailList { get; private set; }
    /// <summary>Some letter was announced. Setting it has the list fetched again.</summary>
    public bool HasNewMail
    {
        get;
        set
        {
            field = value;
            if (value) HasGotMailList = false;
            RedPointMgr.Changed(ERD_EMAIL_TOP);
        }
    }
    public bool HaveReward => mails.Exists(mail => mail.HasAttachment && mail.State != MailItem.GotReward);
    /// <summary>Nothing keeps the player from reading.</summary>
    public bool CanShowNotice => !GameMgr.Instance.IsDoingStory && !GameMgr.Instance.InStartDungeon;

    public MailItem? GetMail(int id) => mails.Find(mail => mail.ID == id);
    public void AddMail(MailItem mail) => mails.Add(mail);
    public void DeleteMail(int id) => mails.RemoveAll(mail => mail.ID == id);
    /// <summary>What is still to be done comes first, then the latest.</summary>
    public void SortMail() =>
        mails = [.. mails.OrderBy(mail => mail.HasRead).ThenByDescending(mail => mail.SendTime).ThenByDescending(mail => mail.ID)];

    public void RequestMailList()
    {
        if (gate.Busy) return;
        if (HasGotMailList) { Gate.Known(EID_ON_GET_MAIL_LIST); return; }
        HasNewMail = false;
        List<MailItem> known = [];
        gate.Send("email_list", null, reply => known =
            Reading.List(reply, row => new MailItem(Reading.Record<MailLetter>(row)), lenient: true), ended: code =>
        {
            mails = known;
            SortMail();
            // One that was announced meanwhile may be missing.
            HasGotMailList = code == 0 && !HasNewMail;
            Changed(EID_ON_GET_MAIL_LIST, code);
            if (code == 0 && HasNewMail) RequestMailList();
        }, mode: BodyMode.Xor);
    }

    // 1 when it was sent, 0 while another request is on its way, -1 when there is nothing to do.
    int Send(bool any, Action request)
    {
        if (gate.Busy) return busy;
        if (!any) return nothing;
        request();
        return sent;
    }

    public int RequestDeleteMail(int id) => Send(GetMail(id) is { CanDelete: true }, () => Delete("delete_email", [id]));
    public int RequestDeleteAllMail() => Send(mails.Exists(mail => mail.CanDelete), () => Delete("delete_all_email", JsonValue.List()));
    // A refusal is told like that of any other letter.
    void Delete(string method, JsonValue args) =>
        gate.Send(method, args, OnDeleteMailSuccess, refused: EID_CHECK_MAIL, mode: BodyMode.Xor);

    /// <param name="ids">The letters that are gone.</param>
    public void OnDeleteMailSuccess(JsonValue ids)
    {
        foreach (var id in ids) DeleteMail(id.Int());
        Changed(EID_MAIL_DELETE, ids.Count);
    }

    /// <summary>Takes what is in all letters.</summary>
    public int RequestCheckAllMail() => Send(mails.Exists(mail => mail.State != MailItem.GotReward),
        () => gate.Send<ProtoGetMailReward>("watch_all_email", JsonValue.List(), reply =>
    {
        foreach (var mail in mails) if (mail.HasAttachment) mail.State = MailItem.GotReward;
        Intake.Take(reply.items, merge: true).Show();
    }, ended: code => Changed(EID_CHECK_MAIL, code)));

    internal static void Changed(int type, int code)
    {
        RedPointMgr.Changed(ERD_EMAIL_TOP);
        RedPointMgr.Changed(ERD_MAIL_ITEM);
        EventMgr.Raise(type, code);
    }

    [Mark(ERD_EMAIL_TOP)]
    internal static int Waiting() => GameMgr.Player.Mail is { HasNewMail: false } box ? box.mails.Count(mail => !mail.HasRead) : 1;
    [Mark(ERD_MAIL_ITEM)] internal static bool Open(int id) => GameMgr.Player.Mail.GetMail(id) is { HasRead: false };
}
