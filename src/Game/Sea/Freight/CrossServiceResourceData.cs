namespace Velmora.Game;

/// <summary>The Great Freight: the player's ship under way, the ships of others, robberies, and scores of the week.</summary>
[Scripted]
public sealed partial class CrossServiceResourceData
{
    public static int RESOURCE_SHIP_CAN_BE_ROBBED_NUM { get; set; } = FreightRules.MostRobberies;
    public static int RESOURCE_ROB_SCALE { get; set; } = FreightRules.Share;
    public static int RESOURCE_ROB_ACCELERATE_MINUTE { get => field > 0 ? field : Common?.Minutes ?? 30; set; }
    static FreightCommonInfoTable? Common => DataTableMgr.Instance.GetFreightCommonInfoTable(1);

    internal const int Scene = FreightRules.Scene, Stage = Scene * 100 + 1;

    readonly FromTables<ResourcePortItem[]> ports =
        new(tables => [.. tables.Rows<FreightPortInfoTable>().Select(row => new ResourcePortItem(row.id))]);
    bool known;
    /// <summary>The server has told how often he has been to each port. That doesn't end with the day, as his tries do.</summary>
    internal bool ArePortsKnown { get; private set; }
    static readonly Stored<int> skips = new("skipFreightBattle{id}", 0);
    static LocalPlayerInfoData Player => GameMgr.Player;

    /// <summary>What was used up yesterday is there again.</summary>
    public CrossServiceResourceData() => Listen(this, EID_SERVER_TIME_NOTIFY, _ =>
    {
        if (!known) return;
        known = false;
        gate.WhenOpen(() => RequestGetMyFreightInfo());
    });

    public ResourcePortItem[] Ports => ports.Value;
    public ResourcePortItem? GetPortItem(int id) => Array.Find(Ports, port => port.PortID == id);
    public ResourcePortItem? CurrentPort => CurrentDifficulty is { } crate ? GetPortItem(crate.PortID) : null;

    /// <summary>The player's ships; always the same list.</summary>
    public List<ResourceShipItem> ResourceShipList { get; } = [];
    public List<ResourceShipItem> EnemyShipList { get; } = [];
    public List<ResourceBattlefieldReportItem> ReportList { get; } = [];
    public List<ResourceEnemyItem> RankInfoList { get; } = [];
    public ResourceEnemyItem? SailingTopRankInfo { get; private set; }

    /// <summary>What is loaded, or about to be.</summary>
    public ResourceDifficultyItem? CurrentDifficulty { get; set; }
    /// <summary>The player's ship that sails, or is about to.</summary>
    public ResourceShipItem? CurrentShip
    {
        get;
        set
        {
            field = value;
            SetCurrentShipEnemyInfo();
        }
    }
    /// <summary>Somebody else will see her captain, so she is told who he is.</summary>
    public void SetCurrentShipEnemyInfo()
    {
        if (CurrentShip is not { EnemyInfo.ServerID: 0 } ship) return;
        ship.EnemyInfo = new()
        {
            Cid = Player.Cid, Name = Player.NickName, Level = Player.Level, VipLevel = Player.VIPLv,
            GuildName = Player.GuildName, ServerID = Player.Harbour, HeadID = Player.PortraitIconID,
            Rank = CurrentSelfRank, Combat = Player.FightPower, Score = CurrentScore,
        };
    }
    /// <summary>Somebody else's, at which the player looks or which he is about to rob.</summary>
    public ResourceShipItem? EnemyShip { get; set; }
    public bool IsSailing { get; set; }
    public bool IsRevenge { get; set; }
    /// <summary>The ship that was asked about last is the player's own.</summary>
    public bool IsSeeMe { get; set; }

    public int HighestScore { get; private set; }
    /// <summary>Of this week; on Monday it begins anew.</summary>
    public int CurrentScore
    {
        get => scored == Monday ? field : 0;
        private set => (field, scored) = (value, Monday);
    }
    DateTime scored;
    static DateTime Monday => TimeInfo.GameDay.AddDays(1 - TimeInfo.GameWeekday);

    public int CurrentSelfRank { get; private set; }
    public int RestRobNumber { get; private set; }
    public int BuyRobNumber { get; private set; }
    public int AccelerateNumber { get; set; }
    public List<int> UseShipIDs { get; private set; } = [];
    /// <summary>Ships that leave today bring twice as much.</summary>
    public bool IsDoubleDay { get; private set; }

    /// <summary>Where the last gains came from; whoever shows it empties it.</summary>
    public string FreightGetRewardStr { get; set; } = "";
    public bool IsDouble { get; set; }
    public bool IsSkipBattle { get => skips.Value == 1; set { if (value != IsSkipBattle) skips.Value = value ? 1 : 0; } }

    /// <summary>Ships that can still leave today. Whoever has none left may lie in wait, or has one to unload.</summary>
    [TriesToday(FunctionID.CrossServiceResource, Closes = false)]
    internal static (int, int)? Voyages() =>
        Player.CrossServiceResourceMgr is { known: true, ResourceShipList: var all, UseShipIDs: var used }
        ? (all.Count(ship => !used.Contains(ship.ID)), all.Count) : null;

    public void AddResourceShip(ShipItem ship)
    {
        if (GetResourceShip(ship.ID) is { } known) known.Star = ship.ShipLevel; else ResourceShipList.Add(new(ship));
    }
    public ResourceShipItem? GetResourceShip(int shipItemID) => ResourceShipList.Find(ship => ship.ID == shipItemID);

    /// <summary>The best first.</summary>
    public void SortResourceShipLit()
    {
        var order = ResourceShipList.OrderByDescending(ship => ship.Grade, StringComparer.Ordinal).ThenBy(ship => ship.ID).ToArray();
        ResourceShipList.Clear();
        ResourceShipList.AddRange(order);
    }

    public void Dispose() { }

    /// <summary>What the own voyage brings, without robbers.</summary>
    public ItemData[] GetCurrentProfit() => CurrentDifficulty is { } crate && CurrentShip is { } ship
        ? FreightRules.Cargo(DataTableMgr.Instance, crate.PortID, crate.DifficultyID, ship.ID, ship.Star) : [];
    /// <summary>What robbers can reach on the other ship.</summary>
    public ItemData[] GetEnemyCurrentProfit() => EnemyShip is { Cargo: [var first, ..] } ship
        ? [first, new((int)EItemID.CrossServiceResouceScore, (int)EItemType.CONSUMABLE, ship.Score)] : [];
}
