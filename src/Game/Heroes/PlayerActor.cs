namespace Velmora.Game;

[Scripted]
public enum Pro_Type { Pro_Type_0, Pro_Type_1, Pro_Type_2, Pro_Type_3, Pro_Type_4 }

/// <summary>
/// Anyone who fights, as the rest of the game sees him: a hero of the player, one read from a snapshot, a hero's souls shown as the hero,
/// or an enemy of a stage. This base holds what all of them have; what only heroes have is neutral here.
/// </summary>
[Scripted]
public partial class PlayerActor : VirtualItem
{
    public const int AUTO_SKILL_COUNT = 4, DEFAULT_SORT = 0, LEVEL_SORT = 0;
    public static int SortType { get; set; }

    RoleAttributeData? role;
    RoleQualityUpData? quality;
    List<BadgeItem>? npcBadges;

    public PlayerActor() { }
    public PlayerActor(int id) : base(id) { }

    /// <summary>All its tables were found.</summary>
    public bool valid { get; protected set; }
    protected RoleAttributeData Role => role ?? RoleAttributeData.None;
    public AvatarData? AvatarData { get; protected set; }
    public RoleGrowAttributeData? GrowAttributeData { get; protected set; }

    // Who he is.
    protected void Rename(string name) { if (role is not null) role.name = name; }
    public new string Name => Role.name;
    public new string Description => Role.description;
    public string SpesialDes => Role.spesialDes;
    public int AvatarID => Role.avatarID;
    /// <summary>1 is male.</summary>
    public int Sex => Role.sex;
    public int CharacterType => Role.characterType;
    public int RoleMark => Role.roleMark;
    public string RoleMarkStr => PlayerActorUtil.GetMark(RoleMark);
    public int MainAttributeType => Role.mainAttr;
    public int PositionValue => role is null ? 1 : Role.positionValue;
    public Position_Type PositionRule => role is null ? Position_Type.Position_None
        : PositionValue < 100 ? Position_Type.Position_Front : PositionValue < 200 ? Position_Type.Position_Middle
        : Position_Type.Position_Back;
    public int MaxStar => Role.MaxStar;
    public string PowerLevel => Role.powerLevel;
    public string ViabilityLevel => Role.viabilityLevel;
    public string ControlLevel => Role.controlLevel;
    public string AssistLevel => Role.assistLevel;
    public int FellowCampID => Role.FellowCampID;
    public string FellowCampDesc => Role.FellowCampDesc;
    public string GetHeroShowPrefabName() => AvatarData.ShowName(AvatarData?.prefab);
    /// <summary>0 for heroes that are no ghosts.</summary>
    public int GhostReliveBuffId => DataTableMgr.Instance.GetActorGhostReliveBuffId(ID);

    // How far he has grown.
    int level, star, angle;

    public int Level
    {
        get => level;
        set
        {
            ToldIfFighting();
            (level, DataDirty) = (value, true);
            SetMaxExp(value);
            PotentialData?.ResetMaxData(RoleMark, value);
        }
    }
    /// <summary>Sets the level alone.</summary>
    protected void StoreLevel(int value) => level = value;
    public int LevelMax => GameMgr.Player.FellowLevelMax;
    public int Exp { get; set; }
    public int ExpMax { get; set; }
    public void SetMaxExp(int lv) => ExpMax = DataTableMgr.Instance.GetRoleLevelTable(lv)?.HeroExp ?? ExpMax;
    public int GetMaxExp(int lv) => DataTableMgr.Instance.GetRoleLevelTable(lv)?.HeroExp ?? 0;

    public virtual int Star
    {
        get => star = Math.Max(star, 1);
        set { ToldIfFighting(); star = value; }
    }
    protected void StoreStar(int value) => star = value;
    public int Angle { get => angle is < 0 or > 5 ? 0 : angle; set { angle = value; ToldIfFighting(); } }

    /// <summary>From 1 to 24.</summary>
    public new int Quality
    {
        get => base.Quality;
        set
        {
            base.Quality = value;
            GetRoleQualityUpAttributeData(value);
            PotentialData?.ResetMaxData(RoleMark, Level);
        }
    }
    public void GetRoleQualityUpAttributeData(int quality) => this.quality = new(RoleMark, CharacterType, quality);
    public RoleQualityUpData QualityData => quality ??= new(RoleMark, CharacterType, base.Quality);
    public int QualityRank => PlayerActorUtil.GetQualityRank(Quality);
    public int QualityUpMoneyID => QualityData.MoneyCost?.ID ?? 1;
    public int QualityUpMoneyCount => QualityData.MoneyCost?.Count ?? 0;
    public bool CanQualityUp => Level >= QualityData.LevelLimit && Currency.Held(QualityUpMoneyID) >= QualityUpMoneyCount
        && QualityData.Materials.TrueForAll(material => GameMgr.Player.Inventory.GetItemQuantity(material.ID) >= material.Count);
    public int StarUpGold => SoulInfo.Instance.GetStarUpGold(ID, Star);

