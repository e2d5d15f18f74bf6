namespace Velmora.Game;

// The Regatta at the pier, and the way down to the Sunken Hall.
partial class UIGuildHallPage
{
    static readonly string[] stages = ["", "PROMOTION", "QUATER", "HALF", "FINAL"],
        phases = ["APPLYING", "WAITING", "FIGHT", "SETTLEMENT"];

    void FillPier()
    {
        if (GrpBuildings.Find("Fight") is not { } pier) return;
        // Somebody has learned enough.
        if (Guilds.CurGuildItem?.TrainingData.GuildTrainingInfos.Exists(ring => ring.End()) == true)
            GuildTrainingData.Changed(GuildTrainingData.RefreshMid);
        var (stage, phase) = (Guilds.GuildWarStage, Guilds.GuildWarSubStage);
        pier.Find("Countdown")?.Active = stage < 0;
        if (stage < 0)
        {
            var left = GuildData.GuildBattleOpenTime - TimeSync.LocalDateTime;
            FillText(pier, "Countdown/Time",
                left.Days < 1 ? TimeLeft.AsClock((long)left.TotalSeconds) : left.Days + KeywordsMgr.T("MSG_DAY"));
        }
        var tells = stage > 0 && (phase < 2 || GuildData.IsGuildBattleFighting || Player.GuildBattleData.BattleFighting);
        pier.Find("Sign")?.Active = tells;
        if (!tells) return;
        FillText(pier, "Sign/Qualifying", KeywordsMgr.T($"MSG_GUILD_STAGE_DESC_{stages[stage]}_BATTLE"));
        FillText(pier, "Sign/Hot", KeywordsMgr.T($"MSG_GUILD_SUB_STAGE_{phases[phase]}"));
    }

    [Click(houses + "Fight")] void OnClickFight() => Visit(FunctionID.GuildCopyPvP, () => Pages.OpenPage(PAGE_GUILD_BATTLE_PREPARE));

    [Click(houses + "Scene")]
    void OnClickScene() => Visit(FunctionID.GuildCopy, () => Ask(SeaWorlds.VisitHall));

    static void Visit(int door, Action go) { if (Pages.MayEnter(door)) go(); }
}
