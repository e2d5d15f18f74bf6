namespace Velmora.Game;

static class LoftTrial
{
    const int firstWave = 0;

    /// <summary>The player chooses who fights against a random line-up; the server knows nothing of it.</summary>
    [Bench(35, "My crew in the loft", "Choose who fights a random team, without the server")]
    internal static void Open()
    {
        SimulateRandomCfg.Instance.Load();
        Against(SimulateRandomProcess.Instance.RandomTeam().actors);
    }

    internal static void Against(PlayerActor[] rivals)
    {
        var fights = GameMgr.Player.BattleStartEndMgr;
        fights.SetCurrentSceneSpecial(SceneData.SCENE_ID_ARENA);
        fights.SetEnemy(firstWave, rivals);
        UIManager.Instance.OpenPage(PAGE_ID_DUNGEON_SELECT_TEAM_PVP, new() { ["test"] = 1, ["show_enemy"] = true });
    }
}
