using System.Collections;
using System.Diagnostics;

namespace Velmora.Game;

/// <summary>How somebody has fared in the fights of a round.</summary>
/// <param name="Margin">What his side had left of its life, less what the others had, from -1 to 1.</param>
public readonly record struct Standing(int Hero, int Fights, int Won, float Margin)
{
    public float Share => Fights == 0 ? 0 : (float)Won / Fights;
}

/// <summary>
/// Fights by the thousand between line-ups that are always the same, so that two rounds differ only by what has been changed between them.
/// They run on all cores while the game goes on.
/// </summary>
public sealed class Rounds
{
    const int anybody = 50, fightsOfEach = 40, usual = 20, companions = 4;

    public readonly record struct Pair(int Left, int Right, int Seed);
    /// <param name="Left">What is left of a side's life, from 0 to 1.</param>
    public readonly record struct Outcome(bool Won, float Left, float Right);

    readonly List<JsonValue> teams = [];
    readonly List<Pair> pairs = [];
    /// <summary>The last table is kept here across runs, since whoever changes the content starts the game again.</summary>
    readonly Stored<string> last;
    /// <summary>The first line-ups are only there to be fought, and only who leads the others is looked at.</summary>
    int opponents;

    Rounds(string name)
    {
        last = new($"rounds_{name}", "");
        if (JsonText.TryRead(last.Value, out var rows))
            Table = [.. rows.Select(row => new Standing(row.Int(0), row.Int(1), row.Int(2), row.Float(3)))];
    }

    public int Count => pairs.Count;
    public Standing[] Table { get; private set; } = [];
    /// <summary>The round before, when there was one.</summary>
    public Standing[] Before { get; private set; } = [];
    /// <summary>Of the last round, without the drawing.</summary>
    public TimeSpan Took { get; private set; }
    /// <summary>Why the last round has come to nothing.</summary>
    public string? Problem { get; private set; }

    /// <summary>A thousand fights of fifty random line-ups.</summary>
    public static Rounds Thousand()
    {
        var rounds = new Rounds("thousand");
        for (var team = 0; team < anybody; team++)
            for (var next = 1; next <= fightsOfEach / 2; next++)
                rounds.pairs.Add(new(team, (team + next) % anybody, team * anybody + next));
        return rounds;
    }

    /// <summary>Each hero with four companions against twenty usual line-ups.</summary>
    public static Rounds AgainstTwenty()
    {
        var rounds = new Rounds("twenty") { opponents = usual };
        for (var hero = 0; hero < SimulateRandomCfg.Instance.RoleIds.Length; hero++)
            for (var other = 0; other < usual; other++) rounds.pairs.Add(new(usual + hero, other, other + 1));
        return rounds;
    }

    /// <summary>Draws one more line-up.</summary>
    /// <returns>False when all are there.</returns>
    public bool Prepare()
    {
        var (place, heroes) = (teams.Count, SimulateRandomCfg.Instance.RoleIds);
        if (place == (opponents > 0 ? opponents + heroes.Length : anybody)) return false;
        var leads = opponents > 0 && place >= opponents;
        using var team = leads ? Led(heroes[place - opponents]) : new SimulateRandomProcess(place + 1).RandomTeam();
        teams.Add(team.ToTeamData());
        return true;
    }

    static SimulateTeamInfo Led(int hero)
    {
        int[] others = [.. SimulateRandomCfg.Instance.RoleIds.Distinct().Where(id => id != hero).Take(companions)];
        return new SimulateRandomProcess(1).RandomTeam([hero, .. others]);
    }

    /// <summary>Draws what is missing, fights, and fills the table; the game goes on meanwhile.</summary>
    public IEnumerator Fight()
    {
        while (Prepare()) yield return null;
        // Maps are read when they are first asked for, and by one alone.
        _ = DataMgr.Instance.GetAllMaps();
        var start = Stopwatch.GetTimestamp();
        var fighting = Task.Run(() => FightAll(teams, pairs, SimulateRandomCfg.Instance.SceneId, SimulateRandomCfg.Instance.DungeonId));
        while (!fighting.IsCompleted) yield return null;
        Took = Stopwatch.GetElapsedTime(start);
        Problem = fighting.Exception?.GetBaseException().Message;
        if (Problem is not null) yield break;
        Tally(fighting.Result);
    }

    void Tally(Outcome[] outcomes)
    {
        var sums = new Dictionary<int, Standing>();
        foreach (var (pair, end) in pairs.Zip(outcomes))
        {
            Add(pair.Left, end.Won, end.Left - end.Right);
            Add(pair.Right, !end.Won, end.Right - end.Left);
        }
        Before = Table;
        Table = [.. sums.Values.Select(sum => sum with { Margin = sum.Margin / sum.Fights })];
        last.Value = JsonValue.ListOf(Table.Select(row => JsonValue.List(row.Hero, row.Fights, row.Won, row.Margin))).ToString();

        void Add(int team, bool won, float margin)
        {
            if (team < opponents) return;
            foreach (var hero in teams[team][0].Take(opponents > 0 ? 1 : int.MaxValue).Select(hero => hero.Int(0)))
            {
                var sum = sums.GetValueOrDefault(hero, new(hero, 0, 0, 0));
                sums[hero] = new(hero, sum.Fights + 1, sum.Won + (won ? 1 : 0), sum.Margin + margin);
            }
        }
    }

    /// <summary>On all cores. Each has line-ups of its own, since a hero fights in one battle at a time.</summary>
    public static Outcome[] FightAll(IReadOnlyList<JsonValue> teams, IReadOnlyList<Pair> pairs, int scene, int stage)
    {
        var (outcomes, next) = (new Outcome[pairs.Count], -1);
        Parallel.For(0, Math.Min(Environment.ProcessorCount, pairs.Count), _ =>
        {
            var own = new SimulateTeamInfo?[teams.Count];
            while (Interlocked.Increment(ref next) is var i && i < pairs.Count)
            {
                var (left, right, seed) = pairs[i];
                outcomes[i] = Fight(own[left] ??= Read(teams[left]), own[right] ??= Read(teams[right]), seed);
            }
        });
        return outcomes;

        static SimulateTeamInfo Read(JsonValue team) =>
            new() { actors = BattleShareData.ParseTeamData(team, out var captain), captainId = captain };
        Outcome Fight(SimulateTeamInfo left, SimulateTeamInfo right, int seed)
        {
            var record = LogicBattleSimulator.SimulateBattle(left.Against(right, scene, stage), seed);
            var lives = record.Records is [.., { mParams: int[] end }] ? end : [];
            return new(record.ResultCode > 0, Left(lives.Take(left.actors.Length), left), Left(lives.Skip(left.actors.Length), right));
        }
        static float Left(IEnumerable<int> lives, SimulateTeamInfo team) =>
            Math.Clamp((float)(lives.Sum(life => (double)life) / team.actors.Sum(hero => (double)hero.Life)), 0, 1);
    }
}
