using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

/// <summary>Fights that somebody has reported, on the bench.</summary>
public sealed class ReportTests : TestGame
{
    readonly LogicBattleRecorder fought;
    readonly JsonValue proof;

    public ReportTests()
    {
        RandomBattles.Prepare();
        fought = LogicBattleSimulator.SimulateBattle(RandomBattles.FiveAgainstFive(3), 9);
        proof = fought.ToVerifyParams()[2];
    }

    static JsonValue Team(List<LogicBattleFighterStartInfo>? side)
    {
        var heroes = JsonValue.ListOf(side!.Select(fighter => fighter.actor.ToJson()));
        return [heroes, JsonValue.List(), side!.Find(fighter => fighter.isCaptain)!.actor.ID, 0];
    }
    JsonValue Report(JsonValue decisions, params JsonValue[] more)
    {
        var start = fought.StartInfo;
        JsonValue[] teams = [Team(start.overrideLeftFighters), Team(start.overrideRightFighters)];
        return JsonValue.ListOf([0, start.SceneId, start.DungeonId, .. teams, fought.Seed, decisions, .. more]);
    }
    static CheckRecord Read(JsonValue json) => CheckRecord.Read(JsonText.Read(json.ToString()));

    [Fact]
    public void EveryFormOfARecordIsFoughtToTheSameEnd()
    {
        var decisions = proof[4];
        (JsonValue Form, string Version, bool Codes)[] forms =
        [
            (decisions, "", false), (["verifyteam", proof[2], proof[3], decisions], "", true),
            (["version:1.00", decisions], "1.00", false), (proof, LogicBattle.battle_version, true),
        ];
        foreach (var (form, version, codes) in forms)
        {
            var record = Read(new JsonValue { ["check_battle"] = Report(form.Copy(), fought.ResultCode, 7, 8) });
            Assert.Equal((version, codes, version == "1.00"), (record.Version, record.Codes is not null, record.IsForeign));
            Assert.Equal((fought.ResultCode, (7, 8)), (record.Expected, record.User));
            var fight = new BenchFight(record);
            Assert.True(fight.SameTeams);
            Assert.Equal(fought.ResultCode, fight.ToEnd());
            fight.Dispose();
        }
        Assert.Equal(fought.ResultCode, new BenchFight(Read(fought.ToJson())).ToEnd());
        Assert.Equal(0, Read(Report(decisions)).Expected);
    }

    [Fact]
    public void ThePlayersLastFightsAreKept()
    {
        var folder = Path.Combine(World.Platform.Folders.Saved, "fights");
        for (var day = 10; day < 22; day++) Disk.Write(Path.Combine(folder, $"2001-02-{day} 10.00.00 1.json"), "[]");
        KeptFights.Keep(fought);
        Assert.Equal((10, "2001-02-13 10.00.00 1.json"), (KeptFights.All.Length, Path.GetFileName(KeptFights.All[^1])));
        Assert.Equal(fought.ResultCode, new BenchFight(CheckRecord.Read(JsonText.Read(File.ReadAllText(KeptFights.All[0])))).ToEnd());
    }

    [Fact]
    public void WhatIsNoWholeRecordIsRefusedInWords()
    {
        using var log = new Said();
        var whole = Report(proof[4], 1, 0, 0);
        JsonValue With(Action<JsonValue> change)
        {
            var json = whole.Copy();
            change(json);
            return json;
        }
        foreach (var (json, word) in new[]
        {
            (new JsonValue(), "list"), ([1, 2], "2 parts"),
            (With(half => half[6] = "decisions"), "list"), (With(half => half[5] = "seed"), "whole number"),
            (With(half => half[3] = JsonValue.List()), "left side"), (With(half => half[4] = JsonValue.List()), "right side"),
            (With(half => half[2] = 5), "stage"),
            (With(half => half[6].Add([0, 0, 0, 77, 0])), "record of type 77"),
        }) Assert.Contains(word, Assert.Throws<JsonException>(() => Read(json)).Message);

        // Both teams are looked at one after the other.
        var start = Read(whole).Recorder.StartInfo;
        Assert.False(BattleShareData.CheckTeamCode(start, "wrong", "wrong"));
        Assert.False(BattleShareData.CheckTeamCode(start, proof.Text(2), "wrong"));
        Assert.Equal(2, log.Text.Split("team code do not match").Length - 1);
        BattleShareData.DoCheckBattleData("[1]");
        Assert.Contains("1 parts", log.Text);
    }

    [Fact]
    public void AFightIsGoneThroughInBothDirectionsAndChanged()
    {
        var fight = new BenchFight(Read(fought.ToJson()));
        fight.GoTo(600);
        string[] told = [.. fight.Told];
        var lives = fight.Fighters.Select(who => fight.Now(who)?.Life).ToArray();
        fight.GoTo(900);
        Assert.True(fight.Told.Count > told.Length);
        fight.GoTo(600);
        Assert.Equal(told, fight.Told);
        Assert.Equal(lives, fight.Fighters.Select(who => fight.Now(who)?.Life));

        // Nobody can win against heroes of the first level who were of the sixtieth.
        foreach (var won in new[] { true, false })
        {
            foreach (var who in fight.Fighters) BenchFight.Change(who.Hero, fight.IsLeft(who) == won ? 60 : 1, 1, 1, [1, 1, 1, 1]);
            fight.FightAgain();
            Assert.Equal(won, fight.Expected > 0);
            Assert.Equal(fight.Expected, fight.ToEnd());
        }
        fight.Dispose();
    }
}
