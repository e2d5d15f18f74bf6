using Velmora.Wire;

namespace Velmora.Game;

/// <summary>Who hears a message; the numbers are those of the server.</summary>
public enum ChatChannel { World = 1, Guild, Private }

/// <summary>One message, ready to be shown.</summary>
/// <param name="Speaker">0 for the operators.</param>
/// <param name="Title">The speaker's rank in the guild.</param>
public readonly record struct ChatLine(int Speaker, string Sender, int Title, string Content, DateTime Time);

/// <summary>Somebody with whom the player talks alone.</summary>
public sealed class ChatPartner(int id)
{
    public int ID => id;
    public string Name { get; set; } = "";
    public bool HasNews { get; set; }
    /// <summary>What both have said, oldest first.</summary>
    public List<ChatLine> Record { get; } = [];
}

/// <summary>Everything that is said in the harbour, in the guild and between two captains, as long as the player stays.</summary>
public sealed partial class ChatDataMgr : IDisposable
{
    public const int MaxContentLength = CompanyRules.LongestLine, OpenWorldChatLevel = 8, MostForbidden = FriendRules.MostShunned;
    const int worldLines = 1000, guildLines = 100, privateLines = 20, offline = 42, suspicious = 3;

    [Owned(62)] public static partial ChatDataMgr Instance { get; }

    readonly Dictionary<int, (int Head, int Frame)> heads = [];
    static readonly FromTables<string[]> sensitive =
        new(tables => [.. tables.GetSensitiveWordList().Where(word => !string.IsNullOrEmpty(word))!]);
    /// <summary>The sprites of the small pictures by what players write for them.</summary>
    public KeyValuePair<string, JsonValue>[] Faces => field ??= ResMgr.Instance?.LoadTextAsset("config", "chatface.bytes") is { } file
        ? [.. JsonText.Read(file.Bytes, "chatface")["chatfacemapping"].Pairs] : [];

    public ChatDataMgr()
    {
        Listen(this, EID_GM_BROADMSG, e =>
        {
            if (e.Data is string { Length: > 0 } notice) Hear(ChatChannel.World, new(0, "", 0, notice, Now));
        });
        Listen(this, EID_ADD_FORBIDDEN_PLAYER, e =>
        {
            Player.Friend.Shun(e.Code);
            // Nor does anybody want to go on reading him.
            foreach (var said in (List<ChatLine>[])[WorldChatList, GuildChatList]) said.RemoveAll(line => line.Speaker == e.Code);
            DeleteWhisperPlayer(e.Code);
        });
        Listen(this, EID_Join_Guild, _ => GuildChatList.Clear());
        Listen(this, EID_Guild_Created, e => { if (e.Code == 0) GuildChatList.Clear(); });
    }

    static LocalPlayerInfoData Player => GameMgr.Player;
    internal static int Me => (int)Player.ID;
    static DateTime Now => TimeSync.LocalDateTime;

    public List<ChatLine> WorldChatList { get; } = [];
    /// <summary>What the harbour or the guild has said last, below its speaker.</summary>
    [Scripted] public static string Overheard =>
        Instance.WorldChatList.TakeLast(1).Concat(Instance.GuildTalk.TakeLast(1)).OrderBy(line => line.Time).LastOrDefault() is not
            { Content: not null } last ? KeywordsMgr.T("CHAT_HARBOUR_QUIET")
            : last.Sender.Length > 0 ? $"{last.Sender}:\n{last.Content}" : last.Content;
    public List<ChatLine> GuildChatList { get; } = [];
    /// <summary>What the player may hear of it: whoever has left his table doesn't any more.</summary>
    public IReadOnlyList<ChatLine> GuildTalk => CanChatInGuild ? GuildChatList : [];
    /// <summary>In the order in which they were first met.</summary>
    public List<ChatPartner> WhisperMembers { get; } = [];
    /// <summary>The guild has spoken since the player last listened to it.</summary>
    public bool GuildHasNews { get; set; }
    /// <summary>Whom the player has talked to last.</summary>
    public int Latest { get; set; }

    public bool CanChatInWorld => Player.Level >= OpenWorldChatLevel;
    public bool CanChatInGuild => Player.HasJointedGuild;
    public bool IsForbiddenPlayer(int player) => Player.Friend.IsShunned(player);
    public int ForbiddenPlayerNum => Player.Friend.ShunnedCount;
    internal void Meet(int player, int portrait) => heads[player] = (portrait, heads.GetValueOrDefault(player).Frame);
    /// <summary>The portrait of whoever has written or was visited; 0 for others.</summary>
    public int Head(int player) => heads.TryGetValue(player, out var heard) ? heard.Head
        : GameMgr.Player.GuildMgr.CurGuildItem?.GetMember(player)?.IconId ?? 0;

    [Push("sync_chat")]
    public static void Take(JsonValue data)
    {
        var (speaker, name, title, channel, text) = (data.Int(0), data.Text(3), data.Int(4), data.Int(5), data.Text(6));
        var chat = Instance;
        if (chat.IsForbiddenPlayer(speaker)) return;
        chat.heads[speaker] = (data.Int(1), data.Int(2));
        if (Enum.IsDefined((ChatChannel)channel))
            chat.Hear((ChatChannel)channel, new(speaker, name, title, chat.ReplaceChatFace(text), Now));
    }

