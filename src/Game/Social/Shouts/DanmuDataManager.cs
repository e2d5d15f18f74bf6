namespace Velmora.Game;

/// <summary>Something that a captain has shouted over a boss.</summary>
public readonly record struct DanmuData(string nickname, int head, Colour color, string text);

/// <summary>
/// What was shouted over each boss, fetched page by page. What hasn't been shown yet waits here until the player comes back.
/// </summary>
public sealed partial class DanmuDataManager : IDisposable
{
    const int max_request_count = 30;

    [Owned(64)] public static partial DanmuDataManager Instance { get; }

    readonly Dictionary<int, Queue<Shout>> waiting = [];
    readonly Dictionary<int, int> mDungeonNextStart = [];

    public bool IsRequesting { get; private set; }

    public int GetCount(int dungeonid) => waiting.GetValueOrDefault(dungeonid)?.Count ?? 0;

    /// <summary>Whoever comes back when everything has been shouted hears it anew.</summary>
    internal void Return(int dungeonId) { if (GetCount(dungeonId) == 0) mDungeonNextStart.Remove(dungeonId); }

    public void RequestNext(int dungeonId)
    {
        if (IsRequesting) return;
        IsRequesting = true;
        var session = Session.Number;
        ProtocolProxy.RequestCommon("get_adventure_danmu",
            [dungeonId, mDungeonNextStart.GetValueOrDefault(dungeonId), max_request_count], reply =>
        {
            if (session != Session.Number) return;
            IsRequesting = false;
            if (reply.Int(0) != 0) return;
            var page = Reading.Record<ShoutPage>(reply[1]);
            mDungeonNextStart[dungeonId] = page.Next;
            if (!waiting.TryGetValue(dungeonId, out var shouts)) waiting[dungeonId] = shouts = [];
            foreach (var shout in page.Shouts) shouts.Enqueue(shout);
        }, popupWaiting: false);
    }

    public DanmuData? Pop(int dungeonId)
    {
        if (waiting.GetValueOrDefault(dungeonId)?.TryDequeue(out var shout) is not true) return null;
        var colour = shout.Name == GameMgr.Player.NickName ? GetMyColor() : GetVipColor(shout.Patron);
        return new(shout.Name, shout.Portrait, colour, shout.Text);
    }

    // The scripts choose the colours.
    public static Colour GetMyColor() => Chosen(lua => lua.Get<Colour>("DanmuColors.MyColor"));
    public static Colour GetVipColor(int vipLevel) =>
        Chosen(lua => lua.Call("DanmuColors.GetVipColor", vipLevel) is [Colour colour, ..] ? colour : Colour.White);

    static Colour Chosen(Func<Lua, Colour> ask)
    {
        try { return GameMgr.Instance?.LuaMgr is { IsAlive: true } lua ? ask(lua) : Colour.White; }
        catch (ScriptException problem) { Log.e("{0}:{1}", problem.Message, problem.StackTrace ?? ""); return Colour.White; }
    }

    public void Dispose() { }
}
