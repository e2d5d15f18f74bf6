namespace Velmora.Game;

/// <summary>What a battle starts from: the stage, the fighters of both sides, and how it is to begin and end.</summary>
[Scripted]
public sealed partial class LogicBattleStartInfo
{
    const int common = SceneTypes.SCENE_TYPE_COMMON, elite = SceneTypes.SCENE_TYPE_ELITE;

    /// <summary>The battle's seed, when above 0.</summary>
    public int forceRandomValue;
    public IBattleScene? sceneItem;
    public BattleStage? dungeonItem;
    /// <summary>The fighters of a side; null for the player's line-up and the stage's enemies.</summary>
    public List<LogicBattleFighterStartInfo>? overrideLeftFighters, overrideRightFighters;
    public string? leftPlayerName, rightPlayerName;
    /// <summary>The combat power of each side, which counts in every hit.</summary>
    public int leftForce, rightForce;
    /// <summary>Shown as the replay of a battle that has been decided already.</summary>
    public bool isPlayingAutoBattle;
    /// <summary>Such a battle tells its end by an event instead of a page.</summary>
    public bool dispatchAutoBattleEnd;
    /// <summary>Not started through the server.</summary>
    public bool isOffline { get; private init; }
    /// <summary>The stage had been passed before.</summary>
    public bool IsDungeonPassed { get; private set; }

    public int SceneId => dungeonItem?.ScreenId ?? 0;
    public int DungeonId => dungeonItem?.Id ?? 0;
    public int DungeonType => dungeonItem?.Type ?? common;

    static IBattlePlayer? Player => IBattleGame.Instance.Player;

    /// <summary>The stage at which the player stands.</summary>
    public LogicBattleStartInfo()
    {
        sceneItem = Player?.Scene;
        dungeonItem = sceneItem?.Stage;
        isOffline = Player is null;
        IsDungeonPassed = GetDungeonPassed();
    }

    public LogicBattleStartInfo(IBattleScene? sceneItem, BattleStage? dungeonItem, bool offline)
    {
        (this.sceneItem, this.dungeonItem, isOffline) = (sceneItem, dungeonItem, offline);
        IsDungeonPassed = GetDungeonPassed();
    }

    public LogicBattleStartInfo(int sceneId, int dungeonId, bool offline)
    {
        var known = sceneId > 0 && dungeonId > 0;
        dungeonItem = IBattleGame.Instance.Stage(known ? sceneId : 0, dungeonId);
        if (known && dungeonItem.Id != dungeonId) { Journal.Error($"invalid dungeon {sceneId}:{dungeonId}"); return; }
        isOffline = offline || !known;
        IsDungeonPassed = GetDungeonPassed();
    }

    public LogicBattleStartInfo(int sceneId, int dungeonId, IBattleActor?[]? leftActors, IBattleActor?[]? rightActors, bool offline)
        : this(sceneId, dungeonId, offline) =>
        (overrideLeftFighters, overrideRightFighters) = (Team(leftActors), Team(rightActors));

    public LogicBattleStartInfo(int sceneId, int dungeonId, IBattleActor?[]? leftActors, IBattleActor?[]? rightActors, int leftCaptainId,
        int rightCaptainId, bool offline,
        int leftForce, int rightForce) : this(sceneId, dungeonId, leftActors, rightActors, offline)
    {
        SetCaptain(overrideLeftFighters, leftCaptainId);
        SetCaptain(overrideRightFighters, rightCaptainId);
        (this.leftForce, this.rightForce) = (leftForce, rightForce);

        static void SetCaptain(List<LogicBattleFighterStartInfo>? team, int id)
        {
            if (id > 0 && team?.Find(fighter => fighter.actor.ID == id) is { } captain) captain.isCaptain = true;
        }
    }

    public LogicBattleStartInfo(int sceneId, int dungeonId, IBattleActor?[]? leftActors, IBattleActor?[]? rightActors,
        int leftCaptainId, int rightCaptainId,
        int[]? leftLifes, int[]? rightLifes, bool offline) : this(sceneId, dungeonId, offline) =>
        (overrideLeftFighters, overrideRightFighters) = (Team(leftActors, leftCaptainId, leftLifes),
            Team(rightActors, rightCaptainId, rightLifes));

    /// <summary>Nobody stands on an empty place; a life that is not given is full.</summary>
    static List<LogicBattleFighterStartInfo>? Team(IBattleActor?[]? actors, int captain = 0, int[]? lifes = null) =>
        actors is not { Length: > 0 } ? null
        : [.. actors.Index().Where(place => place.Item is not null).Select(place => new LogicBattleFighterStartInfo(place.Item!)
        {
            isCaptain = captain > 0 && place.Item!.ID == captain, startLife = place.Index < lifes?.Length ? lifes[place.Index] : -1,
        })];