    void Hear(ChatChannel channel, ChatLine line)
    {
        var news = new Dictionary<string, string>
        {
            ["sender"] = line.Sender, ["content"] = line.Content, ["playerId"] = $"{line.Speaker}",
        };
        switch (channel)
        {
            case ChatChannel.World:
                Keep(WorldChatList, line, worldLines);
                EventMgr.Raise(EID_CHAT_NEW_WORLD_CHAT, news);
                break;
            case ChatChannel.Guild:
                Keep(GuildChatList, line, guildLines);
                news["title"] = $"{line.Title}";
                GuildHasNews |= line.Speaker != Me;
                Marks();
                EventMgr.Raise(EID_CHAT_NEW_GUILD_CHAT, news);
                break;
            default:
                Latest = line.Speaker;
                var partner = Partner(line.Speaker, line.Sender);
                partner.HasNews = true;
                Keep(partner.Record, line, privateLines);
                Marks();
                EventMgr.Raise(EID_CHAT_NEW_PRIVATE_CHAT, news);
                break;
        }
    }

    static void Keep(List<ChatLine> lines, ChatLine line, int most)
    {
        if (lines.Count >= most) lines.RemoveAt(0);
        lines.Add(line);
    }

    /// <summary>The partner of that id, a new one if need be.</summary>
    public ChatPartner Partner(int player, string name)
    {
        if (WhisperMembers.Find(known => known.ID == player) is not { } partner) WhisperMembers.Add(partner = new(player));
        if (name.Length > 0) partner.Name = name;
        return partner;
    }

    public void DeleteWhisperPlayer(int player)
    {
        WhisperMembers.RemoveAll(partner => partner.ID == player);
        if (Latest == player) Latest = 0;
        Marks();
        EventMgr.Raise(EID_CHAT_REMVOE_PRIVATE_PLAYER, player);
    }

    /// <summary>Whom to show first: the latest one, else who waits for an answer, else anybody.</summary>
    public ChatPartner? First => WhisperMembers.Find(partner => partner.ID == Latest) ?? WhisperMembers.Find(partner => partner.HasNews)
        ?? WhisperMembers.FirstOrDefault();

    /// <summary>
    /// Says something aloud. It is heard when the server sends it back. A text with many bad words is heard by nobody but its writer.
    /// </summary>
    public void SendChat(ChatChannel channel, string content)
    {
        if (!IsContainSensitiveWord(content))
        {
            Asking.Aloud(() => new Gate().Send("gs_chat", [(int)channel, content, 0], mode: BodyMode.Xor));
            return;
        }
        var title = channel == ChatChannel.Guild ? Player.GuildMgr.CurGuildItem?.CurrentMember.Position ?? 0 : 0;
        Hear(channel, new(Me, Player.NickName, title, ReplaceChatFace(content), Now));
    }

    public void SendWhisperChat(int player, string content)
    {
        Keep(Partner(player, "").Record, new(Me, "", 0, ReplaceChatFace(content), Now), privateLines);
        if (IsContainSensitiveWord(content)) return;
        Asking.Aloud(() => new Gate().Send("gs_chat", [(int)ChatChannel.Private, content, player], ended: code =>
        {
            if (code == offline) UIManager.Instance.MessagePopUp(KeywordsMgr.T("CHAT_PLAYER_OFFLINE"));
        }, mode: BodyMode.Xor));
    }

    static bool IsContainSensitiveWord(string content) =>
        sensitive.Value.Where(word => content.Contains(word, StringComparison.Ordinal)).Take(suspicious).Count() == suspicious;

    /// <summary>What players write is no markup; only their faces become pictures.</summary>
    public string ReplaceChatFace(string content)
    {
        content = PlayerText.Defuse(content);
        if (!content.Contains('/')) return content;
        foreach (var (code, face) in Faces) content = content.Replace(code, $"<quad name={face.Text()} size=40 width=1 />");
        return content;
    }

    /// <summary>Takes the words that nobody may write, on another thread, for there are many.</summary>
    internal static void BuildFilter()
    {
        if (ResMgr.Instance?.LoadTextAsset("config", "ban_word_chat.bytes") is not { } file) return;
        var words = System.Text.Encoding.UTF8.GetString(file.Bytes).Split('\n',
            StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
        Task.Run(() => FilterKeyWords.Init(words));
    }

    public void Dispose() { }

    /// <summary>Something was said, or has been read.</summary>
    internal static void Marks()
    {
        foreach (var id in (int[])[EID_CHAT_TOP, EID_TAB_CHAT, EID_PRIVATE_CHAT_PLAYER_TAB]) RedPointMgr.Changed(id);
    }

    static bool Whispered => Instance.WhisperMembers.Exists(partner => partner.HasNews);
    static bool GuildSpoke => Instance is { GuildHasNews: true, CanChatInGuild: true };
    /// <summary>Newcomers have no other door to those who wave at them.</summary>
    [Mark(EID_CHAT_TOP)]
    internal static bool Waiting() => Whispered || GuildSpoke
        || !GameMgr.Player.FunctionOpen.CheckFunction(FunctionID.EquipRefine) && FriendData.Waiting();
    /// <param name="channel">The event of its news.</param>
    [Mark(EID_TAB_CHAT)]
    internal static bool HasNews(int channel) => channel == EID_CHAT_NEW_GUILD_CHAT ? GuildSpoke
        : channel == EID_CHAT_NEW_PRIVATE_CHAT && Whispered;
    [Mark(EID_PRIVATE_CHAT_PLAYER_TAB)]
    internal static bool Waits(int player) => Instance.WhisperMembers.Exists(partner => partner.ID == player && partner.HasNews);
}
