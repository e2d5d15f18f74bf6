namespace Velmora.Game;

/// <summary>A page at the end of a battle. It leaves through the scripts, and goes when they say that they have left.</summary>
public abstract class UIBattleEndPage : UIBasePage
{
    /// <summary>Seconds after which the player may try again.</summary>
    const float patience = 8;

    bool closing;

    protected UIBattleEndPage() => FillsOnce = true;

    /// <summary>Null where nobody has fought.</summary>
    private protected virtual bool? IsWon => true;

    /// <summary>Everybody hears how it has ended.</summary>
    internal static void Jingle(bool won) =>
        MusicMgr.Instance?.PlayBGMusicWithLoop(won ? MusicMgr.music_battle_win : MusicMgr.music_battle_lose, false);

    protected override void FillContent()
    {
        base.FillContent();
        if (IsWon is { } won) Jingle(won);
    }

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        closing = false;
    }
    protected override void InitializePage()
    {
        base.InitializePage();
        Listen(this, EID_EXIT_BATTLE_OK, _ => Close());
    }

    protected void Leave()
    {
        // Whoever has just asked for the next fight goes there.
        if (closing || Player.BattleStartEndMgr.IsStarting) return;
        DisableAllEffect();
        // Cannons have a place of their own.
        if (SeaBattleCtrl.Instance is not null) { SeaBattleCtrl.QuitToMaincity(Player.EndBattlePopPage, null); return; }
        closing = BattleShareData.QuitBattleByLua();
        if (closing) Later(patience, () => closing = false);
    }

    protected void ShowStatistics() => Pages.OpenOverlapPage(PAGE_ID_BATTLE_DATA_PAGE);
}
