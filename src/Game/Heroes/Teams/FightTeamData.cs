namespace Velmora.Game;

/// <summary>The line-ups that the server knows. One of them sails: it fights, and it alone is changed.</summary>
[Scripted]
public sealed partial class FightTeamData : IDisposable
{
    public const int MaxTeamPrefabNum = 4;

    static LocalPlayerInfoData Player => GameMgr.Player;
    static PlayerActor? Hero(int id) => id == 0 ? null : Player.FellowInventory.GetFellow(id);

    /// <summary>Places stay empty until the server fills them.</summary>
    public FightTeamPrefab?[] FightTeamPrefabs { get; private set; } = new FightTeamPrefab?[MaxTeamPrefabNum];
    public FightTeamPrefab? CurrentActiveTeamPrefab { get; private set; }
    /// <summary>The active line-up, or else the first.</summary>
    internal FightTeamPrefab? Shown => CurrentActiveTeamPrefab ?? FightTeamPrefabs.FirstOrDefault();
    /// <summary>A hero who would complete a bond of the line-up and isn't aboard. His keepsakes stand for him.</summary>
    internal bool Misses(int item)
    {
        var hero = DataTableMgr.Instance.GetItemTable(item)?.ItemType == (int)EItemType.SOUL ? item - PlayerActorUtil.SoulOffset : item;
        return Shown?.IsContainsRelationID(hero) == true && GameMgr.Player.FellowInventory.GetFellow(hero) is null;
    }
    public bool GotTeamInfo { get; private set; }

    public bool IsMember(int actorId) => FightTeamPrefabs.Any(team => team?.IsMember(actorId) ?? false);
    public void SetActorDataDirty() { foreach (var hero in CurrentActiveTeamPrefab?.Actors ?? []) hero.DataDirty = true; }

    /// <summary>A line-up that doesn't sail and wears this gear or gem, which counts as free meanwhile.</summary>
    internal FightTeamPrefab? Keeper(VirtualItem thing) => Array.Find(FightTeamPrefabs,
        team => team != CurrentActiveTeamPrefab && team?.Members.Any(member => member.Wears(thing)) == true);

    /// <summary>Before something of another line-up melts or is used up, the player hears whose it is.</summary>
    internal void LetGo(IEnumerable<VirtualItem> things, Action go)
    {
        if (things.Select(Keeper).FirstOrDefault(keeper => keeper is not null) is not { } wearer) go();
        else UIManager.Instance.Confirm(KeywordsMgr.T("MSG_MELT_WORN").Fill(wearer.Name), go);
    }

    public void SyncTeamInfo(JsonValue response)
    {
        if (response is not { Kind: JsonKind.List, Count: > 0 }) return;
        Take(response, pushed: true);
        Player.FellowInventory.Sort();
    }

    /// <param name="pushed">Only then the list tells who serves in the cabins.</param>
    void Take(JsonValue list, bool pushed)
    {
        var records = Reading.Array(list, Reading.Record<LineUp>)[..Math.Min(list.Count, MaxTeamPrefabNum)];
        var sailing = Math.Max(Array.FindLastIndex(records, record => record.Sails), 0);
        var teams = new FightTeamPrefab?[MaxTeamPrefabNum];
        foreach (var (place, record) in records.Index()) teams[place] = Build(record, place, place == sailing);

        var (old, now) = (FightTeamPrefabs, teams[sailing]);
        foreach (var member in CurrentActiveTeamPrefab?.Members ?? [])
        {
            if (now?.IsMember(member.ActorId) ?? false) { member.SetActorUnPrePare(); continue; }
            member.SwitchMemberDown();
            member.CloseCabins();
        }
        (FightTeamPrefabs, CurrentActiveTeamPrefab, GotTeamInfo) = (teams, now, true);
        foreach (var team in old) team?.Dispose();

        foreach (var member in now?.Members ?? []) member.SetActorPrePare();
        if (pushed && records.Length > 0) Settle(records[sailing].Places);
        foreach (var team in teams) team?.SetRelation();
        Player.FightPowerDirty = true;
    }

    static FightTeamPrefab Build(LineUp record, int index, bool active)
    {
        var team = new FightTeamPrefab();
        team.SetIndex(index);
        team.SetName(record.Name);
        team.Mark(record.Sails || active);
        foreach (var (place, entry) in record.Places.Take(team.TeamActors.Length).Index())
        {
            var member = team.TeamActors[place] = new(entry.Hero) { IsCaptain = entry.Leads };
            member.InitEquipments(entry.Equipment, entry.EquipmentItems);
            if (entry.GemItem is not null) member.InitGems([.. (entry.Gem ?? []).Take(1)], [.. entry.GemItem.Take(1)]);
        }
        return team;
    }

    static void Settle(LineUpPlace[] members)
    {
        var known = members.Where(member => member.Cabins is not null && Hero(member.Hero) is not null).ToArray();
        foreach (var member in members) Hero(member.Hero)?.AdjutantData?.MoveIn(null);
        // Adjutants may have changed cabins, so all leave before anybody comes in.
        foreach (var member in known)
            foreach (var cabin in Hero(member.Hero)!.AdjutantData?.CurAdjutantCabinItems ?? []) cabin?.Free();
        // Some of them sail themselves now.
        foreach (var member in members) Hero(member.Hero)?.FellowState = HeroPlayerActor.FELLOW_STATE_IN_TEAM;
        foreach (var member in known)
        {
            if (Hero(member.Hero)!.AdjutantData is not { CurAdjutantCabinItems: { } cabins } set) continue;
            foreach (var (cabin, entry) in cabins.Zip(member.Cabins!))
                if (cabin is not null && entry is [var adjutant, var level, ..])
                    (cabin.Level, cabin.AdjutantFellow) = (level, Hero(adjutant));
            set.Settle();
        }
    }

    public void Dispose()
    {
        foreach (var team in FightTeamPrefabs) team?.Dispose();
        (FightTeamPrefabs, CurrentActiveTeamPrefab) = ([], null);
    }
}
