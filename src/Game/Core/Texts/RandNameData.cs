namespace Velmora.Game;

/// <summary>Names and portraits by chance: the first half of one row and the second half of another.</summary>
[Scripted]
public static class RandNameData
{
    public const int MinIconNumber = 101, MaxIconNumber = 105, MinFrameNumber = 101, MaxFrameNumber = 105;

    public static string GetRandName() => Name(DataTableMgr.Instance.GetRandNameTable, "rand_name") ?? "随机名字";
    public static int GetRandIcon() => RandUtils.Rand(MinIconNumber, MaxIconNumber);
    public static int GetRandFrame() => RandUtils.Rand(MinFrameNumber, MaxFrameNumber);

    static string? Name(Func<int, RandNameTable?> row, string table)
    {
        if (DataTableMgr.Instance.GetTableByName(table) is not { } rows) return null;
        // The last row is never drawn.
        string? Half(int half) => row(RandUtils.Rand(0, rows.Count - 1))?.NameList.ElementAtOrDefault(half);
        return Half(0) is { } first && Half(1) is { } second ? first + second : null;
    }
}
