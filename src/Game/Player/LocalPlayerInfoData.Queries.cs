namespace Velmora.Game;

partial class LocalPlayerInfoData
{
    int mFightPower;
    bool fightPowerDirty;

    /// <summary>Set by whatever may change the strength of a hero.</summary>
    public bool FightPowerDirty
    {
        get => fightPowerDirty;
        set { fightPowerDirty = value; FightTeamData.SetActorDataDirty(); }
    }

    /// <summary>Of the active line-up.</summary>
    public int FightPower
    {
        get
        {
            if (FightTeamData.CurrentActiveTeamPrefab is not { } team) return 0;
            if (!fightPowerDirty) return mFightPower;
            fightPowerDirty = false;
            return mFightPower = team.CombatPower;
        }
    }

    public PlayerActor[] TeamMembers => [.. Members.Select(member => member.Actor!)];
    public PlayerActor? TeamCaptain => Members.FirstOrDefault(member => member.IsCaptain)?.Actor;
    IEnumerable<TeamMember> Members =>
        (FightTeamData.CurrentActiveTeamPrefab?.TeamActors ?? []).OfType<TeamMember>().Where(member => member.Actor is not null);

    /// <summary>Hero id and combat power of each member of the active line-up.</summary>
    public List<int[]> FetchFellowFightPowers() => FightTeamData.CurrentActiveTeamPrefab?.FetchFellowFightPowers() ?? [];

    public void RequestUpdateChangedFellowPower(List<int[]> changedFellowPowerPairs) =>
        Client.Instance.XorCall("fellow_might_update",
            JsonValue.ListOf(changedFellowPowerPairs.Select(pair => JsonValue.List(pair[0], pair[1]))));

    public bool IsFightMember(int actorId) =>
        FightTeamData.IsMember(actorId) || FellowInventory.GetFellow(actorId) is { FellowState: not 0 };

    /// <summary>The hero would complete a bond of somebody in the line-up.</summary>
    public bool IsAShowTeamMemberRelation(int heroId) =>
        FightTeamData.Shown?.Actors.Any(hero => hero.IsARelationHero(heroId) && !hero.ActivatedRelationItem(heroId)) ?? false;

    /// <summary>How much the player has, wherever it is kept.</summary>
    public int GetItemCount(int id, int type) => (EItemType)type switch
    {
        EItemType.BASE => Currency.Held(id),
        EItemType.GEM => GemMgr.AllGems.Count(gem => gem.ID == id),
        EItemType.GEM_FRAGMENT => GemMgr.GetFragmentCount(id),
        _ => Inventory.GetItemQuantity(id),
    };
    public int GetItemCount(int id) => DataTableMgr.Instance.GetItemTable(id) is { } row ? GetItemCount(id, row.ItemType) : 0;

    /// <summary>Pays before the server has confirmed it. False when there is not enough.</summary>
    public bool SimulateCostItem(int id, int type, int count) => type == (int)EItemType.BASE ? SimulateCostBaseMoney(id, count)
        : Inventory.SimulateCostItem(id, count);

    public bool HasJointedGuild => GuildMgr.HasJoinedGuild();

    /// <summary>Whoever has left a guild waits a day and a minute. Says how long when it is too early.</summary>
    public bool CanReqJoinGuild()
    {
        const int wait = 86460;
        if (GuildLeaveTime == 0) return true;
        var elapsed = (long)TimeSync.ServerTimeSeconds - GuildLeaveTime;
        if (elapsed >= wait) return true;
        UIManager.Instance.MessagePopUp(KeywordsMgr.T("MSG_GUILD_EXIT_BEFORE_ENTER_LEFT_TIME")
            .Fill(TimeLeft.In(Math.Min(wait - elapsed, wait - 60)).Clock));
        return false;
    }

    public bool HasHead(int id) => headList?.Contains(id) ?? false;
    public void AddHead(int id) => (headList ??= []).Add(id);
}
