namespace Velmora.Game;

/// <summary>Another captain: how far he has come, and who sails with him.</summary>
[Page(PAGE_ID_VIEW_PLAYER, "ui/chat:ChatInfoUIPage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UIViewPlayerPage : UIBasePage
{
    [Opened("playerData")] readonly JsonValue? answer;

    [Widget("ImgFrame/GrpUp")] readonly Node grpUp = null!;
    [Widget("ImgFrame/BtnShield")] readonly Node btnShield = null!;
    [Widget("ImgFrame/BtnHear")] readonly Node btnHear = null!;
    [Widget("ImgFrame/BtnChat")] readonly Node btnChat = null!;

    Cells<JsonValue> heroes = null!;
    JsonValue player = new();
    int captain;

    /// <summary>Asks how far a captain has come, and shows it.</summary>
    public static void Visit(long captain) => Client.Instance.XorCall("get_active_team_common_info", [captain], reply =>
    {
        if (reply.Int(0) == 0) UIManager.Instance.OpenOverlapPage(PAGE_ID_VIEW_PLAYER, new() { ["playerData"] = reply });
    });

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        if (answer?[1][0] is not { IsNone: false } known) { Close(); return; }
        player = known;
        captain = player[7].Elements() is { Count: > 0 } crew ? crew[0].Int() : 0;
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        // Each is hero, experience, level, star, angle, quality.
        heroes = Cells<JsonValue>("ImgFrame/GrpDown/GrpFellow", hero => hero, (cell, hero) =>
        {
            HeroCard.Fill(cell.Node, hero.Count < 6 ? null : HeroLook.Of(hero.Int(0), hero.Int(5), hero.Int(3), hero.Int(2)));
            cell.Show("ImgCaptain", hero.Int(0, 0) == captain);
        });
    }

    protected override void FillContent()
    {
        base.FillContent();
        var elements = player.Elements();
        string Text(int place) => place < elements.Count ? elements[place].Kind == JsonKind.Text ? elements[place].Text()
            : elements[place].ToString() : "";
        FillText(grpUp, "Name", PlayerText.Defuse(Text(1)));
        FillText(grpUp, "Level", Text(3));
        FillText(grpUp, "Fight", Text(4));
        FillText(grpUp, "Guild", Text(6) is { Length: > 0 } guild ? PlayerText.Defuse(guild) : KeywordsMgr.T("MSG_PLAYERINFO_NONE"));
        UIUtility.FillPlayerIcon(elements.Count > 5 ? player.Int(5) : 0, grpUp.Find<Picture>("Head/ImgIcon"));
        heroes.Show(elements.Count > 7 ? player[7][1].Elements() : []);
        // Nobody is there to talk to below 0.
        var (there, shunned) = (Id > 0 && Id != Player.ID, Player.Friend.IsShunned(Id));
        btnShield.Active = btnChat.Active = there && !shunned;
        btnHear.Active = there && shunned;
        FriendData.Offer(this, Template.Find("ImgFrame/BtnFriend"), Id);
        Show();
    }

    int Id => player.Elements() is { Count: > 0 } ? player.Int(0) : 0;

    [Click("ImgFrame/BtnShield")]
    void OnClickShieldBtn()
    {
        if (ChatDataMgr.Instance.ForbiddenPlayerNum >= ChatDataMgr.MostForbidden)
        {
            Pages.MessagePopUp(KeywordsMgr.T("CHAT_OVERHEAD_FORBIDDEN_PLAYER_NUM").Fill(ChatDataMgr.MostForbidden));
            return;
        }
        Pages.MessageMostTopDialog(KeywordsMgr.T("CHAT_FORBIDDEN_TIPS"), KeywordsMgr.T("BTN_OK"), KeywordsMgr.T("BTN_CANCEL"), button =>
        {
            if (button == 1) Ask(() => Player.Friend.RequestShun(Id, shun: true, () => Close()));
        }, false);
    }
    [Click("ImgFrame/BtnHear")] void OnClickHearBtn() => Ask(() => Player.Friend.RequestShun(Id, shun: false, () => Close()));

    [Click("ImgFrame/BtnChat")]
    void OnClickChatBtn()
    {
        var (name, portrait) = (player.Text(1), player.Int(5, 0));
        Close();
        Pages.Whisper(Id, name, portrait);
    }
}
