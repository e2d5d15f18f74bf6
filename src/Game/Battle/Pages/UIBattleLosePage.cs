namespace Velmora.Game;

/// <summary>A battle is lost: the ways to become stronger, and the way back. What the player has chosen opens when he is there.</summary>
[Page(PAGE_ID_BATTLELOSTPAGE, "ui/battle:BattleEndDefeatPage", Enter.Fade, IsTop = true)]
public sealed class UIBattleLosePage : UIBattleEndPage
{
    bool mIsTowerMode;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        mIsTowerMode = OpenPara?.Bool("tower_mode", false) ?? false;
        Player.EndBattlePopPage = 0;
    }

    protected override void FillContent()
    {
        base.FillContent();
        Show();
        MusicMgr.Instance?.PlayBGMusicWithLoop("Effect_Defeat", false);
    }

    [Click("")] void OnClickBtnExit()
    {
        if (!mIsTowerMode) { Leave(); return; }
        EndTowerBattle();
        Close();
    }
    [Awaits("the tower")] static void EndTowerBattle() { }

    [Click("GrpButton/BtnBack")] void OnClickBack() => OnClickBtnExit();
    [Click("GrpContent/BtnFellow")] void OnClickBtnFellow() => GoTo(PAGE_ID_FELLOW);
    [Click("GrpContent/BtnDraw")] void OnClickBtnDraw() => GoTo(PAGE_ID_DRAW_CARD);
    [Click("GrpContent/BtnEquip")] void OnClickBtnEquip() => GoTo(PAGE_ID_DUNGEON_SELECT_TEAM);
    void GoTo(int page)
    {
        Player.EndBattlePopPage = page;
        OnClickBtnExit();
    }
    [Click("GrpButton/BtnData")] void OnClickData() => ShowStatistics();
}
