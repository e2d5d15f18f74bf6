namespace Velmora.Game;

// Days and hours of a festival at which stages drop more.
partial class LocalPlayerInfoData
{
    /// <summary>How many times as much a stage drops now; 0 without a bonus.</summary>
    /// <param name="type">The type of its scene; 0 for where the player is.</param>
    public int CheckMultiGetState(int type, bool isSweep) =>
        DataTableMgr.Instance.MoreDrops(TimeSync.LocalDateTime,
            FunctionOpen.GetFunctionID(type == 0 ? SceneMgr.CurSceneItem?.Type ?? 0 : type), isSweep);

    /// <summary>What drops more just now, for the player to read.</summary>
    public string[] GetMultiGetStringList() => [.. DataTableMgr.Instance.MoreDrops(TimeSync.LocalDateTime)
        .Select(drop => DataTableMgr.Instance.GetFunctionOpenDescription(drop.FunctionID)
            + KeywordsMgr.T("MSG_ACTIVITY_MULTI").Fill(drop.Profit + 1))];
}
