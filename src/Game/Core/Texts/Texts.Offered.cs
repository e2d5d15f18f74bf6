namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

static partial class KeywordsMgr
{
    /// <summary>The scripts have exchanged their texts.</summary>
    public static void SetLanguage(int type) { if (type == LanguageChinese) tips = null; }
}

static partial class RandNameData
{
    public static string GetRandArenaNpcName() => Join(TableName.rank_rand_name, id => Tables.GetRankRandNameTable(id)?.NameList) ?? "随机";

    public static string GetArenaTopTenName(int rank) =>
        Tables.GetRankRandNameTable(rank)?.NameList is [var first, var second, ..] ? first + second : "随机";

    public static int GetRandIcon() => RandUtils.Rand(MinIconNumber, MaxIconNumber);
    public static int GetRandFrame() => RandUtils.Rand(MinFrameNumber, MaxFrameNumber);
}
