namespace Velmora.Game;

/// <summary>A fight on the bench. It is gone through step by step in both directions, told in words, changed, and fought anew.</summary>
public sealed class BenchFight
{
    const int longest = 5401;

    readonly List<string> told = [];
    LogicBattle? battle;

    public BenchFight(CheckRecord record)
    {
        (Record, Expected) = (record.Recorder, record.Expected);
        if (record.Codes is { } codes) SameTeams = BattleShareData.CheckTeamCode(Record.StartInfo, codes.Left, codes.Right);
        GoTo(0);
    }

    public LogicBattleRecorder Record { get; private set; }
    /// <summary>What is said to have come of it.</summary>
    public int Expected { get; private set; }
    /// <summary>False when heroes are worth something else here than where it was fought.</summary>
    public bool SameTeams { get; } = true;
    public IReadOnlyList<string> Told => told;
    public int Frame => battle?.FrameCount ?? 0;
    public bool IsOver =>
        battle is not { CurrentState: not (LogicBattleStateType.End or LogicBattleStateType.None), FrameCount: < longest };

    /// <summary>The left side first.</summary>
    public LogicBattleFighterStartInfo[] Fighters =>
        [.. Record.StartInfo.GetLeftStartFighters(), .. Record.StartInfo.GetRightStartFighters()];
    public bool IsLeft(LogicBattleFighterStartInfo who) => Record.StartInfo.GetLeftStartFighters().Contains(who);
    /// <summary>None before he has come.</summary>
    public Fighter? Now(LogicBattleFighterStartInfo who) =>
        battle?.FighterMgr?.AllFighters.Find(fighter => fighter.Actor == who.actor && fighter.IsSpawned);

    /// <summary>To a step, counted from the start; before the present one it begins anew.</summary>
    public void GoTo(int frame)
    {
        if (battle is null || frame < Frame)
        {
            battle?.Clear();
            told.Clear();
            var teller = new Teller(told.Add);
            teller.Battle = battle = new(Record, teller);
            battle.Start(0);
        }
        while (!IsOver && Frame < frame) battle.Update(LogicBattle.fixed_delta_time);
    }

    /// <returns>What its end is here.</returns>
    public int ToEnd()
    {
        GoTo(longest);
        return Record.ReplayResultCode;
    }

    /// <summary>The same people with the same chance, and everybody decides again.</summary>
    public void FightAgain()
    {
        battle?.Clear();
        battle = null;
        Record = LogicBattleSimulator.SimulateBattle(Record.StartInfo, Record.Seed);
        Expected = Record.ResultCode;
        GoTo(0);
    }

    /// <summary>What is told of the record holds no longer after this: it has to be fought again.</summary>
    /// <param name="skills">In the order of the pages.</param>
    public static void Change(PlayerActor hero, int level, int star, int quality, int[] skills)
    {
        if (hero.IsNpc) { hero.SetAttributeNPC(level, star, quality, skills); return; }
        (hero.Level, hero.Star, hero.Quality) = (level, star, quality);
        foreach (var (seq, wanted) in skills.Index())
            if (hero.SkillInSeq.ElementAtOrDefault(seq) is { } skill) skill.Level = wanted;
        hero.EquipmentNew?.RefreshAttr(true);
    }

    /// <summary>As <see cref="CheckRecord"/> reads it.</summary>
    public JsonValue ToJson() => Record.ToJson();

    public void Dispose() => battle?.Clear();
}
