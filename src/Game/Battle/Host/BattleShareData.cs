namespace Velmora.Game;

/// <summary>
/// Leads the player into battles, for features and scripts: <c>BattleShareData.LoadAndStart()</c> fights the current stage. What is to be
/// fought waits here until the battle scene is there.
/// </summary>
[Scripted]
public static partial class BattleShareData
{
    public const string battle_scene_entry = "BattleNew", sea_battle_scene_entry = "seabattle",
        battle_quit_lua_statement = "BattleStartEndMgr:Quit()";

    /// <summary>The next battle; without it, the record is shown.</summary>
    internal static LogicBattleStartInfo? StartBattleInfo { get; private set; }
    internal static LogicBattleRecorder? ReplayBattleRecorder { get; private set; }
    /// <summary>Set while a battle is shown inside a page.</summary>
    internal static ShowBattleOption? ShowBattleOpt { get; private set; }

    /// <summary>The next end of a battle leads straight back to the city.</summary>
    public static bool ForceSimpleEnd { get; set; }
    /// <summary>The player may skip the battle in which he learns to fight.</summary>
    public static bool ForceSkipFirstBattle { get; set; }
    /// <summary>A level script holds the course of the battle.</summary>
    public static bool IsDoingScript { get; private set; }
    public static void NotifyScriptDoing(bool b) => IsDoingScript = b;

    internal static void Reset(bool isInitEnv)
    {
        IsDoingScript = ForceSimpleEnd = false;
        if (!isInitEnv) (ShowBattleOpt, ForceSkipFirstBattle) = (null, false);
    }

    // The stage at which the player stands, with his own line-up.
    public static void LoadAndStart() => LoadAndStart("");
    /// <param name="loadingStory">Told while the battle loads.</param>
    public static void LoadAndStart(string loadingStory)
    {
        var info = AtStage();
        CheckSelfTeamData(info);
        Enter(info, null, loadingStory, hide: false);
    }
    /// <summary>The same against another team.</summary>
    /// <param name="bloodRatio">The life that each of them has left, in millionths.</param>
    public static void LoadAndStart(JsonValue rightFightersData, int[] bloodRatio)
    {
        var info = AtStage();
        var enemies = ParseTeamData(rightFightersData, out var captain);
        info.overrideRightFighters = [.. enemies.Select((enemy, i) => new LogicBattleFighterStartInfo(enemy)
        {
            isCaptain = captain != 0 && enemy.ID == captain,
            startLife = i >= bloodRatio.Length ? -1 : Left(enemy.Life, bloodRatio[i]),
        })];
        CheckSelfTeamData(info);
        Enter(info, null, hide: false);

        // Whoever has any life left comes with at least one point of it.
        static int Left(int life, int share) => (int)((double)life * share / 1000000) is var left && left == 0 && share > 0 ? 1 : left;
    }

    /// <summary>Two captains at the current stage. Chance decides it, so both see the same fight, each from his side.</summary>
    /// <param name="attacked">The player is the one on the right.</param>
    public static void FightOut(JsonValue attacker, JsonValue defender, int chance, bool attacked)
    {
        List<LogicBattleFighterStartInfo> Side(JsonValue team) =>
            LogicBattleFighterStartInfo.Team(ParseTeamData(team, out var captain), captain);
        var info = AtStage();
        (info.overrideLeftFighters, info.overrideRightFighters) = (Side(attacker), Side(defender));
        if (attacked) (info.leftPlayerName, info.rightPlayerName) = (info.rightPlayerName, GameMgr.Player.NickName);
        Show(info, chance, attacked);
    }

    static LogicBattleStartInfo AtStage()
    {
        var info = new LogicBattleStartInfo();
        info.rightPlayerName = info.DungeonType switch
        {
            SceneData.SCENE_TYPE_ARENA => GameMgr.Player.LoftMgr.Rival?.Name,
            SceneData.SCENE_TYPE_GUILD_FIGHT => GameMgr.Player.GuildBattleData.Rival?.Name,
            _ => null,
        };
        return info;
    }

    // A stage that the server knows nothing of.
    public static void LoadAndStart(SceneItem? sceneItem, DungeonItem? dungeonItem) =>
        LoadAndStart(new LogicBattleStartInfo(sceneItem, dungeonItem, offline: true));
    public static void LoadAndStart(int sceneId, int dungeonId) => LoadAndStart(sceneId, dungeonId, false);
    public static void LoadAndStart(int sceneId, int dungeonId, bool hideBattleScreen) =>
        Enter(new(sceneId, dungeonId, offline: true), null, hide: hideBattleScreen);
    public static void LoadAndStart(LogicBattleStartInfo startInfo) => Enter(startInfo, null, hide: false);

    /// <summary>The player's line-up against these.</summary>
    /// <param name="monsterLifesMillionPercent">The life that each has left, in millionths; those below 0 are unhurt.</param>
    /// <param name="forceAutoBattle">It is decided at once, and what is shown is its record.</param>
    public static void PlayBattle(int sceneId, int dungeonId, PlayerActor[] monsters, int monsterCaptain,
        int[]? monsterLifesMillionPercent, bool forceAutoBattle, bool isOffline)
    {
        var info = new LogicBattleStartInfo(sceneId, dungeonId, null, monsters, 0, monsterCaptain, isOffline, 0,
            0) { isPlayingAutoBattle = forceAutoBattle };
        if (monsters.Length == 0) info.overrideRightFighters = [];
        info.InitStartLifeByMillionPercent(null, monsterLifesMillionPercent);
        if (forceAutoBattle) Show(info, 0); else Enter(info, null);
    }

