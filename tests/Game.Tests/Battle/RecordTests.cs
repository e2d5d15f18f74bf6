/*
 * Checks that start information and battle records survive the way to JSON and back, and that
 * damaged ones are refused or still played to an end. A battle is simulated from a fixed seed,
 * written as text, read into a new recorder and replayed. The refusal tests parse that text anew
 * for each case, damage one spot and hand it to LogicBattleRecorder.Read, while Said gathers what
 * the log says meanwhile.
 */
using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

/// <summary>Start information and records, as they travel.</summary>
public sealed class RecordTests : TestGame
{
    public RecordTests() => RandomBattles.Prepare();

    [Fact]
    public void LivesAndCaptainsFindTheirFighters()
    {
        IBattleActor[] two = [.. RandomBattles.FiveAgainstFive(1).overrideLeftFighters!.Take(2).Select(fighter => fighter.actor)];
        // The captain is found by ID, here the second fighter. The life list [5] is one entry
        // short, so that fighter gets -1.
        var info = new LogicBattleStartInfo(7, 100, two, [], two[1].ID, 0, [5], null, offline: true);
        Assert.Equal([(false, 5), (true, -1)], info.GetLeftStartFighters().Select(fighter => (fighter.isCaptain, fighter.startLife)));
        // Three values for two fighters do not match, so the whole list is ignored and the 5 from
        // before stays.
        info.InitStartLifeByMillionPercent([500000, -1, 3], null);
        Assert.Equal(5, info.GetLeftStartFighters()[0].startLife);
        // With one value for each fighter they count: 500000 of a million is half the life,
        // rounded, and -1 stays -1.
        info.InitStartLifeByMillionPercent([500000, -1], null);
        Assert.Equal([(int)Math.Round(two[0].Life / 2f), -1], info.GetLeftStartFighters().Select(fighter => fighter.startLife));

        // An empty side comes back as an empty side, not as the player's own line-up.
        info.overrideRightFighters = [];
        var back = new LogicBattleStartInfo(JsonText.Read(info.ToJson(true).ToString()), offline: true);
        Assert.Equal((info.ToJson(true).ToString(), 0, 1, 100),
            (back.ToJson(false).ToString(), back.overrideRightFighters!.Count, back.DungeonType, back.DungeonId));
    }

    [Fact]
    public void ARecordComesBackAsItWentOut()
    {
        var record = LogicBattleSimulator.SimulateBattle(RandomBattles.Make(5), 77);
        var text = record.ToJson().ToString();
        var back = new LogicBattleRecorder(JsonText.Read(text));
        Assert.Equal(text, back.ToJson().ToString());
        // The field comes first, stamped with the wave alone: a shown battle has loaded for longer, and its record is the same.
        Assert.StartsWith("[[0,0,0,4,[0,", record.GetRecordsJson().ToString());
        // The same seed must lead the replay to the same result code. LastBattleVerifyParam is
        // static and is read after the replay.
        Assert.Equal((77, record.ResultCode), (back.Seed, LogicBattleSimulator.ReplayBattle(back)));
        Assert.Equal($"[77,{record.ResultCode},[\"version:1.01\",\"verifyteam\",\"{record.GenLeftTeamDataCode()}\",\"{record.GenRightTeamDataCode()}\",{record.GetRecordsJson()}]]",
            LogicBattleRecorder.LastBattleVerifyParam!.ToString());
    }

    [Fact]
    public void WhatIsNoRecordIsRefusedWithAMessage()
    {
        using var log = new Said();
        var whole = LogicBattleSimulator.SimulateBattle(RandomBattles.FiveAgainstFive(3), 1).ToJson().ToString();
        // Each case parses the text again, so one change cannot leak into the next.
        JsonValue With(Action<JsonValue> change)
        {
            var json = JsonText.Read(whole);
            change(json);
            return json;
        }
        JsonValue Endless(JsonValue entry, int count) => JsonValue.ListOf(Enumerable.Repeat(entry, count));
        // Said keeps the lines of all cases, so a new case needs a piece of text that no earlier
        // message holds.
        foreach (var (bad, says) in new (JsonValue, string)[]
        {
            (JsonValue.Null, ""), ([], ""), ("battle", ""),
            (With(json => json[1][2] = JsonValue.Null), "[1][2]"),
            (With(json => json[1][2][0][0][0] = 4711), "4711"),
            (With(json => json[1][2] = Endless(json[1][2][0], 1000)), "1000 fighters"),
            (With(json => json[3] = Endless(json[3][0], 100_000)), "100000 records"),
            (With(json => json[3][0][3] = 99), "99"),
            (With(json => json[3] = [[0, 10, 1, 2, [0, 17]]]), "17"),
        })
        {
            Assert.Null(LogicBattleRecorder.Read(bad));
            Assert.Contains(says, log.Text);
        }
    }

    /// <summary>One value after the other is exchanged for something else. Whatever can still be read must also come to an end.</summary>
    [Fact]
    public void NoDamagedRecordBreaksABattle()
    {
        using var log = new Said();
        // A fixed seed, so that each run damages the same places.
        var chance = new BattleRandom(11);
        var whole = LogicBattleSimulator.SimulateBattle(RandomBattles.FiveAgainstFive(3), 1).ToJson().ToString();
        JsonValue[] others = [JsonValue.Null, -1, 0, 7, int.MaxValue, long.MaxValue, 1e300, "x", true, [], new JsonValue()];
        var replayed = 0;
        for (var round = 0; round < 300; round++)
        {
            var json = JsonText.Read(whole);
            var at = json;
            int place;
            // Walks down from the root: a random place at each level, and on into a filled list
            // six times out of seven. When it stops, place still belongs to at, so exactly that
            // value is exchanged.
            while (at[place = chance.NextInt(0, at.Count - 1)] is { Kind: JsonKind.List, Count: > 0 } inner
                && chance.NextInt(0, 6) > 0) at = inner;
            at[place] = others[chance.NextInt(0, others.Length - 1)].Copy();
            if (LogicBattleRecorder.Read(json) is not { } record) continue;
            LogicBattleSimulator.ReplayBattle(record);
            replayed++;
        }
        Assert.Empty(log.Exceptions);
        // Both ways must be travelled: of 300 damaged records at least 30 are still replayed, and
        // at least 30 are refused.
        Assert.InRange(replayed, 30, 270);
    }
}
