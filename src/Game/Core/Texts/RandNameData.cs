namespace Velmora.Game;

/// <summary>Names and portraits by chance. A name joins the first half of one row with the second half of another.</summary>
[Scripted]
public static partial class RandNameData
{
    public const int MinIconNumber = 101, MaxIconNumber = 105, MinFrameNumber = 101, MaxFrameNumber = 105;

    static DataTableMgr Tables => DataTableMgr.Instance;

    public static string GetRandName() => Join(TableName.rand_name, id => Tables.GetRandNameTable(id)?.NameList) ?? "随机名字";
    public static string GetRandGuildName() =>
        Join(TableName.rand_alliance_name, id => Tables.GetRandAlliNameTable(id)?.NameList) ?? "随机工会";

    static string? Join(string table, Func<int, string?[]?> halves)
    {
        if (Tables.GetTableByName(table) is not { } rows) return null;
        // The last row is never drawn.
        string? Half(int half) => halves(RandUtils.Rand(0, rows.Count - 1))?.ElementAtOrDefault(half);
        return Half(0) is { } first && Half(1) is { } second ? first + second : null;
    }
}