    void ToldIfFighting()
    {
        if (GameMgr.Instance?.LocalPlayerInfo is { } player && player.IsFightMember(ID)) player.FightPowerDirty = true;
    }

    // Where he stands.
    /// <summary>0 free, 1 an adjutant, 2 in the line-up.</summary>
    public int FellowState { get; set; }
    /// <summary>The cabin in which he serves as an adjutant.</summary>
    public AdjutantCabinItem? Cabin { get; set; }
    /// <summary>In the line-up that is being put together.</summary>
    public bool PrepareFight { get; set; }
    /// <summary>Only heroes above mark A can be captain.</summary>
    public bool MayLead => EnumInfo.PlayerActorRoleMarkInfo.GreaterThanA(RoleMark);
    public bool IsCaptain { get; set => field = value && EnumInfo.PlayerActorRoleMarkInfo.GreaterThanA(RoleMarkStr); }
    /// <summary>Of the player's own roster, as opposed to somebody else's hero.</summary>
    public bool IsLocalPlayerFellow { get; set; }
    public bool IsHaving { get; set; }
    public bool IsNew { get; set; }
    public bool IsDropBox { get; set; }

    public BadgeItem? BadgeItem { get; set; }
    /// <summary>Partners of somebody else's hero: hero and star.</summary>
    public List<int[]>? RemoteRelationFellowInfo { get; set; }
    /// <summary>The expedition ship of somebody else's hero.</summary>
    public int RemoteActorExpeditionShipId { get; set; }

    /// <summary>Why the last check of a rise has failed, for the pages.</summary>
    public string ConditionNotEnoughDes { get; protected set; } = "";

    /// <summary>Takes partners as given and counts every bond as active.</summary>
    public void SetRemoteRelationFellows(int[][] data)
    {
        RemoteRelationFellowInfo = [.. data.Select(entry => new[] { entry[0], entry[1] })];
        ActivateAllBonds();
    }
    protected void ActivateAllBonds()
    {
        foreach (var bond in FellowRelation?.CurRelationItems ?? []) bond.IsChangeRelation = bond.IsActivated = true;
    }

    /// <param name="conditionType">0 for a partner (a hero with this star, a worn gem,
    /// an unlocked ship), otherwise a number of active bonds.</param>
    public bool CheckRelationCondition(int conditionType, int conditionItemId, int conditionValue)
    {
        if (conditionType != RelationAttributeItem.TYPE_FELLOW_STAR)
            return FellowRelation?.CurRelationItems.Count(bond => bond.IsActivated) >= conditionValue;
        return (EItemType)GetItemType(conditionItemId) switch
        {
            EItemType.GEM => Gem?.ID == conditionItemId,
            EItemType.SHIP => ShipAdd?.UnlockShips?.Exists(ship => ship.ID == conditionItemId) ?? false,
            EItemType.FELLOW when IsLocalPlayerFellow => GameMgr.Player.FellowInventory.GetFellow(conditionItemId)?.Star >= conditionValue,
            EItemType.FELLOW =>
                RemoteRelationFellowInfo?.Exists(partner => partner[0] == conditionItemId && partner[1] >= conditionValue) ?? false,
            _ => false,
        };
    }

    /// <summary>The hero's ship that serves in the expedition.</summary>
    public ShipItem? GetExpeditionShip()
    {
        var wanted = IsLocalPlayerFellow ? GameMgr.Player.ExpeditionMgr.CurrentShip?.ID ?? 0 : RemoteActorExpeditionShipId;
        return ShipAdd?.UnlockShips?.Find(ship => ship.ID == wanted);
    }

    /// <summary>Whoever is in the line-up comes first, then the stronger.</summary>
    public int CompareTo(PlayerActor other) => PrepareFight != other.PrepareFight ? (other.PrepareFight ? 1 : -1)
        : other.CombatPower.CompareTo(CombatPower);

    protected override void Release()
    {
        foreach (var skill in skills ?? []) skill?.Dispose();
        foreach (var badge in npcBadges ?? []) badge.Dispose();
        (quality, npcBadges, skills, skillInSeq, role, AvatarData, GrowAttributeData) = (null, null, null, null, null, null, null);
    }
}
