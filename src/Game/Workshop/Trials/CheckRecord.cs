namespace Velmora.Game;

/// <summary>
/// A fight that somebody has reported, with what he says came of it. It is read in each form in which fights are told:
/// [_, scene, stage, left, right, seed, decisions, result, user, user, left lives, right lives], where all from the result on may be
/// missing, the same below "check_battle", or as battles write themselves: [result, how it began, seed, decisions].
/// </summary>
/// <param name="Version">Of the rules by which it was fought; empty when it doesn't say.</param>
/// <param name="Codes">Of both sides.</param>
public sealed record CheckRecord(
    LogicBattleRecorder Recorder, string Version, (string Left, string Right)? Codes, int Expected, (int, int) User)
{
    const string version = "version:", codes = "verifyteam";
    const int own = 4, shortest = 7, left = 10, right = 11;

    /// <summary>It may go another way than it did there.</summary>
    public bool IsForeign => Version.Length > 0 && Version != LogicBattle.battle_version;

    /// <summary>Fails, and names the place, when this is no whole record.</summary>
    public static CheckRecord Read(JsonValue json)
    {
        if (json["check_battle"] is { IsNone: false } inner) json = inner;
        var count = json.Elements().Count;
        if (count == own) return Checked(new(new(json), "", null, json.Int(0), default));
        if (count < shortest) throw new JsonException($"this is no record of a fight: it has {count} parts");
        var ours = BattleShareData.ParseTeamData(json[3], out var captain, out var force);
        var theirs = BattleShareData.ParseTeamData(json[4], out var other, out var otherForce);
        var (name, sides, decisions) = Decisions(json[6]);
        var records = BattleShareData.ParseRecordData(decisions);
        var recorder = new LogicBattleRecorder(json.Int(1), json.Int(2), ours, theirs, captain, other, json.Int(5), records);
        recorder.StartInfo.InitStartLifeByMillionPercent(Lives(json[left]), Lives(json[right]));
        (recorder.StartInfo.leftForce, recorder.StartInfo.rightForce) = (force, otherForce);
        recorder.ResultCode = json.Int(7, 0);
        return Checked(new(recorder, name, sides, recorder.ResultCode, (json.Int(8, 0), json.Int(9, 0))));
    }

    static CheckRecord Checked(CheckRecord record)
    {
        var start = record.Recorder.StartInfo;
        if (start.DungeonId == 0) throw new JsonException("no stage has the number that the record names");
        // Without its own heroes it would be fought with those of whoever reads it.
        if (start.overrideLeftFighters is not { Count: > 0 }) throw new JsonException("nobody stands on the left side");
        if (start.GetRightStartFighters().Count == 0) throw new JsonException("nobody stands on the right side");
        return record;
    }

    static int[]? Lives(JsonValue json) => json.IsNone ? null : [.. json.Elements().Select(life => life.Int())];

    static (string Version, (string, string)? Codes, JsonValue Decisions) Decisions(JsonValue json)
    {
        if (json[0] is not { Kind: JsonKind.Text } first) return ("", null, json);
        if (first.Text() == codes) return ("", (json.Text(1), json.Text(2)), json[3]);
        if (!first.Text().StartsWith(version)) return ("", null, json);
        var name = first.Text()[version.Length..];
        var hasCodes = json[1] is { Kind: JsonKind.Text } next && next.Text() == codes;
        return hasCodes ? (name, (json.Text(2), json.Text(3)), json[4]) : (name, null, json[1]);
    }
}
