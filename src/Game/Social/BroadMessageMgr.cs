namespace Velmora.Game;

/// <summary>News of the server: what players have done, and notices of its operator.</summary>
public partial class BroadMessageMgr
{
    const int mostNotices = 50;

    public static BroadMessageMgr Instance { get; } = new();

    readonly List<(int Priority, string Text, int Seconds)> notices = [];

    [Awaits("the broadcasts")] public void StartNotice(JsonValue notice) { }

    /// <summary>Takes notices of the operator: priority, text, seconds on show. When too many wait, all of them are left out.</summary>
    public void StartGMNotice(JsonValue response)
    {
        if (notices.Count > mostNotices) return;
        foreach (var entry in response)
        {
            var notice = (entry.Int(0), entry.Text(1), entry.Int(2));
            if (string.IsNullOrWhiteSpace(notice.Item2)) continue;
            var place = notices.FindIndex(other => other.Priority < notice.Item1);
            notices.Insert(place < 0 ? notices.Count : place, notice);
            // The first dispatcher empties its event.
            UIManager.Instance.DispatchCoreEvent(new(EID_GM_BROADMSG, notice.Item2));
            EventMgr.Raise(EID_GM_BROADMSG, notice.Item2);
        }
    }

    public int GetGMNoticeCount() => notices.Count;

    /// <summary>Takes the most urgent notice; null when there is none.</summary>
    public string? GetHeadGMNotice(out float remai_sec)
    {
        remai_sec = 0;
        if (notices is not [var first, ..]) return null;
        notices.RemoveAt(0);
        remai_sec = first.Seconds;
        return first.Text;
    }
}
