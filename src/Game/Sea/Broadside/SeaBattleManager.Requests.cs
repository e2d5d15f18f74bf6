/*
 * Sends the duel's requests through one gate and stores the record that the refresh, begin and
 * step-up answers bring, which the rest of the manager reads. The reply callback stores data; the
 * ended callback runs on failure too and decides what follows, such as the duel, the meeting of
 * the crews or the way home.
 */
namespace Velmora.Game;

partial class SeaBattleManager
{
    const int onlyAsk = -1;
    readonly Gate gate = new(opensOnLoss: true);
    /// <summary>
    /// Callers who only asked. One refresh answer tells them together, and a refresh that ends with
    /// a code other than 0 drops them untold.
    /// </summary>
    readonly List<ResponseCallBack<ProtoGetUserShipActivity>> waiting = [];
    public bool IsRequesting => gate.Busy;

    /// <param name="quality">-1 asks what is offered; 1 buys other letters, 3 much ruder ones.</param>
    public int RequestRefresh(int quality, ResponseCallBack<ProtoGetUserShipActivity>? cb)
    {
        // Whoever only wants to know is told with the others.
        if (cb is not null && quality == onlyAsk) waiting.Add(cb);
        // What is on its way now may bring no letters.
        if (quality == onlyAsk && gate.Busy) gate.WhenOpen(() => { if (waiting.Count > 0) RequestRefresh(onlyAsk, null); });
        return gate.Send<ProtoGetUserShipActivity>("get_user_ship_activity", [quality], reply =>
        {
            record = reply.syncData;
            Intake.Apply(reply.consume_items);
            if (quality != onlyAsk) cb?.Invoke(reply);
            // Copied and emptied first, because a callback may ask again and so add to the list
            // during the loop.
            var told = waiting.ToArray();
            waiting.Clear();
            foreach (var one in told) one(reply);
        }, ended: code => { HasGetDataFromServer |= code >= 0; if (code != 0) waiting.Clear(); });
    }

    public int RequestStartActivity(int activityid) => Begin("ship_activity_begin", activityid, StartSeaBattle);
    public int RequestQuicklyFight(int activityid) => Begin("ship_activity_quickly_fight", activityid, OnQuicklyFight);
    int Begin(string method, int id, Action then)
    {
        // Set by the reply alone, so a refused begin starts nothing; by then the new record is in
        // place.
        var begun = false;
        // The letter may be closed by the answer.
        return Asking.Aloud(() => gate.Send<ProtoShipActivityBegin>(method, [id],
            reply => (record, begun) = (reply.syncData, true), ended: _ => { if (begun) then(); }));
    }

    /// <summary>Also opens one chest after another.</summary>
    public int RequestActivityOver(int[] winlist, ResponseCallBack<ProtoShipActivityOver>? cb, Action<int>? refused = null) =>
        Asking.Aloud(() => gate.Send<ProtoShipActivityOver>("ship_activity_over",
            [ActivityId, JsonValue.ListOf(winlist.Select(won => (JsonValue)won))],
            reply => cb?.Invoke(reply), ended: code => { if (code != 0) refused?.Invoke(code); }));

    /// <summary>
    /// Sends the step and lives that OnSeaBattleEnd wrote locally. The answer replaces them before
    /// MeetCrews reads them.
    /// </summary>
    public int RequestUpdateActivityData() => Asking.Aloud(() => gate.Send<ProtoShipActivityBegin>("ship_activity_update_step_up",
        [ActivityId, Step, Progress], reply => record = reply.syncData,
        ended: code => { if (code == 0) MeetCrews(); else Leave(); }));
    public void RequestResetShipActivity() => ProtocolProxy.Notify("test_init_activity", null);
}
