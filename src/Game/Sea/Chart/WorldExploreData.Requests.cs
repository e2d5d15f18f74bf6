namespace Velmora.Game;

partial class WorldExploreData
{
    readonly Gate counting = new(opensOnLoss: true), looking = new(opensOnLoss: true), moving = new(opensOnLoss: true);

    /// <param name="force">Some scripts say it; the server is asked in any case.</param>
    public int RequestWorldExploreCount(bool force = false) => fighting ? RPCCallRecord.Held
        : counting.Send("explore_get_explore_count", null, reply => TodayExploredCount = reply.Int(0), ended: code =>
    {
        if (code < 0) return;
        // Who gets no answer has no crossing left.
        if (code > 0) TodayExploredCount = GetWorldExploreMaxEnterCount();
        EventMgr.Raise(EID_UI_REFRESH, 0);
    });
    /// <summary>The offcuts lie there even when the chart is full.</summary>
    [TriesToday(FunctionID.WorldExplore, Closes = false)]
    internal static (int, int)? Crossings() => Instance is { GetExploreCount: true, TodayExploredCount: var done }
        ? (Math.Max(GetWorldExploreMaxEnterCount() - done, 0), GetWorldExploreMaxEnterCount()) : null;

    public int RequestWorldExploreMap(bool force = false) => looking.Send<ProtoWorldExplore>("explore_get_map_info", null, reply =>
    {
        WorldExploreInfo = null;
        var points = new ExplorePointInfo[EXPLORE_POINT_COUNT];
        foreach (var info in reply.point_infos)
            points[GetPointByPosition(info.pos.ElementAtOrDefault(0), info.pos.ElementAtOrDefault(1))] = info;
        if (Array.IndexOf(points, null) >= 0) throw new JsonException($"the chart has {reply.point_infos.Length} points");
        reply.point_infos = points;
        (WorldExploreInfo, CurrentPoint) = (reply, GetPointByPosition(reply.current_pos[0], reply.current_pos[1]));
        Man();
    }, ended: code => { if (code == 0) UpdateExploreUI(); else Page?.OnRequestWorldExploreMapError(); });

    public int RequestWorldExploreMove(int to, int[]? args = null)
    {
        if (Info(to) is not { } target) return RPCCallRecord.Held;
        ProtoItemInfo[] gains = [];
        return Asking.Aloud(() => moving.Send<ExploreMoved>("explore_on_move",
            [JsonValue.ListOf(target.pos.Select(number => (JsonValue)number)),
            JsonValue.ListOf((args ?? [0]).Select(arg => (JsonValue)arg))], reply =>
        {
            if (reply is { Glints: { } glints, Gulls: { } gulls }) gains = Take(glints, gulls, reply.Changes);
            // Another chart may have come meanwhile.
            if (Info(to) != target) return;
            if (to != CurrentPoint) sailed = [.. Course, to];
            Info(CurrentPoint)?.status = (int)ExplorePointStatus.EXPLORE_MAP_POINT_STATUS_PASS_BY;
            (WorldExploreInfo!.current_pos, CurrentPoint) = (target.pos, to);
            if (to == end_point) TodayExploredCount = Math.Max(TodayExploredCount, 0) + 1;
        }, ended: code =>
        {
            if (code != 0)
            {
                Chest?.Close();
                UpdateExploreUI();
                return;
            }
            UpdateExploreUI();
            if (Page is not { } page) { if (gains.Length > 0) DelayShowItemAwards = gains; }
            else if (Chest is { } chest) chest.OnChestOpened(gains);
            else page.ShowCurrentAward(gains);
        }));
    }

    /// <summary>What has changed, with a loss of gulls as a number below 0.</summary>
    static ProtoItemInfo[] Take(int credits, int golds, ProtoItemInfo[] items)
    {
        var change = golds - Player.Gold;
        (Player.Credit, Player.Gold) = (credits, golds);
        var gains = Intake.Take(Array.FindAll(items, item => item.item_id != (int)EItemID.GOLD)).Items;
        return change == 0 ? gains : [new() { item_type = (int)EItemType.BASE, item_id = (int)EItemID.GOLD, item_num = change }, .. gains];
    }
}
