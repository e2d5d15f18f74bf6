namespace Velmora.Game;

/// <summary>Looks for a captain by his name or number, and waves at him.</summary>
[Page(PAGE_ID_FRIEND_SEARCH, "ui/friend:SearchFriendUIPage", Enter.Fade, Leave.Fade, IsTop = true, IsShow3DBackground = false)]
public sealed class UISearchFriendPage : UIBasePage
{
    [Widget("GrpFrame/ImgNameBG/Name")] readonly Field name = null!;

    protected override void FillContent()
    {
        base.FillContent();
        Show();
    }

    [Click("GrpFrame/BtnOK")] [Click("GrpFrame/ImgNameBG/Name")]
    void OnBtnCommit()
    {
        if (name.Text.Trim() is not { Length: > 0 } text) Pages.MessagePopUp(KeywordsMgr.T("MSG_FRIEND_FIND_INPUT_NULL"));
        else Ask(() => Player.Friend.RequestAsk(text, () => Close()));
    }
}

/// <summary>A friend's team, to practise against.</summary>
[Page(PAGE_ID_FRIEND_ENEMY_INFO, "ui/friend:FriendPKUIPage", Enter.Fade, Leave.Fade, IsTop = true, IsShow3DBackground = false)]
public sealed class UIFriendEnemyInfoPage : UIBasePage
{
    [Opened("friendID")] readonly FriendItem mFriendInfo = null!;

    const int places = 5;

    [ById] internal static FriendItem? Friend(long id) => Player.Friend.GetFriend(id);

    protected override void FillContent()
    {
        base.FillContent();
        // Nobody's crew is today what it was yesterday.
        mFriendInfo.Teams.Clear();
        Ask(() => new Gate().Send<CrewSeen>("get_target_team_info", mFriendInfo.ID, crew =>
        {
            mFriendInfo.Teams.AddRange(Crews.Of(crew.Heroes, crew.Ships, crew.Captain));
            if (!IsDisposed) Fill();
        }));
        Fill();
        Show();
    }

    void Fill()
    {
        for (var i = 0; i < places; i++)
        {
            var hero = mFriendInfo.Teams.ElementAtOrDefault(i);
            var slot = Template.Find($"GrpFrame/GrpTeam/GridContent/BtnFellow{i}")!;
            (slot.Find("Hero0")!.Active, slot.Find("ImgNo")!.Active) = (hero is not null, hero is null);
            if (hero is null) continue;
            var view = slot.Find("Hero0")!;
            UIUtility.FillIcon(hero, view.Find<Picture>("ImgHero"));
            UIUtility.FillFrame(hero, view.Find<Picture>("ImgFrame"));
            view.Find("ImgCaptain")?.Active = hero.IsCaptain;
            FillText(view, "ImgLevelBg/LblNumberLevel", hero.Level);
            Looks.Stars(view.Find("GrpFellowStar"), hero.Star);
        }
        FillText(Template, "GrpFrame/GrpTeam/Fight", ShortNumber.Thousands(mFriendInfo.CombatPower));
    }

    /// <summary>It counts for nothing, and nobody but the two hears how it went.</summary>
    [Click("GrpFrame/BtnGo")]
    void OnClickBattle()
    {
        if (mFriendInfo.Teams.Count == 0) return;
        var fights = Player.BattleStartEndMgr;
        fights.SetCurrentSceneSpecial(SceneData.SCENE_ID_ARENA);
        fights.SetEnemy(0, [.. mFriendInfo.Teams]);
        Player.Friend.Rival = mFriendInfo.ID;
        fights.Practise(mFriendInfo.Name, PAGE_ID_FRIEND_LIST);
    }
}
