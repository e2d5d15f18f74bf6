using Velmora.Wire;

namespace Velmora.Game;

/// <summary>One call until its answer has come.</summary>
sealed class CallEntry(string func, BodyMode mode, JsonValue? args)
{
    public string Func => func;
    public BodyMode Mode => mode;
    public JsonValue? Args => args;
    public VelmoraRPCCallback? Callback { get; init; }
    public VelmoraRPCObjCallback? CallbackForObj { get; init; }
    /// <summary>Called in place of the callback when no answer will ever come.</summary>
    public Action? Dropped { get; init; }
    /// <summary>The game asks by itself, and nobody waits for the answer.</summary>
    public bool InPassing { get; init; }
    /// <summary>One answer is enough for both.</summary>
    public bool Repeats(CallEntry other) => InPassing && other.InPassing && Func == other.Func && $"{Args}" == $"{other.Args}";
    public int Seq { get; set; }
    public bool Awaited => Callback is not null || CallbackForObj is not null;
}

/// <summary>Names of the three calls that open a session.</summary>
public static class VelmoraRPCMethod
{
    public const string LOGIN = "login", RECONNECTION = "reconnect", CREATECHARACTOR = "register";
}

partial class Client
{
    // In the order of sending; the number of each is unique within a session.
    readonly List<CallEntry> calls = [];
    // What could not be sent waits here until the client is logged in (again).
    readonly List<CallEntry> missed = [];
    // What the player had asked for of both, when he came back.
    List<CallEntry> owed = [];
    // They hear of it at the next step: whoever asks again at once would be answered within his own question.
    readonly List<CallEntry> dropped = [];
    readonly ByteBuffer outgoing = new(1024);
    int sequence, highest;

    public void Call(string func, JsonValue? args = null, VelmoraRPCCallback? callback = null) => XorCall(func, args, callback);
    public void XorCall(string func, JsonValue? args = null, VelmoraRPCCallback? callback = null) =>
        Send(new(func, BodyMode.Xor, args) { Callback = callback });
    public void DesCall(string func, JsonValue? args = null, VelmoraRPCCallback? callback = null) =>
        Send(new(func, BodyMode.Des, args) { Callback = callback });
    /// <summary>Is not kept when it cannot be sent.</summary>
    public void RsaCall(string func, JsonValue? args = null, VelmoraRPCCallback? callback = null) =>
        Send(new(func, BodyMode.Rsa, args) { Callback = callback });
    /// <summary>For replies that carry extension values.</summary>
    public void CallForObj(string func, JsonValue? args, VelmoraRPCObjCallback callback) =>
        Send(new(func, BodyMode.Xor, args) { CallbackForObj = callback });

    // An empty table of a script could be either; servers expect lists.
    static JsonValue? Lists(JsonValue? args)
    {
        if (args is { Kind: JsonKind.Map, Count: 0 }) return JsonValue.List();
        for (var i = 0; args is { Kind: JsonKind.List } && i < args.Count; i++) args[i] = Lists(args[i]);
        return args;
    }

    bool Talking =>
        shaking is null && status is VelmoraClientStatus.LOGINED or VelmoraClientStatus.CALLING or VelmoraClientStatus.LOGINWAITING;
    /// <summary>The server owes an answer.</summary>
    internal bool IsWaiting =>
        calls.Count > 0 || shaking is not null || status is VelmoraClientStatus.CONNECTING or VelmoraClientStatus.LISTENEREXITING;
    /// <summary>How many answers have come.</summary>
    internal int Answers { get; private set; }
    bool Reachable => link is { IsOpen: true } && Online;

