namespace Velmora.Game;

static class GuildMarks
{
    const int honour = 1, guild = 2;
    static GuildItem? Own => GameMgr.Player.GuildMgr.CurGuildItem;

    [Mark(ERD_GUILD_HONOR_HALL_TAB)] internal static bool Tab(int tab) => Own is { } own && (tab == honour ? own.IsCanGetHonourWeeklyReward : !own.IsGetAchievementDailyReward);
    [Mark(ERD_GUILD_HONOR_HALL_BUILDING)] internal static bool FameWall() => Tab(honour) || Tab(guild);
    [Mark(ERD_MAIN_CITY_BUILDING_GUILD)] internal static bool City() =>
        GameMgr.Player.FunctionOpen.CheckFunction(FunctionID.Guild) && (RedPointMgr.Lit(ERD_GUILD_TRAIN_BUILDING) || RedPointMgr.Lit(ERD_GUILD_TASK_BUILDING) || FameWall());
}
