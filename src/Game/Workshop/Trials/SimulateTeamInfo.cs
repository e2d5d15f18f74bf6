namespace Velmora.Game;

/// <summary>A line-up of the workshop's fights.</summary>
public sealed class SimulateTeamInfo : IDisposable
{
    const int remembered = 5;

    static int s_uid;
    List<LogicBattleFighterStartInfo>? mStartFighters;

    public int uid { get; set; } = s_uid++;
    public int rank { get; set; }
    public int rankLevel => (rank + 50) / 100;
    public PlayerActor[] actors { get; set; } = [];
    /// <summary>0 for none.</summary>
    public int captainId { get; set; }
    public int battleCount { get; set; }
    public int winCount { get; set; }
    /// <summary>A ring of [enemy, seed, result, side].</summary>
    public int[][] latestFailedBattles { get; set; } = [.. Enumerable.Range(0, remembered).Select(_ => new[] { -1, 0, 0, 0 })];
    public int latestFailedBattleIdx { get; private set; } = -1;

    /// <summary>Made when they are first asked for, and always the same.</summary>
    public List<LogicBattleFighterStartInfo> StartFighters =>
        mStartFighters ??= LogicBattleFighterStartInfo.Team(actors, captainId);

    /// <summary>A fight of which no server knows.</summary>
    public LogicBattleStartInfo Against(SimulateTeamInfo other, int scene, int stage) =>
        new(scene, stage, offline: true) { overrideLeftFighters = StartFighters, overrideRightFighters = other.StartFighters };

    /// <summary>[heroes, ships, who leads], as the server reads it.</summary>
    public JsonValue ToTeamData() =>
        JsonValue.List(JsonValue.ListOf(actors.Select(hero => hero.ToJson())), actors[0].ShipDataToJson(), captainId);

    public void AddLatestFailedBattle(int enemyTeamId, int seed, int resultcode, int side)
    {
        latestFailedBattleIdx = (latestFailedBattleIdx + 1) % remembered;
        latestFailedBattles[latestFailedBattleIdx] = [enemyTeamId, seed, resultcode, side];
    }

    public void Dispose()
    {
        foreach (var hero in actors) hero.Dispose();
        (actors, latestFailedBattles, mStartFighters) = ([], [], null);
    }
}
