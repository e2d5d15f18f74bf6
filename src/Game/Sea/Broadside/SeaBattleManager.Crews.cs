namespace Velmora.Game;

/// <summary>Somebody who may fight on deck.</summary>
/// <param name="Life">The share that the cannons have left him.</param>
sealed record CrewMember(PlayerActor Hero, float Life);

// After cannons that have settled nothing, the crews meet. Everybody has what the duel has left him.
partial class SeaBattleManager
{
    const int whole = 10000, places = 5;

    internal CrewMember? LeftCrew(int place) => Player.FellowInventory.GetFellow(Progress.leftActors.ElementAtOrDefault(place)) is { } hero
        ? new(hero, Progress.leftLifes.ElementAtOrDefault(place) / (float)whole) : null;
    internal CrewMember? RightCrew(int place) => Row?.NPCList.ElementAtOrDefault(place) is { } id && PlayerActor.Npc(id) is { } npc
        ? new(npc, Progress.rightLifes.ElementAtOrDefault(place) / (float)whole) : null;

    /// <summary>
    /// Both crews look at each other, and everybody who still stands has somebody to
    /// fight. Where one side is beaten already, nobody has to choose.
    /// </summary>
    void MeetCrews()
    {
        if (GetLeftActorsFromUserData().Count == 0 || !Progress.rightLifes.Any(life => life > 0)) { StartCombat(); return; }
        if (Progress.leftCombats.Length == 0)
        {
            var standing = new Queue<int>(Enumerable.Range(0, Progress.rightLifes.Length).Where(place => Progress.rightLifes[place] > 0));
            Progress.leftCombats = [.. Progress.leftLifes.Select(life => life > 0 && standing.TryDequeue(out var enemy) ? enemy : -1)];
        }
        UIManager.Instance.OpenWhenIdle(PAGE_ID_SEA_BATTLE_START_COMBAT, new());
    }

    public void StartCombat()
    {
        if (Reached != ActivityStep.SeaBattleEnd) return;
        if (GetLeftActorsFromUserData().Count == 0) { OnCombatEnd(-1); return; }
        if (CreateCurrentDungeonItem() is not { } stage) { Leave(); return; }
        if (!Progress.rightLifes.Any(life => life > 0)) { OnCombatEnd(1); return; }
        var info = new LogicBattleStartInfo(null, stage, offline: true);
        info.overrideLeftFighters = LogicBattleFighterStartInfo.Team(GetLeftActorsFromUserData().OrderBy(Opponent), MyTeamCaptainId);
        info.overrideRightFighters = info.GetRightStartFighters();
        // With their lives the record can be fought again by somebody who knows nothing of this duel.
        foreach (var fighter in info.overrideLeftFighters) fighter.startLife = Left(0, fighter);
        foreach (var fighter in info.overrideRightFighters) fighter.startLife = Left(1, fighter);
        Player.SceneMgr.CurSceneItem = new(stage.ScreenId) { CurrentDungeon = stage };
        BattleShareData.LoadAndStart(info);

        int Left(int side, LogicBattleFighterStartInfo fighter)
        {
            double share = GetRoleCombatLife(side, fighter.actor.ID, (int)fighter.actor.NPCID);
            return Math.Max((int)Math.Round(share * fighter.actor.Life / whole), 1);
        }
        // They line up as they were paired; whoever has nobody comes last.
        int Opponent(PlayerActor hero) =>
            GetLeftCombat(Array.IndexOf(Progress.leftActors, hero.ID)) is >= 0 and var enemy ? enemy : places;
    }

    /// <summary>The stage of the crews' fight, with whoever is left on the other ship.</summary>
    public DungeonItem? CreateCurrentDungeonItem()
    {
        if (Row is not { } row || Tables.GetShipCorpsWarTable(row.CorpsWarId) is not { } war) return null;
        var stage = new DungeonItem(war.SceneId, war.DungeonId, true);
        if (stage.Id != war.DungeonId) return null;
        stage.SetRightMonstersWithCaptain(0,
            [.. row.NPCList.Where((_, place) => Progress.rightLifes.ElementAtOrDefault(place) > 0)
                .Select(PlayerActor.Npc)], row.NPCList.FirstOrDefault());
        return stage;
    }

    public List<PlayerActor> GetLeftActorsFromUserData() =>
        [.. Progress.leftActors.Where((_, place) => Progress.leftLifes.ElementAtOrDefault(place) > 0)
            .Select(Player.FellowInventory.GetFellow).OfType<PlayerActor>()];

    /// <summary>What a member of the crew has left of his life, in 1/10000.</summary>
    public int GetRoleCombatLife(int side, int id, int npcid)
    {
        var (all, lifes, wanted) = side == 0 ? (Progress.leftActors, Progress.leftLifes, id)
            : (Row?.NPCList ?? [], Progress.rightLifes, npcid);
        // Of two who are alike, the one who still stands.
        return all.Select((one, place) => one == wanted ? lifes.ElementAtOrDefault(place) : 0).FirstOrDefault(life => life > 0);
    }

    // Whom each hero wants to fight. It is kept with the rest, and shown.
    public int GetLeftCombat(int idx) => (uint)idx < (uint)Progress.leftCombats.Length ? Progress.leftCombats[idx] : -1;
    public int GetCombatFighterIdx(int rightIdx) =>
        Enumerable.Range(0, places).Where(place => GetLeftCombat(place) == rightIdx).DefaultIfEmpty(-1).First();
    public void SetLeftCombatById(int id, int val)
    {
        if (Array.IndexOf(Progress.leftActors, id) is >= 0 and var place) SetLeftCombat(place, val);
    }
    /// <summary>Whoever had this enemy takes over the other one.</summary>
    public void SetLeftCombat(int idx, int val)
    {
        var (before, pairs) = (GetLeftCombat(idx), Progress.leftCombats.ToList());
        while (pairs.Count <= idx) pairs.Add(-1);
        if (val >= 0) for (var i = 0; i < pairs.Count; i++) if (pairs[i] == val) pairs[i] = before;
        pairs[idx] = val;
        Progress.leftCombats = [.. pairs];
    }
}
