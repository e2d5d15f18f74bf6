using System.Numerics;
using static Velmora.Game.BattleMath;

namespace Velmora.Game;

/// <summary>The map of one battle: its waves one after the other, each with its field and the places from which fighters come.</summary>
public sealed partial class LogicBattleScene : IDisposable
{
    /// <summary>In seconds, for maps that give none.</summary>
    public const float default_max_time = 10800;

    readonly BattleInfo[] waves;
    readonly List<LogicSpawnPoint> spawnPoints = [];
    /// <summary>Those that somebody has asked for. They remember through all waves which of their places comes next.</summary>
    readonly List<LogicSpawnPoint> calledPoints = [];
    BattleTriggers triggers = BattleTriggers.None;
    bool startedLoad;

    public LogicBattleScene(LogicBattle battle)
    {
        Battle = battle;
        var map = IBattleGame.Instance.Map(battle.DungeonId);
        if (map is null) Journal.Error($"invalid dungeion id {battle.DungeonId}");
        (HasMap, MapData) = (map is not null, map ?? new());
        waves = MapData.battles ?? [];
        Reset();
    }

    public LogicBattle Battle { get; }
    /// <summary>Where no map tells of a fight there is none: it counts as lost.</summary>
    public bool HasMap { get; }
    public BattleMap MapData { get; }
    public GameMode GameMode => MapData.gameMode;
    public string SceneName => MapData.levelname;
    public string TriggerName => MapData.triggername;
    public bool DisableAbort => MapData.disableAbort;
    public bool IsDisposed { get; private set; }

    public int CurrentBattleIdx { get; private set; }
    public int BattleCount => waves.Length;
    public BattleInfo? CurrentBattleInfo { get; private set; }
    public LogicBattleField? CurrentBattleField { get; private set; }
    public bool HasNextBattle => CurrentBattleIdx + 1 < waves.Length;
    public AutoInterludeInfo? Interlude => CurrentBattleInfo?.interlude;
    public AutoInterludeInfo? NextInterlude => HasNextBattle ? waves[CurrentBattleIdx + 1].interlude : null;
    /// <summary>Along this the left side runs into the present field.</summary>
    public MovePath? CurrentInterludeMovePath { get; private set; }
    public MovePath? GetMovePath(int id) => Array.Find(triggers.Paths, path => path.id == id);
    /// <summary>Somebody will introduce himself before he fights.</summary>
    public bool CheckWillShowBossIntro() => !Battle.HasPassed && Battle.Dungeon is { ShowEnemyBossIntro.Count: > 0 };
    public SceneTrigger[] SceneTriggers => triggers.Triggers;

    /// <summary>The seconds fought in earlier waves.</summary>
    public float TotalBattleTimeBefore { get; private set; }
    public float TotalBattleTime => TotalBattleTimeBefore + (CurrentBattleField?.FightingTime ?? 0);
    /// <summary>The limit for all waves together. Whoever escapes gains time with each wave.</summary>
    public float MaxTotalTime { get; private set; }

    /// <summary>Back to the time before the first wave.</summary>
    internal void Reset()
    {
        (CurrentBattleIdx, CurrentBattleInfo, CurrentBattleField, CurrentInterludeMovePath) = (-1, null, null, null);
        (TotalBattleTimeBefore, MaxTotalTime) = (0, MapData.maxTime > 0 ? MapData.maxTime : default_max_time);
        spawnPoints.Clear();
        calledPoints.Clear();
        triggers = triggers.Copy();
    }

    internal void StartLoad()
    {
        if (startedLoad) return;
        startedLoad = true;
        var map = IBattleGame.Instance.Triggers(TriggerName);
        // A record says where and when people come, but not how long they run.
        triggers = (Battle.IsPlayRecord ? BattleTriggers.None with { Paths = map.Paths } : map).Copy();
        Battle.Listener?.StartLoad(Battle);
    }
    public bool IsLoaded => startedLoad && Battle.Listener is not { IsLoading: true };

