using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

/// <summary>
/// Answers one method that clients call. The handler gets the arguments as they were sent and returns the result:
/// <c>[code, payload]</c>, or a bare code. Handlers run one at a time, so they need no locks.
/// <code>
/// static class Gems
/// {
///     [Method("treasure_levelup", "gem count")]                       // what it takes: see Arguments
///     internal static JsonValue LevelUp(Session session, JsonValue args)
///     {
///         if (args.Int(1) > 5) return 7;                              // refused with code 7, and all that was changed is taken back
///         session.Push(Notice.Wind, [args[0]]);                       // goes out right behind the reply
///         return [0, new GemRaised { Level = 2 }];
///     }
/// }
/// </code>
/// </summary>
[AttributeUsage(AttributeTargets.Method, AllowMultiple = true)]
public sealed class MethodAttribute(string name, string takes = "") : RegisterAttribute
{
    public string Name => name;
    public string Takes => takes;
    /// <summary>Also for those who have not logged in.</summary>
    public bool Strangers { get; init; }
    /// <summary>What it has changed stays, also when it answers with another code than 0.</summary>
    public bool Keeps { get; init; }
    /// <summary>Only the accounts of game masters may call it.</summary>
    public bool Masters { get; init; }
    /// <summary>
    /// The <see cref="Velmora.Tables.FunctionID"/> to which it belongs, for what one begins, buys or changes there. Whoever has not come
    /// that far is refused. A method that serves several functions calls <see cref="Conditions.Need"/> itself.
    /// </summary>
    public int Function { get; init; }
}

public delegate JsonValue Handler(Session session, JsonValue args);
