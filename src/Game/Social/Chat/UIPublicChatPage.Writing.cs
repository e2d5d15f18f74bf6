namespace Velmora.Game;

// Writing, and what can be done with somebody who has written.
partial class UIPublicChatPage
{
    [Widget("GrpPopup")] readonly Node mPopupGo = null!;
    [Widget("GrpPopup/GrpButton/Button2")] readonly Node btnWhisper = null!;

    // Seconds that must lie between two messages of a channel, and what is said otherwise.
    static readonly Dictionary<ChatChannel, (float Pause, string Patience)> pauses = new()
    {
        [ChatChannel.World] = (10, "CHAT_MSG_WORLD_CD_TIME"), [ChatChannel.Guild] = (2, "CHAT_MSG_GUILD_CD_TIME"),
        [ChatChannel.Private] = (2, "CHAT_MSG_PRIVATE_CD_TIME"),
    };
    readonly Dictionary<ChatChannel, double> sent = [];
    ChatLine chosen;

    static string NotYet => KeywordsMgr.T("CHAT_MSG_NOT_OPEN_WORLD").Fill(ChatDataMgr.OpenWorldChatLevel);

    [Click(area + "BtnSend")]
    void OnClickSendBtn()
    {
        var text = input.Text.Trim();
        var now = Clock.Real;
        var (pause, patience) = pauses[channel];
        var refusal = channel switch
        {
            ChatChannel.World when !Chat.CanChatInWorld => NotYet,
            ChatChannel.Guild when !Chat.CanChatInGuild => KeywordsMgr.T("CHAT_MSG_NOT_JOINTED_GUILD"),
            _ when sent.TryGetValue(channel, out var before) && now - before < pause => KeywordsMgr.T(patience),
            ChatChannel.Private when partner is null => KeywordsMgr.T("CHAT_MSG_NOT_WHISPER_MEMBER"),
            _ when text.Length == 0 => KeywordsMgr.T("CHAT_MSG_EMPTY"),
            _ when text.Length > ChatDataMgr.MaxContentLength => KeywordsMgr.T("CHAT_MSG_OVER_LENGTH").Fill(ChatDataMgr.MaxContentLength),
            _ => null,
        };
        if (refusal is not null) { Pages.MessagePopUp(refusal); return; }
        if (partner is not null && channel == ChatChannel.Private)
        {
            Chat.SendWhisperChat(partner.ID, text);
            Add(partner.Record[^1]);
            MoveTo(0);
        }
        else Chat.SendChat(channel, text);
        input.Text = "";
        sent[channel] = now;
    }

    /// <summary>Banned words turn into stars while they are written.</summary>
    void Mask(string text)
    {
        if (text.Trim().Length > 0) input.Text =
            FilterKeyWords.ReplaceKeywords(text.Length > ChatDataMgr.MaxContentLength ? text[..ChatDataMgr.MaxContentLength] : text) ?? "";
    }

    void PrepareFaces()
    {
        facePanel.Active = mPopupGo.Active = false;
        input.Limit = ChatDataMgr.MaxContentLength;
        input.Changed.Add(Mask);
        input.Entered.Add(_ => OnClickSendBtn());
        input.Overfull.Add(_ => Pages.MessagePopUp(KeywordsMgr.T("CHAT_MSG_OVER_LENGTH").Fill(ChatDataMgr.MaxContentLength)));
        Cells<KeyValuePair<string, JsonValue>>("GrpFrame/Face/List", face => face.Key, (cell, face) =>
        {
            Looks.Put(cell["ImgIcon"]?.Get<Picture>(), "ui/comm/skin", face.Value.Text());
            cell.Tap(() =>
            {
                input.Text += face.Key;
                facePanel.Active = false;
            });
        }).Show(Chat.Faces);
    }

    [Click(area + "BtnFace")] void OnClickFace() => facePanel.Active = !facePanel.Active;
    [Click("GrpFrame/Face")] void OnClickHideFaces() => facePanel.Active = false;

    /// <summary>Asks what to do with a speaker.</summary>
    void Choose(ChatLine said)
    {
        chosen = said;
        mPopupGo.Active = true;
        FillText(mPopupGo, "GrpButton/LblName", PlayerText.Defuse(said.Sender));
        btnWhisper.Active = !Chat.IsForbiddenPlayer(said.Speaker) && channel != ChatChannel.Private;
    }

    [Click("GrpPopup/BtnBack")] void OnClickHidePopup() => mPopupGo.Active = false;

    [Click("GrpPopup/GrpButton/Button0")]
    void OnClickViewPlayerBtn()
    {
        mPopupGo.Active = false;
        UIViewPlayerPage.Visit(chosen.Speaker);
    }

    [Click("GrpPopup/GrpButton/Button2")]
    void OnClickWhisperBtn()
    {
        mPopupGo.Active = false;
        Whisper(chosen.Speaker, chosen.Sender);
    }
}
