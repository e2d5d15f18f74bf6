using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using Velmora.Engine;
using Velmora.Tables;
using Velmora.Wire;

namespace Velmora.Server;

/// <summary>The game server's side of the protocol: takes connections on loopback and hands each call to its method.</summary>
public sealed class GameServer : IDisposable
{
    readonly Socket listener = new(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
    readonly Dictionary<string, Session> sessions = [];
    readonly Turns turns = new();
    readonly Visitors visitors = new();
    internal Lock Gate { get; } = new();

    /// <param name="port">0 takes any free one.</param>
    /// <param name="store">Without one, everything is forgotten at the end.</param>
    public GameServer(WireKeys keys, RsaKey? rsa = null, int port = 0, Store? store = null, Design? design = null)
    {
        (Keys, Rsa, Store, Design) = (keys, rsa, store ?? new(), design ?? new());
        Accounts = new(this);
        foreach (var found in Registry.Of<MethodAttribute>())
        {
            var (method, handler) = ((MethodAttribute)found.Attribute, found.Method!.Method.CreateDelegate<Handler>(found.Method.Target));
            var (name, takes) = (method.Name, new Arguments(method.Takes));
            // The second of a name would quietly take the place of the first.
            Methods.Add(name, (session, args) =>
            {
                if (!session.IsKnown && !method.Strangers) throw new Refusal(Refusal.NotLoggedIn);
                if (method.Masters && !session.IsMaster) throw new Refusal(Refusal.NotAllowed);
                if (method.Function != 0) Conditions.Need(session, method.Function);
                args = takes.Check(session, args);
                session.ForgetRise();
                if (session.Player != 0) session.Turn();
                // Much of what players do is a task of theirs.
                var answer = Tasks.Count(session, name, args, handler(session, args));
                session.TellRise();
                if (Refusal.CodeOf(answer) is not 0 and var code && !method.Keeps) throw new Refusal(code);
                return answer;
            });
        }
        Methods["reconnect"] = Reconnect;
        Methods["heart_beat"] = (_, _) => [0, ServerTime.Now];
        Methods["qiv_ping"] = (_, _) => 0;
        listener.Bind(new IPEndPoint(IPAddress.Loopback, port));
        listener.Listen();
        _ = Accept();
    }

    internal WireKeys Keys { get; }
    internal RsaKey? Rsa { get; }
    internal Store Store { get; }
    internal Design Design { get; set; }
    internal Accounts Accounts { get; }
    internal Upkeep Upkeep { get; } = new();
    /// <summary>Works out fights; null where nobody has asked for one.</summary>
    internal Referee? Referee { get; set; }
    /// <summary>For trials: whoever logs in with less has grown to this level.</summary>
    public int StartLevel { get; init; }
    /// <summary>Accounts that may give the orders of game masters.</summary>
    public IReadOnlyCollection<string> Masters { get; init; } = [];
    /// <summary>Whoever is silent for longer isn't there any more.</summary>
    internal TimeSpan Patience { get; set; } = TimeSpan.FromSeconds(90);
    internal IEnumerable<Session> Sessions => sessions.Values;
    public int Port => ((IPEndPoint)listener.LocalEndPoint!).Port;
    public Dictionary<string, Handler> Methods { get; } = [];

    /// <summary>Does something between two calls, for whatever is not started by a call: timers, commands of a developer.</summary>
    public void Run(Action<IReadOnlyCollection<Session>> call)
    {
        bool Work() => Keep(() => { call(sessions.Values); return true; });
        if (Gate.IsHeldByCurrentThread) { Work(); return; }
        turns.Wait().GetAwaiter().GetResult();
        try { lock (Gate) Work(); }
        finally { turns.Pass(); }
    }

    /// <summary>Answers a call as soon as it is this line's turn.</summary>
    internal async Task<bool> Turn(Turns.Work done, Func<bool> call)
    {
        await turns.Wait(done).ConfigureAwait(false);
        var began = Stopwatch.GetTimestamp();
        try { lock (Gate) return call(); }
        finally
        {
            done.Add(Stopwatch.GetElapsedTime(began));
            turns.Pass();
        }
    }

    T Keep<T>(Func<T> work)
    {
        // What is done within a call begins anew with it.
        var isWithin = untold is not null;
        while (true)
            try { return Try(work); }
            catch (Upkeep.Stuck stuck) when (!isWithin) { Upkeep.PutAside(stuck); }
    }

    // Either everything that was done is on the disk, or nothing of it has happened, and nobody is told of it.
    T Try<T>(Func<T> work)
    {
        using var _ = Almanac.Of(Store);
        var (outer, news) = (untold, untold = []);
        T result;
        try
        {
            result = work();
            Store.Save();
        }
        catch
        {
            Store.Undo();
            throw;
        }
        finally { untold = outer; }
        foreach (var push in news) Say(push);
        return result;
    }

    // What is to be said once it is true.
    List<Action>? untold;
    internal void Say(Action push) { if (untold is null) push(); else untold.Add(push); }

    async Task Accept()
    {
        while (await listener.Next() is { } client) _ = Serve(client);
    }

    async Task Serve(Socket client)
    {
        visitors.Come(client);
        try { await new Connection(this, client).Run(); }
        finally { visitors.Leave(client); }
    }

    public JsonValue Answer(Session session, string method, JsonValue args)
    {
        // The caller waits for an answer whatever happens here.
        if (!Methods.TryGetValue(method, out var handler))
        {
            Journal.WarnOnce($"Nobody has rules for \"{method}\"");
            return Refusal.Unknown;
        }
        try
        {
            return Keep(() =>
            {
                var result = handler(session, args);
                // Before anything is saved: what cannot be answered has not happened.
                return Frames.Fits(result) ? result : throw new FrameException("the answer is too long to be sent");
            });
        }
        catch (Refusal refused) { return refused.Answer; }
        catch (Exception problem) when (problem is IOException or UnauthorizedAccessException)
        {
            Journal.Warn($"\"{method}\" cannot be saved: {problem.Message}");
            return Refusal.NotSaved;
        }
        catch (Exception problem)
        {
            Journal.Exception(problem, $"The handler of \"{method}\" failed for {session.Player}");
            return Refusal.Failed;
        }
    }

    /// <summary>
    /// Tells a captain what concerns him. With his line cut he hears it as soon as he is back. Whoever has left the game doesn't: what he
    /// must know later belongs into his role, or into a letter.
    /// </summary>
    internal void Tell(long player, string push, JsonValue? data) =>
        sessions.Values.FirstOrDefault(session => session.Player == player)?.Push(push, data);
    internal void Tell(long player, Notice kind, JsonValue data) => Tell(player, "sync_multicast", [(int)kind, data]);

    internal void Enter(Session session)
    {
        foreach (var (token, other) in sessions.ToArray())
        {
            if (other.Player != session.Player && other != session) continue;
            sessions.Remove(token);
            other.IsKnown = false;
            // Nobody plays there any more.
            if (!other.Connection.IsClosed) visitors.Come(other.Connection.Socket);
        }
        (sessions[session.Token], session.IsKnown) = (session, true);
        if (session.IsHere) visitors.Leave(session.Connection.Socket);
    }

    // Nothing that arrives on the old connection counts any more, so the client may rely on the number it is told:
    // calls up to it have been carried out and their answers follow, later ones have to be sent again.
    JsonValue Reconnect(Session fresh, JsonValue args)
    {
        if (!sessions.TryGetValue(args[1].IsNone ? "" : args.Text(1), out var session) || session.Player != args.Long(0)
            || session.HasMissedTooMuch) return 1;
        session.Resume(fresh.Connection);
        visitors.Leave(fresh.Connection.Socket);
        return [0, "", session.Handled];
    }

    public void Dispose()
    {
        listener.Dispose();
        lock (Gate) foreach (var session in sessions.Values) session.Connection.Close();
    }
}
