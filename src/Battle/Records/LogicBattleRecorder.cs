using System.Security.Cryptography;
using System.Text;

namespace Velmora.Game;

/// <summary>
/// Keeps what is needed to fight a battle again: how it began, its seed, and every decision that
/// follows from neither. In a replay it hands the decisions back at the same steps.
/// </summary>
public sealed partial class LogicBattleRecorder
{
    /// <summary>No honest battle needs more.</summary>
    const int mostRecords = 20000;
    const int skillTypes = 6;
    // Codes that no finished battle has, the two unlike each other: a battle that was cut off proves nothing.
    const int cutOff = int.MinValue, replayCutOff = int.MinValue + 1;

    readonly List<Record> records;
    readonly List<LogicBattleFighterStartInfo> left, right;
    LogicBattle? battle;
    int next;
    bool complained;

    // What the last recorded battle has left behind, until the next one ends.
    public static JsonValue? LastBattleVerifyParam { get; set; }
    /// <summary>The lives of each side at the end, in millionths of the full ones, in the order of the start fighters.</summary>
    public static int[]? LastBattleLeftLifeMillionPercents { get; set; }
    public static int[]? LastBattleRightLifeMillionPercents { get; set; }
    /// <summary>What the player's captain had left.</summary>
    public static int LastBattleLeftRage { get; private set; }

    public LogicBattleStartInfo StartInfo { get; }
    public IReadOnlyList<Record> Records => records;
    public int Seed { get; internal set; }
    /// <summary>Stars × 100000 and the difference of the remaining lives; 0 or less is lost.</summary>
    public int ResultCode { get; set; }
    /// <summary>What the last replay came to.</summary>
    public int ReplayResultCode { get; internal set; }
    /// <summary>Shown from the other side: whoever won has lost.</summary>
    public bool SwapReplay { get; set; }
    /// <summary>A script has changed the fight. No record tells of that, so this one proves nothing.</summary>
    public bool IsMeddledWith { get; set; }

    /// <summary>Records a battle that begins.</summary>
    public LogicBattleRecorder(LogicBattle battle) : this(battle.StartInfo, battle.RandSeed, []) => this.battle = battle;
    public LogicBattleRecorder(int sceneid, int dungeonid, IBattleActor[] leftActors, IBattleActor[] rightActors,
        int seed, List<Record> records)
        : this(sceneid, dungeonid, leftActors, rightActors, 0, 0, seed, records) { }
    public LogicBattleRecorder(int sceneid, int dungeonid, IBattleActor[] leftActors, IBattleActor[] rightActors, int leftCaptainId,
        int rightCaptainId, int seed, List<Record> records)
        : this(new(sceneid, dungeonid, leftActors, rightActors, leftCaptainId, rightCaptainId, true, 0, 0), seed, records) { }

    LogicBattleRecorder(LogicBattleStartInfo startInfo, int seed, List<Record> records) =>
        (StartInfo, Seed, this.records, left, right) = (startInfo, seed, records, startInfo.GetLeftStartFighters(),
            startInfo.GetRightStartFighters());

    /// <summary>[result, start information, seed, records]; fails and says why when this is no record of a battle.</summary>
    public LogicBattleRecorder(JsonValue json) : this(new(json[1], offline: true), json.Int(2), ReadRecords(json[3])) =>
        ResultCode = json.Int(0);

    /// <summary>None, and a message in the log, for what is no record of a battle.</summary>
    public static LogicBattleRecorder? Read(JsonValue json)
    {
        try { return new(json); }
        catch (JsonException problem) { Journal.Error($"A battle is refused: {problem.Message}"); }
        return null;
    }

    static List<Record> ReadRecords(JsonValue json)
    {
        if (json.IsNone) return [];
        if (json.Elements().Count > mostRecords)
            throw new JsonException($"{json.Path.TrimStart('.')}: {json.Count} records of one battle");
        return [.. json.Select(entry => new Record(entry))];
    }

    public JsonValue ToJson() => JsonValue.List(ResultCode, StartInfo.ToJson(true), Seed, GetRecordsJson());
    public JsonValue GetRecordsJson() => records.Count == 0 ? JsonValue.Null : RecordList();
    JsonValue RecordList() => JsonValue.ListOf(records.Select(record => record.ToJson()));

    /// <summary>What the server needs to fight the battle again: it knows the teams itself.</summary>
    public JsonValue ToVerifyParams() => JsonValue.List(Seed, ResultCode,
        JsonValue.List("version:" + LogicBattle.battle_version, "verifyteam", GenLeftTeamDataCode(),
            GenRightTeamDataCode(), RecordList()));

