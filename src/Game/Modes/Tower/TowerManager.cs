namespace Velmora.Game;

/// <summary>A landing of the tower.</summary>
public sealed class TowerItem(int level)
{
    public int Level => level;
    public int LevelID => Steps.FirstFloor + level;
    /// <summary>0 until it is won.</summary>
    public int Flags { get; set; }
    /// <summary>Since when it has been broken, in server seconds; 0 when it is whole.</summary>
    public long BrokeTimestamp { get; set; }
    public bool IsBoss => level % Steps.Boss == 0;
    public PlayerActor[] Enemies => field ??= [.. Steps.Foes(level).Select(PlayerActor.Npc).OfType<PlayerActor>()];

    public long RemainSecs => Steps.Left(BrokeTimestamp, (long)TimeSync.ServerTimeSeconds);
    public int RemainDiamonds => Steps.MendPrice(RemainSecs);
}

/// <summary>The Thousand Steps: the landings up to the one that the player has reached, and their fights.</summary>
[Scripted]
public sealed partial class TowerManager
{
    const int type = 1, scene = 60001, firstWave = 0;

    readonly Gate gate = new(opensOnLoss: true);
    string token = "";
    int stars;

    static LocalPlayerInfoData Player => GameMgr.Player;

    public TowerItem[] Landings { get; } = [.. Enumerable.Range(1, Steps.Landings).Select(level => new TowerItem(level))];
    /// <summary>The highest landing that may be fought for; 0 until the server has told it.</summary>
    public int Reached { get; private set; }
    public TowerItem? Current { get; private set; }
    /// <summary>Ships and others wait for flags, so whoever counts them has to know them.</summary>
    public int FlageCount
    {
        get
        {
            if (Reached == 0 && !asked && Player.FunctionOpen.CheckFunction(FunctionID.Tower))
            {
                asked = true;
                new Gate().Send("tower_max_info", [type], Take, done: EID_UI_REFRESH, mode: Wire.BodyMode.Xor);
            }
            return Landings.Sum(landing => landing.Flags);
        }
    }
    bool asked;
    public bool IsRequesting => gate.Busy;

    public int RequestTowerInfo() => gate.Send("tower_max_info", [type], Take, done: EID_TOWER_LIST_INFO, mode: Wire.BodyMode.Xor);
    void Take(JsonValue floors)
    {
        foreach (var told in Reading.Records<StepsLanding>(floors))
            if (Landings.ElementAtOrDefault(told.Number - Steps.FirstFloor - 1) is { } landing)
                (landing.Flags, landing.BrokeTimestamp) = (told.Flags, told.Broken);
        Reached = floors.Count;
    }

    /// <summary>Puts the people of a landing on the field; the scripts begin and end the fight.</summary>
    public void Climb(TowerItem landing)
    {
        var place = new SceneItem(scene);
        if (place.DungeonItems.ElementAtOrDefault(Steps.View(landing.Level)) is not { } stage) return;
        (Current, place.CurrentDungeon) = (landing, stage);
        Player.SceneMgr.CurSceneItem = place;
        Player.BattleStartEndMgr.SetEnemy(firstWave, landing.Enemies);
        Player.BattleStartEndMgr.StartBattle();
    }

    /// <summary>The player stands on a landing, in a fight or at its end.</summary>
    public bool IsTowerMode => Player.SceneMgr.CurSceneItem?.Id == scene && BattleShareData.IsInBattle;

    /// <summary>From a won fight straight on to the next landing. False when wind is short or the way up is broken.</summary>
    public bool StartNextBattle()
    {
        if (Landings.ElementAtOrDefault(Current?.Level ?? 0) is not { } next) return false;
        var hindrance = Player.CurrentStamina < Steps.Wind ? "MSG_STAMINA_NOT_ENOUGH"
            : next.RemainSecs > 0 ? "MSG_TOWER_REPAIR_BRIDGE" : null;
        if (hindrance is null) Climb(next); else UIManager.Instance.MessagePopUp(KeywordsMgr.T(hindrance));
        return hindrance is null;
    }
    /// <summary>The same landing once more.</summary>
    public void StartBattle() { if (Current is { } landing) Climb(landing); }

    public int Type => type;

    // A battle waits for both answers.
    public void RequestStartTower() => gate.WhenOpen(() => gate.Send<StepsBegun>("tower_enter_scene", [type, Current!.LevelID, Crews.Own],
        begun => (token, Player.CurrentStamina) = (begun.Token, begun.Wind), done: EID_BATTLE_START_TOWER, mode: Wire.BodyMode.Xor));

    public void RequestEndTower(int battleStar, int isVictory) => gate.WhenOpen(() =>
    {
        stars = battleStar;
        gate.Send<StepsFought>("tower_end_scene", [type, Current!.LevelID, Crews.Own, battleStar, isVictory, token], reply =>
        {
            var items = reply.Gains;
            if (Player.SceneMgr.CurSceneItem?.CurrentDungeon is { } stage)
                Player.BattleResult.UpdateResult(stage, stars, Player.Level, Player.CurrentExp, Player.Gold, items, [], 0, null, null);
            // Nobody learns anything here, but everybody wants to be seen.
            foreach (var hero in TranscriptTool.GetCurrentTeam().Select(Player.FellowInventory.GetFellow).OfType<PlayerActor>())
                Player.BattleResult.FellowExps.Add(new(hero.ID, hero.Level, hero.Exp, 0));
            RewardProcess.ProcessReward(RewardFrom.EndDungeon, items, autoShow: false);
            if (isVictory != 1 || reply is not { Next: { } next, Broken: { } broken }) return;
            Current!.Flags = Math.Max(Current.Flags, Math.Clamp(stars, 1, Steps.Flags));
            Reached = Math.Max(Reached, next - Steps.FirstFloor);
            Landings[next - Steps.FirstFloor - 1].BrokeTimestamp = broken;
        }, done: EID_BATTLE_END_TOWER, mode: Wire.BodyMode.Xor);
    });

    public int RequestRepair() => Current is { } landing ? RequestRepair(landing) : RPCCallRecord.Nothing;
    public int RequestRepair(TowerItem landing) => gate.Send("tower_repair_broken_time", [type, landing.LevelID], reply =>
    {
        landing.BrokeTimestamp = 0;
        Player.Credit = reply.Int(0);
    }, done: EID_BATTLE_REPAIR_TOWER, mode: Wire.BodyMode.Xor);
}
