namespace Velmora.Game;

/// <summary>One fighter as a battle begins with him.</summary>
[Scripted]
public sealed partial class LogicBattleFighterStartInfo
{
    /// <summary>Nobody fields more, and a record that claims so is no record.</summary>
    internal const int most = 200;

    public IBattleActor actor;
    public bool isCaptain;
    /// <summary>-1 is full life; with 0 he does not come at all.</summary>
    public int startLife = -1;
    /// <summary>What a captain has kept from the last fight.</summary>
    public int startRage;
    /// <summary>The wave in which he enters; 0 and 1 are both the first.</summary>
    public int wave;

    public LogicBattleFighterStartInfo(IBattleActor actor) => this.actor = actor;

    public static List<LogicBattleFighterStartInfo> Team(IEnumerable<IBattleActor> heroes, int captain) =>
        [.. heroes.Select(hero => new LogicBattleFighterStartInfo(hero) { isCaptain = hero.ID == captain })];

    /// <summary>[snapshot, [captain, start life, wave, start rage]], the last only where there is any.</summary>
    public LogicBattleFighterStartInfo(JsonValue json)
    {
        actor = IBattleGame.Instance.Actor(json[0]);
        if (json.Count > 1) (isCaptain, startLife, wave, startRage) = (json[1].Bool(0), json[1].Int(1), json[1].Int(2), json[1].Int(3, 0));
    }

    public JsonValue ToJson() => JsonValue.List(actor.ToJson(),
        startRage == 0 ? JsonValue.List(isCaptain, startLife, wave) : JsonValue.List(isCaptain, startLife, wave, startRage));

    public static JsonValue? ListToJson(List<LogicBattleFighterStartInfo>? list) =>
        list is null ? null : JsonValue.ListOf(list.Select(fighter => fighter.ToJson()));

    public static List<LogicBattleFighterStartInfo>? ListFromJson(JsonValue? json) =>
        json is not { Kind: JsonKind.List, Count: > 0 } ? null
        : json.Count <= most ? [.. json.Select(entry => new LogicBattleFighterStartInfo(entry))]
        : throw new JsonException($"{json.Path.TrimStart('.')}: {json.Count} fighters on one side");
}
