namespace Velmora.Game;

/// <summary>The player's heroes, and those that he could still win.</summary>
[Scripted]
public sealed partial class FellowData : IDisposable
{
    readonly List<PlayerActor> heroes = [], others = [];

    public FellowData() => Listen(this, EID_SERVER_TIME_NOTIFY, e =>
    {
        if (e.Code == TimeInfo.GAME_RESET_HOUR) AskForSkillPointsAgain();
    });

    public int Count => heroes.Count;
    public PlayerActor? this[int index] => (uint)index < (uint)heroes.Count ? heroes[index] : null;
    /// <summary>The list itself, in its order.</summary>
    public List<PlayerActor> GetAllFellow() => heroes;
    public PlayerActor? GetFellow(int id) => heroes.Find(hero => hero.ID == id);
    public bool ContainsID(int id) => GetFellow(id) is not null;
    /// <summary>0 also for a hero whom the player does not have.</summary>
    public int GetIndex(int id) => Math.Max(heroes.FindIndex(hero => hero.ID == id), 0);
    public int GetIndex(PlayerActor hero) => GetIndex(hero.ID);

    public PlayerActor? GetFellowNotHave(int id) => others.Find(hero => hero.ID == id);
    /// <param name="type">A <see cref="Position_Type"/>; 0 gives all.</param>
    public List<PlayerActor> GetAllFellowNotHave(int type)
    {
        RemoveFellow();
        return type == 0 ? others : others.FindAll(hero => (int)hero.PositionRule == type);
    }
    public int GetFreeFellowNum() => heroes.Count(hero => hero.FellowState == HeroPlayerActor.FELLOW_STATE_FREE);
    public int GetFellowsCountByS(bool isSFellow) =>
        heroes.Count(hero => !isSFellow || hero.MayLead);

    /// <summary>A full list has arrived: questions are answered from memory.</summary>
    public bool IsGotFellowList { get; set; }

    /// <summary>Takes over the server's list. Heroes who are there already stay the same objects; nobody ever leaves.</summary>
    public void SyncFellowList(JsonValue list)
    {
        if (list is { Kind: JsonKind.List, Count: > 0 }) Take(list);
    }

    void Take(JsonValue list)
    {
        foreach (var record in Reading.List(list, Reading.Record<HeroRecord>, lenient: true))
        {
            var hero = GetFellow(record.Hero);
            var known = hero is not null;
            hero ??= PlayerActor.CreatePlayerActor(record.Hero);
            if (!hero.valid) { Log.e("玩家拥有的英雄 {0} 无效", record.Hero); continue; }
            if (!known) heroes.Add(hero);
            Fill((HeroPlayerActor)hero, record);
        }
        Sort();
        ListOthers();
        IsGotFellowList = true;
    }

    void Fill(HeroPlayerActor hero, HeroRecord record)
    {
        hero.IsLocalPlayerFellow = true;
        (hero.Exp, hero.Level, hero.Star, hero.Angle, hero.Quality) =
            (record.Exp, record.Level, record.Star, record.Angle, record.Quality);
        SetSkills(hero, record.Skills);
        foreach (var entry in record.Potential)
            if (entry is [var attribute, var value, ..]) hero.PotentialData.SetAttr(attribute, value);
        hero.FellowRelation.ActivedRelationItemIDs = [.. record.Bonds.Distinct()];
        hero.ShipAdd?.SetAtt((ShipItem?)null);
        FillUp(hero);
    }

    static void SetSkills(PlayerActor hero, int[] levels)
    {
        for (var seq = 0; seq < Math.Min(levels.Length, PlayerActor.AUTO_SKILL_COUNT); seq++)
            if (hero.GetSkill(seq) is { } skill) skill.Level = levels[seq];
    }

    /// <summary>The line-up first, then the stronger.</summary>
    public void Sort()
    {
        // Working out a power can mark another hero as changed, so all of them are settled before they are compared.
        var order = heroes.ConvertAll(hero => (Hero: hero, Power: hero.CompareCombatPower));
        Common.ExchangeSort(order,
            (one, other) => one.Hero.PrepareFight != other.Hero.PrepareFight ? one.Hero.PrepareFight : one.Power > other.Power);
        for (var i = 0; i < order.Count; i++) heroes[i] = order[i].Hero;
    }

    public void SortUnHaveFellow()
    {
        var order = others.OrderByDescending(hero => hero.RoleMark).ThenByDescending(hero => hero.Soul).ThenBy(hero => hero.ID).ToArray();
        others.Clear();
        others.AddRange(order);
    }

    void ListOthers()
    {
        RemoveFellow();
        foreach (var role in DataTableMgr.Instance.Rows<RoleTable>())
            if (HeroRules.IsHero(role.id) && !ContainsID(role.id) && GetFellowNotHave(role.id) is null)
                others.Add(PlayerActor.CreatePlayerActor(role.id));
        SortUnHaveFellow();
    }
    /// <summary>Whoever has joined is no longer among those that could be won.</summary>
    public void RemoveFellow() => others.RemoveAll(hero => ContainsID(hero.ID));

    /// <summary>Heroes who came a second time and became souls; the reward pages tell the player and take them off.</summary>
    public List<int> AllFellowToPeaceID { get; set; } = [];

    public void AddFellow(int id) => AddFellow(PlayerActor.CreatePlayerActor(id));
    /// <summary>A hero joins. One whom the player has already becomes souls.</summary>
    public void AddFellow(PlayerActor item)
    {
        if (ContainsID(item.ID))
        {
            GameMgr.Player.Inventory.AddItem(item.ID + PlayerActorUtil.SoulOffset, (int)EItemType.SOUL, item.SoulToFellow);
            Log.e("Fellow already existed! AddFellow failed! ID: {0}", item.ID);
        }
        else
        {
            item.IsNew = item.IsLocalPlayerFellow = true;
            item.ShipAdd?.SetAtt((ShipItem?)null);
            if (item.FellowRelation is { } bonds) bonds.IsChangeShipRelation = true;
            heroes.Add(item);
            RemoveFellow();
            Sort();
            EventMgr.Raise(EID_TASK_SUMMON_FELLOW, 1);
            AchievementForApple.Instance.ReportArchivement(AchievementType.FellowCount, heroes.Count);
            if (item.MayLead)
                AchievementForApple.Instance.ReportArchivement(AchievementType.SFellowCount, GetFellowsCountByS(true));
        }
        if (!IsGotFellowList) return;
        foreach (var hero in heroes)
            if (hero.FellowRelation is { } bonds) bonds.IsChangeFellowRelation = true;
    }
    public void RemoveFellow(int id) { if (GetFellow(id) is { } hero) heroes.Remove(hero); }

    /// <summary>Heroes whose experience is full until they can rise again.</summary>
    public List<int> ExpOverflowFellowIDs { get; } = [];

    /// <summary>Experience above what the level holds is lost; the hero is remembered.</summary>
    public void FillUp(PlayerActor hero)
    {
        if (hero.Exp < hero.ExpMax) return;
        hero.Exp = hero.ExpMax;
        if (!ExpOverflowFellowIDs.Contains(hero.ID)) ExpOverflowFellowIDs.Add(hero.ID);
    }

    /// <summary>New level and experience from the server.</summary>
    internal void SetGrowth(PlayerActor? hero, int level, int exp)
    {
        if (hero is null) return;
        (hero.Level, hero.Exp) = (level, exp);
        FillUp(hero);
    }

    public void Dispose()
    {
        foreach (var hero in heroes.Concat(others)) hero.Dispose();
        heroes.Clear();
        others.Clear();
    }
}
