namespace Velmora.Game;

/// <summary>Remembers loads under a tag, so that somebody can wait for everything that was begun under it.</summary>
public sealed partial class LoadTrackMgr
{
    readonly Dictionary<string, List<int>> mTrackList = [];
    string mCurrentAutoTrackTag = "";

    public static LoadTrackMgr Instance { get; } = new();

    /// <summary>From now on every load counts for this tag.</summary>
    public void EnableAutoTrack(string tag)
    {
        mTrackList.TryAdd(tag, []);
        mCurrentAutoTrackTag = tag;
    }

    public void DisableAutoTrack(string tag) { if (mCurrentAutoTrackTag == tag) mCurrentAutoTrackTag = ""; }

    public void ClearTrack(string tag)
    {
        mTrackList.Remove(tag);
        DisableAutoTrack(tag);
    }

    List<int>? Current => mTrackList.GetValueOrDefault(mCurrentAutoTrackTag);
    public void AddAutoTrackTask(int taskId) => Current?.Add(taskId);

    public bool IsLoading(string tag) => mTrackList.TryGetValue(tag, out var tasks) && ResMgr.Instance is { } manager
        && manager.CheckTasksLoading(tasks);
}
