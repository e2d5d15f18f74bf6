namespace Velmora.Game;

/// <summary>Everybody in one battle, by side, dead and alive.</summary>
public sealed class FighterManager(LogicBattle battle) : IDisposable
{
    /// <summary>What there is once for each side.</summary>
    sealed class Side
    {
        public readonly List<Fighter> Alive = [];
        public Fighter? Captain;
        public int TeamShields;
        public int[] SceneBuffs = [], ShipBuffs = [];
    }

    const int expedition = SceneTypes.SCENE_TYPE_YUANZHENG, guildCommon = SceneTypes.SCENE_TYPE_ALLIANCE_COMMON,
        guildHonour = SceneTypes.SCENE_TYPE_ALLIANCE_HONOR;

    readonly Side[] sides = [new(), new()];
    int nextInstanceId;

    internal int NextInstanceId() => nextInstanceId++;
    Side Of(int side) => sides[side == 0 ? 0 : 1];

    public LogicBattle Battle => battle;
    /// <summary>
    /// Both sides and all waves, the gone included, sorted by the line-up; whoever
    /// joins later stands behind. Everything happens in this order.
    /// </summary>
    public List<Fighter> AllFighters { get; } = [];
    /// <summary>The living, in the order in which they came or came back.</summary>
    public List<Fighter> Fighters { get; } = [];
    public List<Fighter> DeadFighters { get; } = [];
    public List<Fighter> LeftGroup => sides[0].Alive;
    public List<Fighter> RightGroup => sides[1].Alive;
    public List<Fighter> Group(int side) => Of(side).Alive;
    public Fighter? LeftCaptain => sides[0].Captain;
    public Fighter? RightCaptain => sides[1].Captain;
    public Fighter? Captain(int side) => Of(side).Captain;
    public bool IsDisposed { get; private set; }
    public bool HasInitializedFighters { get; private set; }

    internal void InitializeCurrentSceneFighters()
    {
        if (HasInitializedFighters) return;
        var left = battle.LeftStartFighters;
        var right = battle.RightStartFighters;
        foreach (var start in left) if (start.startLife != 0) AddFighter(start, 0);
        foreach (var start in right) if (start.startLife != 0) AddFighter(start, 1);
        try { ReadBuffs(left, right); }
        catch (Exception problem) { Journal.Exception(problem, "The buffs of a scene cannot be read"); }
        SortAllFighter();
        HasInitializedFighters = true;
    }

    void ReadBuffs(List<LogicBattleFighterStartInfo> left, List<LogicBattleFighterStartInfo> right)
    {
        var tables = DataTableMgr.Instance;
        switch (battle.DungeonType)
        {
            case expedition:
                Share(tables.GetYuanZhengBuffDungeonId(battle.DungeonId));
                sides[0].ShipBuffs = ShipBuffs(left);
                sides[1].ShipBuffs = ShipBuffs(right);
                break;
            case guildCommon or guildHonour: Share(IBattleGame.Instance.GuildBuffs(battle.SceneId, battle.DungeonId)); break;
        }

        void Share(int[][]? buffs)
        {
            // A list for one side only is a mistake, after which peers read no further: the ships' buffs are then missing too.
            if (buffs is { Length: > 0 }) for (var side = 0; side < sides.Length; side++) sides[side].SceneBuffs = buffs[side];
        }
        int[] ShipBuffs(List<LogicBattleFighterStartInfo> team) =>
            team is [{ actor: { } first }, ..] && first.Ship is { } ship
                ? tables.GetYuanZhengShipBuff(ship.Id, ship.Level, battle.SceneId) ?? [] : [];
    }

    internal Fighter AddFighter(LogicBattleFighterStartInfo start, int side) => Add(Fighter.CreateFighter(this, start, side));
    internal Fighter AddFighter(IBattleActor actor, int side, int wave) => Add(Fighter.CreateFighter(this, actor, wave, side, null));
    internal void AddFighters(IBattleActor[] actors, int side, int wave) { foreach (var actor in actors) AddFighter(actor, side, wave); }
    Fighter Add(Fighter fighter)
    {
        AllFighters.Add(fighter);
        return fighter;
    }

    /// <summary>Leaves those of equal value in an order of its own, which replays know.</summary>
    public void SortAllFighter() => BattleOrder.ExchangeSort(AllFighters, (later, earlier) => earlier.PositionValue < later.PositionValue);

    /// <summary>One step: first everybody acts, then everybody decides.</summary>
    internal void FixedUpdate(float deltaTime)
    {
        for (var i = 0; i < AllFighters.Count; i++)
            if (AllFighters[i] is { IsSpawned: true, IsDisposed: false } fighter) fighter.FixedUpdate(deltaTime);
        for (var i = 0; i < AllFighters.Count && battle.CurrentBattleField is { CurrentState: LogicBattleFieldStateType.Fighting }; i++)
            if (AllFighters[i] is { IsSpawned: true, IsDisposed: false, IsAlive: true, AIEnable: true, Actor.IsDisposed: false } fighter)
                fighter.AI!.Update(deltaTime);
    }

