namespace Velmora.Game;

/// <summary>A port of the Great Freight, and what can be loaded there.</summary>
[Scripted]
public sealed class ResourcePortItem
{
    const int none = 9999;

    public ResourcePortItem(int id)
    {
        PortID = id;
        var crates = DataTableMgr.Instance.GetFreightPortInfoTable(id)?.data ?? [];
        foreach (var (crate, row) in crates)
        {
            (PortName, PortIcon) = (row.PortName ?? "", row.PortIcon ?? "");
            DifficultList.Add(new(id, crate));
        }
        OpenDay = [.. DataTableMgr.Instance.GetFreightCalendarInfoTable(id)?.DayList ?? []];
    }

    public int PortID { get; }
    public string PortName { get; } = "";
    public string PortIcon { get; } = "";
    public List<ResourceDifficultyItem> DifficultList { get; } = [];
    /// <summary>1 is Monday; a day begins at five.</summary>
    public List<int> OpenDay { get; }
    public bool IsOpen => OpenDay.Contains(TimeInfo.GameWeekday);
    /// <summary>How often the player has sailed from here.</summary>
    public int SailingNum { get; set; }
    /// <summary>The voyages after which the next crate can be loaded; 9999 when there is none.</summary>
    public int NextSailingNum =>
        DifficultList.Select(crate => crate.OpenNeedSailingNum).Where(needed => needed > SailingNum).DefaultIfEmpty(none).Min();
    internal bool HasNext => NextSailingNum != none;
}

/// <summary>A crate: the more it pays, the less one asks.</summary>
[Scripted]
public sealed class ResourceDifficultyItem
{
    public ResourceDifficultyItem(int portID, int difficultyID)
    {
        (PortID, DifficultyID) = (portID, difficultyID);
        if (DataTableMgr.Instance.GetFreightPortInfoTable(portID)?.data[difficultyID] is not { } row) return;
        (Name, QualityName, BaseReward) = (row.DifficultyName ?? "", row.QuestQuality ?? "", row.Rewards);
        (BaseScore, OpenNeedScore, OpenNeedSailingNum) = (row.BaseScores, row.UnlockScore, row.SailingTimes);
    }

    public int PortID { get; }
    public int DifficultyID { get; }
    public string Name { get; } = "";
    public string QualityName { get; } = "";
    public ItemData[] BaseReward { get; } = [];
    public int BaseScore { get; }
    public int OpenNeedScore { get; }
    public int OpenNeedSailingNum { get; }
}

/// <summary>A captain as the Great Freight shows him.</summary>
[Scripted]
public sealed class ResourceEnemyItem
{
    public ResourceEnemyItem() { }
    internal ResourceEnemyItem(FreightRank row) => (Cid, ServerID, Name, HeadID, Level, VipLevel, Score) =
        (row.Captain, row.Harbour, row.Name, row.Portrait, row.Level, row.PatronLevel, row.Score);

    public long Cid { get; set; }
    public string Name { get; set; } = "";
    public int Level { get; set; }
    public int VipLevel { get; set; }
    public string GuildName { get; set; } = "";
    /// <summary>0 until it is filled.</summary>
    public int ServerID { get; set; }
    public int HeadID { get; set; }
    public int Rank { get; set; }
    public int Combat { get; set; }
    public int Score { get; set; }
}

/// <summary>Somebody came for the player's cargo.</summary>
[Scripted]
public sealed class ResourceBattlefieldReportItem
{
    public long Time { get; set; }
    public int BeRobbedShipItemID { get; set; }
    /// <summary>The cargo stayed aboard.</summary>
    public bool IsWon { get; set; }
    /// <summary>The robber and his crew.</summary>
    public ResourceShipItem ShipInfo { get; set; } = new(FreightRules.Stranger);
}

/// <summary>A bonus of a ship, by her stars; shares in 1/10000.</summary>
[Scripted]
public readonly record struct ResourceShipStarAttributeStruct(int RewardPlusID, int RewardPlusValue, int ScorePlusValue);

/// <summary>A ship is home.</summary>
public sealed class ProtoGetFreightReward : ProtoBase
{
    public ProtoItemInfo[] items = [];
    public int score;
    public bool isDouble;

    public override void Read(JsonValue reply)
    {
        var home = Reading.Record<FreightUnloaded>(reply);
        (items, isDouble, score) = (WithScore(home.Gains, home.Score), home.IsDouble, home.Score);
    }
    const int onlyToBeShown = 0;
    /// <summary>The score comes first, as an item with its new total.</summary>
    internal static ProtoItemInfo[] WithScore(JsonValue records, int score) =>
        [new((int)EItemID.CrossServiceResouceScore, (int)EItemType.CONSUMABLE, score, [onlyToBeShown]),
            .. ProtoItemInfo.ParseArray(records)];
}

/// <summary>A ship was robbed, or what she had lost is fetched back.</summary>
public sealed class ProtoRobEndDungeon : ProtoBase
{
    public ProtoItemInfo[] items = [];
    public int score;
    public int? robberiesLeft;
    public bool isDouble;

    public override void Read(JsonValue reply)
    {
        var before = GameMgr.Player.CrossServiceResourceMgr.CurrentScore;
        var fought = Reading.Record<FreightFought>(reply);
        (score, robberiesLeft, isDouble) = (fought.Score ?? before, fought.RobberiesLeft, fought.IsDouble);
        items = score == before ? ProtoItemInfo.ParseArray(fought.Gains) : ProtoGetFreightReward.WithScore(fought.Gains, score);
    }
}
