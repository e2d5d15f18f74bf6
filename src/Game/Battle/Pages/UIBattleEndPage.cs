namespace Velmora.Game;

/// <summary>A page at the end of a battle. It leaves through the scripts, and goes when they say that they have left.</summary>
public abstract class UIBattleEndPage : UIBasePage
{
    /// <summary>Seconds after which the player may try again.</summary>
    const float patience = 8;

    bool closing;

    protected UIBattleEndPage() => FillsOnce = true;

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
        if (closing) return;
        DisableAllEffect();
        // Cannons have a place of their own.
        if (SeaBattleCtrl.Instance is not null) { SeaBattleCtrl.QuitToMaincity(Player.EndBattlePopPage, null); return; }
        closing = BattleShareData.QuitBattleByLua();
        if (closing) Later(patience, () => closing = false);
    }

    protected void ShowStatistics() => Pages.OpenOverlapPage(PAGE_ID_BATTLE_DATA_PAGE);
}
