using System.Numerics;

namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class TowerManager
{
    public bool IsPlayingRepair(Node go) => Mended(go) is { IsPlaying: true };

    // Scripts know the way up and down.
    public void EnterTower(int sceneID) { if (sceneID == scene) UIManager.Instance.OpenPage(PID_TOWER_LEVEL_PAGE); }

    public void ExitTower() { if (IsTowerMode) BattleShareData.QuitBattleByLua(); }
    public void ShowTowerUI() => UIManager.Instance.OpenPage(PID_TOWER_LEVEL_PAGE);
    public void HideTowerUI() => UIManager.Instance.CloseOpenPage(PID_TOWER_LEVEL_PAGE);
    public void EndBattle() => ExitTower();
}
