namespace Velmora.Game;

/// <summary>Decides whole battles in one call, without a picture.</summary>
public static class LogicBattleSimulator
{
    /// <summary>Three minutes of fight. What somebody has fought by hand may have taken longer.</summary>
    const int limit = 5401, limitOfRecords = 18001;

    /// <summary>In steps; whoever has found no end by then finds none.</summary>
    public static int Longest(LogicBattle battle) => battle.IsPlayRecord ? limitOfRecords : limit;

    /// <summary>Places for the fields of the next simulated battle, for tools that compare with a battle from elsewhere.</summary>
    public static List<LogicBattleRecorder.RecordParamFieldActive> simulateHelpFields { get; } = [];

    /// <returns>The record, with the result.</returns>
    public static LogicBattleRecorder SimulateBattle(LogicBattleStartInfo startInfo, int randSeed)
    {
        var battle = Simulate(startInfo, randSeed);
        battle.Clear();
        return battle.Recorder;
    }

    /// <summary>The same, and keeps the statistics for the page that shows them.</summary>
    public static void SimulateAndSaveStatistics(LogicBattleStartInfo startInfo, int randSeed)
    {
        var battle = Simulate(startInfo, randSeed);
        battle.ClearKeepStatistics();
        if (battle.BattleStatistics is { } statistics) BattleStatistics.SaveLastStatistics(statistics);
    }

    /// <returns>The result code that the replay comes to. It equals the record's own when nothing has been changed.</returns>
    public static int ReplayBattle(LogicBattleRecorder recorder)
    {
        Run(new(recorder), 0).Clear();
        return recorder.ReplayResultCode;
    }

    static LogicBattle Simulate(LogicBattleStartInfo startInfo, int seed)
    {
        var battle = new LogicBattle(startInfo);
        if (simulateHelpFields.Count > 0)
        {
            battle.GivenFields = new(simulateHelpFields);
            simulateHelpFields.Clear();
        }
        return Run(battle, seed);
    }

    static LogicBattle Run(LogicBattle battle, int seed)
    {
        battle.Start(seed);
        while (battle is { IsDisposed: false, CurrentState: not (LogicBattleStateType.End or LogicBattleStateType.None) }
            && battle.FrameCount < Longest(battle)) battle.Update(LogicBattle.fixed_delta_time);
        if (battle.CurrentState != LogicBattleStateType.End)
        {
            Journal.Error("simulate error!");
            battle.Recorder.RecordCut();
        }
        return battle;
    }
}
