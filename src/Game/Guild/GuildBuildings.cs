namespace Velmora.Game;

/// <summary>A gift that a captain may choose.</summary>
[Scripted]
public sealed class ContributeItem(AllianceAlmsTable row)
{
    public int AlmId { get; set; } = row.id;
    public int ContributeValue { get; set; } = row.Construction;
    public int GuildCoinGot { get; set; } = row.AlliCoin;
    public int HonorNum { get; set; } = row.Honor;
    public ItemData[] Cost { get; set; } = row.Cost;
}

/// <summary>A building of the guild, or a look at one of its other levels.</summary>
[Scripted]
public sealed class GuildBuildingItem
{
    public const int Building_MemberHall = 1, Building_Development = 2, Building_TrainingCamp = 3, Building_Shop = 4,
        Building_Honor = 5, Building_Scene = 6;
    internal const int AlreadyBuilt = 390;

    readonly Gate gate = new(opensOnLoss: true);
    // Only a building of the player's own guild tells it its level.
    readonly GuildItem? guild;
    bool known;

    public GuildBuildingItem(int id, int level) => (ID, Level) = (id, level);
    internal GuildBuildingItem(int id, int construction, GuildItem guild)
    {
        (ID, this.guild) = (id, guild);
        SetInfo(construction);
    }

    public int ID { get; }
    public string Name { get; private set; } = "";
    public string Des { get; private set; } = "";
    public string IconName { get; private set; } = "";
    public int NextNeedContribution { get; private set; }
    public int ContributionValue
    {
        get;
        set
        {
            field = value;
            Level = LevelOf(ID, value);
        }
    }
    public string DonateDes { get; private set; } = "";
    /// <summary>The last gift has brought it to the next level.</summary>
    public bool LevelChanged { get; private set; }
    public bool IsRequesting { get => gate.Busy; set => gate.Busy = value; }

    AllianceBuildLevelTable? Row => DataTableMgr.Instance.GetAllianceBuildLevelTable(ID);
    public int MaxLevel => Row?.AllianceBuildData.Count ?? 0;
    public bool IsLevelMax => Level >= MaxLevel;
    public bool UnLocked => true;
    public string LockDes => KeywordsMgr.T("MSG_GUILD_INSTANCE_OPEN_LEVEL").Fill(0);
    public ContributeItem[] Materials => [.. DataTableMgr.Instance.Rows<AllianceAlmsTable>().Select(row => new ContributeItem(row))];

    public int Level
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            if (Row?.AllianceBuildData is { } levels)
            {
                if (levels[value] is { } level)
                    (Name, IconName, Des) = (level.Name ?? "", level.Icon ?? "", (level.Description ?? "").Replace("\\n", "\n"));
                if (levels[value + 1] is { } next) NextNeedContribution = next.NeedCostruction;
            }
            if (ID == Building_MemberHall) guild?.GuildLevel = value;
        }
    }

    public void SetInfo(int construction) => ContributionValue = construction;
    internal static int LevelOf(int id, int construction) => GuildRules.LevelOf(DataTableMgr.Instance, id, construction);

    public void RequestContributeInfo()
    {
        if (known) Gate.Known(EID_Guild_Donate_Info);
        else gate.Send("alliance_alms_status", [ID], _ => known = true, done: EID_Guild_Donate_Info);
    }

    /// <returns>2 when there is no such gift.</returns>
    public int RequestDonate(int seq)
    {
        if (gate.Busy) return RPCCallRecord.Busy;
        if (Materials.ElementAtOrDefault(seq) is not { } gift)
        {
            Journal.Warn($"There is no gift {seq} for a guild");
            EventMgr.Raise(EID_Guild_Donate_Result);
            return 2;
        }
        var name = gift.Cost is [var price, ..] ? DataTableMgr.Instance.GetItemTable(price.ID)?.Name : "";
        DonateDes = KeywordsMgr.T(IsLevelMax ? "MSG_GUILD_DONATE_STORES" : "MSG_GUILD_DONATE_SUCCESS")
            .Fill(name, gift.ContributeValue, gift.GuildCoinGot);
        LevelChanged = false;
        return gate.Send<GuildGift>("alliance_alms", [ID, gift.AlmId], given =>
        {
            var player = GameMgr.Player;
            (player.Credit, player.Gold, player.AlliCoin) = (given.Glints, given.Gulls, given.Knots);
            // The guild may have been left meanwhile, and its news may have brought other objects.
            if (player.GuildMgr.CurGuildItem is not { } own) return;
            own.BuildingData.Made = given.Gifts;
            var building = own.BuildingData.GetBuild(ID);
            var before = building?.Level;
            building?.SetInfo(given.Built);
            LevelChanged = building?.Level > before;
            building?.LevelChanged = LevelChanged;
            own.CurrentMember.Contribution = given.Given;
            own.CurrentMember.Honour = given.Honour;
        }, ended: code =>
        {
            if (code == AlreadyBuilt) known = false;
            EventMgr.Raise(EID_Guild_Donate_Result, code);
            EventMgr.Raise(EID_GUILD_REFRESH_SELF_COMMON_INFO);
        });
    }
}

/// <summary>The buildings of the player's guild, and how often he may still give today.</summary>
[Scripted]
public sealed partial class GuildContrabuteData
{
    readonly Gate gate = new(opensOnLoss: true);
    readonly GuildItem guild;

    internal GuildContrabuteData(List<BuildInfo> built, GuildItem guild)
    {
        this.guild = guild;
        ConfigBuilding(built);
    }

    public List<GuildBuildingItem> Buildings { get; } = [];
    public bool IsRequesting { get => gate.Busy; set => gate.Busy = value; }
    public bool HasGotBuildingInfo { get; set; }
    internal int Made { get => made.Value ?? 0; set => made = value; }
    OfToday<int> made;
    /// <summary>Nothing is left to build. Gifts still fill the stores.</summary>
    internal bool IsFinished => Buildings.TrueForAll(building => building.IsLevelMax);
    /// <summary>Reads what is left, and is told what has been given.</summary>
    public int DonateCount
    {
        get => DataTableMgr.Instance.GetRoleVipLevelTable(GameMgr.Player.VIPLv) is { } row ? row.AlmsCount - Made : 0;
        set => Made = value;
    }

    public void ConfigBuilding(List<BuildInfo> built)
    {
        Buildings.Clear();
        foreach (var row in DataTableMgr.Instance.Rows<AllianceBuildLevelTable>())
            Buildings.Add(new(row.id, built.Find(info => info.ID == row.id).ConstructionDegree, guild));
    }
    public GuildBuildingItem? GetBuild(int id) => Buildings.Find(building => building.ID == id);

    public int RequestBuildingInfo() => gate.Send<GuildGifts>("alliance_alms_info", null, given =>
    {
        var own = GameMgr.Player.GuildMgr.CurGuildItem?.BuildingData ?? this;
        own.HasGotBuildingInfo = true;
        own.Made = given.Gifts;
        foreach (var building in given.Buildings) own.GetBuild(building.Building)?.SetInfo(building.Built);
    }, done: EID_Get_Building_Info);
}

partial class GuildItem
{
    public GuildContrabuteData BuildingData
    {
        get => field ??= new([], this);
        private set { value?.Made = field?.Made ?? 0; field = value; }
    } = null!;
}
