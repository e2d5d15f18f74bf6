using System.Collections;
using System.Globalization;

namespace Velmora.Game;

/// <summary>Who comes in one wave: heroes up to 10000, people of the stages above.</summary>
public sealed class TestWave
{
    public int[]? monsters;
}

/// <summary>What is to be done with the test battle that runs.</summary>
public enum BattleTestControlFlag
{
    None, Reload_Config, Reload_Scene, Reload_Triggers, Reload_Fighters, Clear_Scene, Clear_Triggers, Clear_Fighters, Do_Script,
    Do_Battle = 10, Kill_Right_Fighters, Test_Dispose, DoTestFunction, EndCurrentBattle, SwithAutoAdjustPosition,
}

/// <summary>
/// Switched on, it begins a battle between the people that its switches name, on any map, and stays while the battle runs. What is asked
/// for in <see cref="controller"/> is done at the next moment of fighting.
/// </summary>
[Bench(25, "Test battle", "Anybody against anybody, on any map")]
public sealed partial class BattleTest : Component
{
    const int lastHero = 10000, lockedLife = 10000;
    const float pause = 0.5f;

    static BattleTest? instance;
    /// <summary>The one that is switched on.</summary>
    public static BattleTest? Instance => instance is { Running: true } ? instance : null;

    public bool aiEnable, testPosition;
    /// <summary>A server for tables; without one, those that are there are kept.</summary>
    public string configHost = "";
    public int configPort = 17080;
    /// <summary>The map; 0 for the first one.</summary>
    public int sceneId;
    public TestWave[]? leftWaves, rightWaves;
    /// <summary>0 leaves everybody as he is.</summary>
    public int autoLevel, autoQuality = 1, autoStar = 1;
    public int toDoBattle;
    /// <summary>The enemies of the map, where it has any.</summary>
    public bool useSceneMonster = true;
    public bool enableAllSkills = true, enableAutoLockLife = true;
    public BattleInfo[]? defaultBattleInfos;
    public bool doScript = true;
    public bool autoWritBattleStatistics, forceUpdateFightPosition;
    public BattleTestControlFlag controller;
    public bool enableLog;
    public List<string>? sceneList;
    public Node? leftTeamCaptain, rightTeamCaptain;
    public bool useResourceMoster, useResourceEffect;
    /// <summary>Switched on, it looks once, whether or not anybody fights.</summary>
    public bool checkDamage { get => false; set { if (value) CheckDamage(); } }
    // How far it is.
    public bool battleStart, doingBattleStart, loadingDataConfig, doingController;

    /// <summary>The waves as text: numbers with commas between them, a semicolon before the next wave.</summary>
    public string Left { get => Write(leftWaves); set => leftWaves = Read(value); }
    public string Right { get => Write(rightWaves); set => rightWaves = Read(value); }
    static string Write(TestWave[]? waves) => string.Join(';', (waves ?? []).Select(wave => string.Join(',', wave?.monsters ?? [])));
    static TestWave[] Read(string text)
    {
        const StringSplitOptions tidy = StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries;
        int[] Ids(string wave) => [.. wave.Split(',', tidy).Select(id => int.Parse(id, CultureInfo.InvariantCulture))];
        return [.. text.Split(';').Select(wave => new TestWave { monsters = Ids(wave) })];
    }

    protected override void OnEnabled()
    {
        // One that was left over from an earlier battle has had its time.
        if (instance != this) instance.IfAlive()?.Node.Destroy();
        instance = this;
    }
    protected override void OnDisabled() { if (instance == this) instance = null; }
    // It outlives the scenes that its battles bring.
    protected override void OnStart() => Node.Need<DontDestory>();

    protected override void OnFixedStep()
    {
        if (!battleStart && !doingBattleStart) Run(DoBattleStart());
        var fighting = BattleSystem.Instance?.CurrentField?.CurrentState == LogicBattleFieldStateType.Fighting;
        if (controller != BattleTestControlFlag.None && !doingController && fighting) Run(DoController());
    }

