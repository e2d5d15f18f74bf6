namespace Velmora.Game;

// When the Regatta is.
partial class GuildData
{
    const int hour = 3600;

    /// <summary>The first Regatta of this harbour.</summary>
    public static DateTime GuildBattleOpenTime { get; private set; }
    /// <summary>The scripts say so.</summary>
    public static bool IsGuildBattleFighting { get; set; }

    /// <summary>-1 before the first one, 0 between two, then a stage each evening.</summary>
    public int GuildWarStage
    {
        get
        {
            if (TimeSync.LocalDateTime < GuildBattleOpenTime) return -1;
            var today = (int)TimeInfo.GameDay.DayOfWeek;
            return DataTableMgr.Instance.Rows<AllianceWarSettingTable>()
                .FirstOrDefault(row => row.id > 0 && row.WeekDay % 7 == today)?.id ?? 0;
        }
    }

    /// <summary>0 until boats gather, 1 until they sail, then 2.</summary>
    public int GuildWarSubStage => TimeSync.LocalDateTime.TimeOfDay.TotalSeconds switch
    {
        < TimeInfo.GAME_RESET_HOUR * hour or >= RegattaRules.Hour * hour => 2,
        >= RegattaRules.Hour * hour - RegattaRules.Opens => 1,
        _ => 0,
    };
}
