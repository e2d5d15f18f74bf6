/*
 * Gives the console buttons that test whether a fight ends alike when it is decided locally, by
 * the server and on the screen. A button may act at once through Prepared, or hand a routine to
 * Begin, which admits one at a time and runs it on GameMgr. The routines that ask the server get a
 * record into a BattleCheck, call Ask, wait for Answer and let Passed judge; Watch shows a fight
 * and ends once the home page is back. Other buttons fight with the player's line-up, choose the
 * test stage or decide the kept fight again.
 */
using System.Collections;
using static Velmora.Game.BattleCheck;

namespace Velmora.Game;

// Whether fights come to the same end everywhere: decided here, fought again by the server, and shown.
partial class UIGMPage
{
    /// <summary>
    /// Both are in seconds: the longest wait for a fight to appear, and the pause in which a
    /// message can be read.
    /// </summary>
    const float coming = 30, toRead = 1;

    /// <summary>One check runs at a time, whichever page has begun it.</summary>
    static bool mIsDoingRandomTeamTest;

    [ConsoleButton(70, "当前阵容测试")] internal static void CurrentTeamTest() => Prepared(CurrentTeam);
    [ConsoleButton(80, "阵容随机对阵")] internal static void RandomTeamTest() => Begin(DoRandomTeamTest(replay: false, repeat: true));
    [ConsoleButton(90, "随机回放(循环)")] internal static void RandomTeamTestReplay() => Begin(DoRandomTeamTest(replay: true, repeat: true));
    [ConsoleButton(100, "随机回放(一次)")]
    internal static void RandomTeamTestReplayOnce() => Begin(DoRandomTeamTest(replay: true, repeat: false));
    [ConsoleButton(110, "随机战斗")] internal static void RandomTeamPlay() => Begin(DoRandomTeamPlay());
    [ConsoleButton(120, "加速校验")] internal static void SpeedUpTest() => Begin(DoSpeedUpTest());
    [ConsoleButton(140, "模拟统计数据显示")] internal static void SimulateAndShowStatistics() => Prepared(DoSimulateAndShowStatistics);
    [ConsoleButton(150, "GM_KEPT_FIGHT")] internal static void CheckKeptFight() => DoCheckDebugBattle();
    [ConsoleButton(160, "GM_KEPT_LOGGED")]
    internal static void LogKeptFight()
    {
        BattleShareData.TestCheckBattle();
        Tell("GM_IN_LOG");
    }
    [ConsoleButton(170, "GM_KEPT_SHOWN")] internal static void ShowKeptFight() => BattleShareData.ResimulateCheckBattle();

    [ConsoleButton(130, "开关战斗调试信息")]
    internal static void SwitchDebugOutput()
    {
        var shown = GameMgr.Instance.Node.Get<BattleDebugOutput>();
        if (shown is null) GameMgr.Instance.Node.Add<BattleDebugOutput>(); else shown.Destroy();
        // The variable still holds what was found before the switch, so null here means that the
        // output has just been added.
        Tell(shown is null ? "战斗调试信息开启" : "战斗调试信息关闭");
    }

    static void Prepared(Action act)
    {
        SimulateRandomCfg.Instance.Load();
        if (SimulateRandomCfg.Instance.Lack is { } lack) Pages.MessagePopUp(lack); else act();
    }

    /// <summary>It goes on when the console has closed.</summary>
    static void Begin(IEnumerator check)
    {
        // An iterator's body does not run before its first step, so a refused check has done
        // nothing yet.
        if (mIsDoingRandomTeamTest) Tell("GM_CHECK_RUNS"); else Prepared(() => GameMgr.Instance.Run(Alone(check)));
    }

    static IEnumerator Alone(IEnumerator check)
    {
        // The block below clears ForceSimpleEnd as well, since a check that breaks off inside
        // Watch may have left it set.
        mIsDoingRandomTeamTest = true;
        try { yield return check; }
        finally { mIsDoingRandomTeamTest = BattleShareData.ForceSimpleEnd = false; }
    }

    static void Message(string text) => Pages.MessageDialog(Say(text));
    static void Round(string text, int round) => Pages.MessagePopUp(Say(text).Fill(round));

