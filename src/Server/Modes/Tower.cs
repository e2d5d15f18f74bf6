using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

/// <summary>
/// The Thousand Steps. Kept is { "flags": all of them, "floors": [[flags, since when the
/// landing is broken] …] } up to the one that was reached; of a second tower "floors 2".
/// </summary>
static class Tower
{
    static JsonValue Kept(Session session)
    {
        var role = session.Role;
        if (!role.Has("tower") || !role["tower"].Has("floors"))
            role["tower"] = new() { ["flags"] = 0, ["floors"] = JsonValue.List(JsonValue.List(0, 0L)) };
        return role["tower"];
    }
    static JsonValue Floors(Session session, int tower)
    {
        const int scene = SceneTypes.SCENE_TYPE_TOWER;
        var (kept, name) = (Kept(session), tower == 1 ? "floors" : $"floors {tower}");
        if (session.Tables.GetSceneSettingTable(Steps.Scenes + tower) is not { type: scene, id: not SnatchRules.Scene })
            throw new Refusal(Refusal.NotThere);
        return kept.Has(name) ? kept[name] : kept[name] = JsonValue.List(JsonValue.List(0, 0L));
    }

    static int Landing(JsonValue args) => args.Int(1) - args.Int(0) * Steps.FirstFloor;
    static JsonValue Floor(Session session, JsonValue args) =>
        Floors(session, args.Int(0)) is var floors && Landing(args) is > 0 and var landing && landing <= floors.Count
            ? floors[landing - 1] : throw new Refusal(Refusal.NotThere);
    static long Broken(JsonValue floor) => Steps.Left(floor.Long(1), ServerTime.Now);

    [Method("tower_max_info", "number")]
    internal static JsonValue Info(Session session, JsonValue args)
    {
        var floors = Floors(session, args.Int(0));
        // Broken while the clock was wrong.
        foreach (var floor in floors) if (floor.Long(1) > ServerTime.Now) floor[1] = 0L;
        return [0, Writing.List(floors.Select((floor, place) => new StepsLanding
        {
            Number = args.Int(0) * Steps.FirstFloor + place + 1, Flags = floor.Int(0), Broken = floor.Long(1),
        }))];
    }

    static Encounter Encounter(Session session, int tower, int landing)
    {
        var (scene, foes) = (Steps.Scenes + tower, Steps.Foes(landing).Select(foe => (JsonValue)foe));
        var stage = session.Tables.GetSceneTable(scene)?.ArrItems.ElementAtOrDefault(Steps.View(landing));
        return new(scene, stage?.DungeonID ?? 0, People.Muster(session.Role), JsonValue.List(JsonValue.ListOf(foes)));
    }

    /// <summary>[tower, landing, heroes]</summary>
    [Method("tower_enter_scene", "number number crew", Function = FunctionID.Tower)]
    internal static JsonValue Enter(Session session, JsonValue args)
    {
        if (Broken(Floor(session, args)) > 0 || Fight.HasJustBegun(session, "tower", args.Int(1))) return Refusal.NotNow;
        var owned = session.Belongings;
        owned.Pay(Money.Wind, Steps.Wind);
        var token = Fight.Begin(session, "tower", args.Int(1), Encounter(session, args.Int(0), Landing(args)));
        return [0, new StepsBegun { Token = token, Wind = owned.Count(Money.Wind) }];
    }

    /// <summary>[tower, landing, heroes, flags, 1 when won, token]. A fight that isn't believed is over, too.</summary>
    [Method("tower_end_scene", "number number _ number number text", Keeps = true)]
    internal static JsonValue End(Session session, JsonValue args)
    {
        var (floor, landing, kept, owned) = (Floor(session, args), Landing(args), Kept(session), session.Belongings);
        var fight = Fight.End(session, "tower", args.Int(1), args.Text(5));
        if (args.Int(4) != 1) return [0, new StepsFought()];
        if (fight.Stars(args.Int(3)) is not (> 0 and var flags)) return Refusal.NotNow;
        var (had, floors) = (floor.Int(0), Floors(session, args.Int(0)));
        if (flags > had)
        {
            owned.Give(Steps.Gifts(landing), flags - had);
            if (had == 0) owned.Give(Steps.BossGift(landing));
            (floor[0], kept["flags"]) = (flags, kept.Int("flags") + flags - had);
        }
        // A boss lets nobody come up at once.
        if (landing == floors.Count && landing < Steps.Landings)
            floors.Add(JsonValue.List(0, (landing + 1) % Steps.Boss == 0 ? ServerTime.Now : 0L));
        var next = Math.Min(landing + 1, Steps.Landings);
        return [0, new StepsFought
        {
            Gains = owned.Records, Broken = floors[next - 1].Long(1), Next = args.Int(0) * Steps.FirstFloor + next,
        }];
    }

    [Method("tower_repair_broken_time", "number number")]
    internal static JsonValue Mend(Session session, JsonValue args)
    {
        var (floor, owned) = (Floor(session, args), session.Belongings);
        if (Broken(floor) is not (> 0 and var left)) return Refusal.NotNow;
        owned.Pay(Money.Glints, Steps.MendPrice(left));
        floor[1] = 0L;
        return [0, [owned.Count(Money.Glints)]];
    }

    /// <summary>As high as a team of that level comes.</summary>
    [Grows] internal static void Grow(Session session, int level)
    {
        const int opens = 20;
        if (level < opens || Kept(session)["floors"].Count > 1) return;
        var passed = Math.Clamp((level - opens) * 2, 0, Steps.Landings - 1);
        Kept(session)["floors"] = JsonValue.ListOf(Enumerable.Range(0, passed + 1)
            .Select(place => JsonValue.List(place < passed ? Steps.Flags - place % 2 : 0, 0L)));
        Kept(session)["flags"] = Kept(session)["floors"].Sum(floor => floor.Int(0));
    }
}
