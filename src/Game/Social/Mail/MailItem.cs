namespace Velmora.Game;

/// <summary>A letter, perhaps with something in it.</summary>
[Scripted]
public sealed class MailItem
{
    public const int NotCheck = 0, Checked = 1, GotReward = 2;
    const int noTemplate = -1, hour = 3600;

    readonly Gate gate = new(opensOnLoss: true);
    readonly JsonValue args;
    readonly long expiry;
    readonly int number;
    string sender = "", text = "";
    int hours = CompanyRules.LetterHours;

    public MailItem(MailLetter letter)
    {
        (ID, State, Type, number, args, expiry) =
            (letter.Id, letter.State, letter.Type, letter.Number, letter.Arguments, letter.Expiry);
        ConfigMail(Type, number);
        Reward = [.. letter.Gifts.SelectMany(Shown)];
        if (letter.Title.Length > 0) Title = letter.Title;
        if (letter.Text.Length > 0) text = letter.Text;
        if (letter.Sender.Length > 0) sender = letter.Sender;
    }

    /// <summary>What doesn't stack lies there piece by piece.</summary>
    static IEnumerable<VirtualItem> Shown(ProtoItemInfo gift)
    {
        var single = Goods.IsPiece(gift.item_type);
        return Enumerable.Range(0, single ? gift.item_num : 1)
            .Select(_ => VirtualItem.Creator(gift.item_id, gift.item_type, single ? 1 : gift.item_num));
    }

    /// <summary>Takes the words of a letter that many get from the table.</summary>
    public void ConfigMail(int type, int number)
    {
        if (DataTableMgr.Instance.GetEmailSettingTable(type)?.Items[number] is { } words)
            (Title, text, sender, hours) = (words.Subject ?? "", words.Content ?? "", words.Sender ?? "", words.EndTime);
    }

    public int ID { get; }
    public int Type { get; }
    public int State { get; set; }
    public string Title { get; private set; } = "";
    public VirtualItem[] Reward { get; }

    public bool HasAttachment => Reward.Length > 0;
    /// <summary>Nothing is left to do with it.</summary>
    public bool HasRead => State == GotReward || State == Checked && !HasAttachment;
    public bool CanDelete => State == (HasAttachment ? GotReward : Checked);
    public long SendTime => expiry - hours * hour;
    public bool OutOfDate => expiry <= TimeSync.ServerTimeSeconds;
    /// <summary>Somebody has written it by hand, so it is no more than letters.</summary>
    public bool IsFromPlayer => Type == noTemplate && number == noTemplate;

    public string Info => IsFromPlayer ? text : text.Fill([.. args.Elements().Select(arg => (object)arg.ToString())]);
    public string SenderName =>
        IsFromPlayer && args.Elements() is [var name, ..] ? Known(name.Kind == JsonKind.Text ? name.Text() : "") : Known(sender);
    static string Known(string name) => name.Length > 0 ? name : KeywordsMgr.T("MSG_MAIL_SYSTEM_ADMIN");

    /// <summary>How long it will still be kept.</summary>
    public string MailTime => TimeSpan.FromSeconds(expiry - TimeSync.ServerTimeSeconds) switch
    {
        { Days: > 0 and var days } => KeywordsMgr.T("MSG_MAIL_DAY_LEFT").Fill(days),
        { Hours: > 0 and var hours } => KeywordsMgr.T("MSG_MAIL_HOUR_LEFT").Fill(hours),
        { Minutes: > 0 and var minutes } => KeywordsMgr.T("MSG_MAIL_MINITES_LEFT").Fill(minutes),
        _ => KeywordsMgr.T("MSG_MAIL_OUT_DATE"),
    };

    // The list may have been fetched again meanwhile, with other objects in it.
    void Become(int state) => State = (GameMgr.Player.Mail.GetMail(ID) ?? this).State = state;

    /// <summary>Takes what is in it.</summary>
    public void RequestGetMailReward() => gate.Send<ProtoGetMailReward>("watch_email", [ID], reply =>
    {
        Become(reply.state);
        Intake.Take(reply.items, merge: true).Show();
    }, ended: code => MailData.Changed(EID_CHECK_MAIL, code));

    /// <summary>Tells that it has been read.</summary>
    public void RequestUpdataMailState() => gate.Send("update_email_status", [ID], _ =>
    {
        if (State == NotCheck) Become(Checked);
    }, ended: code =>
    {
        GameMgr.Player.Mail.RewardsGet.Clear();
        MailData.Changed(EID_CHECK_MAIL, code);
    });
}
