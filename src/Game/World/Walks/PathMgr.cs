using System.Numerics;

namespace Velmora.Game;

/// <summary>The paths on which somebody may walk: the player's own captain has others than those who pass by.</summary>
public sealed class PathMgr : Component
{
    const float hurry = 1.2f, near = 1;

    readonly List<PathBezier> pathList = [];

    public required bool isMine { get; init; }
    /// <summary>Where walkers come from.</summary>
    public Vector3 born { get; set; }
    public int PathNum => pathList.Count;

    protected override void OnCreated() { if (isMine) PathUtils.s_MinePathMgr = this; else PathUtils.s_OtherPathMgr = this; }
    protected override void OnDestroyed()
    {
        if (PathUtils.s_MinePathMgr == this) PathUtils.s_MinePathMgr = null;
        if (PathUtils.s_OtherPathMgr == this) PathUtils.s_OtherPathMgr = null;
    }

    public void AddPath(PathBezier path)
    {
        if (isMine) path.PathTime /= hurry;
        path.pathMgr = this;
        pathList.Add(path);
    }
    public void DeletePath(PathBezier path) => pathList.Remove(path);

    public PathBezier? RandPath() => Any(pathList);
    // The last one is kept for those who ask for it by its ends.
    static T? Any<T>(List<T> all) => all.Count == 0 ? default : all[RandUtils.Rand(0, Math.Max(all.Count - 1, 1))];

    static bool Near(Vector3 one, Vector3 other) => Vector3.Distance(one, other) < near;

    /// <summary>The first path that joins two points.</summary>
    /// <param name="reverse">It has to be walked from its end to its start.</param>
    public PathBezier? RandPath(Vector3 from, Vector3 to, out bool reverse)
    {
        reverse = false;
        foreach (var path in pathList)
        {
            if (Near(path.StartPos, from) && Near(path.EndPos, to)) return path;
            if (Near(path.StartPos, to) && Near(path.EndPos, from)) { reverse = true; return path; }
        }
        return null;
    }

    /// <summary>Any path that begins or ends at a point.</summary>
    public PathBezier? RandPath(Vector3 at, out bool reverse)
    {
        var path = Any(pathList.FindAll(path => Near(path.StartPos, at) || Near(path.EndPos, at)));
        reverse = path is not null && Near(path.EndPos, at);
        return path;
    }
}

public static class PathUtils
{
    public static PathMgr? s_MinePathMgr { get; internal set; }
    public static PathMgr? s_OtherPathMgr { get; internal set; }
    static double s_LastRandomPathTime;

    /// <summary>Not everybody sets out at once: one a second.</summary>
    public static bool CanRandomPath()
    {
        var now = World.Current.Clock.Now;
        if (now >= s_LastRandomPathTime && now - s_LastRandomPathTime < 1) return false;
        s_LastRandomPathTime = now;
        return true;
    }
}
