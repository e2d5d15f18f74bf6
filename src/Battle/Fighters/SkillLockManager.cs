namespace Velmora.Game;

/// <summary>
/// Short locks on kinds of skills, for a side or for everybody, so that two do not start theirs at the same moment.
/// </summary>
public sealed class SkillLockManager
{
    public const int levels = 4;
    const int everybody = 2;

    /// <summary>What a skill locks when it starts.</summary>
    /// <param name="lockType">0 for the own side, otherwise everybody.</param>
    public readonly record struct SkillMutexLockData(int lockType, int lockLevel, float lockTime);

    readonly float[][] times = [new float[levels], new float[levels], new float[levels]];

    public float[] LeftTeamLocks => times[0];
    public float[] RightTeamLocks => times[1];
    public float[] AllTeamLocks => times[everybody];

    public static int GetLockLevelBySkillType(int skillType) => skillType switch { < 2 => 0, < 4 => 1, 4 => 2, _ => 3 };

    internal void Lock(int team, SkillMutexLockData[] locks)
    {
        foreach (var entry in locks) LockLevel(entry.lockLevel, entry.lockType != 0 ? everybody : team, entry.lockTime);
    }
    /// <param name="type">0 left, 1 right, otherwise everybody.</param>
    internal void LockLevel(int level, int type, float time)
    {
        var locks = times[type is 0 or 1 ? type : everybody];
        locks[level] = MathF.Max(locks[level], time);
    }

    public bool IsLocked(int team, int skillType) =>
        GetLockLevelBySkillType(skillType) is var level && (AllTeamLocks[level] > 0 || times[team == 0 ? 0 : 1][level] > 0);
    internal void ForceUnlock(int team, int skillType)
    {
        var level = GetLockLevelBySkillType(skillType);
        AllTeamLocks[level] = MathF.Min(AllTeamLocks[level], 0);
        var own = times[team == 0 ? 0 : 1];
        own[level] = MathF.Min(own[level], 0);
    }

    public void Update(float deltaTime)
    {
        foreach (var locks in times) for (var level = 0; level < levels; level++) locks[level] -= deltaTime;
    }
    internal void Reset() { foreach (var locks in times) Array.Clear(locks); }
}
