namespace Velmora.Game;

// Battles that nobody sees: they are over when the call returns.
partial class BattleShareData
{
    /// <returns>The record, whose first entry is the result; 0 is lost.</returns>
    public static JsonValue SimulateBattle(int sceneId, int dungeonId, PlayerActor[] leftActors, PlayerActor[] rightActors,
        int leftTeamCaptainId, int rightTeamCaptainId) =>
        SimulateBattle(sceneId, dungeonId, leftActors, rightActors, leftTeamCaptainId, rightTeamCaptainId, 0, 0, 0);
    public static JsonValue SimulateBattle(int sceneId, int dungeonId, PlayerActor[] leftActors, PlayerActor[] rightActors,
        int leftTeamCaptainId, int rightTeamCaptainId, int leftForce, int rightForce) =>
        SimulateBattle(sceneId, dungeonId, leftActors, rightActors, leftTeamCaptainId, rightTeamCaptainId, leftForce, rightForce, 0);
    /// <param name="seed">Below 1 for a new one.</param>
    public static JsonValue SimulateBattle(int sceneId, int dungeonId, PlayerActor[] leftActors, PlayerActor[] rightActors,
        int leftTeamCaptainId, int rightTeamCaptainId, int leftForce, int rightForce, int seed)
    {
        var info = Given(sceneId, dungeonId, leftActors, rightActors, leftTeamCaptainId, rightTeamCaptainId, leftForce, rightForce);
        return CanBegin(info) ? LogicBattleSimulator.SimulateBattle(info, seed).ToJson()
            : JsonValue.List(0, info.ToJson(false), 0, JsonValue.List());
    }

    public static void SimulateAndShowStatistics(int sceneId, int dungeonId, int randSeed, PlayerActor[] leftActors,
        PlayerActor[] rightActors, int leftTeamCaptainId, int rightTeamCaptainId, int leftForce, int rightForce)
    {
        SimulateStatistics(Given(sceneId, dungeonId, leftActors, rightActors, leftTeamCaptainId, rightTeamCaptainId, leftForce,
            rightForce), randSeed);
        UIManager.Instance.OpenOverlapPage(PAGE_ID_BATTLE_DATA_PAGE);
    }
    public static void SimulateAndSaveStatistics(int sceneId, int dungeonId, PlayerActor[] leftActors, PlayerActor[] rightActors,
        int leftTeamCaptainId, int rightTeamCaptainId, int leftForce, int rightForce) =>
        SimulateStatistics(Given(sceneId, dungeonId, leftActors, rightActors, leftTeamCaptainId, rightTeamCaptainId,
            leftForce, rightForce), 0);
    internal static void SimulateStatistics(LogicBattleStartInfo info, int seed)
    {
        if (CanBegin(info)) LogicBattleSimulator.SimulateAndSaveStatistics(info, seed);
    }

    public static void ClearLastSaveStatistics() => BattleStatistics.ClearLastSaveStatistics();
}
