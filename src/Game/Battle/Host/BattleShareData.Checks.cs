using System.Collections;

namespace Velmora.Game;

// Fights that were kept, fought again: whether the rules still come to the same end.
partial class BattleShareData
{
    const string file = "debug_data.bytes", kept = "check_battle";

    internal static List<LogicBattleRecorder.Record> ParseRecordData(JsonValue json) =>
        [.. json.Elements().Select(entry => new LogicBattleRecorder.Record(entry))];

    /// <summary>Whether both sides are those with whom it was fought.</summary>
    internal static bool CheckTeamCode(LogicBattleStartInfo startInfo, string expectLeft, string expectRight) =>
        Same(startInfo.GetLeftStartFighters(), expectLeft) && Same(startInfo.GetRightStartFighters(), expectRight);
    static bool Same(List<LogicBattleFighterStartInfo> team, string expected)
    {
        var code = LogicBattleRecorder.TeamDataCode(team);
        if (code == expected) return true;
        Log.E("team code do not match, current {0}, expect {1}", code, expected);
        return false;
    }

    /// <summary>The fight that comes with the game: <c>content/config/debug_data.json</c>.</summary>
    internal static JsonValue KeptFight()
    {
        var asset = ResMgr.Instance?.LoadTextAsset("config", file) ?? throw new FileNotFoundException($"{file} is not there");
        return JsonText.Read(asset.Bytes, file)[kept];
    }

    /// <param name="data">[_, scene, stage, left, right, seed, decisions]</param>
    internal static void DoCheckBattleData(string data)
    {
        try { Log.D("TestCheckBattle result: {0}", LogicBattleSimulator.ReplayBattle(CheckRecord.Read(JsonText.Read(data)).Recorder)); }
        catch (Exception problem) { Log.E("{0}, {1}", problem.Message, problem.StackTrace); }
    }

    internal static void TestCheckBattle() => DoCheckBattleData(KeptFight().ToString());
    internal static void ResimulateCheckBattle() => GameMgr.Instance.Run(SimulateCheckBattleData([KeptFight().ToString()]));

    /// <summary>Decides them anew, and shows one after the other.</summary>
    internal static IEnumerator SimulateCheckBattleData(string[] datas)
    {
        foreach (var data in datas)
        {
            try
            {
                var record = CheckRecord.Read(JsonText.Read(data)).Recorder;
                record.StartInfo.isPlayingAutoBattle = true;
                Show(record.StartInfo, record.Seed);
            }
            catch (Exception problem) { Log.E("{0}, {1}", problem.Message, problem.StackTrace); }
            yield return Wait.Seconds(10);
            while (BattleSystemNew.Instance is not null) yield return Wait.Seconds(5);
            yield return Wait.Seconds(3);
        }
    }
}
