namespace Velmora.Game;

/// <summary>The battle waits: go on, or leave it.</summary>
[Page(PAGE_ID_BATTLE_PAUSE, "ui/battle:BattlePauseUIPage", Enter.Grow, IsTop = true)]
public sealed class UIBattlePausePage : UIBasePage
{
    [Widget("ImgBG/GrpButton/BtnQuit")] readonly Node btnQuit = null!;

    static BattleSystemNew? Host => BattleSystemNew.Instance;

    protected override void FillContent()
    {
        base.FillContent();
        btnQuit.Active = Host?.Battle is not { CanAbort: false };
        Show();
    }

    [Click("ImgBG/GrpButton/BtnQuit")]
    void OnQuit()
    {
        Close();
        if (SeaBattleCtrl.Instance is not null) { SeaBattleCtrl.QuitToMaincity(0, null); return; }
        if (Host?.Battle is not { } battle) return;
        // Whoever only watches gives nothing up.
        if (battle.IsPlayRecord || battle.StartInfo.isPlayingAutoBattle)
        {
            // A fight that was begun with the server counts as it was decided.
            if (!battle.IsOfflineBattle) Player.BattleStartEndMgr.TellEnd(won: battle.Recorder.ResultCode > 0 == (battle.OwnSide == 0));
            BattleShareData.QuitTo(0);
            return;
        }
        BattleShareData.Abort();
    }

    bool paused;
    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        paused = true;
    }

    /// <summary>Time goes on however the page goes, also when something takes its place before it was seen.</summary>
    public override int Close(JsonValue? parameter = null)
    {
        var result = base.Close(parameter);
        if (!paused) return result;
        paused = false;
        SeaBattleCtrl.Instance?.IsPaused = false;
        Host?.DoPause(false);
        return result;
    }
}
