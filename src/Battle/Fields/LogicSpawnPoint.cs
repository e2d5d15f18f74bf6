using System.Numerics;

namespace Velmora.Game;

/// <summary>Brings the fighters of one side onto the field of a wave, in turn to each of its places.</summary>
public sealed class LogicSpawnPoint
{
    readonly LogicBattle battle;
    readonly (Vector3 Position, Vector3 Forward)[] places;
    readonly int maxAliveNum;
    readonly float spawnInterval;
    float untilNext;
    int nextPlace, called;

    public LogicSpawnPoint(LogicBattle battle, SpawnPoint sp) =>
        (this.battle, Place, places, TeamSide, maxAliveNum, spawnInterval) =
            (battle, sp, sp.Places, (int)sp.spawnTeam, sp.maxAliveNum, sp.spawnInterval);

    /// <summary>Five places just outside the side's end of the field.</summary>
    public LogicSpawnPoint(LogicBattleField bf, int teamSide)
    {
        (battle, TeamSide) = (bf.Battle, teamSide);
        // The right side mirrors the left one.
        Vector3 ahead = teamSide == 0 ? bf.Forward : -bf.Forward, across = teamSide == 0 ? bf.Right : -bf.Right;
        places = new (Vector3, Vector3)[5];
        for (var k = 0; k < places.Length; k++)
        {
            var back = 0.5f * bf.Size.Z + 0.7f * ((k + 1) / 2);
            var aside = (k % 2 == 0 ? 0.7f : -0.7f) * (k / 2);
            places[k] = (bf.FloorCenter - ahead * back + across * aside, ahead);
        }
    }

    /// <summary>What the map says of it; nothing of the usual places.</summary>
    public SpawnPoint? Place { get; }
    public int TeamSide { get; }
    /// <summary>Somebody may still come.</summary>
    public bool Enabled { get; internal set; } = true;

    /// <summary>Calls those of a wave before it is their turn. They come with the next step, as a replay will have it.</summary>
    public void AddWaveAndEnable(int wave, bool enabled) => (called, untilNext, Enabled) = (Math.Max(called, wave), 0, enabled);
    /// <summary>Nobody comes here until a wave is called again.</summary>
    internal void ResetSpawnPoint() => (called, untilNext, Enabled) = (0, 0, false);

    public void Update(float deltaTime)
    {
        if (!Enabled) return;
        untilNext -= deltaTime;
        while (untilNext <= 0)
        {
            untilNext = spawnInterval;
            if (!SpawnOne()) break;
        }
    }

    internal bool SpawnOne()
    {
        var fighters = battle.FighterMgr;
        if (maxAliveNum > 0 && (TeamSide == 0 ? fighters.LeftGroup : fighters.RightGroup).Count >= maxAliveNum) return false;
        var wave = Math.Max(battle.Wave, called);
        // Who belongs to a later wave doesn't hold up those behind him.
        if (fighters.AllFighters.Find(fighter =>
            fighter.TeamSide == TeamSide && !fighter.IsSpawned && !fighter.IsDisposed && fighter.Wave <= wave) is not { } next)
            return Enabled = false;
        var (position, forward) = NextPlace();
        next.Spawn(LogicBattleRecorder.AsRecorded(position), forward);
        return true;
    }

    /// <summary>Lines up those who have come through earlier waves.</summary>
    internal void SetSpawnedFighterPosition()
    {
        var all = battle.FighterMgr.AllFighters;
        for (var i = 0; i < all.Count; i++)
        {
            if (all[i].TeamSide != TeamSide || !all[i].IsSpawned || all[i].IsDisposed) continue;
            var (position, forward) = NextPlace();
            all[i].SetPosition(position);
            all[i].LookForward(forward, Vector3.Zero);
        }
    }

    (Vector3, Vector3) NextPlace()
    {
        var place = places[nextPlace];
        nextPlace = (nextPlace + 1) % places.Length;
        return place;
    }
}
