using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class BattleTests : TestGame
{
    const int battles = 200;

    public BattleTests() => RandomBattles.Prepare();

    /// <summary>Hears and does nothing.</summary>
    sealed class Spectator : IBattleListener;

    [Fact]
    public void BattlesEndByThemselvesAndTheSameEveryTime()
    {
        using var log = new Said();
        var infos = Enumerable.Range(1, battles).Select(RandomBattles.Make).ToArray();
        var fought = new Fought[battles];
        // Side by side, so that whatever they shared would show.
        Parallel.For(0, battles, i => fought[i] = Fought.Live(infos[i], i + 1));
        var problems = new string[battles];
        Parallel.For(0, battles, i =>
        {
            var travelled = new LogicBattleRecorder(JsonText.Read(fought[i].Record.ToJson().ToString()));
            problems[i] = fought[i].Problem.Length > 0 ? fought[i].Problem
                : Fought.Live(infos[i], i + 1).Digest != fought[i].Digest ? "ends differently the second time"
                : Fought.Live(infos[i], i + 1, new Spectator()).Digest != fought[i].Digest ? "ends differently when somebody watches"
                : Fought.Again(fought[i].Record).Digest != fought[i].Digest ? "its replay ends differently"
                : Fought.Again(travelled).Digest != fought[i].Digest ? "its record, sent and read, ends differently" : "";
        });
        Assert.Equal("", string.Join("; ",
            problems.Index().Where(problem => problem.Item.Length > 0).Select(problem => $"battle {problem.Index + 1}: {problem.Item}")));
        Assert.Equal("", log.Text);
        // Both sides win, and some run out of time.
        Assert.InRange(fought.Count(battle => battle.Score > 0), battles / 5, battles * 4 / 5);
    }

    [Fact]
    public void TheRulesHaveNotChanged()
    {
        var changed = KnownEnds.Now().Except(KnownEnds.Kept).ToArray();
        Assert.True(changed.Length == 0, $"{changed.Length} battles end otherwise than before, the first is {changed.FirstOrDefault()}. If that is wanted: ./bench battle --keep");
    }

    [Fact]
    public void ABattleFoughtAgainStartsFromNothing()
    {
        // A map on which time, triggers and waves leave much behind.
        var number = Enumerable.Range(1, 500).First(number => RandomBattles.Make(number) is { DungeonId: var id } && id % 100 == 3);
        var battle = new LogicBattle(RandomBattles.Make(number));
        string Fight()
        {
            while (battle.CurrentState != LogicBattleStateType.End) battle.Update(LogicBattle.fixed_delta_time);
            return battle.Recorder.ToJson().ToString();
        }
        battle.Start(number);
        var first = Fight();
        battle.Restart(number);
        Assert.Equal(first, Fight());
        battle.ReplayRecords();
        Fight();
        Assert.Equal(battle.Recorder.ResultCode, battle.Recorder.ReplayResultCode);
    }

    [Fact]
    public void AShownFightThatIsSkippedEndsAsItDid()
    {
        // There somebody has just fired.
        foreach (var (number, frame) in new[] { (10, 300), (12, 420), (18, 150), (31, 300), (42, 90) })
        {
            var record = LogicBattleSimulator.SimulateBattle(RandomBattles.FiveAgainstFive(number), number);
            var shown = new LogicBattle(record);
            shown.Start(0);
            while (shown.CurrentBattleField is not { CurrentState: LogicBattleFieldStateType.Fighting, CurrentStateFrame: var now } || now < frame)
                shown.Update(LogicBattle.fixed_delta_time);
            shown.Skip();
            while (shown.CurrentState != LogicBattleStateType.End) shown.Update(LogicBattle.fixed_delta_time);
            Assert.Equal((number, record.ResultCode), (number, record.ReplayResultCode));
        }
    }

    [Fact]
    public void WhoeverSkipsAFightWinsOnlyWhatHisHeroesWouldWin()
    {
        var won = Enumerable.Range(1, 12).Select(number =>
        {
            var info = RandomBattles.FiveAgainstFive(number);
            var battle = new LogicBattle(info);
            battle.Start(number);
            while (battle.CurrentBattleField is not { CurrentState: LogicBattleFieldStateType.Fighting, CurrentStateFrame: > 60 })
                battle.Update(LogicBattle.fixed_delta_time);
            battle.Skip();
            for (var step = 0; battle.CurrentState != LogicBattleStateType.End; step++)
            {
                Assert.True(step < 600, "It goes on");
                battle.Update(LogicBattle.fixed_delta_time);
            }
            Assert.Equal(LogicBattleSimulator.SimulateBattle(info, number).ResultCode > 0, battle.Recorder.ResultCode > 0);
            return battle.Recorder.ResultCode > 0;
        }).ToArray();
        Assert.Equal([false, true], won.Distinct().Order());
    }

    /// <summary>Nobody can hurt it, and it hurts nobody.</summary>
    sealed class Rock : PlayerActor
    {
        public Rock(int id) : base(id) => Initialize(id, 1);
        public override int Life => int.MaxValue / 2;
    }

    [Fact]
    public void ABattleWithoutEndIsLostAndProvesNothing()
    {
        using var log = new Said();
        var info = RandomBattles.FiveAgainstFive(1);
        DataMgr.Instance.GetAllMaps()[info.DungeonId] =
            MapItemData.CreateMapItems(JsonText.Read($$"""{ "id": {{info.DungeonId}}, "battle": [{ "field": 1, "time": 999 }] }"""))![0];
        info.overrideLeftFighters = [new(new Rock(info.overrideLeftFighters![0].actor.ID))];
        info.overrideRightFighters = [new(new Rock(info.overrideRightFighters![0].actor.ID))];
        LogicBattleRecorder.LastBattleVerifyParam = "of another battle";
        var record = LogicBattleSimulator.SimulateBattle(info, 1);
        Assert.True(record.ResultCode <= 0 && LogicBattleRecorder.LastBattleVerifyParam is null);
        Assert.NotEqual(record.ResultCode, LogicBattleSimulator.ReplayBattle(record));
        Assert.Contains("simulate error!", log.Text);
    }

    [Fact]
    public void WhereThereIsNoMapNobodyWins()
    {
        using var log = new Said();
        var info = RandomBattles.FiveAgainstFive(1);
        info.overrideRightFighters = [];
        DataMgr.Instance.GetAllMaps().Remove(info.DungeonId);
        var record = LogicBattleSimulator.SimulateBattle(info, 1);
        Assert.Equal((0, 0), (record.ResultCode, LogicBattleSimulator.ReplayBattle(record)));
        Assert.Contains($"{info.DungeonId}", log.Text);
        Assert.DoesNotContain("simulate error!", log.Text);
    }

    [Fact]
    public void WhoeverEscapesLeavesThroughTheGate()
    {
        var info = RandomBattles.FiveAgainstFive(1);
        info.overrideRightFighters![0].startLife = 1;
        info.overrideRightFighters = [info.overrideRightFighters[0]];
        DataMgr.Instance.triggers_map["gate"] = BattleTriggers.Read(JsonText.Read("""
            { "triggers": [{ "position": [0, -2.25, 30], "size": [40, 5, 2], "events": [{ "type": 5, "delay": 0.5 }] }] }
            """));
        DataMgr.Instance.GetAllMaps()[info.DungeonId] = MapItemData.CreateMapItems(JsonText.Read($$"""
            { "id": {{info.DungeonId}}, "gamemode": 1, "triggername": "gate", "battle": [{ "field": 1 }] }
            """))![0];
        var through = Fought.Live(info, 1);
        DataMgr.Instance.triggers_map["gate"] = BattleTriggers.None;
        var past = Fought.Live(info, 1);
        Assert.True(past.Steps - through.Steps > 60, $"{through.Steps} steps with the gate, {past.Steps} without");
    }

    [Fact]
    public void EverybodyHasHisPlaceAroundATreasure()
    {
        var info = RandomBattles.FiveAgainstFive(1);
        DataMgr.Instance.GetAllMaps()[info.DungeonId] =
            MapItemData.CreateMapItems(JsonText.Read($$"""{ "id": {{info.DungeonId}}, "gamemode": 2, "battle": [{ "field": 1 }] }"""))![0];
        var battle = new LogicBattle(info);
        battle.Start(1);
        for (var step = 0; step < 3000 && battle.CurrentBattleField is not { CurrentState: LogicBattleFieldStateType.Fighting }; step++)
            battle.Update(LogicBattle.fixed_delta_time);
        var places = battle.FighterMgr.LeftGroup.Select(battle.CurrentBattleField!.GetFighterPreferPosition).ToArray();
        Assert.Equal(5, places.Length);
        Assert.All(places, place => Assert.Single(places, other => System.Numerics.Vector3.Distance(place, other) < 1));
    }

    [Fact]
    public void ThoseOfALaterWaveComeWhenTheyAreCalled()
    {
        var info = RandomBattles.FiveAgainstFive(1);
        foreach (var (i, late) in info.overrideRightFighters!.Index().Skip(1)) late.wave = i < 3 ? 2 : 3;
        DataMgr.Instance.triggers_map["behind"] = BattleTriggers.Read(JsonText.Read("""
            { "spawns": [{ "id": 7, "team": 1, "alive": 4,
              "places": [{ "position": [3, 0, 2] }, { "position": [3, 0, 4] }, { "position": [3, 0, 6] }] }] }
            """));
        DataMgr.Instance.GetAllMaps()[info.DungeonId] = MapItemData.CreateMapItems(JsonText.Read($$"""
            { "id": {{info.DungeonId}}, "triggername": "behind", "battle": [{ "field": 1 }, { "field": 2 }, { "field": 3 }] }
            """))![0];
        var battle = new LogicBattle(info);
        battle.Start(1);
        while (battle.CurrentBattleField is not { CurrentState: LogicBattleFieldStateType.Fighting })
            battle.Update(LogicBattle.fixed_delta_time);
        Assert.Single(battle.FighterMgr.RightGroup);
        Assert.Null(battle.BattleScene.GetSpawnPoint(SpawnTeam.SpawnTeam_Left, 7));
        Assert.Equal((3, 4), Call(2));
        battle.BattleScene.ResetTeamSpawnPoints(SpawnTeam.SpawnTeam_Right);
        // The place after the last one, and no more than four at once.
        Assert.Equal((4, 6), Call(3));
        for (var step = 0; battle.CurrentState != LogicBattleStateType.End; step++)
        {
            Assert.True(step < 20000);
            battle.Update(LogicBattle.fixed_delta_time);
        }
        Assert.Equal(battle.Recorder.ResultCode, LogicBattleSimulator.ReplayBattle(battle.Recorder));

        (int Count, int LastPlace) Call(int wave)
        {
            battle.BattleScene.GetSpawnPoint(SpawnTeam.SpawnTeam_Right, 7)!.AddWaveAndEnable(wave, enabled: true);
            battle.Update(LogicBattle.fixed_delta_time);
            return (battle.FighterMgr.RightGroup.Count, QivHelper.Round(battle.FighterMgr.RightGroup[^1].Position.Z));
        }
    }

    /// <summary>Shows what a wave wants shown, and keeps the order.</summary>
    sealed class Stage : IBattleListener
    {
        public readonly List<string> Seen = [];
        int busy;

        void Begin(string what) { Seen.Add(what); busy = 2; }
        bool StillBusy => busy-- > 0;
        void IBattleListener.DoAnimation(string name) => Begin(name);
        bool IBattleListener.IsPlayingAnimation => StillBusy;
        void IBattleListener.PerformDialog(int id) => Begin(id.ToString());
        bool IBattleListener.IsDoingDialog => StillBusy;
        void IBattleListener.DoScript(string name) => Begin(name);
        bool IBattleListener.IsDoingScript => StillBusy;
        void IBattleListener.ShowStartFighting() => Seen.Add("banner");
        void IBattleListener.Raise(int eventId, object? data)
        {
            if (eventId == GameEventIDs.EID_BATTLE_NEW_FIELD_STATE_CHANGE
                && data is int[] and [_, (int)LogicBattleFieldStateType.Fighting]) Seen.Add("fight");
        }
        void IBattleListener.OnBattleEnd(LogicBattle battle) => Seen.Add("end");
    }

    [Fact]
    public void AWaveShowsItsStoryBetweenTheFights()
    {
        var info = RandomBattles.FiveAgainstFive(1);
        info.overrideRightFighters = [.. info.overrideRightFighters!.Take(1)];
        info.overrideRightFighters[0].startLife = 1;
        DataMgr.Instance.GetAllMaps()[info.DungeonId] = MapItemData.CreateMapItems(JsonText.Read($$"""
            { "id": {{info.DungeonId}}, "script_win": "won", "battle": [{ "field": 1, "prefab_before_interlude": "ship", "dialog_before_interlude": [3, 4], "script_before_interlude": "lights",
              "script_post_interlude": "drums", "prefab_post_battle": "sunset" }] }
            """))![0];
        var stage = new Stage();
        Assert.Equal("", Fought.Live(info, 1, stage).Problem);
        Assert.Equal("ship 3 4 lights banner drums fight sunset won end", string.Join(' ', stage.Seen));
    }

    sealed class Host : IBattleListener { void IBattleListener.OnBattleEnd(LogicBattle battle) => BattleEnding.HandOn(battle); }

    [Fact]
    public void TheResultOfAnAutomaticBattleIsAnnounced()
    {
        object[] told = [];
        Listening.Listen(this, GameEventIDs.EID_BATTLE_NEW_AUTO_BATTLE_END, e => told = (object[])e.Data!);
        var info = RandomBattles.FiveAgainstFive(4);
        (info.isPlayingAutoBattle, info.dispatchAutoBattleEnd) = (true, true);
        var fought = Fought.Live(info, 4, new Host());
        Listening.StopListening(this);
        Assert.Equal((100, fought.Score), ((int)told[0], (int)told[1]));
        // Whoever has lost has lost everything: five lives, and all of them whole.
        var (lost, kept) = fought.Score > 0 ? (1, 0) : (0, 1);
        Assert.Equal([0, 0, 0, 0, 0], (int[])told[2 + lost]);
        Assert.Equal((1f, true), ((float)told[7 - lost], (float)told[7 - kept] < 1));
    }

    [Fact]
    public void TheChoiceToFightByItselfBelongsToAnAccount()
    {
        var battle = new LogicBattle(RandomBattles.FiveAgainstFive(1));
        World.Platform.Preferences.Delete("AutoMode");
        battle.SwitchAutoMode();
        Assert.Equal((true, 1), (battle.IsAutoCastSkill, World.Platform.Preferences.Get("AutoMode", 0)));
        battle.LockAutoMode(false);
        battle.SwitchAutoMode();
        Assert.False(battle.IsAutoCastSkill);
        battle.UnlockAutoMode(true);
        Assert.Equal((true, false), (battle.IsAutoCastSkill, battle.IsLockAutoMode));
        battle.LoadAutoMode();
        Assert.True(battle.IsAutoCastSkill);
        World.Platform.Preferences.Set("LastUserName", "somebody else");
        battle.LoadAutoMode();
        Assert.False(battle.IsAutoCastSkill);
    }

    [Fact]
    public void WhoeverSharesAComputerHasHisOwnChoices()
    {
        var battle = new LogicBattle(RandomBattles.FiveAgainstFive(1));
        World.Platform.Preferences.Delete("AutoMode");
        bool FightsByItself(string account)
        {
            GameMgr.Player.Name = account;
            battle.LoadAutoMode();
            return battle.IsAutoCastSkill;
        }
        Assert.False(FightsByItself("Anna"));
        battle.SwitchAutoMode();
        Assert.False(FightsByItself("Berta"));
        battle.SaveSpeedUp();
        Assert.Equal((false, true), (FightsByItself("Berta"), FightsByItself("Anna")));
    }
}
