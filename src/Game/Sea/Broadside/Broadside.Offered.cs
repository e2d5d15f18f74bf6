namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class SeaBattleManager
{
    /// <summary>The next reading makes a new one, which knows nothing.</summary>
    public static void ReleaseCurrentInstance() => ownedInstance.Drop();
}

/// <summary>A page that only says so.</summary>
[Page(PAGE_ID_SEA_BATTLE_FAILED, "ui/seabattle:UISeaBattleFailedPage", Enter.Fade, Leave.Fade, IsTop = true, FillsOnce = true)]
public sealed class UISeaBattleFailedPage : UIBasePage
{
    protected override void FillContent()
    {
        base.FillContent();
        Show();
    }
}