    public IEnumerator DoBattleStart()
    {
        doingBattleStart = true;
        try
        {
            var game = TestGame.Instance ?? Node.Need<TestGame>();
            (game.enableLog, game.keyboardAction) = (enableLog, true);
            if (enableAutoLockLife) game.fixFighterLife = lockedLife;
            ReloadDataConfig();
            while (loadingDataConfig) yield return null;
            FetchSceneList();
            if (sceneId == 0) sceneId = DataMgr.Instance.GetAllMaps().Keys.DefaultIfEmpty(1).Min();
            BattleSystem.StartBattle(Info());
            while (BattleSystem.Instance?.CurrentBattle?.CurrentState != LogicBattleStateType.Battle) yield return null;
            battleStart = true;
        }
        finally { doingBattleStart = false; }
    }

    public IEnumerator DoController()
    {
        doingController = true;
        yield return Wait.Seconds(pause);
        switch (controller)
        {
            case BattleTestControlFlag.Reload_Config: ReloadDataConfig(); break;
            case BattleTestControlFlag.Reload_Scene: yield return DoReloadScene(); break;
            case BattleTestControlFlag.Reload_Fighters: yield return DoReloadFighters(); break;
            case BattleTestControlFlag.Clear_Fighters: ClearFighters(); break;
            case BattleTestControlFlag.Kill_Right_Fighters: BattleSystem.Instance?.KillAllRightFighters(); break;
            case BattleTestControlFlag.Test_Dispose: BattleSystem.Instance?.QuitToMainScene(); break;
        }
        (controller, doingController) = (BattleTestControlFlag.None, false);
    }

    /// <summary>The battle begins anew with whoever is named now.</summary>
    public IEnumerator DoReloadFighters()
    {
        if (BattleSystem.Instance?.CurrentBattle is not { } battle) yield break;
        var (old, fresh) = (battle.StartInfo, Info());
        (old.overrideLeftFighters, old.overrideRightFighters) = (fresh.overrideLeftFighters, fresh.overrideRightFighters);
        BattleSystem.Instance!.Restart();
        yield return null;
    }

    /// <summary>On the map that is named now, read again.</summary>
    public IEnumerator DoReloadScene()
    {
        if (sceneId == 0) yield break;
        DataMgr.Instance.ResetMapData();
        toDoBattle = 0;
        BattleSystem.StartBattle(Info());
        yield return null;
    }

    public static void ClearFighters() => BattleSystem.Instance?.ClearFighters();
    public static void ClearAll() => ClearFighters();

    LogicBattleStartInfo Info() => new(0, sceneId, offline: true)
    {
        overrideLeftFighters = Side(leftWaves), overrideRightFighters = OfTheMap() ?? Side(rightWaves),
    };

    List<LogicBattleFighterStartInfo>? OfTheMap()
    {
        if (!useSceneMonster || new DungeonItem(sceneId).GetRightWavesOfScene(sceneId) is not { } waves) return null;
        return [.. waves.Index().SelectMany(wave => (wave.Item ?? []).Select(actor => Fighter(Awake(actor), wave.Index)))];
    }

    List<LogicBattleFighterStartInfo> Side(TestWave[]? waves)
    {
        // Somebody has to be there.
        if (waves is not { Length: > 0 }) waves = [new() { monsters = [.. UsualCrew.Heroes.Take(5)] }];
        return [.. waves.Index().SelectMany(wave => (wave.Item?.monsters ?? []).Select(id => Fighter(Ready(id), wave.Index)))];

        PlayerActor Ready(int id) => enableAllSkills ? Awake(Make(id)) : Make(id);
    }

    static LogicBattleFighterStartInfo Fighter(PlayerActor actor, int wave) => new(actor) { wave = wave };

    internal PlayerActor Make(int id)
    {
        if (IsNpcID(id) && PlayerActor.Npc(id) is { } npc) return npc;
        var hero = PlayerActor.CreatePlayerActor(id, 1);
        if (autoLevel > 0) hero.SetAttributeWithFullSkill(autoLevel, autoStar, autoQuality);
        return hero;
    }

    static PlayerActor Awake(PlayerActor actor)
    {
        foreach (var skill in actor.Skills ?? [])
            if (skill is { Level: < 1 }) skill.Level = 1;
        return actor;
    }

    public static bool IsNpcID(int id) => id > lastHero;
    public BattleInfo? GetTestBattleInfo(int idx) => defaultBattleInfos?.ElementAtOrDefault(idx);
}