    // Battles of two given teams, decided at once and then shown.
    public static void PlayAutoBattle(int sceneId, int dungeonId, int seed, JsonValue leftTeam, JsonValue rightTeam, string leftPlayerName,
        string rightPlayerName)
    {
        PlayerActor[] left = ParseTeamData(leftTeam, out var leftCaptain), right = ParseTeamData(rightTeam, out var rightCaptain);
        PlayAutoBattle(sceneId, dungeonId, seed, left, right, leftCaptain, rightCaptain, null, null, false,
            leftPlayerName, rightPlayerName);
    }
    /// <param name="swap">Shown from the other side.</param>
    public static void PlayAutoBattle(int sceneId, int dungeonId, int seed, PlayerActor[] leftActors, PlayerActor[] rightActors,
        int leftTeamCaptainId, int rightTeamCaptainId,
        int[]? leftLifesMillionPercent, int[]? rightRightLifesMillionPercent, bool swap) =>
        PlayAutoBattle(sceneId, dungeonId, seed, leftActors, rightActors, leftTeamCaptainId, rightTeamCaptainId, leftLifesMillionPercent,
            rightRightLifesMillionPercent, swap, "", "");
    public static void PlayAutoBattle(int sceneId, int dungeonId, int seed, PlayerActor[] leftActors, PlayerActor[] rightActors,
        int leftTeamCaptainId, int rightTeamCaptainId,
        int[]? leftLifesMillionPercent, int[]? rightRightLifesMillionPercent, bool swap, string leftPlayerName, string rightPlayerName) =>
        PlayAutoBattle(sceneId, dungeonId, seed, leftActors, rightActors, leftTeamCaptainId, rightTeamCaptainId, leftLifesMillionPercent,
            rightRightLifesMillionPercent, swap,
            0, 0, false, leftPlayerName, rightPlayerName);
    /// <param name="dispatchBattleEndEvent">Its end is told by event 20038 instead of a page.</param>
    public static void PlayAutoBattle(int sceneId, int dungeonId, int seed, PlayerActor[] leftActors, PlayerActor[] rightActors,
        int leftTeamCaptainId, int rightTeamCaptainId,
        int[]? leftLifesMillionPercent, int[]? rightRightLifesMillionPercent, bool swap, int leftForce, int rightForce,
        bool dispatchBattleEndEvent, string leftPlayerName, string rightPlayerName)
    {
        var info = Given(sceneId, dungeonId, leftActors, rightActors, leftTeamCaptainId, rightTeamCaptainId, leftForce, rightForce);
        (info.leftPlayerName, info.rightPlayerName, info.isPlayingAutoBattle, info.dispatchAutoBattleEnd) =
            (leftPlayerName, rightPlayerName, true, dispatchBattleEndEvent);
        info.InitStartLifeByMillionPercent(leftLifesMillionPercent, rightRightLifesMillionPercent);
        Show(info, seed, swap);
    }
    public static void PlayAutoBattle(int sceneId, int dungeonId, int seed, PlayerActor[] leftActors, PlayerActor[] rightActors,
        int leftTeamCaptainId, int rightTeamCaptainId,
        int leftForce, int rightForce, string leftPlayerName, string rightPlayerName) =>
        PlayAutoBattle(sceneId, dungeonId, seed, leftActors, rightActors, leftTeamCaptainId, rightTeamCaptainId, null, null, false,
            leftForce, rightForce, false, leftPlayerName, rightPlayerName);

    public static void ReplayBattle(JsonValue recordJson) => ReplayBattle(recordJson, false);
    public static void ReplayBattle(LogicBattleRecorder recorder) => Enter(null, recorder);
    public static void ReplayBattle(JsonValue recordJson, bool swap) => ReplayBattle(recordJson, swap, null, null);
    public static void ReplayBattle(JsonValue recordJson, bool swap, string? leftPlayerName, string? rightPlayerName)
    {
        if (LogicBattleRecorder.Read(recordJson) is not { } record) return;
        record.SwapReplay = swap;
        if (leftPlayerName is not null) record.StartInfo.leftPlayerName = leftPlayerName;
        if (rightPlayerName is not null) record.StartInfo.rightPlayerName = rightPlayerName;
        Enter(null, record);
    }

    /// <summary>Two teams as they are given; an empty one stays empty.</summary>
    static LogicBattleStartInfo Given(int scene, int stage, PlayerActor[] left, PlayerActor[] right, int leftCaptain, int rightCaptain,
        int leftForce, int rightForce)
    {
        var info = new LogicBattleStartInfo(scene, stage, left, right, leftCaptain, rightCaptain, true, leftForce, rightForce);
        info.overrideLeftFighters ??= [];
        info.overrideRightFighters ??= [];
        return info;
    }

    static void Show(LogicBattleStartInfo info, int seed, bool swap = false)
    {
        if (!CanBegin(info)) return;
        var record = LogicBattleSimulator.SimulateBattle(info, seed);
        record.SwapReplay = swap;
        Enter(null, record);
    }

    /// <summary>Somebody given a team without heroes must not fight with another one.</summary>
    static bool CanBegin(LogicBattleStartInfo info)
    {
        if (info is { overrideLeftFighters: not { Count: 0 }, overrideRightFighters: not { Count: 0 } }) return true;
        Log.E("A battle at {0}:{1} is refused: one side has nobody", info.SceneId, info.DungeonId);
        return false;
    }

    static void Enter(LogicBattleStartInfo? live, LogicBattleRecorder? record, string story = "", bool? hide = null)
    {
        if (!CanBegin(live ?? record!.StartInfo)) return;
        (StartBattleInfo, ReplayBattleRecorder, ShowBattleOpt) = (live, record, null);
        BattleSystemNew.LoadBattle(story, (live ?? record!.StartInfo).DungeonId);
        if (hide is { } hidden) BattleSystemNew.hidebattlescreen = hidden;
    }
}
