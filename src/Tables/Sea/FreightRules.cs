namespace Velmora.Tables;

/// <summary>What a ship of the Great Freight earns, and what robbers leave of it. Client and server count alike.</summary>
public static class FreightRules
{
    /// <summary>Where crews fight.</summary>
    public const int Scene = 19001;
    public const int MostRobberies = 5, Share = 2000, Stranger = 501;
    /// <summary>Answers about a ship that has reached port, and about one of which robbers have left enough.</summary>
    public const int Arrived = 510, RobbedEnough = 512;
    const int whole = 10_000;

    /// <summary>Each robbery takes a fifth of what is left.</summary>
    public static int Left(int count, int robberies)
    {
        for (; robberies > 0; robberies--) count = (int)((long)count * (whole - Share) / whole);
        return count;
    }
    /// <summary>What the next one brings.</summary>
    public static int Loot(int count, int robberies) => (int)((long)Left(count, robberies) * Share / whole);

    /// <summary>Robbers reach the first thing alone; the others lie too deep.</summary>
    public static ItemData[] Cargo(DataTableMgr tables, int port, int cargo, int ship, int star)
    {
        var bonus = tables.GetFreightShipInfoTable(ship)?.data[star];
        var raised = bonus?.RewardRange is [[_, var item, ..], ..] ? item : 0;
        return [.. (tables.GetFreightPortInfoTable(port)?.data[cargo]?.Rewards ?? [])
            .Select(thing => new ItemData(thing.ID, thing.Type,
                thing.ID == raised ? (int)((long)thing.Count * (whole + bonus!.RewardRrate) / whole) : thing.Count))];
    }

    public static int Score(DataTableMgr tables, int port, int cargo, int ship, int star) =>
        (tables.GetFreightPortInfoTable(port)?.data[cargo]?.BaseScores ?? 0)
            * ((tables.GetFreightShipInfoTable(ship)?.data[star]?.ScoreRate ?? 0) + 1);
}
