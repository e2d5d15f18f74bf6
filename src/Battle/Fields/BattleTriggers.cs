using System.Numerics;
using static Velmora.Game.BattleMath;

namespace Velmora.Game;

public enum SpawnTeam { SpawnTeam_Left, SpawnTeam_Right }
public enum TriggerEventType
{
    TEventType_SceneAnim, TEventType_SceneObject, TEventType_Effect, TEventType_Prefab, TEventType_Lua, TEventType_LeaveBattle,
    TEventType_SetCamera, TEventType_SetCameraFollow,
}

/// <summary>What a scene trigger sets off, after a delay in seconds.</summary>
public readonly record struct TriggerEvent(TriggerEventType type, float delayTime, bool deactive, string[] args);

/// <summary>Where a wave is fought.</summary>
public sealed record BattleField(int id, Vector3 Position, Vector3 Forward, Vector3 Size);

/// <summary>
/// Where a side comes from: its places, the seconds between two fighters, and how many of them may live at once (0 for any number).
/// </summary>
public sealed record SpawnPoint(int id, SpawnTeam spawnTeam, float spawnInterval, int maxAliveNum,
    (Vector3 Position, Vector3 Forward)[] Places);

/// <summary>
/// What a map says about its fights, beside the waves: fields, places to come from, triggers and paths. It is the file of the map's
/// triggername, an object with the lists "fields", "spawns", "triggers" and "paths". Without it fights take place on the default field.
/// </summary>
public sealed record BattleTriggers(BattleField[] Fields, SpawnPoint[] Spawns, SceneTrigger[] Triggers, MovePath[] Paths)
{
    public static readonly BattleTriggers None = new([], [], [], []);

    /// <summary>A battle's own copy: triggers and paths remember who came by.</summary>
    public BattleTriggers Copy() => Triggers.Length + Paths.Length == 0 ? this
        : this with { Triggers = [.. Triggers.Select(trigger => trigger.Copy())], Paths = [.. Paths.Select(path => path.Copy())] };

    /// <summary>So many of a side live at once, unless the map says otherwise.</summary>
    const int usualAlive = 5;

    public static BattleTriggers Read(JsonValue json) => new(
        [.. json["fields"].Select(field => new BattleField(field.Int("id"), Vector(field, "position", default),
            Vector(field, "forward", Ahead), Vector(field, "size", LogicBattleField.default_size)))],
        [.. json["spawns"].Select(spawn => new SpawnPoint(spawn.Int("id"), (SpawnTeam)spawn.Int("team"),
            MathF.Max(0, (float)spawn.Real("interval", 0)), spawn.Int("alive", usualAlive),
            spawn["places"] is { Count: > 0 } places ? [.. places.Select(Place)] : [Place(spawn)]))],
        [.. json["triggers"].Select(trigger => new SceneTrigger(Vector(trigger, "position", default), Vector(trigger, "forward", Ahead),
            Vector(trigger, "size", Vector3.One),
            trigger.Bool("repeatable", false), trigger.Bool("leftonly", true), [.. trigger["events"].Select(Event)]))],
        [.. json["paths"].Select(path => new MovePath(path.Int("id"), path.Int("slices", 10),
            [.. path["points"].Select(
                point => new LinePointInfo(Vector(point, "point", default), point.Bool("in", false), point.Bool("out", false)))]))]);

    static (Vector3, Vector3) Place(JsonValue place) =>
        (Grid(Vector(place, "position", default)), GridDirection(Vector(place, "forward", Ahead)));
    static TriggerEvent Event(JsonValue what) =>
        new((TriggerEventType)what.Int("type"), (float)what.Real("delay", 0), what.Bool("deactive", false),
            [.. what["args"].Select(text => text.Text())]);
    static Vector3 Vector(JsonValue json, string key, Vector3 or) =>
        json.Has(key) ? new(json[key].Float(0), json[key].Float(1), json[key].Float(2)) : or;
}

/// <summary>A box on the map that sets something off when a fighter steps into it.</summary>
public sealed class SceneTrigger(Vector3 position, Vector3 forward, Vector3 boxSize, bool repeatable, bool leftFighterOnly,
    TriggerEvent[] events)
{
    readonly List<Fighter> triggered = [];

    /// <summary>It will not fire again.</summary>
    public bool HasTriggered { get; private set; }

    public SceneTrigger Copy() => new(position, forward, boxSize, repeatable, leftFighterOnly, events);

    public void TryTriggerFighter(Fighter? fighter)
    {
        if (HasTriggered || fighter is not { IsSpawned: true, IsDisposed: false } || leftFighterOnly && fighter.TeamSide != 0
            || triggered.Contains(fighter)) return;
        if (!fighter.CheckHitBoxUnscrict(position, forward, boxSize)) return;
        triggered.Add(fighter);
        HasTriggered = !repeatable;
        foreach (var what in events) fighter.Battle.ArrangeTriggerEvent(what);
    }

    /// <summary>Everybody may set it off again.</summary>
    internal void Reset()
    {
        HasTriggered = false;
        triggered.Clear();
    }
}
