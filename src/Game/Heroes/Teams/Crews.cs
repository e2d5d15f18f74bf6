namespace Velmora.Game;

/// <summary>The crews of others, from the record in which the server tells them: [heroes, ship, captain, power].</summary>
static class Crews
{
    /// <summary>As a line-up that pages can show.</summary>
    public static (FightTeamPrefab Team, PlayerActor[] Heroes) Of(JsonValue record)
    {
        var heroes = BattleShareData.ParseTeamData(record, out var captain, out var power);
        var team = new FightTeamPrefab { IsOtherPlayer = true, CombatPower = power };
        foreach (var (place, hero) in heroes.Take(team.TeamActors.Length).Index())
        {
            hero.IsCaptain = captain > 0 && hero.ID == captain;
            team.TeamActors[place] = new(hero.ID) { Actor = hero, IsCaptain = hero.IsCaptain };
        }
        return (team, heroes);
    }

    /// <summary>As strong as they are: with what their ships give them.</summary>
    public static PlayerActor[] Of(JsonValue heroes, JsonValue ships, int captain)
    {
        var crew = BattleShareData.ParseTeamData(JsonValue.List(heroes.Copy(), ships.Copy()), out _);
        foreach (var hero in crew) hero.IsCaptain = hero.ID == captain;
        return crew;
    }

    /// <summary>Somebody stands in the player's line-up.</summary>
    public static bool IsReady =>
        GameMgr.Player.FightTeamData.CurrentActiveTeamPrefab?.TeamActors.Any(place => place?.Actor is not null) == true;
    /// <summary>The same; whoever has nobody to send is told so.</summary>
    public static bool Muster()
    {
        if (!IsReady) UIManager.Instance.MessagePopUp(KeywordsMgr.T("LINE_UP_EMPTY"));
        return IsReady;
    }

    /// <summary>The heroes of the player's line-up by place, 0 for nobody, as fights are begun with them.</summary>
    public static JsonValue Own => Ids(TranscriptTool.GetCurrentTeam());
    /// <summary>The same, or those whom he has picked for this kind of stage.</summary>
    public static JsonValue For(int sceneType) =>
        Ids(GameMgr.Player.TeamMgr.Picked(sceneType)?.Heroes.Select(hero => hero.ID) ?? TranscriptTool.GetCurrentTeam());
    public static JsonValue Ids(IEnumerable<int> heroes) => JsonValue.ListOf(heroes.Select(id => (JsonValue)id));
}
