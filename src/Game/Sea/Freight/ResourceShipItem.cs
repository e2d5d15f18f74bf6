namespace Velmora.Game;

/// <summary>A ship of the Great Freight: the player's, somebody else's, or a robber's.</summary>
[Scripted]
public sealed class ResourceShipItem
{
    public ResourceShipItem(ShipItem ship) : this(ship.ID) =>
        (Name, Grade, Star, ImgName) = (ship.Name, ship.Grade, ship.ShipLevel, ship.IconName);
    public ResourceShipItem(int shipItemID)
    {
        ID = shipItemID;
        if (DataTableMgr.Instance.GetShipTable(shipItemID) is { } row) (Name, Grade) = (row.InitialName ?? "", row.Grade ?? "");
        // Nobody has painted the ship of strangers: she looks like the navy's.
        ImgName = DataTableMgr.Instance.GetItemTable(shipItemID)?.Icon ?? "ink";
    }

    FreightShipInfoTable.stFreightShipInfoParam? Row(int star) => DataTableMgr.Instance.GetFreightShipInfoTable(ID)?.data[star];

    public int ID { get; }
    public string Name { get; } = "";
    public string Grade { get; } = "";
    public string ImgName { get; }
    public int Star { get; set; }
    public int CostStamina => Row(Star)?.Consumes ?? 0;
    public int TotalSailingMinute => Row(Star)?.LastMinutes ?? 0;

    /// <summary>In server seconds.</summary>
    public long EndSailingTime { get; set; }
    public long RestSeconds => EndSailingTime - (long)TimeSync.ServerTimeSeconds;
    public int PortID { get; set; }
    public int DiffID { get; set; }
    public int BeRobbedNum { get; set; }
    public int BeRobbedSuccessNum { get; set; }
    public int RestBeRobbedNum => CrossServiceResourceData.RESOURCE_SHIP_CAN_BE_ROBBED_NUM - BeRobbedNum;
    public bool IsHighestScoreShip { get; set; }

    public ResourceEnemyItem EnemyInfo { get; set; } = new();
    /// <summary>Who defends her. Pages look at another copy.</summary>
    public PlayerActor?[] TeamFellows { get; private set; } = new PlayerActor?[5];
    public int TeamCaptain { get; set; }
    public FightTeamPrefab? TeamData { get; set; }

    internal void Board(JsonValue crew)
    {
        (TeamData, _) = Crews.Of(crew);
        var heroes = BattleShareData.ParseTeamData(crew, out var captain);
        TeamCaptain = captain;
        TeamFellows = [.. heroes.Take(5), .. new PlayerActor?[Math.Max(5 - heroes.Length, 0)]];
    }
    internal PlayerActor[] Defenders => [.. TeamFellows.OfType<PlayerActor>()];

    ResourceShipStarAttributeStruct Bonus(int star) =>
        Row(star) is { } row ? new(row.RewardRange is [[_, var item, ..], ..] ? item : 0, row.RewardRrate, row.ScoreRate) : default;
    public ResourceShipStarAttributeStruct GetCurrentStarAttribute() => Bonus(Star);
    public ResourceShipStarAttributeStruct GetNextStarAttribute() => Bonus(Star + 1);

    /// <summary>What she carries at the start of her voyage.</summary>
    internal ItemData[] Cargo => FreightRules.Cargo(DataTableMgr.Instance, PortID, DiffID, ID, Star);
    internal int Score => FreightRules.Score(DataTableMgr.Instance, PortID, DiffID, ID, Star);
}