    // Who lives and who leads
    internal void OnFighterSpawned(Fighter fighter)
    {
        Group(fighter.TeamSide).Add(fighter);
        if (fighter.StartInfo is { isCaptain: true }) ChangeCaptain(fighter);
        Fighters.Add(fighter);
    }
    internal void ChangeCaptain(Fighter fighter)
    {
        fighter.InheritRage(Captain(fighter.TeamSide));
        Of(fighter.TeamSide).Captain = fighter;
    }
    internal void OnFighterDie(Fighter fighter)
    {
        if (Fighters.Remove(fighter)) Group(fighter.TeamSide).Remove(fighter);
        if (!DeadFighters.Contains(fighter)) DeadFighters.Add(fighter);
    }
    internal void OnFighterRelive(Fighter fighter)
    {
        DeadFighters.Remove(fighter);
        Group(fighter.TeamSide).Add(fighter);
        Fighters.Add(fighter);
    }
    internal void OnFighterDisposed(Fighter fighter)
    {
        Fighters.Remove(fighter);
        Group(fighter.TeamSide).Remove(fighter);
        DeadFighters.Remove(fighter);
    }

    // The ultimate skill, for which everybody else stands still
    public Fighter? SoloFighter { get; private set; }
    /// <summary>His living team mates who have an ultimate skill too.</summary>
    public IBattleActor[] AssistActors { get; private set; } = [];
    /// <summary>The levels of their ultimate skills.</summary>
    public int AssistValue { get; private set; }

    internal void SetSoloFighter(Fighter? fighter)
    {
        if (fighter == SoloFighter) return;
        SoloFighter = fighter;
        if (fighter is not null) UpdateAssistInfo(fighter);
        battle.Listener?.OnSoloMode(fighter);
    }
    internal void UpdateAssistInfo(Fighter? exceptFighter)
    {
        AssistActors = exceptFighter is null ? [] : [.. Group(exceptFighter.TeamSide)
            .Where(mate => mate != exceptFighter && mate.Actor.UltraSkill is { IsEnabled: true }).Select(mate => mate.Actor)];
        AssistValue = AssistActors.Sum(actor => actor.UltraSkill!.Level);
    }

    // Buffs of the scene and of the ships, and shields over a whole side
    public int LeftTeamShieldCnt => sides[0].TeamShields;
    public int RightTeamShieldCnt => sides[1].TeamShields;
    internal void CountTeamShield(int side, int change) => Of(side).TeamShields += change;

    internal void CastSceneBuffs()
    {
        for (var side = 0; side < sides.Length; side++) foreach (var buff in sides[side].SceneBuffs) CastSceneBuff(buff, side);
        for (var side = 0; side < sides.Length; side++) foreach (var buff in sides[side].ShipBuffs) CastSceneBuff(buff, side);
    }
    internal void CastSceneBuff(int buffid, int ownTeam)
    {
        if (BuffData.Of(buffid) is not { } buff) return;
        var received = false;
        for (var i = 0; i < Fighters.Count; i++)
        {
            var fighter = Fighters[i];
            if (!BattleBuff.PreCheckSceneBuffTargetRules(buff, ownTeam, fighter)) continue;
            fighter.BuffMgr.AddBuff(null, null, buffid, null, 0);
            received = true;
        }
        if (ownTeam == 0 && received) battle.Listener?.Raise(EID_BATTLE_NEW_SCENE_BUFF, buff);
    }

    /// <returns>What goes through.</returns>
    internal int DamageOnTeamShield(int damage, int teamSide)
    {
        if (Of(teamSide).TeamShields <= 0) return damage;
        for (var i = 0; i < Fighters.Count && damage >= 1; i++)
            if (Fighters[i].TeamSide == teamSide) damage = Fighters[i].BuffMgr.DamageOnTeamShield(damage);
        return damage;
    }

    // Questions
    /// <summary>The living, then the dead who will come back.</summary>
    public List<Fighter> RealAliveFighters =>
        [.. Fighters, .. DeadFighters.Where(fighter => fighter is { IsDisposed: false, IsRealAlive: true })];
    public bool IsAllFighterLoaded => AllFighters.TrueForAll(fighter => fighter.IsLoaded);
    public List<Fighter> GetUnSpawnedFighters(int wave, int team) =>
        AllFighters.FindAll(fighter => !fighter.IsSpawned && fighter.Wave == wave && fighter.TeamSide == team);
    public List<Fighter> GetAllLeftSortedFighters()
    {
        var left = AllFighters.FindAll(fighter => fighter.TeamSide == 0);
        BattleOrder.SortList(left, (a, b) => b.PositionValue - a.PositionValue);
        return left;
    }
    /// <summary>The idx-th of those with that id, or the last one when there are fewer.</summary>
    public Fighter? GetFighterByID(int id, int teamid, int idx) =>
        AllFighters.Where(fighter => fighter.TeamSide == teamid && fighter.Id == id).Take(idx + 1).LastOrDefault();
    public Fighter? GetFighterByInstanceID(int instanceid) => AllFighters.Find(fighter => fighter.InstanceId == instanceid);

    /// <summary>One fighter who fails to go keeps nobody else.</summary>
    public void Dispose()
    {
        if (IsDisposed) return;
        IsDisposed = true;
        for (var i = 0; i < AllFighters.Count; i++)
        {
            try
            {
                if (AllFighters[i].IsDisposed) battle.Listener?.OnDisposed(AllFighters[i], true); else AllFighters[i].Dispose(true);
            }
            catch (Exception problem) { Journal.Exception(problem, "A fighter fails to go"); }
        }
        foreach (var list in new[] { AllFighters, Fighters, DeadFighters, LeftGroup, RightGroup }) list.Clear();
        sides[0].Captain = sides[1].Captain = SoloFighter = null;
        HasInitializedFighters = false;
    }
}