    public string GenLeftTeamDataCode() => TeamDataCode(StartInfo.GetLeftStartFighters());
    public string GenRightTeamDataCode() => TeamDataCode(StartInfo.GetRightStartFighters());
    public static string TeamDataCode(List<LogicBattleFighterStartInfo> team)
    {
        var text = new StringBuilder();
        foreach (var actor in team.Select(fighter => fighter.actor))
            text.Append(actor.ID).Append(actor.Life).Append(Whole(actor.Attack)).Append(Whole(actor.Defense))
                .Append(Whole(actor.MagicAttack)).Append(Whole(actor.MagicDefense));
        return Convert.ToHexStringLower(MD5.HashData(Encoding.ASCII.GetBytes(text.ToString())))[..5];

        static int Whole(float value) => LogicBattle.SafeToInt(value, 0.1f);
    }

    // A fighter is known by his place among the start fighters, the left side first.
    public int GetFighterIdx(Fighter fighter)
    {
        var side = fighter.TeamSide == 0 ? left : right;
        var place = side.FindIndex(start => start.actor == fighter.Actor);
        return place < 0 ? -1 : fighter.TeamSide == 0 ? place : left.Count + place;
    }
    public Fighter? GetFighterByIdx(int idx) =>
        idx < 0 || idx >= left.Count + right.Count ? null : FighterOf(idx < left.Count ? left[idx] : right[idx - left.Count]);
    Fighter? FighterOf(LogicBattleFighterStartInfo start) => battle?.FighterMgr.AllFighters.Find(fighter => fighter.Actor == start.actor);

    // Recording.
    void Add(RecordType type, object param) => records.Add(new(battle!, type, param));

    /// <returns>The wave's field, made of what the record keeps of it.</returns>
    internal LogicBattleField RecordFieldActive(BattleInfo wave, RecordParamFieldActive place)
    {
        place = new(battle!.BattleIdx, AsRecorded(place.mPosition), AsRecorded(place.mForward), AsRecorded(place.mSize));
        Add(RecordType.FieldActive, place);
        return FieldOf(wave, place);
    }
    LogicBattleField FieldOf(BattleInfo wave, RecordParamFieldActive place) =>
        new(battle!, wave, BattleMath.Grid(place.mPosition), BattleMath.GridDirection(place.mForward), BattleMath.Grid(place.mSize));

    internal void RecordFighterSpawn(Fighter fighter)
    {
        if (GetFighterIdx(fighter) is >= 0 and var idx)
            Add(RecordType.FighterSpawn, new RecordParamFighterSpawn(idx, fighter.Position, fighter.Forward));
    }
    internal void RecordFighterStartFighting(Fighter fighter)
    {
        if (GetFighterIdx(fighter) is >= 0 and var idx) Add(RecordType.FighterStartFighting, idx);
    }
    internal void RecordFighterSkill(Fighter fighter, int skillType)
    {
        if (GetFighterIdx(fighter) is >= 0 and var idx) Add(RecordType.FighterSkill, new RecordParamFighterSkill(idx, skillType));
    }

    internal void RecordBattleEnd()
    {
        (ResultCode, var lives) = Result();
        KeepLives();
        Add(RecordType.BattleEnd, lives);
        if (StartInfo.dungeonItem is { CheckLevel: >= 2 }) LastBattleVerifyParam = IsMeddledWith ? null : ToVerifyParams();
    }

    /// <summary>What both sides have left now, also when the player gives up.</summary>
    public void KeepLives()
    {
        LastBattleLeftLifeMillionPercents = Shares(left);
        LastBattleRightLifeMillionPercents = Shares(right);
        LastBattleLeftRage = battle!.FighterMgr.LeftCaptain is { IsAlive: true } captain ? captain.Rage : 0;

        int[] Shares(List<LogicBattleFighterStartInfo> side) => [.. side.Select(
            start => FighterOf(start) is { MaxLife: > 0 } fighter ? (int)((double)Left(fighter, start) * 1000000 / fighter.MaxLife) : 0)];
        // Whoever hasn't come yet still has what he brings.
        static int Left(Fighter fighter, LogicBattleFighterStartInfo start) =>
            fighter.IsSpawned ? fighter.Life : start.startLife < 0 ? fighter.MaxLife : start.startLife;
    }

    (int Code, int[] Lives) Result()
    {
        int[] lives = [.. left.Concat(right).Select(start => FighterOf(start)?.Life ?? 0)];
        var difference = lives.Take(left.Count).Sum(life => (long)life) - lives.Skip(left.Count).Sum(life => (long)life);
        var code = battle!.BattleScore * 100000 + (int)(difference % 100000);
        // A lost battle must not look like a won one.
        return (code > 0 && battle.BattleScore <= 0 ? code - 100000 : code, lives);
    }

    /// <summary>The battle found no end. It counts as lost, and as a check it has failed.</summary>
    internal void RecordCut()
    {
        if (battle is { IsPlayRecord: true }) { ReplayResultCode = replayCutOff; return; }
        ResultCode = cutOff;
        LastBattleVerifyParam = null;
    }
}