    /// <returns>False when there was no further wave.</returns>
    public bool NextBattle()
    {
        TotalBattleTimeBefore = TotalBattleTime;
        if (CurrentBattleInfo is { } left && GameMode == GameMode.GameMode_Escape) MaxTotalTime += left.maxTime;
        CurrentBattleField = null;
        CurrentBattleIdx++;
        spawnPoints.Clear();
        if (CurrentBattleIdx >= waves.Length)
        {
            CurrentBattleInfo = null;
            return false;
        }
        var wave = CurrentBattleInfo = waves[CurrentBattleIdx];
        Battle.Listener?.ChooseCamera(wave);
        CurrentBattleField = Battle.IsPlayRecord ? Battle.Recorder.CreateNextField(wave) : CreateBattleField(wave);
        ResetSpawnPoints(wave, CurrentBattleField);
        CurrentInterludeMovePath = wave.interlude is { type: AutoInterludeType.AutoInterlude_RunToNextField } run
            ? GetMovePath(run.GetN("path")) : null;
        return true;
    }

    LogicBattleField CreateBattleField(BattleInfo wave)
    {
        if (Battle.GivenFields is not { } given || !given.TryDequeue(out var place))
        {
            var (position, forward, size) = Battle.Listener?.ForcedField is { } forced ? (forced.Position, forced.Forward, forced.Size)
                : Array.Find(triggers.Fields, field => field.id == wave.fieldid) is { } field
                    ? (LogicBattleField.GetLimitedPostion(field.Position, field.Size), field.Forward,
                        LogicBattleField.GetLimitedSize(field.Size))
                    : (Vector3.Zero, Ahead, LogicBattleField.default_size);
            place = new(CurrentBattleIdx, Grid(position), GridDirection(forward), Grid(size));
        }
        // The field is made of what the record keeps of it, so that a replay stands on the same one.
        return Battle.Recorder.RecordFieldActive(wave, place);
    }

    void ResetSpawnPoints(BattleInfo wave, LogicBattleField field)
    {
        foreach (var spawn in triggers.Spawns)
            if (spawn.id == (spawn.spawnTeam == SpawnTeam.SpawnTeam_Left ? wave.left_spawnid : wave.right_spawnid))
                spawnPoints.Add(new(Battle, spawn));
        for (var side = 0; side < 2; side++)
            if (!spawnPoints.Exists(point => point.TeamSide == side)) spawnPoints.Add(new(field, side));
    }

    /// <summary>A place of the map from which a side comes, whether or not this wave uses it.</summary>
    public LogicSpawnPoint? GetSpawnPoint(SpawnTeam team, int id)
    {
        if (Array.Find(triggers.Spawns, place => place.spawnTeam == team && place.id == id) is not { } place) return null;
        if (calledPoints.Find(point => point.Place == place) is { } known) return known;
        calledPoints.Add(new(Battle, place) { Enabled = false });
        return calledPoints[^1];
    }
    public void ResetTeamSpawnPoints(SpawnTeam team)
    {
        foreach (var point in spawnPoints.Concat(calledPoints)) if (point.TeamSide == (int)team) point.ResetSpawnPoint();
    }

    internal void UpdateSpawnPoints(float deltaTime)
    {
        if (Battle.IsPlayRecord) { Battle.Recorder.ProcessFrameRecord(LogicBattleRecorder.RecordType.FighterSpawn, null); return; }
        for (var i = spawnPoints.Count - 1; i >= 0 && !IsDisposed; i--)
        {
            var point = spawnPoints[i];
            point.Update(deltaTime);
            if (!point.Enabled) spawnPoints.Remove(point);
        }
        for (var i = 0; i < calledPoints.Count && !IsDisposed; i++) calledPoints[i].Update(deltaTime);
    }

    internal void SetSpawnedFighterPosition()
    {
        for (var i = spawnPoints.Count - 1; i >= 0; i--) spawnPoints[i].SetSpawnedFighterPosition();
    }

    /// <summary>Offers every living fighter to every trigger, until one of them has ended the battle.</summary>
    internal void UpdateTriggers()
    {
        var fighters = Battle.FighterMgr.Fighters;
        foreach (var trigger in SceneTriggers)
            for (var i = 0; i < fighters.Count && !IsDisposed; i++) trigger.TryTriggerFighter(fighters[i]);
    }

    /// <summary>Fighters on their way along paths.</summary>
    internal void UpdatePaths(float deltaTime) { foreach (var path in triggers.Paths) path.Update(deltaTime); }

    public void Dispose()
    {
        IsDisposed = true;
        (CurrentBattleInfo, CurrentBattleField, CurrentInterludeMovePath) = (null, null, null);
        spawnPoints.Clear();
    }
}
