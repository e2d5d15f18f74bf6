namespace Velmora.Game;

// Line-ups as the server tells them, and whether they are what the player fights with.
partial class BattleShareData
{
    /// <summary>The server's copy of the player's line-up from the last start of a stage; the next battle uses it up.</summary>
    internal static JsonValue? LastVerifyServerTeamData { get; set; }

    public static PlayerActor[] ParseTeamData(JsonValue json, out int captainId) => ParseTeamData(json, out captainId, out _);
    /// <summary>
    /// Reads [heroes, ship, captain, power], all but the first optional, or [[team, attributes, level]] of ranked enemies.
    /// </summary>
    public static PlayerActor[] ParseTeamData(JsonValue json, out int captainId, out int fightForce)
    {
        (captainId, fightForce) = (0, 0);
        if (json is not { Kind: JsonKind.List, Count: > 0 }) return [];
        if (ParseNpcTeamActors(json) is { } ranked)
        {
            captainId = ranked is [var first, ..] ? first.ID : 0;
            return ranked;
        }
        PlayerActor[] heroes = [.. json.Elements(0).Select(PlayerActor.CreatePlayerActor)];
        if (json.Has(1)) foreach (var hero in heroes) hero.ParseShipData(json[1]);
        (captainId, fightForce) = (json.Int(2, 0), json.Int(3, 0));
        return heroes;
    }

    /// <summary>Null when the team is no ranked one.</summary>
    public static PlayerActor[]? ParseNpcTeamActors(JsonValue json)
    {
        if (json[0] is not { Kind: JsonKind.List, Count: 3 } team || !team[0].IsNumber) return null;
        var (group, level) = (team.Int(1), team.Int(2));
        return [.. (DataTableMgr.Instance.GetRankNpcHeroTable(team.Int(0))?.data ?? []).Select(id =>
        {
            var enemy = PlayerActor.CreateNpcPlayerActor(id, level);
            enemy.SetAttributeNPC(group);
            return enemy;
        })];
    }

    /// <summary>Reads the result at the head of a record.</summary>
    public static bool IsBattleRecordWin(JsonValue recordJson) => recordJson.Int(0) > 0;

    /// <summary>Whether they fight alike.</summary>
    public static bool CompareActorAttr(PlayerActor actor1, PlayerActor actor2) => Traits(actor1).SequenceEqual(Traits(actor2));
    static int[] Traits(PlayerActor actor) =>
        [actor.Life, (int)actor.Attack, (int)actor.Defense, (int)actor.MagicAttack, (int)actor.MagicDefense, (int)actor.Lifesteal];

    /// <summary>
    /// A checked stage is fought with the line-up that the server knows. Where the player's own differs, that is reported.
    /// </summary>
    internal static void CheckSelfTeamData(LogicBattleStartInfo startInfo)
    {
        if (startInfo is not { isOffline: false, dungeonItem.CheckLevel: >= 2 } || LastVerifyServerTeamData is not { } kept) return;
        LastVerifyServerTeamData = null;
        PlayerActor[] team;
        int captain;
        try { team = ParseTeamData(kept, out captain); }
        catch (JsonException problem) { Log.E("The server's line-up cannot be read: {0}", problem.Message); return; }
        if (team.Length == 0) return;
        Compare(team, captain);
        startInfo.overrideLeftFighters = LogicBattleFighterStartInfo.Team(team, captain);
    }

    static void Compare(PlayerActor[] team, int captain)
    {
        var own = GameMgr.Player.TeamMembers;
        if (own.Length != team.Length) return;
        foreach (var hero in team)
        {
            if (Array.Find(own, member => member.ID == hero.ID) is not { } member) return;
            if (CompareActorAttr(member, hero)) continue;
            Log.SE("local actor {0}, ship {1}, server actor {2}, ship {3}, attribute not match!", member.ToJson(), member.ShipDataToJson(),
                hero.ToJson(), hero.ShipDataToJson());
            return;
        }
        var leader = GameMgr.Player.FightTeamData.CurrentActiveTeamPrefab?.TeamActors.FirstOrDefault(
            member => member is { IsCaptain: true })?.ActorId ?? 0;
        if (leader != captain) Log.SE("local captain {0}, server captain {1} not match!", leader, captain);
    }
}