    static IEnumerator DoRandomTeamTest(bool replay, bool repeat)
    {
        // Without repeat there is one round; with it the rounds go on until a step fails.
        for (var n = 1; n == 1 || repeat; n++)
        {
            var check = new BattleCheck();
            if (!check.Simulate()) { Message("本地模拟出错，请查看日志服务器日志！"); yield break; }
            Round("第{0}轮，本地模拟成功", n);
            check.Ask();
            // Passed reads the verdict, so it has to wait until this has finished.
            yield return check.Answer();
            if (!Passed(check)) yield break;
            Round("第{0}轮，服务器校验成功", n);
            yield return Wait.Seconds(toRead);
            if (replay)
            {
                yield return Watch(() => BattleShareData.ReplayBattle(check.Record!));
                if (!ShownAlike(check)) yield break;
                Round("第{0}轮，本地回放成功", n);
                yield return Wait.Seconds(3);
            }
            check.Dispose();
        }
    }

    /// <summary>Whatever else is wrong is told; the fight is kept, so that it can be decided again.</summary>
    static bool Passed(BattleCheck check)
    {
        // A verdict that is not listed falls through to the mismatch below, which shows both
        // result codes and offers to decide the fight again.
        switch (check.Said)
        {
            case Verdict.Same: return true;
            case Verdict.Failed: Message("服务器回放出错，请查看服务器日志！"); return false;
            case Verdict.Unreadable: Message("协议返回错误！"); return false;
            case Verdict.Silent: Message("协议返回超时！"); return false;
        }
        var text = Say("服务器回放结果不匹配，请查看日志服务器日志！当前{0}，服务器{1}").Fill(check.Record!.ResultCode, check.ServerResult);
        if (SkillChanges.Any) text += "\n" + Say("GM_CHANGED_SKILLS");
        // Each button but 1 starts the new decision. Passed does not wait for it: it returns false
        // at once, and the routine that called it ends.
        void Answer(int button) { if (button != 1) DoReSimulateLastBattleWithDetailLog(check.Record); }
        Pages.MessageDialog(text, Say("终止"), Say("重算"), Answer, underGuide: false);
        check.Report("result not match");
        return false;
    }

    /// <summary>
    /// Takes the recorded start and seed, so that the same fight is decided again; the result is
    /// dropped.
    /// </summary>
    static void DoReSimulateLastBattleWithDetailLog(LogicBattleRecorder recorder) =>
        LogicBattleSimulator.SimulateBattle(recorder.StartInfo, recorder.Seed);

    /// <summary>
    /// Compares the code from the replay with that of the record, so Watch has to have finished
    /// before.
    /// </summary>
    static bool ShownAlike(BattleCheck check)
    {
        if (check.Record!.ReplayResultCode == check.Record.ResultCode) return true;
        Message("本地回放出错，请查看日志服务器日志！");
        check.Report("local replay not match");
        return false;
    }

    /// <summary>Shows a fight to its end, which leads straight back.</summary>
    internal static IEnumerator Watch(Action enter, Action<BattleSystemNew>? begun = null)
    {
        enter();
        // The limit counts real time. Without it a fight that never appears would hold this check
        // for ever, and the flag would keep out all later ones.
        for (var waited = 0f; BattleSystemNew.Instance?.Battle is null && waited < coming; waited += World.Current.Clock.RealDelta)
            yield return null;
        if (BattleSystemNew.Instance is not { } host) throw new TimeoutException("The fight did not come on the screen");
        // Its set-up forgets what was wished before.
        BattleShareData.ForceSimpleEnd = true;
        begun?.Invoke(host);
        while (BattleSystemNew.Instance is not null) yield return null;
        // The fight is over once Instance is null. Waiting for the home page too lets the next
        // round start from there.
        BattleShareData.ForceSimpleEnd = false;
        while (Pages.CurrentScreen?.PageID != Workshop.Home) yield return null;
    }

    static IEnumerator DoRandomTeamPlay()
    {
        // Disposed of on each way out, also at the early yield break.
        using var check = new BattleCheck();
        if (!check.Simulate()) { Message("本地模拟出错，请查看日志服务器日志！"); yield break; }
        yield return Wait.Seconds(toRead);
        yield return Watch(() => BattleShareData.ReplayBattle(check.Record!));
        ShownAlike(check);
    }

    static IEnumerator DoSpeedUpTest()
    {
        while (true)
        {
            var check = new BattleCheck();
            // Nothing is simulated beforehand: the fight is played live at raised speed, and Keep,
            // running beside Watch, picks up its recorder, which Passed needs later.
            yield return Watch(() => BattleShareData.LoadAndStart(check.Info), host =>
            {
                BattleSystemNew.SetSpeedUp(true);
                GameMgr.Instance.Run(Keep(host, check));
            });
            check.Ask();
            yield return check.Answer();
            if (!Passed(check)) yield break;
            Tell("校验成功！");
            yield return Wait.Seconds(0.5f);
            check.Dispose();
        }

        // The recorder is there once the fighters are.
        static IEnumerator Keep(BattleSystemNew host, BattleCheck check)
        {
            while (host.IsAlive() && (check.Record = host.Battle?.Recorder) is null) yield return null;
        }
    }

