namespace Velmora.Game;

/// <summary>Hands the result of a shown battle on to whoever began it; the host calls it when the battle has ended.</summary>
public static class BattleEnding
{
    const int explore = SceneTypes.SCENE_TYPE_WORLD_EXPLORE, guild = SceneTypes.SCENE_TYPE_GUILD, arena = SceneTypes.SCENE_TYPE_ARENA,
        seaCrew = SceneTypes.SCENE_TYPE_SEA_BATTLE_COMBAT, hall = SceneTypes.SCENE_TYPE_ALLIANCE_COMMON,
        expedition = SceneTypes.SCENE_TYPE_YUANZHENG, freight = SceneTypes.SCENE_TYPE_FREIGHT;
    const float beforePage = 2;

    public static void HandOn(LogicBattle battle)
    {
        KeptFights.Keep(battle.Recorder);
        var (type, info) = (battle.DungeonType, battle.StartInfo);
        var played = !info.isPlayingAutoBattle;
        if (type == explore) WorldExploreData.Instance.SetExploreBattleResult(battle.BattleScore);
        // What it has done to whoever sits there counts for the whole guild.
        if (type == hall) GameMgr.Player.GuildMgr.CurGuildItem?.Remember(battle);
        if (BattleShareData.ForceSimpleEnd) { BattleShareData.SimpleQuitBattle(); return; }

        if (!info.isOffline || type == arena && played) Leave(battle);
        else if (battle.IsPlayRecord && type is freight or expedition)
            OpenPage(battle, type == freight ? new() { ["autoclose"] = false } : null);
        else if (type == freight && played) Leave(battle);
        else if (type == seaCrew && played) TellSeaBattle(battle.BattleScore > 0);
        else if (played || !info.dispatchAutoBattleEnd) OpenPage(battle, null);
        else EventMgr.Raise(EID_BATTLE_NEW_AUTO_BATTLE_END, Summary(battle));
    }

    static void TellSeaBattle(bool won) => SeaBattleManager.Instance.OnCombatEnd(won ? 1 : -1);
    static void Leave(LogicBattle battle) =>
        GameMgr.Player.BattleStartEndMgr.LeaveBattleField(battle.BattleScore > 0, battle.BattleScore, 0);

    static void OpenPage(LogicBattle battle, JsonValue? param)
    {
        // What the page shows is settled now: by then the battle may be gone.
        param ??= new();
        param["result"] = battle.BattleScore > 0;
        if (battle.DungeonType is explore or guild)
        {
            param["quit_to_main_scene"] = false;
            param["openPage"] = battle.DungeonType == explore ? PAGE_ID_WORLD_EXPLORE : UIUtility.LuaPageId("PID_GUILD_FIGHT_NEW");
        }
        // Whoever leaves before, by logging out, must not meet it elsewhere.
        BattleSystemNew.Instance?.DelayDoSomething(
            _ => UIManager.Instance.OpenWhenIdle(PAGE_ID_SIMPLE_BATTLE_END, param), beforePage, null);
    }

    /// <summary>
    /// Stage, stars, remaining lives of both sides, then the life lost by the right
    /// and the left side, in points and in shares of a team of five.
    /// </summary>
    static object[] Summary(LogicBattle battle)
    {
        float lostRight = 0, lostLeft = 0, shareRight = 0, shareLeft = 0;
        foreach (var fighter in battle.FighterMgr.AllFighters)
        {
            if (fighter.StartLife <= fighter.Life) continue;
            float lost = fighter.StartLife - fighter.Life, share = lost / fighter.MaxLife;
            if (fighter.TeamSide == 0) (lostLeft, shareLeft) = (lostLeft + lost, shareLeft + share);
            else (lostRight, shareRight) = (lostRight + lost, shareRight + share);
        }
        return [battle.DungeonId, battle.BattleScore, LogicBattleRecorder.LastBattleLeftLifeMillionPercents ?? [],
            LogicBattleRecorder.LastBattleRightLifeMillionPercents ?? [],
            lostRight, lostLeft, shareRight / 5, shareLeft / 5];
    }
}
