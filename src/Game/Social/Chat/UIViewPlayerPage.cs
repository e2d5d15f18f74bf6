using Velmora.Wire;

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

    Cells<HeroShown> heroes = null!;
    CaptainShown player = new();

    /// <summary>Asks how far a captain has come, and shows it.</summary>
    public static void Visit(long captain)
    {
        Pages.AskHere(stays => new Gate().Send("get_active_team_common_info", [captain], shown =>
        {
            if (stays()) Pages.OpenOverlapPage(PAGE_ID_VIEW_PLAYER, new() { ["playerData"] = JsonValue.List(0, shown) });
        }, mode: BodyMode.Xor));
    }

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        if (answer?[1][0] is { Count: > 0 }) player = Reading.Record<CaptainShown>(answer[1]); else Close();
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        heroes = Cells<HeroShown>("ImgFrame/GrpDown/GrpFellow", hero => hero, (cell, hero) =>
        {
            HeroCard.Fill(cell.Node, HeroLook.Of(hero.Hero, hero.Quality, hero.Star, hero.Level));
            cell.Show("ImgCaptain", hero.Hero == player.Captain);
        });
    }

    protected override void FillContent()
    {
        base.FillContent();
        FillText(grpUp, "Name", PlayerText.Defuse(player.Name));
        FillText(grpUp, "Level", player.Level);
        FillText(grpUp, "Fight", player.Power);
        FillText(grpUp, "Guild", player.Guild.Length > 0 ? PlayerText.Defuse(player.Guild) : KeywordsMgr.T("MSG_PLAYERINFO_NONE"));
        UIUtility.FillPlayerIcon(player.Portrait, grpUp.Find<Picture>("Head/ImgIcon"));
        UIUtility.FillPlayerFrame(player.Frame, grpUp.Find<Picture>("Head/ImgFrame"));
        heroes.Show(player.Heroes);
        // Nobody is there to talk to below 0.
        var (there, shunned) = (Id > 0 && Id != Player.ID, Player.Friend.IsShunned(Id));
        btnShield.Active = btnChat.Active = there && !shunned;
        btnHear.Active = there && shunned;
        FriendData.Offer(this, Template.Find("ImgFrame/BtnFriend"), Id);
        Show();
    }

    int Id => player.Player;

    [Click("ImgFrame/BtnShield")]
    void OnClickShieldBtn()
    {
        if (ChatDataMgr.Instance.ForbiddenPlayerNum >= ChatDataMgr.MostForbidden)
        {
            Pages.MessagePopUp(KeywordsMgr.T("CHAT_OVERHEAD_FORBIDDEN_PLAYER_NUM").Fill(ChatDataMgr.MostForbidden));
            return;
        }
        var question = Player.Friend.IsFriend(Id) ? KeywordsMgr.T("CHAT_FORBIDDEN_FRIEND_TIPS") : KeywordsMgr.T("CHAT_FORBIDDEN_TIPS");
        Pages.MessageMostTopDialog(question, KeywordsMgr.T("BTN_OK"), KeywordsMgr.T("BTN_CANCEL"), button =>
        {
            if (button == 1) Ask(() => Player.Friend.RequestShun(Id, shun: true, () => Close()));
        }, false);
    }
    [Click("ImgFrame/BtnHear")] void OnClickHearBtn() => Ask(() => Player.Friend.RequestShun(Id, shun: false, () => Close()));

    [Click("ImgFrame/BtnChat")]
    void OnClickChatBtn()
    {
        var (name, portrait) = (player.Name, player.Portrait);
        Close();
        Pages.Whisper(Id, name, portrait);
    }
}
