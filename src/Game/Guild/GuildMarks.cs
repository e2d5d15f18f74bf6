namespace Velmora.Game;

static class GuildMarks
{
    const int honour = 1, guild = 2;
    static GuildItem? Own => GameMgr.Player.GuildMgr.CurGuildItem;

    [Mark(ERD_GUILD_HONOR_HALL_TAB)]
    internal static bool Tab(int tab) =>
        Own is { } own && (tab == honour ? own.IsCanGetHonourWeeklyReward : !own.IsGetAchievementDailyReward);
    [Mark(ERD_GUILD_HONOR_HALL_BUILDING)] internal static bool FameWall() => Tab(honour) || Tab(guild);
    [Mark(ERD_GUILD_TRAIN_BUILDING)]
    internal static bool Yard() => Own?.TrainingData.GuildTrainingInfos.Exists(ring => ring.IsOver) == true;
    [Mark(ERD_GUILD_TRAIN_GET_REWARD)]
    internal static bool Learned(int ring) => Own?.TrainingData.Ring(ring)?.IsOver == true;
    [Mark(ERD_GUILD_TASK_TAB)]
    internal static bool Tasks(int tab) => Own is { } own && tab switch
    {
        1 => GameMgr.Player.IsChangeGuildPersonalTask || own.HonourPersonalTask.Exists(task => task.CanClaim),
        2 => GameMgr.Player.IsChangeGuildTask || own.HonourBoxs.Values.Any(chest => chest.State == BoxData.BoxCanOpen)
            || own.HonourGuildTask.Exists(task => task.CanClaim),
        _ => GameMgr.Player.IsChangeGuildDungeonTask || own.GuildDungeonTask.Exists(task => task.CanClaim),
    };
    [Mark(ERD_GUILD_TASK_BUILDING)] internal static bool Board() => Tasks(1) || Tasks(2);
    [Mark(ERD_MAIN_CITY_BUILDING_GUILD)] internal static bool City() =>
        GameMgr.Player.FunctionOpen.CheckFunction(FunctionID.Guild)
            && (RedPointMgr.Lit(ERD_GUILD_TRAIN_BUILDING) || RedPointMgr.Lit(ERD_GUILD_TASK_BUILDING) || FameWall()
                || Own is { AwaitsAnswer: true });
}
