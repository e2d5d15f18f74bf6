namespace Velmora.Game;

/// <summary>
/// News of the server: what captains have found, met or won, and notices of its
/// operators. Scripts show the first, the pages' ticker the others.
/// </summary>
[Scripted]
public sealed partial class BroadMessageMgr : IDisposable
{
    const int most = 50;
    const double TIME_REMAIN = 300;

    public enum ENU_MSG_TYPE { NONE, TYPE1, TYPE2, TYPE3, TYPE4, TYPE5, TYPE6, TYPE7, TYPE8, TYPE9, TYPE10 }

    /// <param name="Priority">Of operators' notices; the highest comes first.</param>
    /// <param name="RemainSec">How long a notice is shown.</param>
    public readonly record struct STU_MSG_CONTENT(ENU_MSG_TYPE Type, int Priority, string MsgContent, DateTime CreateTime, int RemainSec);

    [Owned(63, Relogin.Keep)] public static partial BroadMessageMgr Instance { get; }

    readonly List<STU_MSG_CONTENT> mList = [], mGMNoticeList = [];

    /// <summary>The batches that have come, also those that were passed over.</summary>
    public int Counter { get; set; }
    public int CounterGMNotice { get; set; }
    /// <summary>Whoever shows news waits meanwhile.</summary>
    public bool mStopFlag { get; private set; }
    /// <summary>Begins with nothing waiting.</summary>
    public void Init()
    {
        ClearList();
        mGMNoticeList.Clear();
    }
    public void Stop() => mStopFlag = true;
    public void Resume() => mStopFlag = false;

    static DateTime Now => TimeSync.LocalDateTime;

    /// <summary>What captains have done: each entry a type and its values, first of all whom it is about.</summary>
    public void StartNotice(JsonValue response)
    {
        Counter++;
        AddMessage(response);
    }

    public void AddMessage(JsonValue response)
    {
        // While much is waiting, only news about the player himself is worth its place.
        if (GetMsgCount() > most && !IsPlayerSelf(response, out _)) return;
        foreach (var entry in response)
            try { Take(entry); }
            catch (Exception problem) when (problem is FormatException or JsonException)
            {
                Log.e("News of type {0} cannot be told: {1}", entry[0], problem.Message);
            }
    }

    void Take(JsonValue entry)
    {
        var type = (ENU_MSG_TYPE)entry.Int(0);
        if (GetMsgCount(type) >= MaxCountDefine(type)) { EventMgr.Raise(EID_MAIN_BROADMSG, ""); return; }
        if (News.Tell((int)type, entry[1]) is not { } text) return;
        mList.Add(new(type, 0, text, Now, 0));
        EventMgr.Raise(EID_MAIN_BROADMSG, text);
    }

    public static int MaxCountDefine(ENU_MSG_TYPE type) => type switch { ENU_MSG_TYPE.NONE => 0, ENU_MSG_TYPE.TYPE2 => 15, _ => 10 };

    /// <summary>Whether an entry is about the player, and which.</summary>
    public static bool IsPlayerSelf(JsonValue response, out JsonValue own)
    {
        own = JsonValue.ListOf(response.Where(entry => entry[1].Long(0, 0) == GameMgr.Player.Cid));
        return own.Count > 0;
    }

    /// <summary>Takes notices of the operators: priority, text, seconds on show. When too many wait, all of them are left out.</summary>
    public void StartGMNotice(JsonValue response)
    {
        if (mGMNoticeList.Count > most) return;
        foreach (var entry in response)
            try { Announce(new(ENU_MSG_TYPE.NONE, entry.Int(0), entry.Text(1), Now, entry.Int(2))); }
            catch (JsonException problem) { Log.e("A notice of the operators cannot be told: {0}", problem.Message); }
        CounterGMNotice++;
    }

    void Announce(STU_MSG_CONTENT notice)
    {
        if (string.IsNullOrWhiteSpace(notice.MsgContent)) return;
        var place = mGMNoticeList.FindIndex(other => other.Priority < notice.Priority);
        mGMNoticeList.Insert(place < 0 ? mGMNoticeList.Count : place, notice);
        // The first dispatcher empties its event.
        UIManager.Instance.DispatchCoreEvent(new(EID_GM_BROADMSG, notice.MsgContent));
        EventMgr.Raise(EID_GM_BROADMSG, notice.MsgContent);
    }

    public int GetMsgCount() => mList.Count;
    public int GetMsgCount(ENU_MSG_TYPE myType, bool mbSelfFlag = false) => mList.Count(message => message.Type == myType);
    public int GetGMNoticeCount() => mGMNoticeList.Count;

    /// <summary>Takes the oldest news; null when there is none.</summary>
    public string? GetHeadMessage() => Take(mList)?.MsgContent;

    /// <summary>Takes the most urgent notice; null when there is none.</summary>
    public string? GetHeadGMNotice(out float remai_sec)
    {
        var first = Take(mGMNoticeList);
        remai_sec = first?.RemainSec ?? 0;
        return first?.MsgContent;
    }

    static STU_MSG_CONTENT? Take(List<STU_MSG_CONTENT> list)
    {
        if (list is not [var first, ..]) return null;
        list.RemoveAt(0);
        return first;
    }

    public void ClearList() => mList.Clear();
    /// <summary>When nobody has shown any for five minutes, the others behind it are no news either.</summary>
    public void CleanExpiredMsg() { if (mList.Exists(message => (Now - message.CreateTime).TotalSeconds >= TIME_REMAIN)) ClearList(); }

    public void Dispose() { }
}
