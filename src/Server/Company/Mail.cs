using Velmora.Engine;
using Velmora.Tables;
using Velmora.Wire;

namespace Velmora.Server;

/// <summary>
/// Letters. Each is kept as the client gets it, a <see cref="MailLetter"/>.
/// </summary>
static class Mail
{
    const int id = 0, state = 1, kind = 2, variant = 3, contents = 4, expiry = 6, text = 8, longest = 4000;
    const int unread = 0, read = 1, taken = 2, most = 50, fullBox = 100, hour = 3600, written = CompanyRules.LetterHours * hour;
    const int town = 1, overdue = 5;

    /// <summary>
    /// What has expired isn't shown. It goes when the box is full, for the clock may be wrong, or its captain away.
    /// </summary>
    static JsonValue[] Box(Session session) => [.. session.Role["mails"].Where(mail => !IsOld(mail))];
    static bool IsOld(JsonValue mail) => mail.Long(expiry) <= ServerTime.Now;

    /// <summary>Whoever has been away for a week or more still finds what came and ended meanwhile, and has another week for it.</summary>
    internal static void Hold(Session session)
    {
        const int week = 7 * 24 * hour;
        var until = ServerTime.Now + week;
        if (ServerTime.Passed(session.Role.Long("seen", ServerTime.Now)) < week) return;
        foreach (var mail in session.Role["mails"].Where(mail => CameSince(session.Role, mail)))
            mail[expiry] = Math.Max(mail.Long(expiry), until);
    }
    /// <summary>The captain hasn't been there since it came, or hasn't looked.</summary>
    static bool CameSince(JsonValue role, JsonValue mail) => !Done(mail) && mail.Int(id) > role.Int("letters told", 0)
        && mail.Long(expiry) > role.Long("seen", ServerTime.Now);

    /// <summary>Whether the next login tells of letters.</summary>
    internal static bool Waits(Session session) => Box(session).Any(mail => !Done(mail));
    static bool Done(JsonValue mail) => mail.Int(state) == (mail[contents].Count > 0 ? taken : read);

    /// <summary>A letter with the words of the table "email_setting".</summary>
    /// <param name="gifts">[[type, item, count] …]</param>
    internal static void Send(JsonValue role, Design design, int type, int number, JsonValue gifts)
    {
        if (design.Tables.GetEmailSettingTable(type)?.Items[number] is not { } words) return;
        Put(role, type, number, gifts.Copy(), JsonValue.List(), ServerTime.Now + words.EndTime * hour);
    }

    internal static void Send(JsonValue role, Design design, int type, int number, IEnumerable<ItemData> gifts) =>
        Send(role, design, type, number, JsonValue.ListOf(gifts.Select(gift => JsonValue.List(gift.Type, gift.ID, gift.Count))));

    /// <summary>What a captain had earned and left until its time was up. Equal things lie together; if nothing is left, no letter goes.</summary>
    internal static void SendOn(JsonValue role, Design design, IEnumerable<ItemData> left, int type = town, int number = overdue)
    {
        var gifts = left.GroupBy(gift => (gift.ID, gift.Type), gift => gift.Count)
            .Select(gift => new ItemData(gift.Key.ID, gift.Key.Type, gift.Sum())).ToArray();
        if (gifts.Length > 0) Send(role, design, type, number, gifts);
    }

    /// <summary>News takes the place of the same that nobody has read, so that it never drives out what others have written.</summary>
    internal static void Tell(JsonValue role, Design design, int type, int number)
    {
        role["mails"] = JsonValue.ListOf(role["mails"]
            .Where(mail => mail.Int(state) != unread || (mail.Int(kind), mail.Int(variant)) != (type, number)));
        Send(role, design, type, number, JsonValue.List());
    }

    /// <summary>A letter that a captain has written himself.</summary>
    internal static void Write(JsonValue role, string sender, string title, string text) =>
        Write(role, JsonValue.List(sender), title, text);
    static void Write(JsonValue role, JsonValue sender, string title, string text)
    {
        const int own = -1;
        Put(role, own, own, JsonValue.List(), sender, ServerTime.Now + written, title, text);
    }

    /// <summary>What was whispered to somebody who was away: one letter from each captain, until it is read.</summary>
    internal static void Keep(JsonValue role, long writer, string sender, string said)
    {
        const string title = "Said while you were away";
        const int args = 5, heading = 7;
        if (role["mails"].FirstOrDefault(mail => mail.Int(state) == unread && !IsOld(mail) && mail.Text(heading, "") == title
            && mail[args].Long(1, 0) == writer) is not { } letter) { Write(role, JsonValue.List(sender, writer), title, said); return; }
        (letter[text], letter[expiry]) = ($"{letter.Text(text)}\n{said}".Ending(longest), ServerTime.Now + written);
    }