    internal void Send(CallEntry call)
    {
        if (GameMgr.Instance is { IsOffline: true })
        {
            OfflineRPC.Instance.Call(call.Func, call.Args, call.Callback ?? (call.CallbackForObj is { } all ? reply => all(reply) : null));
            return;
        }
        if (left) { dropped.Add(call); return; }
        if (!Frames.Fits(call.Args))
        {
            // The server would cut the line, and the call would be sent again after each reconnect.
            Journal.Warn($"\"{call.Func}\" is too long to be sent");
            dropped.Add(call);
            return;
        }
        // Whoever goes on asking on a dead line would never find out.
        if (!IsWaiting) lastActive = Now;
        // Nobody overtakes those who wait already.
        if (Talking && Reachable && missed.Count == 0)
        {
            Post(call);
            if (!call.Awaited) return;
            calls.Add(call);
            if (status == VelmoraClientStatus.LOGINED) Next(VelmoraClientStatus.CALLING);
            return;
        }
        // Whoever was cut off for a night would come back with a thousand times the same question.
        if (missed.Find(call.Repeats) is { } before)
        {
            missed.Remove(before);
            dropped.Add(before);
        }
        if (call.Mode == BodyMode.Rsa) dropped.Add(call); else missed.Add(call);
        if (status == VelmoraClientStatus.BROKEN) { if (!call.InPassing || !ComesBack) ReConnect(); }
        // The connection has gone and nobody has noticed yet.
        else if (Talking && !Reachable) Next(VelmoraClientStatus.RECONNECTING);
    }

    void Post(CallEntry call)
    {
        sequence = sequence >= int.MaxValue - 1 ? 1 : sequence + 1;
        call.Seq = sequence;
        if (call != shaking) highest = sequence;
        outgoing.Cut(0);
        Frames.Request(outgoing, link!.Ciphers, keys, sequence, call.Mode, World.Current.Platform.Random.Next(0, 6), call.Func, call.Args);
        if (!link.Send(outgoing.Written)) Next(VelmoraClientStatus.TIMEOUT);
    }

    void SendMissed()
    {
        var waiting = missed.ToArray();
        missed.Clear();
        foreach (var call in waiting) Send(call);
    }

    void Drop(params ReadOnlySpan<List<CallEntry>> lists)
    {
        foreach (var list in lists)
        {
            dropped.AddRange(list);
            list.Clear();
        }
    }

    internal void TellDropped()
    {
        for (var count = dropped.Count; count > 0 && dropped.Count > 0; count--)
        {
            var call = dropped[0];
            dropped.RemoveAt(0);
            // Should one fail, the rest hears of it all the same.
            try { call.Dropped?.Invoke(); }
            catch (Exception problem) { Journal.Exception(problem, $"The end of \"{call.Func}\""); }
        }
    }

    void Deliver()
    {
        var any = false;
        try
        {
            while (link is { } from && from.Take(out var frame))
            {
                any = true;
                try { if (frame.IsReply) TakeReply(frame); else TakePush(frame); }
                catch (BadReply problem)
                {
                    Journal.Warn($"[ VelmoraRPCError ]: recieve broken here. {problem.Message}");
                    if (link == from) Lost();
                }
            }
        }
        finally
        {
            // Also when a callback has failed: the rest follows at the next step.
            if (any)
            {
                lastActive = Now;
                // Who still waits is watched over as before.
                if (IsLogined && status == VelmoraClientStatus.CALLING && calls.Count == 0) Next(VelmoraClientStatus.LOGINED);
            }
        }
    }

    /// <summary>The server speaks of an error outside the result, or in a form that nobody can take. The connection ends.</summary>
    sealed class BadReply(string message) : Exception(message);

    void TakeReply(Frame frame)
    {
        var call = shaking?.Seq == frame.Sequence ? shaking : calls.Find(call => call.Seq == frame.Sequence);
        // Nobody waits for the answer, or it has come before.
        if (call is null) return;
        Answers++;
        calls.Remove(call);
        var (state, result) = (frame.Body[0][0], frame.Body[1]);
        if (state is not { Kind: JsonKind.Int, Number: 0 } || frame.Extended && call.CallbackForObj is null)
        {
            if (call == shaking) shaking = null;
            dropped.Add(call);
            throw new BadReply($"\"{call.Func}\" was answered with {(frame.Extended ? "an extension value" : "status " + state)}");
        }
        if (call == shaking) Shaken(call, result);
        else if (call.CallbackForObj is { } raw) raw(result);
        else call.Callback!(result);
    }
}