    static void DoSimulateAndShowStatistics()
    {
        var (cfg, draw) = (SimulateRandomCfg.Instance, SimulateRandomProcess.Instance);
        var (left, right) = (draw.RandomTeam(), draw.RandomTeam());
        try
        {
            BattleShareData.SimulateAndShowStatistics(cfg.SceneId, cfg.DungeonId, 0,
                left.actors, right.actors, left.captainId, right.captainId, 0, 0);
        }
        catch (Exception problem) { Log.SE("{0}, {1}", problem.Message, problem.StackTrace); }
    }

    /// <summary>The player's own line-up on the test stage.</summary>
    static void CurrentTeam()
    {
        var cfg = SimulateRandomCfg.Instance;
        var info = new LogicBattleStartInfo(cfg.SceneId, cfg.DungeonId, offline: true);
        // A stage without opponents of its own gets a random team.
        if (info.GetRightStartFighters().Count == 0)
            info.overrideRightFighters = SimulateRandomProcess.Instance.RandomTeam().StartFighters;
        var record = LogicBattleSimulator.SimulateBattle(info, 0);
        // Life comes in millionths: an average of 500000 is shown as 0.5.
        var ours = ArrayAverage(LogicBattleRecorder.LastBattleLeftLifeMillionPercents) / 1000000f;
        var theirs = ArrayAverage(LogicBattleRecorder.LastBattleRightLifeMillionPercents) / 1000000f;
        Pages.MessageDialog(Say("战斗结果：{0}, {1}, {2}").Fill(record.ResultCode, ours, theirs));
    }
    /// <summary>
    /// Summed as long, so that large values do not overflow an int. The division cuts off, so 1 and
    /// 2 give 1; null and empty give 0.
    /// </summary>
    internal static int ArrayAverage(int[]? array) =>
        array is not { Length: > 0 } ? 0 : (int)(array.Sum(value => (long)value) / array.Length);

    [Click(content + "TestData/BtnStage")]
    void SetTestStage()
    {
        if (!Number("TestData/Data1", out var scene) || !Number("TestData/Data2", out var stage))
        {
            Log.E("cast error");
            Tell("错误的类型");
            return;
        }
        // An item that does not carry the wanted id means that there is no such stage. 0 is
        // refused by itself, even if the item's id is 0 too.
        using (var item = new DungeonItem(scene, stage))
            if (item.Id != stage || stage == 0) { Tell("请在测试数据中输入正确的章节和关卡ID"); return; }
        var cfg = SimulateRandomCfg.Instance;
        (cfg.SceneId, cfg.DungeonId) = (scene, stage);
        (SimulateRandomCfg.running_test_scene_id, SimulateRandomCfg.running_test_dungeon_id) = (scene, stage);
        Tell("测试关卡设置成功");
    }

    /// <summary>The fight that comes with the game, or was put in its place.</summary>
    static void DoCheckDebugBattle()
    {
        // A problem while reading or deciding the fight is logged and shown as the message, in
        // place of a result.
        try { Pages.MessagePopUp(Say(CheckDebugData(BattleShareData.KeptFight()) ? "GM_KEPT_SAME" : "GM_KEPT_OTHER")); }
        catch (Exception problem)
        {
            Log.E("{0}:{1}", problem.Message, problem.StackTrace);
            Pages.MessagePopUp(problem.Message);
        }
    }

    internal static bool CheckDebugData(JsonValue json)
    {
        var record = CheckRecord.Read(json);
        // Team codes are optional; where the record has them, they are checked before the replay.
        if (record.Codes is { } codes) BattleShareData.CheckTeamCode(record.Recorder.StartInfo, codes.Left, codes.Right);
        var (result, (user, part)) = (LogicBattleSimulator.ReplayBattle(record.Recorder), record.User);
        Log.D("result code {0}, expect result code {1}, user {2}:{3}", result, record.Expected, user, part);
        if (result == record.Expected) return true;
        Log.E("result not match! version {0}, result code {1}, expect result code {2}, user {3}:{4}",
            record.Version, result, record.Expected, user, part);
        return false;
    }
}
