namespace Velmora.Game;

/// <summary>The chat: what the harbour says, the guild, and single captains.</summary>
[Page(PAGE_ID_PUBLIC_CHAT, "ui/chat:PublicChatUIPage", Enter.Fade, Leave.Fade, IsTop = true, IsShow3DBackground = false, FillsOnce = true)]
public sealed partial class UIPublicChatPage : UIBasePage
{
    [Opened("channel")] readonly int openedChannel = 1;
    [Opened("playerId")] readonly int playerId;
    [Opened("name")] readonly string openedName = "";
    [Opened("notice")] readonly string notice = "";

    const string area = "GrpFrame/GrpRange/GrpChatArea/";
    // A line tells the time after five quiet minutes.
    const int mMaxShowNum = 1000, quiet = 300;
    /// <summary>Lines that are there when a channel opens; as many more come whenever the player reads back to the first.</summary>
    const int atOnce = 25;
    /// <summary>Whoever has scrolled back so far reads what was said before.</summary>
    const int awayFromEnd = 40;

    [Widget("GrpFrame/GrpTap/{i}", Count = 3)] readonly Toggle[] tabs = [];
    [Widget("GrpFrame/GrpRange/GrpPrivate")] readonly Node grpPrivate = null!;
    [Widget(area + "GrpWindow/Mask")] readonly ScrollArea scroll = null!;
    [Widget(area + "GrpWindow/NoGuild")] readonly Label lblEmpty = null!;
    [Widget(area + "ImgInput")] readonly Field input = null!;
    [Widget("GrpFrame/Face")] readonly Node facePanel = null!;

    static ChatDataMgr Chat => ChatDataMgr.Instance;

    readonly Queue<Node> lines = [];
    Node list = null!, other = null!, own = null!, time = null!;
    Cells<ChatPartner> partners = null!;
    ChatChannel channel;
    ChatPartner? partner;
    DateTime last;
    int back;
    float aim, end;
    bool sits, follows;
    Routine? moving;