    /// <summary>
    /// As a game master dictates it: [type, number, gifts, arguments, sender, title, text]. False when no table has the words.
    /// </summary>
    internal static bool Post(Session session, JsonValue letter)
    {
        const int dictated = 0;
        var (type, number) = (letter.Int(0), letter.Int(1));
        if (type != dictated && session.Tables.GetEmailSettingTable(type)?.Items[number] is null) return false;
        if (letter.Elements(2).Any(gift => session.Tables.GetItemTable(gift.Int(1))?.ItemType != gift.Int(0))) return false;
        Put(session.Role, type, number, letter[2].Copy(), letter[3].Copy(), ServerTime.Now + written, letter.Text(5),
            letter.Text(6), letter.Text(4));
        return true;
    }

    static void Put(JsonValue role, int type, int number, JsonValue gifts, JsonValue args, long until, string title = "",
        string text = "", string sender = "")
    {
        var next = role.Int("letters", 0) + 1;
        role["letters"] = next;
        if (!role.Has("mails")) role["mails"] = JsonValue.List();
        // A clock that is behind, as with a flat battery, would let it end long before it is right again.
        until += Math.Max(ServerTime.Today - ServerTime.DayFrom(DayRules.Begins), 0) * 24L * hour;
        role["mails"].Add(new MailLetter
        {
            Id = next, State = unread, Type = type, Number = number, Gifts = ProtoItemInfo.ParseArray(gifts), Arguments = args,
            Expiry = until, Title = title, Text = text, Sender = sender,
        });
        if (role["mails"].Count <= fullBox) return;
        // However full it is, gifts that nobody has taken stay, and the new letter arrives.
        const int gift = 3;
        int Worth(JsonValue mail) =>
            IsOld(mail) && !CameSince(role, mail) ? 0 : Done(mail) ? 1 : mail[contents].Count == 0 ? 2 : gift;
        if (role["mails"].SkipLast(1).MinBy(Worth) is { } least && Worth(least) < gift)
            role["mails"] = JsonValue.ListOf(role["mails"].Where(mail => mail != least));
    }

    static JsonValue Find(Session session, JsonValue args) =>
        Box(session).FirstOrDefault(mail => mail.Int(id) == args.Int(0)) ?? throw new Refusal(Refusal.NotThere);

    [Method("email_list")]
    internal static JsonValue List(Session session, JsonValue _)
    {
        var letters = JsonValue.ListOf(Box(session));
        // Many may have whispered more to him than an answer holds. Then he reads the end of it.
        for (var room = longest / 2; room > 0 && !Frames.Fits(letters); room /= 2)
        {
            letters = letters.Copy();
            foreach (var letter in letters) letter[text] = letter.Text(text).Ending(room);
        }
        return [0, letters];
    }

    [Method("update_email_status", "number")]
    internal static JsonValue Read(Session session, JsonValue args)
    {
        var mail = Find(session, args);
        if (mail.Int(state) == unread) mail[state] = read;
        return 0;
    }

    [Method("watch_email", "number")]
    internal static JsonValue Take(Session session, JsonValue args) => Empty(session, [Find(session, args)]);
    [Method("watch_all_email")]
    internal static JsonValue TakeAll(Session session, JsonValue _) => Empty(session, Box(session));

    static JsonValue Empty(Session session, IEnumerable<JsonValue> mails)
    {
        var owned = session.Belongings;
        foreach (var mail in mails)
        {
            if (mail[contents].Count < 1 || mail.Int(state) == taken) continue;
            foreach (var gift in mail[contents]) owned.Give(gift.Int(0), gift.Int(1), gift.Int(2));
            mail[state] = taken;
        }
        return [0, new ProtoGetMailReward { state = taken, items = owned.Records }];
    }

    [Method("delete_email", "number")]
    internal static JsonValue Delete(Session session, JsonValue args) => Remove(session, [Find(session, args)]);
    [Method("delete_all_email")]
    internal static JsonValue DeleteAll(Session session, JsonValue _) => Remove(session, Box(session));

    /// <summary>What still has to be taken stays.</summary>
    static JsonValue Remove(Session session, IEnumerable<JsonValue> mails)
    {
        var gone = mails.Where(Done).Select(mail => mail.Int(id)).ToHashSet();
        session.Role["mails"] = JsonValue.ListOf(session.Role["mails"].Where(mail => !gone.Contains(mail.Int(id))));
        return [0, JsonValue.ListOf(gone.Select(number => (JsonValue)number))];
    }

    /// <summary>
    /// [first, last]: the latest letters, [[type, number, title, text, sender, hours] …]. Whatever is empty stands in the table.
    /// </summary>
    [Method("iwatch_get_email", "number number")]
    internal static JsonValue Summary(Session session, JsonValue args) =>
        [0, JsonValue.ListOf(Box(session).AsEnumerable().Reverse().Skip(Math.Max(args.Int(0), 0))
        .Take(Math.Clamp(args.Int(1) - args.Int(0), 0, most)).Select(Reading.Record<MailLetter>)
        .Select(mail => JsonValue.List(mail.Type, mail.Number, mail.Title, mail.Text, mail.Sender, "")))];
}