    /// <summary>
    /// [scene, stage, left fighters, left ships, right fighters, right ships, left force, right force], the last two optional.
    /// </summary>
    public LogicBattleStartInfo(JsonValue json, bool offline)
    {
        dungeonItem = IBattleGame.Instance.Stage(json.Int(0), json.Int(1));
        // A stage without tables still has its number.
        if (dungeonItem.Id == 0)
        {
            dungeonItem = IBattleGame.Instance.Stage(0, json.Int(1));
            dungeonItem.ScreenId = json.Int(0);
        }
        (overrideLeftFighters, overrideRightFighters) = (Side(json[2], json[3]), Side(json[4], json[5]));
        (leftForce, rightForce, isOffline) = (json.Int(6, 0), json.Int(7, 0), offline);

        static List<LogicBattleFighterStartInfo> Side(JsonValue fighters, JsonValue ships)
        {
            if (fighters.IsNone) _ = fighters.Elements();
            // An empty side stays empty; none at all would mean the player's own line-up.
            var side = LogicBattleFighterStartInfo.ListFromJson(fighters) ?? [];
            foreach (var fighter in side) fighter.actor.ParseShipData(ships);
            return side;
        }
    }

    /// <param name="forceConvertFighter">Writes out a side that follows from the
    /// line-up or the stage; otherwise it is written as an empty one.</param>
    public JsonValue ToJson(bool forceConvertFighter)
    {
        var left = forceConvertFighter ? GetLeftStartFighters() : overrideLeftFighters;
        var right = forceConvertFighter ? GetRightStartFighters() : overrideRightFighters;
        return JsonValue.List(SceneId, DungeonId, Fighters(left), Ships(left), Fighters(right), Ships(right), leftForce, rightForce);

        static JsonValue Fighters(List<LogicBattleFighterStartInfo>? side) =>
            LogicBattleFighterStartInfo.ListToJson(side) ?? JsonValue.List();
        static JsonValue Ships(List<LogicBattleFighterStartInfo>? side) =>
            side is [{ actor: { } first }, ..] ? first.ShipDataToJson() : JsonValue.List();
    }

    public List<LogicBattleFighterStartInfo> GetLeftStartFighters()
    {
        if (overrideLeftFighters is not null) return overrideLeftFighters;
        var fighters = Player?.Crew(isOffline ? 0 : DungeonType) ?? [];
        // Until a stage is passed, people of its story join in.
        if (dungeonItem is { } stage && !(IsDungeonPassed && !LogicBattle.global_force_unpassed_dungeon_by_external))
            AddWaves(fighters, stage.Helpers, stage.LeftMonsterCaptain);
        return fighters;
    }

    public List<LogicBattleFighterStartInfo> GetRightStartFighters()
    {
        if (overrideRightFighters is not null) return overrideRightFighters;
        var fighters = new List<LogicBattleFighterStartInfo>();
        if (dungeonItem is not { } stage) return fighters;
        AddWaves(fighters, stage.Enemies, stage.RightMonsterCaptain);
        if (fighters.Count > 0) rightForce = stage.RightMonsterForce;
        return fighters;
    }

    static void AddWaves(List<LogicBattleFighterStartInfo> fighters, IBattleActor?[]?[]? waves, Func<int, int> captain)
    {
        for (var wave = 0; wave < waves?.Length; wave++)
            foreach (var actor in waves[wave] ?? [])
                if (actor is not null)
                    fighters.Add(new(actor) { wave = wave, isCaptain = actor.NPCID > 0 && actor.NPCID == captain(wave) });
    }

    public bool GetDungeonPassed()
    {
        if (isOffline) return false;
        return DungeonType is not (common or elite) || dungeonItem is not { } stage || Player is not { } player || player.HasPassed(stage);
    }

    /// <summary>Gives the fighters the lives with which they left their last battle, in millionths; those below 0 are full.</summary>
    public void InitStartLifeByMillionPercent(int[]? leftMillionPercent, int[]? rightMillionPercent)
    {
        if (leftMillionPercent is { Length: > 0 }) Apply(overrideLeftFighters ??= GetLeftStartFighters(), leftMillionPercent);
        if (rightMillionPercent is { Length: > 0 }) Apply(overrideRightFighters ??= GetRightStartFighters(), rightMillionPercent);

        static void Apply(List<LogicBattleFighterStartInfo> side, int[] shares)
        {
            if (side.Count != shares.Length) return;
            foreach (var (fighter, share) in side.Zip(shares))
                // Whoever has any life left comes with at least one point of it; a wave must not wait for somebody who never comes.
                if (share >= 0) fighter.startLife =
                    Math.Max(BattleMath.Round((float)((double)fighter.actor.Life * share / 1000000)), Math.Min(share, 1));
        }
    }
}