    IReadOnlyList<ChatLine> Said => channel switch
    {
        ChatChannel.World => Chat.WorldChatList,
        ChatChannel.Guild => Chat.GuildTalk,
        _ => partner?.Record ?? [],
    };

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        channel = openedChannel is >= 1 and <= 3 and var known ? (ChatChannel)known : ChatChannel.World;
        if (channel == ChatChannel.Private && openedName is { Length: > 0 } name)
            partner = Chat.Partner(playerId, name);
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        list = scroll.Node.Find("List")!;
        (other, own, time) = (list.Find("Item")!, list.Find("SelfItem")!, list.Find("Time")!);
        foreach (var template in (Node[])[other, own, time]) template.Active = false;
        partners = Cells<ChatPartner>("GrpFrame/GrpRange/GrpPrivate/GrpPlayerMask", entry => entry.ID, (cell, entry) =>
        {
            cell.Text("LblName", PlayerText.Defuse(entry.Name));
            UIUtility.FillPlayerIcon(Chat.Head(entry.ID), cell["ImgPortrait/ImgIcon"]?.Get<Picture>());
            cell.Show("ImgSelectMark", cell.Chosen);
            cell.Show("Button", cell.Chosen);
            cell.Tap("Button", () => Chat.DeleteWhisperPlayer(entry.ID));
            cell.Mark(EID_PRIVATE_CHAT_PLAYER_TAB, entry.ID);
            cell.Tap(() => Talk(entry));
        });
        Listen(this, EID_CHAT_NEW_WORLD_CHAT, _ => Hear(ChatChannel.World, Chat.WorldChatList));
        Listen(this, EID_CHAT_NEW_GUILD_CHAT, _ => Hear(ChatChannel.Guild, Chat.GuildChatList));
        Listen(this, EID_CHAT_NEW_PRIVATE_CHAT, OnPrivate);
        Listen(this, EID_CHAT_REMVOE_PRIVATE_PLAYER, e =>
        {
            if (partner?.ID == e.Code) partner = null;
            Refill(this, Fill);
        });
        Listen(this, EID_CHAT_ADD_PRIVATE_PLAYER, e =>
        {
            if (e.Data is Dictionary<string, object> who) Whisper((int)who["playerId"], (string)who["name"]);
        });
        foreach (var news in (int[])[EID_Guild_Info, EID_CLOSE_GUILD]) Listen(this, news, _ => Refill(this, HearTable));
        Listen(this, EID_MAIN_BROADMSG, e => Notice(e.Data as string));
        Listen(this, EID_HIDE_CHAT_PAGE, _ => Close());
        lblNotice.LinkClicked.Add(OnHrefClick);
        scroll.Changed.Add(ReadBack);
        PrepareFaces();
        RedPointMgr.Put(Template.Find("GrpFrame/BtnFriends")!, ERD_FRIEND_TOP);
    }

    protected override void FillContent()
    {
        base.FillContent();
        Fill();
        Notice(notice);
        Show();
    }

    [Click("GrpFrame/BtnFriends")] void OnClickFriends() => Pages.OpenPage(PAGE_ID_FRIEND_LIST, new() { ["overlap"] = true });

    public override int Close(JsonValue? parameter = null)
    {
        if (!IsOpened) return base.Close(parameter);
        var result = base.Close(parameter);
        EventMgr.Raise(EID_CHAT_PAGE_CLOSE);
        EventMgr.Raise(EID_REFRESH_CHAT_REDPOINT, 0);
        return result;
    }

    [Click("GrpFrame/GrpTap/{i}", Count = 3)]
    void OnTab(int tab)
    {
        if (channel == (ChatChannel)(tab + 1)) return;
        channel = (ChatChannel)(tab + 1);
        Fill();
    }

    /// <summary>Shows the channel anew.</summary>
    void Fill()
    {
        Silently(() => { for (var i = 0; i < tabs.Length; i++) tabs[i].IsOn = i + 1 == (int)channel; });
        grpPrivate.Active = channel == ChatChannel.Private && Chat.WhisperMembers.Count > 0;
        sits = Chat.CanChatInGuild;
        scroll.Node.NeedBox().Fill(grpPrivate.Active ? 252 : 12, 60, 6, 74);
        ShowBand();
        lblEmpty.Text = channel switch
        {
            ChatChannel.World when Chat.WorldChatList.Count == 0 => Chat.CanChatInWorld ? KeywordsMgr.T("CHAT_QUIET") : NotYet,
            ChatChannel.Private when Chat.WhisperMembers.Count == 0 => KeywordsMgr.T("CHAT_MSG_NO_PEOPLE"),
            ChatChannel.Guild when !Chat.CanChatInGuild => KeywordsMgr.T("CHAT_MSG_NOT_JOINTED_GUILD"),
            ChatChannel.Private => "",
            _ => KeywordsMgr.T("CHAT_MSG_QUIET"),
        };
        // The first line takes it away.
        Write(atOnce);
        if (channel == ChatChannel.Private && (partner ?? Chat.First) is { } first)
        {
            Talk(first);
            partners.ScrollTo(first.ID);
        }
        if (channel == ChatChannel.Guild) HeardGuild();
        foreach (var (tab, news) in ((int, int)[])[(1, EID_CHAT_NEW_GUILD_CHAT), (2, EID_CHAT_NEW_PRIVATE_CHAT)])
            RedPointMgr.Put(tabs[tab].Node, EID_TAB_CHAT, news);
    }

    void Talk(ChatPartner with)
    {
        (partner, Chat.Latest, with.HasNews) = (with, with.ID, false);
        Write(atOnce);
        partners.Show(Chat.WhisperMembers, with.ID);
        ChatDataMgr.Marks();
    }

    /// <summary>The latest lines of the channel.</summary>
    void Write(int count)
    {
        while (lines.TryDequeue(out var line)) line.Destroy();
        (back, last) = (count, default);
        foreach (var line in Said.TakeLast(count)) Add(line);
        MoveTo(0);
    }

    void ReadBack(System.Numerics.Vector2 position)
    {
        if (position.Y < 1 || scroll.Hidden.Y <= 0 || moving is { Ended: false } || back >= Math.Min(Said.Count, mMaxShowNum)) return;
        var below = scroll.Hidden.Y;
        Write(Math.Min(back + atOnce, mMaxShowNum));
        MoveTo(below);
    }

    void Hear(ChatChannel from, List<ChatLine> said)
    {
        if (channel != from || said.Count == 0) return;
        // Whoever reads what was said before goes on with it.
        var below = moving is { Ended: false } ? aim : scroll.Hidden.Y - scroll.Offset.Y;
        var reads = below > awayFromEnd && said[^1].Speaker != ChatDataMgr.Me;
        Add(said[^1]);
        back++;
        if (!reads) MoveTo(0, newLine: true);
        if (from == ChatChannel.Guild) HeardGuild();
    }

    /// <summary>The captain has got a chair at a table, or lost his, while he reads.</summary>
    void HearTable() { if (channel == ChatChannel.Guild && sits != Chat.CanChatInGuild) Fill(); }

    static void HeardGuild()
    {
        Chat.GuildHasNews = false;
        ChatDataMgr.Marks();
    }

    void OnPrivate(CoreEvent e)
    {
        if (channel != ChatChannel.Private) return;
        if (partner is null) { Fill(); return; }
        if (partner.ID == Chat.Latest) { Hear(ChatChannel.Private, partner.Record); partner.HasNews = false; ChatDataMgr.Marks(); }
        partners.Show(Chat.WhisperMembers);
    }

    internal void Whisper(int player, string name)
    {
        partner = Chat.Partner(player, name);
        channel = ChatChannel.Private;
        Fill();
    }

    void Add(ChatLine said)
    {
        // What the operators say runs over the screen already.
        if (said.Content.Length == 0 || said.Speaker == 0) return;
        if (channel != ChatChannel.Private && last != default && (said.Time - last).TotalSeconds >= quiet)
            Copy(time).Find<Label>("LblTime")?.Text = said.Time.ToString("HH:mm", System.Globalization.CultureInfo.InvariantCulture);
        last = said.Time;
        lblEmpty.Text = "";
        var mine = said.Speaker == ChatDataMgr.Me;
        var line = Copy(mine ? own : other);
        UIUtility.FillPlayerIcon(mine ? Player.PortraitIconID : Chat.Head(said.Speaker), line.Find<Picture>("Avatar/ImgIcon"));
        FillText(line, "GrpName/LblName",
            PlayerText.Defuse(mine ? Player.NickName : said.Sender.Length > 0 ? said.Sender : partner?.Name ?? ""));
        FillText(line, "GrpName/LblTime", said.Time.ToString("HH:mm", System.Globalization.CultureInfo.InvariantCulture));
        if (line.Find("GrpName/ImgRank") is { } rank)
        {
            rank.Active = said.Title is 1 or 2;
            FillText(rank, "Text", KeywordsMgr.T(said.Title == 1 ? "CHAT_RANK_LEADER" : "CHAT_RANK_DEPUTY"));
        }
        line.Find("Bubble/LblContent")?.Need<UITextHref>().SetText(said.Content);
        if (!mine) foreach (var who in (string[])["Avatar", "GrpName/LblName"]) SetButtonEventListener(line.Find(who), () => Choose(said));

        Node Copy(Node template)
        {
            if (lines.Count >= mMaxShowNum) lines.Dequeue().Destroy();
            var copy = template.Copy(list, active: true);
            lines.Enqueue(copy);
            return copy;
        }
    }

    /// <param name="below">How much of the list lies below what is seen.</param>
    /// <param name="newLine">Nothing moves away below a finger for it, and whoever begins to read back isn't stopped.</param>
    void MoveTo(float below, bool newLine = false)
    {
        if (!newLine || moving is not { Ended: false }) (follows, end) = (newLine, Math.Min(scroll.Offset.Y, scroll.Hidden.Y));
        moving?.Stop();
        aim = below;
        moving = Run(Move());

        // The list grows with its next layout.
        System.Collections.IEnumerator Move()
        {
            yield return null;
            yield return null;
            while (follows && World.Current.Interface.Pointer.Fingers.Any()) yield return null;
            if (follows && scroll.Offset.Y < end - awayFromEnd) yield break;
            scroll.Position = default;
            scroll.Offset = scroll.Hidden with { X = 0 } - new System.Numerics.Vector2(0, below);
        }
    }
}
